/*
 * Plays the castle rules against a Session and checks the codes and answers that come back.
 * Requests are protobuf text sent under kCastle; send yields the code and ask the parsed answer.
 * Some tests write state directly through me.with, above all the owner of a castle. The tests step
 * the clock by adding to me.now, so the order of requests and time steps decides which phase of
 * the war a request meets.
 */
#include "devserver/families/Castles.h"
#include "msgcastle.pb.h"
#include "msgcave.pb.h"
#include "msgfairyau.pb.h"
#include "msgincome.pb.h"
#include "msginstance.pb.h"
#include "msgtask.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

constexpr int kCastle = msgType_FairyauCastle;

// Wraps the attack team that the server offers under opt 1 as a team_info field in text form. The
// leading space lets a caller append it straight to a request such as "opt: 4".
std::string teamOf(Session& me) {
  return " team_info { " +
         me.ask<MsgAnsCastle>(kCastle, "opt: 1").attack_team().ShortDebugString() + " }";
}

TEST(Castles, OnlyTheTimesAreToldWithoutAGuild) {
  Session me;
  for (int opt = 1; opt <= 24; ++opt) {
    if (opt == 14) continue;
    // Of the 23 requests sent, 19 alone succeeds and the rest share code 700. The streamed opt
    // names the request that differs.
    EXPECT_EQ(me.send(kCastle, "opt: " + std::to_string(opt)), opt == 19 ? 0 : 700) << opt;
  }
}

TEST(Castles, RefuseWhatIsNotAllowedBeforeTheWars) {
  Session me(kVeteransZone);
  const std::string team = teamOf(me);
  // The gid comes from the server's own list, so the opt 9 case below names a listed defender and
  // not an invented number.
  const int unposted = me.ask<MsgAnsCastle>(kCastle, "opt: 12").defend_info().defend_list(5).gid();
  // The cases run in this order in a single session, so none may change what a later one relies
  // on. Neighbours that differ in one number keep two rules apart: for castle 4 a bid of 5000 gets
  // 732, while 9000000 gets 711.
  const std::pair<std::string, int> cases[] = {
      {"opt: 3 obj_id: 2", 705},
      {"opt: 3 obj_id: 6", 29},
      {"opt: 3 obj_id: 11", 28},
      {"opt: 4" + team, 730},
      {"opt: 5", 731},
      {"opt: 7 obj_id: 4 aux_number: 5000", 732},
      {"opt: 7 obj_id: 4 aux_number: 9000000", 711},
      {"opt: 7 obj_id: 1 aux_number: 9000", 28},
      {"opt: 8 obj_id: 1 item_list { item_id: 36301 item_num: 1 }", 28},
      {"opt: 9 obj_id: 1 aux_number: " + std::to_string(unposted), 734},
      {"opt: 22 stone_list: [7, 6, 6, 5, 9]", 28},
      {"opt: 22 stone_list: [19, 6, 6, 5, 5]", 28},
  };
  for (const auto& [request, code] : cases) EXPECT_EQ(me.send(kCastle, request), code) << request;
}

TEST(Castles, WhoJoinsAGuildHasAShareFromTheNextDayOn) {
  Session me;
  me.order(6, "18");
  me.send(msgType_Fairyau, "opt: 4 fairyau_id: 4");
  // The joined guild is handed castle 1 directly, so the 738 that follows is due to the day of
  // joining and not to a missing castle.
  me.with([](Visit& visit) { ownerOf(visit, 1) = ownGuildId(visit); });
  EXPECT_EQ(me.send(kCastle, "opt: 3 obj_id: 1"), 738);
  me.now += kDay;
  // Ownership is written again because the contests of the day in between can give the castle to
  // another guild.
  me.with([](Visit& visit) { ownerOf(visit, 1) = ownGuildId(visit); });
  EXPECT_EQ(me.send(kCastle, "opt: 3 obj_id: 1"), 0);
  EXPECT_EQ(me.send(kCastle, "opt: 3 obj_id: 1"), 29);
}

TEST(Castles, OnceTheWarHasBegunBidsAndPostsAreOver) {
  Session me(kVeteransZone);
  me.send(kCastle, "opt: 1");
  me.now += 2 * kHour;
  EXPECT_EQ(me.send(kCastle, "opt: 7 obj_id: 4 aux_number: 9000"), 736);
  EXPECT_EQ(me.send(kCastle, fmt::format("opt: 9 obj_id: 1 aux_number: {}", me.gid)), 737);
}

