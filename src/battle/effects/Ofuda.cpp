/*
 * Plays the show of a rune and casts its skill in the middle of it. The constructor picks one of
 * three shows by the resource prefix; shiFangJiNengAnim stops the battle, puts up the rune and a
 * starry sky, and runs one action sequence that calls the other steps in turn. The pictures hang
 * on two nodes of the game layer, and removeOfuda clears both. Each show lets the battle go on
 * exactly once, which ends the stop made at the start.
 */
#include "battle/effects/Ofuda.h"

#include <fmt/core.h>

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/EffectPictures.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "runtime/QKAudioManager.h"
#include "tables/columns/Skills.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

constexpr double kArrivalSeconds = 0.3, kBurstDelay = 0.08;

FightLogicManager& battle() { return FightLogicManager::getInstance(); }
GameLayer& layer() { return battle().gameLayer(); }

// Levels 1 to 4 have names of their own; any other, such as 0 or 5, gives "shen".
std::string_view levelName(int level) {
  constexpr std::string_view kNames[] = {"xia", "zhong", "shang", "ji"};
  return level >= 1 && level <= std::ssize(kNames) ? kNames[level - 1] : "shen";
}

// Falls onto the window from a larger size.
ActionRef fallIn(Sprite& picture, float from, float to) {
  // Size and opacity are set at once, while the returned action still has to be run. The picture
  // therefore never shows at its full opacity before the fall.
  picture.setScale(from);
  picture.setOpacity(50);
  return action::together(
      {action::scaleTo(kArrivalSeconds, to), action::fadeTo(kArrivalSeconds, 255)});
}

}  // namespace

Ofuda::Ofuda(int itemId) {
  const Row row = GameData::getInstance().getOfudaSkillCSVFile().getRowDataByKey(itemId);
  // Leaves m_skill null, by which shiFangJiNengAnim knows that there is nothing to show.
  if (!SkillData::create(row.whole(OFUDA_SkillId), 1)->isOpen) return;
  m_skill = Skill::createSkill(row.whole(OFUDA_SkillId), 1);
  m_prefix = row.text(OFUDA_Resources);
  // Level 2 with the prefix "ofuda_cs_" gives "ofuda_cs_zhong.png".
  m_pictureName = fmt::format("{}{}.png", m_prefix, levelName(row.whole(OFUDA_Lv)));
  if (m_prefix == "ofuda_cs_") {
    m_show = Show::Shatter;
    m_hue = 85;
  } else if (m_prefix == "ofuda_dh_") {
    m_show = Show::Burst;
    m_hue = 180;
    m_position = {0.5f * kWorldSize.width, 0.57f * kWorldSize.height};
  } else if (m_prefix == "ofuda_tw_") {
    // Slows the 37 pictures of the glow from about 1.55 to 2.96 seconds, and with them the waits
    // that afterTheGlow counts in glow pictures.
    m_glowDelay = kBurstDelay;
  }
}

Ofuda::~Ofuda() = default;

void Ofuda::shiFangJiNengAnim() {
  if (!m_skill) return;
  LoadFightEffectResource(m_prefix + "frames_", 1);
  const std::string& sound = m_skill->getSkillData().m_shifang_music;
  if (!sound.empty()) QKAudioManager::sharedAudioManager().playeEffect(sound);
  battle().getTeamManager().ofudaFreeZhuDongJiBegin(&layer().fuLuSp());

  // Must be set before afterTheGlow is called below, since fadePicture copies this reference while
  // the sequence is being built.
  m_picture = effectSprite(m_pictureName);
  m_picture->setPosition(m_position);
  layer().addChildonFuLuSprite(m_picture, 50);
  m_picture->runAction(fallIn(*m_picture, 30, 1.2f));

  const Ref<Sprite> stars = effectSprite("ty_xingkonbeijing.png");
  // The night lies over the window, also when a close-up moves the map meanwhile.
  const auto fillWindow = [&field = layer(), sky = stars.get()](double = 0) {
    // The timer belongs to the sky itself, so a bare pointer to it is enough; a counted one would
    // make the sky keep itself alive.
    sky->setPosition(field.screenPoint(0.5f, kWorldSize.height / 2));
  };
  fillWindow();
  stars->schedule("fill", fillWindow);
  // removeOfuda finds the sky by this tag.
  stars->setTag(XINGKONGBEIJINGTAG);
  stars->setScale(2.04f);
  stars->setOpacity(0);
  layer().addChildonBackground(stars, 0);
  stars->runAction(action::fadeIn(0.8));

  battle().front().runAction(action::sequence(
      {action::delay(kArrivalSeconds), step(&Ofuda::animInGameLayerStep1), afterTheGlow()}));
}

