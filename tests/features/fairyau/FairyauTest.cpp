#include "features/fairyau/Fairyau.h"
#include "features/fairyau/FairyauAuctionData.h"
#include "features/fairyau/FairyauCopyData.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauNetData.h"
#include "features/fairyau/FairyauTaskData.h"
#include "msgfairyau.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "player/TeamSettings.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Texts.h"
#include "support/PlayerFixture.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {
namespace {

class FairyauTest : public PlayerTest {
 protected:
  FairyauTest() { addFairyauRoutes(QKMessage::sharedMessage()); }

  void guild(const std::string& text) { answer<MsgAnsFairyau>(msgType_Fairyau, text); }
  void dungeon(const std::string& text) { answer<MsgAnsFairyauCopy>(msgType_FairyauCopy, text); }
  void refuse(int id) {
    PBMsgHead head;
    head.set_msgid(id);
    head.set_msgret(7);
    QKMessage::sharedMessage().decodeChar(head.SerializeAsString(), "");
  }

  FairyauData& data = FairyauData::getInstance();
};

TEST_F(FairyauTest, EachAnswerReplacesItsOwnPart) {
  guild(
      "opt: 1 in_fairyau: 1 red_list: 3 fairyau_list { fairyau_id: 4 }"
      "fairyau_data { my_devote: 70 fairyau_money: 900 fairyau_unit { fairyau_id: 5 name: 'A' } }");
  guild("opt: 5 member_list { gid: 1 } apply_list { gid: 2 }");
  const struct {
    const char* answer;
    int lists, members, applicants, reds, contribution;
  } steps[] = {
      {"opt: 21 red_list: 1 red_list: 4 in_fairyau: 0", 1, 1, 1, 2, 70},
      {"opt: 21", 1, 1, 1, 0, 70},
      {"opt: 13 shop_num: 2", 1, 1, 1, 0, 70},
      {"opt: 5 member_list { gid: 1 } member_list { gid: 2 }", 1, 2, 0, 0, 70},
      {"opt: 3", 0, 2, 0, 0, 70},
      {"opt: 9 fairyau_data { my_devote: 60 }", 0, 2, 0, 0, 60},
  };
  for (const auto& step : steps) {
    SCOPED_TRACE(step.answer);
    guild(step.answer);
    const MsgAnsFairyau& held = data.getMsgAns();
    EXPECT_TRUE(data.isMember());
    EXPECT_EQ(held.fairyau_list_size(), step.lists);
    EXPECT_EQ(held.member_list_size(), step.members);
    EXPECT_EQ(held.apply_list_size(), step.applicants);
    EXPECT_EQ(held.red_list_size(), step.reds);
    EXPECT_EQ(CommonBar::getInstance().getIconCountById(BAR_GONGXIAN).amount, step.contribution);
  }
  EXPECT_EQ(data.getFairyauMoney(), 900);
}

TEST_F(FairyauTest, TheRoleKnowsItsGuildWhileItHasOne) {
  const std::string member =
      "opt: 1 in_fairyau: 1 fairyau_data { fairyau_unit { fairyau_id: 5 name: 'A' } }";
  // Leaving, and having been dismissed by somebody else.
  for (const char* end : {"opt: 20", "opt: 1 fairyau_list { fairyau_id: 5 }"}) {
    SCOPED_TRACE(end);
    guild(member);
    EXPECT_EQ(GameRole::getRole().m_fairyau_id, 5);
    EXPECT_EQ(GameRole::getRole().team_name, "A");
    guild(end);
    EXPECT_FALSE(data.isMember());
    EXPECT_EQ(GameRole::getRole().m_fairyau_id, 0);
    EXPECT_FALSE(GameRole::getRole().team_name);
  }
}

TEST_F(FairyauTest, AReplyWaitsForItsOwnOperation) {
  int replies = 0;
  const Reply reply{this, [&] { ++replies; }};
  data.reqFairyau(FairyauData::FAIRYAU_UP, reply);
  guild("opt: 21 red_list: 1");
  EXPECT_EQ(replies, 0) << "the answer to the red points must not pass for a raised guild";
  refuse(msgType_Fairyau);
  EXPECT_EQ(replies, 1);
  data.search("云", reply);
  guild("opt: 3");
  EXPECT_EQ(replies, 2);
}

TEST_F(FairyauTest, AutoBattleSendsNothingWhileAnAnswerIsOverdue) {
  FairyauNetData& net = FairyauNetData::getInstance();
  EventEmitter& events = EventEmitter::getInstance();
  const auto sends = [&] {
    const size_t before = socket().sent.size();
    data.reqFairyau();
    return socket().sent.size() > before;
  };
  events.emit(ge_stop_xianmen_red_send);
  EXPECT_TRUE(sends());
  net.setGuaJiState(true);
  EXPECT_FALSE(sends());
  guild("opt: 1");  // any answer tells that the connection is back
  EXPECT_TRUE(sends());
}

TEST_F(FairyauTest, SaysWhyNot) {
  GameRole& role = GameRole::getRole();
  role.gid = 1;
  role.teamLevel = 30;
  role.vip = 2;
  guild("opt: 1 in_fairyau: 1 fairyau_data { my_devote: 50 }");
  guild("opt: 13 shop_consume: 50 shop_num: 1 bless_data { vip_limit: 4 }");
  MsgFairyauList wanted;
  for (const auto& [rule, why] : {std::pair(0, "txt_xmjinzhijianru"), std::pair(1, ""),
                                  std::pair(30, ""), std::pair(31, "txt_level_not_enough")}) {
    wanted.set_join_level_limit(rule);
    EXPECT_EQ(data.whyNotJoin(wanted), *why ? txt(why) : "") << rule;
  }

  MsgMemberList elder, plain;
  elder.set_position(FairyauData::ELDER);
  EXPECT_EQ(data.whyNotFire(plain), txt("txt_mengzhu_tip")) << "the own rank is not known yet";
  guild("opt: 5 member_list { gid: 1 position: 8 }");
  EXPECT_EQ(data.whyNotFire(plain), "");
  EXPECT_EQ(data.whyNotFire(elder), txt("txt_member_mgr_tip"));
  EXPECT_EQ(data.whyNotAppoint(), txt("txt_mengzhu_tip"));

  MsgFairyauShop goods;
  goods.mutable_consume_item()->set_item_num(51);
  EXPECT_EQ(data.whyNotBuy(goods), txt("txt_xianmeng_gong_xian_bu_zu"));
  EXPECT_EQ(data.whyNotRefreshShop(), "");
  guild("opt: 15 shop_num: 0");
  EXPECT_EQ(data.whyNotRefreshShop(), txt("txt_limit_refresh_count"));
  guild("opt: 15 shop_consume: 51");
  EXPECT_EQ(data.whyNotRefreshShop(), txt("txt_xianmeng_gong_xian_bu_zu"));

  EXPECT_EQ(data.whyNotBless(FairyauData::XIANYU_RAISE), "");
  EXPECT_EQ(data.whyNotBless(FairyauData::VIP_RAISE), txt("txt_vip_level_not"));
}

TEST_F(FairyauTest, TasksWithRewardsComeFirst) {
  FairyauTaskData& tasks = FairyauTaskData::getInstance();
  const auto order = [&] {
    std::string ids;
    for (const MsgFairyauTaskData* task : tasks.inOrder()) ids += std::to_string(task->id());
    return ids;
  };
  const auto take = [&](const char* text) {
    answer<MsgAnsFairyauTask>(msgType_FairyauTask, text);
    return order();
  };
  EXPECT_EQ(take("opt: 1 task_list { id: 1 status: 2 } task_list { id: 2 }"
                 "task_list { id: 3 status: 1 } task_list { id: 4 }"),
            "3241");
  EXPECT_EQ(take("opt: 2"), "3241");
  EXPECT_EQ(take("opt: 3"), "") << "the team's tasks are no personal ones";
}

TEST_F(FairyauTest, AFightIsJudgedByItsOwnAnswer) {
  FairyauCopyData& copy = FairyauCopyData::getInstance();
  dungeon("opt: 6 battle_result: 1 harm_count: 500 mon_list { item_info { item_id: 7 } }");
  MsgReqFairyauCopy result;
  result.set_opt(FairyauCopyData::Result);
  copy.copyMsgReq(result);
  dungeon("opt: 6");
  EXPECT_EQ(copy.getMsgFairyauCopy().battle_result(), FairyauCopyData::ACCEPTED);
  EXPECT_EQ(copy.getMsgFairyauCopy().harm_count(), 0);
  EXPECT_FALSE(copy.getMsgFairyauCopy().has_mon_list());

  dungeon("opt: 4 timeless: 12");
  dungeon("opt: 1 num: 3");
  EXPECT_EQ(copy.getMsgFairyauCopy().timeless(), 12);
  dungeon("opt: 4");
  EXPECT_EQ(copy.getMsgFairyauCopy().timeless(), 0) << "another stage's lock";
}

TEST_F(FairyauTest, TheSavedTeamIsReadyForTheDungeon) {
  dungeon("opt: 1 mine_team { card_list: 9001 trump_id: 40001 charm_id: 37001 }");
  const TeamSetting& team =
      levelReadyDataManager::getInstance().at(LEVLE_FAIRYAU_COPY, FIGHT_ATTACK);
  EXPECT_EQ(team.trump, 40001);
  EXPECT_EQ(team.rune, 37001);
}

TEST_F(FairyauTest, TheGuildsLevelAndTheServerOpenChapters) {
  std::string chapters = "opt: 1";
  for (int i = 0; i < 7; ++i) chapters += " copy_list { status: 1 part { part_id: 101 } }";
  dungeon(chapters);
  const struct {
    int level, chapter;
    bool open;
  } cases[] = {{0, 5, true},   {10, 6, false}, {11, 7, true},
               {11, 8, false}, {11, 0, false}, {99, 1, false}};
  for (const auto& c : cases) {
    guild("opt: 1 fairyau_data { fairyau_unit { level: " + std::to_string(c.level) + " } }");
    EXPECT_EQ(FairyauCopyData::getInstance().openChapter(c.chapter) != nullptr, c.open)
        << c.level << ", " << c.chapter;
  }
  EXPECT_NE(FairyauCopyData::getInstance().stage(1, 1), nullptr);
  EXPECT_EQ(FairyauCopyData::getInstance().stage(1, 2), nullptr);
}

TEST_F(FairyauTest, SpoilsBelongToTheirChapter) {
  GameRole::getRole().gid = 1;
  FairyauAuctionData& spoils = FairyauAuctionData::getInstance();
  const auto take = [&](const char* text) { answer<MsgAnsAuction>(msgType_FairyauAuction, text); };
  take(
      "opt: 1 item_list { item_id: 70 item_num: 2 } harm_list { gid: 9 }"
      "record_detail { item_id: 70 member_list { gid: 8 } member_list { gid: 1 } }"
      "record_detail { item_id: 71 }");
  EXPECT_EQ(spoils.stock(70), 2);
  EXPECT_EQ(spoils.ownPlace(70), 2);
  EXPECT_EQ(spoils.ownItem(), 70);
  EXPECT_EQ(spoils.applications(71), nullptr);
  take("opt: 4");
  EXPECT_EQ(spoils.getMsgAuctionAns().harm_list_size(), 0);
  EXPECT_EQ(spoils.ownPlace(70), 2);

  spoils.reqSpoils(6, {});
  take("opt: 1");
  EXPECT_EQ(spoils.stock(70), 0);
  EXPECT_EQ(spoils.ownItem(), 0);
  spoils.apply(70, {});
  MsgReqAuction sent;
  ASSERT_TRUE(sent.ParseFromString(socket().sent.back().body));
  EXPECT_EQ(sent.chapter(), 6);
}

}  // namespace
}  // namespace plorx
