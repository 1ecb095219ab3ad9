/*
 * Checks touch callbacks and greying on real widgets: taps go through the stage and leave their
 * trace in m_calls, and colours are read from a rendered picture.
 */
#include "runtime/WidgetTools.h"

#include <gtest/gtest.h>

#include "engine/draw/SoftRenderer.h"
#include "runtime/Values.h"
#include "support/Stage.h"

namespace plorx {
namespace {

class WidgetToolsTest : public testing::Test {
 protected:
  // The place is relative to the parent.
  Ref<Widget> add(Node& parent, Rect place) {
    const Ref<Widget> widget = make<Widget>();
    widget->setPosition(place.x, place.y);
    widget->setContentSize({place.width, place.height});
    parent.addChild(widget);
    return widget;
  }

  Stage m_stage;
  std::string m_calls;
};

TEST_F(WidgetToolsTest, ACoveringLayerKeepsTouchesToItself) {
  const Ref<Widget> below = add(m_stage.scene(), {100, 100, 50, 50});
  setWdigetTouchEndCallback(*below, [this](Widget&) { m_calls += "below "; }, "press below");
  m_stage.tap({120, 120});
  EXPECT_EQ(m_calls, "below ");
  // It covers the whole stage and lies above the first widget because it was added later. Having
  // no callback, it swallows the tap in silence.
  const Ref<Widget> layer = add(m_stage.scene(), {0, 0, 1136, 640});
  setSwallowTouches(*layer, true);
  m_stage.tap({120, 120});
  EXPECT_EQ(m_calls, "below ");
  // A child of the swallowing layer must still get its touches.
  const Ref<Widget> inside = add(*layer, {100, 100, 50, 50});
  setWidgetTouchCallback(
      *inside,
      [this](Widget&, Widget::TouchEvent event) {
        m_calls += std::to_string(static_cast<int>(event)) + " ";
      },
      "press inside");
  m_stage.tap({120, 120});
  EXPECT_EQ(m_calls, "below 0 2 ");  // began, ended
}

TEST_F(WidgetToolsTest, GreyReachesOneLevelDown) {
  const Ref<Widget> button = add(m_stage.scene(), {0, 0, 30, 10});
  // Each lies 10 further right than its parent, so on the stage they begin at 0, 10 and 20, and x
  // = 5, 15 and 25 show one each.
  const Ref<Widget> label = add(*button, {10, 0, 20, 10}), picture = add(*label, {10, 0, 10, 10});
  // All three share this frame, so grey has to belong to the widget; changing the texture would
  // turn the picture grey too.
  const auto red =
      make<SpriteFrame>(make<Texture>("red", Bitmap(10, 10, Color3B_RED), Size{10, 10}));
  for (const Ref<Widget>& widget : {button, label, picture}) widget->setPicture(red);

  SoftRenderer renderer;
  m_stage.director.setRenderer(&renderer);
  const auto colors = [&] {
    m_stage.frames();
    const Bitmap shown = renderer.screenshot();
    // Rows count from the top here, so y = 5 on the stage of height 640 is row 635.
    return std::vector<Color>{shown.at(5, 635), shown.at(15, 635), shown.at(25, 635)};
  };
  const Color grey = Color3B_RED.grey();
  setWidgetGray(*button);
  EXPECT_EQ(colors(), (std::vector<Color>{grey, grey, Color3B_RED}));
  setWidgetGray(*button, false);
  EXPECT_EQ(colors(), std::vector<Color>(3, Color3B_RED));
  // The director outlives the local renderer and must let go of it first.
  m_stage.director.setRenderer(nullptr);
}

}  // namespace
}  // namespace plorx
