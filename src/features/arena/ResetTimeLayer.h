#pragma once

#include "engine/base/Ref.h"
#include "ui/View.h"

namespace plorx {

// Counts down the wait between two challenges in a label, and sells its end by a control that shows
// only while it lasts.
class ResetTimeLayer : public Owner {
 public:
  ResetTimeLayer(const View& label, const View& reset);

  // With the wait as the arena's data has it now.
  void start();

 private:
  // False when the wait is over.
  bool show();
  void tick();
  void askToReset();

  View m_label, m_reset;
};

}  // namespace plorx