TEST(Castles, AFoundedGuildHasNeitherCastlesNorHarmOfAnEarlierOne) {
  Session me;
  me.order(27, "18,1000");
  // Founds a guild and returns the name that the server then reports for the player's guild, so a
  // refused founding shows up as a wrong name in the assertion.
  const auto found = [&](const char* name) {
    me.send(msgType_Fairyau, fmt::format("opt: 2 fairyau_icon: 1 fairyau_name: '{}'", name));
    return me.ask<MsgAnsFairyau>(msgType_Fairyau, "opt: 1").fairyau_data().fairyau_unit().name();
  };
  // Looks up the guild id at the time of the call, so the same helper counts for the first guild
  // and later for the second.
  const auto owned = [&] {
    int count = 0;
    me.with([&](Visit& visit) {
      for (int castle = 1; castle <= kCastles; ++castle) {
        count += ownerOf(visit, castle) == ownGuildId(visit);
      }
    });
    return count;
  };
  ASSERT_EQ(found("旧盟"), "旧盟");
  me.with([](Visit& visit) { ownerOf(visit, 1) = ownGuildId(visit); });
  EXPECT_EQ(owned(), 1);
  ASSERT_EQ(me.send(msgType_Fairyau, "opt: 20"), 0);
  ASSERT_EQ(found("新盟"), "新盟");
  // If the new guild took over the old one's id while castle 1 kept its owner, this count would
  // still be 1.
  EXPECT_EQ(owned(), 0);

  me.now += 3 * kMinute;
  const auto guilds = me.ask<MsgAnsCastle>(kCastle, "opt: 2").harm_info().harm_list();
  // Without this check an empty list would satisfy the next one and prove nothing.
  EXPECT_FALSE(guilds.empty());
  EXPECT_EQ(findIn(guilds, &MsgHarmListUnit::fairyau_name, "新盟"), nullptr);
}

TEST(Castles, TheSiegesBeastKeepsItsWoundsAndALateResultCounts) {
  Session me(kVeteransZone);
  const std::string attack = "opt: 15 obj_id: 2" + teamOf(me);
  // Reports the points taken from monster 0, which travel in the field named hp, and returns the
  // harm that the server credits. That can be less than what was reported.
  const auto result = [&](int lost) {
    const std::string told = "opt: 16 monster_team { index: 0 hp: " + std::to_string(lost) + " }";
    return me.ask<MsgAnsCastle>(kCastle, told).harm_count();
  };
  const int funds = me.amount(kGuildFunds);
  me.send(kCastle, "opt: 7 obj_id: 2 aux_number: 1000");
  me.send(kCastle, "opt: 7 obj_id: 2 aux_number: 3000");
  // The second bid replaces the first: 1000 and then 3000 cost 3000 in all, not 4000.
  EXPECT_EQ(me.amount(kGuildFunds), funds - 3000);

  me.now += 2 * kHour;
  // Each wall falls to a report of its full health. Attacking again in the same moment gets 1100,
  // so the clock moves on a minute before the next wall.
  for (int wall = 0; wall < 2; ++wall, me.now += kMinute) {
    result(me.ask<MsgAnsCastle>(kCastle, attack).after_team(0).hp());
    EXPECT_EQ(me.send(kCastle, attack), 1100);
  }
  const auto first = me.ask<MsgAnsCastle>(kCastle, attack);
  ASSERT_EQ(first.monster_team_size(), 3);
  EXPECT_EQ(result(500), 500);
  me.now += kMinute;
  const int left = me.ask<MsgAnsCastle>(kCastle, attack).after_team(0).hp();
  EXPECT_EQ(left, first.after_team(0).hp() - 500);

  // The last attack is now 28 minutes old. The report claims nine points more than the beast had
  // left, and the credit must stop at what was left.
  me.now += 28 * kMinute;
  EXPECT_EQ(result(left + 9), left);
  me.now += kDay;
  EXPECT_EQ(me.ask<MsgAnsCastle>(kCastle, "opt: 1").castle_list(1).fairyau_id(), 1);
}

