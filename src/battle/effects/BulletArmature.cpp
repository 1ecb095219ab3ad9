/*
 * Runs an animated figure in a straight line to its target and then plays its attack, whose frame
 * events drive the skill. The base class places it and calls bulletAttack, which turns the figure,
 * works out the end point and queues the run and the attack. At attack_end the skill says whether
 * the figure may stay; if not, it goes back to the manager.
 */
#include "battle/effects/BulletArmature.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/EffectRows.h"
#include "battle/fighters/FightObject.h"
#include "battle/fighters/QKArmature.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SpecialSkills.h"
#include "engine/base/Guard.h"
#include "runtime/Texts.h"

namespace plorx {
namespace {

// The hound starts on the ground before its master.
constexpr int kHoundBullet = 11090032;

double longestRun(const Skill& skill) {
  return skill.row->getCommSkillId() == SK_XiaoTianQuan ? 0.5 : 0.26;
}

}  // namespace

BulletArmature::BulletArmature(const jiNengBulletInfo& row)
    : BulletBase(row), m_armature(make<QKArmature>(row.resourceName, Vec2{}, row.anchorPoint)) {
  m_armature->setScale(m_steps.initScaleX(), m_steps.initScaleY());
  m_armature->setOpacity(m_steps.initFade());
  m_armature->setSpeedScale(m_armature->speedScale() / INIT_TIMESACLE);
  addChild(m_armature);
}

BulletArmature::~BulletArmature() = default;

void BulletArmature::bulletAttack() {
  // The distance is divided by the speed below.
  if (m_row.speed == 0) throw ScriptError(txt("txt_bullet_speed_not_0"));
  const bool turned = m_shot.attacker && m_shot.attacker->armatureIsFlip();
  // getEndPosition reads this rotation, so it is set before the end point is worked out.
  m_armature->setRotation(0, turned ? 180 : 0);
  // The hound's own start has to be in place before its distance is measured.
  if (m_row.id == kHoundBullet) setPosition(m_shot.start + Vec2{turned ? -100.f : 100.f, -80});
  m_armature->stop();
  play(m_row.armature_move_animName);

  const Vec2 end = getEndPosition();
  // At speed 1000, a distance of 600 would take 0.6 seconds and is cut to 0.26, or to 0.5 for
  // SK_XiaoTianQuan.
  const double seconds =
      std::min(longestRun(*m_shot.skill), position().distance(end) / m_row.speed);
  runAction(action::sequence({action::moveTo(seconds, end),
                              action::call([this] { play(m_row.armature_attack_animName); })}));
}

Vec2 BulletArmature::getEndPosition() const {
  Vec2 end = m_row.offsetPoint +
             FightLogicManager::getInstance().getSkillAnimTargetPosition(
                 m_row.target, m_row.parts, m_shot.target, m_shot.attacker, m_shot.skill.get());
  if (m_row.id == kHoundBullet && m_armature->rotationY() != 0) {
    end.x += 0.8f * m_armature->contentSize().width;
  }
  return end;
}

void BulletArmature::play(const std::string& movement) {
  using Loop = Armature::Loop;
  const Loop loop = m_row.repeat_ < 0 ? Loop::Own : m_row.repeat_ == 0 ? Loop::Once : Loop::Forever;
  m_armature->setAnimation(
      movement, loop,
      [this](const std::string&, const std::string& event, int, int) { onFrameEvent(event); });
}

void BulletArmature::bulletChase(Skill& skill) {
  m_shot.skill = &skill;
  play(m_row.armature_attack_animName);
}

void BulletArmature::onFrameEvent(const std::string& event) {
  // Held by a reference of its own, because m_shot.skill can be replaced, as bulletChase does,
  // while this skill is still in use below.
  const Ref<Skill> skill = m_shot.skill;
  if (event == "attack_end") {
    const bool goesOn = skill->bulletTouchTargetCallBack(m_shot.attacker, m_shot.target, this);
    if (!goesOn || !skill->special().bulletStays) removeBulletFromMgr();
  } else if (!m_shot.attacker) {
    // Comes after attack_end, so a bullet without an attacker hits nobody here but still ends.
    return;
  } else if (event == "attack_target" || event == "attack_target_ad") {
    skill->txArmatureAttackTarget(m_shot.attacker, 0, {}, true, kHitHurt);
  } else if (event == "attack_target_sa") {
    playEffects(m_row.attack_effect_id);
  }
}

}  // namespace plorx
