/*
 * Grows one covered pixel by a rim of 3 and checks that the 7 by 7 result is a round disc.
 */
#include "engine/draw/Cover.h"

#include <gtest/gtest.h>

#include <cmath>

namespace plorx {
namespace {

TEST(CoverTest, ARimIsRoundAndLeavesTheShape) {
  constexpr int kRim = 3, kSide = 2 * kRim + 1;
  Cover dot(1, 1);
  *dot.row(0) = 255;
  const Cover grown = dot.withRim(kRim);
  ASSERT_EQ(grown.width, kSide);
  ASSERT_EQ(grown.height, kSide);
  double area = 0;
  for (int y = 0; y < kSide; ++y) {
    for (int x = 0; x < kSide; ++x) {
      EXPECT_EQ(grown.row(y)[x], grown.row(x)[y]);
      area += grown.row(y)[x] / 255.0;
    }
  }
  EXPECT_EQ(grown.row(kRim)[kRim], 255);
  EXPECT_EQ(grown.row(kRim)[0], 255);
  EXPECT_EQ(grown.row(0)[0], 0);
  // A radius of 3.5 covers about 38.5 pixels; a square rim would cover 49.
  EXPECT_NEAR(area, 3.14159 * (kRim + 0.5) * (kRim + 0.5), 2);
}

}  // namespace
}  // namespace plorx
