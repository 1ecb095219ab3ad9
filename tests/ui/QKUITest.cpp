/*
 * Checks how screens find their nodes and how touches on them become clicks, then tabs, loading
 * bars, tips and the mask. A touch shows at once on a button, but its handler runs in a later
 * frame, so the tests step the stage between a tap and its check. In that gap a button can be
 * hidden, covered or tapped again, and many tests here are about just that. The clocks that time
 * double clicks are moved separately from the stage, and a test that taps a button repeatedly has
 * to move them on.
 */
#include "ui/QKUI.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/controls/Button.h"
#include "engine/controls/Panel.h"
#include "engine/controls/ProgressBar.h"
#include "engine/controls/Text.h"
#include "support/ToolkitStage.h"
#include "ui/LoadingBar.h"
#include "ui/ScreenTools.h"
#include "ui/TipsHelper.h"
#include "ui/View.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

class QKUITest : public testing::Test, protected ToolkitStage {
 protected:
  // The anchor in the corner makes the place the very area that can be touched, so a touch at {50,
  // 25} meets the middle of a node with the default place.
  template <class W = Node>
  Ref<W> add(Node& parent, const std::string& name, Rect place = {0, 0, 100, 50}) {
    auto node = make<W>();
    node->setName(name);
    node->setAnchor({0, 0});
    node->setPosition(place.x, place.y);
    node->setContentSize({place.width, place.height});
    parent.addChild(node);
    return node;
  }
  Scene& scene() { return stage.scene(); }
};

TEST_F(QKUITest, DirectChildrenComeFirstAndThenEachSubtree) {
  const auto first = add(scene(), "first"), second = add(scene(), "second");
  const auto deep = add(*add(*first, "inner"), "A");
  const auto shallow = add(*second, "A");
  // The deep node is found before the shallow one, because the whole subtree of the first child is
  // searched before the second child.
  EXPECT_EQ(QKUI::getChildByName(scene(), "A"), deep.get());
  const auto direct = add(scene(), "A");
  EXPECT_EQ(QKUI::getChildByName(scene(), "A"), direct.get());
  // getWidget goes through the tree in order and does not prefer direct children. It can also
  // return the node it starts from, which getChildByName does not.
  EXPECT_EQ(QKUI::getWidget(scene(), "A"), deep.get());
  EXPECT_EQ(QKUI::getWidget(*deep, "A"), deep.get());
  EXPECT_EQ(QKUI::getChildByName(*second, "A"), shallow.get());
  EXPECT_EQ(QKUI::getChildByName(*shallow, "A"), nullptr);
}

TEST_F(QKUITest, WhatIsMissingIsNamed) {
  const auto ui = QKUI::getUI("1commonresource/tipsviewlayer");
  const auto messageOf = [&](auto look) {
    try {
      look();
    } catch (const ScriptError& error) {
      return std::string(error.what());
    }
    // An empty text means that nothing was thrown, which fails each of the comparisons below.
    return std::string();
  };
  EXPECT_EQ(messageOf([&] { QKUI::need<Text>(*ui, "gone"); }),
            "1commonresource/tipsviewlayer: there is no Text 'gone'");
  EXPECT_EQ(messageOf([&] { QKUI::need<Button>(*ui, "Text_1"); }),
            "1commonresource/tipsviewlayer: 'Text_1' is a Text, not a Button");
  EXPECT_EQ(messageOf([&] { View(*ui).all("Text_", 3); }),
            "1commonresource/tipsviewlayer: there is no Node 'Text_2'");
  EXPECT_THAT(messageOf([] { QKUI::getUI("1login/gone"); }), testing::HasSubstr("1login/gone"));
}

TEST_F(QKUITest, ADoubleClickIsLoggedButHandledOnce) {
  const auto button = add<Button>(scene(), "get");
  int clicks = 0;
  QKUI::bindBTN(*button, scene(), "领取").cb_click = [&](Button&) { ++clicks; };
  // Moves the double click clock and the stage together, then checks the press, the release and
  // the frame after it one by one.
  const auto tap = [&](double later) {
    clocks.advance(later);
    stage.seconds(later);
    stage.press({50, 25});
    EXPECT_FLOAT_EQ(button->scaleX(), 0.92f);
    const int before = clicks;
    stage.release({50, 25});
    EXPECT_FLOAT_EQ(button->scaleX(), 1);
    EXPECT_EQ(clicks, before);
    stage.frames();
    return clicks - before;
  };
  EXPECT_EQ(tap(0), 1);
  EXPECT_EQ(tap(0.3), 0);
  // This tap comes 0.2 seconds after the ignored one but 0.5 after the one that was handled. The
  // time counts from the last handled click, so an ignored click does not prolong the wait.
  EXPECT_EQ(tap(0.2), 1);
  // The ignored click is heard as well.
  EXPECT_EQ(sound.played.size(), 3u);
}

