#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace plorx {

class TableData;

// Every text that the client shows, by name, from the files text/*.csv (columns name and text).
// Kits replace them, so they are read again after an update. A logout keeps them.
class Texts {
 public:
  // A file in a later folder replaces the file of the same name in an earlier one.
  void load(const std::vector<std::string>& folders);
  // From the text folders of the search paths.
  void reload();

  // An unknown name is its own text and writes one line to the log.
  std::string get(std::string_view name);
  bool has(std::string_view name) const { return m_texts.contains(name); }

 private:
  void read(const std::string& file);

  std::vector<std::shared_ptr<const TableData>> m_files;
  std::unordered_map<std::string_view, std::string_view> m_texts;  // into m_files
  std::set<std::string, std::less<>> m_missed;
};

std::string txt(std::string_view name);
// Nothing for an unknown name: a layout that asks for one is wrong.
std::optional<std::string> findText(std::string_view name);

// A member's rank in a guild: 9 leader, 8 vice-leader, 7 elder, 0 member; "" for any other number.
std::string guildPositionText(int position);

}  // namespace plorx
