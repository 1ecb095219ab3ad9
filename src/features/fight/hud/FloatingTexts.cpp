#include "features/fight/hud/FloatingTexts.h"

#include <algorithm>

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
constexpr float kLeading = 8;  // what two lines may share without their letters touching
// The first of the freest is taken.
constexpr Vec2 kShifts[] = {{0, 0},    {0, -28},  {0, 28},  {-62, 0}, {62, 0}, {-62, -28},
                            {62, -28}, {-62, 28}, {62, 28}, {0, -56}, {0, 56}};

}  // namespace

FloatingTexts::FloatingTexts(GameLayer& field) : m_field(field) {
  PiaoZiPool::getInstance().initPool();
}

FloatingTexts::~FloatingTexts() = default;

Vec2 FloatingTexts::place(Node& text, Vec2 start, float scale, int z) {
  std::erase_if(m_shown, [](const Weak<Node>& other) { return !other || !other->parent(); });
  text.setScale(scale);
  text.setPosition(start);
  const Rect box = text.getBoundingBox();
  const auto covered = [&](Vec2 shift) {
    const Rect there{box.x + shift.x, box.y + shift.y, box.width, box.height};
    float area = 0;
    for (const Weak<Node>& other : m_shown) {
      const Rect shared = there.intersection(other->getBoundingBox());
      area += std::max(0.f, shared.width) * std::max(0.f, shared.height - kLeading);
    }
    return area;
  };
  const Vec2 shift = std::ranges::min(kShifts, {}, covered);
  text.setPosition(start + shift);
  m_field.addChildonBackground(&text, z);
  m_shown.emplace_back(&text);
  return shift;
}

void FloatingTexts::piaoZi(const std::string& text, std::string_view colour, Vec2 start, Vec2 end,
                           float scale) {
  const Ref<PiaoZiBMFont> number = PiaoZiBMFont::createAddWhite(colour, text);
  scale *= kNumberScale;
  number->show(scale, end + place(number->getLable(), start, scale, kNumberZ));
}

void FloatingTexts::lifeLimitPiaoZi(const std::string& text, std::string_view colour, Vec2 start,
                                    Vec2 end) {
  const Ref<PiaoZiBMFont> number = PiaoZiBMFont::create(colour, text);
  number->showlifeLimitPiaoZi(end + place(number->getLable(), start, 1, kNumberZ));
}

void FloatingTexts::showCaption(std::string_view picture, Vec2 start, float rise) {
  std::vector<Ref<Sprite>>& spare = m_spareCaptions[std::string(picture)];
  const Ref<Sprite> caption = spare.empty() ? Sprite::create(picture) : spare.back();
  if (!caption) return;
  if (!spare.empty()) spare.pop_back();
  caption->renew();
  caption->setColor({});
  place(*caption, start, 1, kCaptionZ);
  const Callback<> giveBack{this, [&spare, used = caption.get()] { spare.emplace_back(used); }};
  caption->runAction(action::sequence(
      {action::moveBy(1, {0, rise}), action::call(giveBack), action::removeSelf()}));
}

}  // namespace plorx
