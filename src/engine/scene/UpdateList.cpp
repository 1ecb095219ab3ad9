#include "engine/scene/UpdateList.h"

#include "engine/base/Guard.h"
#include "engine/scene/Node.h"

namespace plorx {

void UpdateList::add(Node& node, Kind kind, bool paused) {
  m_entries.push_back({&node, kind, paused});
}

void UpdateList::remove(const Node& node, Kind kind) {
  for (Entry& entry : m_entries) {
    if (entry.node == &node && entry.kind == kind) entry.node = nullptr;
  }
}

void UpdateList::setPaused(const Node& node, bool paused) {
  for (Entry& entry : m_entries) {
    if (entry.node == &node) entry.paused = paused;
  }
}

void UpdateList::step(double delta) {
  for (size_t i = 0; i < m_ready; ++i) {
    const Entry entry = m_entries[i];
    if (!entry.node || entry.paused) continue;
    guarded(
        [&] { entry.kind == Kind::Clock ? entry.node->tick(delta) : entry.node->update(delta); });
  }
  std::erase_if(m_entries, [](const Entry& entry) { return !entry.node; });
}

}  // namespace plorx
