/*
 * Starts the client on a platform of fakes and checks what the player gets to see: the first
 * event, the look and fonts of a kit left on disk, the silence of the logs and the message boxes
 * for failures. The fixture builds the platform over a temporary folder, and RecordingDevice
 * collects the boxes as pairs of title and text. The tests put their files and storage in place
 * before they call startClient, because it reads them at once.
 */
#include "runtime/StartClient.h"

#include <gmock/gmock.h>
#include <sqlite3.h>

#include <cerrno>

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/draw/Pixels.h"
#include "engine/scene/Director.h"
#include "platform/Drawing.h"
#include "platform/Files.h"
#include "platform/Storage.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Profiler.h"
#include "support/FakeHttp.h"
#include "support/FreshClient.h"
#include "support/RecordingDevice.h"
#include "support/Stage.h"

namespace plorx {
namespace {

// Notes that ge_start_app has reached it.
struct StartScreen : Owner {
  void open() { opened = true; }
  bool opened = false;
};

class StartClientTest : public testing::Test {
 protected:
  explicit StartClientTest(const std::string& installed = PLORX_SOURCE_DIR)
      : m_platform({.installed = installed, .writable = m_dir / "written"}) {
    FreshClient::use<FakeHttp>(m_platform.http);
  }

  const Stage m_stage;
  // Members are set up in the order they are declared, so this folder must stand before
  // m_platform, whose writable path is taken from it, and m_platform before m_device.
  const TempDir m_dir;
  Platform m_platform;
  RecordingDevice& m_device =
      FreshClient::use<RecordingDevice>(m_platform.device, "linux", "LINUX");
  ScriptMgr m_scripts;
};

TEST_F(StartClientTest, BeginsTheChainOnceAndReportsErrorsFromThenOn) {
  StartScreen screen;
  // The script registers the listener, so startClient has to run it before the event goes out, or
  // the screen would hear nothing.
  m_scripts.define("src.gamemgr.appstart", [&] {
    EventEmitter::getInstance().on<&StartScreen::open>(ge_start_app, screen);
  });
  startClient("http://elsewhere");
  EXPECT_TRUE(screen.opened);
  EXPECT_EQ(AppConfig::getInstance().gd_cfgserver, "http://elsewhere");
  EXPECT_TRUE(AppConfig::getInstance().m_open_checkversion);
  EXPECT_EQ(txt("txt_confirm"), "确定");

  // The error ends in the handler that startClient left in place, which shows a general text and
  // not the words of the error.
  guarded([] { throw ScriptError("a handler failed"); });
  EXPECT_THAT(m_device.boxes, testing::ElementsAre(testing::Pair("系统提示", "操作出现异常")));

  screen.opened = false;
  // Afterwards the event finds neither the old listener nor a new one, as the script has not
  // registered again.
  m_scripts.resetscript();
  EventEmitter::getInstance().emit(ge_start_app);
  EXPECT_FALSE(screen.opened);  // a logout shows no logos
}

// The look is read as soon as there are files, and so before the kits of earlier runs join them.
TEST_F(StartClientTest, AKitBringsItsOwnLook) {
  Files& files = *m_platform.files;
  Art::get().setFiles(&files);
  const std::string folder = "plorxkit_dev_LINUX/res/";
  files.createDirectory(folder + "layout");
  EXPECT_TRUE(files.write(folder + "versioninfo.json", R"({"version": 1000})"));
  EXPECT_TRUE(files.write(folder + "layout/theme.xml",
                          R"(<theme><skin id="newest" fill="FFFFFF"/></theme>)"));
  startClient();
  EXPECT_TRUE(Art::get().theme().findSkin("newest"));

  // The cut text names no skin, so finding "newest" below means that the look read before stays in
  // force.
  EXPECT_TRUE(files.write(folder + "layout/theme.xml", "<theme"));
  startClient();
  EXPECT_TRUE(Art::get().theme().findSkin("newest")) << "a damaged one does not stop the client";
}

// Fonts are opened before the player's own files and the kits of earlier runs are searched.
TEST_F(StartClientTest, AKitBringsItsOwnFontForTitles) {
  const std::string font = "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf";
  const std::string folder = m_dir / "written/plorxkit_dev_LINUX/res/";
  std::filesystem::create_directories(folder + "fnt");
  std::filesystem::create_symlink(font, folder + "fnt/title.ttf");
  // The stream is a temporary, so the file is complete and closed before startClient reads it.
  std::ofstream(folder + "versioninfo.json") << R"({"version": 1000})";
  const Drawing drawing(Director::get(), *m_platform.files, nullptr);
  startClient();
  // Paints the same word in a given font, so that two fonts can be compared by their pixels.
  const auto painted = [&](const std::string& name) {
    TextStyle style;
    style.font = name;
    return Director::get().fonts().paint("背包", style, 1).pixels;
  };
  const std::string titles = Art::get().theme().findSkin("brush")->text.font;
  EXPECT_EQ(painted(titles), painted(font + ";none.ttf"));
}

// log_enable is off in the shipped settings.
TEST_F(StartClientTest, WritesNothingWithoutTheLogSwitch) {
  startClient();
  // Capturing begins after the start, so what startClient itself prints does not count.
  testing::internal::CaptureStdout();
  cclog("secret");
  Profiler::getInstance().script_profiler_func("work", [] {});
  Profiler::getInstance().script_profiler_logfile();
  logFile("hidden");
  AppConfig::getInstance().log_enable = true;  // the hidden switch turns on the file alone
  cclog("secret");
  logFile("shown");
  EXPECT_EQ(testing::internal::GetCapturedStdout(), "");
  // The exact content also shows that "hidden" was dropped and not kept back until the switch came
  // on.
  EXPECT_EQ(m_platform.files->readWritten("filelog.txt"), "shown\n");
  EXPECT_FALSE(m_platform.files->isWritten("profiler.txt"));
}

// The device's storage holds the only key to a guest's role.
TEST_F(StartClientTest, APlayerHearsThatHisDataCannotBeRead) {
  m_dir.put("storage.db", "damaged");
  // The storage meets the damage before startClient runs, yet the player must get one box for it.
  m_platform.storage = std::make_unique<Storage>(m_dir / "storage.db");
  startClient();
  ASSERT_EQ(m_device.boxes.size(), 1u);
  EXPECT_THAT(m_device.boxes[0].second, testing::EndsWith(m_dir / "storage.db.damaged"));
}

// For the settings alone.
class FullDisk {
 public:
  // While an object lives, SQLite's writes fail with this error. It is set before the hook goes
  // in, so that the first refused write already reports it.
  explicit FullDisk(int error) {
    s_error = error;
    writeWith(refuse);
  }
  ~FullDisk() { writeWith(nullptr); }

