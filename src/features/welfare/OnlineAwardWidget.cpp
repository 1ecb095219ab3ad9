/*
 * Lists the rewards for time online, claims them and asks again when one falls due. query()
 * fetches the state and refreshList() rebuilds the rows from OnlineData. A row whose time is still
 * to come gets a countdown tied to m_whenDue, which leads back to query(). A successful claim
 * shows the items and rebuilds the list.
 */
#include "features/welfare/OnlineAwardWidget.h"

#include "features/welfare/ClaimRow.h"
#include "features/welfare/OnlineData.h"
#include "msgonline.pb.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

Awards awardsAt(int position) {
  const auto& rewards = OnlineData::getInstance().getAnsMsg().online_list();
  // Also called when a claim's answer arrives, by which time the list may differ; a position past
  // its end yields no items.
  return position < rewards.size() ? awardsOf(rewards[position].award()) : Awards{};
}

}  // namespace

OnlineAwardWidget::OnlineAwardWidget(Callback<> tipsChanged)
    : WelfareTab("1welfare/zaixianjiangli", std::move(tipsChanged)) {
  askDaily([this] { query(); });
}

void OnlineAwardWidget::query() {
  if (m_asking) return;
  // The ticket is not used in the body. The reply carries it, which ties m_asking to the life of
  // the reply and keeps a second query from starting meanwhile.
  const auto answered = [this, ticket = m_asking.begin()] { refreshList(); };
  OnlineData::getInstance().sendReq(OnlineData::GET_ONLINE, 0, toShow(answered));
}

void OnlineAwardWidget::refreshList() {
  const OnlineData& data = OnlineData::getInstance();
  ui["rewards"].clear();
  for (const int position : data.onlineOrder()) {
    const MsgOnlineUnit& reward = data.getAnsMsg().online_list(position);
    // The reward's time is shown in whole minutes: 300 reads as 5.
    const View row = ClaimRow{
        fill(txt("txt_welface_online_minutes"), reward.online() / 60), awardsAt(position),
        reward.status(), [this, position] {
          claim(position);
        }}.addTo(ui);
    if (const auto due = data.dueTime(position)) {
      row["waiting"].setColor(Color::rgb(0x30D4B8)).countdown(*due, m_whenDue);
    }
  }
  refreshTips();
}

void OnlineAwardWidget::claim(int position) {
  const auto claimed = [this, position] {
    showAward(awardsAt(position));
    refreshList();
  };
  // Positions count from 0 here but from 1 in the request, so the reward at position 0 is claimed
  // as 1.
  OnlineData::getInstance().sendReq(OnlineData::CLAIM_ONLINE, position + 1,
                                    onAnswer(claimed, outdated([this] { query(); })));
}

}  // namespace plorx
