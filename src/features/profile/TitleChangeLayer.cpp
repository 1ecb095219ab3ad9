/*
 * Lists the titles of one tab, sorted by status, and passes a tap on a row to TitleChangeData. The
 * constructor sets up tabs and list and then asks for the titles; the reply selects the first tab,
 * fills the list and starts a wait for the title that runs out next. When the wait ends the titles
 * are loaded again, which also leads back to the first tab.
 */
#include "features/profile/TitleChangeLayer.h"

#include <algorithm>

#include "features/profile/TitleChangeData.h"
#include "msgtitle.pb.h"
#include "net/Poll.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"
#include "ui/TableView.h"

namespace plorx {
namespace {

constexpr int kPermanent = -1, kAttributes = 5;
const std::vector<std::string> kTabs = {"leiGuShan_btn", "duoBaoDaHui_btn", "qiTa_btn"};

Row rowOf(int title) {
  return GameData::getInstance().getTitleconfCSVFile().getRowDataByKey(title);
}

// Splits the seconds by remainders and drops what is below a minute: 93784 gives 1 day, 2 hours
// and 3 minutes. The figure is the one from the last answer and is not counted down here.
std::string timeText(const MsgTitleInfo* owned) {
  if (!owned) return "";
  const int left = owned->remain_second();
  if (left == kPermanent) return txt("txt_title_for_good");
  return fill(txt("txt_title_left_fmt"), left / 86400, txt("txt_shijian_day"), left % 86400 / 3600,
              txt("txt_shijian_hour"), left % 3600 / 60, txt("txt_shijian_min"));
}

}  // namespace

struct TitleChangeLayer::TitleRow : TableItem<int> {
  explicit TitleRow(Ref<Node> root) : TableItem(std::move(root)) {
    ui["zhuanTai_btn"].bindBTN("按钮", [this] { touched(); });
  }

  void setData(const int& title) override {
    using enum TitleChangeData::Status;
    const TitleChangeData& titles = TitleChangeData::getInstance();
    const Row row = rowOf(title);
    ui["img_tuBiao"].setPicture(fill("img_ch_chenghao_%d.png", title));
    ui["lbl_shiJian"].setText(timeText(titles.getTitle(title)));
    ui["lbl_shuoMiang1"].setText(row.text(TITLE_explain));
    ui["lbl_shuoMiang2"].setText(row.text(TITLE_function));
    for (int i = 0; i < kAttributes; ++i) {
      // The value columns lie two apart while the labels count from 1: i = 2 reads
      // TITLE_attr_value1 + 4 into the third label.
      ui.at("lbl_shuZhi_", i + 1).setText(fill("+%d", row.whole(TITLE_attr_value1 + 2 * i)));
    }
    const auto status = titles.getStatus(title);
    ui["image_worn"].setVisible(status == WORN);
    // The worn title keeps its button enabled, because a tap on it takes the title off.
    ui["zhuanTai_btn"].setSkin(status == WORN ? "plain" : "button").setEnabled(status != NOT_OWNED);
    ui["lbl_weiHuoDe"].setVisible(status == NOT_OWNED);
    ui["chuanDai_lbl"].setVisible(status == OWNED);
    ui["lbl_xieXia"].setVisible(status == WORN);
  }
};

TitleChangeLayer::TitleChangeLayer()
    : Screen("1title/title"),
      m_list(TableView<TitleRow>::create(ui["ScrollView_gunDonCheng"], ui["Panel_xinXi"])) {
  bindClose("close_btn", "关闭");
  ui.bindTabs(kTabs, m_tab, " tab", [this](int tab) {
    m_tab = tab;
    showTitles();
    return true;
  });
  m_list->touchItemCallback_ = [this](TitleRow& row, int) {
    TitleChangeData::getInstance().change(row.entry(), {this, [this] { showTitles(); }});
  };
  load();
}

TitleChangeLayer::~TitleChangeLayer() = default;

// After a refusal the titles are those that were last kept.
void TitleChangeLayer::load() {
  TitleChangeData::getInstance().load({this, [this] {
                                         m_tab = 1;
                                         ui.selectTab(kTabs, m_tab);
                                         showTitles();
                                         awaitExpiry();
                                       }});
}

// The worn one, those that he owns, the others.
void TitleChangeLayer::showTitles() {
  std::vector<int> titles;
  // The first missing row ends the loop, so a gap in the table's keys would hide every title after
  // it.
  for (int title = 1; const Row row = rowOf(title); ++title) {
    if (row.whole(TITLE_type1) == m_tab) titles.push_back(title);
  }
  // Sorts by the numbers of Status, highest first: WORN is 3, OWNED 2, NOT_OWNED 1. Being stable,
  // it keeps the table's order among equals.
  std::ranges::stable_sort(titles, std::greater(), [](int title) {
    return TitleChangeData::getInstance().getStatus(title);
  });
  m_list->showItems(std::move(titles));
  m_list->jumpToTop();
}

void TitleChangeLayer::awaitExpiry() {
  int soonest = 0;
  for (const MsgTitleInfo& title : TitleChangeData::getInstance().getMsgAns().title_list()) {
    const int left = title.remain_second();
    // Zero means that none was found yet. Permanent titles (-1) and those already run out are
    // passed over: -1, 50 and 20 give 20.
    if (left > 0 && (soonest == 0 || left < soonest)) soonest = left;
  }
  // A second more, so that it has run out for the server, too.
  if (soonest == 0) return ui.stop("expiry");
  // A fixed end on the server's clock, so a late tick does not lengthen the wait.
  const int64_t end = ServerClock::getInstance().getNowTime() + soonest + 1;
  ui.every("expiry", 1, polling([this, end] {
             if (ServerClock::getInstance().getNowTime() < end) return;
             // Stopped before loading, or each further tick would send another request until the
             // answer is there.
             ui.stop("expiry");
             load();
           }));
}

}  // namespace plorx
