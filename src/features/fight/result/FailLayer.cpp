/*
 * Builds the page after a defeat: a replay or retry button, the way back, and three links to
 * places where cards grow stronger. The fight type's switches are applied first, and the buttons
 * are adjusted on top of them. The red points come last and depend on the player's own cards.
 */
#include "features/fight/result/FailLayer.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/driver/TeamManager.h"
#include "battle/fighters/FightHero.h"
#include "features/fight/FightLeaving.h"
#include "features/fight/FightSwitches.h"
#include "player/CardDataManager.h"
#include "player/CardGrowth.h"
#include "player/Modules.h"
#include "records/HeroData.h"
#include "runtime/Texts.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

FailLayer::FailLayer(FightLogicManager& battle)
    : ResultLayer("1settle/zhandoushibai", battle, false) {
  setName("FailLayer");
  ui.onFrameEvent("show_effect", [this] { showLight("node_light_place"); }).play("show");
  FightSwitches::applyToResult(ui, battle.levelType);
  bindStatistics("Image_4");
  showPlunderScore();

  const View replay = ui["Button_1"];
  if (battle.levelType == fight_type_jingji) {
    // In the arena the same button plays the recording instead of fighting again, and both buttons
    // are shown whatever the switches have set.
    ui["Button_1_0"].setVisible(true);
    replay.setVisible(true).setText(txt("txt_huifang_lost")).bindBTN("失败回放", [this] {
      watchAgain();
    });
  } else {
    replay.bindBTN("失败重玩", replayCB);
  }
  // Has to come after the replay button's visibility is settled, since bindReturn() moves this
  // button if the other is hidden.
  bindReturn("Button_1_0", "失败返回", replay);

  showGrowth();

  // The battle ends with its scene.
  ui["Image_item_1"]["Button_4"].bindBTN("失败前往卡牌", [] { goToCity(MODULE_KP_LB); });
  // Below the level the button is dulled but still takes taps; refuseBelowLevel() then stops the
  // change of scene.
  ui["Image_item_2"]["Button_4"].setBright(isLevelReached(MODULE_ZL)).bindBTN("失败前往铸练", [] {
    if (!refuseBelowLevel(MODULE_ZL)) goToCity(MODULE_ZL);
  });
  ui["Image_item_3"]["Button_4"]
      .setBright(isLevelReached(MODULE_CBG))
      .bindBTN("失败前往藏宝阁", [] {
        if (!refuseBelowLevel(MODULE_CBG)) openModule(MODULE_CBG);
      });
}

// A point beside each way in which one of those who have lost can grow at once.
void FailLayer::showGrowth() const {
  // Lights a point if the module is open and at least one fighter of the own side passes
  // `possible`. The test uses the player's stored card with the same id, and a fighter without one
  // does not count.
  const auto mark = [&](const char* point, int module, bool (*possible)(const HeroData&)) {
    const auto canGrow = [&](const FightHero* fighter) {
      const HeroData* card =
          CardDataManager::sharedManager().getKaPaiById(fighter->getHeroData().getObjectId());
      return card && possible(*card);
    };
    const Fighters& team = m_battle->getTeamManager().side(CAMP_FRIEND);
    ui[point].setVisible(isModuleOpen(module) && std::ranges::any_of(team, canGrow));
  };
  mark("level_red_point", MODULE_KP_LB, canGainLevel);
  mark("gear_red_point", MODULE_KP_ZB, checkEquipRedTips);
  mark("rank_red_point", MODULE_KP_SJ, isCardCanUpgrade);
}

}  // namespace plorx