TEST(Castles, NobodyHasDoneMoreThanHisGuild) {
  Session me(kVeteransZone);
  const std::string attack = "opt: 4" + teamOf(me);
  EXPECT_TRUE(me.ask<MsgAnsCastle>(kCastle, "opt: 2").harm_info().harm_list().empty());
  me.now += 3 * kMinute;
  me.send(kCastle, attack);
  me.send(kCastle, "opt: 5 monster_team { index: 0 hp: 500 }");
  std::map<std::string, int> left;
  const auto guilds = me.ask<MsgAnsCastle>(kCastle, "opt: 2").harm_info();
  for (const MsgHarmListUnit& guild : guilds.harm_list()) {
    left[guild.fairyau_name()] = guild.harm_count();
  }
  // The castle id is taken from the guilds' answer, so that both lists speak of the same castle.
  const auto players =
      me.ask<MsgAnsCastle>(kCastle, fmt::format("opt: 21 obj_id: {}", guilds.castle_id()))
          .harm_role_info();
  ASSERT_GT(players.harm_list_size(), 10);
  EXPECT_EQ(players.mine_info().harm_count(), 500);
  for (const MsgHarmRoleUnit& player : players.harm_list()) {
    // Each player's harm is taken off his guild's total, so a sum above the total ends below zero.
    // With 900 for the guild and players of 500 and 450, the rest goes to 400 and then to -50,
    // which fails. A player whose guild is not listed starts from 0.
    EXPECT_GE(left[player.fairyau_name()] -= player.harm_count(), 0) << player.nick_name();
  }
}

TEST(Castles, WhoWinsTheContestForHisGuildEarnsATitle) {
  Session me(kVeteransZone);
  const std::string attack = "opt: 4" + teamOf(me);
  me.now += 3 * kMinute;
  // One report of its full health fells the beast. The fights after that are against players and
  // are reported by fight_result instead of lost points.
  const int beast = me.ask<MsgAnsCastle>(kCastle, attack).after_team(0).hp();
  me.send(kCastle, "opt: 5 monster_team { index: 0 hp: " + std::to_string(beast) + " }");
  for (int wins = 0; wins < 20; ++wins) {  // over players, each after a cooldown
    me.now += kMinute;
    me.send(kCastle, attack);
    me.send(kCastle, "opt: 5 fight_result { fight_result: 1 }");
  }
  const auto wear = [&] { return me.send(msgType_Title_Change, "opt: 2 index: 10"); };
  // The twentieth win alone does not bring the title; it can be worn once another hour has passed.
  EXPECT_NE(wear(), 0);
  me.now += kHour;
  EXPECT_EQ(wear(), 0);
}

TEST(Castles, GiveTheirOwnersWhatThePrivilegesPromise) {
  Session me(kVeteransZone);
  // Gathers one number per privilege from five kinds of answers. Their order is that of the two
  // expected vectors below, so a number added here needs its value at the same place in both. They
  // must share one type, or std::vector cannot deduce its own.
  const auto told = [&] {
    const auto income = me.ask<MsgAnsIncome>(msgType_Income, "opt: 1").income_info();
    const auto caves = me.ask<MsgAnsCave>(msgType_Cave, "opt: 1");
    const auto dungeon = me.ask<MsgAnsFairyauCopy>(msgType_FairyauCopy, "opt: 1");
    const auto gifts = me.ask<MsgAnsTask>(msgType_Task, "opt: 1").act_task();
    const auto stages = me.ask<MsgAnsInstance>(msgType_Instance, "opt: 1");
    const MsgSectionUnit elite = stages.elite_info().chapter_list(0).section_list(0);
    return std::vector{caves.cave_brief(0).item_info().item_num(),
                       caves.cave_info().token_limit(),
                       income.vitality_info().times_limit(),
                       gifts.act_list(1).item_list(0).item_num(),
                       income.energy_info().times_limit(),
                       elite.times_limit(),
                       elite.buy_times_limit(),
                       dungeon.copy_list(0).reset_consume(),
                       dungeon.count(),
                       income.silver_info().times_limit(),
                       elite.right_ratio(),
                       income.wakan_info().times_limit()};
  };
  const auto ownCastles = [&](bool all) {
    me.with([all](Visit& visit) {
      const int guild = all ? ownGuildId(visit) : 0;
      for (int castle = 1; castle <= kCastles; ++castle) ownerOf(visit, castle) = guild;
    });
    me.now += kDay;  // for the elite stages; the day's contests give two of the ten to others
  };
  ownCastles(false);
  EXPECT_EQ(told(), (std::vector{30, 30, 14, 40, 14, 3, 5, 10000, 3, 45, 0, 45}));
  ownCastles(true);
  EXPECT_EQ(told(), (std::vector{36, 35, 16, 50, 15, 4, 6, 0, 4, 55, 500, 55}));
}

}  // namespace
}  // namespace plorx::devserver
