#pragma once

#include <vector>

#include "widgets/Screen.h"

class MsgServerUnit;

namespace plorx {

// Lists the game servers: first those on which the player has a role, then all, ten to a tab.
class ServerSelectLayer : public Screen {
 public:
  // Servers go by their position in the account server's list, from 1.
  ServerSelectLayer(int lastEntered, Callback<int> choose);

 private:
  void addTab(int tab);
  void showTab(int tab);
  // Each gives the item's button.
  static View fillItem(const View& item, const MsgServerUnit& server);
  static View fillItemWithRole(const View& item, const MsgServerUnit& server);

  std::vector<View> m_tabs;
  Callback<int> m_choose;
};

}  // namespace plorx
