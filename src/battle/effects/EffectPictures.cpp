/*
 * Turns picture names into sprites and frame series, with a change of hue. A missing single
 * picture is replaced by a failure picture or an empty sprite, while a series leaves the frame
 * out.
 */
#include "battle/effects/EffectPictures.h"

#include <fmt/core.h>

#include "engine/art/TextureCache.h"
#include "engine/base/Guard.h"
#include "engine/nodes/ShaderSprite.h"
#include "runtime/Bounded.h"

namespace plorx {
namespace {

Ref<Sprite> spriteOf(std::string_view picture, int hue) {
  return ShaderSprite::createShaderSpriteFromFrame(picture,
                                                   hue == -1 ? 0 : static_cast<float>(hue));
}

}  // namespace

Ref<Sprite> effectSprite(std::string_view picture, int hue) {
  if (picture == "ty_xingkonbeijing.png") {
    picture = "res/layout/originalRes/background/ty_xingkonbeijing.png";
  }
  Ref<Sprite> sprite = spriteOf(picture, hue);
  if (!sprite) sprite = Sprite::create("res/failedpng.png");
  return sprite ? sprite : make<Sprite>();
}

Ref<FrameSeries> effectFrames(std::string_view prefix, int count, double delay, int first,
                              int hue) {
  constexpr int kMost = 1000;
  if (count > kMost) throw ScriptError(fmt::format("{}: {} pictures in a series", prefix, count));
  Ref<FrameSeries> series = make<FrameSeries>();
  series->delay = delay;
  for (int i = 0; i < count; ++i) {
    // With a count of 4, a first of -1 gives 3, 2, 1, 0, and a first of 2 gives 2, 3, 4, 5.
    const int number = first < 0 ? count - 1 - i : boundedSum(first, i);
    // A series can thus be shorter than count, or even empty.
    if (const Ref<Sprite> sprite = spriteOf(fmt::format("{}{}.png", prefix, number), hue)) {
      paintAhead(*sprite->frame()->texture);  // its moment is too short to wait for it then
      series->frames.push_back(sprite->frame());
    }
  }
  return series;
}

}  // namespace plorx
