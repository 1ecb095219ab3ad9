#pragma once

#include "engine/scene/Node.h"

namespace plorx {

class FuJiaZhuangTai;

// Takes hits before a fighter's HP do. Used up, it ends the state that made it.
class Shield : public Node {
 public:
  Shield(double hp, FuJiaZhuangTai* state);

  double getHp() const { return m_hp; }
  // What it has taken of the hit.
  double shieldHurt(double hurt);

 private:
  double m_fullHp, m_hp;
  Weak<FuJiaZhuangTai> m_relationState;
};

}  // namespace plorx
