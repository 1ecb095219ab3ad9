// The activities with a goal for each day: a page for each, and below them the milestones.
#include <algorithm>

#include "engine/controls/PageView.h"
#include "features/activity/tabs/ActivityTab.h"
#include "features/activity/tabs/Pages.h"
#include "features/vip/VipData.h"
#include "player/GameRole.h"
#include "widgets/lists/Pager.h"

namespace plorx {
namespace {

// The names of the nodes that differ between the layouts. The names that they share are written
// out in the class.
struct Names {
  const char *day, *left, *right, *claimCaption, *dayPlaces, *sumPlaces, *progress;
};
constexpr Names kConsecutive{"label_day",   "button_left", "button_right",  "label_get",
                             "node_place_", "node_place_", "node_left_down"},
    kDailyFirst{"shuliang_lbl_0", "zuobian_btn",   "youbian_btn",   "label_lingqu",
                "jiangli_Panel_", "wuping_Panel_", "image_recharge"};

// What sets one of these activities apart: its layout with the node names, and how a day's goal is
// reached.
struct DayEvent {
  const char* layout;
  const Names& names;
  bool hasTarget;  // else any top-up will do
  bool byTopUp;    // else by spending
};
constexpr DayEvent kFirstTopUps{"1activity2/meirichonzhi", kDailyFirst, false, true},
    kTopUps{"1activity2/qitianchonzhi", kConsecutive, true, true},
    kSpending{"1activity2/leijixiaohao", kConsecutive, true, false};

// Pages are made once, in the constructor, from the tiers already at hand. Later answers replace
// m_event but add no pages, so the page at index i must go on standing for the tier at index i.
class DayPagesTab : public ActivityTab {
 public:
  DayPagesTab(const DayEvent& kind, int type)
      : ActivityTab(kind.layout, type), m_kind(kind), m_event(rewardEvent(type)) {
    refreshOn(kRechargeEvent);
    // Spending listens to both events, a top-up and gold spent.
    if (!kind.byTopUp) refreshOn(kGoldSpentEvent);
    for (const RewardTier& day : m_event.tiers) {
      showGlowingRewards(ui["pv_award"].addItem(ui["node_item_up"]),
                         {kind.names.dayPlaces, kRewardScale}, awardsFrom(day.rewards));
    }
    pages().setTurnHandler([this](int) { showDay(); });
    bindArrows();

    // Gives each button a sum, an empty one if the event has fewer, so that position - 1 is a
    // valid index. The same is done after each answer.
    m_event.sums.resize(m_milestones.size());
    for (size_t i = 0; i < m_milestones.size(); ++i) {
      setChoiceText(m_milestones[i], fill(txt("txt_days_fmt"), m_event.sums[i].need));
    }
    bindChoice(m_milestones, "列表翻页", {this, [this](int position) { showMilestone(position); }});
    showChoice(m_milestones, m_milestone);
  }

 private:
  PageView& pages() const { return ui["pv_award"].as<PageView>(); }

  // What he asks for or claims brings back today's page.
  void showTiers(const RewardEvent& event) override {
    // Days count from 1 and pages from 0: day 3 is page 2, and a day of 0 gives the first page. If
    // the scroll calls showDay at once, that still reads the old event; showChanged then draws it
    // from the new one.
    pages().scrollToPage(std::max(event.day, 1) - 1);
    showChanged(event);
  }

  void showChanged(const RewardEvent& event) override {
    // Must come first, as showDay and showMilestone read m_event and not the argument.
    m_event = event;
    m_event.sums.resize(m_milestones.size());
    showDay();
    showMilestone(m_milestone);
  }

  // The pager is given the current page as a number, so it is bound again each time showDay runs.
  void bindArrows() {
    Pager{ui[m_kind.names.left], ui[m_kind.names.right], "每日奖励"}.bind(
        pages().pages(), pages().current(), [this](int page) { pages().scrollToPage(page); });
  }

  void showDay() {
    // Without tiers there are no pages, and the index below would be out of range.
    if (m_event.tiers.empty()) return;
    const RewardTier& day = m_event.tiers[pages().current()];
    const View up = ui["node_up"], button = up["button_buy"];
    bindArrows();
    up[m_kind.names.day].setText(fill(txt("txt_day_number_fmt"), day.id));
    if (m_kind.hasTarget) ui["label_recharge_count"].setText(day.need);

    // A day still to be reached by topping up turns the button into the way there. For spending it
    // stays a claim button.
    const bool offersTopUp = m_kind.byTopUp && day.status == REWARD_WAITING;
    // Comes before the lines below, which change the skin, the captions and, for a top-up, whether
    // the button is enabled.
    showClaimState(button, up["image_has_award"], day.status);
    button.setSkin(offersTopUp ? "errand" : "claim");
    button["label_title"].setVisible(offersTopUp);
    button[m_kind.names.claimCaption].setVisible(!offersTopUp);
    if (offersTopUp) {
      // He can top up only for today: on day 3 the buttons of waiting days 2 and 4 are dead.
      button.setEnabled(day.id == m_event.day).bindBTN("购买", openTopUp);
    } else {
      // Captures a copy of the day, as the answer replaces the tiers that the reference points
      // into.
      button.bindBTN("购买", [this, day] { claim(ActivityData::CLAIM_DAY, day); });
    }
  }

  // Positions count from 1, the sums from 0. The choice is remembered, so showChanged can draw the
  // same milestone from a new event.
  void showMilestone(int position) {
    m_milestone = position;
    showChoice(m_milestones, position);
    const RewardTier& sum = m_event.sums[position - 1];
    showGlowingRewards(ui["node_award"], {m_kind.names.sumPlaces, kRewardScale},
                       awardsFrom(sum.rewards));
    const View button = ui["button_get"];
    showClaimState(button, ui["image_down_has_award"], sum.status);
    button.setVisible(sum.status == REWARD_CLAIMABLE).bindBTN("连续充值下方按钮", [this, sum] {
      claim(ActivityData::CLAIM_DAYS_SUM, sum);
    });
    // Found inside the progress node, apart from the label of the same name that showDay fills.
    // With 3 days reached of 7 it reads 3/7.
    const View progress = ui[m_kind.names.progress].setVisible(sum.status == REWARD_WAITING);
    progress["label_recharge_count"].setText(fill("%d/%d", m_event.reached, sum.need));
  }

  const DayEvent& m_kind;
  RewardEvent m_event;
  const std::vector<View> m_milestones = ui.all("button_day_", 1);
  int m_milestone = 1;
};

}  // namespace

// A type that is neither of the two named here gets the page of the first top-ups.
Ref<Window> dayPagesPage(int type) {
  return make<DayPagesTab>(type == ACTIVITY_TYPE_CONTAINU_RECHARGE ? kTopUps
                           : type == ACTIVITY_TYPE_CONTAINU_CUSTOM ? kSpending
                                                                   : kFirstTopUps,
                           type);
}

}  // namespace plorx
