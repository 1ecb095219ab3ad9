#pragma once

#include "features/income/ConvertScreen.h"

namespace plorx {

// The money tree or the spirit cauldron, one conversion at a time.
class ConvertLayer : public ConvertScreen {
 public:
  explicit ConvertLayer(const ConvertStyle& style);

 private:
  void showOffer() override;
  // Tells the player when not.
  bool mayConvert() const;
  void playEffect();
  void showResult(const ConvertData::Converted& made);
};

}  // namespace plorx
