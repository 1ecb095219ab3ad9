// What holds between the city and all the features that it leads to.
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <fstream>
#include <set>

#include "drive/Driver.h"
#include "drive/Play.h"
#include "drive/Sight.h"
#include "engine/art/Art.h"
#include "engine/art/TextureCache.h"
#include "engine/base/Guard.h"
#include "engine/scene/Node.h"
#include "features/city/CityScene.h"
#include "runtime/AppConfig.h"
#include "startup/LoadingLists.h"
#include "support/TempDir.h"
#include "tables/columns/Items.h"
#include "tables/columns/System.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx::drive {
namespace {

// The member `play` is built before the constructor's body, which then brings a veteran player
// into the game.
struct CityTest : testing::Test {
  CityTest() { play.playOther("veteran"); }

  float placeOf(const char* node) {
    // Measures the middle of the part in sight; at(0) throws when no such node is shown.
    return findShown(play.driver().director(), node).at(0).inSight.center().x;
  }

  Play play{{.source = PLORX_SOURCE_DIR, .pictures = false}};
};

// Only the city needs that table. Without the update he gets in.
TEST(CityUpdateTest, ATableThatIsCutOffShutsNobodyOut) {
  // Declared before the Play, so the folder is removed only after the client has gone.
  const TempDir data;
  data.put("plorxkit_dev_LINUX/res/versioninfo.json", R"({"version": 1000})");
  // Breaks off inside a quoted heading, so the table has neither a complete header nor a row.
  data.put("plorxkit_dev_LINUX/res/tables/item_ui_num.csv", "id,\"na");

  Play play{{.source = PLORX_SOURCE_DIR, .data = data.path(), .pictures = false}};
  // The first attempt to enter leads back to the dialog with btn_ok, which is declined once more;
  // the second attempt reaches scene 9, the city, under the player's own name.
  play.playSteps(
      "until btn_ok 40\ntap btn_ok\ntap button_cancle\n"
      "tap server_bg\ntap btn_cell#2\ntap m_enter_btn\ntap button_enter\n"
      "until btn_ok 40\ntap btn_ok\ntap button_cancle\ntap m_enter_btn\n"
      "tap button_enter\nscene 9 20\nexpect label_name 太虚真人",
      "update");
}

// Each chat line is an error, and does no other harm.
TEST(CityUpdateTest, WhoGoesOnFromTheCityAtOnceIsNotThrownOutLater) {
  const TempDir data;
  data.put("plorxkit_dev_LINUX/res/versioninfo.json", R"({"version": 1000})");
  std::ifstream file(PLORX_SOURCE_DIR "/res/layout/1chat/sj_danmu_4.xml");
  std::string lines(std::istreambuf_iterator<char>(file), {});
  // Overwrites the five letters of "label", which leaves "words_content". The client then looks
  // for label_content in vain when it builds a chat line.
  lines.replace(lines.find("label_content"), 5, "words");
  data.put("plorxkit_dev_LINUX/res/layout/1chat/sj_danmu_4.xml", lines);

  Play play{{.source = PLORX_SOURCE_DIR, .data = data.path(), .pictures = false}};
  // Leaves for another module 0.3 seconds after the chat line, then waits 15 seconds, long enough
  // for a late effect of the city to show.
  const auto goOn = [&] {
    play.playSteps(
        "until btn_ok 40\ntap btn_ok\ntap button_cancle\n"
        "tap server_bg\ntap btn_cell#2\ntap m_enter_btn\ntap button_enter\nscene 9 20\n"
        "push Chat opt: 1 text_list { text_info { msg_type: 1 content: '早' author_name: '乙' } }\n"
        "wait 0.3\nopen MODULE_QXZL_PT\nwait 15",
        "update");
  };
  // The error has to name the missing label; being sent elsewhere would bring a different one.
  EXPECT_THAT(goOn, testing::ThrowsMessage<ScriptError>(testing::HasSubstr("label_content")))
      << "it is only reported";
}

TEST_F(CityTest, EveryBuildingTaskAndObtainWayLeadsSomewhere) {
  std::set<int> targets;
  // A set, so targets named by several rows are checked once.
  const auto collect = [&](const QKCSVFile& table, int column) {
    for (int row = 0; row < table.getRows(); ++row) {
      targets.insert(table.getRowData(row)->whole(column));
    }
  };
  GameData& tables = GameData::getInstance();
  // The four task tables are read with one column number and so must keep the target in the same
  // place.
  for (const auto tasks : {&GameTables::getTrunkTaskCSVFile, &GameTables::getDailyTaskCSVFile,
                           &GameTables::getActiveTaskCSVFile, &GameTables::getLiLianTaskCSVFile}) {
    collect((tables.*tasks)(), T_ZX_TiaoZhuanId);
  }
  // Texts and targets alternate, so the walk begins one after the first text and goes on in twos.
  for (int column = OW_OWTxt1 + 1; column <= OW_uiFUnc8; column += 2) {
    collect(tables.getObtainWayCSVFile(), column);
  }
  const QKCSVFile& modules = tables.getUINumCSVFile();
  for (int row = 0; row < modules.getRows(); ++row) {
    const int id = modules.getRowData(row)->whole(UINUM_uiID);
    if (CityScene::shown()->building(id)) targets.insert(id);
  }
  // What remains is named somewhere but opens no registered module.
  for (const int id : ModulesManager::getInstance().ids()) targets.erase(id);
  EXPECT_THAT(targets, testing::ElementsAre(-1, 0));  // no button; no way
}

TEST_F(CityTest, TheStoryTasksGoOnToTheLastStage) {
  GameData& tables = GameData::getInstance();
  const QKCSVFile& tasks = tables.getTrunkTaskCSVFile();
  // The map is sorted by stage number, so its last entry is the last stage.
  const int lastStage = tables.getLevelConfigMap(plot_normal)->rbegin()->first;
  EXPECT_EQ(tasks.getRowData(tasks.getRows() - 1)->whole(T_ZX_TiaoZhuanId),
            MODULE_QXZL_PT + lastStage);
}

TEST_F(CityTest, WhatIsPaintedAheadIsWhatTheScreensShow) {
  for (const auto& [module, pictures] : LoadingLists::read().modules) {
    // Back to the city before each visit, so that the screen visited before does not hold the
    // pictures of the next.
    play.play("open MODULE_MAIN_SCENE\nscene 9", "back");
    // Taken out of the cache, so that a picture found afterwards was fetched by this visit.
    for (const std::string& picture : pictures) Art::get().textures().remove(picture);
    play.play(fmt::format("open {}\nwait 0.3", module), "visit");
    for (const std::string& picture : pictures) {
      const Ref<Texture> texture = Art::get().textures().find(picture);
      // The cache and this test hold it, too.
      EXPECT_TRUE(texture && texture->holders() > 2) << module << " does not show " << picture;
    }
  }
}

TEST_F(CityTest, TheCityStandsWhereItStood) {
  const float start = placeOf("button_tjyc");
  play.play("drag sv_mian -150 0\nwait 2", "aside");
  const float dragged = placeOf("button_tjyc");
  // Were the city not really moved, the comparison at the end would prove nothing.
  ASSERT_LT(dragged, start - 100);
  play.play("tap button_cbg\nroad parts/quit", "visit");
  EXPECT_EQ(placeOf("button_tjyc"), dragged);
}

TEST(CityNotice, ShowsOnceInTheDesktopBuild) {
  Play play{{.source = PLORX_SOURCE_DIR, .pictures = false}};
  play.playOther("parts/newRole");
  // Set before the city opens, as the notice depends on the platform.
  AppConfig::getInstance().gd_platform = "windows";
  play.play("scene 9 20\ntap btn_ok\ngone btn_ok", "first");
  // The closing 0 allows no waiting: on the second visit the notice must not be there at all.
  play.play("open MODULE_MAIN_SCENE\nscene 9\ngone btn_ok 0", "second");
}

TEST_F(CityTest, TheTopRowClosesUpInItsOrder) {
  // Status 0 brings up the button for the first recharge, so that the row is complete before it is
  // measured.
  play.play(
      "until button_discountShop\nuntil button_qirihuodon\npush FirstCharge opt: 1 "
      "first_info { status: 0 }\nuntil button_first_recharge",
      "all");
  const float third = placeOf("button_activity"), fourth = placeOf("button_first_recharge"),
              fifth = placeOf("button_discountShop");
  // Status 2 takes that button away. The one before it stays, and the two behind it each move up
  // one place.
  play.play("push FirstCharge opt: 1 first_info { status: 2 }\ngone button_first_recharge", "less");
  EXPECT_EQ(placeOf("button_activity"), third);
  EXPECT_EQ(placeOf("button_discountShop"), fourth);
  EXPECT_EQ(placeOf("button_qirihuodon"), fifth);
}

TEST_F(CityTest, TenRightKnocksInARowSwitchTheLogOn) {
  // Refers to the live setting, switched off first, so that the later checks see what the knocks
  // do to it.
  bool& logging = AppConfig::getInstance().log_enable = false;
  const auto knock = [this](std::string_view zones) {
    for (const char zone : zones) play.driver().tap(fmt::format("door_mask_{}", zone));
  };
  // The right knocks are 4132413241. Here the third knock, a 4 in place of a 3, ends the first
  // attempt. If it also began a new one, the ten knocks from there on would already be complete.
  // Instead counting starts at the next 4, the seventh knock, and reaches six.
  knock("414132413241");  // the wrong knock begins no new attempt
  EXPECT_FALSE(logging);
  // Adds the missing four, which makes ten.
  knock("3241");
  EXPECT_TRUE(logging);
  // The note appears and must be gone again within 3 seconds.
  play.play("until label_debug\ngone label_debug 3", "note");
}

}  // namespace
}  // namespace plorx::drive
