#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace plorx {

// One update: the resource version that it leads to, the package that it is for, and the size of
// its archive in bytes.
struct Kit {
  int64_t version = 0;
  int64_t build = 0;
  int64_t length = 0;

  std::string archive() const;
};

// The update server's list and the list of what waits to be installed share this form. Gives the
// kits by version; nothing for a text that is no such list. Names and addresses are made of these
// numbers, so one entry that is not three whole numbers refuses them all.
std::optional<std::vector<Kit>> parseKitList(std::string_view json);
std::string kitListText(const std::vector<Kit>& kits);

}  // namespace plorx
