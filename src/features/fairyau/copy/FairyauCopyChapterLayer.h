#pragma once

#include "features/fairyau/copy/CopyRecords.h"
#include "ui/TableView.h"
#include "widgets/Screen.h"

namespace plorx {

// Fills the layout "1fairyauCopy/cishu": the challenges that are left today.
void showChallenges(const View& ui);
// Fills "1fairyauCopy/zhangjie", the head of a chapter's screens.
void showChapterHeader(const View& ui, const CopyChapter& chapter, const std::string& opname,
                       View::Call back);
// Fills "1fairyauCopy/guanka_0", but for its time.
void showStageBox(const View& box, const CopyStage& stage);

// The stages of one chapter, side by side.
class FairyauCopyChapterLayer : public Screen {
 public:
  FairyauCopyChapterLayer(const CopyChapter& chapter, Callback<> back);

  // False when none was open.
  bool removeCopyDetailLayer();

 private:
  struct ChapterTableItem : TableItem<CopyStage> {
    using TableItem::TableItem;
    void setData(const CopyStage& stage) override { showStageBox(ui, stage); }
  };

  void openStage(const CopyStage& stage);

  const CopyChapter m_chapter;
  Weak<Window> m_detail;
};

}  // namespace plorx
