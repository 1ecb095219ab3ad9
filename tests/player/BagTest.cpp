/*
 * Feeds the player's data with server answers in protobuf's text form and checks what the bag
 * holds afterwards. The operation number in an answer decides whether its list replaces what is
 * held, changes single entries or reports the result of a deal. answer() plays the server, and
 * newRequest() shows what the client has sent. The data sit in getInstance() objects, so the
 * answers within a test build on one another.
 */
#include <gmock/gmock.h>

#include "msgequip.pb.h"
#include "msgknapsack.pb.h"
#include "net/MsgType.h"
#include "player/EquipDataUnit.h"
#include "player/ItemData.h"
#include "player/ItemTypes.h"
#include "support/PlayerFixture.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Writes pairs of id and count as entries of a bag answer. A count of 0 is written out too, which
// is how an item is reported as gone.
std::string items(std::initializer_list<std::pair<int, int>> counts) {
  std::string text;
  for (const auto& [id, count] : counts) {
    text += " item_list { item_info { item_id: " + std::to_string(id) +
            " item_num: " + std::to_string(count) + " } }";
  }
  return text;
}

// The pieces share one cfg_id, so they differ by their key alone.
std::string piece(int key, int count = 1) {
  return " equip_info { key_id: " + std::to_string(key) +
         " cfg_id: 111101 equip_num: " + std::to_string(count) + " }";
}

TEST_F(PlayerTest, ATalismanThatAFullListLeavesOutIsGone) {
  GameData& data = GameData::getInstance();
  data.loadOfudaData();
  stage.frames(20);
  answer<MsgAnsKnapsack>(
      msgType_Napsack,
      "opt: 1 item_list { item_info { item_id: 37001 item_type: 10 item_num: 3 } }");
  EXPECT_EQ(data.getOfudaById(37001)->o_num, 3);
  // The talisman is not mentioned here at all. As operation 1 brings the full list, its absence
  // must set the count from 3 to 0.
  answer<MsgAnsKnapsack>(msgType_Napsack, "opt: 1" + items({{22001, 5}}));
  EXPECT_EQ(data.getOfudaById(37001)->o_num, 0);
}

TEST_F(PlayerTest, BagAnswersMergeByTheirOperation) {
  int& changed = count(kBagChangedEvent);
  const struct {
    std::string answer;
    std::vector<std::pair<int, int>> held;
  } steps[] = {
      {"opt: 1" + items({{22001, 5}, {22002, 0}, {22003, 1}}), {{22001, 5}, {22003, 1}}},
      {"opt: 1", {{22001, 5}, {22003, 1}}},
      {"opt: 2" + items({{22004, 2}, {22001, 4}}), {{22001, 4}, {22003, 1}, {22004, 2}}},
      {items({{22001, 3}}), {{22001, 3}, {22003, 1}, {22004, 2}}},  // still under operation 2
      {"opt: 3" + items({{22003, 0}}), {{22001, 3}, {22004, 2}}},
      {"opt: 7" + items({{22001, 9}}), {{22001, 3}, {22004, 2}}},
  };
  for (const auto& step : steps) {
    answer<MsgAnsKnapsack>(msgType_Napsack, step.answer);
    std::vector<std::pair<int, int>> held;
    for (const auto& item : ItemData::getInstance().getPropArr()) {
      held.emplace_back(item->item_id, item->item_num);
    }
    EXPECT_EQ(held, step.held) << step.answer;
  }
  // The six answers together bring one event.
  EXPECT_EQ(changed, 1);
}

TEST_F(PlayerTest, AUsedStaminaItemCallsBackWhenTheRoleHasChangedToo) {
  int called = 0;
  MsgReqKnapsack use;
  use.set_opt(ItemData::BAG_USE);
  use.set_item_type(ITEM_TYPE_VITALITY_SOLID);
  // The callback waits for two things, the bag's answer and the notice about the role. After the
  // first alone the gift is there already, but the call has not come.
  ItemData::getInstance().sendKnapsack(use, {this, [&] { ++called; }});
  answer<MsgAnsKnapsack>(msgType_Napsack, "opt: 5 gift_item { item_info { item_id: 17 } }");
  EXPECT_EQ(called, 0);
  EXPECT_THAT(ItemData::getInstance().getGiftArr(), SizeIs(1));
  answer<MsgAnsKnapsack>(msgType_Notify, "");
  EXPECT_EQ(called, 1);
}

TEST_F(PlayerTest, EquipmentIsReplacedByKeyAndLeavesNoDoubles) {
  const auto keys = [](const ItemData::Equipment& pieces) {
    std::vector<int> result;
    for (const auto& held : pieces) result.push_back(held->item_key);
    return result;
  };
  ItemData& bag = ItemData::getInstance();
  answer<MsgAnsEquip>(msgType_Equip,
                      "opt: 1 equip_list {" + piece(1) + piece(2, 0) + piece(3) + "}");
  // A known key is taken out and put at the end: 1, 3 becomes 3, 1. Piece 4 has a count of 0 and
  // is not added.
  answer<MsgAnsEquip>(msgType_Equip, "opt: 3 equip_list {" + piece(1) + piece(4, 0) + "}");
  answer<MsgAnsEquip>(msgType_Equip, "opt: 3 equip_list {" + piece(2) + "}");
  EXPECT_THAT(keys(bag.getEquipArr()), ElementsAre(3, 1, 2));
  EXPECT_THAT(keys(bag.getEquipArr(ITEM_TYPE_WEAPON)), ElementsAre(3, 1, 2));

  answer<MsgAnsKnapsack>(msgType_Napsack, "opt: 1" + items({{22100, 5}, {22101, 5}}));
  // The number is what is left, not what was taken: 22100 goes from 5 to 2. Without a number it is
  // 0, and 22101 leaves the bag. A result with a key_id removes that piece.
  answer<MsgAnsEquip>(msgType_Equip,
                      "opt: 10 equip_deal_result { key_id: 1 } equip_deal_result { cfg_id: "
                      "22100 number: 2 } equip_deal_result { cfg_id: 22101 }");
  EXPECT_THAT(keys(bag.getEquipArr()), ElementsAre(3, 2));
  EXPECT_EQ(bag.getItemByItemId(22100)->item_num, 2);
  EXPECT_EQ(bag.getItemByItemId(22101), nullptr);
}

TEST_F(PlayerTest, WhatIsTakenApartSaysItsKind) {
  using Surplus = ItemData::Surplus;
  const Surplus things[] = {
      {Surplus::PIECE, 12000, 1}, {Surplus::PIECE, 3, 0}, {Surplus::MATERIAL, 9000, 2}};
  ItemData::getInstance().decompose(things, {});
  EXPECT_EQ(newRequest(),
            "1008 gid: 0 opt: 10 equip_deal_list { key_id: 12000 number: 1 } equip_deal_list { "
            "cfg_id: 9000 number: 2 }");
}

TEST(Costs, AreReadInPairs) {
  const auto read = [](std::string_view text) {
    std::vector<std::pair<int, int>> pairs;
    for (const ItemCost& cost : parseCosts(text)) pairs.emplace_back(cost.item_id, cost.item_num);
    return pairs;
  };
  // A semicolon parts the costs and a bar the id from its count.
  EXPECT_THAT(read("22100|2;22102|3"), ElementsAre(std::pair(22100, 2), std::pair(22102, 3)));
  EXPECT_THAT(read(""), IsEmpty());
}

}  // namespace
}  // namespace plorx