TEST_F(QKUITest, TwoTapsInOneSlowFrameAreHandledInTurn) {
  int clicks = 0;
  QKUI::bindWidgetTouch(*add<Panel>(scene(), "row"), scene(), "行").cb_click = [&](Widget&) {
    ++clicks;
  };
  for (int tap = 0; tap < 2; ++tap) {
    stage.director.queueInput({InputEvent::TouchBegan, {50, 25}});
    stage.director.queueInput({InputEvent::TouchEnded, {50, 25}});
  }
  // The second tap waits for its turn: two frames handle one click and the third handles the
  // other, though both taps came in together.
  stage.frames(2);
  EXPECT_EQ(clicks, 1);
  stage.frames();
  EXPECT_EQ(clicks, 2);
}

TEST_F(QKUITest, AButtonThatIsHiddenBeforeItsClickIsHandledDoesNothing) {
  const auto button = add<Button>(scene(), "arrow");
  int clicks = 0;
  QKUI::bindBTN(*button, scene(), "箭头").cb_click = [&](Button&) { ++clicks; };
  stage.press({50, 25});
  stage.release({50, 25});
  // The sound has been played by now, but whether the button is visible is asked again when the
  // click is handled.
  button->setVisible(false);
  stage.frames();
  EXPECT_EQ(sound.played.size(), 1u);
  EXPECT_EQ(clicks, 0);
}

// A finger can be on the next button before the first one's request brings the wait for its answer,
// or before the screen has opened something over itself.
TEST_F(QKUITest, AFingerFasterThanTheFramesMeetsWhatItsLastClickHasBrought) {
  using enum InputEvent::Kind;
  std::vector<std::string> bought;
  const auto screen = add(scene(), "screen");
  // One cover lies over the whole scene, the other inside the screen next to the buttons. play()
  // hides both before each run.
  const Ref<Node> wait = QKUI::getUI("waitingnet"), popup = QKUI::getUI("waitingnet");
  scene().addChild(wait, 1);
  screen->addChild(popup, 1);
  Node* brought = nullptr;
  const auto bind = [&](const std::string& name, float x) {
    const auto button = add<Button>(*screen, name, {x, 0, 100, 50});
    QKUI::bindBTN(*button, scene(), "购买", false, 0).cb_click = [&, name](Button&) {
      bought.push_back(name);
      if (brought) brought->setVisible(true);
    };
  };
  bind("first", 0);
  bind("second", 200);
  const Vec2 first{50, 25}, second{250, 25};
  // Each inner list holds the events of one frame: both taps in one frame; the second finger down
  // in the first frame but lifted two frames later; a tap per frame; and the second tap spread
  // over two frames.
  const std::vector<std::vector<InputEvent>> courses[] = {
      {{{TouchBegan, first}, {TouchEnded, first}, {TouchBegan, second}, {TouchEnded, second}}},
      {{{TouchBegan, first}, {TouchEnded, first}, {TouchBegan, second}},
       {},
       {{TouchEnded, second}}},
      {{{TouchBegan, first}, {TouchEnded, first}}, {{TouchBegan, second}, {TouchEnded, second}}},
      {{{TouchBegan, first}, {TouchEnded, first}}, {{TouchBegan, second}}, {{TouchEnded, second}}}};
  for (const auto& frames : courses) {
    const auto play = [&](Node* cover) {
      brought = cover;
      bought.clear();
      for (const auto& each : {wait, popup}) each->setVisible(false);
      // Keeps a run from being taken for a double click of the run before.
      clocks.advance(1);
      for (const std::vector<InputEvent>& frame : frames) {
        for (const InputEvent& event : frame) stage.director.queueInput(event);
        stage.frames();
      }
      stage.seconds(1);
      return bought;
    };
    EXPECT_THAT(play(nullptr), testing::ElementsAre("first", "second"));
    // Whatever the first click has brought must stop the second, even where that finger was
    // already down on its button before the cover appeared.
    EXPECT_THAT(play(wait.get()), testing::ElementsAre("first"));
    EXPECT_THAT(play(popup.get()), testing::ElementsAre("first"));
  }
}

