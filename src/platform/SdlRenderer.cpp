#include "platform/SdlRenderer.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

static_assert(sizeof(Color) == sizeof(SDL_Color));

// SDL's renderer must end before its window, and takes its textures with it.
struct SdlTexture : DeviceTexture {
  SdlTexture(const Bitmap& bitmap, SDL_Texture* made, std::weak_ptr<SDL_Renderer> renderer)
      : DeviceTexture(bitmap), texture(made, [owner = std::move(renderer)](SDL_Texture* ended) {
          if (!owner.expired()) SDL_DestroyTexture(ended);
        }) {}

  const std::shared_ptr<SDL_Texture> texture;
};

// So many pixels across and down become one.
Bitmap coarser(const Bitmap& from, int across, int down) {
  Bitmap to((from.width + across - 1) / across, (from.height + down - 1) / down);
  for (int y = 0; y < to.height; ++y) {
    for (int x = 0; x < to.width; ++x) {
      const int right = std::min((x + 1) * across, from.width);
      const int bottom = std::min((y + 1) * down, from.height);
      std::array<int, 4> sum{};  // red, green and blue by their weight, which is the last one
      for (int row = y * down; row < bottom; ++row) {
        for (int column = x * across; column < right; ++column) {
          const Color pixel = from.at(column, row);
          sum[0] += pixel.r * pixel.a;
          sum[1] += pixel.g * pixel.a;
          sum[2] += pixel.b * pixel.a;
          sum[3] += pixel.a;
        }
      }
      const int weight = std::max(1, sum[3]), count = (right - x * across) * (bottom - y * down);
      to.at(x, y) = {static_cast<uint8_t>(sum[0] / weight), static_cast<uint8_t>(sum[1] / weight),
                     static_cast<uint8_t>(sum[2] / weight), static_cast<uint8_t>(sum[3] / count)};
    }
  }
  return to;
}

// What was meant to stand on a pixel's corner stands there, whatever the arithmetic has lost.
Vec2 settled(Vec2 pixel) {
  constexpr float kParts = 64;
  return {std::nearbyint(pixel.x * kParts) / kParts, std::nearbyint(pixel.y * kParts) / kParts};
}

// Without a graphics card SDL paints a quad white whose source is no pixel wide: the stretched
// middle of a skin. Of a large quad that stands from right to left it makes a mess.
void suitSoftware(std::vector<Vertex>& vertices, int width) {
  const float pixel = 1 / static_cast<float>(width);
  for (auto quad = vertices.begin(); quad != vertices.end(); quad += 4) {
    if (quad[0].position.y == quad[1].position.y && quad[0].position.x > quad[1].position.x) {
      std::swap(quad[0], quad[1]);
      std::swap(quad[2], quad[3]);
    }
    if (quad[0].uv.x != quad[2].uv.x) continue;
    quad[1].uv.x += pixel;
    quad[2].uv.x += pixel;
  }
}

SDL_Rect wholePixels(const Rect& box) {
  return {static_cast<int>(box.x), static_cast<int>(box.y), static_cast<int>(box.width),
          static_cast<int>(box.height)};
}

bool isSoftware(SDL_Renderer* renderer) {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(renderer, &info);
  return info.flags & SDL_RENDERER_SOFTWARE;
}

}  // namespace

SdlRenderer::SdlRenderer(std::shared_ptr<SDL_Renderer> renderer)
    : m_renderer(std::move(renderer)),
      m_demand(SDL_RenderGetWindow(m_renderer.get())),
      m_isSoftware(isSoftware(m_renderer.get())) {
  fit();
}

std::unique_ptr<DeviceTexture> SdlRenderer::upload(const Bitmap& bitmap) {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(m_renderer.get(), &info);
  const auto shareOf = [](int size, int most) { return most > 0 ? (size + most - 1) / most : 1; };
  const int across = shareOf(bitmap.width, info.max_texture_width);
  const int down = shareOf(bitmap.height, info.max_texture_height);
  // Drawn as large as it was meant to be: better blurred than not at all.
  if (across > 1 || down > 1) return upload(coarser(bitmap, across, down), bitmap);
  return upload(bitmap, bitmap);
}

std::unique_ptr<DeviceTexture> SdlRenderer::upload(const Bitmap& bitmap, const Bitmap& original) {
  SDL_Texture* texture = SDL_CreateTexture(m_renderer.get(), SDL_PIXELFORMAT_RGBA32,
                                           SDL_TEXTUREACCESS_STATIC, bitmap.width, bitmap.height);
  if (!texture) throw ScriptError(std::string("picture not uploaded: ") + SDL_GetError());
  SDL_UpdateTexture(texture, nullptr, bitmap.pixels.data(), bitmap.width * 4);
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  return std::make_unique<SdlTexture>(original, texture, m_renderer);
}

