/*
 * Gives a sprite a new frame around its texture in another hue; a missing picture or a hue of 0
 * leaves what Sprite::create returned as it is.
 */
#include "engine/nodes/ShaderSprite.h"

#include "engine/art/Art.h"
#include "engine/nodes/Sprite.h"

namespace plorx {

Ref<Sprite> ShaderSprite::createShaderSpriteFromFrame(std::string_view picture, float hue) {
  Ref<Sprite> sprite = Sprite::create(picture);
  if (!sprite || hue == 0) return sprite;
  const SpriteFrame& frame = *sprite->frame();
  sprite->setFrame(make<SpriteFrame>(frame.name, Art::get().textures().withHue(frame.texture, hue),
                                     frame.part, frame.offset, frame.size, frame.turned));
  return sprite;
}

}  // namespace plorx
