/*
 * Shows the spoils of a chapter with their queues and lets the player apply for one. Choosing a
 * tab, a successful application and the end of a countdown all lead to updateChapter(), which asks
 * the server; the answer runs updateList(), which rebuilds the rows and refreshes an open
 * ApplyDetail. So the screen changes no queue by itself, but waits for the next answer. m_chapter
 * tells which chapter the rows belong to, and m_ownItem whether the player already queues for
 * something.
 */
#include "features/fairyau/copy/FairyauCaptureLayerEx.h"

#include <algorithm>

#include "features/fairyau/FairyauAuctionData.h"
#include "features/fairyau/FairyauCopyData.h"
#include "features/fairyau/FairyauCustomDialogView.h"
#include "msgfairyau.pb.h"
#include "net/Poll.h"
#include "tables/ServerClock.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

// Shared by the rows and the detail window, so that an item already applied for looks the same in
// both and cannot be tapped again.
void showApplied(const View& button, bool applied) {
  button.setText(txt(applied ? "txt_ApplyDetail_ysq" : "txt_ApplyDetail_sq")).setEnabled(!applied);
}

struct Applicant {
  int rank;
  MsgDetailUnit member;
};

struct ApplyItem : TableItem<Applicant> {
  using TableItem::TableItem;

  void setData(const Applicant& row) override {
    const MsgDetailUnit& member = row.member;
    ui["Txt_Rank_Val"].setText(row.rank);
    ui["Text_Name"].setText(member.role_name());
    ui["Text_Job"].setText(guildPositionText(member.position()));
    ui["Text_Level"].setText(member.team_level());
    ui["Panel_Head"].put(
        RoleIcon::createRoleIcon(member.head(), member.vip(), member.team_level()));
  }
};

}  // namespace

class CaptureItem : public TableItem<SpoilsRow> {
 public:
  enum Control { Detail = 1, Apply };

  explicit CaptureItem(Ref<Node> root) : TableItem(std::move(root)) {
    // Both buttons report through the table's itemOtherTouchCallback_, and the control number
    // tells the screen which one it was.
    ui["Btn_Apply"].bindBTN("btnApply_", [this] { otherTouched(Apply); });
    ui["Btn_Detail"].bindBTN("btnDetail_", [this] { otherTouched(Detail); });
  }

  void setData(const SpoilsRow& row) override {
    setSubject(row.itemId);
    // One label serves two numbers: in a queue of 5 it shows the player's place, say 2, or else
    // the 5 who have applied. With nobody in the queue it is hidden.
    const bool queued = row.rank > 0, wanted = row.applyNum > 0;
    ui["Txt_Name"].setText(row.name);
    ui["Txt_Rank"].setVisible(wanted).setText(
        txt(queued ? "txt_CaptureItem_sqpm" : "txt_CaptureItem_sqrs"));
    ui["Txt_Rank_Val"].setVisible(wanted).setText(queued ? row.rank : row.applyNum);
    showApplied(ui["Btn_Apply"], queued);
    // The detail window closes itself when there is no queue, so its button is offered only where
    // there is one.
    ui["Btn_Detail"].setVisible(wanted);
    ui["Panel_Item"].put(ItemIcon::create(row.itemId)).setCount(row.itemCount);
  }
};

// One spoil with its queue, and the time until the first in it is served.
class ApplyDetail : public Window {
 public:
  // `due` runs when that time has come.
  ApplyDetail(int item, Callback<> apply, Callback<> due)
      : Window("1fairyau/fenPei"),
        m_item(item),
        m_due(std::move(due)),
        m_list(TableView<ApplyItem>::create(ui["ScrollView_1"], ui["Panel_Root"])) {
    bindClose("Button_Close", "ApplyDetailclosebtn");
    ui["Button_OK"].bindBTN("ApplyDetailokbtn", apply);
    ui["Panel_Item"].put(ItemIcon::create(item));
    startTimer();
  }

  // From the last answer; it closes when nobody queues any more.
  void refresh() {
    const FairyauAuctionData& spoils = FairyauAuctionData::getInstance();
    const MsgDetailData* queue = spoils.applications(m_item);
    if (!queue) return close();
    m_allotTime = queue->time();
    // The timer is started again only for a time that lies ahead. With nothing left, it would run
    // m_due a second later, whose answer leads back here, and the requests would go round without
    // end.
    if (showTime() > 0) startTimer();
    ui["Text_Count"].setText(spoils.stock(m_item));
    showApplied(ui["Button_OK"], spoils.ownItem() == m_item);
    std::vector<Applicant> rows;
    for (const MsgDetailUnit& member : queue->member_list()) {
      // The rank is the position in the server's list, counted from 1.
      rows.push_back({static_cast<int>(rows.size()) + 1, member});
    }
    m_list->showItems(std::move(rows));
  }

