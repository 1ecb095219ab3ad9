#pragma once

#include "battle/effects/BulletBase.h"

namespace plorx {

class QKArmature;

// A figure that runs to its target and attacks it. It tests no contact: the events of its movements
// hit, and end it.
class BulletArmature : public BulletBase {
 public:
  explicit BulletArmature(const jiNengBulletInfo& row);
  ~BulletArmature() override;

  // It attacks on, for that skill.
  void bulletChase(Skill& skill);

 protected:
  void bulletAttack() override;

 private:
  Vec2 getEndPosition() const;
  void play(const std::string& movement);
  void onFrameEvent(const std::string& event);

  Ref<QKArmature> m_armature;
};

}  // namespace plorx
