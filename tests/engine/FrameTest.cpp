/*
 * Fixes the order inside a frame and what happens when a callback removes, freezes, replaces or
 * throws in the midst of it. A test sets up a Stage, hangs nodes, timers and actions on its scene,
 * moves time on with frames(), seconds() or director.step(), and then reads a log string, a
 * counter or a position. Input comes first, then finished work, actions, updates and timers. Other
 * tests cover scene changes, freezing, child order, fixed steps and coordinates.
 */
#include <gtest/gtest.h>

#include "engine/draw/SoftRenderer.h"
#include "support/Stage.h"

namespace plorx {
namespace {

// update() calls onUpdate unchecked, so set it before a frame runs the update.
struct Worker : Node {
  std::function<void()> onUpdate;
  void update(double) override { onUpdate(); }
  void onExit() override { left = true; }
  bool left = false;
};

TEST(Frame, PhasesRunInTheirOrderAndNewWorkWaitsForTheNextFrame) {
  Stage stage;
  std::string log;
  bool added = false;
  const auto worker = make<Worker>();
  stage.scene().addChild(worker);
  const auto timer = [&](std::string name, std::function<void()> more = {}) {
    worker->schedule(name, [&log, name, more](double) {
      log += name;
      if (more) more();
    });
  };
  timer("t", [&] {
    if (!std::exchange(added, true)) timer("n");
  });
  worker->onUpdate = [&] { log += 'u'; };
  worker->scheduleUpdate();
  worker->runAction(action::repeatForever(action::call([&] {
    log += 'a';
    // Asked for during the actions of frame one, x runs in frame two, ahead of n, which the timer
    // adds later in that first frame.
    nexttick(*worker, [&] { log += 'x'; });
  })));
  // Work is posted before the input is queued, yet i is logged before w: the phase decides and not
  // the order of asking.
  stage.director.finishedWork()->post([&] { log += 'w'; });
  stage.director.queueInput({InputEvent::Back});
  worker->listen(kBackKeyEvent, [&](const std::any&) { log += 'i'; });

  stage.frames();
  EXPECT_EQ(log, "iwaut");
  log.clear();
  stage.frames();
  EXPECT_EQ(log, "autxn");
}

TEST(Frame, WhatACallbackRemovesRunsNoMore) {
  Stage stage;
  const auto first = make<Worker>(), second = make<Worker>();
  std::string log;
  for (const auto& worker : {first, second}) {
    stage.scene().addChild(worker);
    worker->scheduleUpdate();
  }
  // first was added first, so in each phase its callback comes before that of second and takes
  // away what second was about to do in the same frame.
  first->runAction(action::call([&] { second->stopAllActions(); }));
  second->runAction(action::call([&] { log += 'a'; }));
  first->onUpdate = [&] { second->unscheduleUpdate(); };
  second->onUpdate = [&] { log += 'u'; };
  first->schedule("t", [&](double) { second->removeFromParent(); });
  second->schedule("t", [&](double) { log += 't'; });
  stage.frames(2);
  EXPECT_EQ(log, "");
}

TEST(Frame, ATimersCallMayHoldAnotherTimer) {
  Stage stage;
  int calls = 0;
  // The closure below takes its share of an empty Timer, which is filled in afterwards. Once held
  // is reset, that closure is the sole owner, and the timer goes when the call is dropped.
  auto held = std::make_shared<Timer>();
  nexttick(stage.scene(), [held] {});
  stage.scene().schedule("later", [](double) {});
  *held = Timer(0, [&](double) { ++calls; });
  held = nullptr;
  stage.frames(3);
  EXPECT_EQ(calls, 1) << "it ends with the call that held it";
  EXPECT_EQ(stage.director.scheduler().count(), 1);
}

TEST(Frame, AnErrorEndsOnlyItsOwnCall) {
  Stage stage;
  int calls = 0;
  stage.scene().schedule("bad", [&](double) { throw ScriptError("table missing"); }, 0);
  stage.scene().schedule("good", [&](double) { ++calls; });
  stage.frames(2);
  EXPECT_EQ(calls, 2);
  EXPECT_EQ(stage.errors, (std::vector<std::string>{"table missing", "table missing"}));

  // Timers run after actions, so good would otherwise raise 100 to 101 and bad would put its own
  // error last.
  stage.scene().unscheduleAll();
  stage.scene().runAction(action::sequence({action::call([] { throw ScriptError("no such hero"); }),
                                            action::call([&] { calls = 100; })}));
  stage.frames();
  EXPECT_EQ(calls, 100);
  EXPECT_EQ(stage.errors.back(), "no such hero");
}

struct Visitor : Node {
  std::function<void()> entered, left;
  void onEnter() override {
    if (entered) entered();
  }
  void onExit() override {
    if (left) left();
  }
};

TEST(Scenes, OneMayBeReplacedWhileItEntersOrLeaves) {
  Stage stage;
  const auto begun = make<Scene>(1), asked = make<Scene>(2), last = make<Scene>(3);
  const auto visitor = make<Visitor>(), sibling = make<Visitor>();
  begun->addChild(visitor);
  begun->addChild(sibling);
  // The request comes while begun is still entering, before sibling's turn. The newer scene wins,
  // and nothing of begun may stay on stage.
  visitor->entered = [&] { stage.director.replaceScene(asked); };
  stage.director.replaceScene(begun);
  EXPECT_EQ(stage.scene().tag(), 2);
  EXPECT_FALSE(begun->onStage() || visitor->onStage() || sibling->onStage());

  const auto leaver = make<Visitor>();
  // Now the request comes from the scene that is leaving; here the outer one, for last, must win.
  leaver->left = [&] { stage.director.replaceScene(begun); };
  visitor->entered = nullptr;
  asked->addChild(leaver);
  stage.director.replaceScene(last);
  EXPECT_EQ(stage.scene().tag(), 3);
  EXPECT_FALSE(begun->onStage() || visitor->onStage());
}

TEST(Scenes, ANodeMayOutliveTheDirector) {
  const auto outer = [] {
    const Stage stage;
    const auto node = make<Node>();
    const auto child = make<Node>();
    node->addChild(child);
    stage.scene().addChild(node);
    child->runAction(action::delay(1));
    child->schedule("t", [](double) {});
    // The node returned here outlives stage, with an action and a timer of child left unfinished.
    // Removing child must not need the director any more.
    return node;
  }();
  EXPECT_NO_THROW(outer->removeAllChildren());
  EXPECT_EQ(outer->runningActions(), 0);
}

TEST(Timers, EndWithTheStageAndAreNotPausedWithTheirNode) {
  Stage stage;
  const auto node = make<Worker>();
  stage.scene().addChild(node);
  int ticks = 0, repeats = 0, updates = 0, once = 0;
  node->onUpdate = [&] { ++updates; };
  node->schedule(
      "tick",
      [&](double seconds) {
        EXPECT_EQ(seconds, 1.0);
        ++ticks;
      },
      1.0);
  // Two repeats follow the first call, which makes three.
  node->schedule("three", [&](double) { ++repeats; }, 0, 2);
  node->scheduleUpdate();
  node->scheduleOnce([&] { ++once; }, 0.5);

  node->pauseActionsAndUpdate();
  stage.seconds(1);
  EXPECT_EQ(ticks, 1);
  EXPECT_EQ(repeats, 3);
  EXPECT_EQ(updates + once, 0);
  node->resumeActionsAndUpdate();
  stage.seconds(0.5);
  EXPECT_EQ(once, 1);

  // Leaving the stage ends the timers for good; adding the node again brings none back, or ticks
  // would pass 1 in these 2 seconds.
  node->removeFromParent();
  stage.scene().addChild(node);
  updates = 0;
  stage.seconds(2);
  EXPECT_EQ(ticks, 1);
  EXPECT_EQ(updates, 0);
  EXPECT_EQ(stage.director.scheduler().count(), 0);
}

TEST(Freeze, StopsWhatRunsAndNotWhatStartsLater) {
  Stage stage;
  const auto map = make<Node>();
  const auto fighter = make<Worker>();
  int updates = 0;
  fighter->onUpdate = [&] { ++updates; };
  stage.scene().addChild(map);
  map->addChild(fighter);
  fighter->scheduleUpdate();
  fighter->runAction(action::moveBy(1, {100, 0}));
  stopNode(*map);
  // Started after stopNode(), this moves at once. The first move waits with its full second ahead,
  // and adds its 100 once the map is resumed.
  fighter->runAction(action::moveBy(1, {0, 50}));
  stage.seconds(1);
  EXPECT_EQ(fighter->position(), (Vec2{0, 50}));
  EXPECT_EQ(updates, 0);
  resumeNode(*map);
  stage.seconds(1);
  EXPECT_EQ(fighter->position(), (Vec2{100, 50}));
  EXPECT_EQ(updates, 60);
}

TEST(Actions, ASequenceHandsOnTimeAndMovesAddUp) {
  Stage stage;
  const auto node = make<Node>();
  stage.scene().addChild(node);
  std::string log;
  node->runAction(
      action::sequence({action::delay(0.1), action::call([&] { log += '1'; }),
                        action::call([&] { log += '2'; }), action::moveBy(0.1, {10, 0})}));
  node->runAction(action::moveBy(0.2, {0, 20}));
  // The delay uses 0.1 of the 0.15, the calls no time, and the move gets the last 0.05, half of
  // its way: 5.
  stage.director.step(0.15);
  EXPECT_EQ(log, "12");
  EXPECT_FLOAT_EQ(node->position().x, 5);
  stage.director.step(0.05);
  EXPECT_FLOAT_EQ(node->position().x, 10);
  EXPECT_FLOAT_EQ(node->position().y, 20);
  EXPECT_EQ(node->runningActions(), 0);

  node->runAction(action::sequence(
      {action::call([&] { node->stopAllActions(); }), action::call([&] { log += "never"; })}));
  stage.frames(2);
  EXPECT_EQ(log, "12");
}

TEST(Freeze, OutlastsAChangeOfParentAndThawsNothingOffStage) {
  Stage stage;
  const auto map = make<Node>(), other = make<Node>(), node = make<Node>();
  stage.scene().addChild(map);
  stage.scene().addChild(other);
  map->addChild(node);
  node->runAction(action::moveBy(1, {100, 0}));
  stopNode(*map);
  // false keeps the node's actions, so the frozen move can travel with it to another parent.
  node->removeFromParent(false);
  other->addChild(node);
  stage.frames(5);
  EXPECT_EQ(node->position().x, 0) << "still frozen";
  node->removeFromParent(false);
  resumeNode(*node);
  stage.frames(5);
  EXPECT_EQ(node->position().x, 0) << "still off stage";
  other->addChild(node);
  stage.seconds(1);
  EXPECT_EQ(node->position().x, 100);
}

TEST(Freeze, InACallbackHoldsTheRestOfItsAction) {
  using Build = ActionRef (*)(ActionRef, ActionRef);
  // However the two calls are nested, b must wait until the scene is resumed, even beside a in
  // together().
  const Build builds[] = {
      [](ActionRef a, ActionRef b) { return action::sequence({a, b}); },
      [](ActionRef a, ActionRef b) { return action::sequence({action::sequence({a}), b}); },
      [](ActionRef a, ActionRef b) { return action::together({a, b}); },
      [](ActionRef a, ActionRef b) { return action::sequence({action::repeat(a, 1), b}); },
  };
  for (const Build build : builds) {
    Stage stage;
    int calls = 0;
    stage.scene().runAction(
        build(action::call([&] { stopNode(stage.scene()); }), action::call([&] { ++calls; })));
    stage.frames(3);
    EXPECT_EQ(calls, 0);
    resumeNode(stage.scene());
    stage.frames(3);
    EXPECT_EQ(calls, 1);
  }
}

TEST(Actions, EndOnTheirTargetAndLeaveNoShakeBehind) {
  Stage stage;
  Node& node = stage.scene();
  for (int i = 1; i < 40; ++i) {
    const Vec2 target{17.3f * static_cast<float>(i % 7), 911.7f / static_cast<float>(i)};
    // The times are no whole number of frames, and the comparison is exact, so a move must end on
    // the target itself.
    node.runAction(action::moveTo(0.013 * i, target));
    stage.seconds(0.013 * i);
    ASSERT_EQ(node.position(), target) << i;
  }
  const ActionRef shake = action::sequence({action::shake(1, {10, 10})});
  shake->setTag(7);
  node.runAction(shake);
  stage.frames();
  EXPECT_NE(node.drawOffset(), Vec2{});
  // The tag sits on the sequence; stopping it must also undo the offset of the shake within.
  node.stopActionByTag(7);
  EXPECT_EQ(node.drawOffset(), Vec2{});
}

TEST(Children, HaveOneOrderWhetherTheyWereDrawnOrNot) {
  for (const bool drawn : {false, true}) {
    std::string log;
    SoftRenderer renderer;
    Stage stage;
    if (drawn) stage.director.setRenderer(&renderer);
    for (const char name : {'a', 'b', 'c', 'd'}) {
      const auto node = make<Visitor>();
      node->setName(std::string(1, name));
      node->left = [&log, name] { log += name; };
      stage.scene().addChild(node, 1);
    }
    for (const Ref<Node>& child : stage.scene().children()) {
      log += child->name();
      child->setLocalZ(child->name() == "c" ? 0 : child->name() == "a" ? 2 : 1);
    }
    stage.scene().findByName("b")->setLocalZ(1);
    stage.scene().addChild(make<Node>(), 0);
    stage.scene().findByName("a")->setLocalZ(-1);
    stage.frames();
    stage.scene().removeAllChildren();
    // a leaves first at -1, c next at 0, then b and d at 1; the unnamed node logs nothing. Setting
    // b to the z it already has must not move it behind d.
    EXPECT_EQ(log, "abcdacbd") << drawn;
  }
}

TEST(Timers, RealOnesIgnoreTheSpeedAndWholeStepsKeepTheirLength) {
  Stage stage;
  int realSeconds = 0;
  std::vector<double> steps;
  const Timer real(1, [&](double) { ++realSeconds; }, TimeBase::Real);
  const Timer game(0, [&](double delta) { steps.push_back(delta); });
  stage.director.setFixedStep(1.0 / 60);
  stage.director.setWholeSteps(0.025);
  for (const auto& [scale, count] : {std::pair(1.0, 40u), {1.5, 60u}, {2.5, 100u}}) {
    steps.clear();
    stage.director.setTimeScale(scale);
    // Sixty frames are 1 second, or 1.5 game seconds at speed 1.5: 60 steps of 0.025. The real
    // timer counts 1 in each pass.
    stage.frames(60);
    EXPECT_EQ(steps, std::vector(count, 0.025)) << scale;
  }
  EXPECT_EQ(realSeconds, 3);
}

TEST(Events, LetGoOfWhatTheCallOfADeadOwnerHolds) {
  Stage stage;
  const auto held = std::make_shared<int>();
  // The node dies at the end of this statement, so the event that is never sent must not keep the
  // closure.
  make<Node>()->listen("never", [held](const std::any&) {});
  stage.frames(2);
  EXPECT_EQ(held.use_count(), 1);
}

TEST(Space, AMirroredTurnedNodeMapsThereAndBack) {
  Stage stage;
  const auto outer = make<Node>();
  const auto inner = make<Node>();
  stage.scene().addChild(outer);
  outer->addChild(inner);
  outer->setPosition({300, 200});
  outer->setRotation(0, 180);
  inner->setContentSize({40, 20});
  inner->setAnchor({0.5f, 0});
  inner->setPosition({50, 10});
  inner->setScale(2, 1);
  const Vec2 world = inner->convertToWorldSpace({40, 0});
  // Local 40 lies 20 right of the anchor, scaled 40, plus 50 is 90, and the half turn mirrors it
  // to 300 - 90.
  EXPECT_NEAR(world.x, 300 - 50 - 40, 1e-3);
  EXPECT_NEAR(world.y, 210, 1e-3);
  const Vec2 back = inner->convertToNodeSpace(world);
  EXPECT_NEAR(back.x, 40, 1e-3);
  EXPECT_NEAR(back.y, 0, 1e-3);
  inner->setScale(1);
  inner->setRotation(90);  // clockwise: what pointed up points right
  EXPECT_NEAR(inner->getBoundingBox().maxX(), 50 + 20, 1e-3);
  EXPECT_NEAR(inner->getBoundingBox().height, 40, 1e-3);
}

}  // namespace
}  // namespace plorx
