#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace plorx {

// Rows and cells of a comma-separated text. A cell between double quotes may hold commas, line
// breaks and, doubled, quotes. Empty lines are no rows; a byte order mark is skipped.
std::vector<std::vector<std::string>> parseCsv(std::string_view text);

}  // namespace plorx
