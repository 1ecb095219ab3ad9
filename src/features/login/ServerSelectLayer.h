#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Scene.h"

class MsgServerUnit;

namespace plorx {

class Button;

// Lists the game servers: first those on which the player has a role, then all, ten to a tab.
class ServerSelectLayer : public Layer {
 public:
  // Servers go by their position in the account server's list, from 1.
  ServerSelectLayer(int lastEntered, std::function<void(int index)> choose);

 private:
  void makeTabs(int count);
  void showTab(int tab);
  void fillItem(Node& item, const MsgServerUnit& server);
  void fillItemWithRole(Node& item, const MsgServerUnit& server);

  Ref<Node> m_ui;
  std::vector<Ref<Button>> m_tabs;
  std::function<void(int)> m_choose;
};

}  // namespace plorx
