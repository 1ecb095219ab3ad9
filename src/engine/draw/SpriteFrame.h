#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "engine/draw/Texture.h"

namespace plorx {

// A part of a texture that is shown as one picture: a sheet's frame, or a whole file.
class SpriteFrame : public Counted {
 public:
  explicit SpriteFrame(Ref<Texture> texture)
      : name(texture->name()),
        texture(texture),
        part{0, 0, texture->size().width, texture->size().height},
        size(texture->size()) {}
  SpriteFrame(std::string name, Ref<Texture> texture, Rect part, Vec2 offset, Size size,
              bool turned)
      : name(std::move(name)),
        texture(std::move(texture)),
        part(part),
        offset(offset),
        size(size),
        turned(turned) {}

  const std::string name;
  const Ref<Texture> texture;
  const Rect part;    // in points of the texture, y from its top; as it stands upright
  const Vec2 offset;  // of the part's middle from the picture's, y up
  const Size size;    // of the whole picture, with the clear edges that the sheet leaves out
  const bool turned = false;  // lies clockwise in the sheet
};

}  // namespace plorx
