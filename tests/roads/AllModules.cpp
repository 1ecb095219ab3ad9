#include "AllModules.h"

#include "drive/Driver.h"
#include "drive/Modules.h"
#include "drive/Road.h"
#include "ui/ModulesManager.h"

namespace plorx::drive {
namespace {

// What the step `open` is told for each registered id.
std::vector<std::string> modules() {
  std::map<int, std::string> names;
  for (const auto& [name, id] : moduleNames(PLORX_SOURCE_DIR)) names.emplace(id, name);
  std::map<std::string, std::string> arguments;
  playRoad(readFile(PLORX_SOURCE_DIR "/tests/roads/modules.txt"), "modules.txt",
           [&](const std::string& name, Words& words) { arguments[name] = words.rest(); });
  std::vector<std::string> all;
  for (const int id : ModulesManager::getInstance().ids()) {
    const std::string name = names.contains(id) ? names[id] : std::to_string(id);
    if (!names.contains(id) && !arguments.contains(name)) continue;
    if (arguments[name] != "never") all.push_back(name + " " + arguments[name]);
  }
  return all;
}

}  // namespace

std::vector<std::string> modulesOf(int share) {
  const char* only = std::getenv("MODULE");
  std::vector<std::string> some;
  for (int place = 0; const std::string& module : modules()) {
    if (only ? share == 0 && module.starts_with(only) : place++ % kShares == share) {
      some.push_back(module);
    }
  }
  return some;
}

std::vector<std::string> screensOf(int share) {
  std::vector<std::string> some = modulesOf(share);
  std::erase(some, "MODULE_COMMON_BAR ");
  return some;
}

std::unique_ptr<Play> arrive(const std::string& road) {
  auto play = std::make_unique<Play>(Play::Options{.source = PLORX_SOURCE_DIR, .pictures = false});
  play->playOther(road);
  play->driver().calm();
  return play;
}

}  // namespace plorx::drive
