#include "runtime/TableData.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/base/Guard.h"
#include "engine/base/Utf8.h"

namespace plorx {
namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

bool isDigit(char c) { return c >= '0' && c <= '9'; }

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view kSpace = " \t\r\n\v\f";
  const size_t begin = text.find_first_not_of(kSpace);
  if (begin == text.npos) return {};
  return text.substr(begin, text.find_last_not_of(kSpace) + 1 - begin);
}

std::optional<double> hexNumber(std::string_view digits) {
  uint64_t value = 0;
  const auto [end, error] =
      std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
  if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
  return static_cast<double>(value);
}

}  // namespace

std::optional<double> cellNumber(Cell cell) {
  if (!cell) return std::nullopt;
  if (cell->empty()) return 0;
  std::string_view text = trimmed(*cell);
  const bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) text.remove_prefix(1);
  if (text.empty() || !(isDigit(text[0]) || text[0] == '.')) return std::nullopt;
  std::optional<double> value;
  if (text.starts_with("0x") || text.starts_with("0X")) {
    value = hexNumber(text.substr(2));
  } else {
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error == std::errc() && end == text.data() + text.size()) value = number;
  }
  if (value && negative) value = -*value;
  return value;
}

int cellWhole(Cell cell, int fallback) {
  constexpr double kLeast = std::numeric_limits<int>::min();
  constexpr double kMost = std::numeric_limits<int>::max();
  return static_cast<int>(std::clamp(cellNumber(cell).value_or(fallback), kLeast, kMost));
}

std::optional<int64_t> cellId(Cell cell) {
  constexpr double kExact = 1ll << 53;
  const std::optional<double> number = cellNumber(cell);
  if (!number || std::abs(*number) > kExact || *number != std::floor(*number)) return std::nullopt;
  return static_cast<int64_t>(*number);
}

// Goes over the text once and notes where each cell stands.
class TableData::Reader {
 public:
  Reader(TableData& table, const std::string& name)
      : m_table(table),
        m_name(name),
        m_begin(table.m_text.data()),
        m_end(m_begin + table.m_text.size()) {}

  void read() {
    if (m_table.m_text.size() > UINT32_MAX) throw ScriptError(m_name + ": too large for a table");
    const size_t valid = validUtf8(m_table.m_text);
    if (valid != m_table.m_text.size()) fail(m_begin + valid, "not UTF-8");
    m_at = m_begin + (m_table.m_text.starts_with(kByteOrderMark) ? kByteOrderMark.size() : 0);
    readHeader();
    const size_t lines = 1 + std::ranges::count(m_table.m_text, '\n');
    m_table.m_cells.reserve(std::min(lines * m_table.m_columns.size(), m_table.m_text.size()));
    while (skipBlankLines(), m_at != m_end) readRow();
  }

 private:
  [[noreturn]] void fail(const char* at, const std::string& what) const {
    const auto line = 1 + std::count(static_cast<const char*>(m_begin), at, '\n');
    throw ScriptError(m_name + ":" + std::to_string(line) + ": " + what);
  }

  void skipBlankLines() {
    while (*m_at == '\n' || (*m_at == '\r' && m_at[1] == '\n')) ++m_at;
  }

  void readHeader() {
    skipBlankLines();
    if (m_at == m_end) fail(m_at, "no column names");
    do {
      const Span name = readCell();
      m_table.m_columns.emplace_back(m_begin + name.begin, name.size);
    } while (nextCell());
  }

  void readRow() {
    const char* const row = m_at;
    const size_t cols = m_table.m_columns.size();
    std::vector<Span>& cells = m_table.m_cells;
    const size_t first = cells.size();
    cells.resize(first + cols);
    size_t count = 0;
    do {
      const Span cell = readCell();
      if (count < cols) cells[first + count] = cell;
      ++count;
    } while (nextCell());
    if (count > cols) {
      fail(row, std::to_string(count) + " cells under " + std::to_string(cols) + " column names");
    }
    noteId(m_table.m_rows++);
  }

  void noteId(int row) {
    const std::string_view id = m_table.cell(row, 0);
    if (id.empty()) {
      if (m_table.m_firstWithoutId < 0) m_table.m_firstWithoutId = row;
      return;
    }
    if (const std::optional<int64_t> number = cellId(id)) m_table.m_ids[*number] = row;
  }

  // Steps over what ends a cell. True when the row has another one.
  bool nextCell() {
    if (m_at == m_end) return false;
    if (*m_at == '\r') ++m_at;
    return *m_at++ == ',';
  }

  bool atCellEnd() const {
    const unsigned char c = *m_at;
    if (c > ',') return false;
    return c == ',' || c == '\n' || (c == '\r' && m_at[1] == '\n') || m_at == m_end;
  }

  Span readCell() {
    if (*m_at == '"') return readQuoted();
    const char* const begin = m_at;
    while (!atCellEnd()) ++m_at;
    return span(begin, m_at);
  }

  // A doubled quote stands for one: the text behind it moves up, and quotes fill the gap that this
  // leaves, so that the lines can still be counted.
  Span readQuoted() {
    char* const begin = ++m_at;
    char* to = begin;
    for (bool doubled = true; doubled;) {
      auto* const quote = static_cast<char*>(std::memchr(m_at, '"', m_end - m_at));
      if (!quote) fail(begin, "a quote is not closed");
      doubled = quote[1] == '"';
      const size_t size = quote - m_at + doubled;
      if (to != m_at) std::memmove(to, m_at, size);
      to += size;
      m_at = quote + 1 + doubled;
    }
    if (!atCellEnd()) fail(begin, "text behind a closing quote");
    std::fill(to, m_at, '"');
    return span(begin, to);
  }

  Span span(const char* begin, const char* end) const {
    return {static_cast<uint32_t>(begin - m_begin), static_cast<uint32_t>(end - begin)};
  }

  TableData& m_table;
  const std::string& m_name;
  char* const m_begin;
  char* const m_end;  // here stands the zero that closes the text
  char* m_at = nullptr;
};

std::shared_ptr<const TableData> TableData::parse(std::string text, const std::string& name) {
  const std::shared_ptr<TableData> table(new TableData);
  table->m_text = std::move(text);
  Reader(*table, name).read();
  table->m_texts.resize(table->m_columns.size());
  return table;
}

int TableData::rowOfId(int64_t id) const {
  const auto found = m_ids.find(id);
  return found == m_ids.end() ? -1 : found->second;
}

int TableData::firstRowWith(int col, std::string_view text) const {
  std::unique_ptr<TextIndex>& index = m_texts[col];
  if (!index) {
    index = std::make_unique<TextIndex>(m_rows);
    for (int row = 0; row < m_rows; ++row) index->emplace(cell(row, col), row);
  }
  const auto found = index->find(text);
  return found == index->end() ? -1 : found->second;
}

int TableData::line(int row) const {
  return 1 + static_cast<int>(std::count(m_text.data(), cell(row, 0).data(), '\n'));
}

}  // namespace plorx
