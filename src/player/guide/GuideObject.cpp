/*
 * Tests a forced guide's start conditions, taken from its table row, against the player's team
 * level, cards and items.
 */
#include "player/guide/GuideObject.h"

#include "player/CardDataManager.h"
#include "player/GameRole.h"
#include "player/ItemData.h"
#include "records/HeroData.h"

namespace plorx {

bool GuideObject::levelReached() const {
  return GameRole::getRole().teamLevel >= m_row.whole(ForceGuide_trigger_teamlevel);
}

bool GuideObject::isDoneByItself() const {
  const int id = m_row.whole(ForceGuide_trigger_card_id);
  const HeroData* card = id > 0 ? CardDataManager::sharedManager().getKaPaiById(id) : nullptr;
  return card && card->getCardIsActivate();
}

bool GuideObject::hasSouls() const {
  // A guide without a card has no souls to ask for, so it passes. With a card, an item that is not
  // found counts as too few.
  if (m_row.whole(ForceGuide_trigger_card_id) <= 0) return true;
  const ItemDataUnit* souls =
      ItemData::getInstance().getItemByItemId(m_row.whole(ForceGuide_trigger_soul_id));
  return souls && souls->item_num >= m_row.whole(ForceGuide_trigger_soul_num);
}

}  // namespace plorx
