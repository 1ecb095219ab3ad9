/*
 * Covers the role and its account: picking a role, login, pushed changes, team levels, the server
 * list and the device code. Answers write into the GameRole, AccountData and UserDevice
 * singletons, which the tests then read. The order of answers matters, as a role brief names the
 * gid before login fills in the rest, and a level answer is judged against the one before it. The
 * device code is kept in storage and has to stay the same from one call to the next.
 */
#include "msgaccount.pb.h"
#include "msglogin.pb.h"
#include "msgnotify.pb.h"
#include "msgteamlevel.pb.h"
#include "net/MsgType.h"
#include "platform/Storage.h"
#include "player/AccountData.h"
#include "player/GameRole.h"
#include "player/UserDevice.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

TEST_F(PlayerTest, ARoleBriefNeverLosesAnExistingRole) {
  // A pick that matches no role must still end at one that exists: with pick 2 and a single role
  // the result is 7, and entries without a gid are passed over. The rows share one GameRole, so
  // the empty brief stands first, before another row has set a gid.
  const struct {
    int picked;
    const char* brief;
    int gid;
  } cases[] = {
      {1, "", 0},
      {1, "role_brief { gid: 7 }", 7},
      {2, "role_brief { gid: 7 }", 7},  // the second server that holds a role, with one role on it
      {2, "role_brief { gid: 7 } role_brief { gid: 8 }", 8},
      {2, "role_brief {} role_brief {} role_brief { gid: 8 }", 8},
      {0, "role_brief { gid: 7 }", 7},  // enter once more after a failed login
  };
  for (const auto& c : cases) {
    AccountData::getInstance().qv_curSelectServer = c.picked;
    answer<MsgAnsRoleBrief>(msgType_RoleBrief, c.brief);
    EXPECT_EQ(GameRole::getRole().gid, c.gid) << c.picked << ": " << c.brief;
  }
}

TEST_F(PlayerTest, LoginFillsTheRoleAndForgetsTheFormerOne) {
  GameRole::getRole().nickName = "former";
  answer<MsgAnsRoleBrief>(msgType_RoleBrief, "role_brief { gid: 7 }");
  // The message has no nickname, so the former one must be gone and not linger. The gid comes from
  // the brief, and login passes it on to AppConfig.
  answer<MsgAnsLogin>(msgType_Login, R"(zone_id: 3 role_info {
    gold: 100 vitality: 50 team_level: 4
    vitality_tick { restore_limit: 120 time_interval: 300 restore_unit: 1 last_update_time: 5 }
    wakan_tick { restore_unit: 2 restore_limit: 1000 time_interval: 60 right_add_ratio: 15 } })");
  const GameRole& role = GameRole::getRole();
  EXPECT_EQ(role.nickName, "");
  EXPECT_EQ(role.xianyu, 100);
  EXPECT_EQ(role.maxTili, 120);
  EXPECT_EQ(role.lingli_restore_num, 2);
  EXPECT_EQ(role.lingli_right_add_ratio, 15);
  EXPECT_EQ(AppConfig::getInstance().G_GID, 7);
  EXPECT_EQ(QKMessage::sharedMessage().serverType(), QKMessage::server_game);
}

TEST_F(PlayerTest, PushesChangeWhatTheyCarryAndTellWhoCares) {
  // These are references to live counters, taken before the first push so that each event is
  // counted.
  int& stronger = count(kFightUpEvent);
  int& spent = count(kGoldSpentEvent);
  int& changed = count(kRoleChangeEvent);
  const auto push = [this](const std::string& change) {
    answer<MsgAnsNotify>(msgType_Notify, "role_change { " + change + " }");
  };
  // Only this push raises the fight, from 0 to 100. Gold then goes from 50 to 60 to 55, which is
  // spent once. Silver comes only here and must outlast the pushes without it. The empty message
  // counts as a change too, which makes 4.
  push("total_fight: 100 gold: 50 silver: 9");
  push("total_fight: 100 gold: 60");
  push("total_fight: 90 gold: 55");
  answer<MsgAnsNotify>(msgType_Notify, "");
  const GameRole& role = GameRole::getRole();
  EXPECT_EQ(role.total_fight, 90);
  EXPECT_EQ(role.jinqian, 9);
  EXPECT_EQ(stronger, 1);
  EXPECT_EQ(spent, 1);
  EXPECT_EQ(changed, 4);
}

// The first answer has nothing to be compared with, so it sets the old level to 7; the second
// moves only the current one.
TEST_F(PlayerTest, TheFirstLevelAnswerIsTheBaseOfTheLevelUpPopup) {
  answer<MsgAnsTeamLevel>(msgType_TeamLevel, "teamlevel_info { level: 7 }");
  answer<MsgAnsTeamLevel>(msgType_TeamLevel, "teamlevel_info { level: 8 }");
  EXPECT_EQ(GameRole::getRole().old_level, 7);
  EXPECT_EQ(GameRole::getRole().teamLevel, 8);
}

