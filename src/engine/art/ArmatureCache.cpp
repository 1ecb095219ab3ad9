#include "engine/art/ArmatureCache.h"

#include <nlohmann/json.hpp>

#include "engine/art/Art.h"
#include "engine/art/Wardrobe.h"
#include "engine/base/FileSource.h"
#include "engine/base/Guard.h"

namespace plorx {

Ref<ArmatureData> ArmatureCache::get(std::string_view name, std::string_view standIn) {
  return find(name, standIn, 0);
}

Ref<ArmatureData> ArmatureCache::find(std::string_view name, std::string_view standIn, int depth) {
  constexpr int kDeepest = 8;
  // A figure enters the map only when it is complete, so two that are like each other would call
  // find() without end. Depths 0 to 8 pass; 9 throws.
  if (depth > kDeepest) throw ScriptError("figures that are like one another");
  if (const auto known = m_figures.find(name); known != m_figures.end()) return known->second;
  const std::string file = figureFile(name);
  const auto text = m_art.files() ? m_art.files()->read(file) : std::nullopt;
  if (!text && name == standIn) throw ScriptError("no figure " + file);
  const auto other = [&](const std::string& figure) { return find(figure, figure, depth + 1); };
  Ref<ArmatureData> data =
      text ? make<ArmatureData>(withParts(*m_art.files(), *text, file), file, other)
           : get(standIn, standIn);
  m_figures.emplace(name, data);
  return data;
}

}  // namespace plorx
