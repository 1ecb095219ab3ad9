/*
 * Keeps a record of each stage, by kind and id, and the set of open chapters of each kind. Records
 * are made on first request from the stage tables, and saveSection then fills them with what the
 * server says. The furthest stage and the star counts are worked out from the records made so far.
 */
#include "player/LevelDataManager.h"

#include <algorithm>
#include <iterator>

#include "engine/base/Guard.h"
#include "msginstance.pb.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

constexpr int kPrologue = 0;

// Every access to the arrays by kind goes through this check, so a kind out of range throws
// instead of reading past their end.
size_t index(int kind) {
  if (kind < plot_normal || kind > plot_box) {
    throw ScriptError("no stages of kind " + std::to_string(kind));
  }
  return static_cast<size_t>(kind);
}

}  // namespace

LevelDataManager& LevelDataManager::getInstance() {
  return ScriptMgr::current().get<LevelDataManager>();
}

LevelData* LevelDataManager::getLevelDataByID(int stage_id, int kind) {
  if (stage_id == 0) return nullptr;
  auto& levels = m_levels[index(kind)];
  if (const auto found = levels.find(stage_id); found != levels.end()) return &found->second;
  const auto row = GameData::getInstance().getLevelConfigByID(stage_id, kind);
  if (!row) return nullptr;
  // Records live in a map, so pointers to them stay valid when more stages are added.
  LevelData& level = levels.try_emplace(stage_id, *row).first->second;
  level.isElit = kind == plot_elite;
  return &level;
}

LevelData* LevelDataManager::getNextLevelData(int stage_id, int kind) {
  if (kind != plot_normal && kind != plot_elite) return nullptr;
  // Ids are chapter times 100 plus stage. Normal 314 leads to 315 and 315 to 401; elite 205 leads
  // to 301.
  const int stagesOfChapter = kind == plot_normal ? 15 : 5;
  const bool last = stage_id % 100 >= stagesOfChapter;
  return getLevelDataByID(last ? (stage_id / 100 + 1) * 100 + 1 : stage_id + 1, kind);
}

int LevelDataManager::getMaxOpenedLevel(int kind) const {
  int furthest = 0;
  for (const auto& [id, level] : m_levels[index(kind)]) {
    // The map runs by rising id, so the last open stage met is the highest.
    if (level.status > LevelData::STATUS_LOCKED) furthest = id;
  }
  return furthest;
}

int LevelDataManager::getStarCountByChapterId(int kind, int chapter_id) const {
  int stars = 0;
  for (const auto& [id, level] : m_levels[index(kind)]) {
    if (level.chapterID == chapter_id) stars = boundedSum(stars, level.score);
  }
  return stars;
}

bool LevelDataManager::getChapterLockState(int chapter_id, int kind) const {
  // The kind is tested first because index would throw; an unknown kind simply counts as not open.
  return isKind(kind) && m_openChapters[index(kind)].contains(chapter_id);
}

void LevelDataManager::saveSection(MsgChapterInfo& chapters, int kind) {
  for (MsgChapterUnit& chapter : *chapters.mutable_chapter_list()) {
    if (chapter.chapter_id() == kPrologue) continue;
    for (MsgSectionUnit& section : *chapter.mutable_section_list()) {
      LevelData* level = getLevelDataByID(section.id(), kind);
      if (!level) continue;
      // Taken out first, so that setSectionUnit gets the section without its enemies.
      auto waves = std::move(*section.mutable_monster_list());
      level->setSectionUnit(section);
      std::ranges::move(waves, std::back_inserter(level->monster_list_));
      // One stage that is not locked opens the whole chapter.
      if (section.status() != LevelData::STATUS_LOCKED) {
        m_openChapters[index(kind)].insert(chapter.chapter_id());
      }
    }
  }
}

}  // namespace plorx
