/*
 * Calls tick or update on registered nodes, up to the count that beginFrame has noted. Removing
 * blanks an entry instead of erasing it, so indices hold during the walk; step closes the gaps at
 * its end and renumbers the seats.
 */
#include "engine/scene/UpdateList.h"

#include "engine/base/Guard.h"
#include "engine/scene/Node.h"

namespace plorx {

void UpdateList::add(Node& node, Seat& seat) {
  if (seat.taken()) return;
  seat = {static_cast<int>(m_entries.size())};
  m_entries.push_back({&node, &seat});
}

void UpdateList::remove(Seat& seat) {
  // A free seat's -1 becomes a huge size_t and fails the range check below.
  const auto index = static_cast<size_t>(std::exchange(seat, {}).index);
  // A node may have got its seat from an earlier director.
  if (index >= m_entries.size() || m_entries[index].seat != &seat) return;
  m_entries[index] = {};
  m_gaps = true;
}

void UpdateList::step(double delta) {
  for (size_t i = 0; i < m_ready; ++i) {
    // A copy, as a callback may add entries and move the vector.
    const Entry entry = m_entries[i];
    if (!entry.node || !entry.node->onStage() || entry.seat->paused) continue;
    Node& node = *entry.node;
    // The seat's address tells which of the node's two registrations this is.
    guarded([&] { entry.seat == &node.m_clock ? node.tick(delta) : node.update(delta); });
  }
  if (std::exchange(m_gaps, false)) closeGaps();
}

void UpdateList::closeGaps() {
  std::erase_if(m_entries, [](const Entry& entry) { return !entry.node; });
  int index = 0;
  for (const Entry& entry : m_entries) entry.seat->index = index++;
}

}  // namespace plorx
