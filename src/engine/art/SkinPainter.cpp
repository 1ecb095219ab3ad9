#include "engine/art/SkinPainter.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Glyphs.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Texture.h"

namespace plorx {
namespace {

Color withLight(Color color, int percent) {
  const Color light = percent < 0 ? Color{0, 0, 0, color.a} : Color{255, 255, 255, color.a};
  return mix(color, light, static_cast<float>(std::abs(percent)) / 100);
}

Color inState(Color color, const Skin& skin, SkinState state) {
  if (state == SkinState::Pressed) return withLight(color, skin.pressed);
  if (state == SkinState::Normal) return color;
  const auto grey = static_cast<uint8_t>((color.r * 3 + color.g * 5 + color.b * 2) / 10);
  return mix({grey, grey, grey, color.a}, {92, 96, 104, color.a}, 0.25f);
}

// Room that the shadow takes outside the skin's size.
float marginOf(const Skin& skin) {
  return skin.shadow.a > 0 ? std::ceil(skin.shadowBlur + std::abs(skin.shadowDrop)) : 0;
}

constexpr float kLineInset = 4, kLineNotch = 7;

// What must keep its size, from its left and from its right, when the skin is stretched.
float capOf(const Skin& skin) {
  const float line = skin.line.a > 0 ? kLineInset + kLineNotch : 0;
  const float shadow = skin.shadow.a > 0 ? std::abs(skin.shadowDrop) : 0;
  return std::max({skin.radius + shadow, skin.edgeWidth + line, skin.shadowBlur + shadow}) + 3;
}

// What a pixel has of each layer; but for the shadow a share from 0 to 1.
struct Layers {
  Color shadow{0, 0, 0, 0};
  float body = 0, edge = 0, line = 0, shine = 0;
  bool last = false;  // farther inwards the row shows the same
};

// Where the layers of a skin lie, in pixels from its middle.
class SkinShape {
 public:
  SkinShape(const Skin& skin, Size size, float scale)
      : half{std::max(1.f, std::round(size.width * scale)) / 2,
             std::max(1.f, std::round(size.height * scale)) / 2},
        radius(std::min({skin.radius * scale, half.x, half.y})),
        edgeWidth(skin.edgeWidth > 0 ? std::max(1.f, skin.edgeWidth * scale) : 0),
        m_skin(skin),
        m_scale(scale),
        m_blur(std::max(1.f, skin.shadowBlur * scale)),
        m_drop(skin.shadowDrop * scale),
        m_inset(edgeWidth + kLineInset * scale),
        m_rim(1 + std::max({edgeWidth + 1.5f * scale,
                            skin.line.a > 0 ? m_inset + (kLineNotch + 1) * scale : 0,
                            skin.shadow.a > 0 ? m_blur + std::abs(m_drop) : 0})) {}

  Layers at(Vec2 p) const {
    Layers layers;
    if (m_skin.shadow.a > 0) {
      const float far = outsideRounded(p - Vec2{0, m_drop}, half, radius);
      const float dark = std::clamp(0.5f - far / (2 * m_blur), 0.f, 1.f);
      layers.shadow = faded(m_skin.shadow, dark * dark * (3 - 2 * dark));
    }
    const float distance = outsideRounded(p, half, radius);
    layers.last = distance < -m_rim || isStraight(p.x, half.x);
    layers.body = std::clamp(0.5f - distance, 0.f, 1.f);
    if (layers.body == 0) return layers;
    const float inner = distance + edgeWidth;  // from the inner rim of the edge, inwards below 0
    if (edgeWidth > 0) layers.edge = std::clamp(inner + 0.5f, 0.f, 1.f);
    if (m_skin.line.a > 0) {
      layers.line = std::clamp(0.5f * m_scale + 0.5f - std::abs(toLine(p)), 0.f, 1.f);
    }
    layers.shine = std::clamp(1 + inner / (1.5f * m_scale), 0.f, 1.f);
    return layers;
  }

  // Whether no corner reaches a row or a column so far from the middle of the skin.
  bool isStraight(float fromMiddle, float toRim) const {
    return toRim - std::abs(fromMiddle) > std::max(radius + std::abs(m_drop), m_rim);
  }

  const Vec2 half;
  const float radius, edgeWidth;

 private:
  // The line is a rectangle whose corners are cut out by circles.
  float toLine(Vec2 p) const {
    const float x = half.x - m_inset - std::abs(p.x), y = half.y - m_inset - std::abs(p.y);
    return std::max(-std::min(x, y), kLineNotch * m_scale - std::sqrt(x * x + y * y));
  }

