/*
 * Runs the cycle of asking, holding and showing for pages with reward tiers. A query brings in the
 * state of the page's type; refresh reads it back and hands it first to showTitle, then to
 * showTiers. A claim skips showTitle and goes through showClaimed, or showChanged after a refusal
 * and a new question.
 */
#include "features/activity/tabs/ActivityTab.h"

#include "net/Poll.h"
#include "widgets/Outdated.h"

namespace plorx {

ActivityTab::ActivityTab(std::string_view layout, int type, IfRefused ifRefused)
    : Screen(layout), m_type(type), m_ifRefused(ifRefused) {
  askDaily([this] { query(); });
}

void ActivityTab::refreshOn(std::string_view event) {
  // He goes on spending over the page while it asks.
  on(event, pollingAgain(*this, [this] { query(); }));
}

void ActivityTab::query() {
  const auto refused = [this](int) {
    if (m_ifRefused == IfRefused::ShowHeld) refresh();
  };
  askRewardEvent(m_type, ActivityData::QUERY, {}, toShow([this] { refresh(); }, refused));
}

void ActivityTab::claim(int opt, const RewardTier& tier) {
  // The awards are worked out before the request goes, as the tier is the caller's and may be gone
  // when the answer comes.
  const auto claimed = [this, rewards = awardsFrom(tier.rewards)] {
    poll([] { ActivityData::getInstance().sendRedPointReq(ActivityData::RED_LIST); });
    showClaimed(rewardEvent(m_type));
    showAward(rewards);
  };
  const auto askAgain = [this] {
    askRewardEvent(m_type, ActivityData::QUERY, {},
                   toShow([this] { showChanged(rewardEvent(m_type)); }));
  };
  askRewardEvent(m_type, opt, tier.id, onAnswer(claimed, outdated(askAgain)));
}

void ActivityTab::refresh() {
  const RewardEvent event = rewardEvent(m_type);
  showTitle(event);
  showTiers(event);
}

void ActivityTab::showTitle(const RewardEvent& event) {
  showEventTime(ui, event.start, event.end, event.isOpen);
}

}  // namespace plorx
