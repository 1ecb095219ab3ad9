#pragma once

#include <vector>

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

  // While loading: builds the effects and bullets of a unit's list of {id, level} in advance.
  template <class Entry>
  void initPool(const std::vector<Entry>& skills) {
    for (const Entry& skill : skills) initPoolForSkill(skill.id);
  }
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
