#pragma once

#include <optional>
#include <string>

namespace plorx {

class QKCSVFile;

// Which screens and functions a team level opens: questions to the module table (item_ui_num).
bool isModuleOpen(const QKCSVFile& modules, int id, int teamLevel);
int getModuleOpenLevel(const QKCSVFile& modules, int id);
// None for an id without a row.
std::optional<std::string> getModuleLockDescription(const QKCSVFile& modules, int id);
std::optional<std::string> getModuleName(const QKCSVFile& modules, int id);

}  // namespace plorx
