#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

class Action;
class Node;
struct NodeActions;

// Runs the actions of all nodes, in the order in which the nodes first got one. Pausing a node
// stops what runs at that moment; an action that is started afterwards runs.
class ActionManager {
 public:
  ActionManager();
  ~ActionManager();

  void run(Node& node, Ref<Action> action);
  void stopAll(const Node& node);
  void stopByTag(const Node& node, int tag);
  void setPaused(const Node& node, bool paused);
  int countOf(const Node& node) const;
  // Ends its actions and takes it out of the order.
  void forget(Node& node);

  void beginFrame();
  void step(double delta);

 private:
  std::vector<std::unique_ptr<NodeActions>> m_actors;
  size_t m_ready = 0;
};

}  // namespace plorx
