#include "AllModules.h"

#include "drive/Driver.h"
#include "drive/Modules.h"

namespace plorx::drive {

std::vector<std::string> modulesOf(int share) {
  const char* only = std::getenv("MODULE");
  std::vector<std::string> some;
  for (int place = 0; const std::string& module : moduleOpenings(PLORX_SOURCE_DIR)) {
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
