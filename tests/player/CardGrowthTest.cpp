/*
 * Checks the rules by which a card grows: levels from potions, training prices, skill refusals,
 * and the red points for equipment and rank. State gets in as server answers written in protobuf
 * text, apart from a few values set on GameRole; the answers fill the data singletons, and the
 * rule functions are then asked about those. Rules such as predictLevel need no answer and take
 * the tables and plain numbers. Two tests walk whole ranges of card ids, so that a table row
 * without its items or skill texts fails here.
 */
#include "player/CardGrowth.h"

#include <gmock/gmock.h>

#include <set>

#include "msgcard.pb.h"
#include "msgequip.pb.h"
#include "msgknapsack.pb.h"
#include "net/MsgType.h"
#include "player/CardDataManager.h"
#include "player/EquipDataUnit.h"
#include "player/GameRole.h"
#include "player/ItemData.h"
#include "player/TeamSettings.h"
#include "records/HeroData.h"
#include "runtime/Fill.h"
#include "support/PlayerFixture.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/SkillLook.h"

namespace plorx {
namespace {

// The helpers send opt 2, which changes the entries it names and keeps the others, so the calls
// within one test add up.
class CardGrowthTest : public PlayerTest {
 protected:
  static GameTables& tables() { return GameData::getInstance(); }

