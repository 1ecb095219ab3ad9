/*
 * Reads and writes the list of kits as a JSON array with one object per kit. Unusable text gives
 * an empty optional instead of an exception. Parsed kits come out in ascending version order,
 * which installation and the search for the newest kit depend on.
 */
#include "runtime/update/KitList.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>

namespace plorx {

using nlohmann::json;

std::string Kit::archive() const { return fmt::format("plorxkit_{}_{}.zip", build, version); }

std::optional<std::vector<Kit>> parseKitList(std::string_view text) {
  // With exceptions off, a syntax error yields a discarded value, which the array test then
  // refuses.
  const json list = json::parse(text, nullptr, false);
  if (!list.is_array()) return {};
  std::vector<Kit> kits;
  for (const json& entry : list) {
    Kit& kit = kits.emplace_back();
    const std::pair<const char*, int64_t*> fields[] = {
        {"version", &kit.version}, {"build", &kit.build}, {"length", &kit.length}};
    for (const auto& [key, field] : fields) {
      if (!entry.is_object() || !entry.contains(key) || !entry[key].is_number_unsigned()) return {};
      *field = entry[key];
      // An unsigned number beyond the range of int64_t turns negative in the assignment, as 2^63
      // does.
      if (*field < 0) return {};
    }
  }
  std::ranges::stable_sort(kits, {}, &Kit::version);
  return kits;
}

std::string kitListText(const std::vector<Kit>& kits) {
  json list = json::array();
  for (const Kit& kit : kits) {
    list.push_back({{"version", kit.version}, {"build", kit.build}, {"length", kit.length}});
  }
  return list.dump();
}

}  // namespace plorx
