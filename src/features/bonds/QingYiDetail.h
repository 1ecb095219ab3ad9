#pragma once

#include "features/bonds/Ties.h"
#include "widgets/Screen.h"

namespace plorx {

// One affinity: its level, what the next one gives and costs, and the way there.
class QingYiDetail : public Screen {
 public:
  QingYiDetail(int id, const std::vector<Tie>& active);

 private:
  void refresh();
  void raise();

  Tie m_affinity;
};

}  // namespace plorx
