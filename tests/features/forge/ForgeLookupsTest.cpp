/*
 * Checks a search over owned equipment by its attributes, and the limit that a recipe's inputs put
 * on repeated forging. Both read shared player state, so the tests fill that first, through server
 * answers or directly in GameRole.
 */
#include <gmock/gmock.h>

#include "features/forge/Recipe.h"
#include "msgequip.pb.h"
#include "msgknapsack.pb.h"
#include "net/MsgType.h"
#include "player/EquipDataUnit.h"
#include "player/ForgeLocalData.h"
#include "player/GameRole.h"
#include "runtime/Fill.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

TEST_F(PlayerTest, TheForgeFindsPiecesByLevelElementSlotAndAttack) {
  std::string pieces;
  // Keys count up from 1 in the order of the ids, so an expected key of 3 means 111111, the staff.
  int key = 0;
  // Swords of levels 1 and 20, a staff, a sword of wood, a broken one, a helmet; all worn.
  for (const int id : {111101, 111102, 111111, 112101, 111104, 121101}) {
    pieces += fill(" equip_info { key_id: %d cfg_id: %d is_puton: 1 }", ++key, id);
  }
  answer<MsgAnsEquip>(msgType_Equip, "opt: 1 equip_list {" + pieces + " }");
  // Both level bounds are inclusive: 1 to 19 misses the level 20 sword, 20 to 39 finds it. Slot -1
  // lifts the slot filter, but element 0 and attack 0 are compared as values.
  const struct {
    int from, to, element, slot, attack;
    std::vector<int> keys;
  } kCases[] = {{1, 20, 1, 1, 1, {1, 2}}, {1, 19, 1, 1, 1, {1}},     {20, 39, 1, 1, 1, {2}},
                {1, 99, 1, 1, 2, {3}},    {1, 99, 2, 1, 1, {4}},     {1, 99, 0, 1, 1, {}},
                {1, 99, 1, 1, 0, {5}},    {1, 99, 1, -1, 0, {5, 6}}, {1, 99, 1, 7, 0, {}}};
  for (const auto& each : kCases) {
    std::vector<int> keys;
    for (const auto& piece : ForgeLocalData::getItemIDByAttr(each.from, each.to, each.element,
                                                             each.slot, each.attack)) {
      keys.push_back(piece->item_key);
    }
    EXPECT_EQ(keys, each.keys) << "case " << &each - kCases;
  }
}

TEST_F(PlayerTest, ARecipeIsLimitedByItsScarcestInput) {
  const Recipe recipe{22002, 5, 2, {{22001, 10}, {45, 50}}};
  // The count is 1 even while input 45 is short for a single round, so it takes shortInput to tell
  // whether the recipe can be made.
  EXPECT_EQ(recipe.mostTimes(), 1);
  EXPECT_EQ(recipe.shortInput(1), 45);

  answer<MsgAnsKnapsack>(msgType_Napsack,
                         "opt: 1 item_list { item_info { item_id: 22001 item_num: 25 } }");
  // Input 45 is counted here, not in the knapsack. 25 / 10 allows 2 rounds and 170 / 50 allows 3,
  // so 2 is the limit; a third round would need 30 of 22001.
  GameRole::getRole().world_earth_count = 170;
  EXPECT_EQ(recipe.mostTimes(), 2);
  EXPECT_EQ(recipe.shortInput(2), 0);
  EXPECT_EQ(recipe.shortInput(3), 22001);
}

}  // namespace
}  // namespace plorx
