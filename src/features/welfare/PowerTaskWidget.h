#pragma once

#include "features/welfare/WelfareTab.h"

namespace plorx {

// The peach feast: stamina for those who come at meal times.
class PowerTaskWidget : public WelfareTab {
 public:
  explicit PowerTaskWidget(Callback<> tipsChanged);

 private:
  void showButton();
  void eat();
};

}  // namespace plorx
