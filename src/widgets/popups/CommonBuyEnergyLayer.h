#pragma once

#include "widgets/Screen.h"

namespace plorx {

// Offers one purchase of energy for premium currency. It stays open when the server refuses.
class CommonBuyEnergyLayer : public Screen {
 public:
  CommonBuyEnergyLayer();
  static Ref<CommonBuyEnergyLayer> create() { return make<CommonBuyEnergyLayer>(); }

  // Runs before the dialog goes.
  void setBuySuccessCBHandle(Callback<> bought) { m_bought = std::move(bought); }

 private:
  Callback<> m_bought;
};

}  // namespace plorx
