/*
 * Drains a pool of its own with each hit and returns the part it took, so the caller can pass on
 * the rest. When empty it does not remove itself, but declares its state overdue.
 */
#include "battle/fighters/Shield.h"

#include "battle/effects/SkillAnimHelper.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "runtime/Bounded.h"

namespace plorx {

Shield::Shield(double hp, FuJiaZhuangTai* state, int effectId)
    : m_fullHp(hp), m_hp(std::max(0.0, hp)), m_relationState(state), m_effectId(effectId) {}

void Shield::addShieldSprite() {
  SkillAnimHelper::addSkillAnimInShieldWithEffectSeqId(m_effectId, this);
}

void Shield::removeShieldSprite() {
  SkillAnimHelper::delShouJiEffectBySeqId(m_effectId, this);
  // Forgotten here, so a later hit cannot end the state again.
  m_relationState = nullptr;
  removeFromParent();
}

double Shield::shieldHurt(double hurt) {
  // With 50 left, a hit of 80 is absorbed by 50.
  const double absorbed = std::min(m_hp, hurt);
  m_hp -= absorbed;
  if (m_hp <= 0) {
    if (m_relationState) m_relationState->setStateOverdue();
  } else if (m_hp != m_fullHp) {
    // Half the pool gives 255 * 0.5 * 0.8 = 102; it never sinks below 50.
    setOpacity(std::max(50, bounded(255 * (m_hp / m_fullHp) * 0.8)));
  }
  return absorbed;
}

}  // namespace plorx
