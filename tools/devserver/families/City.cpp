// What the city asks for by itself: spirit power, and the times of the war for the castles.
#include <algorithm>

#include "devserver/Family.h"
#include "msgcastle.pb.h"
#include "msgincome.pb.h"

namespace plorx::devserver {
namespace {

constexpr int kCollect = 8, kCastleTimes = 19;

// Whole steps; what has gathered of the next one stays, unless the store was full.
void collect(Visit& visit, const MsgReqIncome&, MsgAnsIncome& answer) {
  MsgWakanTick& tick = *visit.role().mutable_wakan_tick();
  const int64_t steps = (visit.now - tick.last_update_time()) / tick.time_interval();
  const int amount =
      static_cast<int>(std::clamp<int64_t>(steps * tick.restore_unit(), 0, tick.restore_limit()));
  if (amount > 0) {
    const int64_t taken = tick.last_update_time() + steps * tick.time_interval();
    tick.set_last_update_time(static_cast<int>(amount == tick.restore_limit() ? visit.now : taken));
  }
  MsgWakanExtra& extra = *answer.mutable_income_info()->mutable_wakan_extra();
  extra.set_get_wakan(amount);
  *extra.mutable_tick_info() = tick;
  visit.give(kWakan, amount);
}

// A contest of half an hour, two minutes after the first question and then every week.
void tellCastleTimes(Visit& visit, const MsgReqCastle&, MsgAnsCastle& answer) {
  constexpr int kFirstWait = 120, kLength = 1800, kInView = 3600;
  auto& opens = visit.number("castle.opens");
  if (opens == 0) opens = visit.now + kFirstWait;
  while (visit.now >= opens + kInView) opens += 7 * kDay;
  answer.add_castle_list()->set_act_open_time(static_cast<int>(opens));
  MsgCastleTimeInfo& times = *answer.mutable_time_info();
  times.set_reave_begin_time(static_cast<int>(secondOfDay(opens)));
  times.set_reave_end_time(times.reave_begin_time() + kLength);
}

}  // namespace

void addCity(Rules& rules) {
  rules.answer(msgType_Income, {kCollect}, collect);
  rules.answer(msgType_FairyauCastle, {kCastleTimes}, tellCastleTimes);
  rules.on<VeteranPlayed>([](Visit& visit) {
    MsgWakanTick& tick = *visit.role().mutable_wakan_tick();
    const int halfFull = tick.restore_limit() / tick.restore_unit() * tick.time_interval() / 2;
    tick.set_last_update_time(static_cast<int>(visit.now - halfFull));
  });
}

}  // namespace plorx::devserver
