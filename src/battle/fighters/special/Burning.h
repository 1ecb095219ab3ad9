#pragma once

#include "battle/effects/SkillEffect.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"

// For the fighters whose effects hit whoever stands in them.
namespace plorx {

// The child of that skill of his, or null.
inline Skill* childOf(const FightHero& caster, int skillId) {
  const Skill* skill = caster.getSkillById(skillId);
  return skill ? skill->childSkill.get() : nullptr;
}

// True when that share of the target's body meets the area; the skill then hits him alone.
inline bool strikeIfInside(FightHero& caster, Skill& skill, FightObject& target, const Rect& area,
                           float share) {
  const FightHero* hero = target.asHero();
  if (!hero || !hero->bodyBox(share).intersectsRect(area)) return false;
  skill.setTargetKaPai(&target);
  skill.beginAttackTarget(&caster);
  return true;
}

// Hits those of the skill's targets whose heart lies in the area.
inline void strikeInside(FightHero& caster, Skill& skill, const Rect& area) {
  for (FightObject* target : Targets(skill.xuanZeMuBiao(&caster))) {
    strikeIfInside(caster, skill, *target, area, 0.2f);
  }
}

}  // namespace plorx
