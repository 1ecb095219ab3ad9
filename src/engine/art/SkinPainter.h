#pragma once

#include <map>
#include <string>
#include <tuple>

#include "engine/art/Skin.h"
#include "engine/base/Ref.h"
#include "engine/draw/Texture.h"

namespace plorx {

class Canvas;

// Draws skins at any size. What it has painted is kept and shared by all that look alike.
class SkinPainter {
 public:
  // Fills the rectangle from (0, 0) to `size` of the node that draws.
  void draw(Canvas& canvas, const Skin& skin, Size size, SkinState state = SkinState::Normal);
  void clear() { m_painted.clear(); }

 private:
  using Key = std::tuple<std::string, float, float, SkinState>;  // skin, width, height
  std::map<Key, Ref<Texture>> m_painted;
};

// Paints a skin over a bitmap, around the middle of which it stands.
void paintSkin(Bitmap& bitmap, const Skin& skin, Size size, SkinState state, float pixelsPerPoint);

}  // namespace plorx