 private:
  // The seconds that are left.
  int64_t showTime() const {
    // A time that has passed counts as 0, so the label never shows a negative one.
    const int64_t left =
        std::max<int64_t>(m_allotTime - ServerClock::getInstance().getNowTime(), 0);
    // Drawing the label is part of reading the time, so each tick also updates it. 5000 seconds
    // give 1 and 23; the seconds are dropped, and the last minute shows 0 and 0 while the timer
    // still runs.
    ui["Text_Time"].setText(fill(txt("txt_ApplyDetail_zdfpsj"), left / 3600, left / 60 % 60));
    return left;
  }

  void startTimer() {
    const auto tick = [this] {
      if (showTime() > 0) return;
      // Stopped before m_due runs, so that one allotment asks once, and a timer that a refresh
      // starts under the same name is not stopped by mistake.
      ui.stop("allotment");
      m_due();
    };
    ui.every("allotment", 1, polling(tick));
  }

  const int m_item;
  const Callback<> m_due;
  const Ref<TableView<ApplyItem>> m_list;
  int64_t m_allotTime = 0;
};

FairyauCaptureLayerEx::FairyauCaptureLayerEx(const std::vector<CopyChapter>& chapters)
    : ChapterTabs(txt("txt_xm_copy_spoils"), chapters),
      m_list(TableView<CaptureItem>::create(
          ui["ScrollView_Content"], ui.addLayout("1fairyauCopy/zhanlipinxinxi")["Panel_Root"])) {
  m_list->itemOtherTouchCallback_ = [this](CaptureItem& row, int control) {
    const int item = row.entry().itemId;
    control == CaptureItem::Apply ? askToApply(item) : openDetail(item);
  };
  // m_chapter is still 0 here, so this first call also clears the list and hides the note for an
  // empty one.
  updateChapter(1);
}

// Defined here, where CaptureItem and ApplyDetail are complete types; the header only declares
// them.
FairyauCaptureLayerEx::~FairyauCaptureLayerEx() = default;

bool FairyauCaptureLayerEx::choose(const CopyChapter& chapter) {
  if (chapter.status == FairyauCopyData::NOT_OPEN) {
    tell("txt_capture_yjs");
    return false;
  }
  updateChapter(chapter.id);
  return true;
}

void FairyauCaptureLayerEx::updateChapter(int chapter) {
  // Until the answer is there, which may take a while, nothing can be applied for.
  if (std::exchange(m_chapter, chapter) != chapter) {
    m_list->showItems({});
    ui["Text_No_List"].setVisible(false);
  }
  FairyauAuctionData::getInstance().reqSpoils(chapter, toShow([this] { updateList(); }));
}

void FairyauCaptureLayerEx::updateList() {
  m_ownItem = FairyauAuctionData::getInstance().ownItem();
  m_list->showItems(spoilsRows(m_chapter));
  ui["Text_No_List"].setVisible(m_list->entries().empty());
  // The window reads the same answer as the list, so both are refreshed together.
  if (m_detail && !m_detail->closed()) m_detail->refresh();
}

void FairyauCaptureLayerEx::askToApply(int item) {
  // 0 means that he queues for nothing yet; otherwise he has to confirm first.
  if (m_ownItem == 0) return applyItem(item);
  FairyauCustomDialogView::ask(txt("txt_capture_sqts"), {this, [this, item] { applyItem(item); }});
}

void FairyauCaptureLayerEx::applyItem(int item) {
  // The chapter is read when this runs, not when it is made, so a tab changed in the meantime is
  // the one that gets refreshed.
  const auto ask = [this] { updateChapter(m_chapter); };
  const auto applied = [ask] {
    tell("txt_capture_sqcg");
    ask();
  };
  FairyauAuctionData::getInstance().apply(item, onAnswer(applied, outdated(ask)));
}

void FairyauCaptureLayerEx::openDetail(int item) {
  // At most one detail window is open at a time.
  if (m_detail) m_detail->close();
  const auto detail = make<ApplyDetail>(item, Callback<>{this, [this, item] { applyItem(item); }},
                                        Callback<>{this, [this] { updateChapter(m_chapter); }});
  m_detail = detail.get();
  addChild(detail);
  // It is filled from the last answer without a new request, and closes at once if that has no
  // queue for the item.
  detail->refresh();
}

}  // namespace plorx
