#pragma once

#include "features/lottery/BonusScene.h"

namespace plorx {

// The lottery's first screen: its three areas with their prices and free draws.
class BonusPlaceSelectLayer : public BonusLayer {
 public:
  BonusPlaceSelectLayer();

 private:
  void load();
  void showAreas();
  void showFreeDraws(const View& bar, int area);
  void lead(int guide);
  void quit() override;

  bool m_loading = false;
};

}  // namespace plorx
