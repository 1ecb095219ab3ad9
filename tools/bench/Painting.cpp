/*
 * Opens screens of pictures and takes three figures: the longest frame, the time until the easel
 * has no more work, and the bare painting of what is in sight. Each call of open() sets up its own
 * card, director and drawing, places the sprites and, except for the bare figure, steps frames at
 * the game's pace. The results are registered as pairs with times taken by hand.
 */
#include <fmt/format.h>

#include <chrono>
#include <thread>

#include "bench/Card.h"
#include "bench/Pair.h"
#include "bench/Player.h"
#include "engine/art/Art.h"
#include "engine/draw/Easel.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "platform/Drawing.h"
#include "platform/Files.h"

namespace plorx::bench {
namespace {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

// Stand-ins that a screen shows as it opens, side by side in rows.
struct Sight {
  const char* name;
  const char* picture;
  int count = 1, columns = 1;
  Vec2 step;
};

// The braces take the numbers from 1 to count. With 10 columns and a step of 100, picture 24 (i =
// 23) stands at column 3, row 2, which is 300, 200.
constexpr Sight kSights[] = {
    {"scenery", "originalRes/background_UI/{}.png"},
    {"battle field", "cj_00{}.png"},
    {"portrait", "kp{}_lh.png"},
    {"50 item icons", "itemIcon/{}.png", 50, 10, {100, 100}},
    {"50 heads", "kp{}_tx.png", 50, 10, {100, 100}},
    {"3 of 40 cards", "kpjm_kp{}.png", 40, 40, {380, 0}},
};

enum class Measure { LongestFrame, UntilComplete, Bare };

double open(const Sight& sight, Measure measure) {
  Card card;
  Director director;
  const Files files(installed(), installed());
  const Drawing drawing(director, files, &card);
  director.replaceScene(make<Scene>());
  const Clock::time_point begun = Clock::now();
  for (int i = 0; i < sight.count; ++i) {
    const auto sprite = Sprite::create(fmt::format(fmt::runtime(sight.picture), i + 1));
    sprite->setAnchor({});
    sprite->setPosition(sight.step.x * static_cast<float>(i % sight.columns),
                        sight.step.y * static_cast<float>(i / sight.columns));
    director.runningScene()->addChild(sprite);
    if (measure == Measure::Bare && sprite->position().x < kWorldSize.width) {
      benchmark::DoNotOptimize(sprite->frame()->texture->pixels(kDesktop));
    }
  }
  Seconds longest{};
  for (Clock::time_point frame = begun; measure != Measure::Bare; frame = Clock::now()) {
    // Processor time, in nanoseconds, leaves out the sleep between frames; the whole time below
    // includes it.
    const double before = processorTime();
    director.step(Director::kFrameInterval);
    longest = std::max(longest, Seconds((processorTime() - before) / 1e9));
    // Asked after the step, so at least one frame is counted even if nothing is left to paint.
    if (!director.easel()->busy()) break;
    std::this_thread::sleep_until(frame + Seconds(Director::kFrameInterval));
  }
  const Seconds whole = Clock::now() - begun;
  director.clearStage();
  return (measure == Measure::LongestFrame ? longest : whole).count();
}

Pair::Work timed(const Sight& sight, Measure measure) {
  // The sight is held by reference, so it has to outlive the benchmarks, as the constants in
  // kSights do.
  return [&sight, measure](benchmark::State& state) {
    for (auto _ : state) state.SetIterationTime(open(sight, measure));
  };
}

// The bare work is to paint what is in sight, one after the other. A frame counts with the
// processor time of its thread.
[[maybe_unused]] const bool kPairs = [] {
  for (const Sight& sight : kSights) {
    // A Pair registers its benchmarks in its constructor, so a temporary is enough.
    Pair(fmt::format("open {}: worst frame", sight.name), timed(sight, Measure::LongestFrame),
         timed(sight, Measure::Bare), {.nanoseconds = 8e6}, Pair::Timing::Own);
    Pair(fmt::format("open {}: complete", sight.name), timed(sight, Measure::UntilComplete),
         timed(sight, Measure::Bare), {.nanoseconds = 100e6}, Pair::Timing::Own);
  }
  return true;
}();

}  // namespace
}  // namespace plorx::bench
