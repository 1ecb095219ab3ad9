#pragma once

#include <cstddef>
#include <vector>

namespace plorx {

class Node;

// Updates and clocks of nodes, called in the order in which they were registered.
class UpdateList {
 public:
  enum class Kind { Update, Clock };

  void add(Node& node, Kind kind, bool paused);
  void remove(const Node& node, Kind kind);
  void setPaused(const Node& node, bool paused);
  void beginFrame() { m_ready = m_entries.size(); }
  void step(double delta);

 private:
  struct Entry {
    Node* node;  // null: removed
    Kind kind;
    bool paused;
  };
  std::vector<Entry> m_entries;
  size_t m_ready = 0;
};

}  // namespace plorx
