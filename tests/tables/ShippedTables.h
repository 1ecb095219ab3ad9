#pragma once

#include <fstream>
#include <map>
#include <sstream>

#include "engine/base/Guard.h"
#include "tables/GameTables.h"
#include "tables/TableCache.h"

namespace plorx {

// The tables that the client ships, unless a test puts a text of its own in the place of one.
class ShippedTables {
 public:
  std::map<std::string, std::string> instead;  // by sheet

  std::string read(const std::string& path) const {
    for (const auto& [sheet, text] : instead) {
      if (TableCache::path(sheet) == path) return text;
    }
    std::ifstream file(std::string(PLORX_SOURCE_DIR "/") + path, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    if (!file) throw ScriptError("no file " + path);
    return text.str();
  }

  TableCache cache{[this](const std::string& path) { return read(path); }};
  GameTables tables{cache};
};

}  // namespace plorx
