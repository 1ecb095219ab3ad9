#pragma once

#include <string_view>

#include "engine/base/Ref.h"

namespace plorx {

class Sprite;

class ShaderSprite {
 public:
  // With its colours turned by `hue` degrees, so that one set of pictures serves in several
  // colours. Null when there is no such picture.
  static Ref<Sprite> createShaderSpriteFromFrame(std::string_view picture, float hue);
};

}  // namespace plorx
