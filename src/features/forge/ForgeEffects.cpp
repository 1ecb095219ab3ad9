/*
 * Plays short effects over a place, all through playPicture(), which starts a motion on a sprite
 * and then gives it its picture.
 */
#include "features/forge/ForgeEffects.h"

#include "engine/nodes/Sprite.h"
#include "ui/ScreenTools.h"
#include "ui/View.h"

namespace plorx {
namespace {

constexpr int kAbove = 9999;

Sprite& playPicture(const View& place, std::string_view picture, ActionRef motion, int z = kAbove) {
  Sprite& sprite = playOver(place, std::move(motion), z);
  sprite.showPicture(picture);
  return sprite;
}

}  // namespace

void playSparkle(const View& place, double frameSeconds, std::function<void()> done) {
  // At the default 0.083 seconds a frame, 17 frames last about 1.4 seconds.
  playPicture(place, "ty_sg_1.png", getAnimation("ty_sg_", 1, 17, std::move(done), frameSeconds));
}

void playRisingWord(const View& place, std::string_view picture, double seconds) {
  // One layer higher, so the word stays above a sparkle or flash at the same place.
  playPicture(place, picture, action::moveBy(seconds, {0, 80}), kAbove + 1).setScale(0.7f);
}

void playFlash(const View& place, std::string_view picture) {
  playPicture(place, picture, action::fadeOut(kFlashSeconds));
}

}  // namespace plorx
