#pragma once

#include "features/welfare/WelfareTab.h"

namespace plorx {

// Where a gift code is typed in.
class CDKeyConvertWidget : public WelfareTab {
 public:
  explicit CDKeyConvertWidget(Callback<> tipsChanged);

 private:
  void redeem();
};

}  // namespace plorx
