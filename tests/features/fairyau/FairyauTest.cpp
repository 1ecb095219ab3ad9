/*
 * Guild, dungeon, auction and task answers are sent through the routes, and the tests check what
 * the guild's data classes hold, refuse, order and send afterwards. Guild membership also reaches
 * GameRole and the contribution bar, and saved teams reach the ready data of the levels, so one
 * answer can show in several singletons. Each opt owns certain parts of the held answer: a part
 * missing from its own opt is emptied, while other opts leave it alone. The last test steps
 * through the join rule's choice without any server.
 */
#include "features/fairyau/copy/CopyRecords.h"
#include "features/fairyau/Fairyau.h"
#include "features/fairyau/FairyauAuctionData.h"
#include "features/fairyau/FairyauCopyData.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauNetData.h"
#include "features/fairyau/FairyauTaskData.h"
#include "features/fairyau/GuildTeams.h"
#include "features/fairyau/hall/FairyauManageLayer.h"
#include "msgfairyau.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "player/TeamSettings.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Markup.h"
#include "runtime/Texts.h"
#include "support/PlayerFixture.h"
#include "tables/GameData.h"
#include "ui/dialogs/DayLog.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {
namespace {

class FairyauTest : public PlayerTest {
 protected:
  FairyauTest() { addFairyauRoutes(QKMessage::sharedMessage()); }

  void guild(const std::string& text) { answer<MsgAnsFairyau>(msgType_Fairyau, text); }
  void dungeon(const std::string& text) { answer<MsgAnsFairyauCopy>(msgType_FairyauCopy, text); }
  void auction(const std::string& text) { answer<MsgAnsAuction>(msgType_FairyauAuction, text); }
  // A header with a non-zero msgret and an empty body plays the part of a refused request.
  void refuse(int id) {
    PBMsgHead head;
    head.set_msgid(id);
    head.set_msgret(7);
    QKMessage::sharedMessage().decodeChar(head.SerializeAsString(), "");
  }

  FairyauData& data = FairyauData::getInstance();
};

TEST_F(FairyauTest, EachAnswerReplacesItsOwnPart) {
  // Two answers fill the lists, one with the guild and one with its members, so each row can show
  // which of them its opt replaces.
  guild(
      "opt: 1 in_fairyau: 1 red_list: 3 fairyau_list { fairyau_id: 4 }"
      "fairyau_data { my_devote: 70 fairyau_money: 900 fairyau_unit { fairyau_id: 5 name: 'A' } }");
  guild("opt: 5 member_list { gid: 1 } apply_list { gid: 2 }");
  // Opt 21 takes the red points but not in_fairyau: 0, so the player stays a member. Opt 5 without
  // applicants empties apply_list, and opt 3 without guilds empties the guild list.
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
    // The bar shows my_devote, so a new contribution must reach it along with the held answer.
    EXPECT_EQ(CommonBar::getInstance().getIconCountById(BAR_GONGXIAN).amount, step.contribution);
  }
  // Opt 9 sent fairyau_data with the contribution alone, and the money from the first answer is
  // still there: this part is merged, not replaced.
  EXPECT_EQ(data.getFairyauMoney(), 900);
}

