#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace plorx {

// Every text that the client shows, by name, from the files text/*.csv (columns name and text).
// Kits replace them, so they are read again after an update. A logout keeps them.
class Texts {
 public:
  // Later folders win: a file there replaces the file of the same name in an earlier one.
  void load(const std::vector<std::filesystem::path>& folders);

  // An unknown name is its own text and writes one line to the log.
  std::string get(std::string_view name);

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  std::unordered_map<std::string, std::string, Hash, std::equal_to<>> m_texts;
  std::set<std::string, std::less<>> m_missed;
};

std::string txt(std::string_view name);

}  // namespace plorx
