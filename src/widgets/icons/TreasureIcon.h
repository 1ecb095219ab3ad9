#pragma once

#include "player/TreasureRules.h"
#include "ui/View.h"

namespace plorx {

class MagicKeyData;

Color treasureColor(TreasureRules::Colour colour);
// The picture of the frame of anybody's treasure.
std::string treasureFrame(const MagicKeyData& treasure);

// A treasure in the frame of its colour: fills the layout "1magickeyHouse/daoJuKuang1", whose
// panel "chuMo_pnl" takes the taps.
struct TreasureIcon {
  View ui;

  // With its name. One that is not active is grey and tells how far it is from that.
  void show(const OwnTreasure& treasure) const;
  // Picture, frame and level alone.
  void showBare(const OwnTreasure& treasure, std::string_view levelFormat = "Lv.%d") const;
  void setChosen(bool chosen) const;
};

}  // namespace plorx
