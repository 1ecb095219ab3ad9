#include "features/chat/BroadcastManager.h"

#include <gtest/gtest.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "player/AnsDataManager.h"
#include "support/ToolkitStage.h"
#include "tables/ModuleId.h"
#include "ui/ClearView.h"

namespace plorx {
namespace {

struct BroadcastManagerTest : testing::Test, ToolkitStage {};

TEST_F(BroadcastManagerTest, ANoticeWaitsBehindANewCardAndGoesOnWhereItWas) {
  Scene& city = *Director::get().runningScene();
  city.setTag(MODULE_MAIN_SCENE);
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
  city.addChild(card);
  stage.seconds(20);
  EXPECT_FALSE(bar->shown());
  EXPECT_NEAR(line->position().x, x, 10);

  card->removeFromParent();
  stage.seconds(1);
  EXPECT_TRUE(bar->shown());
  EXPECT_LT(line->position().x, x - 10);
  stage.seconds(7);
  EXPECT_FALSE(line->parent());
}

}  // namespace
}  // namespace plorx
