#pragma once

#include "battle/fighters/QKArmature.h"

namespace plorx {

// A chest that an enemy drops. A touch that begins on it asks the driver to collect it.
class Box : public Node {
 public:
  // The enemy's place among all of the stage, from 0; -1 is nobody.
  explicit Box(int enemy);

  void addTexiao();
  bool containTouchPoint(Vec2 world) const { return m_armature && m_armature->hits(world); }

  const int targetEnemy;

 private:
  Ref<QKArmature> m_armature;  // null until it is shown
};

}  // namespace plorx
