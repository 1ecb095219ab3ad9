/*
 * Checks the lookups that turn system tables into texts, names, module locks, guide events and
 * task entries. Tests that need particular rows put a sheet into `instead` before the first
 * lookup. The others name shipped rows, so a changed table can fail them as well as changed code.
 */
#include <gtest/gtest.h>

#include "ShippedTables.h"
#include "tables/columns/System.h"
#include "tables/GuideTables.h"
#include "tables/ModuleId.h"
#include "tables/ModuleTable.h"
#include "tables/SystemTexts.h"
#include "tables/TaskTexts.h"

namespace plorx {
namespace {

struct SystemTablesTest : testing::Test, ShippedTables {};

TEST_F(SystemTablesTest, Texts) {
  EXPECT_EQ(getErrorStr(tables, 26), "VIP等级不足");
  EXPECT_EQ(getErrorStr(tables, 99999), "txt_undefine_error");
  EXPECT_EQ(getServerStatus(tables, 0).word, "畅通");
  EXPECT_EQ(getServerStatus(tables, 4).word, "爆满");
  EXPECT_EQ(getServerStatus(tables, 9).word, "爆满");
  EXPECT_EQ(getRuleText(tables, rule_Trump), getRuleText(tables, rule_FairaFight));
}

TEST_F(SystemTablesTest, ARandomNameJoinsTwoRows) {
  instead["randname_randname_conf"] = "id,a,b,c\n1,赵,云,月\n2,钱,风,花\n";
  // The last two arguments pick the rows and wrap round at the row count: of two rows, 2 is row 0
  // for column a and 3 is row 1 for b. With false the second part comes from c.
  EXPECT_EQ(getRandomName(tables, true, 2, 3), "赵风");
  EXPECT_EQ(getRandomName(tables, false, 1, 0), "钱月");
}

TEST_F(SystemTablesTest, ModuleOpensByVersionAndLevel) {
  instead["item_ui_num"] =
      "uiid,uiname,openlv,unlockway,lockdesc,unlockdesc,lockimg,openitv\n"
      "1,甲,0,,,,,1\n2,乙,15,,15级解锁,,,1\n3,丙,0,,,,,\n4,丁,1,,,,,0\n,戊,1,,,,,1\n";
  // The level and openitv both decide: module 2 is closed at 14 and open at 15, while 3 with an
  // empty openitv and 4 with 0 stay closed even at 99. The row without an id must not answer for
  // 0.
  const struct {
    int id, level;
    bool open;
  } cases[] = {{1, 1, true},   {2, 14, false}, {2, 15, true}, {3, 99, false},
               {4, 99, false}, {5, 99, false}, {0, 99, false}};
  const QKCSVFile& modules = tables.getUINumCSVFile();
  for (const auto& c : cases) {
    EXPECT_EQ(isModuleOpen(modules, c.id, c.level), c.open) << c.id << " at " << c.level;
  }
  EXPECT_EQ(getModuleOpenLevel(modules, 2), 15);
  // An unknown module yields level 0 as well, so this number alone does not say that a module is
  // open.
  EXPECT_EQ(getModuleOpenLevel(modules, 5), 0);
  EXPECT_EQ(getModuleLockDescription(modules, 2), "15级解锁");
  EXPECT_EQ(getModuleName(modules, 0), std::nullopt);
}

TEST_F(SystemTablesTest, ALevelTellsWhatItOpens) {
  const std::vector<ModuleNews> news = getModuleNews(tables.getUINumCSVFile(), 8);
  ASSERT_EQ(news.size(), 2u);
  EXPECT_EQ(news[0].id, MODULE_QXZL_JY);
  EXPECT_EQ(news[1].name, "求仙之路·宝箱迷阵");
  EXPECT_EQ(news[1].description, "打开得越多，收获越多");
  EXPECT_TRUE(getModuleNews(tables.getUINumCSVFile(), 1).empty()) << "open from the beginning";
}

TEST_F(SystemTablesTest, TheOpeningBattleFiresOneEventOfASpan) {
  const GuideTables guides(tables);
  EXPECT_EQ(guides.getAllGuideEvent().size(), 3u);
  // This span and the next meet at 1499, and the event belongs to the later one alone. If both
  // held it, it would fire twice.
  EXPECT_EQ(guides.getCurrentGuideEvent(1, 0, 1499).size(), 0);
  EXPECT_EQ(guides.getCurrentGuideEvent(1, 1499, 1500).number(GuideEvent_DialogId), 101);
  EXPECT_EQ(guides.getCurrentGuideEvent(1, 6000, 7000).number(GuideEvent_CardId), 10022);
  EXPECT_EQ(guides.getCurrentGuideEvent(2, 20980, 21000).number(GuideEvent_SkillId), 90261);
  EXPECT_FALSE(guides.getCurrentGuideEvent(4, 0, 99999));
  EXPECT_EQ(guides.getAllCommbineSkillId(),
            (std::vector<std::string>{"30002", "30001", "30003", "30004"}));
}

TEST_F(SystemTablesTest, GuideSwitches) {
  const GuideTables guides(tables);
  EXPECT_TRUE(guides.getGuideConfigBool(1, guideItem_fulu));
  EXPECT_FALSE(guides.getGuideConfigBool(0, guideItem_fulu));
  EXPECT_EQ(guides.getGuideConfig(999, cardconfig_ready1), 0);
  EXPECT_EQ(guides.getMainSceneOffset(5), (Vec2{-500, 0}));
  EXPECT_EQ(guides.buildings().at(5), MODULE_TJYC_JWHP);
  EXPECT_FALSE(guides.buildings().contains(8));
  EXPECT_EQ(guides.functionButtons().at(8), 1);
}

TEST_F(SystemTablesTest, TaskEntries) {
  const QKCSVFile& words = tables.getPeiZhiTaskCSVFile();
  const TaskOwner owner{.vip = 5, .monthCardDays = 30};
  // Only the unfinished daily task leads somewhere. Active task 3 shows the owner's 30 days unless
  // the record brings its own, here show 4 together with factor 38. Task 4 tells the owner's VIP
  // level at status 2, but not at status 0.
  const struct {
    const QKCSVFile& list;
    TaskRecord task;
    std::string progress;
    int goTo;
  } cases[] = {
      {tables.getDailyTaskCSVFile(), {.id = 5, .progress = 2, .target = 3}, "2/3", 80000},
      {tables.getDailyTaskCSVFile(), {.id = 5, .status = 1, .progress = 3, .target = 3}, "3/3", 0},
      {tables.getDailyTaskCSVFile(), {.id = 5, .status = 7}, "", 0},
      {tables.getDailyTaskCSVFile(), {.id = 99}, "", 0},
      {tables.getActiveTaskCSVFile(), {.id = 3, .status = 1}, "剩余30天", 0},
      {tables.getActiveTaskCSVFile(),
       {.id = 3, .status = 1, .factor = 38, .show = 4},
       "剩余4天",
       0},
      {tables.getActiveTaskCSVFile(), {.id = 4}, "VIP可领取", 0},
      {tables.getActiveTaskCSVFile(), {.id = 4, .status = 2}, "当前VIP5", 0},
  };
  for (const auto& c : cases) {
    const TaskEntry entry = getTaskEntry(c.list, words, c.task, owner);
    EXPECT_EQ(entry.progress, c.progress) << c.task.id;
    EXPECT_EQ(entry.goTo, c.goTo) << c.task.id;
  }
  // The 3 and the 10 in the text come from show2 and show; the owner's VIP level 5 plays no part
  // in it.
  const TaskRecord tokens{.id = 4, .factor = 36, .show = 10, .show2 = 3};
  EXPECT_EQ(getTaskEntry(tables.getActiveTaskCSVFile(), words, tokens, owner).info,
            "VIP3可领取扫荡令10个");
}

}  // namespace
}  // namespace plorx
