#include "ui/ReturnKeys.h"

#include <gtest/gtest.h>

#include "support/ToolkitStage.h"

namespace plorx {
namespace {

class ReturnKeysTest : public testing::Test {
 protected:
  ReturnKeysTest() { ReturnKeys::getInstance(); }

  Ref<Node> open(const std::string& name) {
    const Ref<Node> popup = make<Node>();
    toolkit.stage.scene().addChild(popup);
    bindReturnKey(*popup, [this, name, popup = popup.get()] {
      log += name;
      popup->removeFromParent();
    });
    return popup;
  }
  std::string press() {
    log.clear();
    toolkit.stage.back();
    return log;
  }

  ToolkitStage toolkit;
  std::string log;
};

TEST_F(ReturnKeysTest, WhatWasOpenedLastClosesFirst) {
  bindReturnKey(toolkit.stage.scene(), [this] { log += "scene"; });
  open("a");
  open("b");
  const Ref<Node> hidden = open("c");
  hidden->removeFromParent();
  EXPECT_EQ(press(), "b") << "a detached one is passed over";
  EXPECT_EQ(press(), "a");
  EXPECT_EQ(press(), "scene");
  EXPECT_EQ(press(), "scene") << "a handler serves for as long as its node is shown";
  toolkit.stage.scene().addChild(hidden);
  EXPECT_EQ(press(), "c");
}

TEST_F(ReturnKeysTest, AHandlerMayBindTheNextPopup) {
  const Ref<Node> first = open("first");
  bindReturnKey(*first, [&] {
    removeReturnKeyBind(*first);
    open("next");
  });
  EXPECT_EQ(press(), "");
  EXPECT_EQ(press(), "next");
  EXPECT_EQ(press(), "") << "the first one's other entry went with it";
}

TEST_F(ReturnKeysTest, DuringATutorialItOnlyOffersToQuit) {
  open("popup");
  {
    const GuideMark tip;
    EXPECT_EQ(press(), "");
    EXPECT_EQ(press(), "") << "the second press closes the question";
  }
  EXPECT_EQ(press(), "popup");
  ReturnKeys::getInstance().isContinueDealEvent = [] { return false; };
  open("store");
  EXPECT_EQ(press(), "");
}

}  // namespace
}  // namespace plorx
