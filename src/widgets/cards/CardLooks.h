#pragma once

#include <string>

#include "ui/View.h"

namespace plorx {

class HeroData;

// The name with the steps that the card has taken within its colour: "杨戬+2".
std::string rankedName(const HeroData& card);

// A card in a list: fills the layout "card/Character". One that is not activated is grey and shows
// its souls.
struct CardCell {
  View ui;

  void show(const HeroData& card) const;
  void setSelected(bool selected) const;
  void setRedPoint(bool shown) const;
};

// The large face of a card with its four skills: fills the layout "1eventRemain/kapai".
struct CardFace {
  View ui;

  void show(const HeroData& card) const;
  // As the unit table has it, before it has grown.
  void show(int cardId) const;
  void setChosen(bool chosen) const;
};

}  // namespace plorx
