#include "devserver/families/Bag.h"

#include <climits>

#include "devserver/Family.h"
#include "msgknapsack.pb.h"
#include "tables/columns/Items.h"
#include "tables/columns/Recipes.h"

namespace plorx::devserver {
namespace {

enum Opt { kSell = 3, kSeen, kUse, kCombine = 7, kRecipe };
constexpr int kNoSuchItem = 330, kNotForSale = 332, kOfNoUse = 333, kMakesNothing = 334;
constexpr int kSmallPotion = 22001, kPlainIron = 21209, kSpiritPill = 22017, kEnergyPill = 22018;
constexpr int kMostOfOne = 999'999;

int idOf(const MsgExtendItemUnit& entry) { return entry.item_info().item_id(); }

int countInBag(Visit& visit, int item) {
  const auto* entry = findIn(visit.state<MsgAnsKnapsack>().item_list(), idOf, item);
  return entry ? entry->item_info().item_num() : 0;
}

void list(Visit& visit, ItemCount item, MsgExtendItemUnit& entry) {
  entry.set_update_time(visit.now);
  entry.mutable_item_info()->set_item_id(item.id);
  entry.mutable_item_info()->set_item_type(visit.typeOf(item.id));
  entry.mutable_item_info()->set_item_num(item.count);
}

void addToBag(Visit& visit, int item, int change) {
  auto& entries = *visit.state<MsgAnsKnapsack>().mutable_item_list();
  const int count = std::min(countInBag(visit, item) + std::min(change, kMostOfOne), kMostOfOne);
  if (count == 0) return removeFrom(entries, [item](auto& entry) { return idOf(entry) == item; });
  MsgExtendItemUnit* entry = findIn(entries, idOf, item);
  if (!entry) entry = entries.Add();
  list(visit, {item, count}, *entry);
}

Row itemRow(Visit& visit, int item) {
  const Row row = visit.tables().getDaoJuCSVFile().getRowDataByKey(item);
  need(bool(row), kNoSuchItem);
  return row;
}

int countOf(const MsgReqKnapsack& request) {
  need(request.item_num() > 0 && request.item_num() <= kMostOfOne,
       errorcodes::ERROR_PARAM_VALUE_INVALID);
  return request.item_num();
}

Items times(Items items, int factor) {
  for (ItemCount& item : items) {
    item.count = static_cast<int>(std::min<int64_t>(int64_t{item.count} * factor, INT_MAX));
  }
  return items;
}

// Out of the bag itself: a currency or a piece is not for these requests.
void takeFromBag(Visit& visit, int item, int count) {
  need(countInBag(visit, item) >= count, kItemsLess);
  visit.take(item, count);
}

void sell(Visit& visit, const MsgReqKnapsack& request, MsgAnsKnapsack& answer) {
  const int item = request.item_id(), price = itemRow(visit, item).whole(DAOJU_ChuShouJiaGe);
  need(price > 0, kNotForSale);
  takeFromBag(visit, item, countOf(request));
  visit.give(times({{kSilver, price}}, countOf(request)));
  list(visit, {item, countInBag(visit, item)}, *answer.add_item_list());
}

// No table says what a pack holds: these hold what their names promise, in amounts by quality, the
// others a little of everything.
Items contentsOfPack(int pack, int quality) {
  struct Kind {
    int first, last;
    int item, nextItem, count;
    int elements = 1;  // 5: the essences of all
  };
  static constexpr int kFragment = 30000, kEssence = 22100, kSoul = 20043, kRankHerb = 23101;
  static constexpr Kind kKinds[] = {
      {80205, 80208, kFragment, 0, 3},      {80209, 80209, kGold, 0, 20},
      {80210, 80212, kFragment, 0, 5},      {80213, 80218, kEssence, 1, 2, 5},
      {80219, 80224, kSoul, 0, 2},          {80227, 80227, kStamina, 0, 10},
      {80228, 80228, kWakan, 0, 500},       {80229, 80229, kSilver, 0, 2000},
      {80230, 80234, kEssence, 100, 2},     {80235, 80239, kEssence + 4, 100, 2},
      {80240, 80244, kEssence + 8, 100, 2}, {80245, 80247, kSmallPotion, 1, 2},
      {80248, 80250, kWakan, 0, 500},       {80251, 80253, kPlainIron + 1, 100, 2},
      {80254, 80256, kRankHerb, 1, 2},      {83001, 83001, kRankHerb, 0, 2},
      {83002, 83002, kSilver, 0, 2000},     {83003, 83003, kPlainIron + 101, 0, 2},
      {83004, 83004, 22015, 0, 5},          {83005, 83005, kFragment, 0, 3},
      {83006, 83006, kSoul, 0, 2},          {83007, 83007, kSmallPotion + 1, 0, 2},
      {83008, 83008, 22008, 0, 1},          {83009, 83009, kEssence + 4, 0, 2, 5},
  };
  for (const Kind& kind : kKinds) {
    if (pack < kind.first || pack > kind.last) continue;
    Items contents;
    for (int element = 0; element < kind.elements; ++element) {
      contents.push_back(
          {kind.item + 100 * element + (pack - kind.first) * kind.nextItem, kind.count * quality});
    }
    return contents;
  }
  const int tier = std::clamp(quality - 2, 0, 2);
  return {{kSilver, 2000 * quality},
          {kSmallPotion + tier, 2},
          {kPlainIron + 100 * tier, 3},
          {quality % 2 == 0 ? kSpiritPill : kEnergyPill, 1}};
}

Items optionOf(Visit& visit, int gift, int option) {
  const Items options =
      visit.tables().getact_bag_choose_conf_CSVFileCSVFile().getRowDataByKey(gift).items(
          BAG_CHOOSE_Item_id_1, 4);
  need(option >= 1 && option <= std::ssize(options), errorcodes::ERROR_PARAM_VALUE_INVALID);
  return {options[static_cast<size_t>(option - 1)]};
}

Items effectOf(Visit& visit, const MsgReqKnapsack& request) {
  const Row item = itemRow(visit, request.item_id());
  const int worth = item.whole(DAOJU_ShuXingZhuanHuaZhi);
  switch (item.whole(DAOJU_LeiBie)) {
    case ITEM_TYPE_VITALITY_SOLID:
      return {{kStamina, worth}};
    case ITEM_TYPE_WAKAN_SOLID:
      return {{kWakan, worth}};
    case ITEM_TYPE_ENERGY_SOLID:
      return {{kEnergy, worth}};
    case ITEM_TYPE_GIFT:
      return contentsOfPack(request.item_id(), item.whole(DAOJU_PinZhi));
    case ITEM_TYPE_CHOOSE_GIFT:
      return optionOf(visit, request.item_id(), request.obj_id());
    default:
      refuse(kOfNoUse);
  }
}

void use(Visit& visit, const MsgReqKnapsack& request, MsgAnsKnapsack& answer) {
  const int item = request.item_id(), type = visit.typeOf(item);
  const Items gains = times(effectOf(visit, request), countOf(request));
  takeFromBag(visit, item, countOf(request));
  visit.give(gains);
  list(visit, {item, countInBag(visit, item)}, *answer.add_item_list());
  if (type == ITEM_TYPE_VITALITY_SOLID) visit.push(Push::role);
  if (type != ITEM_TYPE_GIFT && type != ITEM_TYPE_CHOOSE_GIFT) return;
  for (const ItemCount& gain : gains) list(visit, gain, *answer.add_gift_item());
}

void combine(Visit& visit, const MsgReqKnapsack& request, MsgAnsKnapsack&) {
  const Row item = itemRow(visit, request.item_id());
  const int ratio = item.whole(DAOJU_FuJiaZhuanHuaZhi);
  need(ratio > 0, kMakesNothing);
  const int made = countOf(request) / ratio;
  need(made > 0, kItemsLess);
  takeFromBag(visit, request.item_id(), made * ratio);
  visit.give(item.whole(DAOJU_ShuXingZhuanHuaZhi), made);
}

void followRecipe(Visit& visit, const MsgReqKnapsack& request, MsgAnsKnapsack&) {
  const Row recipe = visit.tables().getCompose_confCSVFile().getRowDataByKey(request.item_id());
  need(bool(recipe), kMakesNothing);
  visit.take(times(recipe.items(COMPOSE_item_id_1, kRecipeInputs), countOf(request)));
  visit.give(times({{request.item_id(), recipe.whole(COMPOSE_count)}}, countOf(request)));
}

void seen(Visit&, const MsgReqKnapsack&, MsgAnsKnapsack&) {}

// More than a screenful in every tab, and something for every action.
void fillBag(Visit& visit) {
  visit.give({{22001, 200}, {22002, 80}, {22003, 30}, {22007, 5}, {22008, 3}, {22009, 2}});
  visit.give(
      {{22011, 10}, {22012, 4}, {22013, 2}, {22015, 300}, {kSpiritPill, 6}, {kEnergyPill, 6}});
  visit.give({{80201, 3}, {80203, 1}, {80209, 2}, {80225, 2}, {80226, 1}, {83002, 4}});
  visit.give({{21511, 6}, {24101, 12}, {24202, 4}});
  for (int kind = 0; kind < 4; ++kind) {
    visit.give({{21001 + kind, 40}, {22100 + kind, 25}});
    for (int tier = 0; tier < 3; ++tier) visit.give(kPlainIron + 100 * tier + kind, 90 - 30 * tier);
  }
  for (const int herb : {22200, 22300, 22400, 22500}) visit.give(herb, 8);
}

}  // namespace

Rules::Keeper bagKeeper(int lessCode) { return {countInBag, addToBag, lessCode}; }

void addBag(Rules& rules) {
  rules.answer(msgType_Napsack, {kSell}, sell);
  rules.answer(msgType_Napsack, {kSeen}, seen);
  rules.answer(msgType_Napsack, {kUse}, use);
  rules.answer(msgType_Napsack, {kCombine}, combine);
  rules.answer(msgType_Napsack, {kRecipe}, followRecipe);
  rules.on<VeteranOwns>(fillBag);
}

}  // namespace plorx::devserver
