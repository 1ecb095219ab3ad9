/*
 * Builds a version record from JSON text, and turns a ScriptError on the way into a log line and
 * an empty result.
 */
#include "runtime/update/VersionRecord.h"

#include "engine/base/Guard.h"
#include "runtime/Log.h"
#include "runtime/SettingsFile.h"

namespace plorx {

std::optional<VersionRecord> VersionRecord::parse(std::string_view json) {
  try {
    const SettingsFile file(std::string(kFile), json);
    VersionRecord record;
    // Pointers into record let one loop read all four numbers under the same range rule.
    const std::pair<const char*, int64_t*> numbers[] = {{"version", &record.version},
                                                        {"build", &record.build},
                                                        {"svn", &record.svn},
                                                        {"data", &record.data}};
    for (const auto& [key, value] : numbers) {
      // Up to 2^53 a double holds every whole number exactly, so two neighbouring versions cannot
      // merge into one.
      constexpr double kExact = 1ll << 53;
      *value = file.whole(key, {0, kExact}, *value);
    }
    record.des = file.text("des", record.des);
    return record;
  } catch (const ScriptError& error) {
    cclog(error.what());
    return {};
  }
}

}  // namespace plorx
