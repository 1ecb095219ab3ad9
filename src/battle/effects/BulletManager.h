#pragma once

#include <vector>

#include "battle/Pool.h"
#include "engine/base/Geometry.h"

namespace plorx {

class BulletBase;
class FightObject;
class Skill;

// The bullets of one battle: those in flight, in the order of their launch, and the idle ones.
class BulletManager {
 public:
  BulletManager();
  ~BulletManager();

  // The bullets of one hit of a skill, from a point of the map.
  void createBullet(int bulletId, FightObject* attacker, Vec2 start, bool canAddStatus,
                    Skill& skill);
  void initPool(int bulletId, int count);
  // Nothing for a bullet that has ended already.
  void removeBulletInMgr(BulletBase& bullet);
  // Each reports its arrival, and so do those that this launches.
  void removeAllBullet();
  // None reports.
  void purge();

  const std::vector<Ref<BulletBase>>& flying() const { return m_flying; }

 private:
  std::vector<Ref<BulletBase>> m_flying;
  Pool<BulletBase> m_idle;
};

}  // namespace plorx
