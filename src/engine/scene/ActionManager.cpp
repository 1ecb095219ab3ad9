#include "engine/scene/ActionManager.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"

namespace plorx {

struct ActionManager::Running {
  Ref<Action> action;
  bool paused;
};

struct ActionManager::Actor {
  Node* node;  // null once it has ended
  std::vector<Running> running;
  size_t ready = 0;
};

ActionManager::ActionManager() = default;
ActionManager::~ActionManager() = default;

ActionManager::Actor* ActionManager::find(const Node& node) const {
  if (!node.m_hasActions) return nullptr;
  const auto it = std::find_if(m_actors.begin(), m_actors.end(),
                               [&](const auto& actor) { return actor->node == &node; });
  return it == m_actors.end() ? nullptr : it->get();
}

void ActionManager::run(Node& node, Ref<Action> action, bool paused) {
  if (!action || action->stopped()) {
    throw ScriptError("node '" + node.name() + "' got " +
                      (action ? "an action that has ended" : "no action"));
  }
  Actor* actor = find(node);
  if (!actor) {
    m_actors.push_back(std::make_unique<Actor>(Actor{&node, {}, 0}));
    actor = m_actors.back().get();
    node.m_hasActions = true;
  }
  action->start(node);
  actor->running.push_back({std::move(action), paused});
}

void ActionManager::stopAll(const Node& node) {
  if (Actor* actor = find(node)) {
    for (const Running& running : actor->running) running.action->stop();
  }
}

void ActionManager::stopByTag(const Node& node, int tag) {
  if (Actor* actor = find(node)) {
    for (const Running& running : actor->running) {
      if (running.action->tag() != tag || running.action->stopped()) continue;
      running.action->stop();
      return;
    }
  }
}

void ActionManager::setPaused(const Node& node, bool paused) {
  if (Actor* actor = find(node)) {
    for (Running& running : actor->running) running.paused = paused;
  }
}

void ActionManager::forget(const Node& node) {
  if (Actor* actor = find(node)) {
    stopAll(node);
    actor->node = nullptr;
  }
}

int ActionManager::countOf(const Node& node) const {
  const Actor* actor = find(node);
  if (!actor) return 0;
  return static_cast<int>(std::count_if(actor->running.begin(), actor->running.end(),
                                        [](const Running& r) { return !r.action->stopped(); }));
}

void ActionManager::beginFrame() {
  m_ready = m_actors.size();
  for (const auto& actor : m_actors) actor->ready = actor->running.size();
}

void ActionManager::step(double delta) {
  for (size_t i = 0; i < m_ready; ++i) {
    Actor& actor = *m_actors[i];
    for (size_t k = 0; k < actor.ready; ++k) {
      if (actor.running[k].paused || actor.running[k].action->stopped()) continue;
      const Ref<Action> action = actor.running[k].action;
      const Ref<Node> node = actor.node;
      bool ended = true;
      guarded([&] { ended = action->step(*node, delta).has_value(); });
      if (ended) action->stop();
    }
  }
  std::erase_if(m_actors, [](const std::unique_ptr<Actor>& actor) {
    std::erase_if(actor->running, [](const Running& r) { return r.action->stopped(); });
    if (actor->running.empty() && actor->node) actor->node->m_hasActions = false;
    return actor->running.empty();
  });
}

}  // namespace plorx
