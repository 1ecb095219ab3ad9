#include "ui/text/PiaoZiPool.h"

#include "engine/base/Guard.h"
#include "engine/nodes/Label.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

struct Colour {
  std::string_view name;
  uint32_t letters, outline;
};

constexpr Colour kColours[] = {{"lv", 0x8CF06A, 0x14390E},  {"hong", 0xFF5A3C, 0x4A0B05},
                               {"fen", 0xFF9ED2, 0x52173A}, {"huang", 0xFFE24D, 0x503403},
                               {"jin", 0xFFC24A, 0x5A2E05}, {"bai", 0xFFFFFF, 0x3A3A3A}};

Ref<Label> makeLabel(std::string_view name) {
  for (const Colour& colour : kColours) {
    if (colour.name != name) continue;
    TextStyle style;
    style.size = 34;
    style.color = Color::rgb(colour.letters);
    style.stroke = Color::rgb(colour.outline);
    style.strokeWidth = 3;
    return make<Label>("", std::move(style));
  }
  throw ScriptError("getFontByName:" + std::string(name));
}

}  // namespace

PiaoZiPool& PiaoZiPool::getInstance() { return ScriptMgr::current().get<PiaoZiPool>(); }

Ref<Label> PiaoZiPool::getFontByName(std::string_view colour) {
  const auto kept = m_labels.find(colour);
  if (kept == m_labels.end() || kept->second.empty()) return makeLabel(colour);
  Ref<Label> label = std::move(kept->second.back());
  kept->second.pop_back();
  return label;
}

void PiaoZiPool::pushPiaoZi(std::string_view colour, Ref<Label> label) {
  m_labels[std::string(colour)].push_back(std::move(label));
}

}  // namespace plorx
