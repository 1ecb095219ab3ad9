/*
 * Checks the update at the start of the game: fetching the list of kits, deciding whether to ask,
 * downloading and installing them in order, and going on or ending the game. A test offers a list
 * as the server, sends the kits' bytes, and watches the recorded screen and m_goesOn, which is set
 * by the event that lets the game continue. Requests wait for frames, so the helpers move the
 * stage after each step. Further tests cover full disks, damaged kits, outdated kits and the order
 * in which directories are searched.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/Guard.h"
#include "platform/Files.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/update/CheckVersion.h"
#include "runtime/update/HotKitMgr.h"
#include "support/FakeHttp.h"
#include "support/FreshClient.h"
#include "support/Stage.h"
#include "support/ZipBytes.h"

namespace plorx {
namespace {

using testing::ElementsAre;

// Writes down what the player sees.
struct Screen : CheckVersion::Screen {
  void showHint(const std::string& text) override { hint = text; }
  void showWaiting(const std::string& text, const std::vector<std::string>&) override {
    waiting = text;
  }
  void showOk(bool visible) override { ok = visible; }
  void endGame() override { ended = true; }
  std::string hint, waiting;
  bool ok = false, ended = false;
};

// Builds a kit with a version record and a single text. The wording differs between kits, so
// txt("txt_confirm") tells which one is in effect.
std::string kitBytes(int version, const std::string& wording) {
  return zipBytes({{"res/versioninfo.json", "{\"version\": " + std::to_string(version) + "}"},
                   {"res/text/common.csv", "name,text\ntxt_confirm," + wording + "\n"}});
}

class HotUpdateTest : public testing::Test {
 protected:
  // The version must be read before a check, as the offered kits are compared with it. The
  // listener notes when the check lets the game go on.
  HotUpdateTest() {
    m_config.init_data();
    m_config.read_version();
    m_config.m_net_conf.hotupdate_url = "http://update";
    EventEmitter::getInstance().on(ge_preloading, this,
                                   [this](const std::any&) { m_goesOn = true; });
  }

  // Has the server offer kits of these versions, and begins the check.
  void offer(const std::vector<std::pair<int, std::string>>& kits, int build = 1) {
    std::vector<Kit> list;
    for (const auto& [version, bytes] : kits) {
      list.push_back({version, build, static_cast<int64_t>(bytes.size())});
    }
    offerList(kitListText(list));
  }
  // Starts a new check and answers its list request. That request goes out on a frame and must be
  // the first in the queue, so requests left from an earlier check have to be cleared before this
  // is called.
  void offerList(const std::string& list, int status = 200) {
    m_check = std::make_unique<CheckVersion>(m_screen);
    m_check->start();
    m_stage.frames();
    EXPECT_EQ(m_http.requests[0].url, "http://update/plorxkit/version_dev/versionlist.json");
    m_http.answer(status, list);
    m_stage.frames(2);
  }
  void send(const std::string& bytes) {
    m_http.answer(200, bytes);
    m_stage.frames(2);
  }

  Stage m_stage;
  FreshClient m_client;
  FakeHttp& m_http = m_client.use<FakeHttp>(m_client.platform.http);
  AppConfig& m_config = AppConfig::getInstance();
  Screen m_screen;
  std::unique_ptr<CheckVersion> m_check;
  bool m_goesOn = false;
};

TEST_F(HotUpdateTest, SmallUpdatesInstallWithoutAQuestion) {
  const std::string two = kitBytes(2, "二"), three = kitBytes(3, "三");
  // The list is out of order and includes version 1, which is already installed. The check has to
  // skip that one and fetch 2, then 3; the file name holds the build first, then the version.
  offer({{3, three}, {1, two}, {2, two}});
  EXPECT_FALSE(m_screen.ok);
  ASSERT_EQ(m_http.requests.size(), 1u);
  EXPECT_EQ(m_http.requests[0].url, "http://update/plorxkit/version_dev/plorxkit_1_2.zip");
  // The percentage is cut, not rounded: 7.9 is shown as 7.
  m_http.requests[0].progress(7.9);
  EXPECT_EQ(m_screen.hint, "正在更新7%");
  send(two);
  // One of two kits is not enough; the game waits for the last.
  EXPECT_FALSE(m_goesOn);
  send(three);
  EXPECT_TRUE(m_goesOn);
  EXPECT_EQ(m_config.gd_version.version, 3);
  EXPECT_EQ(txt("txt_confirm"), "三");  // at once, without a restart
}

TEST_F(HotUpdateTest, ThePlayerDecidesOnLargeOnes) {
  // With the limit as shipped this size begins without a question. 943719 bytes divided by 1048576
  // is just over 0.90, which is above the 0.5 set below, so the second check asks and sends
  // nothing until the click.
  offerList(R"([{"version": 2, "build": 1, "length": 943719}])");
  EXPECT_FALSE(m_screen.ok);
  // The first check has left its download request waiting, which would otherwise be taken for the
  // list request of the second.
  m_http.requests.clear();
  m_config.m_net_conf.updatekit_hint_size = 0.5;
  offerList(R"([{"version": 2, "build": 1, "length": 943719}])");
  EXPECT_TRUE(m_screen.ok);
  EXPECT_EQ(m_screen.hint, "需要更新0.90M内容，点击确定开始更新");
  EXPECT_TRUE(m_http.requests.empty());
  m_check->click_ok();
  EXPECT_FALSE(m_screen.ok);
  // The same button now means something else: after a failed download the next click ends the
  // game.
  m_http.answer(404);
  EXPECT_EQ(m_screen.hint, "网络连接失败，点击确定退出游戏");
  EXPECT_FALSE(m_screen.ended);
  m_check->click_ok();
  EXPECT_TRUE(m_screen.ended);
}

TEST_F(HotUpdateTest, AFullDiskIsToldAsOne) {
  offer({{2, kitBytes(2, "二")}});
  // Ends the download with the disk reported as full, which must give its own message rather than
  // the one about the network.
  m_http.requests[0].done({.diskFull = true});
  EXPECT_THAT(m_screen.hint, testing::StartsWith("磁盘空间不足"));
  EXPECT_TRUE(m_screen.ok);
  m_check->click_ok();
  EXPECT_TRUE(m_screen.ended);
}

TEST_F(HotUpdateTest, WhoMakesRoomBeforeTheDownloadGetsTheUpdate) {
  const std::string two = kitBytes(2, "二");
  offer({{2, two}});
  // The list file is removed between the check and the end of the download, so the installation
  // must not depend on it being there.
  m_client.platform.files->remove(m_config.gd_hotupdatedir + "/versionlist.dat");
  send(two);
  EXPECT_TRUE(m_goesOn);
  EXPECT_EQ(m_config.gd_version.version, 2);
}

// What was downloaded would take the room for as long as the player needs it.
TEST_F(HotUpdateTest, AnUpdateThatTheDiskRefusesAtLastLeavesNothingThere) {
  const std::string two = kitBytes(2, "二");
  offer({{2, two}});
  Files& files = *m_client.platform.files;
  const std::string list = m_config.gd_hotupdatedir + "/versionlist.dat";
  files.remove(list);
  // A directory at this path makes writing the list fail after the kit has already arrived.
  std::filesystem::create_directories(files.writablePath(list));  // instead of a full disk
  send(two);
  EXPECT_THAT(m_screen.hint, testing::StartsWith("磁盘空间不足"));
  // The downloaded archive of version 2, build 1 must be gone after the failure.
  EXPECT_FALSE(std::filesystem::exists(HotKitMgr::getInstance().archivePath({2, 1, 0})));
}

TEST_F(HotUpdateTest, ANewPackageHasToBeFetchedByHand) {
  // The kit needs build 2 while build 1 is installed. No kit can bridge that, so nothing is
  // downloaded and the button ends the game.
  offer({{2, "x"}}, 2);
  EXPECT_EQ(m_screen.hint, "请下载最新客户端，点击确定退出游戏");
  EXPECT_TRUE(m_http.requests.empty());
  m_check->click_ok();
  EXPECT_TRUE(m_screen.ended);
  EXPECT_FALSE(m_goesOn);
}

TEST_F(HotUpdateTest, NothingNewerGoesOn) {
  // In the first case the build is higher but the version is not newer, so it is ignored. The rest
  // are lists without a usable entry: empty, not JSON, not an array, or with a version that is
  // text, negative or a fraction. The last is a good list that came with a 404. None may keep the
  // player from the game.
  const std::pair<int, const char*> cases[] = {
      {200, R"([{"version": 1, "build": 9, "length": 1}])"},
      {200, "[]"},
      {200, "<html>"},
      {200, R"({"version": 2})"},
      {200, R"([{"version": "2/../../x", "build": 1, "length": 1}])"},
      {200, R"([{"version": -2, "build": 1, "length": 1}])"},
      {200, R"([{"version": 2.5, "build": 1, "length": 1}])"},
      {404, R"([{"version": 2, "build": 1, "length": 1}])"},
  };
  for (const auto& [status, list] : cases) {
    m_goesOn = false;
    offerList(list, status);
    EXPECT_TRUE(m_goesOn) << list;
    EXPECT_TRUE(m_http.requests.empty()) << list;
  }
}

TEST_F(HotUpdateTest, ABadKitStopsAtTheLastWholeOne) {
  const std::string two = kitBytes(2, "二"), four = kitBytes(4, "四");
  std::string damaged = kitBytes(3, "三");
  damaged[damaged.find("versioninfo") + 30] ^= 1;
  const std::string leaving = zipBytes({{"../../escaped", "x"}});
  // Three ways to be bad: one flipped bit, an archive cut off after 40 bytes, and an entry whose
  // path leaves the target directory.
  for (const std::string& bad : {damaged, damaged.substr(0, 40), leaving}) {
    offer({{2, two}, {3, damaged}, {4, four}});
    for (const std::string& kit : {two, bad, four}) {
      // A bad kit may end the downloads, so the next one is sent only if a request is waiting.
      // Either way version 4 must not be installed over the gap, and version 2 stays in effect.
      if (!m_http.requests.empty()) send(kit);
    }
    EXPECT_EQ(m_config.gd_version.version, 2);
    EXPECT_EQ(txt("txt_confirm"), "二");
    // The next check asks for what is missing, from the first bad one on.
    offer({{2, two}, {3, damaged}, {4, four}});
    EXPECT_EQ(m_http.requests[0].url, "http://update/plorxkit/version_dev/plorxkit_1_3.zip");
    // Puts everything back for the next round: the pending request, the installed kits and, by
    // reading it again, the version in memory.
    m_http.requests.clear();
    m_client.platform.files->remove(m_config.gd_hotupdatedir);
    m_client.platform.files->createDirectory(m_config.gd_hotupdatedir);
    m_config.read_version();
  }
}

TEST_F(HotUpdateTest, KitsThatAreOldOrNotKnownAreDropped) {
  Files& files = *m_client.platform.files;
  const std::string record = m_config.gd_hotupdatedir + "/res/versioninfo.json";
  // A kit no newer than the installed version 1 is dropped, and so is one whose record cannot be
  // read, here for want of a closing brace. Version 2 stays.
  for (const auto& [text, stays] : {std::pair{R"({"version": 1})", false},
                                    {R"({"version": 2})", true},
                                    {R"({"version": 2)", false}}) {
    files.createDirectory(m_config.gd_hotupdatedir + "/res");
    EXPECT_TRUE(files.write(record, text));
    HotKitMgr::getInstance().check_version_kit();
    EXPECT_EQ(files.isWritten(record), stays) << text;
    // Writing succeeds only if the directory itself is still there after the kits in it were
    // dropped.
    EXPECT_TRUE(files.write(m_config.gd_hotupdatedir + "/versionlist.dat", "[]"));
  }
}

TEST_F(HotUpdateTest, TheDataPackComesBeforeKitsAndInstalledFiles) {
  Files& files = *m_client.platform.files;
  m_config.gd_datapack = true;
  // The data pack is switched on before the search path is built.
  HotKitMgr::getInstance().init_search_path();
  const std::string kit = m_config.gd_hotupdatedir, pack = m_config.gd_datapacketdir;
  EXPECT_EQ(files.fullPath("text/common.csv"), files.installed() + "res/text/common.csv");
  // The kit's file is added first and must win over the installed one. Then the pack's is added
  // while the kit's still exists, and must win over both.
  for (const std::string& root : {kit, pack}) {
    files.createDirectory(root + "/res/text");
    EXPECT_TRUE(files.write(root + "/res/text/common.csv", "name,text\n"));
    // Resolved paths are remembered, so without this the earlier answer would be returned although
    // a better file now exists.
    files.forgetResolved();
    EXPECT_EQ(files.fullPath("text/common.csv"), files.writable() + root + "/res/text/common.csv");
  }
}

}  // namespace
}  // namespace plorx
