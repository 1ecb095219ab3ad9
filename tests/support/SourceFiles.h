#pragma once

#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>

#include "engine/base/FileSource.h"

namespace plorx {

// The files that the client ships, read where they lie in the source, unless a test puts a text of
// its own in the place of one.
class SourceFiles : public FileSource {
 public:
  std::map<std::string, std::string, std::less<>> instead;

  std::string fullPath(std::string_view name) const override {
    if (instead.contains(name)) return std::string(name);
    const std::string path = PLORX_SOURCE_DIR "/" + std::string(name);
    return std::filesystem::is_regular_file(path) ? path : "";
  }
  std::optional<std::string> read(std::string_view name) const override {
    if (const auto own = instead.find(name); own != instead.end()) return own->second;
    const std::string path = fullPath(name);
    if (path.empty()) return {};
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
  }
};

}  // namespace plorx
