/*
 * Remembers the last tap, to tell whether the next touch makes it a double one. A Control notes
 * what lay under the finger by weak reference, window, dynamic type and path of names, so that
 * isNow() still knows it after its screen has been rebuilt.
 */
#include "engine/scene/LastTap.h"

#include "engine/scene/Node.h"
#include "engine/scene/Subject.h"

namespace plorx {
namespace {

constexpr double kSeconds = 0.35;
constexpr float kReach = 24;  // of a finger that means the same place

std::string pathOf(const Node* node) {
  std::string path;
  // Stops below the window, whose own name is left out.
  for (; node && node->parent() && node->parent()->parent(); node = node->parent()) {
    path += node->name() + '/';
    if (const auto* subject = node->attached<Subject>()) path += std::to_string(subject->id) + '/';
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
  const Node* old = m_node.get();
  // A list's cell may show another entry by now, whose name it then has.
  if (old == node) return m_path == pathOf(node);
  // An old control still on show has not been replaced, however alike the new one is.
  if (old && old->onStage() && old->shown()) return false;
  return m_screen && m_screen.get() == windowOf(*node) && *m_kind == typeid(*node) &&
         m_path == pathOf(node);
}

void LastTap::set(Control control, Vec2 at, double time, bool again) {
  m_control = std::move(control);
  m_at = at;
  m_time = time;
  // With taps at 0, 0.2 and 0.4, the second set with `again`, this stays 0, so the third is no
  // second half.
  if (!again) m_firstHalf = time;
}

bool LastTap::isFollowedBy(Vec2 at, double time) const {
  return time - m_time < kSeconds && at.distance(m_at) < kReach;
}

bool LastTap::isDoubledAt(double time) const { return time - m_firstHalf < kSeconds; }

}  // namespace plorx
