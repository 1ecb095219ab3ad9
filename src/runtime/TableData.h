#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace plorx {

// A cell's text; an absent cell is not an empty one.
using Cell = std::optional<std::string_view>;

// The one way to read a cell as a number: empty text is 0; what is no number, or absent, gives
// none.
std::optional<double> cellNumber(Cell cell);

// Its whole part, toward zero; the fallback when it gives no number.
int cellWhole(Cell cell, int fallback = 0);

// The same for an id: whole numbers only.
std::optional<int64_t> cellId(Cell cell);

// One sheet: a CSV file in UTF-8 whose first line names the columns. Quotes as in RFC 4180,
// everything else is taken as it stands. Never changes once read.
class TableData {
 public:
  // A row that is too short is filled up with empty cells, a blank line is no row. An open quote, a
  // row that is too long or a wrong encoding throws, with `name` and the line.
  static std::shared_ptr<const TableData> parse(std::string text, const std::string& name);

  int rows() const { return m_rows; }
  int cols() const { return static_cast<int>(m_columns.size()); }
  const std::vector<std::string>& columns() const { return m_columns; }

  // Row and column must be inside the table.
  std::string_view cell(int row, int col) const {
    const Span& span = m_cells[static_cast<size_t>(row) * m_columns.size() + col];
    return {m_text.data() + span.begin, span.size};
  }

  // The last row whose column 0 is this number, or -1. Rows with an empty column 0 are never found.
  int rowOfId(int64_t id) const;
  // The first row whose column 0 is empty, or -1.
  int firstRowWithoutId() const { return m_firstWithoutId; }
  // The first row whose cell is exactly this text, or -1.
  int firstRowWith(int col, std::string_view text) const;

  // The line of the file on which a row begins, for messages.
  int line(int row) const;

 private:
  struct Span {
    uint32_t begin, size;
  };
  class Reader;
  using TextIndex = std::unordered_map<std::string_view, int>;

  TableData() = default;

  std::string m_text;
  std::vector<std::string> m_columns;
  std::vector<Span> m_cells;
  int m_rows = 0;
  int m_firstWithoutId = -1;
  std::unordered_map<int64_t, int> m_ids;
  mutable std::vector<std::unique_ptr<TextIndex>> m_texts;  // by column, made on first use
};

}  // namespace plorx
