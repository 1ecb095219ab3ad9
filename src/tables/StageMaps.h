#pragma once

#include <array>
#include <map>
#include <optional>
#include <set>

#include "tables/Row.h"

namespace plorx {

class QKCSVFile;

enum StageKind {
  plot_normal = 1,
  plot_elite,
  plot_fairyau,  // the guild's dungeon
  plot_money,    // prize stages
  plot_box,
};

// The stages of each kind, by id and by chapter. Kinds share their ids, so a stage is always asked
// for with its kind.
class StageMaps {
 public:
  using StageMap = std::map<int, Row>;
  using ChapterMap = std::map<int, std::set<int>>;

  void readlevel(const QKCSVFile& stages);

  // The story's for anything but the first three kinds.
  const ChapterMap& getChapterConfigMap(int kind) const;
  // The story's for a kind that does not exist; null for one without stages.
  const StageMap* getLevelConfigMap(int kind) const;
  std::optional<Row> getLevelConfigByID(int stage, int kind) const;

 private:
  std::array<StageMap, plot_box + 1> m_level_config_map;
  std::array<ChapterMap, plot_box + 1> m_chapter_config_map;
};

}  // namespace plorx
