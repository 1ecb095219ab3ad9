/*
 * Covers the cards a player owns, from the answers that fill CardDataManager to the teams that
 * fight with them. Card answers create or change HeroData records, and the lists, the protagonist
 * and the team slots refer to those records. Teams come from matrix answers or direct calls and
 * take only owned cards, so a card answer has to come before them. BattleTeam finally hands the
 * team of a marked scene over to the battle, with its treasure and rune where the scene brings
 * them.
 */
#include <gmock/gmock.h>

#include "msgcard.pb.h"
#include "msgmatrix.pb.h"
#include "net/MsgType.h"
#include "player/BattleTeam.h"
#include "player/CardData.h"
#include "player/CardDataManager.h"
#include "player/GameRole.h"
#include "player/TeamSettings.h"
#include "records/HeroData.h"
#include "support/PlayerFixture.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Reduces a list to its ids in list order, so one comparison covers both content and order.
std::vector<int> ids(const CardList& cards) {
  std::vector<int> result;
  for (const Ref<HeroData>& card : cards) result.push_back(card->getObjectId());
  return result;
}

// Each entry repeats the field card_list, so joined entries form one list. The level is always 5;
// further fields go into the second argument.
std::string card(int id, const std::string& more = "") {
  return "card_list { id: " + std::to_string(id) + " level: 5 " + more + " }";
}

// Builds a record that the manager does not know, for rules that look at the record alone. A tag
// of 0 means active, 3 not.
Ref<HeroData> sample(int id, int level, int fight, bool active = true) {
  const Ref<HeroData> hero = HeroData::create(id);
  hero->heroLevel = level;
  hero->fight = fight;
  hero->isGetTag = active ? 0 : 3;
  return hero;
}

TEST_F(PlayerTest, CardAnswersKeepTableAndListsInStep) {
  // The protagonist is found by his id in the list. Card 9001 is listed but only holds shards, so
  // 2 of the 3 cards count as owned.
  answer<MsgAnsCard>(msgType_Card,
                     "opt: 1 " + card(3) + card(9002) + card(9001, "soul: 4 status: 2"));
  CardDataManager& cards = CardDataManager::sharedManager();
  EXPECT_THAT(ids(cards.getMyTeamArray()), ElementsAre(3, 9002, 9001));
  EXPECT_EQ(GameRole::getRole().zhujue->getObjectId(), 3);
  EXPECT_EQ(cards.getHeroIsGetLength(), 2);
  EXPECT_EQ(cards.getKaPaiById(9001)->heroLevel, 0) << "not activated: only its shards count";
  const size_t missing = cards.getNotActive().size();

  // A changed card keeps its record, a new one joins the end and is no longer missing.
  const HeroData* held = cards.getKaPaiById(9002);
  // Attribute 99 and card 123456789 must be passed over without upsetting the rest of the answer:
  // 9012 still joins and the missing cards drop by exactly one.
  answer<MsgAnsCard>(msgType_Card,
                     "opt: 2 " +
                         card(9002,
                              "fighting: 77 attr_list { key_value { attr_key: 1 attr_value: "
                              "500 } key_value { attr_key: 99 attr_value: 1 } }") +
                         card(9012) + card(123456789));
  EXPECT_EQ(held->fight, 77);
  EXPECT_EQ(held->getObjectAttr(ENM_ATTR_HP), 500);
  EXPECT_THAT(ids(cards.getMyTeamArray()), ElementsAre(3, 9002, 9001, 9012));
  EXPECT_EQ(cards.getNotActive().size(), missing - 1);
  constexpr int kOutOfPlay = 9046;
  // Card 9046 is stored but not usable. It is the fifth card in the count at the end, after 3,
  // 9002, 9001 and 9012.
  answer<MsgAnsCard>(msgType_Card, card(9002, "fighting: 78") + card(kOutOfPlay));
  EXPECT_EQ(held->fight, 78) << "without an operation it goes on with the last one's";
  EXPECT_THAT(ids(cards.usable()), ElementsAre(3, 9002, 9012));
  answer<MsgAnsCard>(msgType_Card, "opt: 1");
  EXPECT_EQ(cards.getMyTeamArray().size(), 5u) << "an empty full list changes nothing";
}

// The power of 30 is sent once, with opt 19. The opt 3 answer carries none and must not wipe it
// while 23102 is still absorbed; the list of zeros under opt 6 ends it.
TEST_F(PlayerTest, WhatACardHasAbsorbedCountsUntilItsNextRank) {
  constexpr int kCard = 9002;
  const auto changed = [this](const std::string& opt, const std::string& absorbed) {
    answer<MsgAnsCard>(msgType_Card, opt + " " + card(kCard, "sorb_list: " + absorbed));
    return CardData::getInstance().absorbedPower(kCard);
  };
  EXPECT_EQ(changed("opt: 19 temp_fighting: 30", "[23102]"), 30);
  EXPECT_EQ(changed("opt: 3", "[23102, 0, 0, 0]"), 30);
  EXPECT_EQ(changed("opt: 6", "[0, 0, 0, 0]"), 0);
}

