/*
 * Opens modules and checks which of their layers stand afterwards, then follows two loading scenes
 * to the city. The fixture registers popup, stacked and bar modules with one factory that records
 * each layer it makes, and standing() reads from that record which layers are still in a tree. A
 * second opening can thus be told apart by its marks: kept, replaced or stacked.
 */
#include "ui/ModulesManager.h"

#include <gmock/gmock.h>

#include "support/ToolkitStage.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/LoadingBaseScene.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

struct ModulesManagerTest : testing::Test, ToolkitStage {
  ModulesManagerTest() {
    const auto layer = [this](const ModuleRequest&) { return made.emplace_back(make<Layer>()); };
    modules.addPopup(MODULE_SC, layer);
    modules.addStacked(MODULE_ZL_QH, layer);
    modules.addBarSystem(MODULE_HY, BarSystem::FRIEND, layer);
    modules.addBarSystem(MODULE_HY_HY, BarSystem::FRIEND, layer);
    modules.addScene(MODULE_MAIN_SCENE, [](auto&) { return make<Scene>(MODULE_MAIN_SCENE); });
  }
  // Of the layers in the order in which they were made: + stands, - has gone.
  std::string standing() const {
    std::string marks;
    for (const Ref<Node>& layer : made) marks += layer->parent() ? '+' : '-';
    return marks;
  }

  ModulesManager& modules = client.scripts.keep<ModulesManager>();
  // Holds a reference to each layer, so that one which has left the tree can still be asked for
  // its parent.
  std::vector<Ref<Node>> made;
};

TEST_F(ModulesManagerTest, ASecondOpeningKeepsReplacesOrStacks) {
  const auto a = make<Node>(), b = make<Node>();
  for (const auto& parent : {a, b}) stage.scene().addChild(parent);
  // A popup opened again on the same parent is kept and the factory is not called a second time,
  // hence a single mark. On another parent, or with none given, a new layer replaces it. Stacked
  // modules add a layer, and two modules of the same bar system push each other out.
  const struct {
    int first, second;
    Node *firstParent, *secondParent;
    const char* standing;
  } cases[] = {
      {MODULE_SC, MODULE_SC, a.get(), a.get(), "+"},
      {MODULE_SC, MODULE_SC, a.get(), b.get(), "-+"},
      {MODULE_SC, MODULE_SC, nullptr, nullptr, "-+"},
      {MODULE_ZL_QH, MODULE_ZL_QH, a.get(), a.get(), "++"},
      {MODULE_HY_HY, MODULE_HY, nullptr, nullptr, "-+"},
      {MODULE_HY, MODULE_HY_HY, nullptr, nullptr, "-+"},
  };
  for (const auto& each : cases) {
    openModule(each.first, {.parent = each.firstParent});
    openModule(each.second, {.parent = each.secondParent});
    EXPECT_EQ(standing(), each.standing) << each.first << " " << each.second;
    // A stacked module is not found by its id. For the others the last layer made is the one that
    // stands, even where the second opening made none.
    EXPECT_EQ(modules.getLayerByID(each.second),
              each.second == MODULE_ZL_QH ? nullptr : made.back().get());
    // Empties the record for the next case while the old layers leave the tree. The manager must
    // then no longer know them.
    for (const Ref<Node>& layer : std::exchange(made, {})) layer->removeFromParent();
    EXPECT_EQ(modules.getLayerByID(each.second), nullptr);
  }
}

TEST_F(ModulesManagerTest, AnArgumentOfAnotherTypeIsAnErrorThatNamesTheModule) {
  std::vector<int> read;
  modules.add(MODULE_XM, [&](auto& request) { read = {request.first(7), request.second(8)}; });
  // Only the second argument is given, so the first falls back to its default 7 and the second
  // gives 9 instead of 8.
  openModule(MODULE_XM, {.varg2 = 9});
  EXPECT_THAT(read, testing::ElementsAre(7, 9));
  EXPECT_THAT([] { openModule(MODULE_XM, {.varg1 = true}); },
              testing::ThrowsMessage<ScriptError>("module 290000 was given bool, but takes int"));
}

TEST_F(ModulesManagerTest, APopupOpensInFrontOfTheDialogThatAskedForIt) {
  stage.scene().addChild(make<Layer>(), 6000000);
  openModule(MODULE_SC);
  // Children are kept in drawing order, so the last one is in front, here even of a layer at
  // 6000000.
  EXPECT_EQ(stage.scene().children().back(), made.back());
}

TEST_F(ModulesManagerTest, LoadingTakesAFrameForEachStepAndOutlastsOneThatFails) {
  struct Loading : LoadingBaseScene {
    Loading() : LoadingBaseScene(ui_mainscen) {
      // A step that throws still counts as done: the hint goes on by thirds, cut to 0, 33 and 66
      // percent, and the three errors are reported.
      for (int i = 0; i < 3; ++i) addStep([] { throw ScriptError("no such sheet"); });
    }
    void replaceToOtherScene() override { goToCity(); }
  };
  const auto loading = make<Loading>();
  stage.director.replaceScene(loading);
  for (const char* hint : {"正在加载资源0%", "正在加载资源33%", "正在加载资源66%", "加载完成"}) {
    stage.frames();
    EXPECT_THAT(loading->ui["hinttxt"].text(), testing::StartsWith(hint));
  }
  // The finished hint gets a frame of its own before the scene changes.
  EXPECT_FALSE(isInCity());
  stage.frames();
  EXPECT_TRUE(isInCity());
  EXPECT_EQ(stage.errors.size(), 3u);
}

TEST_F(ModulesManagerTest, AReplayThatCannotStartLeadsToTheCityOnceItsErrorIsRead) {
  const auto error = CommonDialogLayer::create("录像已过期");
  stage.director.replaceScene(make<LoadingMidScene>([&] {
    WindowsManager::popup(make<Layer>());  // as the connection has one
    WindowsManager::popup(error);
    // Tells the loading scene that nothing has started. It must then wait for the error to be
    // closed, however long that takes, before it goes to the city.
    return false;
  }));
  stage.seconds(3);
  EXPECT_TRUE(error->onStage());
  error->removeFromParent();
  stage.seconds(0.5);
  EXPECT_TRUE(isInCity());
}

}  // namespace
}  // namespace plorx
