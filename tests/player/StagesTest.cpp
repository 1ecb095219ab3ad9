/*
 * Checks how instance answers fill the stages and chapters, and how the tables give the stage that
 * follows. InstanceData keeps the units as sent, while LevelDataManager answers questions about
 * progress from them. The opt of an answer decides which parts of a chapter it may change.
 */
#include "msginstance.pb.h"
#include "net/MsgType.h"
#include "player/CleanItemData.h"
#include "player/InstanceData.h"
#include "player/LevelDataManager.h"
#include "records/LevelData.h"
#include "support/PlayerFixture.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// The flag is that of the star boxes; the sections are text and may be empty.
std::string chapter(int id, int flag, const std::string& sections) {
  return "chapter_list { chapter_id: " + std::to_string(id) +
         " award_info { award_flag: " + std::to_string(flag) + " } " + sections + " }";
}

class StagesTest : public PlayerTest {
 protected:
  // Runs before each test, since the stages asked for below come from these tables.
  StagesTest() { GameData::getInstance().readlevel(); }
};

TEST_F(StagesTest, AnswersUpdateStagesAndOpenChapters) {
  answer<MsgAnsInstance>(
      msgType_Instance,
      "opt: 1 section_data { had_data: 1 box_section { id: 9201 } } chapter_info {" +
          chapter(0, 0, "section_list { id: 1 status: 3 }") +
          chapter(1, 1,
                  "section_list { id: 101 status: 3 score: 2 } section_list { id: "
                  "102 status: 1 score: 0 } section_list { id: 103 }") +
          "}");
  LevelDataManager& levels = LevelDataManager::getInstance();
  // Section 103 has no status, so 102 is the furthest one open. The stars of the chapter are 2 + 0
  // + 0.
  EXPECT_EQ(levels.getMaxOpenedLevel(plot_normal), 102);
  EXPECT_EQ(levels.getStarCountByChapterId(plot_normal, 1), 2);
  EXPECT_TRUE(levels.getChapterLockState(1, plot_normal));
  EXPECT_FALSE(levels.getChapterLockState(0, plot_normal));
  EXPECT_FALSE(levels.getChapterLockState(1, 6));

  // A sweep changes sections and leaves the star boxes; a result brings them.
  const InstanceData& stages = InstanceData::getInstance();
  // Looks the unit up on each call, so it sees the state after the latest answer.
  const auto flag = [&] {
    return stages.getChapterUnit(1, plot_normal)->award_info(0).award_flag();
  };
  // This answer and the next both carry flag 2, so only the opt can explain why the flag first
  // stays 1 and then changes.
  answer<MsgAnsInstance>(
      msgType_Instance,
      "opt: 4 chapter_info {" + chapter(1, 2, "section_list { id: 101 story: 7 }") + "}");
  EXPECT_EQ(flag(), 1);
  EXPECT_EQ(CleanItemData::getInstance().result()->story(), 7);
  answer<MsgAnsInstance>(msgType_Instance, "opt: 3 chapter_info {" + chapter(1, 2, "") + "}");
  EXPECT_EQ(flag(), 2);
  EXPECT_NE(stages.getSectionUnit(plot_box, 9201), nullptr);
  EXPECT_EQ(stages.getSectionUnit(plot_money, 9201), nullptr);
}

TEST_F(StagesTest, TheNextStageMayBeginTheNextChapter) {
  // Chapters differ in length by kind: 115 ends chapter 1 for normal stages and 105 for elite
  // ones, and both lead to 201. A box stage has no successor, and its null pointer is written as
  // 0.
  const struct {
    int stage, kind, next;
  } cases[] = {
      {114, plot_normal, 115}, {115, plot_normal, 201}, {105, plot_elite, 201}, {101, plot_box, 0}};
  for (const auto& c : cases) {
    const LevelData* next = LevelDataManager::getInstance().getNextLevelData(c.stage, c.kind);
    EXPECT_EQ(next ? next->levelID : 0, c.next) << c.stage;
  }
}

}  // namespace
}  // namespace plorx