TEST_F(QKUITest, AHandlerMayRemoveItsScreenAndAFailingOneEndsAlone) {
  auto screen = add<Panel>(scene(), "screen");
  const auto close = add<Button>(*screen, "close");
  bool closed = false;
  QKUI::bindBTN(*close, *screen, "关闭").cb_click = [&](Button&) {
    screen->removeFromParent();
    // The handler drops the last reference to the screen that its binding belongs to. The line
    // after this one shows that it still runs to its end.
    screen = nullptr;
    closed = true;
  };
  stage.tap(*close);
  stage.frames();
  EXPECT_TRUE(closed);

  const auto bad = add<Button>(scene(), "bad");
  int calls = 0;
  QKUI::bindBTN(*bad, scene(), "出错", false, 0).cb_click = [&](Button&) {
    ++calls;
    throw ScriptError("no such card");
  };
  for (int i = 0; i < 2; ++i) {
    clocks.advance(1);
    stage.tap(*bad);
    stage.frames();
  }
  // The error of the first click is reported and the binding stays in use, so the second click
  // fails in the same way instead of being lost.
  EXPECT_EQ(calls, 2);
  EXPECT_EQ(stage.errors, (std::vector<std::string>{"no such card", "no such card"}));
}

TEST_F(QKUITest, ADisabledButtonGetsItsFirstColoursBack) {
  const auto button = add<Button>(scene(), "go");
  const auto title = add<Text>(*button, "label_title");
  title->setColor(Color::rgb(0xFFD27A));
  title->setOutline(Color::rgb(0x4C1F0E), 2);
  QKUI::setState(*button, true);
  // Disabling twice must not take the white of the disabled state for the first colour, or
  // enabling would bring back white.
  QKUI::setState(*button, true);
  EXPECT_FALSE(button->enabled());
  EXPECT_EQ(title->color(), Color::rgb(0xFFFFFF));
  QKUI::setState(*button, false);
  EXPECT_TRUE(button->enabled());
  EXPECT_EQ(title->color(), Color::rgb(0xFFD27A));
  EXPECT_EQ(title->style().stroke, Color::rgb(0x4C1F0E));
}

TEST_F(QKUITest, ATabMovesOnlyWhenTheScreenAgrees) {
  std::vector<Ref<Button>> tabs;
  for (int i = 0; i < 3; ++i) {
    tabs.push_back(add<Button>(scene(), "tab", {100, 100.f * static_cast<float>(i), 80, 50}));
  }
  bool agree = false;
  // Positions count from 1, so the 2 chooses tabs[1]. The chosen tab is moved by the offset, from
  // 100 to 90, and the others stay where they are.
  QKUI::bindTabEx([&](Button&, int, std::span<Button* const>) { return agree; }, 2, {10, 0}, "类别",
                  {tabs[0].get(), tabs[1].get(), tabs[2].get()});
  const auto places = [&] {
    return std::vector{tabs[0]->position().x, tabs[1]->position().x, tabs[2]->position().x};
  };
  EXPECT_EQ(places(), (std::vector{100.f, 90.f, 100.f}));
  stage.tap(*tabs[0]);
  // The screen refused, so neither tab has moved. Once it agrees, the old tab goes back to 100 as
  // the new one comes forward.
  EXPECT_EQ(places(), (std::vector{100.f, 90.f, 100.f}));
  agree = true;
  stage.tap(*tabs[0]);
  EXPECT_EQ(places(), (std::vector{90.f, 100.f, 100.f}));
  EXPECT_FALSE(tabs[0]->bright());
}

TEST_F(QKUITest, APlainTabIsChosenAtOnceAndToldInTheNextFrame) {
  const auto first = add<Button>(scene(), "tab"), second = add<Button>(scene(), "tab", {200, 0});
  // The place {200, 0} names no width or height, so both tabs get a size here that a tap can meet.
  for (const auto& tab : {first, second}) tab->setContentSize({80, 50});
  std::vector<int> told;
  QKUI::bindTab(scene(), [&](Button&, int position) { told.push_back(position); }, "类别",
                {first.get(), second.get()});
  for (const int position : {2, 1}) {
    told.clear();
    stage.tap(position == 2 ? *second : *first);
    // The chosen tab is the one that is not bright. This changes with the tap itself, while the
    // screen is told in the next frame.
    EXPECT_EQ(first->bright(), position == 2);
    EXPECT_EQ(second->bright(), position == 1);
    EXPECT_TRUE(told.empty());
    stage.frames();
    EXPECT_EQ(told, std::vector{position});
  }
}

