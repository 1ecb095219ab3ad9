/*
 * Splits durations into padded fields by integer division and remainder, and turns moments into
 * dates on the device's calendar. The duration functions depend on nothing but their argument,
 * except that getCDString takes its unit words from txt. Both functions that work on moments get
 * their fields from getDateByGMT, so they agree on the time zone.
 */
#include "runtime/TimeTexts.h"

#include <fmt/format.h>

#include <chrono>

#include "runtime/Texts.h"

namespace plorx {

namespace {

constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

}  // namespace

// Hours are not wrapped at a day, so 100 hours print as 100:00:00. Parts drop out only from the
// front: 3600 still gives 01:00:00.
std::string formatWorldTime(int64_t seconds) {
  const int64_t hours = seconds / kHour, minutes = seconds % kHour / kMinute;
  const std::string last = fmt::format("{:02}", seconds % kMinute);
  if (hours > 0) return fmt::format("{:02}:{:02}:{}", hours, minutes, last);
  return minutes > 0 ? fmt::format("{:02}:{}", minutes, last) : last;
}

std::string formatTime(int64_t seconds) {
  // From an hour on the pair means hours and minutes, below that minutes and seconds: 3725 / 60 is
  // 62, shown as 01:02, while 125 is shown as 02:05.
  const int64_t unit = seconds >= kHour ? kMinute : 1;
  return fmt::format("{:02}:{:02}", seconds / unit / 60, seconds / unit % 60);
}

std::string formatClock(int64_t seconds) {
  return fmt::format("{:02}:{:02}", seconds / kHour, seconds % kHour / kMinute);
}

std::string getCDString(int64_t seconds) {
  const std::pair<int64_t, const char*> parts[] = {{seconds / kDay, "txt_shijian_day"},
                                                   {seconds % kDay / kHour, "txt_shijian_hour"},
                                                   {seconds % kHour / kMinute, "txt_shijian_min"},
                                                   {seconds % kMinute, "txt_shijian_sec"}};
  std::string text;
  for (const auto& [value, unit] : parts) {
    // The bindings refer into parts itself, so comparing addresses identifies the first and the
    // last entry.
    const bool days = &value == &parts[0].first, last = &value == &parts[3].first;
    // Zeros are skipped only until something has been written: 86405 gives 1 day, 00 hours, 00
    // minutes, 05 seconds. The last part is exempt, so 0 still shows 00 seconds.
    if (text.empty() && value == 0 && !last) continue;
    text += days ? std::to_string(value) : fmt::format("{:02}", value);
    text += txt(unit);
  }
  return text;
}

std::string formatCalTime(int64_t time) {
  const std::tm date = getDateByGMT(time);
  return fmt::format("{}-{:02}-{:02} {:02}:{:02}:{:02}", date.tm_year + 1900, date.tm_mon + 1,
                     date.tm_mday, date.tm_hour, date.tm_min, date.tm_sec);
}

std::tm getDateByGMT(int64_t time) {
  const std::time_t seconds = time;
  std::tm date{};
  localtime_r(&seconds, &date);
  return date;
}

// Both moments become dates before the subtraction, so the time of day drops out: from 23:59 to
// 00:01 the next day counts as 1.
int getIntervalDay(int64_t from, int64_t to) {
  const auto day = [](int64_t time) {
    using namespace std::chrono;
    const std::tm date = getDateByGMT(time);
    return sys_days(year(date.tm_year + 1900) / (date.tm_mon + 1) / date.tm_mday);
  };
  return static_cast<int>((day(to) - day(from)).count());
}

}  // namespace plorx
