/*
 * Sets up the chest's touch listener at once, but its figure only in addTexiao. Until then
 * containTouchPoint finds no armature, and touches do nothing.
 */
#include "battle/fighters/Box.h"

#include "battle/driver/FightLogicManager.h"
#include "engine/scene/Touch.h"

namespace plorx {

Box::Box(int enemy) : targetEnemy(enemy) {
  setName("drop_box");
  const Ref<TouchListener> listener = make<TouchListener>();
  listener->onBegan = [this](Touch& touch) {
    if (containTouchPoint(touch.at())) FightLogicManager::getInstance().getBoxAnimatin(*this);
    // The answer is the same for a hit and a miss.
    return false;
  };
  listener->swallow = false;  // whatever lies below gets the touch, too
  addTouchListener(listener);
}

void Box::addTexiao() {
  m_armature = make<QKArmature>("box_animation_");
  addChild(m_armature);
  m_armature->setAnimation("appear", Armature::Loop::Once, [](auto&&...) {});
}

}  // namespace plorx
