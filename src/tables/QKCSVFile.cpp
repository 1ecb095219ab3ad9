/*
 * Serves table cells from one of two places: a shared sheet while m_table is set, otherwise the
 * rows kept here. Reads check their range and answer with an absent cell, an empty row or -1.
 * Writes first pass needOwnRows, which throws while a sheet is shown. For own rows, m_ids maps the
 * number in column 0 to its row and is filled by setData.
 */
#include "tables/QKCSVFile.h"

#include <string>
#include <utility>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

struct ToText {
  std::string operator()(std::monostate) const { return {}; }
  std::string operator()(int64_t value) const { return std::to_string(value); }
  // Drops the fraction towards zero: 3.9 is stored as "3".
  std::string operator()(double value) const { return std::to_string(static_cast<int64_t>(value)); }
  std::string operator()(std::string_view value) const { return std::string(value); }
};

}  // namespace

void QKCSVFile::setTable(std::shared_ptr<const TableData> table) {
  // Drops the former sheet or own rows and ids first, so that nothing of them remains beside the
  // new sheet.
  setTable(nullptr, 0);
  m_table = std::move(table);
}

void QKCSVFile::setTable(std::nullptr_t, int cols) {
  // Must come before clear(), which throws as long as a sheet is set.
  m_table = nullptr;
  clear();
  m_cols = cols;
}

int QKCSVFile::getRows() const {
  return m_table ? m_table->rows() : static_cast<int>(m_rows.size());
}

Cell QKCSVFile::getData(int row, int col) const {
  if (row < 0 || row >= getRows() || col < 0 || col >= getCols()) return std::nullopt;
  if (m_table) return m_table->cell(row, col);
  return (*m_rows[row])[col];
}

std::optional<Row> QKCSVFile::getRowData(int row) const {
  if (row < 0 || row >= getRows()) return std::nullopt;
  // A row of its own is shared, not copied: a Row handed out earlier shows what setData writes
  // later.
  return m_table ? Row(m_table, row) : Row(m_rows[row]);
}

int QKCSVFile::rowOfId(int64_t id) const {
  if (m_table) return m_table->rowOfId(id);
  const auto found = m_ids.find(id);
  return found == m_ids.end() ? -1 : found->second;
}

// An unknown id gives row -1, which getRowData refuses, and so the empty row comes back.
Row QKCSVFile::getRowDataByKey(int64_t id) const { return getRowData(rowOfId(id)).value_or(Row()); }

int QKCSVFile::findNumber(int64_t number, int col) const {
  if (col == 0) {
    const int row = rowOfId(number);
    if (row >= 0) return row;
    // What is left are rows with an empty id, which reads as 0.
    if (m_table) return number == 0 ? m_table->firstRowWithoutId() : -1;
  }
  for (int row = 0; row < getRows(); ++row) {
    if (cellNumber(getData(row, col)) == number) return row;
  }
  return -1;
}

Cell QKCSVFile::getInformationByFirstColumn(int64_t id, int col, int keyCol) const {
  // When no row matches, the -1 falls outside the range and getData answers with an absent cell.
  return getData(findNumber(id, keyCol), col);
}

int QKCSVFile::findColsData(int col, std::string_view text) const {
  if (col < 0 || col >= getCols()) return -1;
  if (m_table) return m_table->firstRowWith(col, text);
  for (int row = 0; row < getRows(); ++row) {
    if ((*m_rows[row])[col] == text) return row;
  }
  return -1;
}

// Returns the index of the first new row: with 2 rows present, addRow(3) gives 2 and the new ones
// are 2 to 4. Their cells start as empty strings.
int QKCSVFile::addRow(int count) {
  needOwnRows();
  const int first = getRows();
  for (int i = 0; i < count; ++i) m_rows.push_back(std::make_shared<Row::Cells>(m_cols));
  return first;
}

bool QKCSVFile::setData(int row, int col, Value value) {
  needOwnRows();
  if (row < 0 || row >= getRows() || col < 0 || col >= getCols()) return false;
  std::string& cell = (*m_rows[row])[col];
  cell = std::visit(ToText(), value);
  if (col == 0) {
    // emplace leaves an id that is already known alone: after 7 is written to row 0 and then to
    // row 3, it still leads to row 0.
    if (const std::optional<int64_t> id = cellId(cell)) m_ids.emplace(*id, row);
  }
  return true;
}

void QKCSVFile::clear() {
  needOwnRows();
  m_rows.clear();
  m_ids.clear();
}

void QKCSVFile::needOwnRows() const {
  if (m_table) throw ScriptError("a sheet is only read, never written");
}

}  // namespace plorx
