#include "features/fight/hud/FloatingTexts.h"

#include "battle/scene/GameLayer.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "ui/Callback.h"
#include "ui/text/PiaoZiBMFont.h"
#include "ui/text/PiaoZiPool.h"

namespace plorx {
namespace {

// Above every fighter, whose depths reach 100.
constexpr int kNumberZ = 190, kCaptionZ = 200;
constexpr float kNumberScale = 1.2f;

}  // namespace

FloatingTexts::FloatingTexts(GameLayer& field) : m_field(field) {
  PiaoZiPool::getInstance().initPool();
}

FloatingTexts::~FloatingTexts() = default;

void FloatingTexts::place(PiaoZiBMFont& number, Vec2 start) {
  Label& label = number.getLable();
  label.setPosition(start);
  label.setScale(1);
  m_field.addChildonBackground(&label, kNumberZ);
}

void FloatingTexts::piaoZi(const std::string& text, std::string_view colour, Vec2 start, Vec2 end,
                           float scale) {
  const Ref<PiaoZiBMFont> number = PiaoZiBMFont::createAddWhite(colour, text);
  place(*number, start);
  number->show(kNumberScale * scale, end);
}

void FloatingTexts::lifeLimitPiaoZi(const std::string& text, std::string_view colour, Vec2 start,
                                    Vec2 end) {
  const Ref<PiaoZiBMFont> number = PiaoZiBMFont::create(colour, text);
  place(*number, start);
  number->showlifeLimitPiaoZi(end);
}

void FloatingTexts::showCaption(std::string_view picture, Vec2 start, float rise) {
  std::vector<Ref<Sprite>>& spare = m_spareCaptions[std::string(picture)];
  const Ref<Sprite> caption = spare.empty() ? Sprite::create(picture) : spare.back();
  if (!caption) return;
  if (!spare.empty()) spare.pop_back();
  caption->renew();
  caption->setColor({});
  caption->setPosition(start);
  m_field.addChildonBackground(caption, kCaptionZ);
  const Callback<> giveBack{this, [&spare, used = caption.get()] { spare.emplace_back(used); }};
  caption->runAction(action::sequence(
      {action::moveBy(1, {0, rise}), action::call(giveBack), action::removeSelf()}));
}

}  // namespace plorx
