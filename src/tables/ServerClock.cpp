#include "tables/ServerClock.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Director.h"
#include "platform/Clocks.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

namespace {

// Whole seconds on both sides: the client can be a second ahead, and would be told yesterday's
// state.
constexpr int kBehind = 2;

int intoDay(int64_t seconds) {
  const int64_t rest = seconds % ServerClock::kDay;
  return static_cast<int>(rest < 0 ? rest + ServerClock::kDay : rest);
}

int64_t deviceTime() { return Platform::current().clocks->wall(); }

}  // namespace

ServerClock& ServerClock::getInstance() { return ScriptMgr::current().get<ServerClock>(); }

void ServerClock::setTimeDifference(int64_t serverNow, int64_t atMostLate) {
  m_difference = std::clamp(getNowTime(), serverNow, serverNow + atMostLate) - deviceTime();
  m_answered = serverNow;
}

int64_t ServerClock::getNowTime() const { return deviceTime() + m_difference; }

int ServerClock::utcOffset() const {
  constexpr int kHours = 9;
  const AppConfig* config = ScriptMgr::current().find<AppConfig>();
  return (config ? config->gd_time_area.value_or(kHours) : kHours) * 3600;
}

int64_t ServerClock::hourOf(int64_t time) const { return (time + utcOffset()) / 3600; }

void ServerClock::tick() {
  if (m_answered == 0) return;  // so far it is the device's time
  const int64_t now = getNowTime(), hour = hourOf(now - kBehind);
  if (m_hour == 0 || hourOf(now) < m_hour) m_hour = hour;  // an answer has set it back
  if (hour <= m_hour) return;
  const PassedHours passed{std::exchange(m_hour, hour), hour};
  Director::get().events().dispatch(kHourEvent, passed);
}

int ServerClock::secondsOfDay(int64_t time) const { return intoDay(time + utcOffset()); }

int ServerClock::secondsUntil(int secondOfDay) const {
  return intoDay(secondOfDay - secondsOfDay());
}

}  // namespace plorx
