/*
 * Reads one row's cells from a shared sheet or from a list of strings. A row with neither has size
 * 0, so every column is out of range and reads as absent.
 */
#include "tables/Row.h"

#include <utility>

namespace plorx {

int Row::size() const {
  if (m_table) return m_table->cols();
  return m_cells ? static_cast<int>(m_cells->size()) : 0;
}

Cell Row::cell(int col) const {
  if (col < 0 || col >= size()) return std::nullopt;
  if (m_table) return m_table->cell(m_row, col);
  return (*m_cells)[col];
}

std::vector<ItemCount> Row::items(int firstCol, int pairs) const {
  std::vector<ItemCount> items;
  for (int col = firstCol; col < firstCol + 2 * pairs; col += 2) {
    // An id that reads 0 skips its pair. items(5, 2) takes ids from 5 and 7 and counts from 6 and
    // 8.
    if (const int id = whole(col)) items.push_back({id, whole(col + 1)});
  }
  return items;
}

bool Row::sameRow(const Row& other) const {
  return m_table == other.m_table && m_row == other.m_row && m_cells == other.m_cells;
}

Row Row::with(int col, std::string text) const {
  const auto cells = std::make_shared<Cells>(size());
  for (int i = 0; i < size(); ++i) (*cells)[i] = *cell(i);
  // at() throws for a column the row does not have, so the empty row cannot be changed this way.
  cells->at(col) = std::move(text);
  return Row(cells);
}

}  // namespace plorx
