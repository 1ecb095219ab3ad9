#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <variant>
#include <vector>

#include "tables/Row.h"

namespace plorx {

// One configuration table as its readers see it. A store either shows a sheet, which is shared and
// only read, or holds rows of its own that answers of the server fill. Rows and columns count from
// 0; what is not there reads as absent and is no error.
class QKCSVFile {
 public:
  using Value = std::variant<std::monostate, int64_t, double, std::string_view>;

  QKCSVFile() = default;
  explicit QKCSVFile(std::shared_ptr<const TableData> table) { setTable(std::move(table)); }
  explicit QKCSVFile(int cols) { setTable(nullptr, cols); }
  QKCSVFile(const QKCSVFile&) = delete;
  QKCSVFile& operator=(const QKCSVFile&) = delete;

  void setTable(std::shared_ptr<const TableData> table);
  void setTable(std::nullptr_t, int cols);

  int getRows() const;
  int getCols() const { return m_table ? m_table->cols() : m_cols; }
  Cell getData(int row, int col) const;
  std::optional<Row> getRowData(int row) const;
  // An id that is not there gives the empty row.
  Row getRowDataByKey(int64_t id) const;

  // The cell of the row whose key column holds this number. Of several in column 0 a sheet gives
  // the last, a store with rows of its own the one written first; in any other column it is the
  // first.
  Cell getInformationByFirstColumn(int64_t id, int col, int keyCol = 0) const;

  // The first row whose cell is exactly this text, or -1: "05" is not 5.
  int findColsData(int col, std::string_view text) const;
  template <class Number>
    requires std::is_arithmetic_v<Number>
  int findColsData(int col, Number value) const {
    return findColsData(col, std::string_view(std::to_string(static_cast<int64_t>(value))));
  }

  // Only for a store with rows of its own. Text read from it is good until its next change.
  int addRow(int count = 1);
  bool setData(int row, int col, Value value);
  void clear();

 private:
  int rowOfId(int64_t id) const;
  int findNumber(int64_t number, int col) const;
  void needOwnRows() const;

  std::shared_ptr<const TableData> m_table;

  int m_cols = 0;
  std::vector<std::shared_ptr<Row::Cells>> m_rows;
  std::unordered_map<int64_t, int> m_ids;
};

}  // namespace plorx
