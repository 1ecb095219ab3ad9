#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/draw/Render.h"

namespace plorx {

struct Skin;

// A closed line, made of points from the upper left corner, y down.
class Outline {
 public:
  Outline& to(Vec2 point);
  // Bends towards a control point on its way.
  Outline& curve(Vec2 control, Vec2 end);
  static Outline ellipse(Vec2 middle, float radiusX, float radiusY);
  // Adds its mirror image about an upright line: for what is drawn as one half, from top to bottom.
  Outline& mirrored(float x);
  Outline moved(Vec2 offset, float scale) const;

  const std::vector<Vec2>& points() const { return m_points; }

 private:
  std::vector<Vec2> m_points;
};

// Paints soft shapes, in points from the upper left corner, at the scale of the window. Only
// letters are set at once: all else is noted, and left to a job that any thread can do.
class Painting {
 public:
  Painting(Size size, float pixelsPerPoint);

  Size size() const { return m_size; }
  Vec2 middle() const { return {m_size.width / 2, m_size.height / 2}; }

  // The whole picture, from its top to its bottom.
  void wash(Color top, Color bottom);
  // The colours run from the shape's top to its bottom.
  void fill(const Outline& outline, Color top, Color bottom);
  void fill(const Outline& outline, Color color) { fill(outline, color, color); }
  void line(const std::vector<Vec2>& points, float width, Color color);
  void ring(Vec2 middle, float radius, float width, Color color);
  // Light or mist that fades out towards its edge.
  void glow(Vec2 middle, float radiusX, float radiusY, Color color);
  void glow(Vec2 middle, float radius, Color color) { glow(middle, radius, radius, color); }
  // Around the given middle.
  void text(std::string_view text, const TextStyle& style, Vec2 middle);
  // Over the whole picture.
  void skin(const Skin& skin);
  // Clears what lies outside a rounded rectangle over the whole picture.
  void roundOff(float radius);
  // All that another of the same size has noted.
  void add(const Painting& above);

  std::function<Bitmap()> take();

 private:
  Size m_size;
  float m_scale;
  std::vector<std::function<void(Bitmap&)>> m_steps;
};

}  // namespace plorx
