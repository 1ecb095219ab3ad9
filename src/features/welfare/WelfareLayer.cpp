/*
 * Builds the welfare screen from one table of tabs and shows one page at a time. The order of
 * kTabs ties everything together: entry 0 is the cell named tab_1 and position 1, and so on. A
 * page is made when its tab is chosen and closed when another one is; the red points are read from
 * the data objects, so they work without any page.
 */
#include "features/welfare/WelfareLayer.h"

#include <algorithm>

#include "features/welfare/CDKeyConvertWidget.h"
#include "features/welfare/OnlineAwardWidget.h"
#include "features/welfare/OnlineData.h"
#include "features/welfare/PowerTaskWidget.h"
#include "features/welfare/SevenLoginAward.h"
#include "features/welfare/SevenLoginData.h"
#include "features/welfare/SignData.h"
#include "features/welfare/SignWidget.h"
#include "runtime/AppConfig.h"
#include "tables/SceneResources.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/shop/ShopFrame.h"

namespace plorx {
namespace {

// Gives every page class a maker of the same type, so that a plain function pointer can stand in
// the constant table.
template <class Page>
Ref<Window> pageOf(Callback<> tipsChanged) {
  return make<Page>(std::move(tipsChanged));
}

constexpr struct Tab {
  const char* title;
  Ref<Window> (*page)(Callback<> tipsChanged);  // a tab without one is hidden
  bool (*hasTip)();
} kTabs[] = {
    {"txt_qiandao", pageOf<SignWidget>, [] { return SignData::getInstance().getSignTips(); }},
    {"txt_welface_seven_day", pageOf<SevenLoginAward>,
     [] { return SevenLoginData::getInstance().getSevenTips(); }},
    {"txt_oneline_award", pageOf<OnlineAwardWidget>,
     [] { return OnlineData::getInstance().getOnlineTips(); }},
    {"txt_cdkey_convert", pageOf<PowerTaskWidget>,
     [] { return OnlineData::getInstance().getPeachTips(); }},
    {"txt_welface_level_gift", nullptr, [] { return OnlineData::getInstance().getLevelTips(); }},
    {"txt_welface_exchange", pageOf<CDKeyConvertWidget>, [] { return false; }},
};

// One edition has no seven-day login.
bool isOffered(const Tab& tab) {
  // The maker's address identifies the seven-day tab, so this holds wherever the tab stands in
  // kTabs.
  return tab.page != pageOf<SevenLoginAward> || AppConfig::getInstance().gd_discount_type != 1;
}

}  // namespace

WelfareLayer::WelfareLayer() : Screen("1welfare/welfare") {
  loadResourceForScene(ui_welfare);
  CommonBarLayer::addTo(*this, [this] { close(); });
  showLanterns(ui);

  std::vector<std::string> names;
  for (const Tab& tab : kTabs) {
    const View cell = ui["ListView_1"].addItem(ui["btn_cell"]);
    names.push_back("tab_" + std::to_string(names.size() + 1));
    cell["Text_Title"].setText(txt(tab.title));
    cell["tab"]->setName(names.back());
    // A hidden tab keeps its cell and name, so later numbers do not shift; the empty size takes
    // away its room in the list.
    if (!tab.page || !isOffered(tab)) cell.setVisible(false)->setContentSize({});
  }
  ui.bindTabs(names, 1, "点击切换各个面板", [this](int position) { return showTab(position); });
  refreshTips();
  ui.every("tips", 1, [this] { refreshTips(); });  // the city goes on asking below
  // m_position starts at 0, so this first call is not taken for a repeated choice.
  showTab(1);
}

bool WelfareLayer::hasTip() {
  return std::ranges::any_of(kTabs, [](const Tab& tab) { return isOffered(tab) && tab.hasTip(); });
}

void WelfareLayer::refreshTips() {
  // Counts before use, because the cell names start at tab_1. Hidden cells are counted too.
  int position = 0;
  for (const Tab& tab : kTabs) ui.at("tab_", ++position)["red_point"].setVisible(tab.hasTip());
}

bool WelfareLayer::showTab(int position) {
  // Stores the new position and compares the old one: choosing tab 3 while on 3 returns false and
  // leaves the page alone.
  if (std::exchange(m_position, position) == position) return false;
  if (m_page) m_page->close();
  // Position 3 takes kTabs[2]. The tab must have a page, since a null maker cannot be called; such
  // tabs are hidden for that reason.
  m_page = kTabs[position - 1].page({this, [this] { refreshTips(); }});
  ui["page"]->addChild(m_page);
  return true;
}

}  // namespace plorx
