/*
 * Drives the whole client frame by frame, from the logos through the version check and the update
 * to the login, into the game and back by a logout. The tests play the update server by answering
 * the requests that FakeHttp has collected, so an answer must wait until enough frames have
 * brought its request. ChainTest follows a single run, while TrialTest starts one client after
 * another on the same disk contents to see when an update is kept, fetched again or given up.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <map>

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/controls/Text.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/scene/Scene.h"
#include "platform/Files.h"
#include "player/GameRole.h"
#include "player/SdkManager.h"
#include "player/UserDevice.h"
#include "runtime/AppConfig.h"
#include "runtime/EventEmitter.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Log.h"
#include "runtime/update/HotKitMgr.h"
#include "runtime/update/KitList.h"
#include "startup/Client.h"
#include "startup/Logout.h"
#include "support/FakeHttp.h"
#include "support/FakeSocket.h"
#include "support/RecordingDevice.h"
#include "support/SourceFiles.h"
#include "support/TempDir.h"
#include "support/ZipBytes.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/TableCache.h"
#include "ui/LoadingBaseScene.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"

namespace plorx {
namespace {

class ChainTest : public testing::Test {
 protected:
  // The fakes are created first and then handed to the platform's owning pointers, so the
  // references hold as long as client does.
  ChainTest()
      : client({.installed = PLORX_SOURCE_DIR, .writable = dir / "written"}),
        http(*new FakeHttp),
        device(*new RecordingDevice("linux", "LINUX")) {
    client.platform.http.reset(&http);
    client.platform.device.reset(&device);
    client.platform.socket = std::make_unique<FakeSocket>();
    // An empty scene with the login's tag takes the place of the real screen and counts the
    // arrivals.
    ModulesManager::getInstance().add(MODULE_LOGIN, [this](const ModuleRequest&) {
      ++logins;
      client.director.replaceScene(make<Scene>(MODULE_LOGIN));
    });
  }

  void frames(int count) {
    for (int i = 0; i < count; ++i) client.step(Director::kFrameInterval);
  }
  bool shows(const char* node) {
    return QKUI::getChildByName(*client.director.runningScene(), node) != nullptr;
  }
  std::string configuration() { return *SourceFiles().read("res/appcfg/dev_LINUX.json"); }
  // From the version check to the login scene; the update server has nothing.
  void passPreloading() {
    frames(2);
    http.answer(404);
    // The limit makes a chain that never arrives fail instead of running on.
    for (int i = 0; i < 120 && client.director.runningScene()->tag() != MODULE_LOGIN; ++i)
      frames(1);
  }

  TempDir dir;
  Client client;
  FakeHttp& http;
  RecordingDevice& device;
  int logins = 0;
};

TEST_F(ChainTest, LeadsFromTheLogosToTheLoginScene) {
  client.start();
  // Two logos of 1.5 s take 180 frames at 60 a second; one more brings the notice.
  frames(3 * 60 + 1);
  EXPECT_TRUE(shows("m_txt")) << "the health notice after two logos of 1.5 s";
  EXPECT_TRUE(http.requests.empty());
  frames(62);
  ASSERT_EQ(http.requests.size(), 1u);
  // Both the 404 and the unreadable body count as failures. The first is retried by the next
  // frame, the second only after about a second.
  http.answer(404);
  frames(1);
  http.answer(200, "{ broken");
  frames(62);  // a second failure waits
  http.answer(200, configuration());
  const auto& hint = QKUI::need<Text>(*client.director.runningScene(), "hinttxt");
  EXPECT_EQ(hint.text(), "正在加载");
  passPreloading();
  EXPECT_EQ(logins, 1);
  EXPECT_THAT(device.boxes, testing::IsEmpty());
}

TEST_F(ChainTest, TheLogosTimeServesToReadAheadAndThenTheClientHurries) {
  std::string log;
  // The log and the table cache must be replaced before start, which already begins to read.
  client.scripts.keep<Log>(true, [&](std::string_view line) { log += line; });
  std::set<std::string> read;
  // Reads the shipped files but notes each path, so the test can tell when a table really comes
  // from disk.
  client.scripts.keep<TableCache>([&](const std::string& path) {
    read.insert(path);
    return SourceFiles().read(path).value();
  });
  client.start();
  // This is the last frame before the 3 s of logos and the second of the notice are over.
  frames(4 * 60 - 1);
  EXPECT_TRUE(read.contains(TableCache::path("instance_main_conf")));
  EXPECT_THAT(log, testing::Not(testing::HasSubstr("not read ahead")));
  EXPECT_FALSE(client.director.hurries());
  frames(4);
  // The tables read so far are dropped, so read shows below what is fetched again for the login.
  client.scripts.get<TableCache>().reset();  // as an update does
  read.clear();
  http.answer(200, configuration());
  frames(2);
  http.answer(404);
  for (int i = 0; i < 120 && logins == 0; ++i) {
    EXPECT_TRUE(client.director.hurries());
    frames(1);
  }
  EXPECT_TRUE(read.contains(TableCache::path("trump_main_conf"))) << "the login waits for the rest";
}

// The logos and the version check have read some of these files before the update comes.
TEST_F(ChainTest, AnUpdateHoldsAtOnceForTextsTablesAndLooks) {
  // Gives a kit entry with the shipped file's path and one place changed. If the text is no longer
  // found there, replace throws, so the test cannot pass unnoticed without its change.
  const auto changed = [](const std::string& file, const std::string& from, const std::string& to) {
    std::string text = *SourceFiles().read(file);
    return ZipEntry{file, text.replace(text.find(from), from.size(), to)};
  };
  const std::string items = TableCache::path("item_main_conf");
  // In the layout, the new text closes the name's quote early and adds a tag attribute, which the
  // original quote then closes.
  const std::string kit = zipBytes({
      {"res/versioninfo.json", R"({"version": 1000})"},
      changed(items, "\n7,经验,", "\n7,阅历,"),
      changed("res/layout/checkversion.xml", "hinttxt", "hinttxt\" tag=\"77"),
      changed("res/layout/theme.xml", "<theme>", R"(<theme><skin id="newest" fill="FFFFFF"/>)"),
  });
  client.start();
  // After 240 frames of logos and notice, three more bring the request for the configuration.
  frames(4 * 60 + 3);
  http.answer(200, configuration());
  // Reading the old name puts the table into the cache on purpose; if the update did not drop it,
  // the same call below would still give this name.
  EXPECT_EQ(GameData::getInstance().getDaoJuCSVFile().getRowDataByKey(7).text(1), "经验");
  frames(2);
  // The request for the kit must follow at once when the list is answered, as no frame lies
  // between.
  http.answer(200, kitListText({{1000, 1, static_cast<int64_t>(kit.size())}}));
  http.answer(200, kit);
  frames(4);
  EXPECT_EQ(GameData::getInstance().getDaoJuCSVFile().getRowDataByKey(7).text(1), "阅历");
  EXPECT_EQ(QKUI::need(*client.director.runningScene(), "hinttxt").tag(), 77);
  EXPECT_TRUE(Art::get().theme().findSkin("newest"));
  frames(120);
  EXPECT_EQ(logins, 1);
}

// An update lies there since yesterday, and the server still offers the same.
class DamagedUpdateTest : public ChainTest, public testing::WithParamInterface<const char*> {
 protected:
  DamagedUpdateTest() { client.director.setRenderer(&m_renderer); }
  // The renderer is a member here and goes before client, which belongs to the base, so it is
  // taken out first.
  ~DamagedUpdateTest() override { client.director.setRenderer(nullptr); }

 private:
  SoftRenderer m_renderer{0.25f};
};

TEST_P(DamagedUpdateTest, IsFetchedOnceMoreAndThenLeftAlone) {
  // The version record is sound, so the kit is accepted as 1000 and the damage shows only when the
  // other file is used.
  const std::vector<ZipEntry> entries = {{"res/versioninfo.json", R"({"version": 1000})"},
                                         {GetParam(), "<damaged"}};
  const std::string kit = zipBytes(entries);
  Files& files = *client.platform.files;
  for (const ZipEntry& entry : entries) {
    const std::string path = "plorxkit_dev_LINUX/" + entry.name;
    files.createDirectory(path.substr(0, path.rfind('/')));
    EXPECT_TRUE(files.write(path, entry.text));
  }
  // Replaces the fixture's login by one that reads the real layout, so a damaged login.xml is met.
  // The count rises last and leaves out a login that failed on the way.
  ModulesManager::getInstance().add(MODULE_LOGIN, [this](const ModuleRequest&) {
    const Ref<Scene> scene = make<Scene>(MODULE_LOGIN);
    scene->addChild(QKUI::getUI("1login/login"));
    client.director.replaceScene(scene);
    ++logins;
  });
  // Read before the start, to compare once the update is gone. The name hides the fixture's
  // device, hence this->device below.
  const std::string device = UserDevice::getInstance().getDeveiceCode();
  client.start();
  EXPECT_EQ(AppConfig::getInstance().gd_version.version, 1000);
  int downloads = 0;
  for (int i = 0; i < 1000 && logins == 0; ++i) {
    frames(1);
    if (http.requests.empty()) continue;
    const std::string url = http.requests[0].url;
    downloads += url.ends_with(".zip");
    // The request decides the answer, as their order depends on which file is damaged. The kit is
    // the same damaged one each time.
    const std::string answer = url.ends_with(".zip") ? kit
                               : url.ends_with("versionlist.json")
                                   ? kitListText({{1000, 1, static_cast<int64_t>(kit.size())}})
                                   : configuration();
    // Handling an answer may meet the damage and throw; guarded passes the error on to the
    // client's handler instead of ending the test.
    guarded([&] { http.answer(200, answer); });
  }
  EXPECT_EQ(logins, 1);
  // The copy on disk fails first, the fetched one second, and then the client falls back to the
  // shipped version 1.
  EXPECT_EQ(downloads, 1);
  EXPECT_EQ(AppConfig::getInstance().gd_version.version, 1);
  EXPECT_EQ(UserDevice::getInstance().getDeveiceCode(), device) << "the guest is still himself";
  EXPECT_THAT(this->device.boxes, testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, DamagedUpdateTest,
                         testing::Values("res/layout/theme.xml", "res/layout/checkversion.xml",
                                         "res/text/common.csv", "res/layout/1login/login.xml",
                                         "res/drawings/parts.xml"));

// The client's starts on one device, each with the same offer from the update server.
class TrialTest : public testing::Test {
 protected:
  // Says how a run ends: by a crash at one of three stages, by an orderly close, or by the process
  // exiting from within.
  enum Ending { CrashInLogos, CrashInLogin, Closed, DisplayGone, CrashInGame };

  // Adds to the list, so earlier versions stay on offer. A kit holds nothing but its version
  // record.
  void offer(const std::vector<int>& versions) {
    for (const int version : versions) {
      const std::string record = R"({"version": )" + std::to_string(version) + "}";
      m_kits[version] = zipBytes({{"res/versioninfo.json", record}});
      m_list.push_back({version, 1, static_cast<int64_t>(m_kits[version].size())});
    }
  }

  // Gives the version that was in use at last. What the disk holds at a crash is all that the next
  // start finds.
  int64_t start(Ending ending) {
    Client client({.installed = PLORX_SOURCE_DIR, .writable = folder()});
    auto& http = *new FakeHttp;
    client.platform.http.reset(&http);
    client.platform.device = std::make_unique<RecordingDevice>("linux", "LINUX");
    client.platform.socket = std::make_unique<FakeSocket>();
    const auto show = [&](int tag) {
      const Ref<Scene> scene = make<Scene>(tag);
      scene->addChild(make<Node>());
      client.director.replaceScene(scene);
    };
    ModulesManager::getInstance().add(MODULE_LOGIN, [&](auto&) { show(MODULE_LOGIN); });
    client.start();
    // A crash in the logos comes right after start, before any frame; the other runs go on to the
    // login.
    const auto isOver = [&] {
      return ending == CrashInLogos || client.director.runningScene()->tag() == MODULE_LOGIN;
    };
    for (int i = 0; i < 1000 && !isOver(); ++i) {
      client.step(Director::kFrameInterval);
      if (!http.requests.empty()) http.answer(200, answerTo(http.requests[0].url));
    }
    if (ending == CrashInGame) {
      // The event and a scene that stands for two frames make this run count as played.
      EventEmitter::getInstance().emit(ge_start_load_comm_res);
      show(MODULE_ZHANYI);
      for (int i = 0; i < 2; ++i) client.step(Director::kFrameInterval);
    }
    // Exit runs no destructors of local objects, so client gets no orderly end.
    if (ending == DisplayGone) std::exit(1);  // as the window's library does
    if (ending != Closed) {
      // The copy is made while client still lives. Whatever its destructor writes goes to the old
      // folder, say 0, while the next start finds folder 1 as it was at the crash.
      const std::string crashed = folder();
      ++m_crashes;
      std::filesystem::copy(crashed, folder(), std::filesystem::copy_options::recursive);
    }
    return AppConfig::getInstance().gd_version.version;
  }
  std::string folder() const { return m_dir / std::to_string(m_crashes); }

  int downloads = 0;

 private:
  std::string answerTo(const std::string& url) {
    if (url.ends_with("versionlist.json")) return kitListText(m_list);
    if (!url.ends_with(".zip")) return *SourceFiles().read("res/appcfg/dev_LINUX.json");
    ++downloads;
    // Takes the number behind the last underscore; for a name ending in _1000.zip, stoi stops at
    // the dot and gives 1000.
    return m_kits.at(std::stoi(url.substr(url.rfind('_') + 1)));
  }

  TempDir m_dir;
  int m_crashes = 0;
  std::map<int, std::string> m_kits;
  std::vector<Kit> m_list;
};

TEST_F(TrialTest, AnUpdateThatCrashesIsFetchedOnceMoreAndThenLeftAlone) {
  offer({1000});
  // The first two starts fetch the kit and crash with it; the third and fourth stay with the
  // shipped version.
  for (const int64_t version : {1000, 1000, 1, 1}) EXPECT_EQ(start(CrashInLogin), version);
  EXPECT_EQ(downloads, 2);
  // The list now holds both versions, and a new one is tried although 1000 was given up.
  offer({1001});
  EXPECT_EQ(start(CrashInGame), 1001) << "the next one may have mended it";
}

// Whoever fetches it sees the old logos once more, and plays.
TEST_F(TrialTest, SoIsOneThatCrashesOnlyInTheLogos) {
  offer({1000});
  // Within the loop, two good starts, Closed and CrashInGame, lie between one logo crash and the
  // next, so the count begins anew. Behind the loop there is only one between two crashes, so the
  // last start runs version 1.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(start(Closed), 1000);
    EXPECT_EQ(start(CrashInGame), 1000);
    EXPECT_EQ(start(CrashInLogos), 1000);
  }
  EXPECT_EQ(start(CrashInGame), 1000) << "the second good start has forgiven the first crash";
  EXPECT_EQ(start(CrashInLogos), 1000);
  EXPECT_EQ(start(Closed), 1);
}

TEST_F(TrialTest, WhoClosesTheWindowOrPlaysKeepsIt) {
  offer({1000});
  // Closing at the login and crashing in the game must both count as good starts, in whatever
  // order they come.
  for (const Ending ending : {Closed, Closed, CrashInGame, Closed, CrashInGame, CrashInGame}) {
    EXPECT_EQ(start(ending), 1000);
  }
  EXPECT_EQ(downloads, 1);
}

TEST_F(TrialTest, SoDoesWhoseDisplayGoesAway) {
  offer({1000});
  // The start runs in a child process: its files stay, but m_crashes and downloads do not change
  // here, so the last start uses the same folder.
  for (int i = 0; i < 2; ++i) EXPECT_EXIT(start(DisplayGone), testing::ExitedWithCode(1), "");
  EXPECT_EQ(start(Closed), 1000);
}

TEST_F(TrialTest, OfTwoUpdatesTheFirstStaysWhenOnlyTheSecondCrashes) {
  offer({1000, 1001});
  for (const int64_t version : {1001, 1001}) EXPECT_EQ(start(CrashInLogin), version);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(start(CrashInGame), 1000);
  // These are 2 + 2 + 1: both kits at first, both again after the first crash, and 1000 alone once
  // 1001 is given up.
  EXPECT_EQ(downloads, 5);
}

TEST_F(TrialTest, ADiskWithoutRoomForTheMarkKeepsNobodyFromPlaying) {
  offer({1000});
  // A folder that is not empty stands where the mark belongs, so no file can be written there.
  // Each copy after a crash carries it along.
  std::filesystem::create_directories(folder() + "/plorxkit_dev_LINUX_1000.on-trial/full");
  for (int i = 0; i < 3; ++i) EXPECT_EQ(start(CrashInLogin), 1000);
  EXPECT_EQ(downloads, 1);
}

// Never moves on to another scene, so the loading lasts as long as the test needs it.
struct LoadingForever : LoadingBaseScene {
  LoadingForever() : LoadingBaseScene(0) {}
  void replaceToOtherScene() override {}
};

// The parameter tells whether a finished scene stands when the error comes.
class ErrorAfterLoginTest : public ChainTest, public testing::WithParamInterface<bool> {};

// Nobody is thrown out of his first fight, or of the city.
TEST_P(ErrorAfterLoginTest, CostsTheUpdateOnlyBeforeASceneStands) {
  const std::string folder = "plorxkit_dev_LINUX/res/";
  client.platform.files->createDirectory(folder);
  // The update must be on disk before start for the client to run with it.
  EXPECT_TRUE(client.platform.files->write(folder + "versioninfo.json", R"({"version": 1000})"));
  client.start();
  frames(4 * 60 + 3);
  http.answer(200, configuration());
  passPreloading();
  std::vector<std::string> reported;
  // HotKitMgr is asked first: while the update is still under suspicion it takes the error on
  // itself, and what it declines is reported.
  const ErrorTrap trap([&](const std::string& error) {
    if (!HotKitMgr::getInstance().takesBlame(error)) reported.push_back(error);
  });
  EventEmitter::getInstance().emit(ge_start_load_comm_res);
  const bool stands = GetParam();
  const Ref<Scene> scene = stands ? make<Scene>() : Ref<Scene>(make<LoadingForever>());
  scene->addChild(make<Node>());
  client.director.replaceScene(scene);
  frames(2);
  guarded([] { throw ScriptError("no such picture"); });
  // Gives the client time to go back to version 1 if the update was blamed.
  frames(5);
  EXPECT_EQ(AppConfig::getInstance().gd_version.version, stands ? 1000 : 1);
  EXPECT_EQ(reported.size(), stands ? 1 : 0);
}

INSTANTIATE_TEST_SUITE_P(, ErrorAfterLoginTest, testing::Bool());

TEST_F(ChainTest, ALogoutForgetsThePlayerAndComesBackOnce) {
  client.start();
  frames(4 * 60 + 3);
  http.answer(200, configuration());
  passPreloading();

  GameRole::getRole().nickName = "former";
  GameRole::getRole().gid = 7;
  EXPECT_EQ(GameAnalyticsManager::getInstance().getAccountId(), "7");
  EventEmitter* const bus = &EventEmitter::getInstance();
  int heard = 0;
  // Registered on the bus from before the logout. The way back leads through the version check
  // again, but on a new bus, so this count must stay 0.
  bus->on(ge_check_version, keyOf<&logoutLogic>(), [&](const std::any&) { ++heard; });
  // Notes the role's gid at the moment the screen leaves; -1 would mean that it never left. The
  // logout must therefore remove the scene before it forgets the role.
  struct Leaving : Node {
    void onExit() override { gid = GameRole::getRole().gid; }
    int64_t gid = -1;
  };
  const Ref<Leaving> screen = make<Leaving>();
  client.director.runningScene()->addChild(screen);
  logoutLogic();
  logoutLogic();  // the store's SDK reports it as well
  frames(2);
  // A third call, when the way back has already begun, must not start it over; logins below would
  // show it.
  logoutLogic();
  EXPECT_EQ(screen->gid, 7) << "or its last request would go to the account server";
  EXPECT_EQ(heard, 0) << "listeners of the old bus are silent";
  EXPECT_EQ(GameAnalyticsManager::getInstance().getAccountId(), "");
  EXPECT_EQ(GameRole::getRole().nickName, "");
  EXPECT_TRUE(SdkManager::getInstance().isInited());
  // The way back needs no logos and no new configuration, so the answer to the version check is
  // enough to reach the login.
  passPreloading();
  EXPECT_EQ(logins, 2);
  EXPECT_TRUE(http.requests.empty());
  EXPECT_THAT(device.boxes, testing::IsEmpty());
}

}  // namespace
}  // namespace plorx
