#pragma once

#include <vector>

#include "widgets/Screen.h"

namespace plorx {

// The hub of the activities: a tab for each one that is running, and the chosen one's page.
class ActivitySelectLayer : public Screen {
 public:
  // The position of the tab to begin with, among all that there can be.
  explicit ActivitySelectLayer(int selectIndex);

 private:
  void buildTabs(int selectIndex);
  void askRedPoints();
  void scrollTo(const View& tab) const;
  void select(int position);
  void showRedPoints() const;

  std::vector<View> m_tabs;    // by position; those that are not running stand outside the list
  std::vector<int> m_running;  // what the tabs were built for
  int m_position = 0;          // of the chosen one
  Ref<Window> m_page;
};

}  // namespace plorx
