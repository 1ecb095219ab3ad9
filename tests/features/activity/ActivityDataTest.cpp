/*
 * Feeds the activity data with server answers written as protobuf text and checks what it then
 * sends and shows. The usual path is that answer() delivers a message under its type, the data
 * classes keep it, and rewardEvent() turns what is kept into one common form of tiers, each with
 * an id and a status. The data classes are shared by the whole program, and several tests first
 * check the state before any answer, so they rely on starting with nothing kept.
 */
#include "features/activity/ActivityData.h"

#include "features/activity/Activity.h"
#include "features/activity/ActStateData.h"
#include "features/activity/FirstChargeData.h"
#include "features/activity/RewardEvent.h"
#include "msgact.pb.h"
#include "msgactred.pb.h"
#include "msgcardcollect.pb.h"
#include "msgcarnival.pb.h"
#include "msgchargegift.pb.h"
#include "msgchargerank.pb.h"
#include "msgdaycharge.pb.h"
#include "msgdayscharge.pb.h"
#include "msgdiscount.pb.h"
#include "msgfightrank.pb.h"
#include "msgfirst.pb.h"
#include "msgfund.pb.h"
#include "msgrolelevelup.pb.h"
#include "msgsumcharge.pb.h"
#include "msgsumconsume.pb.h"
#include "msgtreasure.pb.h"
#include "msgwelfare.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

using Refusal = ActivityData::Refusal;

// Registers the routes by which answers reach the activity data. The role's gid is set to 7, which
// then shows up in the requests.
class ActivityTest : public PlayerTest {
 protected:
  ActivityTest() {
    addActivityRoutes(QKMessage::sharedMessage());
    GameRole::getRole().gid = 7;
  }

  // Each tier as its id and its status.
  static std::string states(const std::vector<RewardTier>& tiers) {
    std::string text;
    for (const RewardTier& tier : tiers) {
      text +=
          (text.empty() ? "" : " ") + std::to_string(tier.id) + ":" + std::to_string(tier.status);
    }
    return text;
  }

  ActivityData& data = ActivityData::getInstance();
};

TEST_F(ActivityTest, RequestsSayWhatTheirFamilyExpects) {
  const struct {
    std::function<void()> ask;
    // The number of the message type, then its fields. Whether a field that is zero gets sent
    // differs: 1049 carries index: 0, while 1051 leaves the index out unless one is given.
    const char* sent;
  } cases[] = {
      {[&] { data.sendReq(1); }, "1049 gid: 7 opt: 1 index: 0"},
      {[&] { data.sendPeopleWelfaceReq(1); }, "1051 gid: 7 opt: 1"},
      {[&] { data.sendPeopleWelfaceReq(2, 4); }, "1051 gid: 7 opt: 2 index: 4"},
      {[&] { data.sendRedPointReq(ActivityData::VALID_LIST); }, "1053 gid: 7 opt: 2"},
      {[&] { data.sendDiscountShopReqC2S(ActivityData::QUERY); },
       "1060 gid: 7 opt: 1 id: 0 num: 0"},
      {[&] { data.sendDiscountShopReqC2S(ActivityData::CLAIM, 9, 3); },
       "1060 gid: 7 opt: 2 id: 9 num: 3"},
      {[&] { data.sendTreasureReqS2C(2); }, "1061 gid: 7 opt: 2"},
      {[&] { data.sendShareReq(2); }, "1062 gid: 7 opt: 2"},
      {[&] { data.reqIncreaseXpMsg(); }, "1078 gid: 7 opt: 1"},
      {[&] { data.reqFightRank(3); }, "1082 gid: 7 opt: 3 obj_id: 0"},
      {[] { askRewardEvent(ACTIVITY_TYPE_RECHARGE, 1); }, "1054 gid: 7 opt: 1 index: 0"},
      {[] { askRewardEvent(ACTIVITY_TYPE_CUSTOM_RANK, 1); }, "1074 gid: 7 opt: 1"},
      {[] { askRewardEvent(ACTIVITY_TYPE_FAST_LEVEL_UP, 2, 3); }, "1076 gid: 7 opt: 2 obj_id: 3"},
  };
  for (const auto& c : cases) {
    c.ask();
    EXPECT_EQ(lastRequest(), c.sent);
  }
}

