/*
 * Shows the activities as tabs and swaps in the page of the chosen one. The constructor asks for
 * the running activities first; the reply builds the tabs and then asks for the red points.
 * buildTabs sorts the buttons into the list or the area for ended ones and ends in select, which
 * opens the page. The order of kActivityTabs ties it together: the entry at index i belongs to
 * m_tabs[i] and has position i + 1. A new day asks again and rebuilds if the running activities
 * have changed.
 */
#include "features/activity/ActivitySelectLayer.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "features/activity/ActivityData.h"
#include "features/activity/ActivityViews.h"
#include "features/activity/tabs/Pages.h"
#include "msgactred.pb.h"
#include "widgets/bar/CommonBarLayer.h"

namespace plorx {
namespace {

// clang-format off
constexpr struct Tab {
  // Not the same as the position: the discount shop, type 20, has no tab, so type 21 stands at
  // position 20.
  int type;
  const char* text;
  const char *title, *emblem;
  // Builds the page. The type is passed in because several tabs share one builder.
  Ref<Window> (*page)(int type);
  // Its badge wins over the other two, whether the activity is running or not.
  bool hot = false;
} kActivityTabs[] = {
  {ACTIVITY_TYPE_TOTAL_COST, "txt_activity_desc_49", "hd_ljxh", "jade", tierListPage},
  {ACTIVITY_TYPE_GROW_FUND, "txt_activity_desc_43", "hd_czjj", "tree", fundPage, true},
  {ACTIVITY_TYPE_PEOPLE_WELFACE, "txt_activity_desc_44", "hd_qmfl", "packets", tierListPage, true},
  {ACTIVITY_TYPE_RECHARGE, "txt_activity_desc_47", "hd_czfl", "ingots", tierListPage},
  {ACTIVITY_TYPE_DAILY_RECHARGE, "txt_activity_desc_48", "hd_mrcz", "sun", tierListPage},
  {ACTIVITY_TYPE_MONTH_CARD_WELFACE, "txt_activity_desc_51", "hd_ykfl", "moon", monthCardPage},
  {ACTIVITY_TYPE_PEOPLE_RECHARGE, "txt_activity_desc_53", "hd_qmcz", "packets", tierListPage},
  {ACTIVITY_TYPE_GIFT_RECHARGE, "txt_activity_desc_55", "hd_czhl", "gift", tierListPage},
  {ACTIVITY_TYPE_WEEK_PART, "txt_activity_desc_50", "hd_qrkh", "lanterns", carnivalPage},
  {ACTIVITY_TYPE_MAGIC_BOX, "txt_activity_desc_54", "hd_jbp", "ingots", bowlPage},
  {ACTIVITY_TYPE_FRIEND_LINE, "txt_activity_desc_52", "hd_fxyl", "gift", sharePage, true},
  {ACTIVITY_TYPE_ARCHARGE_RANK, "txt_activity_charge_rank", "img_hd_czphb", "cup", tierListPage},
  {ACTIVITY_TYPE_CUSTOM_RANK, "txt_activity_cost_rank", "img_hd_xfphb", "cup", tierListPage},
  {ACTIVITY_TYPE_DOUBLE_DROP, "txt_activity_double_drop", "img_hd_sbdl", "lanterns", boostPage},
  {ACTIVITY_TYPE_DOUBLE_EXP, "txt_activity_double_exp", "img_hd_sbjy", "sun", boostPage},
  {ACTIVITY_TYPE_SWAP_DROP_RATIO, "txt_activity_sweep_drop", "img_hd_sddl", "jade", boostPage},
  {ACTIVITY_TYPE_NEW_SERVER_FIRST_RECHARGE, "txt_activity_daily_first_charge", "img_hd_kfmrsc", "sun", dayPagesPage},
  {ACTIVITY_TYPE_FAST_LEVEL_UP, "txt_activity_level_race", "img_hd_cjhd", "summit", tierListPage},
  {ACTIVITY_TYPE_COLLECT_HERO, "txt_activity_collect_cards", "img_hd_kpsj", "cards", collectionPage},
  {ACTIVITY_TYPE_NEW_SERVER_FIGHT_RANK, "txt_activity_daily_power", "img_hd_kfzlb", "cup", powerPage},
  {ACTIVITY_TYPE_CONTAINU_RECHARGE, "txt_activity_charge_row", "img_hd_lxcz", "ingots", dayPagesPage},
  {ACTIVITY_TYPE_CONTAINU_CUSTOM, "txt_activity_cost_row", "img_hd_lxxh", "jade", dayPagesPage},
};
// clang-format on

bool isRunning(const Tab& tab) { return ActivityData::getInstance().isValid(tab.type); }

// A copy, so that a later list can be compared with it. The comparison minds the order as well.
std::vector<int> running() {
  const auto& types = ActivityData::getInstance().getActRedMsg().valid_list();
  return {types.begin(), types.end()};
}

const char* badgeOf(const Tab& tab) {
  return tab.hot ? "hd_remen.png" : isRunning(tab) ? "hd_xianshi.png" : "hd_weikaiqi.png";
}

// The one that is asked for if it is running, else the first that is.
int startPosition(int asked) {
  // With 22 tabs, 0 or 23 becomes 1.
  if (asked < 1 || asked > std::ssize(kActivityTabs)) asked = 1;
  const Tab* first = std::ranges::find_if(kActivityTabs, isRunning);
  // If nothing is running, the tab asked for is opened all the same. This also keeps the end of
  // the table from being turned into a position.
  if (isRunning(kActivityTabs[asked - 1]) || first == std::end(kActivityTabs)) return asked;
  return static_cast<int>(first - kActivityTabs) + 1;
}

}  // namespace

ActivitySelectLayer::ActivitySelectLayer(int selectIndex) : Screen("1activity/activity") {
  CommonBarLayer::addTo(*this, [this] { close(); });
  // After a refusal the list that is held serves.
  const auto told = [this, selectIndex] {
    buildTabs(selectIndex);
    askRedPoints();
  };
  ActivityData::getInstance().sendRedPointReq(ActivityData::VALID_LIST, {this, told});
}

void ActivitySelectLayer::buildTabs(int selectIndex) {
  ActivityData& data = ActivityData::getInstance();
  // Must come before select, which draws the red points from what is still unseen.
  data.forgetEnded();
  m_running = running();
  m_tabs.clear();
  for (const char* place : {"lv_list", "node_ended"}) ui[place].clear();
  for (const Tab& tab : kActivityTabs) {
    // The first tab has a sample of its own. m_tabs was cleared above, so this holds on a rebuild
    // too.
    const View sample = ui[m_tabs.empty() ? "button_ceil_special" : "button_ceil"];
    const View button = ui[isRunning(tab) ? "lv_list" : "node_ended"].addItem(sample);
    m_tabs.push_back(button);
    button->setName(fill("tab_%d", m_tabs.size()));
    setChoiceText(button, txt(tab.text));
    button["image_status"].setPicture(badgeOf(tab));
  }
  // A rebuild makes new buttons, so they are bound anew each time.
  bindChoice(m_tabs, "活动列表翻页", {this, [this](int position) { select(position); }});
  const int position = startPosition(selectIndex);
  select(position);
  // Tabs that are not running stand outside the list, so there is nothing to scroll to.
  if (isRunning(kActivityTabs[position - 1])) scrollTo(m_tabs[position - 1]);
}

void ActivitySelectLayer::askRedPoints() {
  ActivityData& data = ActivityData::getInstance();
  // This handler stays for all later answers. It is registered here and not in buildTabs, as each
  // rebuild would add another.
  data.sendRedPointReq(ActivityData::RED_LIST, {this, [this] { showRedPoints(); }}, true);
  const auto told = [this] {
    // Rebuilding closes the open page and makes a new one, so it is left out while the same
    // activities run.
    if (running() != m_running) buildTabs(m_position);
  };
  onNewDay([this, told, &data] {
    // Needs no reply: the standing handler above redraws the points.
    data.sendRedPointReq(ActivityData::RED_LIST);
    data.sendRedPointReq(ActivityData::VALID_LIST, {this, told});
  });
}

// One that is not wholly in view comes to the middle.
void ActivitySelectLayer::scrollTo(const View& tab) const {
  auto& list = ui["lv_list"].as<ScrollView>();
  const Rect box = tab->getBoundingBox();
  // The offset turns the tab's place in the content into its place in the view; below 0 its lower
  // edge is cut off.
  if (box.y + list.offset().y >= 0) return;
  // In a list 400 high, a tab centred at 550 gives 200 - 550 = -350. One centred at 150 would give
  // 50, which is capped at 0 so that no gap opens below the last item.
  list.setOffset({0, std::min(0.f, list.contentSize().height / 2 - box.center().y)});
}

void ActivitySelectLayer::select(int position) {
  m_position = position;
  const Tab& tab = kActivityTabs[position - 1];
  ActivityData& data = ActivityData::getInstance();
  // The look is recorded before the points are redrawn. The point then goes out unless a reward is
  // waiting.
  if (data.getLocalRedPointFlag(tab.type)) {
    data.setSeen(tab.type);
    showRedPoints();
  }
  showChoice(m_tabs, position);
  // There is no page yet on the first call.
  if (m_page) m_page->close();
  // The banner is numbered by position, so moving an entry in the table changes its picture.
  ui["image_banner"].setPicture(fill("act_banner_%d.png", position));
  ui["image_emblem"].setPicture(fill("act_emblem_%s.png", tab.emblem));
  ui["image_title"].setPicture(fill("%s.png", tab.title));
  m_page = tab.page(tab.type);
  ui["node_centent"]->addChild(m_page);
}

void ActivitySelectLayer::showRedPoints() const {
  for (size_t i = 0; i < m_tabs.size(); ++i) {
    m_tabs[i]["image_red_point"].setVisible(
        ActivityData::getInstance().isTabRed(kActivityTabs[i].type));
  }
}

}  // namespace plorx
