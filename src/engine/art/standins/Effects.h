#pragma once

#include <optional>
#include <string_view>

#include "engine/art/standins/Painting.h"

namespace plorx {

// One frame of a battle's effect. The theme says draw="FAMILY SHAPE FRAMES", as in "spark rays 6":
// a missile flies to the right, a spark plays once, an aura and a sign go round.
class EffectShape {
 public:
  // Nothing when `draw` names no such shape.
  static std::optional<EffectShape> named(std::string_view draw);

  int frames() const { return m_frames; }
  // The last number in the picture's name, from 0, is the frame.
  void paint(Painting& painting, std::string_view picture, Color tone) const;

  struct Brush;

 private:
  EffectShape(void (*paint)(Brush&), int frames) : m_paint(paint), m_frames(frames) {}

  void (*m_paint)(Brush&);
  int m_frames;
};

}  // namespace plorx