TEST_F(ActivityTest, TiersShowWhatTheAnswerSaysOfThem) {
  answer<MsgAnsSumCharge>(msgType_Recharge,
                          "charge_num: 250 start_second: 1 end_second: 9 award_list { index: 5 "
                          "status: 1 } award_list { index: 2 status: 2 } award_list { index: 99 }");
  // Another event of the same shape leaves it alone.
  answer<MsgAnsDayCharge>(msgType_Daycharge, "charge_num: 1 award_list { index: 1 status: 1 }");
  // The answer names three entries, but the event has seven tiers. Index 99 fits none of them and
  // is dropped, and tiers without an entry keep status 0.
  RewardEvent event = rewardEvent(ACTIVITY_TYPE_RECHARGE);
  EXPECT_TRUE(event.isOpen);
  EXPECT_EQ(event.reached, 250);
  EXPECT_EQ(event.tiers[1].need, 200);
  EXPECT_EQ(event.tiers[0].rewards, (std::vector<ItemCount>{{18, 100}, {22009, 3}, {20008, 10}}));
  // Claimable tiers come first, waiting ones next and claimed ones last. Within a status they go
  // by id, so 5 leads and 2 closes the list.
  sortForClaim(event.tiers);
  EXPECT_EQ(states(event.tiers), "5:1 1:0 3:0 4:0 6:0 7:0 2:2");
  // The daily answer gave no start and no end, and its event counts as closed.
  EXPECT_FALSE(rewardEvent(ACTIVITY_TYPE_DAILY_RECHARGE).isOpen);

  // By position, whatever the entries call themselves.
  answer<MsgAnsRoleLevelUp>(msgType_RoleLevelUp,
                            "award_list { id: 9 status: 2 } award_list { status: 1 count: 4 }");
  event = rewardEvent(ACTIVITY_TYPE_FAST_LEVEL_UP);
  // The first entry calls itself 9 but sets tier 1, and the second has no id and sets tier 2. The
  // tiers beyond the two entries are waiting.
  EXPECT_EQ(states(event.tiers), "1:2 2:1 3:0 4:0 5:0");
  EXPECT_EQ(event.tiers[1].count, 4);

  // Only what is listed, in that order; places follow on those before them.
  answer<MsgAnsFightRank>(msgType_FightRank,
                          "award_list { id: 1 status: 1 } award_list { id: 2 } award_list { id: 3 }"
                          " award_list { id: 4 }");
  event = rewardEvent(ACTIVITY_TYPE_NEW_SERVER_FIGHT_RANK);
  EXPECT_EQ(states(event.tiers), "1:1 2:0 3:0 4:0");
  EXPECT_EQ(event.tiers[0].needFrom, 20000);
  // Tier 2 begins at place 1 and tier 4 at 11, so tiers 2 and 3 share the first ten places. Tier 1
  // stands outside this count.
  EXPECT_EQ(event.tiers[1].needFrom, 1);
  EXPECT_EQ(event.tiers[3].needFrom, 11);
  answer<MsgAnsCardCollect>(msgType_CardCollect, "award_list { id: 3 } award_list { id: 99 }");
  // Unlike the recharge event, this one keeps an entry with the unknown id 99.
  EXPECT_EQ(states(rewardEvent(ACTIVITY_TYPE_COLLECT_HERO).tiers), "3:0 99:0");

  // No answer has come for this event, yet its tiers and rewards are there: they do not depend on
  // the server.
  EXPECT_EQ(rewardEvent(ACTIVITY_TYPE_GROW_FUND).tiers[0].rewards,
            (std::vector<ItemCount>{{18, 100}}));
  // A kind that has no reward event throws instead of giving back an empty one.
  EXPECT_THROW(rewardEvent(ACTIVITY_TYPE_DOUBLE_EXP), std::exception);
}