  const Skin& m_skin;
  const float m_scale, m_blur, m_drop, m_inset;
  const float m_rim;  // how far inwards anything but the fill changes
};

}  // namespace

void paintSkin(Bitmap& bitmap, const Skin& skin, Size size, SkinState state, float scale) {
  const SkinShape shape(skin, size, scale);
  const Vec2 corner{static_cast<float>(bitmap.width) / 2 - shape.half.x,
                    static_cast<float>(bitmap.height) / 2 - shape.half.y};
  const Color top = inState(skin.fill, skin, state), bottom = inState(skin.to, skin, state);
  const Color line = inState(skin.line, skin, state), light = inState({}, skin, state);
  // The right half of a row mirrors the left; these are the pixels until all are alike.
  std::vector<Layers> layers;
  bool straight = false;
  for (int y = 0; y < bitmap.height; ++y) {
    const float fromTop = static_cast<float>(y) + 0.5f - corner.y, height = 2 * shape.half.y;
    const bool wasStraight =
        std::exchange(straight, shape.isStraight(fromTop - shape.half.y, shape.half.y));
    if (!straight || !wasStraight) {
      layers.clear();
      for (int x = 0; 2 * x < bitmap.width && (x == 0 || !layers.back().last); ++x) {
        const float fromLeft = static_cast<float>(x) + 0.5f - corner.x;
        layers.push_back(shape.at(Vec2{fromLeft, fromTop} - shape.half));
      }
    }
    const float down = std::clamp(fromTop / height, 0.f, 1.f);
    const Color fill = mix(top, bottom, down);
    // Metal: the light comes from above.
    const Color edge = inState(withLight(skin.edge, static_cast<int>(18 - 50 * down)), skin, state);
    const Color shiny{light.r, light.g, light.b, fill.a};
    const float shine =
        std::clamp(1 - (fromTop - shape.edgeWidth) / (shape.radius + 2 * scale), 0.f, 1.f) *
        static_cast<float>(skin.shine) / 100;

    const std::span row(&bitmap.at(0, y), static_cast<size_t>(bitmap.width));
    Color color;
    const auto lay = [&](Color& pixel, Color shadow) {
      if (skin.shadow.a > 0) over(pixel, shadow);
      if (color.a > 0) over(pixel, color);
    };
    for (size_t x = 0; x < layers.size(); ++x) {
      const Layers& here = layers[x];
      color = here.edge < 1 ? fill : edge;
      if (here.edge < 1) {
        if (here.shine * shine > 0) color = mix(color, shiny, here.shine * shine);
        if (here.line > 0) over(color, faded(line, here.line));
        if (here.edge > 0) color = mix(color, edge, here.edge);
      }
      if (here.body < 1) color = faded(color, here.body);
      lay(row[x], here.shadow);
      if (x < row.size() - 1 - x) lay(row[row.size() - 1 - x], here.shadow);
    }
    if (row.size() <= 2 * layers.size()) continue;
    const auto alike = row.subspan(layers.size(), row.size() - 2 * layers.size());
    if (color.a == 255) {
      std::ranges::fill(alike, color);
    } else {
      for (Color& pixel : alike) lay(pixel, layers.back().shadow);
    }
  }
  if (!skin.glyph.empty()) {
    paintGlyph(bitmap, skin.glyph, size.height * skin.glyphSize * scale,
               inState(skin.text.color, skin, state), inState(skin.text.stroke, skin, state),
               skin.text.strokeWidth * scale);
  }
}

void SkinPainter::draw(Canvas& canvas, const Skin& skin, Size size, SkinState state) {
  if (size.width <= 0 || size.height <= 0) return;
  constexpr size_t kMost = 400;
  if (m_painted.size() > kMost) {
    canvas.flush();  // still needs them
    m_painted.clear();
  }
  // Those much wider than their corners share a narrow picture, whose middle is stretched.
  const float margin = marginOf(skin), cap = capOf(skin);
  const bool stretched = size.width > 2 * (cap + margin) + 1 && skin.glyph.empty();
  const Size painted{stretched ? 2 * cap + 1 : size.width, size.height};
  Ref<Texture>& texture = m_painted[{skin.id, painted.width, painted.height, state}];
  if (!texture) {
    const Size whole{painted.width + 2 * margin, painted.height + 2 * margin};
    texture = make<Texture>(skin.id, whole, [=](float scale) {
      // An odd width has a column of pixels in its middle, to be stretched.
      const auto odd = static_cast<int>(std::lround(whole.width * scale)) | (stretched ? 1 : 0);
      const float border = std::round(margin * scale);
      const Size inner{stretched ? (static_cast<float>(odd) - 2 * border) / scale : painted.width,
                       painted.height};
      const auto high = static_cast<int>(std::round(inner.height * scale) + 2 * border);
      const auto least = static_cast<int>(1 + 2 * border);  // for a hairline in a small window
      Bitmap bitmap(std::max(odd, least), std::max(high, least));
      paintSkin(bitmap, skin, inner, state, scale);
      return bitmap;
    });
  }
  if (stretched) {
    canvas.drawSharp(*texture, {-margin, size.height + margin}, size.width + 2 * margin);
  } else {
    canvas.drawSharp(*texture, {-margin, size.height + margin});
  }
}

}  // namespace plorx
