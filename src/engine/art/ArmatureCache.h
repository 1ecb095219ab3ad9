#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/art/ArmatureData.h"

namespace plorx {

class Art;

// The figures in use, by name. One without a file of its own is played by a stand-in.
class ArmatureCache {
 public:
  static constexpr const char* kFigure = "figure";
  static constexpr const char* kEffect = "effect";

  explicit ArmatureCache(const Art& art) : m_art(art) {}

  // Throws ScriptError when the stand-in is missing, too.
  Ref<ArmatureData> get(std::string_view name, std::string_view standIn = kFigure);
  void clear() { m_figures.clear(); }

 private:
  Ref<ArmatureData> find(std::string_view name, std::string_view standIn, int depth);

  const Art& m_art;
  std::map<std::string, Ref<ArmatureData>, std::less<>> m_figures;
};

}  // namespace plorx
