#pragma once

#include <utility>

#include "ui/View.h"

namespace plorx {

// The frame in the city's upper right corner, which tells of the current tip: what opens next, what
// has opened and waits to be tried, or an award to be claimed.
class TipGuideLayer : public Node {
 public:
  // The layout that holds the three frames.
  explicit TipGuideLayer(View mainUi);

  void checkGuideStatus();
  // Puts the finger on the frame, for a tip that demands a tap.
  void clickguide();
  // The frame that is shown; empty without one.
  View getKuang() const { return m_frame; }
  // What a tap on it does.
  void getClickCB();

 private:
  // The current tip and its state; zeros when none is left.
  static std::pair<int, int> currentTip();

  View ui, m_frame;
  std::pair<int, int> m_shown;
};

}  // namespace plorx
