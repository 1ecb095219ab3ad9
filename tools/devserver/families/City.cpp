// The times of the war for the castles, as the city asks for them, and the veteran's spirit store.
#include "devserver/Family.h"
#include "msgcastle.pb.h"

namespace plorx::devserver {
namespace {

constexpr int kCastleTimes = 19;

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
  rules.answer(msgType_FairyauCastle, {kCastleTimes}, tellCastleTimes);
  rules.on<VeteranPlayed>([](Visit& visit) {
    MsgWakanTick& tick = *visit.role().mutable_wakan_tick();
    const int halfFull = tick.restore_limit() / tick.restore_unit() * tick.time_interval() / 2;
    tick.set_last_update_time(static_cast<int>(visit.now - halfFull));
  });
}

}  // namespace plorx::devserver
