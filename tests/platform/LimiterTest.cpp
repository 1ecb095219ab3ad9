/*
 * Feeds tones of changing loudness through a Limiter and looks at the samples that come out. They
 * must stay below the limit without sudden steps, and quiet sound must pass unchanged, one block
 * later.
 */
#include "platform/Limiter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace plorx {
namespace {

// A tone, each swing of which is as long as a block and has a loudness of its own.
std::vector<float> tone(const std::vector<float>& loudness) {
  // One full swing per block starts and ends near zero, so a change of loudness between blocks
  // makes no jump of its own.
  constexpr float kStep = 2 * std::numbers::pi_v<float> / Limiter::kBlock;
  std::vector<float> samples;
  for (const float loud : loudness) {
    for (size_t i = 0; i < Limiter::kBlock; ++i) {
      samples.push_back(loud * std::sin(kStep * static_cast<float>(i)));
    }
  }
  return samples;
}

TEST(Limiter, NothingIsCutOffAndNothingJumps) {
  std::vector<float> loudness(40, 0.5f);
  std::fill(loudness.begin() + 10, loudness.begin() + 20, 4.f);
  loudness[25] = 1.5f;
  std::vector<float> heard = tone(loudness);
  Limiter().limit(heard);
  float loudest = 0, sharpest = 0;
  for (size_t i = 1; i < heard.size(); ++i) {
    loudest = std::max(loudest, std::abs(heard[i]));
    sharpest = std::max(sharpest, std::abs(heard[i] - heard[i - 1]));
  }
  EXPECT_LE(loudest, Limiter::kLoudest + 0.001f);
  // Guards against a limiter that simply makes everything too quiet.
  EXPECT_GT(loudest, 0.9f);
  EXPECT_LT(sharpest, 0.03f) << "the loudest tone itself rises by 0.012 between two samples";
}

TEST(Limiter, WhatIsNotTooLoudStaysAsItIs) {
  const std::vector<float> played = tone(std::vector(20, 0.9f));
  std::vector<float> heard = played;
  Limiter().limit(heard);
  // Sample i of the input is expected at i + kBlock, so the last block played is not compared.
  EXPECT_TRUE(std::equal(heard.begin() + Limiter::kBlock, heard.end(), played.begin()));
}

}  // namespace
}  // namespace plorx
