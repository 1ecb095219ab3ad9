/*
 * Checks how durations and large amounts are written, case by case at the values where the form
 * changes. The units of the durations are looked up with txt(), so these cases hold whatever words
 * the texts use.
 */
#include "ui/QKTool.h"

#include <gtest/gtest.h>

#include "support/FreshClient.h"

namespace plorx {
namespace {

TEST(QKTool, WritesDurations) {
  const FreshClient client;
  EXPECT_EQ(QKTool::sToTMS(75), "01:15");
  EXPECT_EQ(QKTool::sToTMS(75, true), "00:01:15");
  // Hours run on past a day: 90000 / 3600 = 25.
  EXPECT_EQ(QKTool::sToTMS(90000), "25:00:00");
  // Fractions of a second are cut, not rounded.
  EXPECT_EQ(QKTool::sToTMS(59.7), "00:59");
  EXPECT_EQ(convertSecondsToTodayHHmm(3900), "01:05");
  EXPECT_EQ(convertSecondsToTodayHHmm(86400), "24:00");
  constexpr int64_t kHour = 3600, kDay = 24 * kHour;
  // Up to 720 hours, which is 30 days, days and hours are written, even 0 hours. One hour more
  // turns to months of 30 days and the hour is dropped; 100 days are 3 * 30 + 10.
  const std::pair<int64_t, std::string> cases[] = {
      {3599, "59" + txt("txt_ExploreLayer_fz")},
      {7200, "2" + txt("txt_xiao_shi")},
      {720 * kHour, "30" + txt("txt_tian") + "0" + txt("txt_xiao_shi")},
      {721 * kHour, "1" + txt("txt_month")},
      {100 * kDay, "3" + txt("txt_month") + "10" + txt("txt_tian")}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(convertSecondsToFriendFormat(seconds), text);
}

TEST(QKTool, RoundsLargeAmountsToOneDecimal) {
  const FreshClient client;
  // From a million on, amounts are counted in ten thousands and rounded: 123.4567 gives 123.5, and
  // 129.9999 gives 130 without its ".0". Below that the number stays whole and loses its fraction,
  // as 1234.7 does.
  const std::pair<double, const char*> cases[] = {{999999, "999999"},
                                                  {1000000, "100万"},
                                                  {1234567, "123.5万"},
                                                  {1234499, "123.4万"},
                                                  {1299999, "130万"},
                                                  {1234.7, "1234"},
                                                  {-5, "-5"}};
  for (const auto& [value, text] : cases) EXPECT_EQ(isMoreThanTenThousand(value), text);
}

}  // namespace
}  // namespace plorx
