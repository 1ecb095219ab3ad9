/*
 * Plays effects on the stage and compares the events they tell, and at which frame. The drawn one
 * is a layout text put in place of a file, whose single pass of 30 frames lasts a second. An
 * effect without a drawing has to tell its events as well, since callers wait for them.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/ToolkitStage.h"
#include "ui/QKUI.h"

namespace plorx {
namespace {

using testing::ElementsAre;

class EffectsTest : public testing::Test, protected ToolkitStage {
 protected:
  // Two events in a second.
  static constexpr const char* kDrawn = R"(<layout size="10 10"><timeline frames="30" fps="30">
    <event at="15" name="kaishi"/><event at="30" name="end"/></timeline></layout>)";

  std::vector<std::string> told;
  std::function<void(int)> tell(const std::string& event) {
    return [=, this](int frame) { told.push_back(event + " " + std::to_string(frame)); };
  }
};

TEST_F(EffectsTest, TheFirstEventTakesAnEffectAway) {
  files.instead["res/layout/effects/drawn.xml"] = kDrawn;
  const auto effect =
      QKUI::createOneTimesEffect("drawn", 0, 30, true, [&](int, std::string_view event) {
        EXPECT_EQ(event, "kaishi");
        told.emplace_back(event);
      });
  stage.scene().addChild(effect);
  // Two seconds would reach "end" at frame 30 too, but the effect has already gone with "kaishi"
  // at frame 15.
  stage.seconds(2);
  EXPECT_FALSE(effect->parent());
  EXPECT_THAT(told, ElementsAre("kaishi"));
}

TEST_F(EffectsTest, ALoopTellsItsEventsInEveryPass) {
  files.instead["res/layout/effects/drawn.xml"] = kDrawn;
  stage.scene().addChild(QKUI::createEffectWithEvent("drawn", 0, 30, true, {{"end", tell("end")}}));
  // Two whole passes and half of a third, which has not come to frame 30 yet.
  stage.seconds(2.5);
  EXPECT_THAT(told, ElementsAre("end 30", "end 30"));
}

TEST_F(EffectsTest, AnEffectThatNobodyHasDrawnTellsItsEventsAllTheSame) {
  // Without a timeline the events are spread evenly over the frames asked for: two events between
  // 10 and 40 fall at 25 and 40.
  stage.scene().addChild(QKUI::createEffectWithEvent(
      "not drawn", 10, 40, false, {{"kaishi", tell("kaishi")}, {"end", tell("end")}}));
  stage.seconds(2);
  EXPECT_THAT(told, ElementsAre("kaishi 25", "end 40"));

  // The wait is cut to 90 frames, so the event that would come at frame 3000 is told within the 4
  // seconds.
  stage.scene().addChild(
      QKUI::createEffectWithEvent("long", 0, 3000, false, {{"long", tell("long")}}));
  stage.seconds(4);
  EXPECT_EQ(told.back(), "long 90") << "nobody waits minutes for nothing to be seen";
}

}  // namespace
}  // namespace plorx
