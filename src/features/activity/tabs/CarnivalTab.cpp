// The seven-day carnival: each day opens a list of tasks and one offer at half price.
#include <algorithm>

#include "features/activity/CarnivalTasks.h"
#include "features/activity/tabs/ActivityTab.h"
#include "features/activity/tabs/Pages.h"
#include "player/ItemTypes.h"
#include "tables/columns/Activities.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/TableView.h"
#include "ui/Tell.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

// The row, the dialog and the check before buying all take the price from here, so what he is told
// is what he is checked for.
int salePriceOf(const RewardTier& offer) { return offer.row.whole(WEEK_PART_CONF_param4); }

// One task or offer in the list. A tap is only passed on through touched(); the page decides
// whether it claims or asks to buy.
struct TaskRow : TableItem<RewardTier> {
  using TableItem::TableItem;

  void setData(const RewardTier& task) override {
    setSubject(task.id);
    const bool offer = isHalfPrice(task.row), due = task.status == REWARD_CLAIMABLE;
    ui["label_desName"].setText(carnivalText(task.row));
    ui["label_progress"]
        .setText(carnivalProgress(task.row, task.count))
        .setVisible(task.status == REWARD_WAITING);
    if (ui["node_type_1"].setVisible(offer); offer) showPrices(task);
    showRowRewards(ui, countedAwards(task.rewards));

    const View button = ui["button_get"];
    showClaimState(button, ui["image_haved"], task.status);
    // Comes after showClaimState, so that for an offer this has the last word on the effect.
    if (offer) button.showEffect("lq_btn", false);
    // An offer that can be bought says so; a task, or an offer not yet due, has the common
    // caption. The operation name holds the task's id, so the button is bound anew whenever the
    // row is given a task.
    button.setText(txt(offer && due ? "txt_buy" : "txt_task"))
        .bindBTN(fill("领取%d", task.id), [this] { touched(); });
  }

  void showPrices(const RewardTier& offer) const {
    ui["label_price"].setText(
        fill("%s   %d", txt("txt_activity_desc_30"), offer.row.whole(WEEK_PART_CONF_param2)));
    showPrice(ui["label_sale_price"], ITEM_TYPE_GOLD_VALUE, salePriceOf(offer),
              fill("%s   %d", txt("txt_activity_desc_31"), salePriceOf(offer)));
  }
};

// Holds the last event and the day on show. Choosing a day sends nothing: showDay picks that day's
// tasks out of m_event.
class CarnivalTab : public ActivityTab {
 public:
  explicit CarnivalTab(int type)
      : ActivityTab("1activity/qirikuanghuan", type, IfRefused::ShowNothing) {
    for (const View& day : m_days) {
      m_buttons.push_back(day["button_day"]);
      // The button is added before the sizes are compared, so the last day alone gets the second
      // text: of seven, the first six get the one and the seventh the other.
      day["lable_day_desc"].setText(
          txt(m_buttons.size() < m_days.size() ? "txt_activity_desc_28" : "txt_activity_desc_29"));
    }
    bindChoice(m_buttons, "活动列表翻页", {this, [this](int day) { choose(day); }});
    m_list->touchItemCallback_ = [this](TaskRow& row, int) {
      // An offer costs something, so it goes through a dialog first. A task is claimed at once.
      if (isHalfPrice(row.entry().row)) return askToBuy(row.entry());
      claim(ActivityData::CLAIM, row.entry());
    };
  }

 private:
  // Runs after the page's question is answered and turns to today. A claim goes straight to
  // showClaimed and so leaves the chosen day open.
  void showTiers(const RewardEvent& event) override {
    ui["label_day"].setText(event.day);
    ui["node_today"].setVisible(true);
    // The event may go on longer than there are day buttons: on day 9 with seven buttons, the
    // seventh is shown.
    m_shownDay = std::min<int>(event.day, std::ssize(m_days));
    showClaimed(event);
  }

  void showClaimed(const RewardEvent& event) override {
    m_event = event;
    int number = 0;
    for (const View& day : m_days) {
      // Days count from 1: on day 3 the first three are open and the fourth is locked.
      const bool locked = ++number > event.day;
      day["button_day"].setSkin(locked ? "daylocked" : "day");
      day["image_lock"].setVisible(locked);
      // Once the event is closed the red marks are left as they were.
      if (!event.isOpen) continue;
      day["image_red"].setVisible(ActivityData::getInstance().isCarnivalDayRed(number));
    }
    showDay();
  }

  void choose(int day) {
    if (day > m_event.day) return tell("txt_activity_desc_4");
    m_shownDay = day;
    showDay();
    // A newly chosen day starts at its top. After a claim showDay runs without this jump.
    m_list->jumpToTop();
  }

  void showDay() {
    showChoice(m_buttons, m_shownDay);
    int number = 0;
    for (const View& day : m_days) day["image_light"].setVisible(++number == m_shownDay);
    // Works on a copy, as m_event must keep the tasks of the other days for the next choice.
    std::vector<RewardTier> tasks = m_event.tiers;
    std::erase_if(tasks, [this](const RewardTier& task) {
      return task.row.whole(WEEK_PART_CONF_open_day) != m_shownDay;
    });
    sortForClaim(tasks);
    m_list->showItems(std::move(tasks));
  }

  void askToBuy(const RewardTier& offer) {
    std::string words = txt("txt_activity_desc_56");
    // Names the first counted reward. Without one, the question stands without goods.
    if (const Awards goods = countedAwards(offer.rewards); !goods.empty()) {
      const Row item = itemRow(goods[0].item_id);
      words += fill(txt("txt_geshu"), goods[0].item_count, item.text(DAOJU_MingZi));
    }
    // Keeps its own copy of the offer, since the list may be filled anew while the dialog is open.
    // The gold is checked when he agrees, so what he spent in the meantime counts.
    const auto buy = [this, offer] {
      if (refuseShortOfJade(salePriceOf(offer))) return;
      claim(ActivityData::BUY_HALF_PRICE, offer);
    };
    CommonDialogRichText::addCommonDialogRich({{plainWords(txt("txt_activity_desc_41")),
                                                jadeWords(salePriceOf(offer)), plainWords(words)}},
                                              {this, buy});
  }

  const std::vector<View> m_days = ui.all("node_day_");
  std::vector<View> m_buttons;
  const Ref<TableView<TaskRow>> m_list =
      TableView<TaskRow>::create(ui["lv_content"], ui["node_item"]);
  RewardEvent m_event;
  int m_shownDay = 0;
};

}  // namespace

Ref<Window> carnivalPage(int type) { return make<CarnivalTab>(type); }

}  // namespace plorx
