/*
 * Checks how much spirit a store holds after some time and how long it still needs to be full.
 */
#include <gtest/gtest.h>

#include "features/city/SpiritPower.h"

namespace plorx {
namespace {

TEST(SpiritStore, GathersWholeStepsUpToItsCap) {
  // A rate is interval, step and cap. With {60, 10, 100}, 300 seconds give 5 steps or 50, and 600
  // - 300 = 300 remain. Steps of 30 need a fourth to reach 100, which is then cut to the cap.
  const struct {
    SpiritRate rate;
    int64_t elapsed;
    SpiritStore store;
  } cases[] = {
      {{60, 10, 100}, 59, {0, 541}},   {{60, 10, 100}, 300, {50, 300}},
      {{60, 10, 100}, 1500, {100, 0}}, {{30, 10, 100}, 60, {20, 240}},
      {{60, 30, 100}, 180, {90, 60}},  {{60, 30, 100}, 240, {100, 0}},
      {{60, 10, 100}, -500, {0, 600}}, {{60, 0, 100}, 300, {0, 0}},
      {{0, 10, 100}, 300, {0, 0}},
  };
  for (const auto& [rate, elapsed, store] : cases) {
    EXPECT_EQ(spiritStore(rate, elapsed), store)
        << rate.step << " every " << rate.interval << " after " << elapsed;
  }
}

}  // namespace
}  // namespace plorx
