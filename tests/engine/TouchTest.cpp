/*
 * Checks who is asked about a touch, in which order, and who hears of it afterwards. Small pads on
 * a stage write what they hear into one common log, and the tests compare that log after scripted
 * presses, moves and releases.
 */
#include "engine/scene/Touch.h"

#include <gtest/gtest.h>

#include "support/Stage.h"

namespace plorx {
namespace {

// A square of 100 by 100 that logs its name with a sign: ? when asked, ~ for a move, ! for the
// end, x for a cancel. Its callback keeps the address of the pad and a reference to the log, so
// the pad must not be moved and the log must outlive the touches.
struct Pad {
  Pad(Node& parent, std::string& log, std::string name, int z) : node(make<Node>()) {
    node->setContentSize({100, 100});
    parent.addChild(node, z);
    const auto add = [&log, name](std::string what) {
      return [&log, name, what](Touch&) { log += name + what + ' '; };
    };
    listener->onBegan = [this, &log, name](Touch& touch) {
      log += name + "? ";
      // Runs before the claim is decided, so a test can change the tree while the touch is still
      // being handed round.
      if (onPress) onPress();
      return claims && node->hits(touch.at());
    };
    listener->onMoved = add("~");
    listener->onEnded = add("!");
    listener->onCancelled = add("x");
    node->addTouchListener(listener);
  }
  Ref<Node> node;
  Ref<TouchListener> listener = make<TouchListener>();
  std::function<void()> onPress;
  bool claims = true;
};

TEST(Touch, AsksFromTheTopUntilAClaimerSwallows) {
  Stage stage;
  std::string log;
  Pad low(stage.scene(), log, "low", 0), middle(stage.scene(), log, "middle", 1),
      top(stage.scene(), log, "top", 2);
  const auto tapped = [&] {
    log.clear();
    stage.tap(Vec2{50, 50});
    return log;
  };
  EXPECT_EQ(tapped(), "top? top! ");
  // The steps build on each other. A claimer that does not swallow lets the next one claim too,
  // and both hear the end.
  top.listener->swallow = false;
  EXPECT_EQ(tapped(), "top? middle? top! middle! ");
  top.claims = false;
  EXPECT_EQ(tapped(), "top? middle? middle! ");
  // The global order goes before the order among siblings, so the lowest pad is now asked first.
  low.node->setGlobalZ(1);
  EXPECT_EQ(tapped(), "low? low! ");
  low.node->setVisible(false);
  EXPECT_EQ(tapped(), "top? middle? middle! ");
  // A handler removes the next one: it is not asked any more.
  top.onPress = [&] { middle.node->removeFromParent(); };
  EXPECT_EQ(tapped(), "top? ");
}

TEST(Touch, AnOuterNodeTakesATouchOverFromAnInnerOne) {
  Stage stage;
  std::string log;
  Pad list(stage.scene(), log, "list", 0);
  Pad button(*list.node, log, "button", 0);
  // The button claims and swallows the touch, yet the list around it is asked as well because of
  // this flag.
  list.listener->fromInside = true;
  list.listener->onMoved = [&](Touch& touch) {
    // The move to 55 is 5 away from the start and changes nothing. The one to 70 is 20 away: the
    // button still hears it, then its cancel, and from there on the list alone has the touch.
    if (touch.at().distance(touch.start()) > 10) touch.takeOver(*list.listener);
  };
  stage.press({50, 50});
  stage.moveTo({50, 55});
  stage.moveTo({50, 70});
  stage.moveTo({50, 80});
  stage.release({50, 80});
  EXPECT_EQ(log, "button? list? button~ button~ buttonx list! ");
}

TEST(Touch, AClippedAwayNodeTakesNone) {
  Stage stage;
  std::string log;
  const auto frame = make<Node>();
  frame->setContentSize({40, 40});
  frame->setClipping(true);
  stage.scene().addChild(frame);
  Pad pad(*frame, log, "pad", 0);
  // The point lies inside the pad but outside the frame of 40 by 40 that clips it.
  stage.tap(Vec2{60, 60});
  EXPECT_EQ(log, "");
  stage.tap(Vec2{30, 30});
  EXPECT_EQ(log, "pad? pad! ");
}

}  // namespace
}  // namespace plorx
