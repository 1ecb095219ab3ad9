#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace plorx {

// Finds and reads the game's files by name; the device layer implements it.
class FileSource {
 public:
  virtual ~FileSource() = default;
  // "" when there is no such file.
  virtual std::string fullPath(std::string_view name) const = 0;
  // The whole file; nothing when it is missing or cannot be read.
  virtual std::optional<std::string> read(std::string_view name) const = 0;
};

}  // namespace plorx
