/*
 * Connects the campaign to the rest of the game: module ids lead into its scene, and finished
 * fights lead back to it. The handlers that pick a stage set the plot type or `curlevelId` before
 * they call show, because the scene opens on that shared state. Prize stages found by a stage
 * answer are announced from here as well.
 */
#include "features/campaign/Campaign.h"

#include "features/campaign/ChapterLand.h"
#include "features/campaign/LevelCleanLayer.h"
#include "features/campaign/LevelSelectScene.h"
#include "features/campaign/PrizeLayers.h"
#include "features/fight/Fight.h"
#include "player/InstanceData.h"
#include "player/LevelDataManager.h"
#include "player/Modules.h"
#include "runtime/Find.h"
#include "startup/PictureLoading.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"

namespace plorx {
namespace {

// With at most 30 chapters of 15 stages the highest stage id is 3015, well below 10000, so the ids
// of two kinds cannot meet.
constexpr int kIdsOfKind = 10000, kMostChapters = 30, kMostStages = 15;

void show(int type) { g_gotoScene(make<LevelSelectScene>(type)); }

void openNormalLevel(const ModuleRequest& request) {
  LevelDataManager& stages = LevelDataManager::getInstance();
  // The elite map stays only if it is the current one, has an open stage and the caller passes no
  // varg1. enterCampaign passes one and so reaches the story.
  if (request.varg1.has_value() || stages.getPlotType() != plot_elite ||
      stages.getMaxOpenedLevel(plot_elite) == 0) {
    stages.setPlotType(plot_normal);
  }
  GameData::getInstance().curlevelId = stages.getMaxOpenedLevel(stages.getPlotType());
  show(TYPE_LEVEL_SELECT);
}

void openLevel(const ModuleRequest& request) {
  // Module id 10307 splits into kind 1 and stage 307, which is stage 7 of chapter 3.
  const CampaignStage stage{request.module_id / kIdsOfKind, request.module_id % kIdsOfKind};
  // isOpen must come before hasAllStars, which throws for a stage without a record. If sweeping is
  // not possible, the request falls through to the map or the detail.
  const bool sweeps = isModuleOpen(MODULE_QXZL_SD) && stage.isOpen() && stage.hasAllStars();
  if (request.varg2.has_value() && sweeps) {
    popup<LevelCleanLayer>(stage, LevelCleanLayer::From::Outside);
    return;
  }
  stage.makeCurrent();
  show(request.first<std::string>() == "detail" ? TYPE_LEVEL_DETAIL : TYPE_LEVEL_SELECT);
}

// The map shows the stage that the victory has opened, but not before he has opened the star boxes
// of the chapter that it has ended.
void returnToInstance(const LevelData&) {
  LevelDataManager& stages = LevelDataManager::getInstance();
  // A reference, so the assignment below moves the shared current stage.
  int& current = GameData::getInstance().curlevelId;
  const int kind = stages.getPlotType();
  const LevelData* next = stages.getNextLevelData(current, kind);
  const int chapter = current / kIdsOfChapter;
  const bool leaves = next && next->levelID / kIdsOfChapter != chapter;
  const bool boxWaits = contains(InstanceData::getInstance().chaptersWithBox(kind), chapter);
  // Only a win that leads to the furthest open stage moves the map. With 308 furthest, winning 307
  // moves on to 308, but replaying 205 stays there because 206 is not the furthest.
  if (next && next->levelID == stages.getMaxOpenedLevel(kind) && !(leaves && boxWaits)) {
    current = next->levelID;
  }
  show(TYPE_LEVEL_SELECT);
}

void retryStage(const LevelData&) {
  const int kind = LevelDataManager::getInstance().getPlotType();
  show(kind == plot_money || kind == plot_box ? TYPE_LEVEL_SELECT : TYPE_LEVEL_DETAIL);
}

}  // namespace

void addCampaignRoutes(QKMessage&) {
  FightRoads& roads = FightRoads::getInstance();
  roads.provide(fight_type_normal, returnToInstance, retryStage);
  roads.provide(fight_type_elite, returnToInstance, retryStage);
  roads.provide(fight_type_piXiu, [](const LevelData&) { show(TYPE_LEVEL_PIXIU); });
  roads.provide(fight_type_box, [](const LevelData&) { show(TYPE_LEVEL_BOX); });
  roads.provide(fight_type_xianMengFuBen, [](const LevelData&) { show(TYPE_LEVEL_FAIRYAU); });
}

void addCampaign() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.add(MODULE_QXZL_PT, openNormalLevel);
  modules.add(MODULE_QXZL_XZ, [](auto& request) { show(request.first(TYPE_LEVEL_SELECT)); });
  for (const int kind : {plot_normal, plot_elite}) {
    for (int chapter = 1; chapter <= kMostChapters; ++chapter) {
      for (int number = 1; number <= kMostStages; ++number) {
        // Every possible id gets the handler, 900 in all, without asking the table which stages
        // exist.
        modules.add(kind * kIdsOfKind + chapter * kIdsOfChapter + number, openLevel);
      }
    }
  }
}

void enterCampaign() {
  load_module_res(MODULE_QXZL_PT, [] { openModule(MODULE_QXZL_PT, {.varg1 = true}); });
}

void paintCampaign() {
  const int furthest = LevelDataManager::getInstance().getMaxOpenedLevel(plot_normal);
  ChapterLand::paintGround(furthest / kIdsOfChapter);
}

bool openPrizeLevel(Callback<> onGo) {
  // Must be read before the section info is cleared, as it takes the stage's id from there.
  // Clearing it keeps a later call from announcing the same find again.
  const std::optional<CampaignStage> found = foundPrize();
  InstanceData::getInstance().clearSectionInfo();
  // Without a find, `onGo` is dropped and never runs.
  if (found) popup<NewPrizeLevelLayer>(*found, std::move(onGo));
  return found.has_value();
}

}  // namespace plorx
