#pragma once

#include "features/lottery/BonusData.h"
#include "widgets/Screen.h"

namespace plorx {

// Holds the picker or one area. Its tag lets the marquee run over them.
class BonusScene : public Scene {
 public:
  explicit BonusScene(const Ref<Node>& layer);
};

// What the picker and the areas share: the resource bar with its way back.
class BonusLayer : public Screen {
 protected:
  explicit BonusLayer(std::string_view layout);

  virtual void quit() = 0;
  void pointAtQuit();

 private:
  View m_quitButton;
};

// Where a guide of the tutorial has the player draw; 0 for any other guide.
int areaOfGuide(int guide);

// Fills a copy of the layout "1bonus/price".
void showOffer(const View& price, const BonusData::Offer& offer);
// Each tells the player what stands in the way of a draw, if it does.
[[nodiscard]] bool refuseUsedUp(const BonusData::Offer& offer);
[[nodiscard]] bool refuseShortage(const BonusData::Offer& offer);

}  // namespace plorx
