/*
 * Runs the map of the guild dungeon and the way in and out of its chapters. A load asks for the
 * state, and refresh turns the answer into m_chapters, from which the map, the pop-ups and an open
 * chapter screen take their data. Entering a chapter hides the map and lays the chapter screen
 * over it. The back button of the bar and the one of the chapter screen share one handler, which
 * undoes a single step at a time.
 */
#include "features/fairyau/copy/FairyauCopyLayerEx.h"

#include "features/fairyau/copy/FairyauCaptureLayerEx.h"
#include "features/fairyau/copy/FairyauCopyChapterLayer.h"
#include "features/fairyau/copy/FairyauCopyRankLayerEx.h"
#include "features/fairyau/copy/SpoilsPopups.h"
#include "features/fairyau/FairyauAuctionData.h"
#include "features/fairyau/FairyauCopyData.h"
#include "features/fairyau/FairyauCustomDialogView.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauNetData.h"
#include "features/fairyau/FairyauScene.h"
#include "features/fairyau/TenPlacesMap.h"
#include "net/Poll.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/dialogs/LogLayer.h"
#include "ui/Scenes.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/Outdated.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

// Local z orders on this screen. The bar lies above the chapter screen so that its back button
// stays in reach there, and the log lies above both.
enum Order { kChapterOrder = 100, kBarOrder = 200, kLogOrder = 300 };
constexpr const char* kSheet = "ui/fairyauCopy.plist";

}  // namespace

FairyauCopyLayerEx::FairyauCopyLayerEx(const DungeonHubExits& exits)
    : Screen("1fairyauCopy/fuben"), m_back(exits.back) {
  CommonBarLayer::addTo(*this, [this] { returnCB(); }, Bar::Guild).setLocalZ(kBarOrder);

  TenPlacesMap{ui}.showPlaces();
  // Buttons are bound before there is any data. They keep the chapter number and not a record,
  // because refresh replaces the whole list of records.
  for (int chapter = 1; chapter <= TenPlacesMap::kPlaces; ++chapter) bindPlace(chapter);

  ui["Image_JuQing"].bindBTN("juqing", exits.story);
  ui["Image_JingYing"].bindBTN("jingying", exits.elite);
  // This is the tab of the screen that is already open, so a press has nothing to do.
  ui["Image_XianMeng"].bindBTN("cccsdaf", [] {});
  ui.selectTab({"Image_XianMeng"}, 1);
  ui["Image_Help"].bindBTN("helpbtn", [] { popup<CommonRuleLayer>(rule_xianmengfuben); });
  ui["Image_FenPei"].bindBTN("fenpeilog", [this] { openAllotLog(); });
  ui["Image_ZhanLiPin"].bindBTN("zhanlipin", [this] {
    // The list is empty until the first answer has come, and a press before that does nothing.
    if (!m_chapters.empty()) popup<FairyauCaptureLayerEx>(m_chapters);
  });
  ui["Image_PaiHang"].bindBTN("shanghaipaihang", [this] {
    if (!m_chapters.empty()) popup<FairyauCopyRankLayerEx>(m_chapters);
  });
  askDaily([this] { load(); });
  // He is in no guild any more, and has just read so.
  on(kMembershipEvent, [story = exits.story] {
    // The lambda owns a copy of story, since exits is a reference that need not outlive the
    // constructor.
    dispatchEvent(kLeftGuildEvent);
    story();
  });
}

// The sheet is retained on entering and released on leaving, so the two calls have to stay a pair.
void FairyauCopyLayerEx::onEnter() { g_addAndRetainPlist(kSheet); }
void FairyauCopyLayerEx::onExit() { g_releasePlist(kSheet); }

// --- the map ---

void FairyauCopyLayerEx::bindPlace(int chapter) {
  const View place = TenPlacesMap{ui}.place(chapter);
  place.addLayout("1fairyauCopy/zhuangtai");
  place["Button_1"].bindBTN("btnCopy_", [=, this] { enter(chapter); });
  place["Button_2"].bindBTN("btnReward_", [=] { popup<FairyauCopyRewardLayer>(chapter); });
  place["send_btn"].bindBTN("btnReset_", [=, this] { askToReset(chapter); });
}

void FairyauCopyLayerEx::load() {
  FairyauCopyData::getInstance().getInfo(toShow([this] { refresh(); }));
}

