/*
 * Checks how the rows of a stage sheet are sorted into maps by kind and by chapter. Each test
 * stage becomes a CSV row that fills just the columns that matter; the parsed text goes to
 * readlevel, and the maps are then asked by kind and id.
 */
#include "tables/StageMaps.h"

#include <gmock/gmock.h>

#include "tables/columns/Stages.h"
#include "tables/QKCSVFile.h"

namespace plorx {
namespace {

struct Stage {
  int id, flag, type, open;
};

std::string rowOf(const Stage& stage) {
  // Needs CHAPTER_is_open to be the highest column written here; a higher index would fall outside
  // the vector.
  std::vector<std::string> cells(CHAPTER_is_open + 1);
  cells[CHAPTER_LevelId] = std::to_string(stage.id);
  cells[CHAPTER_ChapterId] = std::to_string(stage.id / 100);
  cells[CHAPTER_Elite_Flag] = std::to_string(stage.flag);
  cells[CHAPTER_GuanQiaLeiXing] = std::to_string(stage.type);
  cells[CHAPTER_is_open] = std::to_string(stage.open);
  std::string row;
  for (const std::string& cell : cells) row += cell + ",";
  return row + "\n";
}

TEST(StageMaps, EachRowGoesToItsKind) {
  const Stage stages[] = {{102, 0, 1, 1}, {101, 0, 2, 1}, {101, 1, 1, 1},
                          {101, 2, 2, 1}, {103, 0, 3, 1}, {104, 0, 4, 1},
                          {105, 0, 1, 0}, {106, 0, 5, 1}, {107, 3, 1, 1}};
  // The header has empty names and needs only its width, the same number of commas as a row.
  std::string text(CHAPTER_is_open + 1, ',');
  text += "\n";
  for (const Stage& stage : stages) text += rowOf(stage);
  const QKCSVFile sheet(TableData::parse(text, "stages"));
  StageMaps maps;
  EXPECT_EQ(maps.getLevelConfigMap(plot_money), nullptr);
  maps.readlevel(sheet);

  // These are 102 and 101, with flag 0 and type 1 or 2. The closed 105, 106 with type 5 and 107
  // with flag 3 must not be counted.
  EXPECT_EQ(maps.getLevelConfigMap(plot_normal)->size(), 2);
  // In order of id, though 102 comes first in the sheet.
  EXPECT_THAT(maps.getChapterConfigMap(plot_normal).at(1), testing::ElementsAre(101, 102));
  for (int kind = plot_elite; kind <= plot_box; ++kind) {
    EXPECT_EQ(maps.getLevelConfigMap(kind)->size(), 1) << kind;
  }
  // The sheet's own row, but for prize stages a copy whose type is their kind.
  EXPECT_TRUE(maps.getLevelConfigByID(101, plot_fairyau)->sameRow(*sheet.getRowData(3)));
  EXPECT_EQ(maps.getLevelConfigByID(103, plot_money)->cell(CHAPTER_GuanQiaLeiXing), "4");
  EXPECT_EQ(maps.getLevelConfigByID(104, plot_box)->cell(CHAPTER_GuanQiaLeiXing), "5");
  EXPECT_EQ(sheet.getData(4, CHAPTER_GuanQiaLeiXing), "3");

  EXPECT_EQ(maps.getLevelConfigByID(102, plot_elite), std::nullopt);
  // A kind past plot_box falls back on the normal stages.
  EXPECT_EQ(maps.getLevelConfigMap(6), maps.getLevelConfigMap(plot_normal));
  EXPECT_EQ(&maps.getChapterConfigMap(plot_box), &maps.getChapterConfigMap(plot_normal));
}

}  // namespace
}  // namespace plorx