 private:
  // Has the form of pwrite and fails as it does, with -1 and errno. It is static and reads s_error
  // because SQLite takes a plain function pointer.
  static ssize_t refuse(int, const void*, size_t, off_t) {
    errno = s_error;
    return -1;
  }
  // A null call gives SQLite its own function back. Both names are replaced because it depends on
  // SQLite's build which of them it writes through.
  static void writeWith(decltype(&refuse) call) {
    sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
    for (const char* name : {"pwrite", "pwrite64"})
      system->xSetSystemCall(system, name, reinterpret_cast<sqlite3_syscall_ptr>(call));
  }

  static inline int s_error = 0;
};

TEST_F(StartClientTest, APlayerHearsOnceThatTheDiskTakesNoSettings) {
  startClient();
  // SQLite reports ENOSPC as a full database but EDQUOT, a used-up quota, as an I/O error; both
  // must lead to the same words.
  for (const int error : {ENOSPC, EDQUOT}) {
    m_device.boxes.clear();
    {
      const FullDisk disk(error);
      // Two writes fail, but the second must not bring a second box.
      for (int value : {1, 2}) m_platform.storage->setInteger("guest", value);
    }
    ASSERT_EQ(m_device.boxes.size(), 1u);
    EXPECT_THAT(m_device.boxes[0].second, testing::StartsWith("磁盘空间不足"));
    // A write that succeeds ends the silence, or the EDQUOT round would show no box.
    m_platform.storage->setInteger("guest", 3);  // finds room
  }
}

struct BrokenInstallationTest : StartClientTest {
  BrokenInstallationTest() : StartClientTest("/nowhere") {}
};

TEST_F(BrokenInstallationTest, TellsWhatIsWrong) {
  // The start throws, so guarded gives false, and the box names the missing file instead of the
  // general text.
  EXPECT_FALSE(guarded([] { startClient(); }));
  ASSERT_EQ(m_device.boxes.size(), 1u);
  EXPECT_EQ(m_device.boxes[0].second, "找不到res/localsetting.json");
}

}  // namespace
}  // namespace plorx
