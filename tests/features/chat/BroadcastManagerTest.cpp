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

struct BroadcastManagerTest : testing::Test, ToolkitStage {};

TEST_F(BroadcastManagerTest, ANoticeWaitsAWhileBehindWhatIsReadAndGoesOnWhereItWas) {
  Scene& city = *Director::get().runningScene();
  city.setTag(MODULE_MAIN_SCENE);
  city.addChild(make<Node>());  // its buildings
  AnsDataManager::getInstance().appendBroadcastContent({.text = "news", .showable = true});
  BroadcastManager::getInstance().startBroadcast();
  stage.seconds(3);
  const View bar = View(city)["Panel_1_0"], area = bar["Image_1"];
  ASSERT_EQ(area->children().size(), 1u);
  EXPECT_TRUE(bar->shown());
  const Ref<Node> line = area->children().front();
  const float x = line->position().x;

  const Ref<Node> card = make<Node>();
  keepClear(*card);
  const Ref<Node> question = QKUI::getUI("1commonresource/common_dialog");
  const Ref<Node> page = QKUI::getUI("1bonus/bonus");
  for (const Ref<Node>& screen : {card, question, page}) {
    city.addChild(screen);
    stage.seconds(5);
    EXPECT_FALSE(bar->shown()) << screen->name();
    EXPECT_NEAR(line->position().x, x, 10);
    screen->removeFromParent();
  }
  stage.seconds(1);
  EXPECT_TRUE(bar->shown());
  EXPECT_LT(line->position().x, x - 10);

  WindowsManager::popup(page);
  stage.seconds(15);
  EXPECT_FALSE(bar->shown());
  stage.seconds(7);
  EXPECT_TRUE(bar->shown());
  const Ref<Node> whole = bar->parent();
  EXPECT_GT(whole->localZ(), page->localZ()) << "it is read over the page";
  stage.seconds(8);
  EXPECT_FALSE(whole->parent());
}

}  // namespace
}  // namespace plorx
