#pragma once

#include <map>
#include <string>
#include <vector>

namespace plorx {

// Which pictures are loaded ahead of time, from res/loading.json: the resident ones after a login,
// and those of single dialogs and modules.
struct LoadingLists {
  std::vector<std::string> sheets, icons, others;
  std::map<std::string, std::vector<std::string>> dialogs;
  std::map<int, std::vector<std::string>> modules;

  static LoadingLists read();
};

}  // namespace plorx
