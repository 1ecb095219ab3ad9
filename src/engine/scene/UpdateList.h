#pragma once

#include <cstddef>
#include <vector>

namespace plorx {

class Node;

// Updates and clocks of nodes, called in the order in which they were registered.
class UpdateList {
 public:
  // A node's place in the list. The node keeps it, so that nothing is searched for.
  struct Seat {
    int index = -1;
    bool paused = false;
    bool taken() const { return index >= 0; }
  };

  // At the end and not paused; nothing changes for a seat that is taken.
  void add(Node& node, Seat& seat);
  void remove(Seat& seat);
  void beginFrame() { m_ready = m_entries.size(); }
  void step(double delta);

 private:
  struct Entry {
    Node* node;  // null: removed
    Seat* seat;
  };
  void closeGaps();

  std::vector<Entry> m_entries;
  size_t m_ready = 0;
  bool m_gaps = false;
};

}  // namespace plorx
