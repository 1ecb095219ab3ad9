/*
 * Casts a skill when an event in the fight calls for it, such as a wound, a dodge or a death. The
 * constructor subscribes the listeners that match the two trigger types in the skill's row; a
 * listener checks whom the event concerns before it casts. Repeats are held back by a flag on the
 * skill, by a lock while a cast is running, or by a count of steps, depending on the trigger. The
 * skill and the owner are held by reference and have to outlive this object.
 */
#include "battle/skills/TriggerSkillSystem.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/driver/TeamManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "battle/skills/SpecialSkills.h"
#include "battle/states/StateSystem.h"
#include "engine/base/Guard.h"
#include "engine/scene/Director.h"

namespace plorx {

TriggerSkillSystem::TriggerSkillSystem(Skill& skill, FightObject& owner)
    : m_skill(skill), m_owner(owner) {
  using namespace fighter_event;
  using Self = TriggerSkillSystem;
  // The other triggers need no event: the owner asks for them, or nothing releases them.
  static constexpr struct {
    int trigger;
    std::string_view event;
    void (Self::*listener)(const FighterEvent&);
  } kListeners[] = {
      {JNTT_ENEMYDIE, HeroDie, &Self::listenerHeroDie},
      {JNTT_ATTACK, BEGINPUGONG, &Self::listenerOwnAttack},
      {JNTT_DODGED, ATTACK_DODGED, &Self::listenerOwnAttack},
      {JNTT_FRIENDDIE, HeroDie, &Self::listenerHeroDie},
      {JNTT_FRIENDARRHPBELOW30PARTS, HeroHurtDamage, &Self::listenerFriendHPBelow30Part},
      {JNTT_SELFHPBELOW30PARTS, HeroHurtDamage, &Self::listenerSelfHPBelow30Part},
      {JNTT_FRIENDDIE_ONLY, HeroDie, &Self::listenerHeroDie},
      {JNTT_FANJI, FanJiTrigger, &Self::listenerFanJi},
      {JNTT_HPEACHDECREASE15PART, HeroHurtDamage, &Self::listenerHpEachDecrease15Part},
      {JNTT_CHONGSHENG, HeroHurtDamage, &Self::listenerChongSheng},
  };
  for (const int trigger : {skill.row->jiNengTriggerType_1, skill.row->jiNengTriggerType_2}) {
    for (const auto& entry : kListeners) {
      if (entry.trigger != trigger) continue;
      Director::get().events().listen(
          entry.event, *this,
          [this, listener = entry.listener](const std::any& data) {
            const Ref<Self> self(this);  // the cast may kill the owner
            (this->*listener)(std::any_cast<const FighterEvent&>(data));
          },
          1);
    }
  }
}

bool TriggerSkillSystem::has(int trigger) const {
  return m_skill.row->jiNengTriggerType_1 == trigger || m_skill.row->jiNengTriggerType_2 == trigger;
}

// Closed beforehand, for the cast itself may cost HP.
void TriggerSkillSystem::castOnceAWave() {
  if (!m_skill.getCanTriggerSkill()) return;
  m_skill.setCanTriggerSkill(false);
  // A failed cast gives the chance back. After a successful one the flag stays off until it is set
  // elsewhere, so further wounds below the limit cast nothing.
  if (!m_skill.shiFangJiNeng(&m_owner)) m_skill.setCanTriggerSkill(true);
}

// For triggers that stay open: a skill that is dodged, or reflected, must not answer itself.
void TriggerSkillSystem::castUnlessCasting() {
  if (std::exchange(m_casting, true)) return;
  // The reset has to follow the cast however it ends: with m_casting left set, this skill would
  // not answer such a trigger again.
  guarded([this] { m_skill.shiFangJiNeng(&m_owner); });
  m_casting = false;
}

void TriggerSkillSystem::listenerOwnAttack(const FighterEvent& event) {
  if (event.attacker == &m_owner) castUnlessCasting();
}

void TriggerSkillSystem::listenerFriendHPBelow30Part(const FighterEvent& event) {
  // The owner is of his own camp, so his wounds count too; exactly 30 is low enough.
  if (event.target->getObjectCamp() == m_owner.getObjectCamp() &&
      event.target->getHpPercentage() <= 30) {
    castOnceAWave();
  }
}

void TriggerSkillSystem::listenerSelfHPBelow30Part(const FighterEvent& event) {
  if (event.target == &m_owner && event.target->getHpPercentage() <= 30) castOnceAWave();
}

void TriggerSkillSystem::listenerHpEachDecrease15Part(const FighterEvent& event) {
  // At 84 % the first step is passed, at 70 % the second. A fall from 100 to 60 passes two but
  // casts once; the second cast waits for the owner's next wound. Healing does not take steps
  // back.
  if (event.target != &m_owner || (100 - event.target->getHpPercentage()) / 15 < m_nextStep) return;
  // Counted before the cast, so a wound that the cast itself causes is measured against the next
  // step.
  ++m_nextStep;
  m_skill.shiFangJiNeng(&m_owner);
}

void TriggerSkillSystem::listenerChongSheng(const FighterEvent& event) {
  // The hooks of SK_ChongSheng keep canUseChongSheng off while its state lasts, so wounds
  // meanwhile cast nothing.
  if (event.target == &m_owner && event.target->getHp() > 0 && m_skill.canUseChongSheng &&
      event.target->getHpPercentage() <= 35) {
    castUnlessCasting();
  }
}

// The skill goes to whoever was struck, be he its owner or not.
void TriggerSkillSystem::listenerFanJi(const FighterEvent& event) {
  // In this event attacker is the one struck, and target the one he answers. Without the state
  // SK_FuChou on him nothing happens.
  FightObject* struck = event.attacker;
  if (struck && event.target && struck->getStateSystem().getStateByStateId(SK_FuChou)) {
    struck->getSkillSystem().counter(m_skill, *event.target);
  }
}

void TriggerSkillSystem::listenerHeroDie(const FighterEvent& event) {
  FightLogicManager& battle = FightLogicManager::getInstance();
  const Camp camp = m_owner.getObjectCamp();
  const bool ours = event.dieHero->getObjectCamp() == camp;
  bool casts = false;
  if (has(JNTT_ENEMYDIE)) {
    // Without this hook any enemy's death casts; with it, the hook decides and may do work of its
    // own, such as noting a grave.
    const auto before = m_skill.special().atEnemyDeath;
    casts = !ours && (!before || before(m_skill, m_owner, *event.dieHero));
  } else if (has(JNTT_FRIENDDIE)) {
    TeamManager& teams = battle.getTeamManager();
    // The camp must be strictly outnumbered: 3 against 4 casts, 4 against 4 does not.
    casts = ours && !battle.isPVPFight() &&
            teams.getAliveKaPaiNumWithCamp(camp) < teams.getAliveKaPaiNumWithCamp(otherCamp(camp));
  }
  if (casts) m_skill.shiFangJiNeng(&m_owner);
}

}  // namespace plorx
