/*
 * Holds what all kinds of bullets share: their table row, their steps and the current shot. launch
 * stores the shot and hands over to bulletAttack of the derived class, so one object can fly many
 * times.
 */
#include "battle/effects/BulletBase.h"

#include "battle/effects/EffectRows.h"
#include "battle/effects/SkillAnimHelper.h"
#include "battle/fighters/FightObject.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillStage.h"

namespace plorx {

BulletBase::BulletBase(const jiNengBulletInfo& row)
    : m_row(row), m_steps(EffectRows::getInstance().steps(row.action_seq_id)) {}

BulletBase::~BulletBase() = default;

int BulletBase::getBulletID() const { return m_row.id; }

void BulletBase::launch(Shot shot) {
  // First, so that clearing the earlier shot cannot undo what is set below.
  renew();
  m_shot = std::move(shot);
  setPosition(m_shot.start);
  bulletAttack();
}

void BulletBase::removeBulletFromMgr() { SkillStage::get().bullets.removeBulletInMgr(*this); }

bool BulletBase::goesLeft() const { return campOf(m_shot.attacker) == CAMP_ENEMY; }

void BulletBase::playEffects(int effectListId) const {
  SkillAnimHelper::addSkillAnimWithEffectSeqId(effectListId, m_shot.skill.get(), m_shot.attacker,
                                               m_shot.target);
}

}  // namespace plorx
