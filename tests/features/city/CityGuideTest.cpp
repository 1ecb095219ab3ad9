#include <gtest/gtest.h>

#include "features/city/City.h"
#include "features/city/CityScene.h"
#include "features/city/FunctionBarLayer.h"
#include "msgteamlevel.pb.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/guide/GuideManager.h"
#include "support/FakeSocket.h"
#include "support/ToolkitStage.h"
#include "tables/GuideTables.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

struct CityGuideTest : testing::Test, ToolkitStage {
  const CityScene& cityAtLevel(int level) {
    client.platform.socket = std::make_unique<FakeSocket>();
    client.scripts.keep<ModulesManager>();
    AnsDataManager::getInstance().guideTag = true;
    GameRole::getRole().setTeamLevel(level, false);
    addCity();
    goToCity();
    stage.seconds(0.5);
    return *CityScene::shown();
  }
};

TEST_F(CityGuideTest, ABuildingThatOpensWithANewLevelLooksLikeTheOthers) {
  const CityScene& city = cityAtLevel(2);
  const auto colourOf = [&](int module) { return city.building(module)["label_name"]->color(); };
  EXPECT_NE(colourOf(MODULE_LGS), colourOf(MODULE_QXZL_PT));
  GameRole& role = GameRole::getRole();
  role.teamlevel_info = std::make_unique<MsgTeamLevelInfo>();
  role.setTeamLevel(60, true);
  stage.seconds(1.5);
  EXPECT_EQ(colourOf(MODULE_LGS), colourOf(MODULE_QXZL_PT));
}

TEST_F(CityGuideTest, EveryGuidePointsAtSomethingThatIsInViewAtItsOffset) {
  const CityScene& city = cityAtLevel(60);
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
