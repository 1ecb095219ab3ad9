#pragma once

#include "features/welfare/WelfareTab.h"
#include "ui/Grid.h"

namespace plorx {

// The daily sign-in: a calendar of rewards.
class SignWidget : public WelfareTab {
 public:
  explicit SignWidget(Callback<> tipsChanged);

 private:
  void query();
  void showDays();
  void sign();

  Ref<GridView> m_days;
};

}  // namespace plorx
