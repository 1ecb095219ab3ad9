#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "ui/TableView.h"
#include "ui/View.h"

namespace plorx {

// Cells side by side, so many in a row, spread over the width of their place. Both kinds copy a
// sample cell of the layout; entries count from 0.

using FillCell = std::function<void(const View& cell, int index)>;

// For some dozens: all cells at once, from the top of a panel or a scroll view, in place of the
// earlier ones. The sample must stand outside the place. `gap` is the room between two rows.
void fillGrid(const View& place, const View& sample, int columns, int count, const FillCell& fill,
              float gap = 8);

// For any number: only the rows in sight have cells, and a cell serves one entry after another.
//
//   m_cards = GridView::create(ui["list"], ui["sample"], 2);
//   m_cards->show(cards, [this](const View& cell, const Ref<HeroData>& card, int index) { ... });
class GridView : public TableList {
 public:
  // Takes the place of the scroll view.
  static Ref<GridView> create(const View& place, const View& sample, int columns, float gap = 8);

  // Stays where it was scrolled to. reload() fills the cells in sight anew.
  template <class Entry, class Fill>
  void show(std::vector<Entry> entries, Fill fill) {
    const int count = static_cast<int>(entries.size());
    showCells(count,
              [entries = std::move(entries), fill = std::move(fill)](const View& cell, int index) {
                fill(cell, entries[static_cast<size_t>(index)], index);
              });
  }
  // No further than it takes to see the entry whole.
  void scrollToEntry(int index) { scrollToRow(index / m_columns); }
  // Empty while the entry is out of sight.
  View cellOfEntry(int index) const;

 private:
  void showCells(int count, FillCell fill);
  Ref<Node> fillRow(int row, Node* reusable);

  int m_columns = 1, m_count = 0;
  FillCell m_fill;
};

}  // namespace plorx
