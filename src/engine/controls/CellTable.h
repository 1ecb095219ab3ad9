#pragma once

#include <functional>
#include <vector>

#include "engine/controls/ScrollView.h"

namespace plorx {

// A long list that has cells only for the rows in sight: a cell that leaves the view serves another
// row.
class CellTable : public ScrollView {
 public:
  // Rows count from 0.
  struct Source {
    std::function<int()> count;
    std::function<Size(int row)> size;
    // Shows the row in `reusable`, when there is one, or in a new cell, and returns it.
    std::function<Ref<Node>(int row, Node* reusable)> cell;
  };

  void setSource(Source source);
  // Asks for all sizes and for the cells in sight anew; stays where it was scrolled to. A row in
  // sight keeps its cell.
  void reload();
  int rows() const { return static_cast<int>(m_ends.size()); }
  // Of a vertical list: no further than it takes to see the row whole. Stays where there is none.
  void scrollToRow(int row);
  // Null while the row is out of sight.
  Node* cellOf(int row) const;
  // The row whose cell the node is or stands in; -1 outside a table and in a cell that is put away.
  static int rowOf(const Node& node);
  void setContentSize(Size size) override;

 protected:
  void touched(TouchEvent event, Touch& touch) override;
  void scrolled() override { showRows(); }
  void tapped(Vec2 world, bool fromInside) override;
  // A tap on the row that none of its controls has taken. It shows what it showed when the finger
  // came down.
  virtual void cellTapped(Node& /*cell*/, int /*row*/) {}
  Ref<Node> newOfSameKind() const override { return make<CellTable>(); }

 private:
  struct Shown {
    int row;
    Ref<Node> cell;
    bool stale = false;
  };
  bool horizontal() const { return direction() == Direction::Horizontal; }
  float startOf(int row) const { return row == 0 ? 0 : m_ends[static_cast<size_t>(row - 1)]; }
  int rowAt(float distance) const;
  void showRows();
  void showRow(int row, Ref<Node> reusable);
  void putAway(const Shown& shown);
  Node* cellAt(Vec2 world) const;

  Source m_source;
  std::vector<float> m_ends;  // how far from the first row's beginning each row ends
  std::vector<Shown> m_shown;
  std::vector<Ref<Node>> m_spare;
  Weak<Node> m_pressed;
  LastTap::Control m_meant{nullptr};
};

}  // namespace plorx
