#pragma once

#include "features/fairyau/copy/ChapterTabs.h"
#include "widgets/lists/RankTable.h"

namespace plorx {

// The members by the damage that they have dealt in a chapter.
class FairyauCopyRankLayerEx : public ChapterTabs {
 public:
  explicit FairyauCopyRankLayerEx(const std::vector<CopyChapter>& chapters);

 private:
  bool choose(const CopyChapter& chapter) override;
  void updateChapter(int chapter);
  void updateList();

  Ref<TableView<RankTableItem>> m_list;
};

}  // namespace plorx
