#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/draw/Render.h"

namespace plorx {

class Easel;
class Node;
class Texture;

// A node that is to be drawn, with what its ancestors make of it.
struct DrawItem {
  Node* node = nullptr;
  Transform toWorld;
  Color color;  // the opacity is its alpha
  std::optional<Rect> clip;
  int globalZ = 0;
  bool grey = false;
};

// What a node draws with: points of its own space, its lower left corner being (0, 0). Neighbouring
// quads of one texture reach the renderer in one piece; what is out of sight is not even painted.
class Canvas {
 public:
  explicit Canvas(Renderer& renderer);
  ~Canvas();

  Easel& easel() { return *m_easel; }
  void beginFrame();
  void setItem(const DrawItem& item);
  // Until the next node: draws only inside this part of the node; nothing lifts that again.
  void clipItem(const std::optional<Rect>& part);
  // Until the next move or node: `place` maps what is drawn into the node's space.
  void moveItem(const Transform& place);
  void setBlend(Blend blend);
  float pixelsPerPoint() const { return m_renderer.pixelsPerPoint(); }

  // `source` in points of the texture, y from its top; `color` is multiplied with the node's.
  void drawTexture(const Texture& texture, const Rect& dest, const Rect& source, Color color = {});
  // What lies clockwise in the texture stands upright again.
  void drawTurned(const Texture& texture, const Rect& dest, const Rect& source, Color color = {});
  // For what was painted at the window's scale: pixel by pixel, its upper left corner next to this
  // point. Turned or scaled nodes are drawn as they stand.
  void drawSharp(const Texture& texture, Vec2 upperLeft, Color color = {});
  // The same, stretched to a width: all but the column of pixels in the middle keeps its size.
  void drawSharp(const Texture& texture, Vec2 upperLeft, float width, Color color = {});
  void fillRect(const Rect& dest, Color color);
  // Darkens all that has been drawn so far in this frame. Further veils add less and less, so that
  // a pile of dialogs does not end in black.
  void drawVeil();
  void flush();

 private:
  // Null when nothing is to be drawn of it in that box.
  const DeviceTexture* show(const Texture& texture, const Rect& box);
  void add(const DeviceTexture* texture, const Rect& dest, const Rect& uv, Color color);
  // `uv`: lower left, lower right, upper right, upper left.
  void addQuad(const DeviceTexture* texture, const Rect& dest, const std::array<Vec2, 4>& uv,
               Color color);
  // The corner of a pixel next to a point, for nodes that are neither turned nor scaled.
  Vec2 snap(Vec2 point) const;
  Rect snap(const Rect& rect) const;

  Renderer& m_renderer;
  std::unique_ptr<Easel> m_easel;
  DrawItem m_item;
  Transform m_toWorld;
  Blend m_blend = Blend::Normal;
  int m_veils = 0;
  const DeviceTexture* m_texture = nullptr;
  std::optional<Rect> m_clip;
  std::vector<Vertex> m_vertices;
};

}  // namespace plorx
