#include "engine/art/ArmatureCache.h"

#include "engine/art/Art.h"
#include "engine/base/FileSource.h"
#include "engine/base/Guard.h"

namespace plorx {

namespace {
std::string fileOf(std::string_view name) { return "res/armature/" + std::string(name) + ".json"; }
}  // namespace

Ref<ArmatureData> ArmatureCache::get(std::string_view name, std::string_view standIn) {
  if (const auto known = m_figures.find(name); known != m_figures.end()) return known->second;
  const std::string file = fileOf(name);
  const auto text = m_art.files() ? m_art.files()->read(file) : std::nullopt;
  if (!text && name == standIn) throw ScriptError("no figure " + file);
  Ref<ArmatureData> data = text ? make<ArmatureData>(*text, file) : get(standIn, standIn);
  m_figures.emplace(name, data);
  return data;
}

}  // namespace plorx
