#pragma once

#include <vector>

#include "features/fairyau/copy/CopyRecords.h"
#include "features/fairyau/Fairyau.h"
#include "widgets/Screen.h"

namespace plorx {

class FairyauCopyChapterLayer;

// The hub of the guild's dungeon: its ten chapters on the map, under a resource bar of its own.
class FairyauCopyLayerEx : public Screen {
 public:
  explicit FairyauCopyLayerEx(const DungeonHubExits& exits);

 private:
  void onEnter() override;
  void onExit() override;
  void bindPlace(int chapter);
  void load();
  void refresh();
  void showChapter(const CopyChapter& chapter) const;
  // Null before the first answer.
  const CopyChapter* chapterOf(int id) const;
  void enter(int chapter);
  void askToReset(int chapter);
  void openAllotLog();
  // One step back: from a stage, from a chapter, out of the dungeon.
  void returnCB();

  Callback<> m_back;
  std::vector<CopyChapter> m_chapters;
  Weak<FairyauCopyChapterLayer> m_chapterLayer;
};

}  // namespace plorx
