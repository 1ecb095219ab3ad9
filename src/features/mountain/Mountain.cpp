/*
 * Ties the mountain to the shared parts of the program: its answers, its battle team, the way back
 * from its fights, its coins and its two scenes. The providers read MountainData when they are
 * called, so a later answer needs no new registration.
 */
#include "features/mountain/Mountain.h"

#include "features/fight/Fight.h"
#include "features/mountain/MountainData.h"
#include "features/mountain/MountainScene.h"
#include "features/mountain/MountainShopLayer.h"
#include "msgmountain.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/BattleTeam.h"
#include "records/HeroData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {

void addMountainRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsMountain>(msgType_Mountain, [](MsgAnsMountain& answer) {
    MountainData::getInstance().setMsgAns(answer);
  });

  BattleTeam::getInstance().provide(BattleTeam::Mountain, [](BattleTeam& team) {
    const MsgAnsMountain& mountain = MountainData::getInstance().getMsgAns();
    team.cards.clear();
    for (const MsgCardUnit& card : mountain.attack_team().card_list()) {
      // A card from which no hero can be made is left out of the team.
      if (Ref<HeroData> fighter = HeroData::createWithCard(card)) team.cards.push_back(fighter);
    }
    for (const MsgMountainUnit& card :
         mountain.mountain_info().mountain_data().matrix_hp_list().card_list()) {
      // Kept by card id, so the order of this list need not match that of the cards above.
      team.carried[card.id()] = {card.afterhp(), card.angry()};
    }
  });
  FightRoads::getInstance().provide(fight_type_huodong3,
                                    [](const LevelData&) { openModule(MODULE_PMXS); });

  // A logout forgets the bar's sources together with the connection.
  CommonBar::Source coins;
  coins.count = [] { return BarCount{MountainData::getInstance().getGold(), {}}; };
  CommonBar::getInstance().provide(BAR_PIAOMIAOBI, std::move(coins));
}

void addMountain() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addScene<MountainScene>(MODULE_PMXS);
  // The shop is only a layer, so it is put into a plain Scene that carries the requested module
  // id.
  modules.addScene(MODULE_PMXS_PMSD, [](const ModuleRequest& request) {
    const Ref<Scene> scene = make<Scene>(request.module_id);
    scene->addChild(make<MountainShopLayer>());
    return scene;
  });
}

}  // namespace plorx
