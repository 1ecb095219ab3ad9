#pragma once

#include <functional>
#include <vector>

#include "ui/TableView.h"

namespace plorx {

// The treasures in two sections, three in a row.
class TreasureList {
 public:
  TreasureList(const View& screen, std::function<void(int id)> tapped);
  ~TreasureList();

  // Follows the bag.
  void rebuild();
  bool has(int id) const { return lineOf(id) >= 0; }
  void mark(int id);
  // No further than it takes to see the treasure.
  void scrollTo(int id) const;
  // What takes a treasure's taps; empty for one that is out of sight.
  View buttonOf(int id) const;

 private:
  struct Row;

  int lineOf(int id) const;

  Ref<TableView<Row>> m_rows;
  int m_marked = 0;
};

}  // namespace plorx
