#pragma once

#include <array>
#include <map>
#include <set>

#include "engine/base/Ref.h"
#include "records/LevelData.h"
#include "tables/StageMaps.h"

class MsgChapterInfo;

namespace plorx {

// The player's way through the campaign. Kinds are plot_normal to plot_box; each has stages and
// chapters of its own.
class LevelDataManager : public Owner {
 public:
  static LevelDataManager& getInstance();

  // Null for a stage that the kind does not have.
  LevelData* getLevelDataByID(int stage_id, int kind);
  // The one after it, also in the next chapter. Null outside the normal and elite stages.
  LevelData* getNextLevelData(int stage_id, int kind);
  // 0 when none is open.
  int getMaxOpenedLevel(int kind) const;
  int getStarCountByChapterId(int kind, int chapter_id) const;
  bool getChapterLockState(int chapter_id, int kind) const;  // true: open

  // What an answer says of the stages. Chapters only ever open. The enemies, which are nearly all
  // of a veteran's first answer, are taken out of it instead of being copied.
  void saveSection(MsgChapterInfo& chapters, int kind);

  // The kind that the player is in.
  int getPlotType() const { return m_plotType; }
  void setPlotType(int kind) { m_plotType = kind; }

 private:
  static bool isKind(int kind) { return kind >= plot_normal && kind <= plot_box; }

  std::array<std::map<int, LevelData>, plot_box + 1> m_levels;
  std::array<std::set<int>, plot_box + 1> m_openChapters;
  int m_plotType = plot_normal;
};

}  // namespace plorx