// A gift can be earned twice, by one top-up each.
TEST_F(ActivityTest, GiftsWaitClaimableOrDoneByTheirCounts) {
  // More earned than claimed is claimable, whatever the totals, as 3 and 2 show. With both equal,
  // 1 and 1 still waits for the second top-up, while 2 and 2 is done.
  const struct {
    int earned, claimed, status;
  } cases[] = {{0, 0, REWARD_WAITING},   {1, 0, REWARD_CLAIMABLE}, {1, 1, REWARD_WAITING},
               {2, 1, REWARD_CLAIMABLE}, {2, 2, REWARD_CLAIMED},   {3, 2, REWARD_CLAIMABLE}};
  for (const auto& c : cases) {
    // The text has to spell the fields as the message does, get_timies included, or it cannot be
    // parsed.
    answer<MsgAnsChargeGift>(msgType_Giftcharge,
                             "award_list { index: 1 charge_times: " + std::to_string(c.earned) +
                                 " get_timies: " + std::to_string(c.claimed) + " }");
    EXPECT_EQ(rewardEvent(ACTIVITY_TYPE_GIFT_RECHARGE).tiers[0].status, c.status)
        << c.earned << " " << c.claimed;
  }
}

TEST_F(ActivityTest, PartialAnswersLeaveTheRestAsItWas) {
  // The first answer brings the times and a tier, the second a ranking. The third has neither, and
  // both must still be there afterwards.
  answer<MsgAnsChargeRank>(msgType_Rechagre_Rank,
                           "opt: 1 start_second: 1 end_second: 5 award_second: 9 award_list { "
                           "index: 2 status: 1 }");
  answer<MsgAnsChargeRank>(msgType_Rechagre_Rank, "opt: 3 rank_list { index: 1 }");
  answer<MsgAnsChargeRank>(msgType_Rechagre_Rank, "opt: 3");
  const RewardEvent ranking = rewardEvent(ACTIVITY_TYPE_ARCHARGE_RANK);
  EXPECT_TRUE(ranking.isOpen);
  // The event ends for the player at award_second, which is 9, and not at end_second, which is 5.
  EXPECT_EQ(ranking.end, 9);
  EXPECT_EQ(states(ranking.tiers), "1:0 2:1 3:0 4:0");
  EXPECT_EQ(data.getActivityRechargeRankMsg().rank_list_size(), 1);

  answer<MsgAnsDaysCharge>(msgType_Recharge_Continu,
                           "day: 3 award_list { index: 1 status: 2 } award_list { index: 3 status: "
                           "1 } sumaward_list { index: 1 status: 1 }");
  answer<MsgAnsDaysCharge>(msgType_Recharge_Continu, "day: 4");
  const RewardEvent days = rewardEvent(ACTIVITY_TYPE_CONTAINU_RECHARGE);
  EXPECT_EQ(days.day, 4);
  // reached is not the day: it is 2 on day 4, as many as the day tiers that are claimable or
  // claimed, here 1 and 3.
  EXPECT_EQ(days.reached, 2);
  EXPECT_EQ(states(days.tiers), "1:2 2:0 3:1 4:0 5:0");
  EXPECT_EQ(states(days.sums), "1:1 2:0 3:0");
  EXPECT_EQ(days.sums[1].need, 4);
  // After a claim the server may tell of that list alone.
  const auto told = [this](const char* says) {
    answer<MsgAnsDaysCharge>(msgType_Recharge_Continu, says);
    const RewardEvent held = rewardEvent(ACTIVITY_TYPE_CONTAINU_RECHARGE);
    return states(held.tiers) + " | " + states(held.sums);
  };
  EXPECT_EQ(told("opt: 2 award_list { index: 1 status: 2 } award_list { index: 3 status: 2 }"),
            "1:2 2:0 3:2 4:0 5:0 | 1:1 2:0 3:0");
  EXPECT_EQ(told("opt: 3 sumaward_list { index: 1 status: 2 }"),
            "1:2 2:0 3:2 4:0 5:0 | 1:2 2:0 3:0");
  // The day falls from 4 back to 1 and no list comes with it, and both lists are emptied. The bare
  // "day: 4" further up had left them alone.
  EXPECT_EQ(told("opt: 1 day: 1"), "1:0 2:0 3:0 4:0 5:0 | 1:0 2:0 3:0") << "a new round";

  // Here the count stays and an empty list is news.
  answer<MsgAnsWelfare>(msgType_Welfare, "buy_num: 150 award_list { status: 1 }");
  answer<MsgAnsWelfare>(msgType_Welfare, "opt: 1");
  EXPECT_EQ(rewardEvent(ACTIVITY_TYPE_PEOPLE_WELFACE).reached, 150);
  // The second answer has no entries, which takes back the claimable status of the first, while
  // the 150 from before is kept.
  EXPECT_EQ(rewardEvent(ACTIVITY_TYPE_PEOPLE_WELFACE).tiers[0].status, REWARD_WAITING);
}

