/*
 * Drives the guide manager through server answers and checks which guide it makes current and what
 * it reports back. Forced guides follow the table and wait for a level or another condition; tip
 * guides form a second track on which a guide is first done, then claimed. Level, stock, stars and
 * finished guides live in shared singletons, so each test builds its state step by step. The last
 * two tests turn to GuideData, which sends the reports and holds their callbacks.
 */
#include "player/guide/GuideManager.h"

#include "features/guide/Guide.h"
#include "msgcard.pb.h"
#include "msgguide.pb.h"
#include "msginstance.pb.h"
#include "msgknapsack.pb.h"
#include "msgteamlevel.pb.h"
#include "net/MsgType.h"
#include "player/guide/GuideData.h"
#include "support/PlayerFixture.h"
#include "tables/ForceType.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"

namespace plorx {
namespace {

class GuideManagerTest : public PlayerTest {
 protected:
  GuideManagerTest() {
    addGuideRoutes(QKMessage::sharedMessage());
    GameData::getInstance().readlevel();
  }

  static GuideManager& guides() { return GuideManager::getInstance(); }
  void tell(const std::string& text) { answer<MsgAnsGuide>(msgType_Guide, text); }
  // Tests also send a level the role already has: after a change of stock or stars this makes the
  // manager choose its guide anew.
  void reachLevel(int level) {
    answer<MsgAnsTeamLevel>(msgType_TeamLevel,
                            "teamlevel_info { level: " + std::to_string(level) + " }");
  }
  // Every guide that stands before this one in the table.
  void finishAllBefore(int guide) {
    // The row decides what comes before, not the size of the id. The list goes out with opt 1,
    // which replaces earlier progress, so nothing finished before this call carries over.
    std::string done;
    const QKCSVFile& table = GameData::getInstance().getGuideMainConfCSVFile();
    for (int i = 0; i < table.findColsData(0, guide); ++i) {
      done += " guide_id: " + std::string(*table.getData(i, 0));
    }
    tell("opt: 1 guide_info {" + done + " }");
  }
  void winStars(int count) {
    std::string sections;
    // A stage takes three stars at most and the last one gets the rest: 14 stars become four
    // stages with 3 and a fifth with 2.
    for (int stage = 101; count > 0; ++stage, count -= 3) {
      sections += " section_list { id: " + std::to_string(stage) +
                  " status: 3 score: " + std::to_string(std::min(count, 3)) + " }";
    }
    answer<MsgAnsInstance>(msgType_Instance,
                           "opt: 3 chapter_info { chapter_list { chapter_id: 1" + sections + "} }");
  }
};

TEST_F(GuideManagerTest, TheTableGivesTheOrderAndTheLevelTheMoment) {
  reachLevel(1);
  tell("opt: 1 guide_info { guide_id: 1 guide_id: 2 guide_id: 3 guide_id: 4 guide_id: 5 }");
  // The next guide in the table needs level 2, so at level 1 there is no current guide, and the id
  // is 0.
  EXPECT_EQ(guides().getCurrentGuideId(), 0);
  reachLevel(2);
  EXPECT_EQ(guides().getCurrentGuideId(), ForceType_BonusXianYu);
  // Opt 2 adds to the finished guides where opt 1 replaces them. If it replaced them too, the
  // first guide would be current again.
  tell("opt: 2 guide_info { guide_id: 54 guide_id: 999 }");
  EXPECT_EQ(guides().getCurrentGuideId(), ForceType_readyDengchanyu);
  EXPECT_EQ(guides().getLevelId(107), 107);
  EXPECT_FALSE(guides().isfinishGuide(ForceType_readyDengchanyu));

  // Another role's progress does not count.
  tell("opt: 1 guide_info {}");
  EXPECT_EQ(guides().getCurrentGuideId(), ForceType_startFight);
}

TEST_F(GuideManagerTest, AskedAgainAfterABreakTheServerDisturbsNoRunningGuide) {
  reachLevel(10);
  finishAllBefore(ForceType_cardgrow);
  guides().setFirstTimeTag(1);
  guides().followTipGuide();
  // The same progress arrives a second time, as after a reconnect. The current guide does not
  // change, so the first-time tag and the followed tip have to survive.
  finishAllBefore(ForceType_cardgrow);
  EXPECT_EQ(guides().getCurrentGuideId(), ForceType_cardgrow);
  EXPECT_EQ(guides().getFirstTimeTag(), 1);
  EXPECT_GT(guides().getTipGuideCurrentForceGuideId(), 0);
}

TEST_F(GuideManagerTest, AnActiveCardFinishesTheGuideThatTeachesIt) {
  reachLevel(10);
  finishAllBefore(ForceType_activeCard);
  // The guide waits for ten of item 20002: with 9 there is no current guide, with 10 it starts.
  for (const auto& [souls, current] : {std::pair{9, 0}, {10, int{ForceType_activeCard}}}) {
    answer<MsgAnsKnapsack>(msgType_Napsack,
                           "opt: 1 item_list { item_info { item_id: 20002 item_num: " +
                               std::to_string(souls) + " } }");
    reachLevel(10);
    EXPECT_EQ(guides().getCurrentGuideId(), current) << souls;
  }
  // Dropping what was sent so far makes sure that the request read below comes from the card
  // answer.
  socket().sent.clear();
  answer<MsgAnsCard>(msgType_Card, "opt: 15 card_list { id: 9002 }");
  EXPECT_EQ(newRequest(), "1042 gid: 0 opt: 2 guide_id: 24");
  // The manager moves on as soon as it has reported the guide, without waiting for the server to
  // confirm.
  EXPECT_EQ(guides().getCurrentGuideId(), ForceType_cardgrow);
}

TEST_F(GuideManagerTest, StarBoxAndEliteStagesCutInWhileAGuideWaits) {
  reachLevel(9);
  finishAllBefore(ForceType_explore);
  winStars(14);
  reachLevel(9);
  // Explore waits for level 10, and 14 stars are one too few for the star box, so nothing is
  // current.
  EXPECT_EQ(guides().getCurrentGuideId(), 0);
  answer<MsgAnsInstance>(msgType_Instance,
                         "opt: 7 elite_info { chapter_list { chapter_id: 1 section_list { id: 101 "
                         "status: 1 } } }");
  reachLevel(9);
  EXPECT_EQ(guides().getCurrentGuideId(), ForceType_elite);
  // The elite guide is still open here, so this also shows that the star box goes first when both
  // are due.
  winStars(15);
  reachLevel(9);
  EXPECT_EQ(guides().getCurrentGuideId(), ForceType_getBoxPrize);
  tell("opt: 2 guide_info { guide_id: 53 guide_id: 29 }");
  EXPECT_EQ(guides().getCurrentGuideId(), 0);
  reachLevel(10);
  EXPECT_EQ(guides().getCurrentGuideId(), ForceType_explore);
}

TEST_F(GuideManagerTest, ATutorialThatIsOverHasNoGuide) {
  reachLevel(99);
  finishAllBefore(ForceType_elite);
  tell("opt: 2 guide_info { guide_id: 29 }");
  EXPECT_EQ(guides().getCurrentObject(), nullptr);
  EXPECT_EQ(guides().getCurrentGuideId(), 0);
  // An id of 0 means no guide, and asking whether 0 is current must not come out true just because
  // both sides are 0. An id the manager does not know counts as finished.
  EXPECT_FALSE(guides().isCurrentGuideId(0));
  EXPECT_TRUE(guides().isfinishGuide(12345));
}

TEST_F(GuideManagerTest, TipGuidesTakeTurnsAsTheyAreClaimed) {
  tell("opt: 1 guide_info {}");
  reachLevel(2);
  EXPECT_EQ(newRequest(), "");
  EXPECT_EQ(guides().getCurrentTipGuide()->state, TipGuideObject::tipGuide_Frozen);
  // Level 3 meets the first tip's condition, and two requests leave at once: done with opt 4, then
  // claimed with opt 5. The second is the one read here.
  reachLevel(3);
  ASSERT_EQ(socket().sent.size(), 2u) << "done, and claimed";
  EXPECT_EQ(newRequest(), "1042 gid: 0 opt: 5 guide_id: 70100");

  // Status 0 means done but not claimed, so the tip keeps its turn; status 1 passes it on. Id 5
  // belongs to no tip and is ignored.
  tell("opt: 4 guide_info { prompt_list { id: 70100 status: 0 } prompt_list { id: 5 status: 1 } }");
  EXPECT_EQ(guides().getCurrentTipGuide()->getGuideId(), MODULE_RW_JQ);
  tell(
      "opt: 5 guide_info { prompt_list { id: 70100 status: 1 } } next_item { item_id: 17 item_num: "
      "5 }");
  const TipGuideObject& next = *guides().getCurrentTipGuide();
  EXPECT_EQ(next.getGuideId(), MODULE_ZD_FLCL);
  EXPECT_EQ(next.getActiveLevel(), 4);
  // The items sent as next_item with the claim belong to the tip that follows, not to the one just
  // claimed.
  EXPECT_EQ(next.next_item_list, (TipGuideObject::Items{{17, 5}}));

  // A function may be used before its guide has its turn, and counts once.
  guides().sendFinishIfNot(MODULE_LGS);
  EXPECT_EQ(newRequest(), "1042 gid: 0 opt: 4 guide_id: 230000");
  tell("opt: 4 guide_info { prompt_list { id: 230000 status: 0 } }");
  guides().sendFinishIfNot(MODULE_LGS);
  // An unknown id sends nothing, like one that is already done.
  guides().sendFinishIfNot(12345);
  EXPECT_EQ(newRequest(), "");
}

TEST_F(GuideManagerTest, AnAwardIsOverdueOnceALaterLevelHasOpenedAnotherFunction) {
  reachLevel(4);
  // Claiming 70100 brings up the level 4 tip, 40100. It becomes overdue once two things hold: it
  // is done, and the role has reached level 5, where the next function opens.
  tell("opt: 4 guide_info { prompt_list { id: 70100 status: 1 } }");
  EXPECT_EQ(guides().overdueTip(), 0) << "not done";
  tell("opt: 4 guide_info { prompt_list { id: 40100 status: 0 } }");
  EXPECT_EQ(guides().overdueTip(), 0) << "nothing waits behind it";
  reachLevel(5);
  EXPECT_EQ(guides().overdueTip(), MODULE_ZD_FLCL);
  tell("opt: 5 guide_info { prompt_list { id: 40100 status: 1 } }");
  EXPECT_EQ(guides().getTipGuideCurrentId(), MODULE_ZD_SPEED);
}

TEST_F(GuideManagerTest, OpeningABuildingFinishesTheTipsThatAskForNoMore) {
  const std::pair<int, std::string> buildings[] = {
      {MODULE_XZSWXQ, "1042 gid: 0 opt: 4 guide_id: 250000"},  // by another id than the tip's
      {MODULE_QXZL_PT, ""},                                    // the sweep is not on its map yet
      {MODULE_WHYJ, ""}};
  for (const auto& [building, report] : buildings) {
    guides().finishTipsOf(building);
    EXPECT_EQ(newRequest(), report) << building;
  }
}

TEST_F(GuideManagerTest, AFollowedTipLeadsUntilAnAnswerCallsItDone) {
  finishAllBefore(ForceType_explore);
  guides().followTipGuide();
  EXPECT_EQ(guides().getRunningGuideId(), tipGuideId_juqing_rewu);
  tell("opt: 4 guide_info { prompt_list { id: 70100 status: 0 } }");
  // Status 0 is enough to end the lead; the award need not be claimed first.
  EXPECT_EQ(guides().getRunningGuideId(), 0);
}

TEST_F(GuideManagerTest, AReportIsSentOnceAndWaitsForItsOwnAnswer) {
  int answered = 0;
  // The second report for guide 16 finds the first still under way. It sends no request of its
  // own, but its callback is kept, so one opt 2 answer runs both. An opt 4 answer belongs to the
  // other track and runs neither.
  for (int i = 0; i < 2; ++i) GuideData::getInstance().report(16, {this, [&] { ++answered; }});
  EXPECT_EQ(socket().sent.size(), 1u);
  tell("opt: 4 guide_info {}");
  EXPECT_EQ(answered, 0);
  tell("opt: 2 guide_info {}");
  EXPECT_EQ(answered, 2);
}

TEST_F(GuideManagerTest, ARefusedReportCanBeSentAgain) {
  GuideData& server = GuideData::getInstance();
  server.report(16);
  EXPECT_TRUE(server.isReporting());
  // A refusal is a bare head with a nonzero msgret and no guide message, so it is passed in as raw
  // bytes. It has to end the pending report, or the rule of one request at a time would block the
  // guide for good.
  PBMsgHead refusal;
  refusal.set_msgid(msgType_Guide);
  refusal.set_msgret(9);
  QKMessage::sharedMessage().decodeChar(refusal.SerializeAsString(), "");
  EXPECT_FALSE(server.isReporting());
  server.report(16);
  EXPECT_EQ(socket().sent.size(), 2u);
}

}  // namespace
}  // namespace plorx
