#pragma once

namespace plorx::devserver {

inline constexpr int kMinute = 60, kHour = 3600, kDay = 24 * kHour;
// What fell due before that is past.
inline constexpr int kLongestAbsence = 366;  // days
inline constexpr int kTimeZone = 8 * kHour;  // time_area of the shipped configuration

// Times are seconds since 1970; days are the server's own.
constexpr int dayOf(int time) { return (time + kTimeZone) / kDay; }
constexpr int secondOfDay(int time) { return (time + kTimeZone) % kDay; }
constexpr int midnightOf(int day) { return day * kDay - kTimeZone; }
constexpr int midnightBefore(int time) { return time - secondOfDay(time); }
// 0 is Sunday.
constexpr int weekdayOf(int time) { return (dayOf(time) + 4) % 7; }
// Weeks begin on Monday.
constexpr int weekOf(int time) { return (dayOf(time) + 3) / 7; }

// A value that grows back by one in each interval, up to a limit.
struct Regrowth {
  int value;
  int since;  // when the interval that runs now began

  constexpr Regrowth at(int now, int interval, int limit) const {
    if (value >= limit) return *this;
    if (now < since) return {value, now};  // the clock was turned back
    const int steps = (now - since) / interval;
    return {steps < limit - value ? value + steps : limit, since + steps * interval};
  }
};

}  // namespace plorx::devserver
