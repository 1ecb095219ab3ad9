#include "features/forge/ForgeEffects.h"

#include "engine/nodes/Sprite.h"
#include "ui/ScreenTools.h"
#include "ui/View.h"

namespace plorx {
namespace {

constexpr int kAbove = 9999;

Sprite& playOver(const View& place, std::string_view picture, ActionRef motion, int z = kAbove) {
  const Ref<Sprite> sprite = make<Sprite>();
  sprite->showPicture(picture);
  const Size size = place->contentSize();
  sprite->setPosition(size.width / 2, size.height / 2);
  place->addChild(sprite, z);
  sprite->runAction(action::sequence({std::move(motion), action::removeSelf()}));
  return *sprite;
}

}  // namespace

void playSparkle(const View& place, double frameSeconds, std::function<void()> done) {
  playOver(place, "ty_sg_1.png", getAnimation("ty_sg_", 1, 17, std::move(done), frameSeconds));
}

void playRisingWord(const View& place, std::string_view picture, double seconds) {
  playOver(place, picture, action::moveBy(seconds, {0, 80}), kAbove + 1).setScale(0.7f);
}

void playFlash(const View& place, std::string_view picture) {
  playOver(place, picture, action::fadeOut(kFlashSeconds));
}

}  // namespace plorx
