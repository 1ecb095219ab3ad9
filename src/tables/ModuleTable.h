#pragma once

#include <optional>
#include <string>
#include <vector>

namespace plorx {

class QKCSVFile;

// Which screens and functions a team level opens: questions to the module table (item_ui_num).
bool isModuleOpen(const QKCSVFile& modules, int id, int teamLevel);
int getModuleOpenLevel(const QKCSVFile& modules, int id);
// None for an id without a row.
std::optional<std::string> getModuleLockDescription(const QKCSVFile& modules, int id);
std::optional<std::string> getModuleName(const QKCSVFile& modules, int id);

// What a rise to exactly this level opens and is worth telling, in the order of the table.
struct ModuleNews {
  int id;
  std::string name, description;
};
std::vector<ModuleNews> getModuleNews(const QKCSVFile& modules, int teamLevel);

}  // namespace plorx
