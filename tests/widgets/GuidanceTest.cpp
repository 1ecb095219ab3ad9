/*
 * Checks how the player is led through the game: a finger that points at a button, a ring, spoken
 * words, plots, and screens that follow the guides in turn. The tests lay their own buttons on a
 * mask layout, start a guide and then let frames pass, tap and look at GuideTip::live() or at
 * three counters. Progress is set through finish, which hands GuideData the list of guides that
 * are done. The constructor clears that list, so a test begins without finished guides unless it
 * names some.
 */
#include "widgets/guide/Guidance.h"

#include "engine/controls/Button.h"
#include "engine/controls/ListView.h"
#include "engine/controls/Text.h"
#include "msgguide.pb.h"
#include "player/guide/GuideData.h"
#include "PlayerStage.h"
#include "widgets/guide/CPlotLayer.h"

namespace plorx {
namespace {

class GuidanceTest : public PlayerStage {
 protected:
  GuidanceTest() : ui(View(scene()).addLayout("1commonresource/mask")) { finish(""); }

  View button(const View& parent, Vec2 at, int& clicks) {
    const Ref<Button> made = make<Button>();
    made->setContentSize({100, 60});
    made->setAnchor({0.5f, 0.5f});
    made->setPosition(at);
    const View view = parent.addItem(View(*made));
    view.bindBTN("按钮", [&clicks] { ++clicks; });
    return view;
  }
  void tapAt(Vec2 at) {
    stage.tap(at);
    stage.frames();
  }
  // Where the finger points, once it has come.
  std::optional<Vec2> finger() {
    // The finger does not come in the frame that asks for it, so a caller that compares positions
    // lets these six frames pass as well.
    stage.frames(6);
    const GuideTip* tip = GuideTip::live();
    // Empty covers three cases: there is no tip, the tip points at nothing, or its picture is
    // hidden for the moment.
    if (!tip || !tip->points() || !tip->ui["Image_1"]->shown()) return {};
    return tip->ui["Image_1"]->worldBox().center();
  }
  // Takes the ids as a comma-separated list, such as "1, 2"; an empty string gives an empty list.
  static void finish(const std::string& guides) {
    GuideData::getInstance().setMsgGuide(
        read<MsgAnsGuide>("opt: 2 guide_info { guide_id: [" + guides + "] }"));
  }
  Callback<> counting() {
    return {&scene(), [this] { ++calls; }};
  }

