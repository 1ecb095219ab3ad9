#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Color.h"

namespace plorx {

class QKTool {
 public:
  // A countdown: 01:15, 25:00:00; with `complement` always with hours.
  static std::string sToTMS(double seconds, bool complement = false);
  // A moment of the server's clock, date and time of day in the server's own zone.
  static std::string serverTimeStr(int64_t time);
  // "RRGGBB"; white for anything else.
  static Color CCColor3BFromString(std::string_view text);
};

// Seconds since midnight as 12:30.
std::string convertSecondsToTodayHHmm(int64_t seconds);
// How long ago: 59分钟, 7小时, 1天0小时, 2月10天.
std::string convertSecondsToFriendFormat(int64_t seconds);

// Large amounts in ten thousands, rounded to one decimal: 999999, 100万, 123.5万.
std::string isMoreThanTenThousand(double value);

}  // namespace plorx
