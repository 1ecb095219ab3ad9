#include "runtime/Csv.h"

namespace plorx {

namespace {

// Reads the cell that begins at `at` and leaves `at` on the comma, the line's end or the text's
// end.
std::string readCell(std::string_view text, size_t& at) {
  std::string cell;
  if (at < text.size() && text[at] == '"') {
    for (++at; at < text.size(); ++at) {
      if (text[at] == '"') {
        if (at + 1 >= text.size() || text[at + 1] != '"') {
          ++at;
          break;
        }
        ++at;
      }
      cell += text[at];
    }
  }
  const size_t end = std::min(text.find_first_of(",\r\n", at), text.size());
  cell += text.substr(at, end - at);
  at = end;
  return cell;
}

}  // namespace

std::vector<std::vector<std::string>> parseCsv(std::string_view text) {
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  std::vector<std::vector<std::string>> rows;
  for (size_t at = 0; at < text.size();) {
    if (text[at] == '\r' || text[at] == '\n') {
      ++at;
      continue;
    }
    std::vector<std::string>& row = rows.emplace_back();
    row.push_back(readCell(text, at));
    while (at < text.size() && text[at] == ',') row.push_back(readCell(text, ++at));
  }
  return rows;
}

}  // namespace plorx
