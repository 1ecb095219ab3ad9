/*
 * Draws skins as rounded rectangles with a gradient, an edge and a look for each state. Each mix
 * of skin, size and state gets one texture, which is kept, and its pixels are worked out for the
 * scale that the canvas needs.
 */
#include "engine/SkinPainter.h"

#include "engine/Canvas.h"
#include "engine/Pixels.h"
#include "engine/Texture.h"

namespace plorx {
namespace {

// How far a point lies outside a rounded rectangle around the origin; below 0 inside.
float outside(float x, float y, float halfWidth, float halfHeight, float radius) {
  // Half sides 50 and 20, radius 10, point (45, 0): dx is 5 and dy -10, which gives 5 + 0 - 10 =
  // -5, so 5 inside.
  const float dx = std::abs(x) - halfWidth + radius, dy = std::abs(y) - halfHeight + radius;
  return std::hypot(std::max(dx, 0.f), std::max(dy, 0.f)) + std::min(std::max(dx, dy), 0.f) -
         radius;
}

Bitmap paint(const Skin& skin, Size size, SkinState state, float scale) {
  const int width = std::max(1, static_cast<int>(std::lround(size.width * scale)));
  const int height = std::max(1, static_cast<int>(std::lround(size.height * scale)));
  Bitmap bitmap(width, height);
  const float halfWidth = static_cast<float>(width) / 2,
              halfHeight = static_cast<float>(height) / 2;
  // A radius beyond half the shorter side would make the corners overlap.
  const float radius = std::min({skin.radius * scale, halfWidth, halfHeight});
  for (int y = 0; y < height; ++y) {
    const Color fill = mix(skin.fill, skin.to, static_cast<float>(y) / static_cast<float>(height));
    for (int x = 0; x < width; ++x) {
      // Half a pixel is added to measure from the pixel's middle.
      const float distance =
          outside(static_cast<float>(x) + 0.5f - halfWidth,
                  static_cast<float>(y) + 0.5f - halfHeight, halfWidth, halfHeight, radius);
      Color color = skin.edgeWidth > 0
                        ? mix(fill, skin.edge, distance + skin.edgeWidth * scale + 0.5f)
                        : fill;
      if (state == SkinState::Grey) {
        // Green counts double: 200, 100, 0 turns into 100.
        color.r = color.g = color.b = static_cast<uint8_t>((color.r + 2 * color.g + color.b) / 4);
      } else if (state == SkinState::Pressed) {
        // The sign picks black or white and the size is a percentage: -20 mixes in 20% black.
        // Alpha stays as it was.
        const Color light =
            skin.pressed < 0 ? Color{0, 0, 0, color.a} : Color{255, 255, 255, color.a};
        color = mix(color, light, static_cast<float>(std::abs(skin.pressed)) / 100);
      }
      // Only the alpha is taken, so the rim fades out without darkening.
      color.a = mix(color, {0, 0, 0, 0}, distance + 0.5f).a;
      bitmap.at(x, y) = color;
    }
  }
  return bitmap;
}

}  // namespace

void SkinPainter::draw(Canvas& canvas, const Skin& skin, Size size, SkinState state) {
  Ref<Texture>& texture = m_painted[{skin.id, size.width, size.height, state}];
  if (!texture) {
    texture =
        make<Texture>(skin.id, size, [=](float scale) { return paint(skin, size, state, scale); });
  }
  canvas.drawSharp(*texture, {0, size.height});
}

}  // namespace plorx
