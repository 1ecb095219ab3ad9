#include <gtest/gtest.h>

#include "features/city/City.h"
#include "features/city/CityScene.h"
#include "features/city/FunctionBarLayer.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/guide/GuideManager.h"
#include "support/FakeSocket.h"
#include "support/ToolkitStage.h"
#include "tables/GuideTables.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

struct CityGuideTest : testing::Test, ToolkitStage {};

TEST_F(CityGuideTest, EveryGuidePointsAtSomethingThatIsInViewAtItsOffset) {
  client.platform.socket = std::make_unique<FakeSocket>();
  client.scripts.keep<ModulesManager>();
  AnsDataManager::getInstance().guideTag = true;
  GameRole::getRole().teamLevel = 60;
  addCity();
  goToCity();
  stage.seconds(0.5);
  ASSERT_TRUE(CityScene::shown());
  const CityScene& city = *CityScene::shown();
  const GuideTables& tables = GuideManager::getInstance().tables();

  const auto expectInView = [](int guide, const View& target) {
    ASSERT_TRUE(target && target->shown()) << guide;
    const Rect box = target->worldBox();
    EXPECT_TRUE(box.x >= 0 && box.maxX() <= kWorldSize.width) << guide << " at " << box.x;
  };
  ASSERT_FALSE(tables.buildings().empty() || tables.functionButtons().empty());
  for (const auto& [guide, module] : tables.buildings()) {
    city.resetViewPoint(tables.getMainSceneOffset(guide).x);
    expectInView(guide, city.building(module));
  }
  for (const auto& [guide, button] : tables.functionButtons()) {
    expectInView(guide, CityScene::bar().getFunctionCheckBox(static_cast<BarSystem>(button)));
  }
}

}  // namespace
}  // namespace plorx
