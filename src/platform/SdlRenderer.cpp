/*
 * Draws the game through SDL's own renderer. upload() turns bitmaps into textures, made coarser
 * where the device cannot hold them, and each frame runs from begin() through any number of
 * drawQuads() to present(). m_place, read anew in begin(), turns positions and clips into pixels
 * for the current output size. The lists of vertices and indices are kept between calls, so that
 * their memory is used again.
 */
#include "platform/SdlRenderer.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/Guard.h"
#include "platform/FrameDemand.h"

namespace plorx {
namespace {

// drawQuads() hands the colours inside the vertices to SDL as SDL_Color, without converting them.
static_assert(sizeof(Color) == sizeof(SDL_Color));

// SDL's renderer must end before its window, and takes its textures with it.
struct SdlTexture : DeviceTexture {
  SdlTexture(const Bitmap& bitmap, SDL_Texture* made, std::weak_ptr<SDL_Renderer> renderer)
      : DeviceTexture(bitmap), texture(made), owner(std::move(renderer)) {}
  ~SdlTexture() override {
    // Once the renderer has ended, the texture went with it, and destroying it here would free it
    // twice.
    if (!owner.expired()) SDL_DestroyTexture(texture);
  }

  SDL_Texture* const texture;
  const std::weak_ptr<SDL_Renderer> owner;
};

// So many pixels across and down become one.
Bitmap coarser(const Bitmap& from, int across, int down) {
  // Rounded up, so that a rest gets a pixel of its own: 10 pixels taken 4 at a time give 3, the
  // last made of only 2.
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
      // Colours are divided by the sum of alpha, so clear pixels do not tint the result, while
      // alpha is divided by the number of pixels. A full red pixel beside a clear one gives red
      // 255 and alpha 255 / 2 = 127. A block that is all clear has the sum 0, and the 1 keeps the
      // division valid.
      const int weight = std::max(1, sum[3]), count = (right - x * across) * (bottom - y * down);
      to.at(x, y) = {static_cast<uint8_t>(sum[0] / weight), static_cast<uint8_t>(sum[1] / weight),
                     static_cast<uint8_t>(sum[2] / weight), static_cast<uint8_t>(sum[3] / count)};
    }
  }
  return to;
}

WorldPlace placeIn(SDL_Renderer* renderer) {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer, &width, &height);
  return {width, height};
}

}  // namespace

SdlRenderer::SdlRenderer(std::shared_ptr<SDL_Renderer> renderer, FrameDemand* demand)
    : m_renderer(std::move(renderer)), m_demand(demand), m_place(placeIn(m_renderer.get())) {}

std::unique_ptr<DeviceTexture> SdlRenderer::upload(const Bitmap& bitmap) {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(m_renderer.get(), &info);
  // The smallest whole divisor that makes a side fit: 5000 pixels with a limit of 4096 give 2, so
  // 2500 remain. A limit of 0 counts as none.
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
  // The base is built from the original, not from the coarser copy. Texture coordinates are shares
  // of the whole, so the same quads fit both.
  return std::make_unique<SdlTexture>(original, texture, m_renderer);
}

void SdlRenderer::begin() {
  m_place = placeIn(m_renderer.get());
  // drawQuads() leaves its last clip set, and it would otherwise last into this frame.
  SDL_RenderSetClipRect(m_renderer.get(), nullptr);
  SDL_SetRenderDrawColor(m_renderer.get(), 0, 0, 0, 255);
  SDL_RenderClear(m_renderer.get());
}

void SdlRenderer::drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                            const std::optional<Rect>& clip, Blend blend) {
  const PixelBox seen = m_place.pixelsOf(clip);
  const SDL_Rect area{seen.left, seen.top, seen.width(), seen.height()};
  // The code below takes the first vertex by reference, which an empty list does not have.
  if (seen.isEmpty() || vertices.empty()) return;
  SDL_RenderSetClipRect(m_renderer.get(), &area);

  const SDL_BlendMode mode = blend == Blend::Add ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
  // The cast is unchecked: a texture given here must come from upload() of this class.
  SDL_Texture* picture = texture ? static_cast<const SdlTexture*>(texture)->texture : nullptr;
  // SDL takes the blend mode from the texture where there is one, and from the renderer for plain
  // colour.
  if (picture) {
    SDL_SetTextureBlendMode(picture, mode);
  } else {
    SDL_SetRenderDrawBlendMode(m_renderer.get(), mode);
  }
  // Two triangles a quad, which meet from the upper left to the lower right: without a graphics
  // card SDL then sees a rectangle and is ten times as fast. The list only grows.
  for (int first = static_cast<int>(m_indices.size()) / 6 * 4;
       first < static_cast<int>(vertices.size()); first += 4) {
    // Six indices stand for four vertices: with 12 in the list, 8 vertices are covered, and the
    // next quad adds 11, 9, 8, 11, 9, 10.
    m_indices.insert(m_indices.end(),
                     {first + 3, first + 1, first, first + 3, first + 1, first + 2});
  }
  m_vertices.assign(vertices.begin(), vertices.end());
  for (Vertex& vertex : m_vertices) vertex.position = m_place.toSettledPixels(vertex.position);
  constexpr int kStride = sizeof(Vertex);
  const Vertex& first = m_vertices.front();
  const int count = static_cast<int>(m_vertices.size());
  // Position, colour and texture coordinates lie in the same array, so all three share the stride
  // of a Vertex. The number of indices comes from this call's vertices, 8 giving 12, because
  // m_indices may be longer from an earlier call.
  SDL_RenderGeometryRaw(m_renderer.get(), picture, &first.position.x, kStride,
                        reinterpret_cast<const SDL_Color*>(&first.color), kStride, &first.uv.x,
                        kStride, count, m_indices.data(), count / 4 * 6, sizeof(int));
}

void SdlRenderer::present() {
  if (m_demand) m_demand->ask();
  SDL_RenderPresent(m_renderer.get());
}

// Has to be called after drawing and before present(), since the back buffer cannot be relied on
// afterwards.
Bitmap SdlRenderer::screenshot() {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(m_renderer.get(), &width, &height);
  Bitmap bitmap(width, height);
  SDL_RenderReadPixels(m_renderer.get(), nullptr, SDL_PIXELFORMAT_RGBA32, bitmap.pixels.data(),
                       width * 4);
  return bitmap;
}

}  // namespace plorx
