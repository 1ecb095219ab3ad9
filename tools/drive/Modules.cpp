/*
 * Ties the names of modules to their ids by reading the source's own header when the program runs,
 * so that no second table has to be kept. The same map serves to open a module by name and to list
 * what can be opened.
 */
#include "drive/Modules.h"

#include <sstream>

#include "drive/Driver.h"
#include "drive/Play.h"
#include "drive/Road.h"
#include "ui/ModulesManager.h"

namespace plorx::drive {

std::map<std::string, int> moduleNames(const std::string& source) {
  std::map<std::string, int> ids;
  std::istringstream lines(readFile(source + "/src/tables/ModuleId.h"));
  for (std::string line; std::getline(lines, line);) {
    std::string name, sign;
    int id = 0;
    // A line such as `NAME = 12,` gives 12, as reading a number stops at the comma. Lines of
    // another shape fail one of the conditions.
    if (std::istringstream(line) >> name >> sign >> id && sign == "=") ids[name] = id;
  }
  return ids;
}

std::vector<std::string> moduleOpenings(const std::string& source) {
  std::map<int, std::string> names;
  // If two names share an id, the alphabetically first one stays.
  for (const auto& [name, id] : moduleNames(source)) names.emplace(id, name);
  std::map<std::string, std::string> arguments;
  playRoad(readFile(source + "/tests/roads/modules.txt"), "modules.txt",
           [&](const std::string& name, Words& words) { arguments[name] = words.rest(); });
  std::vector<std::string> all;
  for (const int id : ModulesManager::getInstance().ids()) {
    const std::string name = names.contains(id) ? names[id] : std::to_string(id);
    // An id without a name takes part only if modules.txt has a line for its number.
    if (!names.contains(id) && !arguments.contains(name)) continue;
    // A module without a line there gets empty arguments.
    if (arguments[name] != "never") all.push_back(name + " " + arguments[name]);
  }
  return all;
}

void openModule(Play& play, Words& words) {
  const std::string name = words.word();
  // Read at the first call and kept for the rest of the program.
  static const std::map<std::string, int> ids = moduleNames(play.source());
  if (name.starts_with("MODULE") && !ids.contains(name)) throw ScriptError("no such module");
  const int id = ids.contains(name) ? ids.at(name) : Words(name).number();
  ModuleRequest request;
  if (!words.empty()) request.varg1 = words.number();
  if (!words.empty()) request.varg2 = words.number();
  play.driver().calm();
  if (!ModulesManager::getInstance().excuteModuleByID(id, request)) {
    throw ScriptError("opens nothing");
  }
  play.driver().acted();
}

}  // namespace plorx::drive