TEST_F(ActivityTest, RedPointsFollowBothListsAndWhatWasSeen) {
  EXPECT_FALSE(data.isEntryRed()) << "nothing is known to run";
  answer<MsgAnsActRed>(msgType_ActRed, "opt: 2 valid_list: [1, 5, 6, 9]");
  EXPECT_TRUE(data.isEntryRed()) << "not yet looked at";
  data.forgetEnded();
  data.setSeen(ACTIVITY_TYPE_TOTAL_COST);
  data.setSeen(ACTIVITY_TYPE_WEEK_PART);
  // After forgetEnded(), marking these two kinds as seen is enough to clear the entry, although
  // four are listed as running.
  EXPECT_FALSE(data.isEntryRed());

  // An answer with opt 1 counts for the red list alone. The valid list inside it is ignored, or
  // the kinds known to run would shrink to the single 2.
  answer<MsgAnsActRed>(msgType_ActRed, "opt: 1 red_list: [5, 6] valid_list: 2");
  EXPECT_TRUE(data.isEntryRed());
  EXPECT_TRUE(data.isTabRed(ACTIVITY_TYPE_DAILY_RECHARGE));
  EXPECT_FALSE(data.isTabRed(ACTIVITY_TYPE_MONTH_CARD_WELFACE));
  EXPECT_TRUE(data.isValid(ACTIVITY_TYPE_WEEK_PART)) << "the other operation's list";
  // Here a missing list is news: an answer with opt 1 and no red list clears the red points.
  answer<MsgAnsActRed>(msgType_ActRed, "opt: 1");
  EXPECT_FALSE(data.isEntryRed());
}

TEST_F(ActivityTest, WhoAsksForRedPointsForeverHearsOfEachAnswer) {
  int once = 0, forever = 0;
  data.sendRedPointReq(ActivityData::VALID_LIST, {this, [&] { ++once; }});
  data.sendRedPointReq(ActivityData::RED_LIST, {this, [&] { ++forever; }}, true);
  // Three answers come in. One goes to the first caller, whose callback is then used up, and two
  // reach the second, although it asked a single time.
  for (const char* opt : {"opt: 1", "opt: 2", "opt: 2"}) answer<MsgAnsActRed>(msgType_ActRed, opt);
  EXPECT_EQ(once, 1);
  EXPECT_EQ(forever, 2) << "all but the one that the other waited for";
}

TEST_F(ActivityTest, ACarnivalDayIsRedForFinishedTasksOfDaysThatHaveCome) {
  // An entry with index 2 and status 1 makes day 1 red. The later rows break one condition at a
  // time: already claimed, another index, a day that has not come, no end of the event. Day 2
  // stays clear throughout.
  const struct {
    const char* says;
    bool first, second;
  } cases[] = {
      {"day: 2 start_second: 1 end_second: 2 award_list { index: 2 status: 1 }", true, false},
      {"day: 2 start_second: 1 end_second: 2 award_list { index: 2 status: 2 }", false, false},
      {"day: 2 start_second: 1 end_second: 2 award_list { index: 1 status: 1 }", false, false},
      {"day: 0 start_second: 1 end_second: 2 award_list { index: 2 status: 1 }", false, false},
      {"day: 2 start_second: 1 award_list { index: 2 status: 1 }", false, false},
  };
  for (const auto& c : cases) {
    answer<MsgAnsCarnival>(msgType_Carnival, c.says);
    EXPECT_EQ(data.isCarnivalDayRed(1), c.first) << c.says;
    EXPECT_EQ(data.isCarnivalDayRed(2), c.second) << c.says;
  }
}