void FairyauCopyLayerEx::refresh() {
  // The old records go away here, so a pointer from chapterOf must not be kept across a refresh.
  m_chapters = copyChapters();
  for (const CopyChapter& chapter : m_chapters) {
    // The data may list more chapters than the map has places for; those beyond are left out of
    // the map.
    if (chapter.id <= TenPlacesMap::kPlaces) showChapter(chapter);
  }
  showChallenges(ui);
  // An open chapter screen gets its new record too, so one load brings both the map and the
  // chapter up to date.
  if (!m_chapterLayer || m_chapterLayer->closed()) return;
  if (const CopyChapter* chapter = chapterOf(m_chapterLayer->chapter())) {
    m_chapterLayer->show(*chapter);
  }
}

void FairyauCopyLayerEx::showChapter(const CopyChapter& chapter) const {
  const View place = TenPlacesMap{ui}.place(chapter.id);
  // A cleared chapter shows its mark and the reset button together; a locked one shows neither,
  // whatever its status says.
  const bool ended = chapter.open && chapter.status == FairyauCopyData::FINISHED;
  place["Button_1"].setEnabled(chapter.open);
  place["Image_18_0"].setSkin(chapter.open ? "plate" : "plateoff");
  place["Panel_Locked"].setVisible(!chapter.open);
  place["kaiQi_lbl_0"].setText(chapter.openLvl);
  place["Panel_Open"].setVisible(chapter.open);
  place["Text_1_1_0_0"].setText(fill("%d%%", chapter.percent));
  place["LoadingBar_Percent"].setProgress(chapter.percent);
  place["Image_Cleared"].setVisible(ended);
  place["send_btn"].setVisible(ended);
}

const CopyChapter* FairyauCopyLayerEx::chapterOf(int id) const {
  // Ids count from 1 and positions from 0, so id 3 is found at position 2. This relies on the
  // records being sorted by id without gaps. With an empty list, an id from 1 up gives null.
  return id <= std::ssize(m_chapters) ? &m_chapters[static_cast<size_t>(id - 1)] : nullptr;
}

void FairyauCopyLayerEx::enter(int id) {
  const CopyChapter* chapter = chapterOf(id);
  if (!chapter || !chapter->open) return;
  if (m_chapterLayer) m_chapterLayer->close();
  const auto layer = make<FairyauCopyChapterLayer>(
      *chapter, Callback<>{this, [this] { returnCB(); }}, Callback<>{this, [this] { load(); }});
  // Only a weak pointer is kept: the child list owns the screen, and the local reference keeps it
  // alive until it is added.
  m_chapterLayer = layer.get();
  addChild(layer, kChapterOrder);
  ui.setVisible(false);
}

void FairyauCopyLayerEx::askToReset(int id) {
  // A successful reset already brings the new state, so it only needs a refresh, while the other
  // path loads everything again.
  const auto reset = [this, id] {
    FairyauCopyData::getInstance().resetChapter(
        id, onAnswer([this] { refresh(); }, outdated([this] { load(); })));
  };
  const int price = chapterOf(id)->resetCost;
  // A free reset has its own question, without a price or the guild's money.
  if (price == 0) return FairyauCustomDialogView::ask(txt("txt_xm_free_rest_copy"), {this, reset});
  FairyauCustomDialogView::ask(priceWords(txt("txt_xm_cost_rest_copy"), price, txt("txt_xm_xmzji"),
                                          FairyauData::getInstance().getFairyauMoney()),
                               {this, reset});
}

void FairyauCopyLayerEx::openAllotLog() {
  // Also after a refusal, with what is known, and behind the dialog that tells the reason.
  const auto open = [this] {
    const auto log = make<LogLayer>();
    log->setTitle("img_xm_fpjl_1.png");
    log->setLogData(FairyauAuctionData::getInstance().getAllotLog());
    addChild(log, kLogOrder);
  };
  FairyauAuctionData::getInstance().reqAllotLog({this, open});
}

void FairyauCopyLayerEx::returnCB() {
  // The steps are tried from the innermost outwards: an open stage closes first and ends the call,
  // then the chapter, and without a chapter the whole dungeon is left.
  if (!m_chapterLayer || m_chapterLayer->closed()) return m_back();
  if (m_chapterLayer->removeCopyDetailLayer()) return;
  m_chapterLayer->close();
  // The map was hidden when the chapter was entered. It comes back with the records at hand, and
  // the load then renews them.
  ui.setVisible(true);
  poll([this] { load(); });
}

}  // namespace plorx
