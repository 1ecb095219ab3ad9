#pragma once

#include "engine/nodes/Sprite.h"

namespace plorx {

class FightObject;
class Skill;
class SkillAnimActionProtocol;
struct jiNengBulletInfo;

// What carries a skill's hit across the map. It works out no damage: it tells the skill whom it has
// reached.
class BulletBase : public Sprite {
 public:
  struct Shot {
    FightObject* attacker = nullptr;  // null for a rune
    FightObject* target = nullptr;    // null for those that pierce
    Ref<Skill> skill;
    Vec2 start;
    bool canAddStatus = true;
  };

  ~BulletBase() override;

  int getBulletID() const;
  // It is on the map. Nothing of an earlier shot is left afterwards.
  void launch(Shot shot);
  // For the manager, when it has left his list.
  virtual void reportEnd() {}

 protected:
  explicit BulletBase(const jiNengBulletInfo& row);

  virtual void bulletAttack() = 0;
  void removeBulletFromMgr();
  bool goesLeft() const;
  void playEffects(int effectListId) const;

  const jiNengBulletInfo& m_row;
  const SkillAnimActionProtocol& m_steps;
  Shot m_shot;
};

}  // namespace plorx
