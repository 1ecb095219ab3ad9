#pragma once

#include <memory>
#include <string>
#include <vector>

#include "runtime/TableData.h"

namespace plorx {

struct ItemCount {
  int id, count;
  friend bool operator==(const ItemCount&, const ItemCount&) = default;
};

// One row of a table. Holds what it shows, so it may outlive the store it came from. The empty row
// has no cells: each of them is absent.
class Row {
 public:
  using Cells = std::vector<std::string>;

  Row() = default;
  Row(std::shared_ptr<const TableData> table, int row) : m_table(std::move(table)), m_row(row) {}
  explicit Row(std::shared_ptr<const Cells> cells) : m_cells(std::move(cells)) {}

  explicit operator bool() const { return size() > 0; }
  int size() const;
  Cell cell(int col) const;
  std::optional<double> number(int col) const { return cellNumber(cell(col)); }
  double number(int col, double fallback) const { return number(col).value_or(fallback); }
  int whole(int col, int fallback = 0) const { return cellWhole(cell(col), fallback); }
  std::string text(int col) const { return std::string(cell(col).value_or("")); }
  // Pairs of an item and its count, side by side from this column on. Those without an item are
  // left out.
  std::vector<ItemCount> items(int firstCol, int pairs) const;

  // The very same row of the same store, not just the same text.
  bool sameRow(const Row& other) const;
  // A copy in which one cell says something else.
  Row with(int col, std::string text) const;

 private:
  std::shared_ptr<const TableData> m_table;
  int m_row = 0;
  std::shared_ptr<const Cells> m_cells;  // of a row that belongs to no sheet
};

}  // namespace plorx
