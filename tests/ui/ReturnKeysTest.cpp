/*
 * Checks which of the bound handlers one press of the back key reaches. Popups opened through the
 * fixture write their name to a shared log and detach themselves, and press() empties that log
 * before it sends the key, so what it returns belongs to that press alone. On top of this the
 * tests vary the order of opening, the touch mask and the tutorial mark.
 */
#include "ui/ReturnKeys.h"

#include <gtest/gtest.h>

#include "support/ToolkitStage.h"
#include "ui/QKUI.h"
#include "ui/ScreenTools.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

class ReturnKeysTest : public testing::Test {
 protected:
  ReturnKeysTest() { ReturnKeys::getInstance(); }

  Ref<Node> open(const std::string& name) {
    const Ref<Node> popup = make<Node>();
    toolkit.stage.scene().addChild(popup);
    // The handler captures a plain pointer, so it holds no reference to the node it is bound to.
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
  // The Ref keeps the node alive while it is detached, so that it can be shown again with its
  // binding.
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
  // The node now has two entries, and the later one runs first. It writes nothing to the log,
  // hence the empty result of the first press.
  bindReturnKey(*first, [&] {
    removeReturnKeyBind(*first);
    open("next");
  });
  EXPECT_EQ(press(), "");
  EXPECT_EQ(press(), "next");
  EXPECT_EQ(press(), "") << "the first one's other entry went with it";
}

TEST_F(ReturnKeysTest, ItDoesNothingWhileNoFingerCan) {
  bindReturnKey(toolkit.stage.scene(), [this] { log += "scene"; });
  EXPECT_EQ(press(), "scene");
  showMask();
  EXPECT_EQ(press(), "");
  const Ref<Node> page = open("page");
  page->addChild(QKUI::getUI("1commonresource/common_dialog"));
  // The page stands at the default order 0, so -1 puts the mask beneath it.
  toolkit.stage.scene().getChildByName("topMask")->setLocalZ(-1);
  EXPECT_EQ(press(), "page") << "what stands over the mask can be tapped";
  hideMask();
  // A popup that has no use for the key leaves it to the screen below, if that is not held back.
  toolkit.stage.scene().addChild(QKUI::getUI("1commonresource/common_dialog"), -2);
  WindowsManager::popup(QKUI::getUI("1commonresource/common_dialog"));
  EXPECT_EQ(press(), "scene");
  showMask();
  WindowsManager::popup(QKUI::getUI("1commonresource/common_dialog"));
  EXPECT_EQ(press(), "");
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