TEST_F(QKUITest, ALoadingBarStopsOneStepPastItsTarget) {
  const auto bar = add<ProgressBar>(scene(), "bar");
  LoadingBar& loading = QKUI::bindLoadingBar(*bar);
  loading.setMaxValue(200);
  int ended = 0;
  std::vector<int> seen;
  loading.setOnProgressEndedListener([&] { ++ended; });
  loading.setOnValueChangedListener([&](int percent) { seen.push_back(percent); });
  loading.startProgressFromTo(0, 4);
  stage.frames(20);
  // Five changes are told on the way to 4, which fits the values 1 to 5 of 200 cut to whole
  // percent: 0, 1, 1, 2, 2.
  EXPECT_EQ(seen, (std::vector{0, 1, 1, 2, 2}));
  EXPECT_EQ(ended, 1);
  bar->removeFromParent();
  // Once the bar has left the scene, a new value is no longer told, so there are still five.
  loading.setValue(100);
  stage.frames();
  EXPECT_EQ(seen.size(), 5u);
}

TEST_F(QKUITest, AnImageClicksWhereverTheTouchEnds) {
  const auto image = add(scene(), "icon");
  std::string heard;
  auto& bound = QKUI::bindImageTouch(*image, scene(), "头像");
  bound.cb_click = [&](Node&) { heard += "click "; };
  // The touch ends far outside the image and counts as a click all the same.
  stage.drag({50, 25}, {300, 300});
  stage.frames();
  bound.onEnded = [&](Node&) { heard += "ended "; };
  // Once onEnded is set it takes the place of cb_click, so this tap adds no second "click ".
  stage.tap(*image);
  stage.frames();
  bound.qk_enable = false;
  stage.tap(*image);
  EXPECT_EQ(heard, "click ended ");
}

TEST_F(QKUITest, TipsStandAboveAllAndGoOnTheirOwnClock) {
  add(scene(), "dialog")->setLocalZ(6000000);
  stage.director.setTimeScale(2.5);  // as in a fast battle
  TipsHelper::createPopTipsView("材料不足");
  TipsHelper::createPopTipsView("购买成功", 1.5);
  ASSERT_EQ(scene().children().size(), 3u);
  EXPECT_EQ(scene().children().back()->localZ(), 6000002);
  // Had the time scale counted, 1.1 seconds would have run as 2.75 and taken the tip of 1.5
  // seconds away too.
  stage.seconds(1.1);
  EXPECT_EQ(scene().children().size(), 2u);
  stage.seconds(1);
  EXPECT_EQ(scene().children().size(), 1u);
}

TEST_F(QKUITest, TipsLeaveEachOtherRoom) {
  for (const char* words : {"金钱不足", "材料不足", "金钱不足"}) {
    TipsHelper::createPopTipsView(words);
  }
  ASSERT_EQ(scene().children().size(), 2u) << "nothing is said twice";
  const auto plate = [&](int tip) {
    return QKUI::need(*scene().children().at(tip), "pop_tip").worldBox();
  };
  // The earlier tip lies wholly above the later one.
  EXPECT_GE(plate(0).y, plate(1).y + plate(1).height);
}

TEST_F(QKUITest, TheMaskHoldsTouchesBackForFiveSecondsAtMost) {
  int clicks = 0;
  const auto button = add<Button>(scene(), "below");
  button->setClickHandler([&] { ++clicks; });
  showMask();
  stage.seconds(4);
  // Showing the mask again does not start its time anew: 4 + 1.1 seconds after the first call the
  // button can be tapped, where a fresh five seconds would still hold it back.
  showMask();
  stage.tap(*button);
  EXPECT_EQ(clicks, 0);
  stage.seconds(1.1);
  stage.tap(*button);
  EXPECT_EQ(clicks, 1);

  // Taken away early, it leaves nothing that could end the next one too soon.
  showMask();
  stage.seconds(2);
  hideMask();
  showMask();
  // The time of the mask taken away would run out 3 seconds into this one. The tap after 4 seconds
  // is still held back, so the old end no longer counts.
  stage.seconds(4);
  stage.tap(*button);
  EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace plorx
