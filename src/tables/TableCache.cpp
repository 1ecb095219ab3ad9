/*
 * Loads CSV sheets on demand and keeps the parsed tables in m_tables, keyed by file path. A lookup
 * turns the sheet name into a path, returns the stored table if there is one, and otherwise reads
 * and parses the file. If the common skills sheet has no file, it is cut out of the main skills
 * sheet, which is fetched through the same cache.
 */
#include "tables/TableCache.h"

#include <algorithm>
#include <utility>

#include "engine/base/Guard.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/TableData.h"

namespace plorx {
namespace {

constexpr std::string_view kSkills = "jineng_mian_conf_skill_common_conf",
                           kCommonSkills = "jineng_skill_common_conf";

// The skills' second half, from its own id on, is a sheet of its own as well. It has no file,
// unless an update brings one.
std::shared_ptr<const TableData> commonPartOf(const TableData& skills) {
  const auto& names = skills.columns();
  // The search skips column 0, so it finds the second column that bears the first one's name. With
  // the columns id, a, b, id, c, first is 3 and the new sheet gets id and c.
  const auto first =
      static_cast<int>(std::find(names.begin() + 1, names.end(), names[0]) - names.begin());
  std::string text;
  // Row -1 stands for the header line, so names and cells go through the same quoting.
  for (int row = -1; row < skills.rows(); ++row) {
    for (int col = first; col < skills.cols(); ++col) {
      text += col > first ? ",\"" : "\"";
      for (const char letter : row < 0 ? names[col] : skills.cell(row, col)) {
        // A quote inside a quoted CSV field is written twice: a"b comes out as "a""b".
        text.append(letter == '"' ? 2 : 1, letter);
      }
      text += '"';
    }
    text += '\n';
  }
  return TableData::parse(std::move(text), std::string(kCommonSkills));
}

}  // namespace

TableCache::TableCache()
    : TableCache([](const std::string& path) { return Platform::current().files->read(path); }) {}

std::string TableCache::path(const std::string& sheet) {
  // Two sheets are known under two names.
  static const std::map<std::string, std::string> kAliases = {
      {"monster_main_conf", "monster_main_conf_comm_conf"},
      {"jineng_mian_conf", std::string(kSkills)},
  };
  const auto alias = kAliases.find(sheet);
  return "res/tables/" + (alias == kAliases.end() ? sheet : alias->second) + ".csv";
}

std::shared_ptr<const TableData> TableCache::get(const std::string& sheet) {
  const std::string file = path(sheet);
  // This creates an empty entry before the file is read. If reading or parsing throws, the entry
  // stays null and the next call tries again. The reference survives the nested get below, because
  // inserting into a std::map does not move other entries.
  std::shared_ptr<const TableData>& table = m_tables[file];
  if (table) return table;
  if (std::optional<std::string> text = m_readFile(file)) {
    return table = TableData::parse(std::move(*text), file);
  }
  // Only the common skills sheet may lack a file; it gets here after its own file was looked for,
  // so a real file wins.
  if (sheet != kCommonSkills) throw ScriptError("no file " + file);
  return table = commonPartOf(*get(std::string(kSkills)));
}

}  // namespace plorx
