/*
 * Lists the runes with how many of each the player holds, and takes those that a fight has used;
 * the list answers option 4 of the shop's message, between the options of the two shops.
 */
#include "devserver/families/Runes.h"

#include "devserver/Family.h"
#include "msgshop.pb.h"

namespace plorx::devserver {
namespace {

void listRunes(Visit& visit, const MsgReqShop&, MsgAnsShop& answer) {
  constexpr int kGrade = 2;
  std::vector<Row> runes = rowsOf(visit.tables().getOfudaSkillCSVFile());
  // Stable, so runes of one grade keep the table's order.
  std::ranges::stable_sort(runes, {}, [](const Row& rune) { return rune.whole(kGrade); });
  for (const Row& rune : runes) {
    MsgItemUnit& item = *answer.mutable_charm_info()->add_charm_list()->mutable_charm_item();
    item.set_item_id(rune.whole(0));
    item.set_item_type(ITEM_TYPE_RUNE);
    item.set_item_num(visit.amount(item.item_id()));
  }
}

}  // namespace

void useRunes(Visit& visit, int rune, int count) {
  // Other items are ignored. With 3 held, a report of 5 takes 3 and one of -1 takes 0.
  if (visit.typeOf(rune) == ITEM_TYPE_RUNE)
    visit.take(rune, std::clamp(count, 0, visit.amount(rune)));
}

void useRunes(Visit& visit, const ItemUnits& runes) {
  for (const MsgItemUnit& rune : runes) useRunes(visit, rune.item_id(), rune.item_num());
}

void addRunes(Rules& rules) {
  rules.answer(msgType_Shop, {4}, listRunes);
  rules.on<VeteranOwns>([](Visit& visit) {
    visit.give({{37001, 30}, {37003, 8}, {37006, 20}, {37011, 20}, {37015, 1}});
  });
}

}  // namespace plorx::devserver
