/*
 * Draws the sign-in calendar and sends the sign-in. The constructor builds the grid and hands
 * query to askDaily; query and sign both lead to showDays, which redraws buttons, cells and red
 * points from SignData. The page itself keeps only the grid.
 */
#include "features/welfare/SignWidget.h"

#include <algorithm>

#include "features/welfare/SignData.h"
#include "msgsign.pb.h"
#include "player/ItemTypes.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Outdated.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr int kColumns = 5;

void showDay(const View& cell, const MsgSignUnit& day, int index) {
  const bool isToday = day.today_flag() != 0, done = day.status() != 0;
  // The glow needs all three: the day is today's, it is not taken, and the sign-in as a whole is
  // still open.
  const bool waits = isToday && !done && !SignData::getInstance().isSignedToday();
  cell.setSkin(isToday ? "chosen" : "row");
  // The index counts from 0, so the first cell shows 1.
  cell["number"].setText(index + 1);
  const View place = cell["place"];
  // The item's type is known only from the icon made for it, so the icon is placed before the
  // effects are chosen.
  const int type =
      place.put(ItemIcon::create(day.award().item_id(), day.award().item_num())).getItemType();
  const bool fragment = type == ITEM_TYPE_YUANSHEN || type == ITEM_TYPE_TRUMP_FRAGMENT;
  // Both effects are set on each call, so at most one is on and a cell drawn before loses its old
  // glow.
  cell["light"].showEffect("jpkuang", waits && fragment).showEffect("qd_wp", waits && !fragment);
  cell["signed"].setVisible(done);
  cell["double"].setVisible(day.vip_level() > 0)["vip"].setText(fill("V%d", day.vip_level()));
}

}  // namespace

SignWidget::SignWidget(Callback<> tipsChanged)
    : WelfareTab("1welfare/qiandao", std::move(tipsChanged)),
      m_days(GridView::create(ui["days"], ui["day"], kColumns, 6)) {
  ui["btn_sign"].bindBTN("签到", [this] { sign(); });
  ui["alread_btn"].setEnabled(false);
  askDaily([this] { query(); });
}

void SignWidget::query() {
  // Both callbacks draw the days; the second ignores its number and shows what SignData holds.
  SignData::getInstance().msgReq(SignData::GET_INFO,
                                 toShow([this] { showDays(); }, [this](int) { showDays(); }));
}

void SignWidget::showDays() {
  const SignData& data = SignData::getInstance();
  ui["btn_sign"].setVisible(!data.isSignedToday());
  ui["alread_btn"].setVisible(data.isSignedToday());
  const auto& list = data.getMsgAns().sign_info().sign_list();
  const std::vector<MsgSignUnit> days(list.begin(), list.end());
  m_days->show(days, showDay);
  const auto today = std::ranges::find_if(days, &MsgSignUnit::today_flag);
  // With no day marked as today, the grid stays where it is. If the third day is marked, the entry
  // is 2.
  if (today != days.end()) m_days->scrollToEntry(static_cast<int>(today - days.begin()));
  refreshTips();
}

void SignWidget::sign() {
  const auto done = [this] {
    showDays();
    // The reward is read from the held message, so the answer must have been stored there before
    // this runs.
    showAward(awardsOf(SignData::getInstance().getMsgAns().sign_info().item_list()));
  };
  SignData::getInstance().msgReq(SignData::SIGN, onAnswer(done, outdated([this] { query(); })));
}

}  // namespace plorx
