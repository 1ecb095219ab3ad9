/*
 * Shows the stages of a chapter as a horizontal strip and opens the detail of a stage in its
 * place. The constructor writes the chapter into the shared game state and then calls show(),
 * which fills header, challenges and strip and has to be called again with each newer record.
 * While a detail is open the screen's own layout is hidden, so a detail must be closed through
 * removeCopyDetailLayer(), which brings the layout back. The free functions fill layouts that a
 * caller passes in.
 */
#include "features/fairyau/copy/FairyauCopyChapterLayer.h"

#include "features/fairyau/copy/FairyauCopyDetailLayer.h"
#include "features/fairyau/FairyauCopyData.h"
#include "msgfairyau.pb.h"
#include "player/LevelDataManager.h"
#include "runtime/Find.h"
#include "tables/GameData.h"
#include "ui/Tell.h"

namespace plorx {

void showChallenges(const View& ui) {
  const MsgAnsFairyauCopy& answer = FairyauCopyData::getInstance().getMsgFairyauCopy();
  ui["pieceNum_lbl"].setText(answer.num());
  // The number left and the total are separate labels: 2 of 5 appears as "2" followed by "/5".
  ui["text_guard_challenge_count"].setText(fill("/%d", answer.count()));
}

void showChapterHeader(const View& ui, const CopyChapter& chapter, const std::string& opname,
                       View::Call back) {
  ui["Image_Icon"].setPicture(chapter.icon);
  ui["Text_Name"].setText(chapter.name);
  ui["Text_Percent"].setText(fill("%d%%", chapter.percent));
  ui["LoadingBar_Chapter"].setProgress(chapter.percent);
  ui["Image_Back"].bindBTN(opname, std::move(back));
  ui["Image_Help"].bindTouch(opname, [] {});
}

void showStageBox(const View& box, const CopyStage& stage) {
  constexpr const char* kTitles[] = {"txt_ChapterTableItem_leve1_1", "txt_ChapterTableItem_leve1_2",
                                     "txt_ChapterTableItem_leve1_3", "txt_ChapterTableItem_leve1_4",
                                     "txt_ChapterTableItem_leve1_5", "txt_ChapterTableItem_leve1_6",
                                     "txt_ChapterTableItem_leve1_7"};
  const bool locked = stage.status == FairyauCopyData::NOT_OPEN;
  // There are titles for seven stages, and the index counts from 1: stage 3 takes kTitles[2]. An
  // index of 0 or 8 gets an empty title instead of reading outside the array.
  const bool titled = stage.index >= 1 && stage.index <= std::ssize(kTitles);
  box["levelicon"].setPicture(stage.picture).setGrey(locked);
  box["image_lock"].setVisible(locked);
  box["Panel_Open"].setVisible(!locked);
  // The marks for running and cleared exclude each other, since each stands for one status.
  box["Image_Running"].setVisible(stage.status == FairyauCopyData::OPEN);
  box["Image_Cleared"].setVisible(stage.status == FairyauCopyData::FINISHED);
  box["txt_levelindex"].setText(titled ? txt(kTitles[stage.index - 1]) : "");
  box["txt_levelname"].setText(stage.name);
  box["txt_percent"].setText(fill("%d%%", stage.percent));
  box["Image_15"].setProgress(stage.percent);
}

FairyauCopyChapterLayer::FairyauCopyChapterLayer(const CopyChapter& chapter, Callback<> back,
                                                 Callback<> ask)
    : Screen("1fairyauCopy/xuanguan_4"),
      m_back(std::move(back)),
      m_ask(std::move(ask)),
      m_strip(TableView<ChapterTableItem>::create(ui["ScrollView_1"], ui["panel"],
                                                  ScrollView::Direction::Horizontal)) {
  LevelDataManager::getInstance().setPlotType(plot_fairyau);
  // The current level becomes the first stage of the chapter: chapter 3 gives 301.
  GameData::getInstance().curlevelId = chapter.id * 100 + 1;
  FairyauCopyData::getInstance().current_chapter = chapter.id;
  m_strip->setAlignInverval({15, 0});
  m_strip->clickItemCallback_ = [this](ChapterTableItem& box) { openStage(box.entry()); };
  show(chapter);
}

void FairyauCopyChapterLayer::show(const CopyChapter& chapter) {
  // Kept for openStage(), which hands it to the detail, so a detail opened after an update gets
  // the newer record.
  m_chapter = chapter;
  showChapterHeader(ui, chapter, "chapter help", m_back);
  showChallenges(ui);
  m_strip->showItems(copyStages(chapter.id));
  // The strip is already filled at this point, so an open detail is checked against the new
  // stages.
  if (!m_detail || m_detail->closed()) return;
  const CopyStage* stage = findIn(m_strip->entries(), &CopyStage::id, m_detail->stage());
  // The detail stays while its stage is still open, for example when only the progress has
  // changed. Once the stage is finished, the detail goes and the strip comes back. A stage that is
  // not in the list leaves it alone.
  if (stage && stage->status != FairyauCopyData::OPEN) removeCopyDetailLayer();
}

void FairyauCopyChapterLayer::openStage(const CopyStage& stage) {
  // A locked stage ignores the tap without a message, while a finished one tells the player why it
  // does not open.
  if (stage.status == FairyauCopyData::NOT_OPEN) return;
  if (stage.status == FairyauCopyData::FINISHED) {
    return tell("txt_capture_ywc");
  }
  // An earlier detail is closed first, because m_detail can follow only one.
  removeCopyDetailLayer();
  const auto detail = make<FairyauCopyDetailLayer>(
      m_chapter, stage, Callback<>{this, [this] { removeCopyDetailLayer(); }}, m_ask);
  m_detail = detail.get();
  addChild(detail);
  // Hidden only after the call above, which may have made it visible again. The detail is a child
  // of the screen and not of `ui`, so it stays in sight.
  ui.setVisible(false);
}

bool FairyauCopyChapterLayer::removeCopyDetailLayer() {
  // Without an open detail the layout is left as it is, so a second call does no harm.
  if (!m_detail || m_detail->closed()) return false;
  m_detail->close();
  ui.setVisible(true);
  return true;
}

}  // namespace plorx
