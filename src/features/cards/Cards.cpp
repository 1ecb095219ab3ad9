#include "features/cards/Cards.h"

#include "features/cards/CardInfoUI.h"
#include "features/cards/CardListLayer.h"
#include "player/CardGrowth.h"
#include "player/Modules.h"
#include "records/HeroData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addCards() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addBarSystem<CardListLayer>(MODULE_KP_LB, BarSystem::CARD);
  // Its arguments are a card's id and those among which it stands; without them the protagonist
  // among all.
  modules.addPopup(MODULE_KP_NR, [](const ModuleRequest& request) -> Ref<Node> {
    const Ref<HeroData>& own = HeroData::protagonist();
    const int card = request.first(own ? own->getObjectId() : 0);
    if (!CardDataManager::sharedManager().getKaPaiById(card)) return nullptr;
    return make<CardInfoUI>(card, request.second(activatedAmong(listedCards(0))), !request.parent);
  });
}

bool cardHasTips(const HeroData& card, bool owned) {
  if (!isInPlay(card)) return false;  // it needs no souls, so it would always be ready
  if (!card.getCardIsActivate()) return isCardCanActivate(card);
  return (isModuleOpen(MODULE_KP_SJ) && isCardCanUpgrade(card)) ||
         (owned && isModuleOpen(MODULE_KP_JN) && isCardCanUpgradeSkill(card)) ||
         (isModuleOpen(MODULE_KP_ZB) && checkEquipRedTips(card));
}

}  // namespace plorx
