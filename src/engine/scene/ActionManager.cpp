/*
 * Keeps a list of running actions per node and steps them. beginFrame notes how many there are and
 * step runs no more than those, so it needs a beginFrame before it each time; an action started in
 * between waits for the next one. Stopping just marks an action. Marked ones and empty lists are
 * erased at the end of step, which keeps its loops valid when a callback stops or starts others.
 */
#include "engine/scene/ActionManager.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"

namespace plorx {

struct NodeActions {
  Node* node;  // null once it is forgotten
  std::vector<ActionRef> running;
  size_t ready = 0;
};

ActionManager::ActionManager() = default;

ActionManager::~ActionManager() {
  for (const auto& actor : m_actors) {
    if (actor->node) actor->node->m_actions = nullptr;
  }
}

void ActionManager::run(Node& node, Ref<Action> action) {
  if (!action || action->stopped()) {
    throw ScriptError("node '" + node.name() + "' got " +
                      (action ? "an action that has ended" : "no action"));
  }
  if (!node.m_actions) {
    // Held by pointer, as the node keeps the address while m_actors grows.
    node.m_actions = m_actors.emplace_back(std::make_unique<NodeActions>(NodeActions{&node})).get();
  }
  action->start(node);
  node.m_actions->running.push_back(std::move(action));
}

void ActionManager::stopAll(const Node& node) {
  if (!node.m_actions) return;
  for (const ActionRef& action : node.m_actions->running) action->stop();
}

void ActionManager::stopByTag(const Node& node, int tag) {
  if (!node.m_actions) return;
  for (const ActionRef& action : node.m_actions->running) {
    if (action->tag() == tag && !action->stopped()) return action->stop();
  }
}

void ActionManager::setPaused(const Node& node, bool paused) {
  if (!node.m_actions) return;
  for (const ActionRef& action : node.m_actions->running) action->setPaused(paused);
}

void ActionManager::forget(Node& node) {
  stopAll(node);
  // The entry stays behind without a node until step erases it; if the node gets another action,
  // it joins at the end.
  if (NodeActions* actor = std::exchange(node.m_actions, nullptr)) actor->node = nullptr;
}

int ActionManager::countOf(const Node& node) const {
  if (!node.m_actions) return 0;
  return static_cast<int>(std::ranges::count(node.m_actions->running, false, &Action::stopped));
}

void ActionManager::beginFrame() {
  m_ready = m_actors.size();
  for (const auto& actor : m_actors) actor->ready = actor->running.size();
}

void ActionManager::step(double delta) {
  for (size_t i = 0; i < m_ready; ++i) {
    NodeActions& actor = *m_actors[i];
    for (size_t k = 0; k < actor.ready; ++k) {
      if (!actor.node || actor.running[k]->halted(*actor.node)) continue;
      // Own references: the action may drop the node, and run may move `running` to new memory.
      const ActionRef action = actor.running[k];
      const Ref<Node> node = actor.node;
      // An error out of step leaves this true, so the action is stopped and not tried again every
      // frame.
      bool ended = true;
      guarded([&] { ended = action->step(*node, delta).has_value(); });
      if (ended) action->stop();
    }
  }
  std::erase_if(m_actors, [](const std::unique_ptr<NodeActions>& actor) {
    std::erase_if(actor->running, [](const ActionRef& action) { return action->stopped(); });
    if (actor->running.empty() && actor->node) actor->node->m_actions = nullptr;
    return actor->running.empty();
  });
}

}  // namespace plorx
