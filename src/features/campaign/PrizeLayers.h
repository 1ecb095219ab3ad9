#pragma once

#include "features/campaign/CampaignStage.h"
#include "widgets/Screen.h"

namespace plorx {

// The money or the chest stages on offer, as a row of large cards.
class PrizeListLayer : public Screen {
 public:
  // `back` is the scene's way out.
  PrizeListLayer(int kind, const View& back);

 private:
  void showOffers();

  int m_kind;
  View m_firstFight;
};

// A victory has found a prize stage: go now, or later.
class NewPrizeLevelLayer : public Screen {
 public:
  NewPrizeLevelLayer(CampaignStage stage, Callback<> onGo);
};

}  // namespace plorx
