#pragma once

#include <functional>

#include "engine/scene/Scene.h"

namespace plorx {

// Offers one purchase of energy for premium currency. It stays open when the server refuses.
class CommonBuyEnergyLayer : public Layer {
 public:
  CommonBuyEnergyLayer();
  static Ref<CommonBuyEnergyLayer> create() { return make<CommonBuyEnergyLayer>(); }

  // Runs before the dialog goes.
  void setBuySuccessCBHandle(std::function<void()> bought) { m_bought = std::move(bought); }

 private:
  void buy();

  std::function<void()> m_bought;
};

}  // namespace plorx
