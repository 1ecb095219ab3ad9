#pragma once

#include <memory>

#include "engine/draw/PixelBox.h"
#include "engine/draw/Render.h"

namespace plorx {

// A part of a picture, or a plain colour, on a parallelogram of a window's pixels.
struct PixelQuad {
  std::shared_ptr<const Bitmap> picture;  // weighted(); null for a plain colour
  Color color;                            // weighted, too; the picture is multiplied by it
  Blend blend = Blend::Normal;
  Vec2 corner, right, down;              // the upper left corner, and the ways to its neighbours
  Vec2 source, sourceRight, sourceDown;  // the same in the picture
  PixelBox box;                          // what can be seen of it
  friend bool operator==(const PixelQuad&, const PixelQuad&) = default;

  // Paints what lies within a box, over what is there. How a pixel comes out never depends on the
  // box: a picture may be painted piece by piece.
  void paint(Bitmap& onto, const PixelBox& within) const;
};

// Each part times the alpha: clear pixels then lend no colour to their neighbours.
Color weighted(Color color);
Bitmap weighted(const Bitmap& bitmap);

}  // namespace plorx
