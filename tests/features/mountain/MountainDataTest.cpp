/*
 * Feeds server answers, written as protobuf text, through the mountain's message routes and checks
 * what the client then holds and allows. The answers land in the shared MountainData, so a test
 * that tells several of them sees each one merged into what the earlier ones left. From that state
 * the tests read the health of cards, the battle team, treatment slots and the reasons for a
 * refusal. The strip test stands apart and needs no answer, as it works out the visible stages
 * from a number alone.
 */
#include "features/mountain/MountainData.h"

#include "features/mountain/Mountain.h"
#include "features/mountain/MountainStrip.h"
#include "msgcard.pb.h"
#include "msgmountain.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "platform/Storage.h"
#include "player/BattleTeam.h"
#include "player/CardDataManager.h"
#include "player/TeamSettings.h"
#include "records/HeroData.h"
#include "runtime/Texts.h"
#include "support/PlayerFixture.h"
#include "tables/ServerClock.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {
namespace {

class MountainDataTest : public PlayerTest {
 protected:
  // The routes must stand before the first answer, or nothing would carry it to MountainData.
  MountainDataTest() { addMountainRoutes(QKMessage::sharedMessage()); }

  void told(const std::string& text) { answer<MsgAnsMountain>(msgType_Mountain, text); }
  static MountainData& mountain() { return MountainData::getInstance(); }
};

TEST_F(MountainDataTest, TheOperationDecidesWhatIsTaken) {
  // This first answer fills every part that the cases watch, so that a later answer shows by
  // contrast what it takes and what it leaves.
  told(
      "opt: 1 id: 4 num: 2 max_id: 9 mountain_gold: 70 refresh_gold: 5 add_data { add_num: 1 } "
      "attack_team { rate_list: 1 } award_list { item_id: 1 } "
      "mountain_info { gold: 3 award_list { id: 1 } }");
  const std::string shop = "refresh_gold: 6 reset_count: 1 reset_limit: 5 ";
  // The cases run in order on one state, so each held text includes the changes of those before.
  // The bonus turns add_num from 1 to 2, while its id 8 and refresh_gold 8 leave the held 4 and 5
  // alone. The outer award_list does not outlast its own answer: the one of the sweep is gone
  // again after the battle. The battle replaces mountain_info whole, which also drops the boxes.
  const struct {
    std::string answer, held;
  } cases[] = {
      // A bonus: neither team nor state, stage nor prices.
      {"opt: 12 id: 8 num: 8 max_id: 9 refresh_gold: 8 add_data { add_num: 2 } "
       "attack_team { rate_list: 8 } mountain_info { gold: 8 }",
       "opt: 12 id: 4 num: 2 mountain_info { gold: 3 award_list { id: 1 } } mountain_gold: 70 "
       "refresh_gold: 5 add_data { add_num: 2 } attack_team { rate_list: 1 } max_id: 9"},
      // The shop.
      {"opt: 9 id: 8 num: 8 mountain_gold: 60 max_id: 9 " + shop,
       "opt: 9 id: 4 num: 2 mountain_info { gold: 3 award_list { id: 1 } } mountain_gold: 60 "
       "refresh_gold: 6 add_data { add_num: 2 } attack_team { rate_list: 1 } "
       "reset_count: 1 reset_limit: 5 max_id: 9"},
      // A sweep: of the state only the boxes.
      {"opt: 13 id: 6 num: 8 max_id: 9 award_list { item_id: 2 } "
       "mountain_info { gold: 8 award_list { id: 2 } }",
       "opt: 13 id: 6 num: 2 mountain_info { gold: 3 award_list { id: 2 } } mountain_gold: 60 "
       "refresh_gold: 6 add_data { add_num: 2 } attack_team { rate_list: 1 } "
       "reset_count: 1 reset_limit: 5 award_list { item_id: 2 } max_id: 9"},
      // A battle without rewards. It tells no record, so that stays.
      {"opt: 4 id: 7 mountain_info { gold: 4 }",
       "opt: 4 id: 7 num: 2 mountain_info { gold: 4 } mountain_gold: 60 "
       "refresh_gold: 6 add_data { add_num: 2 } attack_team { rate_list: 1 } "
       "reset_count: 1 reset_limit: 5 max_id: 9"},
  };
  for (const auto& c : cases) {
    told(c.answer);
    EXPECT_EQ(describe(mountain().getMsgAns()), c.held) << c.answer;
  }
}

TEST_F(MountainDataTest, CardsKeepTheirHealth) {
  // The last brace closes the card_list that each use below opens.
  const std::string health = " attr_list { key_value { attr_key: 1 attr_value: 500 } } } ";
  answer<MsgAnsCard>(msgType_Card, "opt: 1 card_list { id: 9001" + health + "card_list { id: 9002" +
                                       health + "card_list { id: 9012" + health);
  // Three lists speak of health here. Card 9001 has no afterhp and so counts as fallen in spite of
  // its hp of 500, and 9999 is a card that the player does not own. The matrix names 9002 once
  // more, with another health than the aid list.
  told(
      "opt: 1 mountain_info { treat_hp_list { id: 9001 hp: 500 } treat_hp_list { id: 9999 } "
      "aid_hp_list { id: 9002 afterhp: 100 angry: 1 } mountain_data { matrix_hp_list { "
      "card_list { id: 9002 afterhp: 120 } card_list { id: 9001 } equip_info { charm_id: 5 } } } "
      "}");
  // For 9002 the 120 of the matrix wins over the 100 of the aid list, while its angry of 1 stays
  // because the matrix tells none. No list names 9012, so it has the full 500 of its attribute.
  const struct {
    int card, health, angry;
  } cases[] = {{9001, 0, 0}, {9002, 120, 1}, {9012, 500, 0}};
  for (const auto& c : cases) {
    const MountainCardData* card = mountain().getMountainCardMapData(c.card);
    ASSERT_TRUE(card);
    EXPECT_EQ(card->cur_hp, c.health) << c.card;
    EXPECT_EQ(card->angry, c.angry) << c.card;
  }
  EXPECT_EQ(mountain().getMountainCardMapData(9999), nullptr);

  // This is a reference to the stored team, so the removal by checkCardState shows in it without
  // another lookup. The rune is the charm_id of the matrix.
  const TeamSetting& team = levelReadyDataManager::getInstance().at(LEVEL_MOUNTAIN, FIGHT_ATTACK);
  EXPECT_EQ(team.rune, 5);
  ASSERT_EQ(team.cards.size(), 2u);
  mountain().checkCardState();
  ASSERT_EQ(team.cards.size(), 1u) << "the fallen card leaves";
  EXPECT_EQ(team.cards[0]->getObjectId(), 9002);
  EXPECT_TRUE(CardDataManager::sharedManager().getKaPaiById(9001)->m_mountain_state);
}

TEST_F(MountainDataTest, WhoLeavesTheListOfTheEndangeredIsWellAgain) {
  answer<MsgAnsCard>(msgType_Card, "opt: 1 card_list { id: 9001 }");
  const Ref<HeroData> card(CardDataManager::sharedManager().getKaPaiById(9001));
  // One card goes through all four answers, so the mark has to be cleared as well as set. A
  // missing afterhp and one of -1 both mean fallen, and 1 is enough to be well. The second answer
  // frees 9001 just by not naming it.
  const struct {
    const char* lists;
    bool fallen;
  } cases[] = {{"treat_hp_list { id: 9001 hp: 500 }", true},
               {"treat_hp_list { id: 9002 }", false},
               {"treat_hp_list { id: 9001 afterhp: -1 }", true},
               {"treat_hp_list { id: 9001 afterhp: 1 }", false}};
  for (const auto& c : cases) {
    told(std::string("opt: 1 mountain_info { ") + c.lists + " }");
    // The answer alone is not relied on for the mark: checkCardState carries the told health over
    // to the card, and whyNotSend is asked after it.
    mountain().checkCardState();
    EXPECT_EQ(card->m_mountain_state, c.fallen) << c.lists;
    EXPECT_EQ(mountain().whyNotSend({{card}}), c.fallen ? txt("txt_card_in_danger") : "")
        << c.lists;
  }
}

// The view moves up two stages at a time. An odd stage stands on the lowest ledge, and an even one
// is the second ledge of a lowered view: stage 4 gives "3v fcll". From stage 13 on the view stays
// at 13, since 15 is the top, and stage 16 means that all are finished.
TEST(MountainStripTest, FourStagesAreInSight) {
  // The first stage in sight, "v" for a lowered view, and for each ledge: finished, current,
  // locked, or beyond the top.
  const char* const views[] = {"1 clll",  "1v fcll", "3 clll",  "3v fcll", "5 clll",  "5v fcll",
                               "7 clll",  "7v fcll", "9 clll",  "9v fcll", "11 clll", "11v fcll",
                               "13 cll-", "13 fcl-", "13 ffc-", "13 fff-"};
  int stage = 0;
  for (const char* view : views) {
    const MountainStrip strip(++stage);
    std::string seen = std::to_string(strip.ledges[0].stage) + (strip.lowered ? "v " : " ");
    // The state serves as an index into "fcl-", so the letters must keep the order of the enum's
    // values.
    for (const MountainStrip::Ledge& ledge : strip.ledges) seen += "fcl-"[ledge.state];
    EXPECT_EQ(seen, view) << stage;
  }
}

TEST_F(MountainDataTest, TheServersTeamFights) {
  // The team and its wounds come from different parts: attack_team tells who fights at which
  // level, the matrix what is left of them. Card 1 has no matrix entry and therefore carries
  // nothing over.
  told(
      "opt: 1 attack_team { card_list { id: 9002 level: 4 } card_list { id: 1 level: 2 } } "
      "mountain_info { mountain_data { matrix_hp_list { "
      "card_list { id: 9002 afterhp: 70 angry: 3 } } } }");
  BattleTeam& team = BattleTeam::getInstance();
  // The mark holds for one handover. The first one fills cards and carried for the mountain, and
  // the second, without a new mark, empties carried again.
  team.mark(BattleTeam::Mountain);
  team.handOver();
  const CardList& cards = team.cards;
  ASSERT_EQ(cards.size(), 2u);
  EXPECT_EQ(cards[0]->getObjectId(), 9002);
  EXPECT_EQ(cards[0]->heroLevel, 4);
  // The size is checked before the lookups by id, because a subscript on a map adds the entry it
  // does not find.
  ASSERT_EQ(team.carried.size(), 1u);
  EXPECT_EQ(team.carried[9002].health, 70);
  EXPECT_EQ(team.carried[9002].charge, 3);
  team.handOver();
  EXPECT_TRUE(team.carried.empty()) << "wounds stay in the mountain";
}

TEST_F(MountainDataTest, TreatmentSlotsBecomeFreeWithTime) {
  ServerClock& clock = ServerClock::getInstance();
  clock.setTimeDifference(1000);
  // Slots count from one. The first has state 0 and is never offered, while the other two run for
  // 60 and 90 seconds.
  told(
      "opt: 1 mountain_info { treat_time { state: 0 } treat_time { state: 1 time: 60 } "
      "treat_time { state: 1 time: 90 } }");
  EXPECT_EQ(mountain().freeTreatSlot(), 0);
  // With the clock 70 seconds further on, the 60 of slot 2 are over and slot 3 still has some 20
  // to go. An answer of 0 from freeTreatSlot means that no slot is free, and a slot that does not
  // exist has no seconds left.
  clock.setTimeDifference(clock.getNowTime() + 70);
  EXPECT_EQ(mountain().freeTreatSlot(), 2);
  EXPECT_GT(mountain().treatSeconds(3), 0);
  EXPECT_EQ(mountain().treatSeconds(4), 0);
}

TEST_F(MountainDataTest, RefusalsNameTheirReason) {
  // An empty text means that the step is allowed. With a record of 4 the sweep's refusal names
  // stage 5 as the next goal. With a record of 10 it is refused at stage 7 and allowed at stage 6.
  // The boxes in the last case hold up the reset but not the sweep.
  const struct {
    const char* answer;
    std::string reset, sweep;
  } cases[] = {
      {"opt: 1 id: 1 num: 0 max_id: 4", txt("txt_m_chongzhicishuwan"),
       "您的最高纪录为第4关，达到第5关后才能扫荡"},
      {"opt: 1 id: 7 num: 1 max_id: 10", "", txt("txt_zanbunengsaodang")},
      {"opt: 1 id: 6 max_id: 10 mountain_info { award_list { state: 2 } award_list { state: 1 } }",
       txt("txt_m_box_weilingqu"), ""},
  };
  for (const auto& c : cases) {
    told(c.answer);
    EXPECT_EQ(mountain().whyNotReset(), c.reset) << c.answer;
    EXPECT_EQ(mountain().whyNotSweep(), c.sweep) << c.answer;
  }
}

TEST_F(MountainDataTest, ALogoutForgetsTheCoinsAndTheCheck) {
  // Asks the bar anew at each call, so the same question can be put before and after the logout.
  const auto shown = [] {
    return CommonBar::getInstance().getIconCountById(BAR_PIAOMIAOBI).amount;
  };
  told("opt: 1 mountain_gold: 70");
  EXPECT_EQ(shown(), 70);
  client.platform.storage->setBool("Mountain_Fight_Check", true);
  client.scripts.resetscript();
  EXPECT_FALSE(client.platform.storage->getBool("Mountain_Fight_Check"));
  // The reset stands for the logout, and adding the routes again for the next login. The 70 coins
  // must not come back with them.
  addMountainRoutes(QKMessage::sharedMessage());
  EXPECT_EQ(shown(), 0);
}

}  // namespace
}  // namespace plorx