// Builds what follows the start of the glow. Every branch needs goOn once, or the battle would
// stay stopped. A wait of 10 glow pictures is 0.42 seconds at the usual pace and 0.8 at the slow
// one.
ActionRef Ofuda::afterTheGlow() {
  using action::delay;
  const ActionRef release = step(&Ofuda::shiFangJiNeng);
  const ActionRef goOn = step(&Ofuda::endActiveSkillsPrelude);
  switch (m_show) {
    case Show::Burst:
      return action::sequence({delay(27 * m_glowDelay), step(&Ofuda::animInGameLayerStep2),
                               delay(8 * m_glowDelay), goOn, release, fadePicture(0.4, 0),
                               delay(1.4), step(&Ofuda::removeOfuda)});
    case Show::Shatter:
      return action::sequence(
          {delay(10 * m_glowDelay), goOn, release, delay(1.2), step(&Ofuda::removeOfudaAnim)});
    default:
      // Here the skill goes off while the battle is still stopped; it goes on 0.91 seconds later,
      // when the rune has faded to 125.
      return action::sequence({delay(10 * m_glowDelay), release, fadePicture(0.91, 125), goOn,
                               fadePicture(1, 255), step(&Ofuda::removeOfudaAnim)});
  }
}

// Each step holds a counted reference, so the rune lives until its sequence is done, even if its
// owner drops it.
ActionRef Ofuda::step(void (Ofuda::*operation)()) {
  return action::call([self = Ref(this), operation] { (*self.*operation)(); });
}

ActionRef Ofuda::fadePicture(double seconds, int opacity) {
  const auto begin = [seconds, opacity, picture = m_picture] {
    picture->runAction(action::fadeTo(seconds, opacity));
  };
  // The fade runs on the picture, not in this sequence, so the delay is what makes the next step
  // wait for it.
  return action::sequence({action::call(begin), action::delay(seconds)});
}

// Shows numbered pictures from 0 on, then removes the sprite. The result is meant for settings
// made right away, as the local reference is gone on return and the layer holds the sprite only
// until the series ends.
Sprite& Ofuda::playSeries(std::string_view prefix, int count, double delay, int z, int hue) {
  const Ref<Sprite> sprite = effectSprite(fmt::format("{}0.png", prefix), hue);
  sprite->setPosition(m_position);
  sprite->setScale(4);
  layer().addChildonFuLuSprite(sprite, z);
  sprite->runAction(action::sequence(
      {action::animate(*effectFrames(prefix, count, delay, 0, hue)), action::removeSelf()}));
  return *sprite;
}

void Ofuda::animInGameLayerStep1() {
  layer().runShakyGameLayer();
  playSeries("sf_", 37, m_glowDelay, 90, m_hue);
}

void Ofuda::animInGameLayerStep2() {
  layer().runShakyGameLayer();
  playSeries("ofuda_dh_dsf_g_", 6, kBurstDelay, 0).setScale(22.8f, 8);
  playSeries("dsf_b_", 17, kBurstDelay, 10);
  const Ref<Sprite> seal = effectSprite("ofuda_dh_ding.png");
  seal->setPosition(m_position);
  layer().addChildonFuLuSprite(seal, 100);
  // Lasts 0.3 + 0.66 + 0.4 = 1.36 seconds, as long as the 17 pictures above, and is over before
  // removeOfuda comes.
  seal->runAction(action::sequence(
      {fallIn(*seal, 4, 2), action::delay(0.66), action::fadeOut(0.4), action::removeSelf()}));
}

void Ofuda::shiFangJiNeng() {
  // The battle may have been decided during the show; then the skill is not cast.
  if (!battle().result) m_skill->shiFangJiNeng(nullptr);
}

void Ofuda::endActiveSkillsPrelude() {
  battle().getTeamManager().kaPaifreeZhuDongJiEnd(&layer().fuLuSp());
}

void Ofuda::removeOfuda() {
  layer().removeAllChildonFuLuSprite();
  if (Node* stars = layer().getChildInBackgroundByTag(XINGKONGBEIJINGTAG)) {
    stars->removeFromParent();
  }
}

void Ofuda::removeOfudaAnim() {
  constexpr Vec2 kAnchor{0.52f, 0.47f};
  // Has to come first: it empties the node to which the three series below are added, and would
  // take them away too.
  removeOfuda();
  playSeries("ofuda_sg_", 2, kBurstDelay, 60);
  // In milliseconds: 160, the length of the two pictures started above.
  layer().shakyGameLayer(2 * kBurstDelay * 1000, 250, QUAKE_UP_DOWN);
  playSeries("ofuda_bz_", 9, kBurstDelay, 70, m_hue).setAnchor(kAnchor);
  playSeries("ofuda_suilie_", 4, kBurstDelay, 80, m_hue).setAnchor(kAnchor);
}

}  // namespace plorx
