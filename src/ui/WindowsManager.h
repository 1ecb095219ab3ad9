#pragma once

#include <functional>

#include "engine/base/Ref.h"

namespace plorx {

class Node;

// The order of windows, and how they open and close.
class WindowsManager {
 public:
  // The highest among the children, at least 0.
  static int getMaxZOrder(const Node& parent);
  // Above all siblings, itself included. Nothing without a parent.
  static void moveToFront(Node& node);
  // Over all that the running scene shows.
  static void popup(Ref<Node> window);

  static void enlargeWindow(Node& node, std::function<void()> opened = {});
  // Shrinks the node and removes it; a mask behind it stays as it is and goes with it.
  static void narrowWindow(Node& node, Node* mask = nullptr);
};

}  // namespace plorx
