#include "engine/scene/LastTap.h"

#include "engine/scene/Node.h"

namespace plorx {
namespace {

constexpr double kSeconds = 0.35;
constexpr float kReach = 24;  // of a finger that means the same place

std::string pathOf(const Node* node) {
  std::string path;
  for (; node && node->parent() && node->parent()->parent(); node = node->parent()) {
    path += node->name() + '/';
  }
  return path;
}

}  // namespace

const Node* windowOf(const Node& node) {
  const Node* window = node.parent() ? &node : nullptr;
  while (window && window->parent()->parent()) window = window->parent();
  return window;
}

LastTap::Control::Control(const Node* node)
    : m_node(node),
      m_screen(node ? windowOf(*node) : nullptr),
      m_kind(node ? &typeid(*node) : nullptr),
      m_path(pathOf(node)) {}

bool LastTap::Control::isNow(const Node* node) const {
  if (!node || !m_kind) return !node && !m_kind;
  if (const Node* old = m_node.get(); old && (old == node || (old->onStage() && old->shown()))) {
    return old == node;
  }
  return m_screen && m_screen.get() == windowOf(*node) && *m_kind == typeid(*node) &&
         m_path == pathOf(node);
}

void LastTap::set(Control control, Vec2 at, double time, bool again) {
  m_control = std::move(control);
  m_at = at;
  m_time = time;
  if (!again) m_firstHalf = time;
}

bool LastTap::isFollowedBy(Vec2 at, double time) const {
  return time - m_time < kSeconds && at.distance(m_at) < kReach;
}

bool LastTap::isDoubledAt(double time) const { return time - m_firstHalf < kSeconds; }

}  // namespace plorx
