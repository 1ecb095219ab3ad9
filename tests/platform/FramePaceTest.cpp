/*
 * Steps a FramePace by hand-driven clocks and counts how many frames each step plays. The timer
 * fires once a frame and moves the clock on by a millisecond, so frames cost time as real work
 * would.
 */
#include "platform/FramePace.h"

#include <gtest/gtest.h>

#include "support/Stage.h"

namespace plorx {
namespace {

// Every frame takes a millisecond.
struct FramePaceTest : testing::Test {
  int framesOfAStep() {
    frames = 0;
    pace.step();
    return frames;
  }

  Stage stage;
  HandClocks clocks;
  FramePace pace{clocks, stage.director};
  int frames = 0;
  Timer work{0,
             [this](double) {
               ++frames;
               clocks.advance(0.001);
             },
             TimeBase::Real};
};

TEST_F(FramePaceTest, AHurryFillsTheTimeBetweenTwoPicturesAndAddsNone) {
  EXPECT_EQ(framesOfAStep(), 1);
  stage.director.hurry();
  // At 60 pictures a second there are about 16.7 ms between two of them, which has room for some
  // 17 frames of 1 ms.
  EXPECT_NEAR(framesOfAStep(), 17, 1);
  EXPECT_NEAR(stage.director.time(), clocks.monotonic(), 0.0011);
  clocks.advance(0.3);
  framesOfAStep();
  EXPECT_EQ(framesOfAStep(), 1) << "a server that does not answer is waited for calmly";
}

TEST_F(FramePaceTest, AHurryReachesNeitherTheNextSceneNorABattle) {
  stage.director.hurry();
  stage.director.replaceScene(make<Scene>());
  EXPECT_EQ(framesOfAStep(), 1);
  stage.director.setFixedStep(Director::kFrameInterval);
  stage.director.hurry();
  EXPECT_EQ(framesOfAStep(), 1);
}

TEST_F(FramePaceTest, ABattleTakesItsTrueTimeHoweverSlowThePicturesAre) {
  stage.director.setFixedStep(Director::kFrameInterval);
  for (const double drawing : {0.002, 0.03, 0.1}) {
    framesOfAStep();
    const double begun = clocks.monotonic();
    int played = 0;
    while (clocks.monotonic() < begun + 1) {
      played += framesOfAStep();
      // Drawing takes at least what is left of the interval after one frame of 1 ms, as if waiting
      // for the screen.
      clocks.advance(std::max(drawing, Director::kFrameInterval - 0.001));
    }
    const double inPictures = clocks.monotonic() - begun;  // but for the last one
    // The allowance is one picture's worth of frames and one more: 7 for a drawing time of 0.1 s.
    EXPECT_NEAR(played, 60 * inPictures, 60 * drawing + 1) << drawing;
  }
  clocks.advance(60);
  // The halt of 60 s is worth 3600 battle frames, which must not be made up for.
  EXPECT_LT(framesOfAStep(), 10) << "after a halt it goes on where it stood";
}

}  // namespace
}  // namespace plorx
