#pragma once

#include "features/lottery/BonusScene.h"

namespace plorx {

// One area of the lottery: the angler at his spot, and what one draw and ten cost there.
class BonusPlaceLayer : public BonusLayer {
 public:
  explicit BonusPlaceLayer(int area);

 private:
  void updateLabel();
  void cast(int count);
  void lead(int guide);
  void quit() override;
  void onExit() override;

  int m_area_id;
};

}  // namespace plorx
