#include "engine/scene/Touch.h"

#include <gtest/gtest.h>

#include "support/Stage.h"

namespace plorx {
namespace {

struct Pad {
  Pad(Node& parent, std::string& log, std::string name, int z) : node(make<Node>()) {
    node->setContentSize({100, 100});
    parent.addChild(node, z);
    const auto add = [&log, name](std::string what) {
      return [&log, name, what](Touch&) { log += name + what + ' '; };
    };
    listener->onBegan = [this, &log, name](Touch& touch) {
      log += name + "? ";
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
  top.listener->swallow = false;
  EXPECT_EQ(tapped(), "top? middle? top! middle! ");
  top.claims = false;
  EXPECT_EQ(tapped(), "top? middle? middle! ");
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
  list.listener->fromInside = true;
  list.listener->onMoved = [&](Touch& touch) {
    if (touch.at().distance(touch.start()) > 10) touch.takeOver(*list.listener);
  };
  stage.press({50, 50});
  stage.moveTo({50, 55});
  stage.moveTo({50, 70});
  stage.moveTo({50, 80});
  stage.release({50, 80});
  EXPECT_EQ(log, "button? list? button~ button~ buttonx list! ");
}

TEST(Touch, APressUnderWhatHasComeMeanwhileIsCancelled) {
  Stage stage;
  std::string log;
  Pad control(stage.scene(), log, "control", 0), sheet(stage.scene(), log, "sheet", 1);
  sheet.node->setVisible(false);
  const auto popUp = [&](bool through = false, Vec2 at = {}, bool wall = false) {
    const auto popup = make<Node>();
    popup->setContentSize({100, 100});
    const auto listener = make<TouchListener>();
    listener->swallow = !through;
    listener->wall = wall;
    listener->onBegan = [](Touch&) { return true; };
    listener->takes = [=, popup = popup.get()](Vec2 there) {
      return !through && popup->hits(there);
    };
    popup->addTouchListener(listener);
    popup->setPosition(at);
    stage.scene().addChild(popup, 2);
    return popup;
  };
  struct Case {
    const char* what;
    std::function<Ref<Node>()> pressed, held;
    const char* heard;
  };
  const auto nothing = [] { return Ref<Node>(); };
  const Case cases[] = {
      {"nothing", nothing, nothing, "control? control! "},
      {"a popup", nothing, [&] { return popUp(); }, "control? controlx "},
      {"one that lets touches through", nothing, [&] { return popUp(true); }, "control? control! "},
      {"one beside it", nothing,
       [&] {
         return popUp(false, {200, 0});
       },
       "control? control! "},
      {"one that the press itself opens", [&] { return popUp(); }, nothing, "control? control! "},
      {"what only holds touches back", nothing, [&] { return popUp(false, {}, true); },
       "control? control! "},
      {"what was hidden before", nothing,
       [&] {
         sheet.node->setVisible(true);
         return Ref<Node>();
       },
       "control? controlx "},
  };
  for (const auto& [what, pressed, held, heard] : cases) {
    log.clear();
    stage.seconds(1);
    Ref<Node> popup;
    control.onPress = [&] { popup = pressed(); };
    stage.press({50, 50});
    if (!popup) popup = held();
    stage.release({50, 50});
    EXPECT_EQ(log, heard) << what;
    if (popup) popup->removeFromParent();
  }
}

TEST(Touch, AListThatIsDraggedMayHaveNewRows) {
  Stage stage;
  std::string log;
  Pad list(stage.scene(), log, "list", 0);
  list.listener->fromInside = true;
  stage.press({50, 50});
  Pad row(*list.node, log, "row", 0);
  stage.release({50, 50});
  EXPECT_EQ(log, "list? list! ");
}

TEST(Touch, AClippedAwayNodeTakesNone) {
  Stage stage;
  std::string log;
  const auto frame = make<Node>();
  frame->setContentSize({40, 40});
  frame->setClipping(true);
  stage.scene().addChild(frame);
  Pad pad(*frame, log, "pad", 0);
  stage.tap(Vec2{60, 60});
  EXPECT_EQ(log, "");
  stage.tap(Vec2{30, 30});
  EXPECT_EQ(log, "pad? pad! ");
}

}  // namespace
}  // namespace plorx
