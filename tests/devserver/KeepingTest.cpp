// What the server writes, and what it makes of a file that something has happened to.
#include <filesystem>
#include <regex>

#include "msgaccount.pb.h"
#include "msgincome.pb.h"
#include "msgonline.pb.h"
#include "msgregister.pb.h"
#include "Session.h"
#include "support/TempDir.h"

namespace plorx::devserver {
namespace {

using testing::AnyOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// A new role's file is named after its device code, so device '1' has 1.txt. The copy beside it is
// what the server falls back on.
constexpr char kRole[] = "1.txt", kCopy[] = "1.txt.copy", kVeteran[] = "1-veteran.txt";

// If the text lacks what is looked for, all of it is returned.
std::string before(const std::string& text, const std::string& what) {
  return text.substr(0, text.find(what));
}

// Changes the first occurrence. If there is none, `replace` throws, so a test can't go on with a
// text that it failed to alter.
std::string replaced(std::string text, const std::string& what, const std::string& by) {
  return text.replace(text.find(what), what.size(), by);
}

// As the server wrote it when a role had one record, and brought its own rates.
std::string inOldForm(const std::string& text) {
  // Matches the heading of a record with its 16-character sum, and the replacement keeps the
  // heading without the sum. The closing record is cut off before that.
  const std::regex sum("(\n== \\w+ \\w+) \\w{16}");
  std::string old = std::regex_replace(before(text, "== end"), sum, "$1");
  // Drops the first line, which the old form did not have.
  old.erase(0, old.find('\n') + 1);
  const std::string rate = "wakan_tick {\n  restore_unit: ";
  // Changes the first digit of the stored rate, so a server that still used the file's rate would
  // give a different income.
  old[old.find(rate) + rate.size()] = '1';
  return replaced(old, "seen.online", "online.seen");
}

struct KeepingTest : testing::Test {
  // Both sessions are temporary and end with their statements, so the files are complete when
  // whole is read. The veteran now has 15 of item 22010, the number that later tests look for.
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

TEST_F(KeepingTest, ADamagedByteOrALostEndCostsNothingThatTheLastWholeFileHas) {
  // The damage is done to the text of the copy, so that everything in it can be expected back.
  whole = folder.get(kCopy);
  for (size_t i = 0; i < 40; ++i) {
    // Ten places lie 20 bytes apart at the start, the others are spread over the file. With 4000
    // bytes, i = 10 gives 1000 and i = 39 gives 3900.
    const size_t place = i < 10 ? 20 * i : i * whole.size() / 40;  // the numbers come first
    SCOPED_TRACE(whole.substr(place, 40));
    // Even turns keep the whole text with one bit changed. Odd ones cut it off behind the place,
    // and its last byte is changed as well.
    std::string damaged = i % 2 == 0 ? whole : whole.substr(0, place + 1);
    damaged[place] ^= 1;
    folder.put(kRole, damaged);
    Session me(kNewZone, folder.path());
    // Taking the reports out leaves the list empty, so this one is known to be expected.
    EXPECT_THAT(std::exchange(me.reports, {}), ElementsAre(HasSubstr("damaged")));
    EXPECT_EQ(me.gid, gid);
    EXPECT_THAT(listed(me), Contains("甲乙"));
    EXPECT_EQ(me.amount(kGold), 100);
    EXPECT_TRUE(folder.get(kRole).starts_with(folder.get(kCopy))) << "mended at once";
  }
}

TEST_F(KeepingTest, ADamagedChangeCostsOnlyItself) {
  {
    // Writes three changes behind one another. The text after the first is remembered, and the
    // session closes before the file is touched.
    Session me(kNewZone, folder.path());
    me.order(27, "22010,1");
    whole = folder.get(kRole);
    me.order(27, "22010,1");
    me.send(msgType_Change, "opt: 6 sign_name: '丁'");
  }
  std::string changed = folder.get(kRole);
  // The search begins behind the first change, so it hits the second. The third comes after the
  // damage and must still count.
  changed[changed.find("22010", whole.size())] = 'x';
  folder.put(kRole, changed);
  Session me(kNewZone, folder.path());
  EXPECT_THAT(std::exchange(me.reports, {}), ElementsAre(HasSubstr("Napsack is damaged")));
  EXPECT_EQ(me.amount(22010), 1);
  EXPECT_THAT(listed(me), Contains("丁"));
}

TEST_F(KeepingTest, ARoleWithoutAnythingWholeIsSetAsideAndConcernsNobodyElse) {
  // Nothing at all, a file that ends before the role, one cut in half, the same two in the old
  // form, and zeros of the full length.
  const std::string damaged[] = {"",
                                 before(whole, "== role"),
                                 whole.substr(0, whole.size() / 2),
                                 before(inOldForm(whole), "== role"),
                                 inOldForm(whole).substr(0, inOldForm(whole).size() / 2),
                                 std::string(whole.size(), '\0')};
  int aside = 0;
  for (const std::string& text : damaged) {
    SCOPED_TRACE(aside);
    // The copy is damaged too, so there is nothing to mend the role from.
    for (const char* file : {kRole, kCopy}) folder.put(file, text);
    Session veteran(kVeteransZone, folder.path());
    EXPECT_EQ(veteran.amount(22010), 15);
    ASSERT_THAT(std::exchange(veteran.reports, {}), ElementsAre(HasSubstr("damaged")));
    EXPECT_THAT(listed(veteran), ElementsAre("太虚真人"));
    // The first damaged file gets the plain name, the second ends in -2, the third in -3. None of
    // them overwrites an earlier one.
    const std::string name =
        aside++ == 0 ? "1.txt.damaged" : fmt::format("1.txt.damaged-{}", aside);
    EXPECT_EQ(folder.get(name), text);
    // The file has been moved, not copied, so the next start does not meet it again.
    EXPECT_FALSE(std::filesystem::exists(folder / kRole));
  }
}

TEST_F(KeepingTest, NoFreshVeteranStandsInTheListForADamagedOne) {
  // Both files are emptied. A veteran made anew would hide the loss, so the list shows the other
  // role alone.
  for (const std::string copy : {"", ".copy"}) folder.put(kVeteran + copy, "");
  Session me(kNewZone, folder.path());
  ASSERT_THAT(std::exchange(me.reports, {}), ElementsAre(HasSubstr("damaged")));
  EXPECT_THAT(listed(me), ElementsAre("甲乙"));
}

// A disk that fails for a moment, or a file that somebody has copied with other rights.
TEST_F(KeepingTest, AFileThatCannotBeReadStaysAsItIs) {
  std::filesystem::remove(folder / kRole);
  // A directory under the file's name exists but can't be read as a file, whatever rights the test
  // runs with.
  std::filesystem::create_directory(folder / kRole);
  {
    Session veteran(kVeteransZone, folder.path());
    EXPECT_THAT(std::exchange(veteran.reports, {}), ElementsAre(HasSubstr("1.txt")));
    // An error is better than a list without him, which would tell the client that he has no role.
    EXPECT_ANY_THROW(listed(veteran));
  }
  std::filesystem::remove(folder / kRole);
  folder.put(kRole, whole);
  // With the file back in place the same role appears, so nothing was written over it or set aside
  // meanwhile.
  EXPECT_EQ(Session(kNewZone, folder.path()).gid, gid);
  std::filesystem::remove(folder / "server.json");
  std::filesystem::create_directory(folder / "server.json");
  EXPECT_THROW(Session(kNewZone, folder.path()), std::system_error) << "or all logins were lost";
}

TEST_F(KeepingTest, ARoleWithoutANameIsNotDamaged) {
  // An empty name is a value like others here: the role loads, and he can give himself a new one.
  folder.put(kRole, replaced(inOldForm(whole), "nick_name: \"甲乙\"", "nick_name: \"\""));
  Session me(kNewZone, folder.path());
  EXPECT_EQ(me.gid, gid);
  EXPECT_EQ(me.send(msgType_Change, "opt: 6 sign_name: '丁'"), 0);
}

TEST_F(KeepingTest, WhatTheFileDoesNotTakeIsWrittenAnewOrToldAtOnce) {
  Session me(kNewZone, folder.path());
  // With the file gone, a change can't be added to it. The whole role is written again, and he
  // isn't bothered with a notice.
  std::filesystem::remove(folder / kRole);
  me.order(27, "22010,1");
  EXPECT_THAT(folder.get(kRole), HasSubstr("22010"));
  EXPECT_THAT(me.ids(), Not(Contains(msgType_Notice)));
  std::filesystem::remove(folder / kRole);
  // Writing to /dev/full fails as on a full disk. As the role file is missing, the server has to
  // write a new one, and by this name it is led to that device.
  std::filesystem::create_symlink("/dev/full", folder / "1.txt.new");
  me.order(27, "22010,1");
  EXPECT_THAT(me.ids(), Contains(msgType_Notice)) << "with the same answer";
  EXPECT_THAT(std::exchange(me.reports, {}), Contains(HasSubstr("No space left")));
  EXPECT_FALSE(std::filesystem::exists(folder / "1.txt.new")) << "it would take the room, too";
  me.send(msgType_Card, "opt: 1");
  EXPECT_THAT(me.ids(), Not(Contains(msgType_Notice))) << "once a minute";
  me.send(msgType_Mail, "opt: 10");
  EXPECT_THAT(me.ids(), Contains(msgType_Notice)) << "in the city, for nothing before it shows one";
}

// Their names are what a device logs in with.
TEST_F(KeepingTest, NobodyElseReadsThePlayersFolder) {
  using std::filesystem::perms;
  const auto rights = [&](const std::string& name) {
    return std::filesystem::status(folder / name).permissions();
  };
  // Opens everything to everybody first, so the narrow rights below must come from the server and
  // not from the defaults of the system.
  for (const char* file : {kRole, "server.json"}) {
    std::filesystem::permissions(folder / file, perms::all);
  }
  std::filesystem::permissions(folder.path(), perms::all);
  // The change makes the server write the role again after it has opened the folder.
  Session(kNewZone, folder.path()).order(27, "22010,1");
  EXPECT_EQ(rights(""), perms::owner_all);
  for (const char* file : {kRole, kCopy, "server.json", "server.json.copy"}) {
    EXPECT_EQ(rights(file), perms::owner_read | perms::owner_write) << file;
  }
}

// What one client sends may cost nobody else his login, nor him his next one.
TEST_F(KeepingTest, WhatNoClientSendsIsRefusedAndNotKept) {
  const std::string longCode(300, '7');
  const std::string before = folder.get("server.json");
  Session me(kNewZone, folder.path());
  // Codes that are too long, missing or contain a path, and texts whose octal escapes are not
  // valid UTF-8: byte 377 does not occur in it, 355 240 200 would be half of a surrogate pair, and
  // 300 200 is an overlong zero.
  const struct {
    int id;
    std::string request;
  } cases[] = {
      {msgType_RoleBrief, "device_code: '" + longCode + "'"},
      {msgType_Register, "device_code: '" + longCode + "' nick_name: '戊' element: 1"},
      {msgType_Register, "device_code: '../1' nick_name: '戊' element: 1"},
      {msgType_Register, "device_code: '5' nick_name: '\\377' element: 1"},
      {msgType_Account, "opt: 3 device_code: '1' account: 'a\\377' pass_word: 'secret'"},
      {msgType_Account, "opt: 3 device_code: '" + longCode + "' account: 'a' pass_word: 'b'"},
      {msgType_Account, "opt: 3 account: 'a' pass_word: 'b'"},
      {msgType_Account, "opt: 1 platform_uid: '\\355\\240\\200'"},
      {msgType_Chat, "opt: 2 content: '\\300\\200'"},
      {msgType_Mail, "opt: 2 mail_content: '\\377'"},
  };
  const auto refusedAsNonsense =
      AnyOf(errorcodes::RET_INVALID_PARAM, errorcodes::RET_SYS_PB_DECODE_FAIL);
  for (const auto& [id, request] : cases) {
    EXPECT_THAT(me.send(id, request), refusedAsNonsense) << request;
    // After each refusal the server still knows which names are taken, and the first device can
    // still log in.
    EXPECT_EQ(me.send(msgType_Register, "device_code: '5' nick_name: '甲乙' element: 1"), 203);
    EXPECT_EQ(me.send(msgType_Login, fmt::format("device_code: '1' gid: {}", gid)), 0);
  }
  // The valid logins in the loop must have reached the disk, which a refused text stuck in the
  // accounts would prevent.
  EXPECT_NE(folder.get("server.json"), before) << "the logins are kept";
}

TEST_F(KeepingTest, AnOldRoleLivesByTodaysRules) {
  const auto login = [](int time) { return fmt::format("\"online.login\" {}", time); };
  // Moves the last login five minutes back, so that the time he was online before this start can
  // be told from none.
  folder.put(kRole, replaced(inOldForm(whole), login(Session::kStart),
                             login(Session::kStart - 5 * kMinute)));
  Session me(kNewZone, folder.path());
  EXPECT_EQ(me.gid, gid);
  EXPECT_EQ(me.amount(kGold), 100);
  EXPECT_EQ(me.ask<MsgAnsOnline>(msgType_Online, "opt: 1").online_time(), 5 * kMinute)
      << "his last session counts";
  me.now += kHour;
  const auto gain = me.ask<MsgAnsIncome>(msgType_Income, "opt: 8").income_info().wakan_extra();
  // The old file brought its own rate, which inOldForm has changed. An hour's income of at least
  // 300 shows that today's rate is used.
  EXPECT_GE(gain.get_wakan(), 300);
}

TEST_F(KeepingTest, ARoleWithoutAccountsKeepsItsNumberAlone) {
  // The accounts are lost together with their copy, and what is known about numbers must come from
  // the role files.
  for (const char* file : {"server.json", "server.json.copy"}) {
    std::filesystem::remove(folder / file);
  }
  Session me(kNewZone, folder.path());
  EXPECT_EQ(me.gid, gid);
  me.send(msgType_Register, "device_code: '2' nick_name: '丙' element: 1");
  // The next role gets a number beyond gid + 1, so it can't take over one that is in use.
  EXPECT_GT(me.got<MsgAnsRegister>(msgType_Register).gid(), gid + 1);
}

TEST_F(KeepingTest, OnlyWhatHasChangedIsWritten) {
  std::string had, has;
  {
    Session me(kVeteransZone, folder.path());
    had = folder.get(kVeteran);
    me.now += kMinute;
    me.send(msgType_Card, "opt: 1");
    // Time has passed and a request was answered, yet the file has not grown.
    EXPECT_EQ(folder.get(kVeteran).size(), had.size()) << "a question changes nothing";
    me.order(27, "22010,1");
    has = folder.get(kVeteran);
    // The old text is still there unchanged, and the new record follows it.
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
    // Enough changes to show that a long row of them is read back in full: 15 + 300 = 315.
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
    // Giving up the name frees it within the same session, and device 2 can register with it.
    EXPECT_EQ(me.send(msgType_Change, "opt: 6 sign_name: '丁'"), 0);
    EXPECT_EQ(registered(me, "2"), 0);
  }
  // The session has ended, so no server holds the role in memory. The next start finds no file
  // that bears the name and gives it to device 3.
  std::filesystem::remove(folder / "2.txt");
  Session me(kNewZone, folder.path());
  EXPECT_EQ(registered(me, "3"), 0) << "delete a role and he is new";
}

}  // namespace
}  // namespace plorx::devserver
