#pragma once

#include "features/bonds/Ties.h"
#include "widgets/Screen.h"

namespace plorx {

// The cards of a bond and what it gives them in battle. The back key is the bonds screen's.
class JiBanDetail : public Screen {
 public:
  JiBanDetail(int bondId, const std::vector<Tie>& active);

 private:
  void show(const Tie& bond);
};

}  // namespace plorx
