/*
 * Checks when a widget counts a touch as a click. The fixture builds widgets that append their
 * name to one string when clicked, and the tests press, move and release on a stage and compare
 * that string. Beyond plain hits they cover fast taps while the screen changes, widgets that are
 * removed, hidden or disabled while held, handlers that throw or take down their own screen, and
 * clones.
 */
#include "engine/controls/Widget.h"

#include <gtest/gtest.h>

#include "engine/scene/Touch.h"
#include "support/Stage.h"

namespace plorx {
namespace {

using Touches = Widget::Touches;
using TouchEvent = Widget::TouchEvent;

class WidgetTest : public testing::Test {
 protected:
  // The rectangle is in the coordinates of the parent. The click handler keeps a reference to the
  // fixture, so the fixture must outlive the clicks.
  Ref<Widget> add(Node& parent, const std::string& name, Rect place, Touches touches) {
    auto widget = make<Widget>();
    widget->setName(name);
    widget->setPosition(place.x, place.y);
    widget->setContentSize({place.width, place.height});
    widget->setTouches(touches);
    widget->setClickHandler([this, name] { clicks += name; });
    parent.addChild(widget);
    return widget;
  }

  Stage stage;
  std::string clicks;
};

TEST_F(WidgetTest, OnlyWhatThePlayerCanSeeAndUseIsClicked) {
  const auto low = add(stage.scene(), "l", {0, 0, 200, 200}, Touches::On);
  const auto top = add(stage.scene(), "t", {0, 0, 100, 100}, Touches::On);
  const auto inner = add(*top, "i", {50, 50, 100, 100}, Touches::On);
  const auto tapped = [&](Vec2 at) {
    clicks.clear();
    stage.tap(at);
    return clicks;
  };
  EXPECT_EQ(tapped({20, 20}), "t");
  // The inner widget reaches from 50 to 150 and so sticks out of its parent, where it can still be
  // hit until the parent clips.
  EXPECT_EQ(tapped({120, 120}), "i");
  top->setClipping(true);
  EXPECT_EQ(tapped({120, 120}), "l");
  EXPECT_EQ(tapped({70, 70}), "i");
  inner->setTouches(Touches::Through);
  // Through means that the inner widget is clicked and the touch then goes on to the one behind
  // it.
  EXPECT_EQ(tapped({70, 70}), "it");
  top->setEnabled(false);
  // Disabling the parent takes its child out as well, so the touch falls to the widget below both.
  EXPECT_EQ(tapped({70, 70}), "l");
  top->setEnabled(true);
  top->setVisible(false);
  EXPECT_EQ(tapped({70, 70}), "l");
  top->setVisible(true);
  top->setScale(0);  // about to pop up
  EXPECT_EQ(tapped({70, 70}), "l");
  low->setTouches(Touches::Off);
  EXPECT_EQ(tapped({70, 70}), "");
}

TEST_F(WidgetTest, TheSecondHalfOfADoubleTapIsNotForWhatHasAppeared) {
  const auto ground = add(stage.scene(), "ground ", {0, 0, 400, 400}, Touches::On);
  // The second half waits for as long as the frame before it takes.
  const auto doubleTap = [&](double frame = Director::kFrameInterval) {
    clicks.clear();
    // The pause keeps the first tap from passing as the second half of the one before.
    stage.seconds(0.5);
    stage.press({50, 50});
    stage.release({50, 50});
    // The second press is queued before the step, so it is already waiting when the frame of the
    // given length runs.
    stage.director.queueInput({InputEvent::TouchBegan, {50, 50}});
    stage.director.step(frame);
    stage.release({50, 50});
    return clicks;
  };
  EXPECT_EQ(doubleTap(), "ground ground ") << "the same control hears both";

  auto button = add(stage.scene(), "", {0, 0, 100, 100}, Touches::On);
  const auto onClick = [&](std::function<void()> act) {
    button->setClickHandler([this, act] {
      clicks += "button ";
      act();
    });
  };
  Ref<Widget> popup;
  onClick([&] { popup = add(stage.scene(), "popup ", {0, 0, 400, 400}, Touches::On); });
  // Had the popup heard the second half, its name would follow in the string.
  EXPECT_EQ(doubleTap(), "button ") << "a popup opens over it";
  popup->removeFromParent();
  EXPECT_EQ(doubleTap(0.5), "button ") << "and takes its time";
  // The comma operator taps first and reads the clicks afterwards. They were not cleared in
  // between, so "button " is left over from the double tap.
  EXPECT_EQ((stage.tap(Vec2{50, 50}), clicks), "button popup ") << "a later tap is meant for it";
  popup->removeFromParent();
  onClick([&] { button->setEnabled(false); });
  EXPECT_EQ(doubleTap(), "button ") << "what lies below appears";
  button->setEnabled(true);
  // The test's own reference keeps the button alive after it has left the stage in its own click.
  onClick([&] { button->removeFromParent(); });
  EXPECT_EQ(doubleTap(), "button ");
}

TEST_F(WidgetTest, WhatIsTappedFastOnPurposeGoesOnWorking) {
  const auto window = make<Node>();
  stage.scene().addChild(window);
  const auto tapFast = [&](std::vector<Vec2> places) {
    clicks.clear();
    stage.seconds(0.5);
    for (const Vec2 at : places) {
      stage.press(at);
      stage.release(at);
    }
    return clicks;
  };
  // A refresh builds the row anew.
  Ref<Widget> row;
  // A named std::function, because the click handler inside has to call it again. It replaces row
  // while the handler of the old row is still running.
  std::function<void()> build = [&] {
    if (row) row->removeFromParent();
    row = add(*window, "more", {0, 0, 100, 40}, Touches::On);
    row->setClickHandler([&] {
      clicks += '+';
      build();
    });
  };
  build();
  // Each new row has the name and the place of the one before, and so the fast taps go on
  // counting.
  EXPECT_EQ(tapFast({{50, 20}, {50, 20}, {52, 21}, {50, 20}}), "++++");
  // Another row comes to stand there.
  row->setClickHandler([&] {
    clicks += '-';
    row->setPosition(0, 40);
    add(*window, "more", {0, 0, 100, 40}, Touches::On);
  });
  // The newcomer has the name and place of the old row, but the old row still exists elsewhere. A
  // click on the newcomer would add "more", so a lone '-' shows that the second tap did nothing.
  EXPECT_EQ(tapFast({{50, 20}, {50, 20}}), "-");
  EXPECT_EQ(tapFast({{50, 41}, {50, 61}}), "--") << "the button has moved, and the finger with it";

  // A keypad with small keys.
  add(stage.scene(), "1", {200, 0, 20, 20}, Touches::On);
  add(stage.scene(), "2", {220, 0, 20, 20}, Touches::On);
  // The finger goes 10 units from one key to the other. Both keys stood there before the first
  // tap, so no click is held back.
  EXPECT_EQ(tapFast({{215, 10}, {225, 10}, {225, 10}, {215, 10}}), "1221");
}

TEST_F(WidgetTest, AReleaseElsewhereIsNoClick) {
  const auto widget = add(stage.scene(), "w", {0, 0, 100, 100}, Touches::On);
  std::vector<TouchEvent> heard;
  widget->setTouchHandler([&](TouchEvent event, Touch&) { heard.push_back(event); });
  stage.press({50, 50});
  EXPECT_TRUE(widget->pressed());
  stage.moveTo({150, 50});
  EXPECT_FALSE(widget->pressed());
  stage.release({150, 50});
  // A release outside the widget is told as Cancelled, not as an end.
  EXPECT_EQ(heard, (std::vector{TouchEvent::Began, TouchEvent::Moved, TouchEvent::Cancelled}));
  EXPECT_EQ(clicks, "");
}

TEST_F(WidgetTest, OneThatLeavesTheStageWhileItIsHeldIsToldSo) {
  const auto screen = make<Node>();
  stage.scene().addChild(screen);
  const auto widget = add(*screen, "w", {0, 0, 100, 100}, Touches::On);
  std::vector<TouchEvent> heard;
  widget->setTouchHandler([&](TouchEvent event, Touch&) { heard.push_back(event); });
  stage.press({50, 50});
  widget->removeFromParent();
  // Taken off and put back within the same frame, the widget keeps its touch and hears of no
  // cancel.
  screen->addChild(widget);  // a refresh
  stage.frames();
  EXPECT_EQ(heard, std::vector{TouchEvent::Began});
  screen->removeFromParent();
  // Once a frame has passed with the widget off the stage, it is told. The release after that adds
  // no further event.
  stage.frames();
  EXPECT_EQ(heard, (std::vector{TouchEvent::Began, TouchEvent::Cancelled}));
  stage.release({50, 50});
  EXPECT_EQ(heard.size(), 2u);
}

TEST_F(WidgetTest, WhatCannotBeUsedAnyMoreIsNotClicked) {
  const auto panel = add(stage.scene(), "p", {0, 0, 100, 100}, Touches::On);
  const auto button = add(*panel, "b", {0, 0, 100, 100}, Touches::On);
  TouchEvent last{};
  button->setTouchHandler([&](TouchEvent event, Touch&) { last = event; });
  // Pairs of a step that makes the button unusable and one that undoes it, so the next round
  // starts from a working button.
  const std::pair<std::function<void()>, std::function<void()>> cases[] = {
      {[&] { button->setEnabled(false); }, [&] { button->setEnabled(true); }},
      {[&] { panel->setEnabled(false); }, [&] { panel->setEnabled(true); }},
      {[&] { panel->setVisible(false); }, [&] { panel->setVisible(true); }},
      {[&] { button->setTouches(Touches::Off); }, [&] { button->setTouches(Touches::On); }},
  };
  for (const auto& [take, giveBack] : cases) {
    // The press sets last to Began, so a Cancelled left from the round before cannot satisfy the
    // check below.
    stage.press({50, 50});
    take();
    stage.release({50, 50});
    EXPECT_EQ(last, TouchEvent::Cancelled);
    EXPECT_FALSE(button->pressed());
    giveBack();
  }
  EXPECT_EQ(clicks, "");
  // With everything given back, an ordinary tap must click again.
  stage.tap(*button);
  EXPECT_EQ(clicks, "b");
}

TEST_F(WidgetTest, AnErrorInAHandlerLosesNoClick) {
  const auto widget = add(stage.scene(), "w", {0, 0, 100, 100}, Touches::On);
  widget->setTouchHandler([](TouchEvent, Touch&) { throw ScriptError("no such row"); });
  stage.tap(*widget);
  EXPECT_EQ(clicks, "w");
  EXPECT_FALSE(widget->pressed());
  // The handler throws at the press and again at the release. Both errors are collected, and the
  // click still happens.
  EXPECT_EQ(stage.errors.size(), 2u);
}

TEST_F(WidgetTest, AClickMayRemoveItsOwnScreen) {
  Ref<Node> screen = make<Layer>();
  stage.scene().addChild(screen);
  const auto close = add(*screen, "c", {0, 0, 100, 100}, Touches::On);
  close->setClickHandler([this, &screen] {
    // The handler gives up the stage's reference to the screen and then the test's own, while the
    // click on a child of that screen is still in progress.
    screen->removeFromParent();
    screen = nullptr;
    clicks += "closed";
  });
  stage.tap(*close);
  EXPECT_EQ(clicks, "closed");
  EXPECT_TRUE(stage.scene().children().empty());
  EXPECT_TRUE(stage.errors.empty());
}

TEST_F(WidgetTest, ACloneHasWhatTheLayoutMadeAndNoCallbacks) {
  const auto row = add(stage.scene(), "row", {0, 0, 100, 100}, Touches::On);
  // Children marked like this are copied into a clone. The one added below without the mark is
  // left out.
  add(*row, "made", {10, 10, 20, 20}, Touches::On)->setMadeByLayout();
  add(*row, "added", {0, 0, 5, 5}, Touches::On);
  const Ref<Widget> copy = row->clone<Widget>();
  ASSERT_EQ(copy->children().size(), 1u);
  const auto* made = copy->getChildByName<Widget>("made");
  ASSERT_NE(made, nullptr);
  EXPECT_EQ(made->getBoundingBox(), (Rect{10, 10, 20, 20}));
  // With the original gone, the tap can reach the copy alone. Both the copy and its child "made"
  // lie under the point, and silence shows that no click handler was copied.
  row->removeFromParent();
  stage.scene().addChild(copy);
  stage.tap({15, 15});
  EXPECT_EQ(clicks, "");
}

}  // namespace
}  // namespace plorx
