#pragma once

#include <cstdint>
#include <ctime>
#include <string>

namespace plorx {

// Durations, from whole seconds.
std::string formatWorldTime(int64_t seconds);  // 01:02:05, 02:05, 05
std::string formatTime(int64_t seconds);       // 01:02, 02:05
std::string formatClock(int64_t seconds);      // 09:05, from the seconds since midnight
std::string getCDString(int64_t seconds);  // 1天02时03分04秒, without leading parts that are zero

// Moments, as seconds since 1970, on the device's calendar.
std::string formatCalTime(int64_t time);  // 2015-01-02 10:10:10
std::tm getDateByGMT(int64_t time);
// Days on the calendar from one moment to the other; below 0 when the second is earlier.
int getIntervalDay(int64_t from, int64_t to);

}  // namespace plorx
