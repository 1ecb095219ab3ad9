#pragma once

#include "engine/scene/Node.h"

namespace plorx {

class FuJiaZhuangTai;

// Takes hits before a fighter's HP do, and pales as it does. Used up, it ends the state that made
// it.
class Shield : public Node {
 public:
  Shield(double hp, FuJiaZhuangTai* state, int effectId);

  void addShieldSprite();
  // Leaves the fighter, too.
  void removeShieldSprite();
  double getHp() const { return m_hp; }
  // What it has taken of the hit.
  double shieldHurt(double hurt);

 private:
  double m_fullHp, m_hp;
  Weak<FuJiaZhuangTai> m_relationState;
  int m_effectId;
};

}  // namespace plorx
