#pragma once

#include "features/fairyau/copy/ChapterTabs.h"
#include "ui/TableView.h"

namespace plorx {

class ApplyDetail;
class CaptureItem;

// The spoils of each chapter, for which the members queue.
class FairyauCaptureLayerEx : public ChapterTabs {
 public:
  explicit FairyauCaptureLayerEx(const std::vector<CopyChapter>& chapters);
  ~FairyauCaptureLayerEx() override;

 private:
  bool choose(const CopyChapter& chapter) override;
  void updateChapter(int chapter);
  void updateList();
  void askToApply(int item);
  void applyItem(int item);
  void openDetail(int item);

  Ref<TableView<CaptureItem>> m_list;
  Weak<ApplyDetail> m_detail;
  int m_chapter = 0;
  int m_ownItem = 0;  // for which the player queues here
};

}  // namespace plorx
