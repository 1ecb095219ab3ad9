#pragma once

#include <string>
#include <vector>

#include "widgets/Screen.h"

namespace plorx {

// The developers' screen: sends orders to the game server for the player's role.
class GMDataHelper : public SceneScreen {
 public:
  GMDataHelper();

 private:
  struct Order {
    int operation;
    std::string argument;
  };

  static std::vector<Order> presetOrders(int button);
  Order typedOrder() const;
  void send(const std::vector<Order>& orders);
  void showHelp();
};

}  // namespace plorx
