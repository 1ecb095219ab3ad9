#pragma once

#include <optional>

#include "features/fairyau/territory/CastlePopup.h"
#include "features/fairyau/territory/DefencePlans.h"
#include "net/UnderWay.h"

namespace plorx {

// The formation of the guild's walls: free stones are put on five kinds, which take off damage.
class FazhenLayer : public CastlePopup {
 public:
  FazhenLayer();

 private:
  void askStones();
  void takeAnswer();
  void show() const;
  void tapStone(int kind);
  void arrange();
  void reset();

  std::optional<StonePlan> m_plan;  // from the first answer on
  UnderWay m_arranging;
};

}  // namespace plorx
