/*
 * Puts up the network dialogs on a toolkit stage, presses their buttons or the back key, and
 * checks which node goes, which lies on top and whose callback runs. The fixture holds the popups
 * and inherits the stage, so dialogs land among the children of the running scene and are looked
 * up there. The last test drives a ServerWait by itself, without the popups.
 */
#include "net/NetPopups.h"

#include <gtest/gtest.h>

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "net/ServerWait.h"
#include "support/ToolkitStage.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

struct NetPopupsTest : testing::Test, ToolkitStage {
  NetPopups popups;
};

TEST_F(NetPopupsTest, OneDialogLeavesTheOtherAlone) {
  int retries = 0, read = 0;
  // Three refusals with the same text share one dialog, yet each callback is kept: the scene has
  // two children with the network dialog, not four, and one press on btn_ok brings read to 3.
  for (int refusals = 0; refusals < 3; ++refusals) {
    popups.showErrorCode("银两不足", [&] { ++read; });
  }
  popups.showNetworkError([&] { ++retries; });
  stage.seconds(0.5);
  const auto& dialogs = stage.scene().children();
  ASSERT_EQ(dialogs.size(), 2u);
  // Held by Ref, because the nodes are asked for onStage() after the press has taken them out of
  // the scene.
  const Ref<Node> code = dialogs[0], network = dialogs[1];
  EXPECT_EQ(QKUI::need<Text>(*code, "errorcode").text(), "银两不足");

  stage.tap(QKUI::need<Button>(*network, "btn_ok"));
  stage.frames(3);
  EXPECT_EQ(retries, 1);
  EXPECT_FALSE(network->onStage());
  EXPECT_TRUE(code->onStage());
  stage.tap(QKUI::need<Button>(*code, "btn_ok"));
  stage.frames(3);
  EXPECT_FALSE(code->onStage());
  EXPECT_EQ(read, 3) << "nobody who waits for it is forgotten";
  // The first two dialogs are gone by now. Equal texts were merged above, but two different ones
  // make two dialogs.
  for (const char* text : {"银两不足", "系统繁忙"}) popups.showErrorCode(text, {});
  EXPECT_EQ(dialogs.size(), 2u);
  EXPECT_TRUE(stage.errors.empty());
}

TEST_F(NetPopupsTest, TheBackKeyIsTheDialogsButton) {
  int retries = 0;
  // The result is dropped: the call makes sure that the instance exists before the key is pressed.
  ReturnKeys::getInstance();
  popups.showNetworkError([&] { ++retries; });
  stage.back();
  EXPECT_EQ(retries, 1);
  EXPECT_TRUE(stage.scene().children().empty());
}

TEST_F(NetPopupsTest, WhatOpensByItselfLeavesARefusalToBeReadFirst) {
  ReturnKeys::getInstance();
  popups.showErrorCode("系统繁忙", {});
  const Ref<Node> refusal = stage.scene().children()[0], window = make<Node>();
  int closed = 0;
  bindReturnKey(*window, [&] { ++closed; });
  WindowsManager::popup(window);
  stage.frames();
  EXPECT_GT(refusal->localZ(), window->localZ());
  stage.back();
  EXPECT_FALSE(refusal->onStage());
  EXPECT_EQ(closed, 0);
  stage.back();
  EXPECT_EQ(closed, 1);
}

TEST_F(NetPopupsTest, DuringATutorialTheBackKeyClosesWhatLiesOnTop) {
  ReturnKeys::getInstance();
  // Stays in force to the end of the test. The first back key puts up a question, the second takes
  // away the refusal above it, the third the question itself.
  const GuideMark guide;
  const auto& shown = stage.scene().children();
  stage.back();
  ASSERT_EQ(shown.size(), 1u);
  const Ref<Node> question = shown[0];
  popups.showErrorCode("系统繁忙", {});
  stage.back();
  EXPECT_EQ(shown, std::vector{question});
  stage.back();
  EXPECT_TRUE(shown.empty());
}

TEST_F(NetPopupsTest, AWordInPassingIsReadOverARefusal) {
  popups.showErrorCode("系统繁忙", {});
  const Ref<Node> refusal = stage.scene().children()[0];
  popups.showTip("背包已满");
  EXPECT_GT(stage.scene().children().back()->localZ(), refusal->localZ());
}

TEST_F(NetPopupsTest, TheWaitTakesTouchesOnlyWhileItLasts) {
  const auto layer = make<Layer>(), below = make<Layer>();
  int touched = 0;
  const auto listener = make<TouchListener>();
  listener->onBegan = [&](Touch&) { return ++touched > 0; };
  below->addTouchListener(listener);
  stage.scene().addChild(below, 0);
  stage.scene().addChild(layer, 1);
  popups.addTouchEff(*layer);

  popups.showWaiting(*layer, false);
  stage.tap(Vec2{100, 100});
  EXPECT_EQ(touched, 0);
  popups.hideWaiting(*layer);
  stage.tap(Vec2{100, 100});
  EXPECT_EQ(touched, 1);
  EXPECT_EQ(layer->children().size(), 2u) << "the mark of the touch";
  stage.seconds(1);
  EXPECT_EQ(layer->children().size(), 1u);
  EXPECT_TRUE(stage.errors.empty());
}

// One that has asked as it was made stands over the wait for that.
TEST_F(NetPopupsTest, APopupIsCoveredAsSoonAsItAsksForSomething) {
  ServerWait wait([] {});
  // This wait stands before the popup opens, so the first tap gets through to the popup. The
  // sent() made by that tap then covers it and the second tap is stopped: bought stays 1.
  wait.sent(false);
  const Ref<Node> popup = make<Layer>();
  int bought = 0;
  const auto listener = make<TouchListener>();
  listener->onBegan = [&](Touch&) {
    ++bought;
    wait.sent(false);
    return true;
  };
  popup->addTouchListener(listener);
  WindowsManager::popup(popup);
  for (int tap = 0; tap < 2; ++tap) {
    stage.tap(Vec2{100, 100});
    clocks.advance(1);
    stage.seconds(1);
  }
  EXPECT_EQ(bought, 1);
}

}  // namespace
}  // namespace plorx
