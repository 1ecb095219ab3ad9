/*
 * Follows a notice across the screen by moving the stage's time forward and looking at the text
 * inside the bar. The tests cover what hides the bar, how long a notice can be held back, and what
 * happens to it when the scene changes. The fixture enters a city scene before it starts the
 * broadcast, and announce() hands over the text through AnsDataManager.
 */
#include "features/chat/BroadcastManager.h"

#include <gtest/gtest.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "player/AnsDataManager.h"
#include "support/ToolkitStage.h"
#include "tables/ModuleId.h"
#include "ui/ClearView.h"
#include "ui/QKUI.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

class BroadcastManagerTest : public testing::Test, protected ToolkitStage {
 protected:
  BroadcastManagerTest() {
    enter();
    BroadcastManager::getInstance().startBroadcast();
  }
  Scene& city() { return *Director::get().runningScene(); }
  void enter() {
    const auto scene = make<Scene>(MODULE_MAIN_SCENE);
    scene->addChild(make<Node>());  // its buildings
    Director::get().replaceScene(scene);
    stage.frames(2);
  }
  void announce(const char* text) {
    AnsDataManager::getInstance().appendBroadcastContent({.text = text});
  }
  // Null while it cannot be read.
  Node* line() {
    // The bar may be missing or merely hidden, and both count as unreadable. Otherwise the moving
    // text is the first child of Image_1.
    const View bar = View(city()).find("Panel_1_0");
    return bar && bar->shown() ? bar["Image_1"]->children().front().get() : nullptr;
  }
};

TEST_F(BroadcastManagerTest, ANoticeWaitsBehindWhatIsReadAndGoesOnWhereItWas) {
  announce("news");
  stage.seconds(3);
  ASSERT_TRUE(line());
  const float x = line()->position().x;

  const Ref<Node> card = make<Node>();
  keepClear(*card);
  const Ref<Node> question = QKUI::getUI("1commonresource/common_dialog");
  const Ref<Node> page = QKUI::getUI("1bonus/bonus");
  for (const Ref<Node>& screen : {card, question, page}) {
    city().addChild(screen);
    stage.seconds(5);
    EXPECT_FALSE(line()) << screen->name();
    screen->removeFromParent();
  }
  stage.seconds(1);
  ASSERT_TRUE(line());
  // The text was out of sight for 15 seconds and in sight for about one since x was taken. A shift
  // between 10 and 200 to the left shows that it neither ran on while hidden nor stays stuck now.
  EXPECT_LT(line()->position().x, x - 10);
  EXPECT_GT(line()->position().x, x - 200);
  stage.seconds(4);
  EXPECT_FALSE(line());
}

TEST_F(BroadcastManagerTest, AfterTwentySecondsAllAreReadOverThePageButNotOverWhatOpensLater) {
  const Ref<Node> page = QKUI::getUI("1bonus/bonus"), prizes = QKUI::getUI("1bonus/bonus");
  WindowsManager::popup(page);
  announce("first");
  announce("second");
  stage.seconds(18);
  EXPECT_FALSE(line());
  // The second screen opens at 18 seconds, before the wait of twenty is over. At 28 seconds it
  // still hides the notices, and once it is gone they are read although the first page is still
  // open.
  WindowsManager::popup(prizes);
  stage.seconds(10);
  EXPECT_FALSE(line());
  prizes->removeFromParent();
  stage.seconds(1);
  ASSERT_TRUE(line());
  stage.seconds(7);
  EXPECT_TRUE(line()) << "the second follows";
  stage.seconds(7);
  EXPECT_FALSE(line());

  announce("third");
  stage.seconds(1);
  ASSERT_TRUE(line());
  EXPECT_GT(View(city())["Panel_1_0"]->parent()->localZ(), page->localZ());
}

TEST_F(BroadcastManagerTest, WhoLeavesBeforeTheEndReadsItInTheNextScene) {
  announce("news");
  stage.seconds(6);
  enter();
  EXPECT_TRUE(line());
  // Six seconds were read in the old scene and six are read here. A single reading is over within
  // 8, so the text can only still be there if it began again.
  stage.seconds(6);
  EXPECT_TRUE(line()) << "from its beginning";
  stage.seconds(2);
  EXPECT_FALSE(line());
}

}  // namespace
}  // namespace plorx
