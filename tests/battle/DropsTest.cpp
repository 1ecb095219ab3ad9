/*
 * Checks how a stage's gold and chests are planned over its enemies, and that a fought battle pays
 * them out in full. The first three tests call planGold and planBoxes directly, one of them with
 * scripted random draws. The last two run battles to their end and read the totals from
 * BattleDrops.
 */
#include "battle/fighters/Box.h"
#include "support/BattleFixture.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kMonster = 1100101, kBoss = 1100111, kBeast = 10146;

class Drops : public BattleTest {
 protected:
  static void addDrop(LevelData& level, int id, int count) {
    MsgItemUnit& item = level.item_list_.emplace_back();
    item.set_item_id(id);
    item.set_item_num(count);
  }
};

TEST(Gold, IsSharedOutToTheLastCoin) {
  const struct {
    int total, ordinary, bosses;
    // Share of an ordinary enemy, share of a boss, and what is left over: 3 × 233 + 301 = 1000,
    // but without a boss 3 × 333 leaves 2 of 1001.
    GoldPlan plan;
  } cases[] = {{1000, 3, 1, {233, 301, 0}},
               {1001, 3, 0, {333, 0, 2}},
               {101, 0, 2, {0, 50, 1}},
               {0, 3, 1, {}},
               {2, 5, 0, {0, 0, 2}}};
  for (const auto& c : cases) EXPECT_EQ(planGold(c.total, c.ordinary, c.bosses), c.plan) << c.total;
}

TEST_F(Drops, TheFirstChestIsABosssAndEachOtherTriesTheEnemiesInOrder) {
  LevelData level;
  level.monster_list_ = {team({kMonster, kBoss}, 1), team({kMonster, kBoss}, 1)};
  level.monster_list_[0].add_rate_list(200);  // the other three weigh 100
  addDrop(level, 20001, 4);
  addDrop(level, 45, 10);
  BattleRandom& random = BattleRandom::getInstance();
  // 0.6 picks the second boss, enemy 3. 0.39 is below 200/500, so enemy 0 takes the next chest.
  // The last chest passes him at 0.4 and enemy 1 at 0.34, above 100/300, and stays with enemy 2 at
  // 0.49, below 100/200.
  random.script({0.6, /**/ 0.39, /**/ 0.4, 0.34, 0.49});
  EXPECT_THAT(planBoxes(level), ElementsAre(3, 0, 2));
  EXPECT_EQ(random.draws(), 5);
}

TEST_F(Drops, WithoutWeightsNobodyDropsAndInTheGuildsDungeonEachDropsOne) {
  LevelData level;
  level.monster_list_ = {team({kMonster, kMonster}, 1)};
  level.monster_list_[0].add_rate_list(0);
  level.monster_list_[0].add_rate_list(0);
  for (int i = 0; i < 3; ++i) addDrop(level, 20001, 9);
  EXPECT_THAT(planBoxes(level), IsEmpty());
  level.levelType = fight_type_xianMengFuBen;
  EXPECT_THAT(planBoxes(level), ElementsAre(0, 1));
  EXPECT_EQ(BattleRandom::getInstance().draws(), 0);
}

TEST_F(Drops, TheMoneyBeastPaysWhatIsSetOnAllItsComings) {
  BattleSetup setup = setupOf(fight_type_piXiu, team({9001}, 1), std::vector(3, team({kBeast}, 1)));
  setup.level.goldItemCount = 1001;
  addDrop(setup.level, 20001, 9);
  BattleDrops& drops = start(setup).drops();
  ASSERT_TRUE(runUntil(ZhanDouState));
  enemy().heroDamage({.hurt = 1e9});
  ASSERT_TRUE(fightToTheEnd());
  stage.seconds(2);
  EXPECT_EQ(drops.jinqian, 1001);
  EXPECT_EQ(drops.collectedBoxes, 3);
}

TEST_F(Drops, AWonStageHasPaidAllItsGoldAndChests) {
  BattleSetup setup = setupOf(fight_type_normal, team({9001, 9002}, 60),
                              {team({kMonster, kMonster}, 1), team({kMonster, kBoss}, 1)});
  setup.level.goldItemCount = 1001;
  addDrop(setup.level, 20001, 18);
  BattleDrops& drops = start(setup).drops();
  ASSERT_TRUE(fightToTheEnd());
  EXPECT_EQ(drops.jinqian, 1001);
  EXPECT_EQ(drops.collectedBoxes, 6);
}

}  // namespace
}  // namespace plorx
