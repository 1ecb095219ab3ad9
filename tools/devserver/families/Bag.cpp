/*
 * Keeps the items that the player owns and serves his requests to sell, use, combine and craft
 * them. The bag is one kept MsgAnsKnapsack, which also serves as the answer that lists it, and
 * bagKeeper hands out the functions that count and change it. Selling, using and combining first
 * work out what the item is worth, then take it from the bag, and then give the gains through the
 * visit. What a pack holds is decided here by its id and quality, since no table tells it.
 */
#include "devserver/families/Bag.h"

#include <climits>

#include "cardmaker/CardMaker.h"
#include "devserver/families/Cards.h"
#include "devserver/Family.h"
#include "msgknapsack.pb.h"
#include "tables/columns/Items.h"
#include "tables/columns/Recipes.h"
#include "tables/columns/Units.h"

namespace plorx::devserver {
namespace {

enum Opt { kSell = 3, kSeen, kUse, kCombine = 7, kRecipe };
constexpr int kNoSuchItem = 330, kNotForSale = 332, kOfNoUse = 333, kMakesNothing = 334;
constexpr int kSmallPotion = 22001, kPlainIron = 21209, kSpiritPill = 22017, kEnergyPill = 22018;
constexpr int kMostOfOne = 999'999;

int idOf(const MsgExtendItemUnit& entry) { return entry.item_info().item_id(); }

// An item without an entry counts as 0.
int countInBag(Visit& visit, int item) {
  const auto* entry = findIn(visit.state<MsgAnsKnapsack>().item_list(), idOf, item);
  return entry ? entry->item_info().item_num() : 0;
}

// Serves for entries of the bag and for rows of an answer. In an answer, a count of 0 tells that
// none is left.
void list(Visit& visit, ItemCount item, MsgExtendItemUnit& entry) {
  entry.set_update_time(visit.now);
  entry.mutable_item_info()->set_item_id(item.id);
  entry.mutable_item_info()->set_item_type(visit.typeOf(item.id));
  entry.mutable_item_info()->set_item_num(item.count);
}

// A negative change takes items away. It must not exceed the count, because an entry goes only
// when the sum is exactly 0.
void addToBag(Visit& visit, int item, int change) {
  auto& entries = *visit.state<MsgAnsKnapsack>().mutable_item_list();
  // The change is capped before the addition, so that the sum cannot overflow, and the sum is
  // capped again: 999,990 and 50 more make 999,999.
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
  // Zero and negative counts stop here, before they reach any price or amount.
  need(request.item_num() > 0 && request.item_num() <= kMostOfOne,
       errorcodes::ERROR_PARAM_VALUE_INVALID);
  return request.item_num();
}

Items times(Items items, int factor) {
  for (ItemCount& item : items) {
    // Multiplied in 64 bits and then capped: 100,000 silver from each of 999,999 packs would not
    // fit an int and becomes 2,147,483,647.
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
  // A price of 0 marks an item that cannot be sold.
  need(price > 0, kNotForSale);
  takeFromBag(visit, item, countOf(request));
  visit.give(times({{kSilver, price}}, countOf(request)));
  list(visit, {item, countInBag(visit, item)}, *answer.add_item_list());
}

// What the sale has in its packs: more than the price buys anywhere else. The items' texts say it.
Items contentsOfOffer(Visit& visit, int pack) {
  constexpr int kUniversalFragment = 30000, kEssence = 22100, kFirstSoulBox = 80219;
  constexpr int kFirstEssence = 80230, kElements = 5;
  // Picks one soul at random among those of all heroes whose item has this quality. At least one
  // must have it, as at() throws on an empty list.
  const auto soulOf = [&](int quality) {
    std::vector<int> souls;
    for (const int hero : allHeroes(visit.tables())) {
      const Row unit = visit.tables().getKapaiJiChuCSVFile().getRowDataByKey(hero);
      const int soul = unit.whole(KPJC_LingHunShiDaoJuId);
      const Row item = visit.tables().getDaoJuCSVFile().getRowDataByKey(soul);
      if (item.whole(DAOJU_PinZhi) == quality) souls.push_back(soul);
    }
    return souls.at(static_cast<size_t>(visit.roll(static_cast<int>(souls.size()))));
  };
  switch (pack) {
    case 80201:
      return {{kSilver, 100'000}, {22002, 50}, {21209, 10}, {21210, 10}};
    case 80202:
      return {{kSilver, 200'000}, {22003, 50}, {21309, 10}, {21310, 10}};
    case 80203:
      return {{kSilver, 300'000}, {22003, 50}, {21409, 10}, {21410, 5}};
    case 80204:
      return {{kSilver, 500'000}, {22003, 100}, {21409, 20}, {21410, 10}};
    case 80205:
      return {{kUniversalFragment, 18}};
    case 80206:
      return {{kUniversalFragment, 42}};
    case 80207:
      return {{kUniversalFragment, 72}};
    case 80208:
      return {{kUniversalFragment, 84}};
    case 80210:
    case 80211:
    case 80212:
      return {{kUniversalFragment, 120}};
    case 80219:
    case 80220:
    case 80221:
    case 80222:
    case 80223:
    case 80224: {
      // No card is white or green. A dearer box has more of the same souls for each jade.
      constexpr int kSouls[] = {2, 6, 14, 10, 10, 10};
      // Packs 80219 to 80224 give 1 to 6. The quality is raised to at least 3, while the amount
      // still follows the pack: 80219 holds 2 souls of quality 3, and 80222 holds 10 of quality 4.
      const int colour = pack - kFirstSoulBox + 1;
      return {{soulOf(std::max(colour, 3)), kSouls[colour - 1]}};
    }
    default:
      // Empty contents mean that the pack is not one of these, and contentsOfPack looks further.
      if (pack < kFirstEssence || pack >= kFirstEssence + 3 * kElements) return {};
      // Five packs in a row share a grade, one for each element. Pack 80237 is the eighth, with
      // grade 1 and element 2, so it holds 220 of item 22307.
      const int grade = (pack - kFirstEssence) / kElements;
      const int element = (pack - kFirstEssence) % kElements;
      return {{kEssence + 100 * element + 3 + 4 * grade, 200 + 20 * grade}};
  }
}

// A card's rank takes four of the five kinds, and the next one the same again.
int herbSetsOf(int pack) {
  switch (pack) {
    case 80254:
    case 83001:
      return 2;  // for both ranks of a card
    case 80255:
      return 5;
    case 80256:
      return 10;  // for those of a whole team
    default:
      return 0;
  }
}

// No table says what a pack holds: these hold what their names promise, in amounts by quality, the
// others a little of everything.
Items contentsOfPack(Visit& visit, int pack, int quality) {
  // The order matters: the exact offers come first, then the herbs, then the ranges of kKinds, and
  // last the mixture for any other pack.
  if (Items offer = contentsOfOffer(visit, pack); !offer.empty()) return offer;
  if (const int sets = herbSetsOf(pack); sets > 0) {
    Items herbs;
    for (int kind = 1; kind <= kHerbKinds; ++kind) {
      // The grade comes from the visit, so the same pack may hold other herbs at another time.
      herbs.push_back({kRankHerbs + 100 * kind + herbGrade(visit), sets});
    }
    return herbs;
  }
  struct Kind {
    // The ids of the packs in this row, both ends included.
    int first, last;
    // Each further pack of the range moves the item id by nextItem. The count is for one step of
    // quality.
    int item, nextItem, count;
    int kinds = 1, apart = 100;  // 5 for the essences of all elements, 4 for all ores
  };
  static constexpr int kFragment = 30000, kEssence = 22100, kSoul = 20043;
  static constexpr Kind kKinds[] = {
      {80209, 80209, kGold, 0, 20},     {80213, 80218, kEssence, 1, 2, 5},
      {80227, 80227, kStamina, 0, 10},  {80228, 80228, kWakan, 0, 500},
      {80229, 80229, kSilver, 0, 2000}, {80245, 80247, kSmallPotion, 1, 2},
      {80248, 80250, kWakan, 0, 500},   {80251, 80253, kPlainIron, 100, 2, 4, 1},
      {83002, 83002, kSilver, 0, 2000}, {83003, 83003, kPlainIron + 101, 0, 2},
      {83004, 83004, 22015, 0, 5},      {83005, 83005, kFragment, 0, 3},
      {83006, 83006, kSoul, 0, 2},      {83007, 83007, kSmallPotion + 1, 0, 2},
      {83008, 83008, 22008, 0, 1},      {83009, 83009, kEssence + 4, 0, 2, 5},
  };
  for (const Kind& kind : kKinds) {
    if (pack < kind.first || pack > kind.last) continue;
    Items contents;
    for (int other = 0; other < kind.kinds; ++other) {
      // Pack 80252 is one past the first of its row, so its ores start at 21209 + 100, and it
      // holds items 21309 to 21312. With quality 3, there are 6 of each.
      contents.push_back({kind.item + kind.apart * other + (pack - kind.first) * kind.nextItem,
                          kind.count * quality});
    }
    return contents;
  }
  // Keeps the ids within the three tiers whatever the quality. Quality 4 gives tier 2: 8000
  // silver, 2 of item 22003, 3 of item 21409 and a spirit pill.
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
  // Options count from 1, and the limit is what the gift's row offers.
  need(option >= 1 && option <= std::ssize(options), errorcodes::ERROR_PARAM_VALUE_INVALID);
  return {options[static_cast<size_t>(option - 1)]};
}

// Only works out the gains for one item. Nothing has been taken yet when an item of another kind
// is refused.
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
      return contentsOfPack(visit, request.item_id(), item.whole(DAOJU_PinZhi));
    case ITEM_TYPE_CHOOSE_GIFT:
      return optionOf(visit, request.item_id(), request.obj_id());
    default:
      refuse(kOfNoUse);
  }
}

void use(Visit& visit, const MsgReqKnapsack& request, MsgAnsKnapsack& answer) {
  const int item = request.item_id(), type = visit.typeOf(item);
  // The contents are drawn once and then multiplied, so packs opened together hold the same: three
  // of pack 80221 give 42 of one soul. This also comes before the taking, so that an item of no
  // use stays in the bag.
  const Items gains = times(effectOf(visit, request), countOf(request));
  takeFromBag(visit, item, countOf(request));
  visit.give(gains);
  // After the gains are given, so that the count is right even if they include the same item.
  list(visit, {item, countInBag(visit, item)}, *answer.add_item_list());
  if (type == ITEM_TYPE_VITALITY_SOLID) visit.push(Push::role);
  if (type != ITEM_TYPE_GIFT && type != ITEM_TYPE_CHOOSE_GIFT) return;
  // These rows tell the amounts gained, not what the bag now holds.
  for (const ItemCount& gain : gains) list(visit, gain, *answer.add_gift_item());
}

void combine(Visit& visit, const MsgReqKnapsack& request, MsgAnsKnapsack&) {
  const Row item = itemRow(visit, request.item_id());
  const int ratio = item.whole(DAOJU_FuJiaZhuanHuaZhi);
  // Also keeps the division below from dividing by 0.
  need(ratio > 0, kMakesNothing);
  // Only full sets are used up: with a ratio of 30, a request for 100 takes 90 and makes 3. Less
  // than one set is refused.
  const int made = countOf(request) / ratio;
  need(made > 0, kItemsLess);
  takeFromBag(visit, request.item_id(), made * ratio);
  // For these items the column holds the id of what they make, while effectOf reads an amount from
  // the same column.
  visit.give(item.whole(DAOJU_ShuXingZhuanHuaZhi), made);
}

void followRecipe(Visit& visit, const MsgReqKnapsack& request, MsgAnsKnapsack&) {
  const Row recipe = visit.tables().getCompose_confCSVFile().getRowDataByKey(request.item_id());
  need(bool(recipe), kMakesNothing);
  visit.take(times(recipe.items(COMPOSE_item_id_1, kRecipeInputs), countOf(request)));
  visit.give(times({{request.item_id(), recipe.whole(COMPOSE_count)}}, countOf(request)));
}

// Changes nothing, but the request still gets its answer.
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
    // The higher the tier, the fewer he gets: 90, 60 and 30 of each ore.
    for (int tier = 0; tier < 3; ++tier) visit.give(kPlainIron + 100 * tier + kind, 90 - 30 * tier);
  }
  for (const int herb : {22200, 22300, 22400, 22500}) visit.give(herb, 8);
}

}  // namespace

// The caller chooses the error code that goes with this bag.
Rules::Keeper bagKeeper(int lessCode) { return {countInBag, addToBag, lessCode}; }

void addBag(Rules& rules) {
  // This request is answered with the kept state itself, so whatever addToBag changes is told
  // without further work.
  rules.tellState(msgType_Napsack, {1});
  rules.answer(msgType_Napsack, {kSell}, sell);
  rules.answer(msgType_Napsack, {kSeen}, seen);
  rules.answer(msgType_Napsack, {kUse}, use);
  rules.answer(msgType_Napsack, {kCombine}, combine);
  rules.answer(msgType_Napsack, {kRecipe}, followRecipe);
  rules.on<VeteranOwns>(fillBag);
}

}  // namespace plorx::devserver
