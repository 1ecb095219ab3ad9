#pragma once

#include <cstdint>

#include "engine/scene/Scheduler.h"

namespace plorx {

// Custom event: the server's clock has passed one or more full hours, by itself or while the phone
// slept. Its data is PassedHours. Screens hear it through onHour() and onNewDay().
inline constexpr const char* kHourEvent = "server_hour";

struct PassedHours {
  int64_t before, now;  // hours of the server's calendar: what `before` said is known already

  // Whether one of them was this hour of a day.
  bool has(int hour) const { return (now - hour) / 24 > (before - hour) / 24; }
  // The server begins a new day: most of it at midnight, some of it at five.
  bool hasNewDay() const { return has(0) || has(5); }
};

// The game servers' time, as the last successful answer gave it. Until the first one it is the
// device's.
class ServerClock {
 public:
  static constexpr int kDay = 24 * 3600;

  static ServerClock& getInstance();

  // With the time in the head of every answer that succeeded. It may have been so many seconds on
  // its way, as when the phone has slept meanwhile; what agrees with that leaves the clock alone.
  void setTimeDifference(int64_t serverNow, int64_t atMostLate = 0);
  // Whole seconds since 1970.
  int64_t getNowTime() const;
  // What the last answer said; stands still until the next one. 0 before the first.
  int64_t curServerTime() const { return m_answered; }

  // How far the server's calendar is ahead of UTC, in seconds. The net configuration may name it.
  int utcOffset() const;
  // Seconds since the midnight of the server's own day.
  int secondsOfDay(int64_t time) const;
  int secondsOfDay() const { return secondsOfDay(getNowTime()); }
  // From now to the next time that the server's clock shows this second of the day.
  int secondsUntil(int secondOfDay) const;

 private:
  void tick();
  int64_t hourOf(int64_t time) const;

  int64_t m_difference = 0;
  int64_t m_answered = 0;
  int64_t m_hour = 0;  // the last one that was told
  Timer m_tick{1, [this](double) { tick(); }, TimeBase::Real};
};

}  // namespace plorx
