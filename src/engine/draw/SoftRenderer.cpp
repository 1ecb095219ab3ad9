#include "engine/draw/SoftRenderer.h"

#include <algorithm>
#include <cmath>

namespace plorx {
namespace {

struct SoftTexture : DeviceTexture {
  explicit SoftTexture(const Bitmap& pixels) : DeviceTexture(pixels), bitmap(pixels) {}
  Bitmap bitmap;
};

// Colours weighted by their alpha, so that clear pixels lend no colour to their neighbours.
struct Sum {
  float r = 0, g = 0, b = 0, a = 0;
  void add(Color c, float weight) {
    const float alpha = static_cast<float>(c.a) * weight;
    r += static_cast<float>(c.r) * alpha;
    g += static_cast<float>(c.g) * alpha;
    b += static_cast<float>(c.b) * alpha;
    a += alpha;
  }
  Color color() const {
    if (a <= 0) return {0, 0, 0, 0};
    const auto part = [](float value) { return static_cast<uint8_t>(value + 0.5f); };
    return {part(r / a), part(g / a), part(b / a), part(a)};
  }
};

Color sample(const Bitmap& bitmap, float u, float v) {
  const float x = std::clamp(u - 0.5f, 0.f, static_cast<float>(bitmap.width - 1));
  const float y = std::clamp(v - 0.5f, 0.f, static_cast<float>(bitmap.height - 1));
  const int left = static_cast<int>(x), top = static_cast<int>(y);
  const float fx = x - static_cast<float>(left), fy = y - static_cast<float>(top);
  // Between pixels as good as none: the picture is drawn in its own size.
  if (fx < 0.004f && fy < 0.004f) return bitmap.at(left, top);
  const int right = std::min(left + 1, bitmap.width - 1);
  const int low = std::min(top + 1, bitmap.height - 1);
  Sum sum;
  sum.add(bitmap.at(left, top), (1 - fx) * (1 - fy));
  sum.add(bitmap.at(right, top), fx * (1 - fy));
  sum.add(bitmap.at(left, low), (1 - fx) * fy);
  sum.add(bitmap.at(right, low), fx * fy);
  return sum.color();
}

void blendInto(Color& below, Color c, Blend blend) {
  if (c.a == 0) return;
  if (c.a == 255 && blend == Blend::Normal) {
    below = c;
    return;
  }
  const int keep = blend == Blend::Add ? 255 : 255 - c.a;
  const auto part = [&](int from, int to) {
    return static_cast<uint8_t>(std::min(255, (from * c.a + to * keep + 127) / 255));
  };
  below = {part(c.r, below.r), part(c.g, below.g), part(c.b, below.b), 255};
}

}  // namespace

SoftRenderer::SoftRenderer(float pixelsPerPoint)
    : m_scale(pixelsPerPoint),
      m_target(static_cast<int>(std::lround(kWorldSize.width * pixelsPerPoint)),
               static_cast<int>(std::lround(kWorldSize.height * pixelsPerPoint)), {0, 0, 0, 255}) {}

std::unique_ptr<DeviceTexture> SoftRenderer::upload(const Bitmap& bitmap) {
  return std::make_unique<SoftTexture>(bitmap);
}

Vec2 SoftRenderer::snap(Vec2 world) const {
  const Vec2 pixel = toPixels(world);
  return {std::round(pixel.x) / m_scale, kWorldSize.height - std::round(pixel.y) / m_scale};
}

// Flattened, or a test build would copy pixel by pixel through functions without optimisation.
[[gnu::flatten]] Bitmap SoftRenderer::screenshot() { return m_target; }

void SoftRenderer::begin() { std::ranges::fill(m_target.pixels, Color{0, 0, 0, 255}); }

void SoftRenderer::drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                             const std::optional<Rect>& clip, Blend blend) {
  const Bitmap* bitmap = texture ? &static_cast<const SoftTexture*>(texture)->bitmap : nullptr;
  Vec2 low{0, 0};
  Vec2 high{static_cast<float>(m_target.width), static_cast<float>(m_target.height)};
  if (clip) {
    const Vec2 a = toPixels({clip->x, clip->maxY()}), b = toPixels({clip->maxX(), clip->y});
    low = {std::max(low.x, std::round(a.x)), std::max(low.y, std::round(a.y))};
    high = {std::min(high.x, std::round(b.x)), std::min(high.y, std::round(b.y))};
  }
  for (size_t i = 0; i + 3 < vertices.size(); i += 4) {
    const Vertex* v = &vertices[i];
    const Vec2 corner = toPixels(v[3].position);  // upper left, from where u and v grow
    const Vec2 right = toPixels(v[2].position) - corner, down = toPixels(v[0].position) - corner;
    const float area = right.x * down.y - right.y * down.x;
    if (area == 0) continue;
    const auto [minX, maxX] =
        std::minmax({corner.x, corner.x + right.x, corner.x + down.x, corner.x + right.x + down.x});
    const auto [minY, maxY] =
        std::minmax({corner.y, corner.y + right.y, corner.y + down.y, corner.y + right.y + down.y});
    const int x0 = static_cast<int>(std::max(low.x, std::floor(minX)));
    const int x1 = static_cast<int>(std::min(high.x, std::ceil(maxX)));
    const int y0 = static_cast<int>(std::max(low.y, std::floor(minY)));
    const int y1 = static_cast<int>(std::min(high.y, std::ceil(maxY)));
    // Shares of the way along both edges, and places in the picture: all grow evenly with x.
    const Vec2 shareStep{down.y / area, -right.y / area};
    const Vec2 size =
        bitmap ? Vec2{static_cast<float>(bitmap->width), static_cast<float>(bitmap->height)}
               : Vec2{};
    const auto scaled = [size](Vec2 uv) { return Vec2{uv.x * size.x, uv.y * size.y}; };
    const Vec2 start = scaled(v[3].uv), alongX = scaled(v[2].uv - v[3].uv),
               alongY = scaled(v[0].uv - v[3].uv);
    const Vec2 texelStep = alongX * shareStep.x + alongY * shareStep.y;
    for (int y = y0; y < y1; ++y) {
      const Vec2 p{static_cast<float>(x0) + 0.5f - corner.x,
                   static_cast<float>(y) + 0.5f - corner.y};
      const Vec2 share{(p.x * down.y - p.y * down.x) / area,
                       (p.y * right.x - p.x * right.y) / area};
      const Vec2 texel = start + alongX * share.x + alongY * share.y;
      for (int x = x0; x < x1; ++x) {
        const auto step = static_cast<float>(x - x0);
        const Vec2 at = share + shareStep * step;
        if (at.x < 0 || at.x >= 1 || at.y < 0 || at.y >= 1) continue;
        const Vec2 from = texel + texelStep * step;
        const Color color = bitmap ? v[0].color * sample(*bitmap, from.x, from.y) : v[0].color;
        blendInto(m_target.at(x, y), color, blend);
      }
    }
  }
}

}  // namespace plorx