TEST_F(PlayerTest, TheLevelUpPopupCountsAllThatASeriesOfSweepsHasGiven) {
  // The rises from 84 to 104 and from 92 to 112 give 20 each, 40 in all. The spending between them
  // must not count, so the popup's old value becomes 106 - 40 = 66.
  const char* const answers[] = {
      "level: 7 old_vitality: 90 now_vitality: 90", "level: 8 old_vitality: 84 now_vitality: 104",
      "level: 8 old_vitality: 98 now_vitality: 98", "level: 9 old_vitality: 92 now_vitality: 112",
      "level: 9 old_vitality: 106 now_vitality: 106"};
  for (const std::string info : answers) {
    answer<MsgAnsTeamLevel>(msgType_TeamLevel, "teamlevel_info { " + info + " }");
  }
  EXPECT_EQ(GameRole::getRole().teamlevel_info->old_vitality(), 66);
  EXPECT_EQ(GameRole::getRole().teamlevel_info->now_vitality(), 106);
}

TEST_F(PlayerTest, GainsThatNoLevelCanBringStopAtTheEdge) {
  // The second answer gains 2147483647 + 9, which is more than an int holds. The sum has to be cut
  // off, and the old value must not fall below 0.
  const char* const answers[] = {"level: 7", "level: 8 old_vitality: -9 now_vitality: 2147483647",
                                 "level: 9 old_vitality: -9"};
  for (const std::string info : answers) {
    answer<MsgAnsTeamLevel>(msgType_TeamLevel, "teamlevel_info { " + info + " }");
  }
  EXPECT_EQ(GameRole::getRole().teamlevel_info->old_vitality(), 0);
}

TEST_F(PlayerTest, AServerListWithoutPortsIsNoList) {
  answer<MsgAnsAccount>(msgType_Account, "server_info { server_list { name: 'a' port: 1 } }");
  // This list has no port and must not replace the first, yet the device code in the same answer
  // is taken.
  answer<MsgAnsAccount>(msgType_Account,
                        "device_code: 'x' server_info { server_list { name: 'b' } }");
  AccountData& account = AccountData::getInstance();
  EXPECT_EQ(account.zoneName(), "") << "none is chosen yet";
  // The servers are counted from 1, and 0 means that none is chosen.
  account.setServerIndex(1);
  EXPECT_EQ(account.zoneName(), "a");
  EXPECT_EQ(account.getMsgAns().device_code(), "x");
}

TEST_F(PlayerTest, TheDeviceCodeOfABoundAccountGoesFirst) {
  UserDevice& device = UserDevice::getInstance();
  const std::string own = device.getDeveiceCode();
  EXPECT_EQ(device.getDeveiceCode(), own);
  EXPECT_NE(UserDevice::createOneDeviceCode(), UserDevice::createOneDeviceCode());
  EXPECT_GE(own.size(), 12u);

  // Neither one's own code nor an empty one counts as a binding.
  device.setBindingDeveiceCode(own);
  device.setBindingDeveiceCode("");
  EXPECT_EQ(device.getDeveiceCode(), own);
  device.setBindingDeveiceCode("bound");
  EXPECT_EQ(device.getDeveiceCode(), "bound");
  // Clearing works from the top: the first call removes the bound code and uncovers the own one,
  // the second removes that, and a new code is made.
  device.clearOneDeveiceCode();
  EXPECT_EQ(device.getDeveiceCode(), own);
  device.clearOneDeveiceCode();
  EXPECT_NE(device.getDeveiceCode(), own);
}

// Whatever it looks like: a server may know him by it.
TEST_F(PlayerTest, AStoredDeviceCodeIsNeverReplaced) {
  UserDevice& device = UserDevice::getInstance();
  for (const std::string key : {"UD_Oringin_DEVICECODE", "UD_Bind_DEVICECODE"}) {
    for (const std::string code : {"7", "42-86400137", "555994174900.404296335", "a {word} \xB4"}) {
      // Written straight to storage, as an earlier run would have left it.
      client.platform.storage->setString(key, code);
      EXPECT_EQ(device.getDeveiceCode(), code) << key;
      // With the first key this must not leave a binding behind, because a bound code goes first
      // and would hide the next code of the loop.
      device.setBindingDeveiceCode(code);  // as the answer to a binding repeats it
      EXPECT_EQ(device.getDeveiceCode(), code) << key;
    }
  }
}

}  // namespace
}  // namespace plorx
