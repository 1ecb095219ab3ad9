/*
 * Ends a battle and brings the player back to its mode. The two callbacks and the dialog's buttons
 * all go through leave, which releases the battle, looks up the road of its fight type and goes
 * either to the city or to a loading scene that runs the road. That scene falls back to the city
 * when the road leads nowhere.
 */
#include "features/fight/FightLeaving.h"

#include "battle/driver/FightLogicManager.h"
#include "engine/base/Guard.h"
#include "features/fairyau/Fairyau.h"
#include "features/fight/Fight.h"
#include "net/CMessageHandlerManager.h"
#include "player/guide/GuideManager.h"
#include "player/Modules.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/LoadingBaseScene.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

// Stands between the battle and its mode, whose road may have to ask the server first.
class LoadingFromFight : public LoadingBaseScene {
 public:
  LoadingFromFight(const LevelData& level, FightRoads::Road road, bool retry)
      : LoadingBaseScene(ui_level, !retry), m_level(level), m_road(std::move(road)) {}

 protected:
  void replaceToOtherScene() override {
    guarded([&] { m_road(m_level); });
    // A road that has already changed the scene needs no fallback.
    if (!onStage()) return;
    // A road that the server has refused must not end here.
    schedule(
        "refused",
        [](double) {
          // With no answer awaited, nothing is left that could still lead the player on; while one
          // is, the scene stays.
          if (CMessageHandlerManager::getInstance().awaited().empty()) goToCity();
        },
        1);
  }

 private:
  LevelData m_level;
  FightRoads::Road m_road;
};

// A guide overrides the road of every type; the closed module overrides only that of its own.
bool isBackToMainScene(int type) {
  return GuideManager::getInstance().isInGuide() ||
         (type == fight_type_huodong2 && !isModuleOpen(MODULE_WHYJ));
}

// A copy of the stage: the battle's own ends with it.
void leave(LevelData level, bool retry) {
  FightLogicManager::releaseFightLogicManager();
  const FightRoads::Road* road = FightRoads::getInstance().find(level.levelType, retry);
  if (!road || isBackToMainScene(level.levelType)) return goToCity();
  g_gotoScene(make<LoadingFromFight>(level, *road, retry));
}

}  // namespace

void returnCB() {
  if (FightLogicManager* battle = FightLogicManager::living()) leave(battle->currentLevel, false);
}

void replayCB() {
  FightLogicManager* battle = FightLogicManager::living();
  if (!battle) return;
  battle->fightEnd();
  leave(battle->currentLevel, true);
}

void tellAndReturn(const std::string& text, const LevelData& level) {
  const auto dialog = CommonDialogLayer::create(text, CommonDialogLayer::NONE_CALLBACK);
  // The stage is captured by value, since the caller's set-up is gone by the time a button is
  // pressed. Both buttons lead back, because there is no battle to stay in.
  const Callback<> back{nullptr, [level] { leave(level, false); }};
  dialog->setOKBtnClickFunction(back);
  dialog->setCancelBtnClickFunction(back);
  WindowsManager::popup(dialog);
  continueAutoBattle();
}

}  // namespace plorx
