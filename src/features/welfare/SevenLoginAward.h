#pragma once

#include "features/welfare/WelfareTab.h"

namespace plorx {

// The rewards of the first seven days.
class SevenLoginAward : public WelfareTab {
 public:
  explicit SevenLoginAward(Callback<> tipsChanged);

 private:
  void query();
  void refreshList();
  void claim(int position);
};

}  // namespace plorx
