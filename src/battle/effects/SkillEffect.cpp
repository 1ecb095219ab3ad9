/*
 * Finds effects of the tables among a node's children by tag, and moves their picture box from the
 * window to the map. A child that has the tag but is no SkillEffect is passed over.
 */
#include "battle/effects/SkillEffect.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/scene/GameLayer.h"

namespace plorx {

SkillEffect* effectOn(const Node& parent, int effectId) {
  for (const Ref<Node>& child : parent.children()) {
    if (child->tag() != effectId) continue;
    if (auto* effect = dynamic_cast<SkillEffect*>(child.get())) return effect;
  }
  return nullptr;
}

SkillEffect* mapEffect(int effectId, Camp camp) {
  return effectOn(FightLogicManager::getInstance().gameLayer().getBackground(),
                  effectId * campSign(camp));
}

Rect boxOnMap(const SkillEffect& effect) {
  const Rect box = effect.getSkillSpriteBoundingBox();
  const Vec2 corner =
      FightLogicManager::getInstance().gameLayer().getConvertToBgSpace({box.x, box.y});
  // Only the corner is converted; the size stays as measured.
  return {corner.x, corner.y, box.width, box.height};
}

}  // namespace plorx