  // The text is spliced into the card_list entry and can set any of its fields. The reference is
  // to the manager's own record, not a copy, so a later answer for 9002 shows through it.
  const HeroData& card(const std::string& growth) {
    answer<MsgAnsCard>(msgType_Card, "opt: 2 card_list { id: 9002 " + growth + " }");
    return *CardDataManager::sharedManager().getKaPaiById(9002);
  }
  void hold(int item, int count) {
    answer<MsgAnsKnapsack>(
        msgType_Napsack,
        fill("opt: 2 item_list { item_info { item_id: %d item_num: %d item_type: 29 } }", item,
             count));
  }
  // The key tells single pieces apart and the item says what kind they are, so several keys may
  // share one item. Power is what pieces are compared by.
  void piece(int key, int item, int power, bool worn) {
    answer<MsgAnsEquip>(msgType_Equip,
                        fill("opt: 2 equip_list { equip_info { key_id: %d cfg_id: %d equip_num: 1 "
                             "element_fighting: %d is_puton: %d } }",
                             key, item, power, worn ? 1 : 0));
  }
};

// The arguments are level, experience, gain and the team's level; the state holds level,
// experience, what that level asks for, and whether nothing more fits. From level 1, a gain of
// 1949 ends at level 12 with 299 of 300, so the eleven levels before cost 1650. A far larger gain
// stops at 300 of 300 and is full.
TEST_F(CardGrowthTest, PotionsStopAtTheTeamAndAtTheTop) {
  EXPECT_EQ(predictLevel(tables(), 1, 0, 99, 10), (LevelState{1, 99, 100, false}));
  EXPECT_EQ(predictLevel(tables(), 1, 0, 100, 10).level, 2);
  EXPECT_EQ(predictLevel(tables(), 1, 0, 1949, 12), (LevelState{12, 299, 300, false}));
  EXPECT_EQ(predictLevel(tables(), 1, 0, 99999, 12), (LevelState{12, 300, 300, true}));
  EXPECT_TRUE(predictLevel(tables(), 13, 0, 0, 12).full) << "above the team";
  // This gain does not fit 32 bits, so the sum has to be done in 64. Level 100 ends it although
  // the team would allow 120.
  EXPECT_EQ(predictLevel(tables(), 59, 0, int64_t{1} << 40, 120).level, 100);
  EXPECT_TRUE(predictLevel(tables(), 100, 0, 0, 100).full);
}

TEST_F(CardGrowthTest, ALevelPointAsksForPotionsThatFillOne) {
  GameRole::getRole().setTeamLevel(6, false);
  hold(22001, 1);
  // Level 5 asks for 150 points, so this is the experience at which the single potion held just
  // fills the bar. One point less falls short.
  const int missing = 150 - experienceOfPotion(tables(), 22001);
  EXPECT_FALSE(canGainLevel(card(fill("level: 5 exp: %d", missing - 1))));
  EXPECT_TRUE(canGainLevel(card(fill("level: 5 exp: %d", missing))));
  EXPECT_FALSE(canGainLevel(card(fill("level: 6 exp: %d", missing)))) << "no higher than the team";
}

// The value is the lowest a 32-bit int can hold; even its negation would overflow, so it has to be
// cut to 0 and not turned round.
TEST_F(CardGrowthTest, ACardThatOwesExperienceHasNoneToShow) {
  EXPECT_EQ(card("level: 1 exp: -2147483648").JingYan, 0);
}

// Five steps of one stage and none of the next are the same point, hence the equal indexes. With
// one step of 16 done the price drops from 2 stones to 1, and past the last stage the result is
// empty.
TEST_F(CardGrowthTest, TrainingIsPricedByTheStepThatIsLeft) {
  EXPECT_EQ(trainingIndex(2, 0), trainingIndex(1, 5));
  EXPECT_EQ(trainingCost(tables(), 9002, 15, 0)->stones, 1);
  EXPECT_EQ(trainingCost(tables(), 9002, 16, 0)->stones, 2);
  EXPECT_EQ(trainingCost(tables(), 9002, 16, 1)->stones, 1);
  EXPECT_FALSE(trainingCost(tables(), 9002, 121, 0));
}

TEST_F(CardGrowthTest, SkillRefusalsComeInTheirOrder) {
  using enum SkillRefusal;
  // A press is slot, skill level, card level, points and silver. Where several things are missing,
  // the earlier check answers: a card too low is told so although it has no point or silver
  // either. Slot 2 stays 20 levels behind the card: at card level 25 a skill may go from 4 to 5,
  // but not on from 5.
  const std::pair<SkillPress, SkillRefusal> cases[] = {
      {{0, 1, 2, 1, 600}, None},         {{0, 0, 50, 1, 9999}, Locked},
      {{2, 1, 20, 0, 0}, CardTooLow},    {{2, 1, 21, 1, 9999}, AtCardLevel},
      {{2, 4, 25, 1, 9999}, None},       {{2, 5, 25, 1, 9999}, AtCardLevel},
      {{3, 1, 40, 1, 9999}, CardTooLow}, {{0, 100, 100, 0, 0}, AtCap},
      {{0, 1, 2, 0, 0}, NoPoint},        {{0, 1, 2, 1, 599}, NoSilver}};
  for (const auto& [press, refusal] : cases) {
    EXPECT_EQ(skillRefusal(tables(), press), refusal) << press.slot << " at " << press.level;
  }
}

TEST_F(CardGrowthTest, OnlyAFreeBetterPieceThatFitsLightsThePoint) {
  // The card wears the piece with key 1, so power 10 is what a spare one has to beat.
  const HeroData& hero = card("level: 1 equip_list: 1");
  piece(1, 111101, 10, true);
  piece(2, 111101, 10, false);  // as good
  piece(3, 111101, 20, true);   // another card's
  piece(4, 111102, 20, false);  // for level 20
  piece(5, 112101, 20, false);  // of wood
  piece(6, 111111, 20, false);  // for spells
  EXPECT_FALSE(checkEquipRedTips(hero));
  // The five pieces before each fail in one respect; this one fits, is free and beats 10 by a
  // single point.
  piece(7, 111101, 11, false);
  EXPECT_TRUE(checkEquipRedTips(hero));
}

// Piece 3 beats the worn one and still is not wanted, because piece 4 is stronger and this card
// can wear it later. Wanting looks ahead, while the red point above asks only what fits now.
TEST_F(CardGrowthTest, OnlyTheBestOfThePiecesThatACardCouldWearIsWanted) {
  card("level: 1 equip_list: 1");
  piece(1, 111101, 10, true);
  piece(2, 111101, 10, false);
  piece(3, 111101, 11, false);
  piece(4, 111102, 20, false);  // once the card has grown
  piece(5, 112101, 20, false);  // he has nobody of wood
  const auto wanted = [](int key) {
    return isWanted(*ItemData::getInstance().getEquipByEquipKey(key));
  };
  EXPECT_FALSE(wanted(2));
  EXPECT_FALSE(wanted(3));
  EXPECT_TRUE(wanted(4));
  EXPECT_FALSE(wanted(5));

  // The Ref keeps the unit alive after the answer below has taken the piece away, so that it can
  // still be asked about.
  const Ref<const EquipDataUnit> melted = ItemData::getInstance().getEquipByEquipKey(4);
  answer<MsgAnsEquip>(msgType_Equip,
                      "opt: 9 equip_deal_result { key_id: 2 } "
                      "equip_deal_result { key_id: 3 } equip_deal_result { key_id: 4 }");
  EXPECT_FALSE(isWanted(*melted)) << "a list may still show it";
}

TEST_F(CardGrowthTest, TheRankPointAsksForAMaterialOrForEverything) {
  // The bracket stays open so that each case can close it or add the fourth material, 23502. With
  // three absorbed, only material for the fourth counts; with all four, soul 5 and enough spirit
  // power are both needed.
  const std::string three = "level: 9 stage: 4 element_level: 1 sorb_list: [23102, 23302, 23402";
  hold(24502, 1);
  EXPECT_FALSE(isCardCanUpgrade(card(three + "]")));
  hold(24502, 99);
  EXPECT_TRUE(isCardCanUpgrade(card(three + "]"))) << "although spirit power is short";
  EXPECT_FALSE(isCardCanUpgrade(card(three + ", 23502] soul: 5")));
  GameRole::getRole().lingli = 7500;
  EXPECT_TRUE(isCardCanUpgrade(card(three + ", 23502] soul: 5")));
  EXPECT_FALSE(isCardCanUpgrade(card(three + ", 23502] soul: 4")));
  hold(23112, 1);
  EXPECT_FALSE(isCardCanUpgrade(card("level: 9 stage: 24")));
}

TEST_F(CardGrowthTest, EveryStepOfEveryCardHasItsItems) {
  const auto isItem = [](int id) { return bool(tables().getDaoJuCSVFile().getRowDataByKey(id)); };
  // The ids have a gap: after the last protagonist the walk jumps to 9001.
  for (int id = 1; id <= 9045; id = id == kLastProtagonist ? 9001 : id + 1) {
    SCOPED_TRACE(id);
    EXPECT_TRUE(isItem(soulItemOf(tables(), id)));
    for (int slot = 1; slot <= HeroData::kEquipmentSlots; ++slot) {
      EXPECT_TRUE(canWear(tables(), id, 1, defaultPiece(tables(), id, slot))) << slot;
    }
    for (int rank = 1; rank < GameData::maxXianJie; ++rank) {
      // value() throws for a rank without needs, which fails the test. The top rank is left out
      // because no step follows it.
      const std::vector<int> materials = rankNeeds(tables(), id, rank).value().materials;
      EXPECT_EQ(std::set(materials.begin(), materials.end()).size(), 4u) << rank;
      EXPECT_TRUE(std::ranges::all_of(materials, isItem)) << rank;
    }
  }
}

TEST_F(CardGrowthTest, EverySkillThatCanBeRaisedTellsWhatThatBrings) {
  GameTables& all = GameData::getInstance();
  for (const auto& [first, last] : {std::pair{1, 10}, {9001, 9045}}) {
    for (int card = first; card <= last; ++card) {
      for (int slot = 0; slot < kRaisableSkills; ++slot) {
        // Adding the slot to the first column works only while the skill id columns stand side by
        // side in slot order.
        const int skill = all.getKapaiJiChuCSVFile().getRowDataByKey(card).whole(KPJC_JNId1 + slot);
        EXPECT_NE(getJiNengMiaoShu(all, skill, 1), getJiNengMiaoShu(all, skill, 40)) << skill;
      }
    }
  }
}

TEST_F(CardGrowthTest, TeamsFollowAFullListAndANewProtagonist) {
  answer<MsgAnsCard>(msgType_Card, "opt: 1 card_list { id: 3 } card_list { id: 9002 level: 1 }");
  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
  // The team names protagonist 3, and the next full list has 4 in his place. The slot must follow
  // to 4, keep its order and point at the new records, as level 2 shows.
  teams.setLevelTeamList(LEVEL_ARENA, FIGHT_DEFENSE, std::vector{3, 9002});
  answer<MsgAnsCard>(msgType_Card, "opt: 1 card_list { id: 4 } card_list { id: 9002 level: 2 }");
  const TeamSetting& team = teams.at(LEVEL_ARENA, FIGHT_DEFENSE);
  EXPECT_THAT(team.cardIds(), testing::ElementsAre(4, 9002));
  EXPECT_EQ(team.cards[1]->heroLevel, 2);
  // A change to a single card reaches the team without setting it again.
  card("level: 7");
  EXPECT_EQ(team.cards[1]->heroLevel, 7);
}

}  // namespace
}  // namespace plorx
