/*
 * Shows numbers and captions over fighters without letting them pile up. The three public methods
 * pack their text into a Word with a function that draws it, and say either merges it into an
 * earlier word of that fighter or queues it. showNext, called from say and from a timer, draws the
 * first two words of a queue once the ones before have gone. The drawing functions ask place for a
 * free spot, and the weak handle they return tells when the word has vanished.
 */
#include "features/fight/hud/FloatingTexts.h"

#include <fmt/core.h>

#include <algorithm>

#include "battle/fighters/FightObject.h"
#include "battle/scene/GameLayer.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "ui/Callback.h"
#include "ui/text/PiaoZiBMFont.h"
#include "ui/text/PiaoZiPool.h"

namespace plorx {
namespace {

// Above every fighter, whose depths reach 100.
constexpr int kNumberZ = 190, kCaptionZ = 200;
constexpr float kNumberScale = 1.2f;
constexpr size_t kAtOnce = 2;
constexpr double kOneSkill = 0.4;  // for so long equal numbers are blows of one skill
constexpr float kLeading = 8;      // what two lines may share without their letters touching
// The first of the freest is taken. Below lie the fighter's bar and face.
constexpr Vec2 kShifts[] = {{0, 0},  {0, 28},  {-62, 0},   {62, 0},   {-62, 28}, {62, 28},
                            {0, 56}, {0, -28}, {-62, -28}, {62, -28}, {0, -56}};

// Of two texts like "-12".
std::string sumOf(const std::string& one, const std::string& other) {
  // "-12" and "-30" give "-42": the sign comes from the first text, and the second is cut at the
  // same place. Both need signs of equal length and at least one digit, or the parsing throws.
  const size_t sign = one.find_first_of("0123456789");
  return fmt::format("{}{}", one.substr(0, sign),
                     std::stoll(one.substr(sign)) + std::stoll(other.substr(sign)));
}

}  // namespace

FloatingTexts::FloatingTexts(GameLayer& field) : m_field(field) {
  PiaoZiPool::getInstance().initPool();
  m_next = Timer(0, [this](double) { std::ranges::for_each(m_speakers, showNext); });
}

FloatingTexts::~FloatingTexts() = default;

// --- one after the other ---

void FloatingTexts::say(const FightObject& over, Word word) {
  auto speaker = std::ranges::find(m_speakers, &over, &Speaker::over);
  if (speaker == m_speakers.end()) speaker = m_speakers.insert(speaker, {&over, {}});
  // text is what gets drawn and may grow; said stays as it came, so that equal blows can still be
  // recognised.
  word.text = word.said;
  word.when = Director::get().time();
  word.where = over.position();
  const auto joined = [&](Word& earlier) { return joins(earlier, word); };
  // joins changes the word it accepts. any_of stops at the first success, so a number is added
  // just once.
  if (std::ranges::any_of(speaker->words, joined)) return;
  speaker->words.push_back(std::move(word));
  showNext(*speaker);
}

bool FloatingTexts::joins(Word& earlier, const Word& word) {
  const bool same = earlier.said == word.said, waits = earlier.show != nullptr;
  if (earlier.colour != word.colour) return false;
  // Words without a colour are not added up: an equal one is dropped, whether the earlier is
  // waiting or seen.
  if (word.colour.empty()) return same;
  // A waiting number takes any other of its colour. One already seen takes only an equal blow,
  // timed from its first: "-12" with another 0.3 seconds later becomes "-24", but a third at 0.5
  // seconds is a word of its own.
  if (!waits && !(same && word.when - earlier.when < kOneSkill)) return false;
  earlier.text = sumOf(earlier.text, word.said);
  earlier.scale = std::max(earlier.scale, word.scale);
  // Set only while the number is seen; a waiting one is drawn later with the sum.
  if (earlier.number) earlier.number->setText(earlier.text);
  return true;
}

void FloatingTexts::showNext(Speaker& speaker) {
  auto& [over, words] = speaker;
  // A word that has been drawn and whose handle is dead is over. Clearing these first makes room
  // for the waiting ones.
  std::erase_if(words, [](const Word& word) { return !word.show && !word.seen; });
  for (size_t i = 0; i < std::min(words.size(), kAtOnce); ++i) {
    Word& word = words[i];
    // Emptying show marks the word as no longer waiting and keeps it from being drawn twice.
    const auto show = std::exchange(word.show, {});
    if (!show) continue;
    // The fighter may have moved while the word waited. Said at x 100 and drawn with him at x 130,
    // with no draw offset, it has start and end moved by 30.
    const Vec2 moved = over->position() + over->drawOffset() - word.where;
    word.start += moved;
    word.end += moved;
    word.seen = show(word);
  }
}

Vec2 FloatingTexts::place(Node& text, const Word& word, float scale, int z) {
  // Texts that have left the map must not take up room any more.
  std::erase_if(m_shown, [](const Shown& other) { return !other.text || !other.text->parent(); });
  text.setScale(scale);
  text.setPosition(word.start);
  // Measured after scale and position are set, since the trials below only shift this box.
  const Rect box = text.getBoundingBox();
  const float rise = word.end.y - word.start.y;
  // Now, and when the one has risen past the other.
  const auto covered = [&](Vec2 shift) {
    float area = 0;
    for (const Shown& other : m_shown) {
      for (const float share : {0.f, 0.3f, 0.6f}) {
        // Texts that rise by different amounts drift apart or together, so three moments are
        // compared: a rise of 100 against 40 gives leads of 0, 18 and 36. With equal rises the
        // later moments would repeat the first.
        const float ahead = (rise - other.rise) * share;
        if (share > 0 && ahead == 0) break;
        const Rect there{box.x + shift.x, box.y + shift.y + ahead, box.width, box.height};
        const Rect shared = there.intersection(other.text->getBoundingBox());
        // Lines may overlap by kLeading in height at no cost: a shared patch 30 wide and 10 high
        // counts as 60, not 300.
        area += std::max(0.f, shared.width) * std::max(0.f, shared.height - kLeading);
      }
    }
    return area;
  };
  // Among equal areas min returns the first, so the unshifted place wins whenever it is free.
  const Vec2 shift = std::ranges::min(kShifts, {}, covered);
  text.setPosition(word.start + shift);
  m_field.addChildonBackground(&text, z);
  m_shown.push_back({&text, rise});
  // The end is shifted like the start, so the path keeps its direction and length.
  return word.end + shift;
}

// --- words ---

void FloatingTexts::piaoZi(const FightObject& over, const std::string& text,
                           std::string_view colour, Vec2 start, Vec2 end, float scale) {
  if (text == "+0") return;  // a cure for one who is well
  const auto show = [this](Word& word) {
    // Text and scale are read from the word at this moment, because both may have grown while it
    // waited.
    const Ref<PiaoZiBMFont> number = PiaoZiBMFont::createAddWhite(word.colour, word.text);
    const float size = word.scale * kNumberScale;
    number->show(size, place(number->getLable(), word, size, kNumberZ));
    word.number = number.get();
    return Weak<Counted>(number.get());
  };
  say(over, {text, {}, std::string(colour), start, end, scale, show});
}

void FloatingTexts::lifeLimitPiaoZi(const FightObject& over, const std::string& text,
                                    std::string_view colour, Vec2 start, Vec2 end) {
  // The colour travels in the function and the word's own stays empty, so joins drops equal limits
  // instead of adding them up.
  const auto show = [this, colour = std::string(colour)](Word& word) {
    const Ref<PiaoZiBMFont> limit = PiaoZiBMFont::create(colour, word.text);
    limit->showlifeLimitPiaoZi(place(limit->getLable(), word, word.scale, kNumberZ));
    return Weak<Counted>(limit.get());
  };
  say(over, {text, {}, {}, start, end, 1, show});
}

void FloatingTexts::showCaption(const FightObject& over, std::string_view picture, Vec2 start,
                                float rise) {
  const auto show = [this](Word& word) {
    // The reference stays valid for the closure below, as a map does not move its entries when it
    // grows.
    std::vector<Ref<Sprite>>& spare = m_spareCaptions[word.text];
    const Ref<Sprite> caption = spare.empty() ? Sprite::create(word.text) : spare.back();
    // Without a picture the handle is empty, and the next showNext removes the word.
    if (!caption) return Weak<Counted>();
    if (!spare.empty()) spare.pop_back();
    caption->renew();
    caption->setColor({});
    const Vec2 end = place(*caption, word, word.scale, kCaptionZ);
    // The sprite outlives its caption among the spares, so it cannot tell when the caption is
    // over. This object is held by the action's callback and goes with it.
    const Ref<Counted> seen = make<Counted>();
    const Callback<> giveBack{this,
                              [&spare, used = caption.get(), seen] { spare.emplace_back(used); }};
    // The sprite is given back before it is removed: the callback has a bare pointer, and the new
    // Ref keeps the sprite alive through the removal.
    caption->runAction(
        action::sequence({action::moveTo(1, end), action::call(giveBack), action::removeSelf()}));
    return Weak<Counted>(seen.get());
  };
  say(over, {std::string(picture), {}, {}, start, start + Vec2{0, rise}, 1, show});
}

}  // namespace plorx
