/*
 * Measures computed tones to check the loudness meter and the mastering of a loop.
 */
#include "tune/Loudness.h"

#include <gtest/gtest.h>

#include <numbers>

namespace plorx::tune {
namespace {

// A tone of 1000 Hz whose strength comes and goes.
Sound tone(double level, double swelling) {
  Sound sound(samples(4));
  for (size_t i = 0; i < sound.length(); ++i) {
    const double turns = 2 * std::numbers::pi * static_cast<double>(i) / kRate;
    // Swings between level and level - swelling twice a second: -30 and 12 give -30 to -42 dB.
    // Four seconds hold whole swings, so the ends meet.
    const double strength = factor(level - swelling * (1 - std::cos(turns * 2)) / 2);
    sound.left[i] = sound.right[i] = static_cast<float>(strength * std::sin(turns * 1000));
  }
  return sound;
}

TEST(LoudnessTest, IsThatOfTheStandard) {
  EXPECT_NEAR(loudnessOf(tone(-23, 0)), -23, 0.1);
  EXPECT_NEAR(loudnessOf(tone(-40, 0)), -40, 0.1);
}

TEST(LoudnessTest, AMasteredLoopIsLoudEnoughWithoutPeaksOrStep) {
  // Qualified because the new variable already hides the function of that name in its own
  // initializer.
  const Mastered mastered = plorx::tune::mastered(tone(-30, 12), -4.5);
  const Sound& loop = mastered.sound;
  EXPECT_GT(mastered.held, 0);  // it had to
  EXPECT_NEAR(loudnessOf(loop), -4.5, 0.1);
  EXPECT_LE(decibels(loop.peak()), -1.49);
  // The largest change between neighbouring samples of a 1000 Hz sine at full scale. The modulo
  // below includes the step from the last sample to the first.
  const double steepest = 2 * std::numbers::pi * 1000 / kRate;
  for (size_t i = 0; i < loop.length(); ++i) {
    ASSERT_LE(std::abs(loop.left[i] - loop.left[(i + 1) % loop.length()]), steepest) << i;
  }
}

}  // namespace
}  // namespace plorx::tune
