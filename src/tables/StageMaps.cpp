/*
 * Sorts the rows of the stage table by kind when it is read, so that later lookups need only a
 * kind and an id. kindOf() decides where a row belongs, readlevel() files it under its id and its
 * chapter, and the getters replace a kind outside their range with the story's.
 */
#include "tables/StageMaps.h"

#include "tables/columns/Stages.h"
#include "tables/QKCSVFile.h"

namespace plorx {

namespace {

// 0 for a row that is no stage.
int kindOf(const Row& row) {
  if (row.number(CHAPTER_is_open, 0) <= 0) return 0;
  // A missing flag reads as -1 and drops the row; read as 0 it would pass for a story or prize
  // stage. Flags 1 and 2 become plot_elite and plot_fairyau.
  const int flag = row.whole(CHAPTER_Elite_Flag, -1);
  if (flag == 1 || flag == 2) return flag + 1;
  if (flag != 0) return 0;
  switch (row.whole(CHAPTER_GuanQiaLeiXing)) {
    case 1:
    case 2:
      return plot_normal;
    case 3:
      return plot_money;
    case 4:
      return plot_box;
    default:
      return 0;
  }
}

}  // namespace

void StageMaps::readlevel(const QKCSVFile& stages) {
  for (int i = 0; i < stages.getRows(); ++i) {
    Row row = *stages.getRowData(i);
    const int kind = kindOf(row);
    if (kind == 0) continue;
    const int stage = row.whole(CHAPTER_LevelId);
    const int chapter = row.whole(CHAPTER_ChapterId);
    // A prize stage's type is its kind.
    if (kind >= plot_money) row = row.with(CHAPTER_GuanQiaLeiXing, std::to_string(kind));
    // A later row with the same kind and id replaces the earlier one. The row is moved away here,
    // so stage and chapter are read from it beforehand.
    m_level_config_map[kind].insert_or_assign(stage, std::move(row));
    m_chapter_config_map[kind][chapter].insert(stage);
  }
}

const StageMaps::ChapterMap& StageMaps::getChapterConfigMap(int kind) const {
  // The range is narrower than in getLevelConfigMap(): plot_money gets the story's chapters here,
  // but its own stages there.
  return m_chapter_config_map[kind >= plot_normal && kind <= plot_fairyau ? kind : plot_normal];
}

const StageMaps::StageMap* StageMaps::getLevelConfigMap(int kind) const {
  const StageMap& stages =
      m_level_config_map[kind >= plot_normal && kind <= plot_box ? kind : plot_normal];
  return stages.empty() ? nullptr : &stages;
}

std::optional<Row> StageMaps::getLevelConfigByID(int stage, int kind) const {
  const StageMap* stages = getLevelConfigMap(kind);
  if (!stages) return std::nullopt;
  const auto found = stages->find(stage);
  return found == stages->end() ? std::nullopt : std::optional(found->second);
}

}  // namespace plorx
