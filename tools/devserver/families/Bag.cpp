#include "devserver/families/Bag.h"

#include "devserver/Family.h"
#include "msgknapsack.pb.h"

namespace plorx::devserver {
namespace {

constexpr int kMostOfOne = 999'999;

int idOf(const MsgExtendItemUnit& entry) { return entry.item_info().item_id(); }

int countInBag(Visit& visit, int item) {
  const auto* entry = findIn(visit.state<MsgAnsKnapsack>().item_list(), idOf, item);
  return entry ? entry->item_info().item_num() : 0;
}

void addToBag(Visit& visit, int item, int change) {
  auto& entries = *visit.state<MsgAnsKnapsack>().mutable_item_list();
  const int count = std::min(countInBag(visit, item) + std::min(change, kMostOfOne), kMostOfOne);
  if (count == 0) return removeFrom(entries, [item](auto& entry) { return idOf(entry) == item; });
  MsgExtendItemUnit* entry = findIn(entries, idOf, item);
  if (!entry) entry = entries.Add();
  entry->set_update_time(visit.now);
  MsgItemUnit& info = *entry->mutable_item_info();
  info.set_item_id(item);
  info.set_item_type(visit.typeOf(item));
  info.set_item_num(count);
}

void fillBag(Visit& visit) {
  visit.give({{22001, 200}, {22002, 80}, {22003, 30}, {22007, 5}, {22008, 3}, {22009, 2}});
}

}  // namespace

Rules::Keeper bagKeeper(int lessCode) { return {countInBag, addToBag, lessCode}; }

void addBag(Rules& rules) { rules.on<VeteranOwns>(fillBag); }

}  // namespace plorx::devserver