  View ui;
  int clicks = 0, others = 0, calls = 0;
};

TEST_F(GuidanceTest, OnlyTheTargetTakesATapAndOnlyOnce) {
  // The corner button's centre lies 16 from the right edge of the 1136 wide screen and 10 from the
  // bottom. The finger is held back to 50 from both edges, hence {1086, 50}.
  const View first = button(ui, {300, 300}, clicks), corner = button(ui, {1120, 10}, others);
  pointAt(corner);
  EXPECT_EQ(finger(), (Vec2{1086, 50}));
  // The handler lays the next overlay while the tap on the first is still being handled. Clearing
  // away the first must not take the second along.
  pointAt(first, {&scene(), [&] {
                    ++calls;
                    pointAt(corner);
                  }});
  EXPECT_EQ(finger(), (Vec2{300, 300}));
  // The first tap hits the corner button, which is not the target yet, and does nothing. Of the
  // two on the target, one runs the handler in place of the button's own click, and the other is
  // swallowed.
  tapAt({1110, 20});
  for (int i = 0; i < 2; ++i) tapAt({300, 300});
  EXPECT_EQ(std::tuple(calls, clicks, others), std::tuple(1, 0, 0));

  stage.seconds(0.5);
  tapAt(finger().value());
  EXPECT_EQ(others, 1) << "the overlay that the handler has laid stays";
  // Straight after the tap on the corner the screen still swallows taps; half a second later the
  // first button works as usual.
  tapAt({300, 300});
  EXPECT_EQ(clicks, 0);
  stage.seconds(0.5);
  tapAt({300, 300});
  EXPECT_EQ(clicks, 1);
}

TEST_F(GuidanceTest, TheHandBeckonsWhenATapMissesTheTarget) {
  pointAt(button(ui, {300, 300}, clicks));
  ASSERT_TRUE(finger());
  const View pointer = GuideTip::live()->ui["pointer"];
  EXPECT_EQ(pointer->scaleX(), 1);
  tapAt({700, 300});
  stage.frames(2);
  // The pointer is caught in the middle of its swelling; half a second later it is back at its own
  // size.
  EXPECT_GT(pointer->scaleX(), 1);
  stage.seconds(0.5);
  EXPECT_EQ(pointer->scaleX(), 1);
}

TEST_F(GuidanceTest, TheFingerFindsItsButtonAndLeavesWithIt) {
  const Ref<ListView> list = show(make<ListView>(), {200, 200});
  list->setAnchor({0, 0});
  list->setContentSize({100, 200});
  View last;
  // Ten buttons of height 60 need 600 in a list 200 high, so the last one is out of sight until
  // the list is scrolled to it.
  for (int i = 0; i < 10; ++i) last = button(View(*list), {}, clicks);
  list->runAction(action::moveBy(0.5, {100, 0}));
  pointAt(last);
  // While the list is still sliding there is no finger, as it would point at a place that the
  // button is about to leave.
  EXPECT_FALSE(finger());
  stage.seconds(0.5);
  ASSERT_TRUE(finger());
  // The list ends at x 300 with a width of 100, so its middle is 350. Scrolled to the end, the
  // last button fills y 200 to 260, with its middle at 230.
  EXPECT_NEAR(finger()->x, 350, 0.1);
  EXPECT_NEAR(finger()->y, 230, 0.1);
  list->removeAllItems();
  stage.frames(2);
  EXPECT_EQ(scene().getChildByTag(GuideTipTagId), nullptr);
  EXPECT_TRUE(stage.errors.empty());
}

TEST_F(GuidanceTest, TheHandTurnsAwayFromTheNameOfItsButtonAndStaysOnTheScreen) {
  const struct {
    Vec2 button, name;
    // A button is 100 by 60, so a name at y -10 is below it and one at y 70 above it. In the third
    // case the name above would leave the hand below, but a button at y 60 has no room there. A
    // name in the middle changes nothing.
    float mirrored;
  } places[] = {{{300, 300}, {50, -10}, -1},
                {{300, 300}, {50, 70}, 1},
                {{300, 60}, {50, 70}, -1},
                {{300, 300}, {50, 30}, 1}};
  for (const auto& place : places) {
    const View target = button(ui, place.button, clicks);
    const Ref<Text> name = make<Text>("名字");
    name->setAnchor({0.5f, 0.5f});
    name->setPosition(place.name);
    target->addChild(name);
    pointAt(target);
    ASSERT_TRUE(finger());
    EXPECT_EQ(GuideTip::live()->ui["hand"]->scaleY(), place.mirrored);
    target->removeFromParent();
    // The tip needs a moment to notice that its button has gone before the next one is laid.
    stage.frames(2);
  }
}

TEST_F(GuidanceTest, TheFingerStepsBackWhileItsButtonCannotBeReached) {
  const View target = button(ui, {300, 300}, clicks);
  pointAt(target);
  ASSERT_TRUE(finger());
  // The layout covers the button, so the finger hides, but the tip lives on and shows it again
  // once the cover is gone.
  const View popup = View(scene()).addLayout("errorcode");
  EXPECT_FALSE(finger());
  popup->removeFromParent();
  EXPECT_TRUE(finger());
  target->setPosition(-200, 300);
  EXPECT_FALSE(finger());
  // The finger is read anew after the move: it follows the button to x 400 instead of keeping the
  // first place.
  target->setPosition(400, 300);
  tapAt(finger().value());
  EXPECT_EQ(clicks, 1);
}

TEST_F(GuidanceTest, AStepThatHasLedNowhereIsPlayedAnewAFewTimes) {
  int steps = 0;
  followGuide(ui, [&](int) { ++steps; });
  stage.seconds(3);
  EXPECT_EQ(steps, 1);
  stage.seconds(2);
  EXPECT_EQ(steps, 2);
  stage.seconds(60);
  // One first play and three repeats; after that the step is left alone, however long the wait.
  EXPECT_EQ(steps, 4);
}

TEST_F(GuidanceTest, TheRingTakesOneTapOfItsButton) {
  GuideTip::addGuideTipQuan(button(ui, {300, 300}, clicks).node(), counting());
  stage.seconds(0.2);
  for (int i = 0; i < 2; ++i) tapAt({300, 300});
  // Unlike the handler given to pointAt, the ring's callback runs beside the button's own click.
  // The second tap reaches neither.
  EXPECT_EQ(std::pair(calls, clicks), std::pair(1, 1));
}

TEST_F(GuidanceTest, WordsCallOnceHoweverTheyEnd) {
  stage.director.setTimeScale(2.5);  // as in a fast battle
  GuideTip::addGuideTipWithContent("甲", counting());
  stage.seconds(2.9);
  EXPECT_EQ(calls, 0);
  tapAt({20, 20});
  // This wait goes past the 3 seconds after which words end by themselves, so it shows that the
  // tap and the time limit do not both call back.
  stage.seconds(1);
  EXPECT_EQ(calls, 1);
  GuideTip::addGuideTipWithContent("乙", counting());
  stage.seconds(3.1);
  EXPECT_EQ(calls, 2);
  EXPECT_EQ(GuideTip::addGuideTipWithGuideId(counting()), nullptr) << "guide 1 has no words";
  EXPECT_EQ(calls, 3);
}

TEST_F(GuidanceTest, APlotTakesATapForEachLineAndAlwaysEnds) {
  // A plot without lines calls back at once; otherwise whoever waits for its end would wait
  // forever.
  for (const int empty : {0, 987654}) CPlotLayer::createCPlotLayer(empty, counting());
  EXPECT_EQ(calls, 2);
  EXPECT_FALSE(CPlotLayer::isPlaying());

  finish("1, 2");
  CPlotLayer::createCPlotLayer(1, counting(), ForceType_fightJiangZiYa);
  EXPECT_EQ(textOf(scene(), "Text_1"), "刑天:");
  tapAt({20, 20});
  EXPECT_FALSE(QKUI::need(scene(), "Text_1").visible());
  EXPECT_EQ(textOf(scene(), "Text_1_1"), "哪吒:");
  tapAt({20, 20});
  EXPECT_FALSE(CPlotLayer::isPlaying());
  // Both lines of the plot are over, but the callback waits for one more tap, which ends the
  // guide's words.
  EXPECT_EQ(calls, 2) << "the guide's words come first";
  tapAt({20, 20});
  EXPECT_EQ(calls, 3);
}

TEST_F(GuidanceTest, AScreenFollowsEachGuideOnceItIsFreeAndLeadsOutOfOthers) {
  std::vector<int> steps;
  followGuide(
      ui,
      [&](int guide) {
        steps.push_back(guide);
        // False tells that this screen has nothing to do for the guide; the finger then goes to
        // the button given last, the way out.
        return guide != ForceType_fightJiangZiYa;
      },
      button(ui, {100, 500}, clicks));
  EXPECT_FALSE(finger());
  EXPECT_EQ(steps, std::vector{1});

  const View popup = View(scene()).addLayout("errorcode");
  finish("1, 2");
  EXPECT_FALSE(finger());
  // Guides 1 and 2 are done, yet the next step waits until the popup no longer covers the screen.
  EXPECT_EQ(steps, std::vector{1});
  popup->removeFromParent();
  tapAt(finger().value());
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(steps, (std::vector{1, 3}));
}

TEST_F(GuidanceTest, ALessonThatIsOverLeadsOutThoughTheNextWaitsForALevel) {
  // Guides are not done in the order of their numbers. Each list holds what comes before a lesson,
  // so that the lesson itself is the next one due.
  const std::string early = "1, 2, 3, 4, 5, 54, 6, 10, 11, 12, 56, 13";
  const std::string late = early + ", 61, 8, 18, 15, 16, 57, 17, 19";
  const struct {
    int guide, level;
    std::string before;
    bool leadsOut;
  } lessons[] = {{ForceType_fuluClick, 4, early, false},  // in the campaign he plays on
                 {ForceType_strengthEquip, 6, late, true}};
  for (const auto& lesson : lessons) {
    GameRole::getRole().setTeamLevel(lesson.level, false);
    finish(lesson.before);
    const View screen = ui.addLayout("1commonresource/mask");
    const View back = button(screen, {100, 500}, clicks);
    int steps = 0;
    followGuide(screen, lesson.guide, [&] { ++steps; }, back);
    EXPECT_FALSE(finger()) << lesson.guide;
    EXPECT_EQ(steps, 1) << lesson.guide;
    // With the lesson added to the list it is over, and only now does it matter whether the finger
    // shows the way out.
    finish(lesson.before + ", " + std::to_string(lesson.guide));
    EXPECT_EQ(finger().has_value(), lesson.leadsOut) << lesson.guide;
    screen->removeFromParent();
    stage.frames(2);
  }
}

}  // namespace
}  // namespace plorx
