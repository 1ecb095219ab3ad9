#pragma once

#include "features/welfare/WelfareTab.h"

namespace plorx {

// The rewards for time spent online, each with its countdown.
class OnlineAwardWidget : public WelfareTab {
 public:
  explicit OnlineAwardWidget(Callback<> tipsChanged);

 private:
  void query();
  void refreshList();
  void claim(int position);

  bool m_asking = false;  // stays set after a refusal, which would only come again
};

}  // namespace plorx
