/*
 * Scrolls through rows of which just those in view have cells. reload() asks the source for the
 * sizes and adds them up in m_ends; showRows(), also run when the content scrolls, searches m_ends
 * for the rows in view, puts the cells of others into m_spare and lets showRow() fill the gaps
 * from there. Vertical rows are measured from the top while node coordinates grow upwards, hence
 * the subtractions from the inner height.
 */
#include "engine/controls/CellTable.h"

#include <algorithm>

namespace plorx {
namespace {

struct RowOfCell {
  int row = -1;
};

}  // namespace

void CellTable::setSource(Source source) {
  m_source = std::move(source);
  reload();
}

void CellTable::reload() {
  for (Shown& shown : m_shown) shown.stale = true;
  const int count = m_source.count ? m_source.count() : 0;
  m_ends.resize(static_cast<size_t>(count));
  float end = 0;
  for (int row = 0; row < count; ++row) {
    const Size size = m_source.size(row);
    // Sizes 20, 30 and 10 give ends of 20, 50 and 60.
    m_ends[static_cast<size_t>(row)] = end += horizontal() ? size.width : size.height;
  }
  setInnerSize(horizontal() ? Size{end, 0} : Size{0, end});
  // setInnerSize() calls scrolled() just when the offset changes, so the stale cells need this
  // call too.
  showRows();
}

void CellTable::setContentSize(Size size) {
  ScrollView::setContentSize(size);
  reload();
}

void CellTable::scrollToRow(int row) {
  if (row < 0 || row >= rows()) return;
  const float height = inner().contentSize().height;
  const float top = height - startOf(row), bottom = height - m_ends[static_cast<size_t>(row)];
  // In a view 100 high with 300 of content, a row from 120 to 150 has top 180 and bottom 150: from
  // offset -200 it goes to -150, where the row touches the lower edge.
  const float y = std::min(std::max(offset().y, -bottom), contentSize().height - top);
  setOffset({0, std::clamp(y, minOffset().y, maxOffset().y)});
}

Node* CellTable::cellOf(int row) const {
  const auto it = std::ranges::find(m_shown, row, &Shown::row);
  return it == m_shown.end() ? nullptr : it->cell.get();
}

int CellTable::rowOf(const Node& node) {
  for (const Node* above = &node; above; above = above->parent()) {
    if (const auto* cell = above->attached<RowOfCell>()) return cell->row;
  }
  return -1;
}

// The row that lies there, from the first row's beginning; the count of rows beyond the last.
int CellTable::rowAt(float distance) const {
  // An end belongs to the next row: with ends 20 and 50, distance 20 gives row 1.
  return static_cast<int>(std::ranges::upper_bound(m_ends, distance) - m_ends.begin());
}

void CellTable::showRows() {
  const Vec2 at = offset();
  const Size view = contentSize(), inner = this->inner().contentSize();
  const float from = horizontal() ? -at.x : at.y + inner.height - view.height;
  const int first = rowAt(from);
  const float to = from + (horizontal() ? view.width : view.height);
  const auto end = std::ranges::lower_bound(m_ends, to) - m_ends.begin();
  const int last = std::min(static_cast<int>(end), rows() - 1);
  std::erase_if(m_shown, [&](const Shown& shown) {
    const bool leaves = shown.row < first || shown.row > last;
    if (leaves) putAway(shown);
    return leaves;
  });
  for (int row = first; row <= last; ++row) {
    const auto shown = std::ranges::find(m_shown, row, &Shown::row);
    if (shown == m_shown.end()) {
      showRow(row, nullptr);
    } else if (shown->stale) {
      // Held here because erase() drops the table's reference and ends the iterator.
      const Ref<Node> cell = shown->cell;
      m_shown.erase(shown);
      showRow(row, cell);
    }
  }
}

// The cell stays a hidden child of the content; row -1 keeps rowOf() from reporting its old row.
void CellTable::putAway(const Shown& shown) {
  shown.cell->setVisible(false);
  shown.cell->attach<RowOfCell>().row = -1;
  m_spare.push_back(shown.cell);
}

void CellTable::showRow(int row, Ref<Node> reusable) {
  if (!reusable && !m_spare.empty()) {
    reusable = m_spare.back();
    m_spare.pop_back();
  }
  const Ref<Node> cell = m_source.cell(row, reusable.get());
  if (!cell) return;
  if (reusable && reusable != cell) reusable->removeFromParent();
  if (!cell->parent()) inner().addChild(cell);
  const float start = startOf(row), end = m_ends[static_cast<size_t>(row)];
  if (horizontal()) {
    cell->setPosition(start, 0);
  } else {
    cell->setPosition(0, inner().contentSize().height - end);
  }
  cell->setVisible(true);
  cell->attach<RowOfCell>().row = row;
  m_shown.push_back({row, cell});
}

Node* CellTable::cellAt(Vec2 world) const {
  const Vec2 at = inner().convertToNodeSpace(world);
  return cellOf(rowAt(horizontal() ? at.x : inner().contentSize().height - at.y));
}

void CellTable::touched(TouchEvent event, Touch& touch) {
  if (event == TouchEvent::Began) {
    m_pressed = cellAt(touch.at());
    m_meant = LastTap::Control(m_pressed.get());
  }
  ScrollView::touched(event, touch);
}

void CellTable::tapped(Vec2 /*world*/, bool fromInside) {
  // Holds the cell while cellTapped() runs, even if that reloads the table. A cell put away since
  // the press has row -1 and is passed over.
  const Ref<Node> cell(m_pressed.get());
  if (fromInside || !cell || !m_meant.isNow(cell.get())) return;
  if (const int row = rowOf(*cell); row >= 0) cellTapped(*cell, row);
}

}  // namespace plorx
