#include "tables/TableCache.h"

#include <optional>
#include <utility>

#include "engine/base/Guard.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/TableData.h"

namespace plorx {

TableCache::TableCache()
    : TableCache([](const std::string& path) {
        std::optional<std::string> text = Platform::current().files->read(path);
        if (!text) throw ScriptError("no file " + path);
        return std::move(*text);
      }) {}

std::string TableCache::path(const std::string& sheet) {
  // Two sheets are known under two names.
  static const std::map<std::string, std::string> kAliases = {
      {"monster_main_conf", "monster_main_conf_comm_conf"},
      {"jineng_mian_conf", "jineng_mian_conf_skill_common_conf"},
  };
  const auto alias = kAliases.find(sheet);
  return "res/tables/" + (alias == kAliases.end() ? sheet : alias->second) + ".csv";
}

std::shared_ptr<const TableData> TableCache::get(const std::string& sheet) {
  const std::string file = path(sheet);
  std::shared_ptr<const TableData>& table = m_tables[file];
  if (!table) table = TableData::parse(m_readFile(file), file);
  return table;
}

}  // namespace plorx
