#pragma once

#include "battle/effects/BulletManager.h"
#include "battle/Pool.h"

namespace plorx {

class QKArmature;
class SkillAnim;
class SkillArmature;

// What the skills of one battle keep between their hits: bullets, and idle effects and halos.
class SkillStage {
 public:
  // Of the running battle.
  static SkillStage& get();

  SkillStage();
  ~SkillStage();

  // While loading: builds the skill's effects and bullets in advance.
  void initPoolForSkill(int skillId);
  void initEffectPool(int effectListId, int copies);
  void initHaloPool();
  // At the battle's release, before the map goes. No bullet reports its arrival.
  void purge();

  BulletManager bullets;
  Pool<SkillAnim> frameEffects;
  Pool<SkillArmature> armatureEffects;
  Pool<QKArmature> halos;  // by colour
};

}  // namespace plorx
