#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The free rewards of each day, in a column of tabs.
class WelfareLayer : public Screen {
 public:
  WelfareLayer();
  // Also of the level gifts, whose tab is hidden.
  static bool hasTip();

 private:
  void refreshTips();
  bool showTab(int position);

  int m_position = 0;
  Ref<Window> m_page;
};

}  // namespace plorx