void SdlRenderer::fit() {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(m_renderer.get(), &width, &height);
  const float w = static_cast<float>(width), h = static_cast<float>(height);
  m_scale = std::max(0.1f, std::min(w / kWorldSize.width, h / kWorldSize.height));
  m_corner = {std::floor((w - kWorldSize.width * m_scale) / 2),
              std::floor((h - kWorldSize.height * m_scale) / 2)};
}

Vec2 SdlRenderer::toPixels(Vec2 world) const {
  return {m_corner.x + world.x * m_scale, m_corner.y + (kWorldSize.height - world.y) * m_scale};
}

Vec2 SdlRenderer::toWorld(Vec2 pixels) const {
  return {(pixels.x - m_corner.x) / m_scale, kWorldSize.height - (pixels.y - m_corner.y) / m_scale};
}

Vec2 SdlRenderer::snap(Vec2 world) const {
  const Vec2 pixel = toPixels(world);
  return toWorld({std::round(pixel.x), std::round(pixel.y)});
}

void SdlRenderer::begin() {
  fit();
  if (m_isSoftware) {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(m_renderer.get(), &width, &height);
    const float right = static_cast<float>(width), low = static_cast<float>(height);
    const Color black{0, 0, 0};
    m_quads.clear();
    m_vertices = {{{0, low}, black}, {{right, low}, black}, {{right, 0}, black}, {{0, 0}, black}};
    return keep(nullptr, {0, 0, right, low}, Blend::Normal);
  }
  SDL_RenderSetClipRect(m_renderer.get(), nullptr);
  SDL_SetRenderDrawColor(m_renderer.get(), 0, 0, 0, 255);
  SDL_RenderClear(m_renderer.get());
}

void SdlRenderer::drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                            const std::optional<Rect>& clip, Blend blend) {
  const Rect world{0, 0, kWorldSize.width, kWorldSize.height};
  const Rect shown = clip ? clip->intersection(world) : world;
  const auto round = [](Vec2 pixel) { return Vec2{std::round(pixel.x), std::round(pixel.y)}; };
  const Vec2 corner = round(toPixels({shown.x, shown.maxY()}));
  const Vec2 size = round(toPixels({shown.maxX(), shown.y})) - corner;
  const Rect area{corner.x, corner.y, size.x, size.y};
  m_vertices.assign(vertices.begin(), vertices.end());
  for (Vertex& vertex : m_vertices) vertex.position = settled(toPixels(vertex.position));
  const auto picture = texture ? static_cast<const SdlTexture*>(texture)->texture : nullptr;
  if (!m_isSoftware) return paint(picture.get(), m_vertices, area, blend);
  if (texture) suitSoftware(m_vertices, texture->width);
  keep(picture, area, blend);
}

void SdlRenderer::paint(SDL_Texture* texture, std::span<const Vertex> vertices, const Rect& clip,
                        Blend blend) {
  const SDL_Rect area = wholePixels(clip);
  if (area.w <= 0 || area.h <= 0 || vertices.empty()) return;
  SDL_RenderSetClipRect(m_renderer.get(), &area);

  const SDL_BlendMode mode = blend == Blend::Add ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
  if (texture) {
    SDL_SetTextureBlendMode(texture, mode);
  } else {
    SDL_SetRenderDrawBlendMode(m_renderer.get(), mode);
  }
  // Two triangles a quad, which meet from the upper left to the lower right: without a graphics
  // card SDL then sees a rectangle and is ten times as fast. The list only grows.
  for (int first = static_cast<int>(m_indices.size()) / 6 * 4;
       first < static_cast<int>(vertices.size()); first += 4) {
    m_indices.insert(m_indices.end(),
                     {first + 3, first + 1, first, first + 3, first + 1, first + 2});
  }
  constexpr int kStride = sizeof(Vertex);
  const Vertex& first = vertices.front();
  const int count = static_cast<int>(vertices.size());
  SDL_RenderGeometryRaw(m_renderer.get(), texture, &first.position.x, kStride,
                        reinterpret_cast<const SDL_Color*>(&first.color), kStride, &first.uv.x,
                        kStride, count, m_indices.data(), count / 4 * 6, sizeof(int));
}

