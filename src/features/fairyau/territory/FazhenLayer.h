#pragma once

#include <optional>

#include "features/fairyau/territory/CastlePopup.h"
#include "features/fairyau/territory/DefencePlans.h"

namespace plorx {

// The formation of the guild's walls: free stones are put on five kinds, which take off damage.
class FazhenLayer : public CastlePopup {
 public:
  FazhenLayer();

 private:
  void takeAnswer();
  void show() const;
  void tapStone(int kind);
  void arrange();
  void reset();

  std::optional<StonePlan> m_plan;  // from the first answer on
  bool m_arranging = false;
};

}  // namespace plorx
