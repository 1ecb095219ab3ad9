#pragma once

#include <array>

#include "features/fairyau/territory/CastlePopup.h"
#include "net/UnderWay.h"

namespace plorx {

// What all the guild's walls share, the state of each castle's first one, and the materials that
// raise and mend them.
class WallLayer : public CastlePopup {
 public:
  WallLayer();

 private:
  struct Use {
    int item, cost;
    FairyauCastleData::Opt opt;
  };

  static const std::array<Use, 4> kUses;

  void bindUse(const View& row, const Use& use);
  void askWalls();
  void refresh();
  void showCastle(int position);
  void showStock() const;
  void spend(const Use& use);

  int m_position = 0;  // among the castles that have walls
  int m_castle = 0;    // its id; 0 without one
  UnderWay m_spending;
};

}  // namespace plorx
