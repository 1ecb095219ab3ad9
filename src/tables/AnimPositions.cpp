/*
 * Reads a property list of figures into a map and answers lookups by name from it. The shared
 * instance finds the shipped file through the platform, while the other constructor takes the text
 * as given; both fill the map through read(). After that of() only searches, and it has an answer
 * for any name.
 */
#include "tables/AnimPositions.h"

#include <nlohmann/json.hpp>

#include "engine/art/ArmatureCache.h"
#include "engine/base/FileNumber.h"
#include "engine/base/Guard.h"
#include "engine/base/PropertyList.h"
#include "names/plistData.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

const AnimPositions& AnimPositions::getInstance() {
  return ScriptMgr::current().get<AnimPositions>();
}

AnimPositions::AnimPositions() {
  const std::string file = "res/" + std::string(res::anamposition_plist);
  const std::optional<std::string> text = Platform::current().files->read(file);
  if (text) guarded([&] { read(*text, file); });
}

void AnimPositions::read(std::string_view text, const std::string& file) {
  const nlohmann::json figures = readPropertyList(text, file);
  for (const auto& [name, entry] : figures.items()) try {
      const auto word = [&entry = entry](const char* key, const std::string& missing = {}) {
        return entry.value(key, missing);
      };
      // The right side is evaluated before the map is touched, so an entry that throws leaves no
      // empty figure behind. It also ends the loop: the figures before it stay, those after it are
      // not read. For nonArmature the key's presence counts, whatever its value. Without
      // eff_resources_name a figure "fox" gets "foxframes_", thus "foxframes_0.plist" as its first
      // sheet.
      m_figures[name] = {.yinying = word("yinying"),
                         .attack = word("attack"),
                         .xuetiao = word("xuetiao"),
                         .nonArmature = entry.contains("nonArmature"),
                         .eff_resources_num =
                             static_cast<int>(Bounds{0, 1000}.read(word("eff_resources_num", "0"))),
                         .eff_resources_name = word("eff_resources_name", name + "frames_"),
                         .subKey = entry.value("subKey", std::vector<std::string>())};
    } catch (const std::exception& error) {
      throw ScriptError(file + ": " + name + ": " + error.what());
    }
}

const AnimPosition& AnimPositions::of(std::string_view figure) const {
  // Static, because a reference to it is returned.
  static const AnimPosition kUnknown;
  for (const std::string_view name : {figure, std::string_view(ArmatureCache::kFigure)}) {
    if (const auto known = m_figures.find(name); known != m_figures.end()) return known->second;
  }
  return kUnknown;
}

}  // namespace plorx
