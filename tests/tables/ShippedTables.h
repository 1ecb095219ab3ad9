#pragma once

#include <fstream>
#include <map>
#include <optional>
#include <sstream>

#include "tables/GameTables.h"
#include "tables/TableCache.h"

namespace plorx {

// The tables that the client ships, unless a test puts a text of its own in the place of one.
class ShippedTables {
 public:
  std::map<std::string, std::string> instead;  // by sheet

  std::optional<std::string> read(const std::string& path) const {
    for (const auto& [sheet, text] : instead) {
      if (TableCache::path(sheet) == path) return text;
    }
    std::ifstream file(std::string(PLORX_SOURCE_DIR "/") + path, std::ios::binary);
    if (!file) return {};
    return (std::ostringstream() << file.rdbuf()).str();
  }

  TableCache cache{[this](const std::string& path) { return read(path); }};
  GameTables tables{cache};
};

}  // namespace plorx
