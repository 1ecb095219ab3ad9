#pragma once

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/FileSource.h"

namespace plorx {

// The files that the client ships, read where they lie in the source.
class SourceFiles : public FileSource {
 public:
  std::string fullPath(std::string_view name) const override {
    const std::string path = PLORX_SOURCE_DIR "/" + std::string(name);
    return std::filesystem::is_regular_file(path) ? path : "";
  }
  std::optional<std::string> read(std::string_view name) const override {
    const std::string path = fullPath(name);
    if (path.empty()) return {};
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
  }
};

}  // namespace plorx