TEST_F(FairyauTest, TheRoleKnowsItsGuildWhileItHasOne) {
  const std::string member =
      "opt: 1 in_fairyau: 1 fairyau_data { fairyau_unit { fairyau_id: 5 name: 'A' } }";
  // Leaving, and having been dismissed by somebody else.
  for (const char* end : {"opt: 20", "opt: 1 fairyau_list { fairyau_id: 5 }"}) {
    SCOPED_TRACE(end);
    // Joining again on each pass gives the second ending a guild to lose. That ending is an opt 1
    // without in_fairyau; finding guild 5 in the list does not make the player a member.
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
  // One reply serves both requests, so the counter goes up by one for each that is completed.
  const Reply reply{this, [&] { ++replies; }};
  data.reqFairyau(FairyauData::FAIRYAU_UP, reply);
  guild("opt: 21 red_list: 1");
  EXPECT_EQ(replies, 0) << "the answer to the red points must not pass for a raised guild";
  // A refusal also runs the reply, so whoever waits for it is not left hanging.
  refuse(msgType_Fairyau);
  EXPECT_EQ(replies, 1);
  // A search is completed by opt 3, even with no guild in it.
  data.search("云", reply);
  guild("opt: 3");
  EXPECT_EQ(replies, 2);
}

TEST_F(FairyauTest, AutoBattleSendsNothingWhileAnAnswerIsOverdue) {
  FairyauNetData& net = FairyauNetData::getInstance();
  EventEmitter& events = EventEmitter::getInstance();
  // Whether a request went out is read from the growth of the socket's list, not from a return
  // value.
  const auto sends = [&] {
    const size_t before = socket().sent.size();
    data.reqFairyau();
    return socket().sent.size() > before;
  };
  // With auto battle off, this event does not hold requests back. Once auto battle is on they are
  // held until an answer arrives.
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
  EXPECT_EQ(data.whyNotEnter(), txt("txt_battle_desc_11"));
  guild("opt: 1 in_fairyau: 1 fairyau_data { module_limit_flag: 1 }");
  EXPECT_EQ(data.whyNotEnter(), txt("txt_tuimengdangrixianzhi"));
  // This opt 1 leaves out module_limit_flag, and the limit from the answer before is lifted.
  guild("opt: 1 in_fairyau: 1 fairyau_data { my_devote: 50 }");
  EXPECT_EQ(data.whyNotEnter(), "");
  // The price, the refreshes left and the VIP limit set here are what the shop and blessing checks
  // below use.
  guild("opt: 13 shop_consume: 50 shop_num: 1 bless_data { vip_limit: 4 }");
  MsgFairyauList wanted;
  // Rule 0 lets nobody in and rule 1 anybody; from there on the number is the lowest level
  // allowed. The role has level 30, so 30 passes and 31 does not.
  for (const auto& [rule, why] : {std::pair(0, "txt_xmjinzhijianru"), std::pair(1, ""),
                                  std::pair(30, ""), std::pair(31, "txt_level_not_enough")}) {
    wanted.set_join_level_limit(rule);
    EXPECT_EQ(data.whyNotJoin(wanted), *why ? txt(why) : "") << rule;
  }

  MsgMemberList elder, plain;
  elder.set_position(FairyauData::ELDER);
  EXPECT_EQ(data.whyNotFire(plain), txt("txt_mengzhu_tip")) << "the own rank is not known yet";
  // The player's rank is found through gid 1 in the member list. Position 8 may dismiss a plain
  // member, but neither an elder nor appoint anybody.
  guild("opt: 5 member_list { gid: 1 position: 8 }");
  EXPECT_EQ(data.whyNotFire(plain), "");
  EXPECT_EQ(data.whyNotFire(elder), txt("txt_member_mgr_tip"));
  EXPECT_EQ(data.whyNotAppoint(), txt("txt_mengzhu_tip"));

  MsgFairyauShop goods;
  // The contribution is 50, so a price of 51 is too high, while refreshing for exactly 50 is
  // allowed.
  goods.mutable_consume_item()->set_item_num(51);
  EXPECT_EQ(data.whyNotBuy(goods), txt("txt_xianmeng_gong_xian_bu_zu"));
  EXPECT_EQ(data.whyNotRefreshShop(), "");
  guild("opt: 15 shop_num: 0");
  EXPECT_EQ(data.whyNotRefreshShop(), txt("txt_limit_refresh_count"));
  guild("opt: 15 shop_consume: 51");
  EXPECT_EQ(data.whyNotRefreshShop(), txt("txt_xianmeng_gong_xian_bu_zu"));

  EXPECT_EQ(data.whyNotBless(FairyauData::XIANYU_RAISE), "");
  // The role has VIP 2 and the blessing asks for 4.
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
  // Status 1 comes first, tasks without a status keep their order behind it, and status 2 goes
  // last: 3, then 2 and 4, then 1. A bare opt 2 leaves the list alone.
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
  // Sending the result forgets the earlier verdict, harm and spoils. The bare answer that follows
  // therefore reads as ACCEPTED with no harm, not as the old battle_result 1.
  copy.copyMsgReq(result);
  dungeon("opt: 6");
  EXPECT_EQ(copy.getMsgFairyauCopy().battle_result(), FairyauCopyData::ACCEPTED);
  EXPECT_EQ(copy.getMsgFairyauCopy().harm_count(), 0);
  EXPECT_FALSE(copy.getMsgFairyauCopy().has_mon_list());

  dungeon("opt: 4 timeless: 12");
  // Opt 1 does not touch the lock of 12; the next opt 4 replaces it, even when it brings none.
  dungeon("opt: 1 num: 3");
  EXPECT_EQ(copy.getMsgFairyauCopy().timeless(), 12);
  dungeon("opt: 4");
  EXPECT_EQ(copy.getMsgFairyauCopy().timeless(), 0) << "another stage's lock";
}

TEST_F(FairyauTest, TheSavedTeamIsReadyForTheDungeon) {
  // The team from the answer is copied into the dungeon's attack slot, where trump_id becomes
  // trump and charm_id becomes rune.
  dungeon("opt: 1 mine_team { card_list: 9001 trump_id: 40001 charm_id: 37001 }");
  const TeamSetting& team =
      levelReadyDataManager::getInstance().at(LEVLE_FAIRYAU_COPY, FIGHT_ATTACK);
  EXPECT_EQ(team.trump, 40001);
  EXPECT_EQ(team.rune, 37001);
}

TEST_F(FairyauTest, TheGuildsLevelAndTheServerOpenChapters) {
  std::string chapters = "opt: 1";
  // Seven chapters with one part each: that is why chapter 8 fails below at a level that opens
  // chapter 7, and why stage(1, 2) is null.
  for (int i = 0; i < 7; ++i) chapters += " copy_list { status: 1 part { part_id: 101 } }";
  dungeon(chapters);
  // Chapter 6 is closed at guild level 10, and chapter 7 is open at 11. Chapter 0 does not exist,
  // and at level 99 even chapter 1 is closed.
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
  // Places count from one: gid 8 is first in the queue and the player second.
  EXPECT_EQ(spoils.ownPlace(70), 2);
  EXPECT_EQ(spoils.ownItem(), 70);
  // Item 71 has a record but no applicants, which gives null rather than an empty queue.
  EXPECT_EQ(spoils.applications(71), nullptr);
  // A bare opt 4 empties the harm list and leaves the queues.
  take("opt: 4");
  EXPECT_EQ(spoils.getMsgAuctionAns().harm_list_size(), 0);
  EXPECT_EQ(spoils.ownPlace(70), 2);

  // Asking for chapter 6 sets the chapter that later applications carry. The bare opt 1 that
  // follows clears the stock and the queues of the chapter before.
  spoils.reqSpoils(6, {});
  take("opt: 1");
  EXPECT_EQ(spoils.stock(70), 0);
  EXPECT_EQ(spoils.ownItem(), 0);
  spoils.apply(70, {});
  MsgReqAuction sent;
  ASSERT_TRUE(sent.ParseFromString(socket().sent.back().body));
  EXPECT_EQ(sent.chapter(), 6);
}

TEST_F(FairyauTest, AFightBringsNothingOfAnEarlierOne) {
  const MsgAnsFairyauCopy& known = FairyauCopyData::getInstance().getMsgFairyauCopy();
  dungeon(
      "opt: 5 monster_team { card_list { id: 1 } } after_team { hp: 4 }"
      "summon_card_info { mine_card_list { id: 2 } }");
  // Opt 6 belongs to the same fight, so after_team stays. The next opt 5 opens another one and
  // drops the rewards, the summoned cards and both teams.
  dungeon("opt: 6 reward_list { item_info { item_id: 34 } }");
  EXPECT_EQ(known.after_team_size(), 1);
  dungeon("opt: 5");
  EXPECT_FALSE(known.has_reward_list() || known.has_summon_card_info() || known.has_monster_team());
  EXPECT_EQ(known.after_team_size(), 0);
}

TEST_F(FairyauTest, AnEmptyLogReplacesTheOldOne) {
  guild("opt: 19 log_list { time: 5 id: 10 name: 'A' }");
  // Another opt in between must not cost the log; only its own opt, 19 here and 3 for the auction,
  // replaces it.
  guild("opt: 1 in_fairyau: 1");
  EXPECT_EQ(data.getGuildLog().days.size(), 1u);
  guild("opt: 19");
  EXPECT_TRUE(data.getGuildLog().days.empty());

  auction("opt: 3 record_list { time: 5 item { item_id: 151204 } }");
  auction("opt: 1");
  EXPECT_EQ(FairyauAuctionData::getInstance().getAllotLog().days.size(), 1u);
  auction("opt: 3");
  EXPECT_TRUE(FairyauAuctionData::getInstance().getAllotLog().days.empty());
}

TEST_F(FairyauTest, EachAllotmentStandsUnderItsOwnDay) {
  // A name full of markup characters and a format placeholder, to show that it is printed as text
  // and not read as either.
  const std::string forged = "A,size=9><b=%s";
  const auto record = [](int day, const std::string& name, int item = 151204) {
    return fill("record_list { time: %d role_name: '%s' item { item_id: %d } }",
                1746273600 + day * 86400, name, item);
  };
  // The days arrive mixed: 0, 1, 2, 0. Cy joins the first day behind the forged name, and day 2
  // holds nothing but an unknown item, so it gets no entry at all.
  auction("opt: 3 " + record(0, forged) + record(1, "Bo") + record(2, "Nobody", 987654321) +
          record(0, "Cy"));
  const DayLog log = FairyauAuctionData::getInstance().getAllotLog();
  ASSERT_EQ(log.days.size(), 2u) << "an unknown item is left out";
  ASSERT_EQ(log.days[0].lines.size(), 2u);
  EXPECT_THAT(log.days[0].lines[0].text, testing::HasSubstr(markupText(forged)));
  // The line's own tags account for three; the bracket in the name would make it four if it came
  // through unchanged.
  EXPECT_EQ(std::ranges::count(log.days[0].lines[0].text, '<'), 3);
  EXPECT_THAT(log.days[0].lines[1].text, testing::HasSubstr("Cy"));
  EXPECT_THAT(log.days[1].lines.at(0).text, testing::HasSubstr("Bo"));
}

TEST_F(FairyauTest, WhatThePlayerQueuesForHeadsTheSpoils) {
  GameRole::getRole().gid = 1;
  auction(
      "opt: 1 item_list { item_id: 151305 item_num: 2 } item_list { item_id: 70 item_num: 1 }"
      "record_detail { item_id: 151204 member_list { gid: 8 } }"
      "record_detail { item_id: 151306 member_list { gid: 8 } member_list { gid: 1 } }");
  const std::vector<SpoilsRow> rows = spoilsRows(1);
  ASSERT_EQ(rows.size(), 15u);
  // Item id, stock, applicants and the player's place. First comes the item the player queues for,
  // then one that others queue for, then one in stock, then the rest. Item 70 is in the answer but
  // not among these rows.
  const std::array<int, 4> expected[] = {
      {151306, 0, 2, 2}, {151204, 0, 1, 0}, {151305, 2, 0, 0}, {151407, 0, 0, 0}};
  for (size_t place = 0; const auto& wanted : expected) {
    const SpoilsRow& row = rows[place++];
    EXPECT_EQ((std::array{row.itemId, row.itemCount, row.applyNum, row.rank}), wanted);
  }
}

TEST_F(FairyauTest, AFightWithoutARuneLeavesTheCampaignsAlone) {
  GameData& game = GameData::getInstance();
  GameRole::getRole().teamLevel = 60;
  // A reference into the stored settings: assigning to it sets up the campaign's rune, and reading
  // it shows what the call wrote there.
  int& campaigns = levelReadyDataManager::getInstance().at(LEVEL_NORMAL, FIGHT_ATTACK).rune;
  EXPECT_EQ(equipAttackTeam().charm_id(), 0) << "there are no runes yet";
  // Loading is spread over frames, so the loop below has to run them until the data is complete.
  game.loadOfudaData();
  while (!game.createOfudaOver) stage.frames();
  const int first = game.getOfudaById(-1)->o_id;
  // Without a campaign rune the first one is used and stored. With another one already chosen, the
  // guild fight still takes the first, and the campaign keeps its own.
  for (const auto& [before, after] : {std::pair{0, first}, {first + 1, first + 1}}) {
    campaigns = before;
    EXPECT_EQ(equipAttackTeam().charm_id(), first);
    EXPECT_EQ(campaigns, after);
  }
}

TEST(JoinRuleChoice, StepsFromTheStoredRule) {
  // The options are 0, 1 and a level, and they do not wrap around at the ends. Levels move to the
  // next ten between 21 and 105: 45 goes to 50, 60 and on to 100, and the seventh tap gives 105;
  // downwards it goes 40, 30, 21 and stays. A stored 10, below the lowest level, opens at 28.
  // Stepping the level while 1 is chosen changes nothing that is sent.
  const struct {
    int stored;
    const char* taps;  // + and - step the level, > and < the option
    int sent;
  } cases[] = {{50, "+", 60},    {50, "---", 21}, {30, "--+", 30}, {45, "+++++++", 105},
               {45, "----", 21}, {10, "", 28},    {1, ">", 21},    {1, ">>+", 30},
               {1, "+<<", 0},    {0, "", 0},      {100, "+<", 1}};
  for (const auto& c : cases) {
    JoinRuleChoice choice;
    choice.open(c.stored, 21);
    for (const char tap : std::string_view(c.taps)) {
      if (tap == '+' || tap == '-') choice.stepLevel(tap == '+' ? 1 : -1);
      if (tap == '>' || tap == '<') choice.stepOption(tap == '>' ? 1 : -1);
    }
    EXPECT_EQ(choice.rule(), c.sent) << c.stored << c.taps;
  }
}

}  // namespace
}  // namespace plorx
