#include "engine/art/SkinPainter.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Glyphs.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Texture.h"

namespace plorx {
namespace {

// How far a point lies outside a rectangle whose corners are cut out by circles; below 0 inside.
float outsideNotched(Vec2 p, Vec2 half, float notch) {
  const float x = half.x - std::abs(p.x), y = half.y - std::abs(p.y);
  return std::max(outsideRounded(p, half, 0), notch - std::sqrt(x * x + y * y));
}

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

// What must keep its size when the skin is stretched.
float capOf(const Skin& skin) {
  const float line = skin.line.a > 0 ? skin.edgeWidth + kLineInset + kLineNotch + 2 : 0;
  return marginOf(skin) + std::max({skin.radius, skin.edgeWidth, line}) + skin.shadowBlur + 2;
}

}  // namespace

void paintSkin(Bitmap& bitmap, const Skin& skin, Size size, SkinState state, float scale) {
  const Vec2 middle{static_cast<float>(bitmap.width) / 2, static_cast<float>(bitmap.height) / 2};
  const Vec2 half{std::max(1.f, std::round(size.width * scale)) / 2,
                  std::max(1.f, std::round(size.height * scale)) / 2};
  const float radius = std::min({skin.radius * scale, half.x, half.y});
  const float edgeWidth = skin.edgeWidth > 0 ? std::max(1.f, skin.edgeWidth * scale) : 0;
  const float inset = edgeWidth + kLineInset * scale;
  const float blur = std::max(1.f, skin.shadowBlur * scale);
  const bool opaque = skin.fill.a == 255 && skin.to.a == 255;
  // How far inwards anything but the fill is seen.
  const float rim = 1 + std::max({edgeWidth + 1.5f * scale,
                                  skin.line.a > 0 ? inset + (kLineNotch + 1) * scale : 0,
                                  opaque ? 0 : blur + std::abs(skin.shadowDrop) * scale});
  const auto shadeAt = [&](Vec2 p) {
    const float far = outsideRounded(p - Vec2{0, skin.shadowDrop * scale}, half, radius);
    const float dark = std::clamp(0.5f - far / (2 * blur), 0.f, 1.f);
    return faded(skin.shadow, dark * dark * (3 - 2 * dark));
  };
  const auto bodyAt = [&](Vec2 p, float distance, float fromTop, Color color, Color edge) {
    const float inner = distance + edgeWidth;  // from the inner rim of the edge, inwards below 0
    if (skin.shine > 0) {
      const float near = std::clamp(1 + inner / (1.5f * scale), 0.f, 1.f);
      const float above = std::clamp(1 - (fromTop - edgeWidth) / (radius + 2 * scale), 0.f, 1.f);
      color =
          mix(color, {255, 255, 255, color.a}, near * above * static_cast<float>(skin.shine) / 100);
    }
    if (skin.line.a > 0) {
      const float line = outsideNotched(p, {half.x - inset, half.y - inset}, kLineNotch * scale);
      over(color, faded(skin.line, 0.5f * scale + 0.5f - std::abs(line)));
    }
    if (edgeWidth > 0) color = mix(color, edge, inner + 0.5f);
    return faded(inState(color, skin, state), 0.5f - distance);
  };
  for (int y = 0; y < bitmap.height; ++y) {
    const float fromTop = static_cast<float>(y) + 0.5f - (middle.y - half.y);
    const float down = fromTop / (2 * half.y);
    const Color fill = mix(skin.fill, skin.to, down);
    // Metal: the light comes from above.
    const Color edge = withLight(skin.edge, static_cast<int>(18 - 50 * std::clamp(down, 0.f, 1.f)));
    // The right half mirrors the left, and behind edge and line all of a row is alike.
    Color shade{0, 0, 0, 0}, color = shade;
    bool plain = false;
    for (int x = 0, mirrored = bitmap.width - 1; x <= mirrored; ++x, --mirrored) {
      const Vec2 p{static_cast<float>(x) + 0.5f - middle.x,
                   static_cast<float>(y) + 0.5f - middle.y};
      const float distance = plain ? -rim : outsideRounded(p, half, radius);
      if (!plain) {
        if (skin.shadow.a > 0) shade = shadeAt(p);
        if (distance < 0.5f) color = bodyAt(p, distance, fromTop, fill, edge);
        plain = distance < -rim;
      }
      for (const int column : {x, mirrored}) {
        Color& pixel = bitmap.at(column, y);
        if (skin.shadow.a > 0) over(pixel, shade);
        if (distance < 0.5f) over(pixel, color);
        if (x == mirrored) break;
      }
    }
  }
  if (!skin.glyph.empty()) {
    paintGlyph(bitmap, skin.glyph, size.height * skin.glyphSize * scale,
               inState(skin.text.color, skin, state), inState(skin.text.stroke, skin, state),
               skin.text.strokeWidth * scale);
  }
}

void SkinPainter::draw(Canvas& canvas, const Skin& skin, Size size, SkinState state) {
  constexpr size_t kMost = 400;
  if (m_painted.size() > kMost) {
    canvas.flush();  // still needs them
    m_painted.clear();
  }
  // Wide ones share a narrow picture, whose middle is stretched.
  const float margin = marginOf(skin), cap = capOf(skin);
  const bool stretched = size.width > 2 * cap + 1 && skin.glyph.empty();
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
      Bitmap bitmap(odd, static_cast<int>(std::round(inner.height * scale) + 2 * border));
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
