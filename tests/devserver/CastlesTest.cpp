#include "msgcastle.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

constexpr int kCastle = msgType_FairyauCastle;

std::string teamOf(Session& me) {
  return " team_info { " +
         me.ask<MsgAnsCastle>(kCastle, "opt: 1").attack_team().ShortDebugString() + " }";
}

TEST(Castles, OnlyTheTimesAreToldWithoutAGuild) {
  Session me;
  for (int opt = 1; opt <= 24; ++opt) {
    if (opt == 14) continue;
    EXPECT_EQ(me.send(kCastle, "opt: " + std::to_string(opt)), opt == 19 ? 0 : 700) << opt;
  }
}

TEST(Castles, RefuseWhatIsNotAllowedBeforeTheWars) {
  Session me(kVeteransZone);
  const std::string team = teamOf(me);
  const int unposted = me.ask<MsgAnsCastle>(kCastle, "opt: 12").defend_info().defend_list(5).gid();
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

TEST(Castles, TheSiegesBeastKeepsItsWoundsAndALateResultCounts) {
  Session me(kVeteransZone);
  const std::string attack = "opt: 15 obj_id: 2" + teamOf(me);
  const auto result = [&](int lost) {
    const std::string told = "opt: 16 monster_team { index: 0 hp: " + std::to_string(lost) + " }";
    return me.ask<MsgAnsCastle>(kCastle, told).harm_count();
  };
  const int funds = me.amount(kGuildFunds);
  me.send(kCastle, "opt: 7 obj_id: 2 aux_number: 1000");
  me.send(kCastle, "opt: 7 obj_id: 2 aux_number: 3000");
  EXPECT_EQ(me.amount(kGuildFunds), funds - 3000);

  me.now += 2 * kHour;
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

  me.now += 28 * kMinute;
  EXPECT_EQ(result(left + 9), left);
  me.now += kDay;
  EXPECT_EQ(me.ask<MsgAnsCastle>(kCastle, "opt: 1").castle_list(1).fairyau_id(), 1);
}

TEST(Castles, WhoWinsTheContestForHisGuildEarnsATitle) {
  Session me(kVeteransZone);
  const std::string attack = "opt: 4" + teamOf(me);
  me.now += 3 * kMinute;
  const int beast = me.ask<MsgAnsCastle>(kCastle, attack).after_team(0).hp();
  me.send(kCastle, "opt: 5 monster_team { index: 0 hp: " + std::to_string(beast) + " }");
  const auto wear = [&] { return me.send(msgType_Title_Change, "opt: 2 index: 10"); };
  EXPECT_NE(wear(), 0);
  me.now += kHour;
  EXPECT_EQ(wear(), 0);
}

}  // namespace
}  // namespace plorx::devserver
