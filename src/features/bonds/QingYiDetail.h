#pragma once

#include "features/bonds/Ties.h"
#include "widgets/Screen.h"

namespace plorx {

// One affinity: its level, what the next one gives and costs, and the way there.
class QingYiDetail : public Screen {
 public:
  // `raised` hears of each new level, whose grade the list shows, too.
  QingYiDetail(int id, const std::vector<Tie>& active, Callback<> raised);

 private:
  void refresh();
  void raise();

  Tie m_affinity;
  Callback<> m_raised;
};

}  // namespace plorx
