// The veteran's spirit store.
#include "devserver/Family.h"

namespace plorx::devserver {

void addCity(Rules& rules) {
  rules.on<VeteranPlayed>([](Visit& visit) {
    MsgWakanTick& tick = *visit.role().mutable_wakan_tick();
    // Half the time to fill: with limit 100, unit 10 and interval 60, that is 100 / 10 * 60 / 2 =
    // 300.
    const int halfFull = tick.restore_limit() / tick.restore_unit() * tick.time_interval() / 2;
    tick.set_last_update_time(static_cast<int>(visit.now - halfFull));
  });
}

}  // namespace plorx::devserver
