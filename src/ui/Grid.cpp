/*
 * Lays out copies of a sample cell in columns, in two ways. fillGrid() empties its place and
 * builds all cells at once, while GridView makes one row node out of copies, hands it to the table
 * list as the sample, and lets fillRow() fill whichever rows are asked for. Both find the row of
 * an entry by dividing its index by the number of columns, and its column by the remainder.
 */
#include "ui/Grid.h"

#include <algorithm>

namespace plorx {
namespace {

// Rounds up: 7 entries in 3 columns take (7 + 2) / 3 = 3 rows, and 0 entries take none.
int rowsFor(int count, int columns) { return (count + columns - 1) / columns; }

// In the middle of its column, with its top edge at that height.
void placeCell(Node& cell, int column, float columnWidth, float top) {
  const Rect box = cell.getBoundingBox();
  const Vec2 middle{(static_cast<float>(column) + 0.5f) * columnWidth, top - box.height / 2};
  // Shifts by the distance between the two middles, so the cell's anchor does not matter.
  cell.setPosition(cell.position() + middle - box.center());
}

}  // namespace

void fillGrid(const View& place, const View& sample, int columns, int count, const FillCell& fill,
              float gap) {
  auto* scroll = dynamic_cast<ScrollView*>(&place.node());
  Node& holder = scroll ? scroll->inner() : place.node();
  holder.removeAllChildren();
  const float width = place->contentSize().width;
  const float step = sample->getBoundingBox().height + gap;
  // Must come before the loop, which measures each row down from the height of the holder.
  if (scroll) scroll->setInnerSize({width, static_cast<float>(rowsFor(count, columns)) * step});
  for (int i = 0; i < count; ++i) {
    const View cell = place.addItem(sample);
    const float top =
        holder.contentSize().height - gap / 2 - static_cast<float>(i / columns) * step;
    placeCell(cell.node(), i % columns, width / static_cast<float>(columns), top);
    fill(cell, i);
  }
}

Ref<GridView> GridView::create(const View& place, const View& sample, int columns, float gap) {
  const Size size{place->contentSize().width, sample->getBoundingBox().height + gap};
  const Ref<Node> row = make<Node>();
  row->setContentSize(size);
  for (int column = 0; column < columns; ++column) {
    const Ref<Node> cell = sample->clone();
    placeCell(*cell, column, size.width / static_cast<float>(columns), size.height - gap / 2);
    row->addChild(cell);
  }
  sample->removeFromParent();

  const Ref<GridView> grid = make<GridView>();
  grid->m_columns = columns;
  grid->replace(place.as<ScrollView>(), *row, Direction::Vertical, false);
  return grid;
}

void GridView::showCells(int count, FillCell fill) {
  m_count = count;
  m_fill = std::move(fill);
  setSource({[this] { return rowsFor(m_count, m_columns); },
             [this](int row) { return sizeOf(row); },
             [this](int row, Node* reusable) { return fillRow(row, reusable); }});
}

Ref<Node> GridView::fillRow(int row, Node* reusable) {
  const Ref<Node> cells = reusable ? Ref<Node>(reusable) : sample().clone();
  int index = row * m_columns;
  for (const Ref<Node>& cell : cells->children()) {
    // The last row may be short: with 7 entries in 3 columns, row 2 shows entry 6 and hides two
    // cells. A reused row may have hidden cells, so visibility is set both ways.
    cell->setVisible(index < m_count);
    if (index < m_count) m_fill(View(*cell, *this), index);
    ++index;
  }
  return cells;
}

View GridView::cellOfEntry(int index) const {
  const Node* row = index >= 0 && index < m_count ? cellOf(index / m_columns) : nullptr;
  return row ? View(*row->children()[static_cast<size_t>(index % m_columns)], *this) : View();
}

}  // namespace plorx
