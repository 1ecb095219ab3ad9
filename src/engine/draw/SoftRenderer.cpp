/*
 * Collects a frame's quads and paints them only when paint() or screenshot() asks. Both go through
 * paintChanges(), which compares the new list with the one the picture shows and repaints just the
 * boxes that differ. What was repainted is also noted in `m_unseen`, which only paint() takes, so
 * a screenshot in between hides no change from its caller.
 */
#include "engine/draw/SoftRenderer.h"

#include <algorithm>
#include <cmath>

namespace plorx {
namespace {

constexpr Color kBlack{0, 0, 0};

struct SoftTexture : DeviceTexture {
  explicit SoftTexture(const Bitmap& bitmap)
      : DeviceTexture(bitmap), pixels(std::make_shared<const Bitmap>(weighted(bitmap))) {}
  // Shared with the quads that show it: they can still be painted or compared after the texture is
  // gone, and no new picture can take its address meanwhile.
  const std::shared_ptr<const Bitmap> pixels;
};

// All that a parallelogram may touch.
PixelBox around(Vec2 corner, Vec2 right, Vec2 down) {
  // The 0 stands for the corner itself. Ways of 10 to the right and -3 down span -3 to 10.
  const auto [left, wide] = std::minmax({0.f, right.x, down.x, right.x + down.x});
  const auto [top, high] = std::minmax({0.f, right.y, down.y, right.y + down.y});
  // What lies farther outside of every window, or nowhere, is still a whole number.
  constexpr float kFar = 1e6f;
  // A NaN becomes kFar, as comparing with it is false; a cast of it to int would be undefined.
  const auto whole = [kFar](float pixel) {
    return static_cast<int>(std::max(-kFar, std::min(kFar, pixel)));
  };
  return {whole(std::floor(corner.x + left)), whole(std::floor(corner.y + top)),
          whole(std::ceil(corner.x + wide)), whole(std::ceil(corner.y + high))};
}

int sideOf(float points, float scale) { return static_cast<int>(std::lround(points * scale)); }

}  // namespace

SoftRenderer::SoftRenderer(float pixelsPerPoint)
    : SoftRenderer(sideOf(kWorldSize.width, pixelsPerPoint),
                   sideOf(kWorldSize.height, pixelsPerPoint)) {}

SoftRenderer::SoftRenderer(int width, int height)
    : m_place(width, height),
      m_picture(width, height, kBlack),
      m_changes(width, height),
      m_unseen(width, height) {
  // So the first paint() reports the whole window, even where it stays black.
  m_unseen.add({0, 0, width, height});
}

void SoftRenderer::resize(int width, int height) {
  if (width == m_picture.width && height == m_picture.height) return;
  m_place = {width, height};
  m_picture = {width, height, kBlack};
  // The new picture is black: quads still listed here would pass for painted and be left out.
  m_painted.clear();
  m_changes = m_unseen = {width, height};
  m_unseen.add({0, 0, width, height});
}

std::unique_ptr<DeviceTexture> SoftRenderer::upload(const Bitmap& bitmap) {
  return std::make_unique<SoftTexture>(bitmap);
}

void SoftRenderer::begin() { m_frame.clear(); }

void SoftRenderer::drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                             const std::optional<Rect>& clip, Blend blend) {
  // The cast holds only for textures that came from this class's upload().
  const auto picture = texture ? static_cast<const SoftTexture*>(texture)->pixels : nullptr;
  const Vec2 size =
      picture ? Vec2{static_cast<float>(picture->width), static_cast<float>(picture->height)}
              : Vec2{};
  const PixelBox shown = m_place.pixelsOf(clip);
  // Three corners settle a parallelogram, so the lower right one is not read, and the upper left
  // one's colour serves for the whole quad. Fewer than four vertices at the end are ignored.
  for (size_t i = 0; i + 3 < vertices.size(); i += 4) {
    const Vertex &lowerLeft = vertices[i], &upperRight = vertices[i + 2], &first = vertices[i + 3];
    const auto placed = [this](const Vertex& vertex) {
      return m_place.toSettledPixels(vertex.position);
    };
    const auto inPicture = [size](Vec2 uv) { return Vec2{uv.x * size.x, uv.y * size.y}; };
    const Vec2 corner = placed(first);
    PixelQuad quad{.picture = picture,
                   .color = weighted(first.color),
                   .blend = blend,
                   .corner = corner,
                   .right = placed(upperRight) - corner,
                   .down = placed(lowerLeft) - corner,
                   .source = inPicture(first.uv),
                   .sourceRight = inPicture(upperRight.uv - first.uv),
                   .sourceDown = inPicture(lowerLeft.uv - first.uv)};
    quad.box = around(quad.corner, quad.right, quad.down).intersection(shown);
    // With an alpha of 0 the weighted colour is all zero and alters nothing in either blend.
    if (!quad.box.isEmpty() && first.color.a > 0) m_frame.push_back(std::move(quad));
  }
}

void SoftRenderer::paintChanges() {
  m_changes.add(m_painted, m_frame);
  for (const PixelBox& box : m_changes.take()) {
    // Back to black first, or see-through quads would be laid over their own earlier traces.
    for (int row = box.top; row < box.bottom; ++row) {
      std::fill_n(&m_picture.at(box.left, row), box.width(), kBlack);
    }
    // All of them, in order: an unchanged quad may lie above or below the one that changed.
    for (const PixelQuad& quad : m_frame) quad.paint(m_picture, box);
    m_unseen.add(box);
  }
  // A copy, so that asking again without a new begin() compares equal lists.
  m_painted = m_frame;
}

const Bitmap& SoftRenderer::paint(std::vector<PixelBox>& changed) {
  paintChanges();
  // Includes what earlier screenshots have repainted since the last call.
  changed = m_unseen.take();
  return m_picture;
}

// Flattened, or a test build would copy pixel by pixel through functions without optimisation.
[[gnu::flatten]] Bitmap SoftRenderer::screenshot() {
  paintChanges();
  return m_picture;
}

}  // namespace plorx
