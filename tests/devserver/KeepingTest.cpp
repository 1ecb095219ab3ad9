// What the server writes, and what it makes of a file that something has happened to.
#include <filesystem>

#include "msgaccount.pb.h"
#include "msgincome.pb.h"
#include "msgonline.pb.h"
#include "msgregister.pb.h"
#include "Session.h"
#include "support/TempDir.h"

namespace plorx::devserver {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

constexpr char kRole[] = "1.txt", kVeteran[] = "1-veteran.txt";

std::string before(const std::string& text, const std::string& what) {
  return text.substr(0, text.find(what));
}

std::string replaced(std::string text, const std::string& what, const std::string& by) {
  return text.replace(text.find(what), what.size(), by);
}

// As the server wrote it when a role had one record, and brought its own rates.
std::string inOldForm(const std::string& text) {
  std::string old = before(text, "== end\n").substr(text.find('\n') + 1);
  const std::string rate = "wakan_tick {\n  restore_unit: ";
  old[old.find(rate) + rate.size()] = '1';
  return replaced(old, "seen.online", "online.seen");
}

struct KeepingTest : testing::Test {
  KeepingTest() {
    gid = Session(kNewZone, folder.path()).gid;
    Session(kVeteransZone, folder.path()).order(27, "22010,3");
    whole = folder.get(kRole);
  }
  // The names of the device's roles, as its list of servers has them.
  std::vector<std::string> listed(Session& me) {
    std::vector<std::string> names;
    const auto servers = me.ask<MsgAnsAccount>(msgType_Account, "opt: 1 device_code: '1'");
    for (const MsgServerUnit& server : servers.server_info().server_list()) {
      for (const auto& role : server.role_list()) names.push_back(role.nick_name());
    }
    return names;
  }

  TempDir folder;
  int gid = 0;
  std::string whole;
};

TEST_F(KeepingTest, ADamagedRoleIsSetAsideAndConcernsNobodyElse) {
  const std::string damaged[] = {
      "",
      before(whole, "== role"),
      before(whole, "== end"),
      whole.substr(0, whole.size() / 2),
      before(inOldForm(whole), "== role"),
      inOldForm(whole).substr(0, inOldForm(whole).size() / 2),
      std::string(whole.size(), '\0'),
      replaced(whole, "== role", "== any MsgItemUnit\nitem_id 1\n== role")};
  int aside = 0;
  for (const std::string& text : damaged) {
    SCOPED_TRACE(aside);
    folder.put(kRole, text);
    Session veteran(kVeteransZone, folder.path());
    EXPECT_EQ(veteran.amount(22010), 15);
    ASSERT_THAT(std::exchange(veteran.reports, {}), ElementsAre(HasSubstr("damaged")));
    EXPECT_THAT(listed(veteran), ElementsAre("太虚真人"));
    const std::string name =
        aside++ == 0 ? "1.txt.damaged" : fmt::format("1.txt.damaged-{}", aside);
    EXPECT_EQ(folder.get(name), text);
    EXPECT_FALSE(std::filesystem::exists(folder / kRole));
  }
}

TEST_F(KeepingTest, NoFreshVeteranStandsInTheListForADamagedOne) {
  folder.put(kVeteran, "");
  Session me(kNewZone, folder.path());
  ASSERT_THAT(std::exchange(me.reports, {}), ElementsAre(HasSubstr("damaged")));
  EXPECT_THAT(listed(me), ElementsAre("甲乙"));
}

TEST_F(KeepingTest, AnOldRoleLivesByTodaysRules) {
  const auto login = [](int time) { return fmt::format("\"online.login\" {}", time); };
  folder.put(kRole, replaced(inOldForm(whole), login(Session::kStart),
                             login(Session::kStart - 5 * kMinute)));
  Session me(kNewZone, folder.path());
  EXPECT_EQ(me.gid, gid);
  EXPECT_EQ(me.amount(kGold), 100);
  EXPECT_EQ(me.ask<MsgAnsOnline>(msgType_Online, "opt: 1").online_time(), 5 * kMinute)
      << "his last session counts";
  me.now += kHour;
  const auto gain = me.ask<MsgAnsIncome>(msgType_Income, "opt: 8").income_info().wakan_extra();
  EXPECT_GE(gain.get_wakan(), 300);
}

TEST_F(KeepingTest, ARoleWithoutAccountsKeepsItsNumberAlone) {
  for (const char* file : {"server.json", "server.json.copy"}) {
    std::filesystem::remove(folder / file);
  }
  Session me(kNewZone, folder.path());
  EXPECT_EQ(me.gid, gid);
  me.send(msgType_Register, "device_code: '2' nick_name: '丙' element: 1");
  EXPECT_GT(me.got<MsgAnsRegister>(msgType_Register).gid(), gid + 1);
}

TEST_F(KeepingTest, OnlyWhatHasChangedIsWritten) {
  std::string had, has;
  {
    Session me(kVeteransZone, folder.path());
    had = folder.get(kVeteran);
    me.now += kMinute;
    me.send(msgType_Card, "opt: 1");
    EXPECT_EQ(folder.get(kVeteran).size(), had.size()) << "a question changes nothing";
    me.order(27, "22010,1");
    has = folder.get(kVeteran);
    EXPECT_TRUE(has.starts_with(had));
    EXPECT_LT(has.size() - had.size(), 20'000u) << "of " << had.size();
  }
  // Only its last line's end is missing.
  folder.put(kVeteran, has.substr(0, has.size() - 1));
  EXPECT_EQ(Session(kVeteransZone, folder.path()).amount(22010), 16);
  // Cut off while it was written: he has heard of nothing.
  folder.put(kVeteran, has.substr(0, had.size() + 40));
  {
    Session me(kVeteransZone, folder.path());
    EXPECT_EQ(me.amount(22010), 15);
    for (int i = 0; i < 300; ++i) me.order(27, "22010,1");
  }
  EXPECT_EQ(Session(kVeteransZone, folder.path()).amount(22010), 315);
}

TEST_F(KeepingTest, ANameIsFreeAgainWhenNobodyBearsIt) {
  const auto registered = [](Session& me, const char* device) {
    return me.send(msgType_Register,
                   fmt::format("device_code: '{}' nick_name: '甲乙' element: 1", device));
  };
  {
    Session me(kNewZone, folder.path());
    EXPECT_EQ(registered(me, "2"), 203);
    EXPECT_NE(me.send(msgType_Change, "opt: 6 sign_name: ''"), 0) << "a role has a name";
    EXPECT_EQ(me.send(msgType_Change, "opt: 6 sign_name: '丁'"), 0);
    EXPECT_EQ(registered(me, "2"), 0);
  }
  std::filesystem::remove(folder / "2.txt");
  Session me(kNewZone, folder.path());
  EXPECT_EQ(registered(me, "3"), 0) << "delete a role and he is new";
}

}  // namespace
}  // namespace plorx::devserver
