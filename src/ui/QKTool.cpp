/*
 * Turns numbers into the short texts that screens show, and a hex text into a colour. The
 * functions share no state; the time and amount texts cut their input to whole units by integer
 * division, except that large amounts are rounded.
 */
#include "ui/QKTool.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include <charconv>
#include <cmath>

#include "runtime/Fill.h"
#include "runtime/Texts.h"
#include "tables/ServerClock.h"

namespace plorx {

std::string QKTool::sToTMS(double seconds, bool complement) {
  const auto whole = static_cast<int64_t>(seconds);
  const int64_t hours = whole / 3600, minutes = whole / 60 % 60;
  if (complement || hours > 0) return fmt::format("{:02}:{:02}:{:02}", hours, minutes, whole % 60);
  return fmt::format("{:02}:{:02}", minutes, whole % 60);
}

// The zone offset is added first and the sum is then split up as UTC, so the device's own zone
// plays no part.
std::string QKTool::serverTimeStr(int64_t time) {
  // The servers' days begin at their midnight, wherever the device is.
  const std::time_t there = time + ServerClock::getInstance().utcOffset();
  return fmt::format("{:%Y-%m-%d %H:%M:%S}", fmt::gmtime(there));
}

Color QKTool::CCColor3BFromString(std::string_view text) {
  uint32_t value = 0;
  const char* end = text.data() + text.size();
  // The parse has to use up all six characters: "12G456" stops at the G and gets the default
  // colour.
  if (text.size() != 6 || std::from_chars(text.data(), end, value, 16).ptr != end) return {};
  return Color::rgb(value);
}

std::string convertSecondsToTodayHHmm(int64_t seconds) {
  return fmt::format("{:02}:{:02}", seconds / 3600, seconds / 60 % 60);
}

std::string convertSecondsToFriendFormat(int64_t seconds) {
  const int64_t hours = seconds / 3600, days = hours / 24, months = days / 30;
  const auto part = [](int64_t number, const char* unit) {
    return std::to_string(number) + txt(unit);
  };
  if (hours < 1) return part(seconds / 60, "txt_ExploreLayer_fz");
  if (hours < 24) return part(hours, "txt_xiao_shi");
  // Exactly 720 hours still reads as 30 days and 0 hours.
  if (hours <= 720) return part(days, "txt_tian") + part(hours % 24, "txt_xiao_shi");
  if (days > 30) return part(months, "txt_month") + part(days % 30, "txt_tian");
  // Left for 721 to 743 hours, where days is 30: one month with no days after it.
  return part(months, "txt_month");
}

std::string isMoreThanTenThousand(double value) {
  const auto whole = static_cast<int64_t>(value);
  if (whole < 1000000) return std::to_string(whole);
  // Rounds to the nearest thousand, which is one decimal of ten thousand: 1234567 gives 1235,
  // shown as 123 and 5. A last digit of 0 takes the text without a decimal.
  const int64_t thousands = (whole + 500) / 1000;
  if (thousands % 10 == 0) return fill(txt("txt_wan_1"), thousands / 10);
  return fill(txt("txt_wan_2"), thousands / 10, thousands % 10);
}

}  // namespace plorx
