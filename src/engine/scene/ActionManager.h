#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

class Action;
class Node;

// Runs the actions of all nodes, in the order in which the nodes first got one. Pausing a node
// stops what runs at that moment; an action that is started afterwards runs.
class ActionManager {
 public:
  ActionManager();
  ~ActionManager();

  void run(Node& node, Ref<Action> action, bool paused);
  void stopAll(const Node& node);
  void stopByTag(const Node& node, int tag);
  void setPaused(const Node& node, bool paused);
  int countOf(const Node& node) const;
  // The node ends.
  void forget(const Node& node);

  void beginFrame();
  void step(double delta);

 private:
  struct Running;
  struct Actor;
  Actor* find(const Node& node) const;

  std::vector<std::unique_ptr<Actor>> m_actors;
  size_t m_ready = 0;
};

}  // namespace plorx