TEST_F(PlayerTest, SortsKeepTheOrderThatPlayersKnow) {
  // The list is taken by value because the sorts work in place.
  const auto sorted = [](CardList cards, void (*order)(CardList&)) {
    order(cards);
    return ids(cards);
  };
  // By level, the higher id goes first among equals, and an active card of level 0 goes before an
  // inactive one of level 9. The other sort puts protagonist 2 first despite level 1, and then
  // level 20 before level 10 although its fight is lower.
  EXPECT_THAT(
      sorted({sample(9001, 1, 0), sample(9002, 1, 0), sample(9012, 2, 0)}, orderMyTeamByLevel),
      ElementsAre(9012, 9002, 9001));
  EXPECT_THAT(sorted({sample(9001, 0, 0), sample(9002, 9, 0, false)}, orderMyTeamByLevel),
              ElementsAre(9001, 9002));
  EXPECT_THAT(sorted({sample(9001, 10, 500), sample(2, 1, 1), sample(9002, 20, 100)},
                     orderMyTeamByCardLevelandFight),
              ElementsAre(2, 9002, 9001));
}

// A bar is 100 points long. The other card is already at the protagonist's level 30, so 500 points
// only fill its bar. The protagonist may go up to the team's 40, but a bar that is exactly full is
// not enough: point 101 brings level 31.
TEST_F(PlayerTest, OtherCardsStopAtTheProtagonistsLevel) {
  GameRole& role = GameRole::getRole();
  role.teamLevel = 40;
  role.zhujue = sample(3, 30, 0);
  const Ref<HeroData> other = sample(9001, 30, 0);
  other->JingYanShenJi = role.zhujue->JingYanShenJi = 100;
  EXPECT_FALSE(other->zengJiaJingYan(500));
  EXPECT_EQ(other->JingYan, 100);
  EXPECT_FALSE(role.zhujue->zengJiaJingYan(100)) << "one more point is needed";
  EXPECT_TRUE(role.zhujue->zengJiaJingYan(1));
  EXPECT_EQ(role.zhujue->heroLevel, 31);
}

TEST_F(PlayerTest, TeamsHoldOwnedCardsOnly) {
  // No card is owned yet, so the id in the answer leads to no record and the slot stays empty.
  answer<MsgAnsMatrix>(msgType_Matrix, "opt: 3 team_info { arena_attack: 9001 }");
  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
  EXPECT_THAT(teams.at(LEVEL_ARENA, FIGHT_ATTACK).cards, IsEmpty());

  answer<MsgAnsCard>(msgType_Card, "opt: 1 " + card(3) + card(9002) + card(9001));
  // The unowned 9045 drops out, and the slot's order is not the order sent.
  answer<MsgAnsMatrix>(msgType_Matrix,
                       "opt: 3 team_info { arena_attack: 9001 arena_attack: 9002 "
                       "arena_attack: 9045 }");
  EXPECT_THAT(ids(teams.at(LEVEL_ARENA, FIGHT_ATTACK).cards), ElementsAre(9002, 9001));

  EXPECT_TRUE(teams.addLevelTeamSettingCard(LEVEL_TEMP, FIGHT_DEFENSE, 3));
  EXPECT_FALSE(teams.addLevelTeamSettingCard(LEVEL_TEMP, FIGHT_DEFENSE, 9045));
  teams.at(LEVEL_TEMP, FIGHT_DEFENSE).trump = 5;
  // This moves the temporary slot, trump included, into the arena slot and leaves the temporary
  // one empty.
  teams.convertToRightSetting(LEVEL_ARENA, FIGHT_DEFENSE);
  answer<MsgAnsCard>(msgType_Card, "opt: 1 " + card(9002));  // the slot outlives the list's records
  EXPECT_THAT(ids(teams.at(LEVEL_ARENA, FIGHT_DEFENSE).cards), ElementsAre(3));
  EXPECT_EQ(teams.at(LEVEL_ARENA, FIGHT_DEFENSE).trump, 5);
  EXPECT_THAT(teams.at(LEVEL_TEMP, FIGHT_DEFENSE).cards, IsEmpty());
}

TEST_F(PlayerTest, TheMarkedTeamFightsOnce) {
  answer<MsgAnsCard>(msgType_Card, "opt: 1 " + card(3) + card(9001) + card(9002));
  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
  const int32_t guild[] = {9001}, arena[] = {9002};
  teams.setLevelTeamList(LEVLE_FAIRYAU_COPY, FIGHT_ATTACK, guild, 40005, 7);
  teams.setLevelTeamList(LEVEL_ARENA, FIGHT_ATTACK, arena, 40007, 8);

  BattleTeam& team = BattleTeam::getInstance();
  team.mark(BattleTeam::FairyauCopyDetail, LEVLE_FAIRYAU_COPY);
  // This mark is made last, and still the team of FairyauCopyDetail is handed over: the order of
  // the calls does not decide.
  team.mark(BattleTeam::LevelDetailLayer, LEVEL_NORMAL);
  team.handOver();
  EXPECT_THAT(ids(team.cards), ElementsAre(9001)) << "of two the later one";
  EXPECT_EQ(GameData::getInstance().curMagicKeyId, 40005);
  EXPECT_EQ(GameData::getInstance().curRuneId, 7);

  team.mark(BattleTeam::AreaScene);
  team.handOver();
  EXPECT_THAT(ids(team.cards), ElementsAre(9002));
  EXPECT_EQ(GameData::getInstance().curMagicKeyId, 40005) << "the arena brings no treasure";

  // Emptied by hand, so that a mark still in force would show by filling the list again.
  team.cards.clear();
  team.handOver();
  EXPECT_THAT(team.cards, IsEmpty()) << "a mark is used up";
}

}  // namespace
}  // namespace plorx
