#include "ui/text/PiaoZiPool.h"

#include "engine/base/Guard.h"
#include "engine/nodes/Label.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

struct Colour {
  std::string_view name;
  uint32_t letters, outline;
  size_t stock;
};

constexpr Colour kColours[] = {
    {"lv", 0x8CF06A, 0x14390E, 20},     // healing
    {"hong", 0xFF6A3C, 0x4A0B05, 20},   // damage to the enemy
    {"fen", 0xF29BFF, 0x42114F, 20},    // damage to the own side
    {"huang", 0xFFE24D, 0x503403, 10},  // gold
    {"jin", 0x7FD4FF, 0x0B2E52, 10},    // rage, in the colour of its bar
    {"bai", 0xFFFFFF, 0x3A3A3A, 40},    // the flash over a new number
};

Ref<Label> makeLabel(std::string_view name) {
  for (const Colour& colour : kColours) {
    if (colour.name != name) continue;
    TextStyle style;
    style.size = 22;
    style.color = Color::rgb(colour.letters);
    style.stroke = Color::rgb(colour.outline);
    style.strokeWidth = name == "bai" ? 0 : 2;  // the number's own edge shows around its flash
    return make<Label>("", std::move(style));
  }
  throw ScriptError("getFontByName:" + std::string(name));
}

}  // namespace

PiaoZiPool& PiaoZiPool::getInstance() { return ScriptMgr::current().get<PiaoZiPool>(); }

void PiaoZiPool::initPool() {
  for (const Colour& colour : kColours) {
    std::vector<Ref<Label>>& kept = m_labels[std::string(colour.name)];
    while (kept.size() < colour.stock) kept.push_back(makeLabel(colour.name));
  }
}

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
