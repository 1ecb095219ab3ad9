/*
 * Checks what CaveData, RiskData and the team settings hold after the server has spoken. Answers
 * are written as protobuf text and pass through the message routes, and the fixture adds the cave
 * routes so that tell() can deliver a cave answer. The objects under test are reached through
 * getInstance() and sharedManager(), so one answer builds on what an earlier one in the same test
 * left there. Cards therefore have to be answered before a test looks them up or puts them into a
 * team.
 */
#include "features/cave/CaveData.h"

#include "features/cave/Cave.h"
#include "features/cave/RiskData.h"
#include "msgcard.pb.h"
#include "msgcave.pb.h"
#include "msgrisk.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "records/HeroData.h"
#include "support/PlayerFixture.h"
#include "tables/ServerClock.h"
#include "ui/dialogs/DayLog.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {
namespace {

// Text that does not parse fails the test but does not stop it: the caller goes on with whatever
// the message then holds.
template <class Message>
Message read(const std::string& text) {
  Message message;
  EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
  return message;
}

struct CaveDataTest : PlayerTest {
  CaveDataTest() { addCaveRoutes(QKMessage::sharedMessage()); }
  void tell(const std::string& text) { answer<MsgAnsCave>(msgType_Cave, text); }

  CaveData& caves = CaveData::getInstance();
};

// The second answer carries a token_num without a token_limit, and neither number is taken: the
// count stays at 3 of 9, not 2. The lists and the battle result that it leaves out stay as well.
// reportRaid then drops the items and the result, while the raven list keeps its entry.
TEST_F(CaveDataTest, EmptyListsAndUnsetTokensChangeNothing) {
  const auto held = [&] {
    const MsgAnsCave& data = caves.getMsgAns();
    const BarCount tokens = CommonBar::getInstance().getIconCountById(BAR_LINGBAOLING);
    return std::vector<int64_t>{tokens.amount, *tokens.cap, data.raven_list_size(),
                                data.item_list_size(), data.battle_result()};
  };
  tell(
      "opt: 9 cave_info { token_num: 3 token_limit: 9 } raven_list {} item_list {} "
      "battle_result: 1");
  EXPECT_EQ(held(), (std::vector<int64_t>{3, 9, 1, 1, 1}));
  tell("opt: 5 cave_info { token_num: 2 }");
  EXPECT_EQ(held(), (std::vector<int64_t>{3, 9, 1, 1, 1}));
  caves.reportRaid({});
  EXPECT_EQ(held(), (std::vector<int64_t>{3, 9, 1, 0, 0})) << "loot and verdict are of one raid";
}

// A cave held for 1300 seconds with an interval of 600 has finished 2 steps of 50, and 100 less
// the 30 lost leaves 70. After 500 seconds no step is finished, and the loss does not push the
// gain below 0. At 9000 seconds the yield stops at the limit of 7200, which is 12 steps or 600,
// less 30. An interval of 0 must give zeros instead of a division.
TEST_F(CaveDataTest, ACaveYieldsInWholeSteps) {
  const int64_t now = ServerClock::getInstance().getNowTime();
  const struct {
    int64_t held, limit;
    int interval;
    int64_t gained, total, perMinute;
  } cases[] = {
      {1300, 7200, 600, 70, 600, 5},
      {500, 7200, 600, 0, 600, 5},  // raiders took more
      {9000, 7200, 600, 570, 600, 5},
      {1300, 7200, 0, 0, 0, 0},
  };
  for (const auto& c : cases) {
    const int64_t begin = now - c.held;
    const auto slot = read<MsgCaveUnit>(
        "hold_time: " + std::to_string(begin) +
        " earning_time: " + std::to_string(begin + c.limit) +
        " lost_item { item_num: 30 } brief_info { item_info { item_num: 50 } output_time: 7200 "
        "output_interval: " +
        std::to_string(c.interval) + " }");
    const CaveData::Output output = CaveData::outputOf(slot);
    EXPECT_EQ(output.gained, c.gained) << c.held;
    EXPECT_EQ(output.total, c.total);
    EXPECT_EQ(output.perMinute, c.perMinute);
  }
}

TEST_F(CaveDataTest, TheRedDotAsksForThePlayer) {
  EXPECT_TRUE(caves.getCaveRedPointState()) << "no card is away";
  // With a card away, the first reason for the dot is gone, so the loop below sees the effect of
  // the caves alone.
  answer<MsgAnsRisk>(msgType_Risk, "opt: 1 card: 9001");
  EXPECT_FALSE(caves.getCaveRedPointState());
  for (const auto& [slot, red] :
       {std::pair{"id: 1 status: 1", false}, {"id: 0", true}, {"id: 1 status: 2", true}}) {
    // The cave with id 4 has no status and does not raise the dot itself, as the first case shows,
    // so the result depends on the second cave.
    tell(std::string("opt: 1 cave_list { id: 4 } cave_list { ") + slot + " }");
    EXPECT_EQ(caves.getCaveRedPointState(), red) << slot;
  }
}

TEST_F(CaveDataTest, GuardsCarryTheirSlotWhileATeamIsChosen) {
  answer<MsgAnsCard>(msgType_Card,
                     "opt: 1 card_list { id: 9001 } card_list { id: 9002 } card_list { id: 9012 }");
  // Card 9012 stands both in the first cave's team and in the risk_list. The adventure wins:
  // markGuards gives the card no slot and leaves it out of the defence team, which is why that
  // team holds 9001 alone.
  tell(
      "opt: 1 cave_list { cave_index: 1 id: 1 defend_team { card_list: 9001 card_list: 9012 "
      "trump_id: 40001 } } cave_list { cave_index: 2 id: 1 defend_team { card_list: 9002 } } "
      "mutex_card_info { risk_list: 9012 cave_list: 9001 }");
  const auto slotOf = [](int card) {
    return CardDataManager::sharedManager().getKaPaiById(card)->m_caveIndex;
  };
  caves.markGuards();
  EXPECT_EQ(slotOf(9001), 1);
  EXPECT_EQ(slotOf(9002), 2);
  EXPECT_EQ(slotOf(9012), 0) << "it is on the adventure";
  EXPECT_EQ(caves.caveOfTrump(40001), 1);
  EXPECT_EQ(levelReadyDataManager::getInstance().at(LEVEL_CAVE, FIGHT_DEFENSE).cardIds(),
            std::vector<int32_t>{9001});
  // The marks sit on the cards and are not tied to the choice of a team, so they have to be taken
  // back, the treasure's included.
  caves.clearCaveCardandTrump();
  EXPECT_EQ(slotOf(9001) + slotOf(9002) + caves.caveOfTrump(40001), 0);
}

TEST_F(CaveDataTest, AFreshCaveStillShowsTheGuardsOfTheOthers) {
  tell(
      "opt: 1 cave_list { cave_index: 1 id: 1 defend_team { trump_id: 40001 } } "
      "cave_list { cave_index: 2 id: 4 }");
  // This must be set before markGuards, which takes from it the cave to guard. Cave 2 has no team
  // yet, so its defence starts without a treasure, although 40001 still counts as the first
  // cave's.
  caves.shownIndex = 2;
  caves.markGuards();
  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
  EXPECT_EQ(teams.caveToGuard, 2);
  EXPECT_EQ(teams.at(LEVEL_CAVE, FIGHT_DEFENSE).trump, 0) << "the first cave keeps its treasure";
}

TEST_F(CaveDataTest, TheRaidTeamIsTheServersAsItStands) {
  answer<MsgAnsCard>(msgType_Card, "opt: 1 card_list { id: 9001 } card_list { id: 9002 }");
  // Held by reference, so that it shows what each takeAttackTeam() below has made of the team.
  const TeamSetting& team = levelReadyDataManager::getInstance().at(LEVEL_CAVE, FIGHT_ATTACK);
  // The player has no card 1234, so it is dropped. The other two keep the server's order, 9002
  // before 9001, and are not sorted.
  tell("opt: 1 attack_team { card_list: [9002, 1234, 9001] trump_id: 40001 }");
  caves.takeAttackTeam();
  EXPECT_EQ(team.cardIds(), (std::vector<int32_t>{9002, 9001}));
  // A team that is present but empty clears the earlier one, unlike the empty answers to other
  // fields that leave things as they were.
  tell("opt: 1 attack_team {}");
  caves.takeAttackTeam();
  EXPECT_EQ(team.cards.size() + team.trump, 0u);
}

TEST_F(CaveDataTest, ALockedSlotTellsWhatOpensIt) {
  EXPECT_EQ(CaveData::howToOpen(1), "VIP0或战队等级达到1级后开放");
  EXPECT_EQ(CaveData::howToOpen(2), "VIP1或战队等级达到35级后开放");
  EXPECT_EQ(CaveData::howToOpen(5), "VIP7或战队等级达到50级后开放");
  // The sixth slot can be opened by VIP alone, so its text has no part about a level.
  EXPECT_EQ(CaveData::howToOpen(6), "VIP10开放");
}

TEST_F(CaveDataTest, OneHeadingStandsAboveTheCollectedEvents) {
  std::string events;
  // The results alternate, so a heading set at each change of result would show up several times.
  // What is expected is a single one, with two events above it and three below.
  for (const char* result : {"1", "0", "2", "0", "2"}) {
    events += std::string(" risk_list { card: 9001 event: 10001 result: ") + result + " }";
  }
  answer<MsgAnsRisk>(msgType_Risk, "opt: 1" + events);
  std::string kinds;
  for (const std::string& line : RiskData::getInstance().logLines()) {
    kinds += line.find("以下冒险记录已收取") == line.npos ? 'e' : 'H';
  }
  EXPECT_EQ(kinds, "eeHeee");
}

TEST_F(CaveDataTest, TheLogNamesWhatWasLost) {
  // Result 7 gives the text of a raid that was beaten off and 8 that of a loss. The item names no
  // id and is shown as money. Neither entry has a time, so both fall on one day.
  tell(
      "opt: 13 cave_log { result: 7 cave_index: 2 role_name: 'Ann' } "
      "cave_log { result: 8 cave_index: 1 id: 4 role_name: 'Bob' item_list { item_num: 60 } }");
  const DayLog log = caves.getCaveLog();
  ASSERT_EQ(log.days.size(), 1u);
  EXPECT_EQ(log.days[0].lines[0].text, "Ann掠夺您的第二洞府，被您成功击退");
  EXPECT_EQ(log.days[0].lines[1].text,
            "Bob掠夺了您的第一洞府，您损失了金钱×60，获得0枚灵宝令作为补偿");
}

TEST_F(CaveDataTest, TheAdventureKeepsItsLogAndForgetsItsGains) {
  const auto held = [] {
    const MsgAnsRisk& data = RiskData::getInstance().getMsgAns();
    return std::vector<int>{data.card(), data.risk_list_size(), data.will_item_list_size()};
  };
  answer<MsgAnsRisk>(msgType_Risk, "opt: 1 card: 9001 risk_list {} will_item_list {}");
  EXPECT_EQ(held(), (std::vector<int>{9001, 1, 1}));
  // This answer names no card, log or gains. The card and the log survive it, but the expected
  // gains are emptied.
  answer<MsgAnsRisk>(msgType_Risk, "opt: 3");
  EXPECT_EQ(held(), (std::vector<int>{9001, 1, 0}));
}

TEST_F(CaveDataTest, AnAdventureIsToldWithNamesAndPrizes) {
  answer<MsgAnsCard>(msgType_Card, "opt: 1 card_list { id: 1 }");
  CardDataManager::sharedManager().getKaPaiById(1)->XianJie = 5;
  // The name goes into markup that is itself written in angle brackets. Its own brackets must come
  // out as full-width ones, or they could be read as a tag.
  GameRole::getRole().setNickName("A<b>");
  const auto event = read<MsgRiskUnit>("card: 1 event: 10001 result: 1");
  const std::vector<std::string> pieces = RiskData::splitString(event);
  // The prizes are the fifth piece, so the count has to hold before pieces[4] is read. Hiding the
  // prizes gives the first four pieces joined.
  ASSERT_EQ(pieces.size(), 5u);
  EXPECT_EQ(pieces[0], "<color=9CE409,size=20,content=A＜b＞,stroke_color=000000,stroke_size=2>");
  EXPECT_NE(pieces[4].find("600,"), std::string::npos) << pieces[4];
  const std::string without = RiskData::formatEvet(event, RiskData::Prizes::Hide);
  EXPECT_EQ(without, pieces[0] + pieces[1] + pieces[2] + pieces[3]);
}

}  // namespace
}  // namespace plorx
