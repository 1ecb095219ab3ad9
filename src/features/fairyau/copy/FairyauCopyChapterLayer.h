#pragma once

#include "features/fairyau/copy/CopyRecords.h"
#include "ui/TableView.h"
#include "widgets/Screen.h"

namespace plorx {

class FairyauCopyDetailLayer;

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
  // `ask` brings the chapters up to date, and then show() is called.
  FairyauCopyChapterLayer(const CopyChapter& chapter, Callback<> back, Callback<> ask);

  void show(const CopyChapter& chapter);
  int chapter() const { return m_chapter.id; }
  // False when none was open.
  bool removeCopyDetailLayer();

 private:
  struct ChapterTableItem : TableItem<CopyStage> {
    using TableItem::TableItem;
    void setData(const CopyStage& stage) override { showStageBox(ui, stage); }
  };

  void openStage(const CopyStage& stage);

  CopyChapter m_chapter;
  const Callback<> m_back, m_ask;
  const Ref<TableView<ChapterTableItem>> m_strip;
  Weak<FairyauCopyDetailLayer> m_detail;
};

}  // namespace plorx