// Notes m_vertices.
void SdlRenderer::keep(const std::shared_ptr<SDL_Texture>& texture, const Rect& clip, Blend blend) {
  int width = 0, height = 0;
  if (texture) SDL_QueryTexture(texture.get(), nullptr, nullptr, &width, &height);
  // As SDL counts them.
  const auto pixels = [](float from, float to) { return static_cast<int>(to - std::trunc(from)); };
  for (size_t first = 0; first < m_vertices.size(); first += 4) {
    Quad quad{.texture = texture, .blend = blend};
    std::copy_n(&m_vertices[first], 4, quad.corners.begin());
    const auto [low, right, high, left] = quad.corners;
    const auto [x, maxX] =
        std::minmax({low.position.x, right.position.x, high.position.x, left.position.x});
    const auto [y, maxY] =
        std::minmax({low.position.y, right.position.y, high.position.y, left.position.y});
    const Vec2 corner{std::floor(x) - 1, std::floor(y) - 1};
    quad.box = clip.intersection(
        {corner.x, corner.y, std::ceil(maxX) + 1 - corner.x, std::ceil(maxY) + 1 - corner.y});
    if (quad.box.width <= 0 || quad.box.height <= 0) continue;
    if (texture && low.position.y == right.position.y) {
      const float w = static_cast<float>(width), h = static_cast<float>(height);
      const int across = std::abs(pixels(left.uv.x * w, right.uv.x * w));
      quad.column = across == 1;
      quad.scaled = std::abs(pixels(left.uv.y * h, right.uv.y * h)) != static_cast<int>(maxY - y) ||
                    (!quad.column && across != static_cast<int>(maxX - x));
    }
    m_quads.push_back(std::move(quad));
  }
}

// Boxes that do not meet.
std::vector<Rect> SdlRenderer::changes() const {
  std::vector<Rect> boxes;
  const auto add = [&boxes](Rect box) {
    const auto meets = [&box](const Rect& other) { return other.intersectsRect(box); };
    for (auto it = boxes.begin(); (it = std::ranges::find_if(boxes, meets)) != boxes.end();) {
      box = box.unite(*it);
      boxes.erase(it);
    }
    boxes.push_back(box);
  };
  // The frames agree up to a quad; from there on they are compared from their ends.
  const auto agreed = std::ranges::mismatch(m_quads, m_shown).in1 - m_quads.begin();
  const auto compare = [&](const std::vector<Quad>& one, const std::vector<Quad>& other) {
    const auto shift = std::ssize(other) - std::ssize(one);
    for (auto i = agreed; i < std::ssize(one); ++i) {
      if (i + shift < agreed || one[i] != other[i + shift]) add(one[i].box);
    }
  };
  compare(m_quads, m_shown);
  compare(m_shown, m_quads);
  // SDL scales a part of a picture a little differently than the whole.
  const auto isCut = [&boxes](const Quad& quad) {
    return quad.scaled && std::ranges::any_of(boxes, [&quad](const Rect& box) {
             return box.intersectsRect(quad.box) && box.unite(quad.box) != box;
           });
  };
  for (auto it = m_quads.begin(); (it = std::ranges::find_if(m_quads, isCut)) != m_quads.end();) {
    add(it->box);
  }
  return boxes;
}

void SdlRenderer::paintChanges() {
  for (const Rect& box : changes()) {
    const SDL_Rect area = wholePixels(box);
    SDL_RenderSetClipRect(m_renderer.get(), nullptr);
    SDL_SetRenderDrawColor(m_renderer.get(), 0, 0, 0, 255);
    SDL_SetRenderDrawBlendMode(m_renderer.get(), SDL_BLENDMODE_NONE);
    SDL_RenderFillRect(m_renderer.get(), &area);
    for (const Quad& quad : m_quads | std::views::drop(1)) {
      const Rect seen = quad.box.intersection(box);
      std::array<Vertex, 4> corners = quad.corners;
      // SDL would lose a stretched column of which only a small part is seen.
      for (Vertex& corner : corners) {
        if (quad.column) corner.position.x = std::clamp(corner.position.x, seen.x, seen.maxX());
      }
      paint(quad.texture.get(), corners, seen, quad.blend);
    }
  }
  m_shown.swap(m_quads);
  m_quads.clear();
}

void SdlRenderer::present() {
  paintChanges();
  m_demand.ask();
  SDL_RenderPresent(m_renderer.get());
}

Bitmap SdlRenderer::screenshot() {
  paintChanges();
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(m_renderer.get(), &width, &height);
  Bitmap bitmap(width, height);
  SDL_RenderReadPixels(m_renderer.get(), nullptr, SDL_PIXELFORMAT_RGBA32, bitmap.pixels.data(),
                       width * 4);
  return bitmap;
}

}  // namespace plorx
