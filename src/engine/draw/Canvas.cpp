/*
 * Collects the quads of the nodes into batches and hands each batch to the renderer in one call. A
 * node is announced with setItem(); the drawing methods then ask show() for the device's copy of a
 * texture, work out the box and its share of the texture, and end in addQuad(), which applies the
 * transform and the node's color. Texture, clip and blend belong to a whole batch, so flush() has
 * to run before one of them changes. The last batch stays in m_vertices until somebody calls
 * flush().
 */
#include "engine/draw/Canvas.h"

#include "engine/draw/Easel.h"

namespace plorx {

Canvas::Canvas(Renderer& renderer)
    : m_renderer(renderer), m_easel(std::make_unique<Easel>(renderer)) {}
Canvas::~Canvas() = default;

void Canvas::beginFrame() {
  m_veils = 0;
  m_easel->beginFrame();
}

void Canvas::setItem(const DrawItem& item) {
  setBlend(Blend::Normal);
  // The waiting quads were made under the old clip, and flush() reads m_clip, so they must go out
  // before it is replaced.
  if (item.clip != m_clip) flush();
  m_clip = item.clip;
  m_item = item;
  m_toWorld = item.toWorld;
}

const DeviceTexture* Canvas::show(const Texture& texture, const Rect& box) {
  // By its middle and its reach, which is cheaper than by its corners.
  const Transform& t = m_toWorld;
  const Vec2 middle = t.apply(box.center());
  // The absolute values give the upright box around a turned one: 10 by 4 after a quarter turn (a
  // = d = 0, b = 1, c = -1) reaches 4 across and 10 up.
  const float width = std::abs(t.a * box.width) + std::abs(t.c * box.height);
  const float height = std::abs(t.b * box.width) + std::abs(t.d * box.height);
  const Rect sight = m_clip.value_or(Rect{0, 0, kWorldSize.width, kWorldSize.height});
  if (!sight.intersectsRect({middle.x - width / 2, middle.y - height / 2, width, height}))
    return nullptr;
  return m_easel->show(texture, m_item.grey);
}

void Canvas::clipItem(const std::optional<Rect>& part) {
  flush();
  // Starts from the node's own clip each time, so a second call replaces the part set by the
  // first, and an empty one drops it.
  m_clip = m_item.clip;
  if (!part) return;
  const Rect box = m_toWorld.apply(*part);
  m_clip = m_clip ? m_clip->intersection(box) : box;
}

// Built on the node's transform and not on the current one, so moves do not add up.
void Canvas::moveItem(const Transform& place) { m_toWorld = m_item.toWorld * place; }

void Canvas::setBlend(Blend blend) {
  if (blend != m_blend) flush();
  m_blend = blend;
}

namespace {

Rect shareOf(const Texture& texture, const Rect& part) {
  const Size size = texture.size();
  return {part.x / size.width, part.y / size.height, part.width / size.width,
          part.height / size.height};
}

// Outlines of letters reach a little beyond the size of their picture.
Rect sharpBox(Vec2 upperLeft, Size size) {
  constexpr float kSpare = 16;
  return {upperLeft.x, upperLeft.y - size.height - kSpare, size.width + kSpare,
          size.height + kSpare};
}

}  // namespace

void Canvas::drawTexture(const Texture& texture, const Rect& dest, const Rect& source,
                         Color color) {
  if (texture.size().width <= 0 || texture.size().height <= 0) return;
  if (const DeviceTexture* device = show(texture, dest)) {
    add(device, snap(dest), shareOf(texture, source), color);
  }
}

void Canvas::drawTurned(const Texture& texture, const Rect& dest, const Rect& source, Color color) {
  const DeviceTexture* device = show(texture, dest);
  if (!device) return;
  const Rect uv = shareOf(texture, source);
  // The corners of the texture are handed over one step further round than in add(), which makes
  // the quarter turn; `dest` itself stays upright.
  addQuad(device, snap(dest),
          {Vec2{uv.x, uv.y}, {uv.x, uv.maxY()}, {uv.maxX(), uv.maxY()}, {uv.maxX(), uv.y}}, color);
}

Vec2 Canvas::snap(Vec2 point) const {
  const Transform& t = m_toWorld;
  if (t.a != 1 || t.b != 0 || t.c != 0 || t.d != 1) return point;
  const Vec2 shift{t.tx, t.ty};
  // The pixel grid belongs to the world, so the shift goes in before snapping and comes out again,
  // because addQuad() applies it once more.
  return m_renderer.snap(point + shift) - shift;
}

Rect Canvas::snap(const Rect& rect) const {
  const Vec2 low = snap(Vec2{rect.x, rect.y}), high = snap(Vec2{rect.maxX(), rect.maxY()});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Canvas::drawSharp(const Texture& texture, Vec2 upperLeft, Color color) {
  const DeviceTexture* device = show(texture, sharpBox(upperLeft, texture.size()));
  if (!device) return;
  const Vec2 corner = snap(upperLeft);
  const float scale = m_easel->scaleOf(texture, m_item.grey);
  // The size comes from the pixels of the copy at the scale it was painted at, which may differ
  // from the window's while a new copy is awaited.
  const float width = static_cast<float>(device->width) / scale;
  const float height = static_cast<float>(device->height) / scale;
  add(device, {corner.x, corner.y - height, width, height}, {0, 0, 1, 1}, color);
}

void Canvas::drawSharp(const Texture& texture, Vec2 upperLeft, float width, Color color) {
  const DeviceTexture* device = show(texture, sharpBox(upperLeft, {width, texture.size().height}));
  if (!device) return;
  const float scale = m_easel->scaleOf(texture, m_item.grey);
  const float pixels = static_cast<float>(device->width);
  const float height = static_cast<float>(device->height) / scale;
  const Vec2 left = snap(upperLeft), right = snap(upperLeft + Vec2{width, 0});
  // A copy 9 pixels wide at scale 2 has caps of 4 pixels, thus 2 points, each 4/9 of the texture;
  // the fifth pixel, whose middle is at 0.5, fills the rest.
  const float cap = std::floor(pixels / 2) / scale, share = std::floor(pixels / 2) / pixels;
  const float low = left.y - height;
  add(device, {left.x, low, cap, height}, {0, 0, share, 1}, color);
  // From the middle of a pixel to itself: no neighbour mixes in.
  add(device, {left.x + cap, low, right.x - left.x - 2 * cap, height}, {0.5f, 0, 0, 1}, color);
  add(device, {right.x - cap, low, cap, height}, {1 - share, 0, share, 1}, color);
}

void Canvas::fillRect(const Rect& dest, Color color) { add(nullptr, dest, {}, color); }

void Canvas::add(const DeviceTexture* texture, const Rect& dest, const Rect& uv, Color color) {
  addQuad(texture, dest,
          {Vec2{uv.x, uv.maxY()}, {uv.maxX(), uv.maxY()}, {uv.maxX(), uv.y}, {uv.x, uv.y}}, color);
}

void Canvas::drawVeil() {
  constexpr std::array<uint8_t, 3> kDarkness{150, 80, 40};
  m_toWorld = {};
  // The first veil has an alpha of 150, the second 80, and the third and all later ones 40.
  // beginFrame() starts the count again.
  const size_t depth = std::min<size_t>(static_cast<size_t>(m_veils++), kDarkness.size() - 1);
  fillRect({0, 0, kWorldSize.width, kWorldSize.height}, {0, 0, 0, kDarkness[depth]});
}

void Canvas::addQuad(const DeviceTexture* texture, const Rect& dest, const std::array<Vec2, 4>& uv,
                     Color color) {
  // Fills have no texture, so a fill between two quads of one texture splits their batch.
  if (texture != m_texture) flush();
  m_texture = texture;
  // Textures are already grey when they come from show(); the color has to follow, or a tint would
  // bring color back.
  const Color mixed = m_item.grey ? (color * m_item.color).grey() : color * m_item.color;
  const Transform& t = m_toWorld;
  const float right = dest.maxX(), top = dest.maxY();
  m_vertices.push_back({t.apply(Vec2{dest.x, dest.y}), mixed, uv[0]});
  m_vertices.push_back({t.apply(Vec2{right, dest.y}), mixed, uv[1]});
  m_vertices.push_back({t.apply(Vec2{right, top}), mixed, uv[2]});
  m_vertices.push_back({t.apply(Vec2{dest.x, top}), mixed, uv[3]});
}

void Canvas::flush() {
  if (m_vertices.empty()) return;
  m_renderer.drawQuads(m_texture, m_vertices, m_clip, m_blend);
  m_vertices.clear();
}

}  // namespace plorx
