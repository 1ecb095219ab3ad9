#include "engine/art/PaintedText.h"

#include <algorithm>
#include <bit>
#include <map>
#include <tuple>

#include "engine/art/Art.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Director.h"

namespace plorx {
namespace {

// Short texts that are equal share a picture, and what a screen has said is kept for the next one:
// outlines take a tenth of a millisecond for each letter.
class SharedTexts : public Art::Cache {
 public:
  Ref<Texture> find(const std::string& text, const TextStyle& style, Size size) {
    constexpr float kShort = 160 * 160;
    if (size.width * size.height > kShort) return paint(text, style, size);
    if (m_painted.size() > m_most) {
      sweep();
      m_most = std::max(kMost, 2 * m_painted.size());  // a full screen is not swept for each text
    }
    Ref<Texture>& shared =
        m_painted[{text, style.font, style.size, style.strokeWidth, number(style.color),
                   number(style.stroke), style.wrapWidth, style.align}];
    if (!shared) shared = paint(text, style, size);
    return shared;
  }

  void clear() override { m_painted.clear(); }
  void sweep() override {
    std::erase_if(m_painted, [](const auto& entry) { return entry.second->holders() == 1; });
  }

 private:
  using Key = std::tuple<std::string, std::string, float, float, uint32_t, uint32_t, float,
                         TextStyle::Align>;

  static uint32_t number(Color color) { return std::bit_cast<uint32_t>(color); }
  static Ref<Texture> paint(const std::string& text, const TextStyle& style, Size size) {
    return make<Texture>(
        text, size, [=](float scale) { return Director::get().fonts().paint(text, style, scale); });
  }

  static constexpr size_t kMost = 250;

  std::map<Key, Ref<Texture>> m_painted;
  size_t m_most = kMost;  // before those that nobody shows are dropped
};

}  // namespace

PaintedText::PaintedText() = default;
PaintedText::PaintedText(const PaintedText&) = default;
PaintedText::PaintedText(PaintedText&&) noexcept = default;
PaintedText& PaintedText::operator=(const PaintedText&) = default;
PaintedText& PaintedText::operator=(PaintedText&&) noexcept = default;
PaintedText::~PaintedText() = default;

PaintedText::PaintedText(std::string text, TextStyle style)
    : m_text(std::move(text)), m_style(std::move(style)) {
  if (!m_text.empty()) m_size = Director::get().fonts().measure(m_text, m_style);
}

void PaintedText::draw(Canvas& canvas, Vec2 upperLeft) {
  if (m_text.empty()) return;
  if (!m_texture) {
    m_texture = Art::get().cache<SharedTexts>().find(m_text, m_style, m_size);
  }
  // The outline stands outside the text's size.
  const float border =
      static_cast<float>(m_style.border(canvas.pixelsPerPoint())) / canvas.pixelsPerPoint();
  canvas.drawSharp(*m_texture, upperLeft + Vec2{-border, border});
}

}  // namespace plorx
