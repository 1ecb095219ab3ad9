/*
 * Checks how seconds become texts for durations and countdowns, and how points in time become
 * dates and day counts in the device's time zone.
 */
#include "runtime/TimeTexts.h"

#include <gtest/gtest.h>
#include <stdlib.h>

#include "support/FreshClient.h"

namespace plorx {
namespace {

constexpr int64_t kHour = 3600, kDay = 24 * kHour;

TEST(TimeTextsTest, Durations) {
  const FreshClient client;  // for the units
  // From an hour on, time drops the seconds while world keeps them. The countdown alone splits off
  // days: 100 hours are 4 * 24 + 4.
  const struct {
    int64_t seconds;
    const char *world, *time, *countdown;
  } cases[] = {
      {0, "00", "00:00", "00秒"},
      {59, "59", "00:59", "59秒"},
      {61, "01:01", "01:01", "01分01秒"},
      {kHour - 1, "59:59", "59:59", "59分59秒"},
      {kHour, "01:00:00", "01:00", "01时00分00秒"},
      {100 * kHour, "100:00:00", "100:00", "4天04时00分00秒"},
      {kDay + kHour + 61, "25:01:01", "25:01", "1天01时01分01秒"},
  };
  for (const auto& [seconds, world, time, countdown] : cases) {
    EXPECT_EQ(formatWorldTime(seconds), world);
    EXPECT_EQ(formatTime(seconds), time);
    EXPECT_EQ(getCDString(seconds), countdown);
  }
}

// The device's calendar decides, not UTC.
TEST(TimeTextsTest, Dates) {
  ::setenv("TZ", "CST-8", 1);
  ::tzset();
  // POSIX counts offsets westwards, so CST-8 lies eight hours ahead of UTC, where it is still
  // 16:00 on December 31.
  const int64_t newYear = 1420041600;  // 2015-01-01 00:00 there
  EXPECT_EQ(formatCalTime(newYear + kDay + 10 * kHour + 610), "2015-01-02 10:10:10");
  EXPECT_EQ(getDateByGMT(newYear).tm_yday, 0);
  // Midnights are counted, not spans of 24 hours: two minutes across one make 1, while 86399
  // seconds within a day make 0.
  EXPECT_EQ(getIntervalDay(newYear - 60, newYear + 60), 1);
  EXPECT_EQ(getIntervalDay(newYear + 60, newYear - 60), -1);
  EXPECT_EQ(getIntervalDay(newYear, newYear + kDay - 1), 0);
  EXPECT_EQ(getIntervalDay(newYear, newYear + 365 * kDay), 365);
}

}  // namespace
}  // namespace plorx
