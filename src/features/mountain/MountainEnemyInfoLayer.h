#pragma once

#include "widgets/Screen.h"

namespace plorx {

// Who holds the current stage and what it pays; and the way into the battle against him.
class MountainEnemyInfoLayer : public Screen {
 public:
  // `changed` when the server has refused the fight, or another opponent stands here by now.
  explicit MountainEnemyInfoLayer(Callback<> changed);

 private:
  void challenge();
  bool isGone() const;

  const int m_stage;
  const std::string m_opponent;
  Callback<> m_changed;
};

}  // namespace plorx