TEST_F(ActivityTest, PurchasesAreRefusedForTheFirstReason) {
  GameRole& role = GameRole::getRole();
  // Before the first answer the conditions are not known, and this has a reason of its own instead
  // of passing as allowed.
  EXPECT_EQ(data.refusesFund(), Refusal::Unknown);
  EXPECT_EQ(data.refusesDraw(), Refusal::Unknown);
  answer<MsgAnsFund>(msgType_Fund, "opt: 1 vip_level: 3 cost: 1000");
  answer<MsgAnsTreasure>(msgType_Treasure,
                         "opt: 1 start_second: 1 end_second: 2 index: 1 vip_level: 3");
  // The two purchases check in a different order: with too low a level and no gold, the fund names
  // the level and the draw names the gold. Limits are inclusive, so level 3 and 1000 gold suffice
  // for the fund. For the draw, 387 is too little and 999 is enough.
  const struct {
    int vip, gold;
    Refusal fund, draw;
  } cases[] = {{2, 0, Refusal::VipLevel, Refusal::Gold},
               {2, 1000, Refusal::VipLevel, Refusal::VipLevel},
               {3, 999, Refusal::Gold, Refusal::None},
               {3, 387, Refusal::Gold, Refusal::Gold},
               {3, 1000, Refusal::None, Refusal::None}};
  for (const auto& c : cases) {
    role.vip = c.vip;
    role.xianyu = c.gold;
    EXPECT_EQ(data.refusesFund(), c.fund) << c.vip << " " << c.gold;
    EXPECT_EQ(data.refusesDraw(), c.draw) << c.vip << " " << c.gold;
  }
  // Once bought, the fund is closed, even though the role still has level and gold enough from the
  // last case.
  answer<MsgAnsFund>(msgType_Fund, "opt: 2 is_buy: 1");
  EXPECT_EQ(data.refusesFund(), Refusal::Closed);
  answer<MsgAnsTreasure>(msgType_Treasure, "opt: 2 start_second: 1 end_second: 2 index: 8");
  EXPECT_EQ(data.refusesDraw(), Refusal::Closed);
  // Index 8 lies past the last draw. nextDraw() still gives back the final one, so a caller has
  // something to show.
  EXPECT_EQ(data.nextDraw().cost, 16888) << "the last one stays in view";
}

TEST_F(ActivityTest, AnEmptyGiftDoesNotBringTheFirstTopUpBack) {
  FirstChargeData& gift = FirstChargeData::getInstance();
  EXPECT_EQ(gift.getStatus(), FirstChargeData::CAN_NOT_RECV);
  // Status 2 is kept through the two answers that follow, one without first_info and one with an
  // empty one.
  answer<MsgAnsFirst>(msgType_FirstCharge, "first_info { status: 2 award { item_id: 18 } }");
  answer<MsgAnsFirst>(msgType_FirstCharge, "opt: 1");
  answer<MsgAnsFirst>(msgType_FirstCharge, "opt: 1 first_info {}");
  EXPECT_EQ(gift.getStatus(), FirstChargeData::HAS_RECV);
  answer<MsgAnsFirst>(msgType_FirstCharge, "first_info { status: 1 }");
  // An answer with contents replaces the old one as a whole. Had it been merged, the award from
  // the first answer would still be counted.
  EXPECT_EQ(gift.getMsgAns().first_info().award_size(), 0);
}

TEST_F(ActivityTest, AModeIsOpenOnlyWhenItIsListedSo) {
  const ActStateData& state = ActStateData::getInstance();
  EXPECT_FALSE(state.isOpen(ActStateData::ACT_REAVE));
  // The second entry gives no id and so reads as the field's default, and that is the mode it
  // opens. Id 1 is listed too, but with status 0, and stays closed.
  answer<MsgAnsAct>(msgType_Act, "act_list { id: 1 status: 0 } act_list { status: 1 }");
  EXPECT_TRUE(state.isOpen(ActStateData::ACT_REAVE));
  EXPECT_FALSE(state.isOpen(1));
}

}  // namespace
}  // namespace plorx
