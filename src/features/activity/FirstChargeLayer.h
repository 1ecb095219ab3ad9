#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The poster of the gift for the first top-up, as the gift stands when it opens.
class FirstChargeLayer : public Screen {
 public:
  FirstChargeLayer();

 private:
  void showStatus();
  void claim();
  void shrink();
  void onExit() override;
};

}  // namespace plorx
