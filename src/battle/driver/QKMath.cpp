/*
 * Scans a list for its smallest x on the enemy's side, for its largest on the other.
 */
#include "battle/driver/QKMath.h"

#include "battle/fighters/FightHero.h"

namespace plorx {

Vec2 getTargetArrMostFrontPoint(std::span<FightHero* const> targets, Camp camp) {
  // Nobody in the list yields this start value itself.
  Vec2 front{camp == CAMP_ENEMY ? 10000.f : 0.f, 0};
  for (const FightHero* target : targets) {
    const Vec2 at = target->getObjectPosition();
    if (camp == CAMP_ENEMY ? at.x <= front.x : at.x >= front.x) front = at;
  }
  return front;
}

}  // namespace plorx
