/*
 * Carries one state from its creation to its exit: finds its row, draws its kind, counts its clock
 * down and casts its parameters at the entry, at intervals or at the clock's end. Creation sets
 * the clock and the event listeners, so it must come before EnterStatus; ticks follow, and
 * ExitStatus comes last. Events can end the state early by writing ABNORMAL_ENF_TIME into the
 * clock, and the exit compares against that value to tell an early end from a clock that ran out.
 * What the entry's cast changed is kept in m_applied until the exit takes it back.
 */
#include "battle/states/FuJiaZhuangTai.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/driver/TeamManager.h"
#include "battle/effects/SkillAnimHelper.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SpecialSkills.h"
#include "battle/states/AbnormalStateEffects.h"
#include "battle/states/StateAttributeManager.h"
#include "battle/states/StateHaloEffectMgr.h"
#include "engine/scene/Director.h"

namespace plorx {
namespace {

// Looks through the skill's own states first and then through their direct children. The pointer
// leads into the skill's row, which is why the state keeps a Ref to the skill.
const FuJiaZhuangTaiData* findRow(const Skill& skill, int stateId) {
  for (const FuJiaZhuangTaiData& row : skill.row->m_stateDataTable) {
    if (row.m_id == stateId) return &row;
  }
  for (const FuJiaZhuangTaiData& parent : skill.row->m_stateDataTable) {
    for (const FuJiaZhuangTaiData& row : parent.m_child_stateTab) {
      if (row.m_id == stateId) return &row;
    }
  }
  return nullptr;
}

}  // namespace

Ref<FuJiaZhuangTai> FuJiaZhuangTai::createFuJiaZhuangTai(int stateId, FightObject* attacker,
                                                         Skill* skill, FightObject& target) {
  const FuJiaZhuangTaiData* row = skill ? findRow(*skill, stateId) : nullptr;
  if (!row) return nullptr;
  // The constructor draws the kind, so that draw comes before the choice of the child and before
  // the child's own draws.
  Ref<FuJiaZhuangTai> state = make<FuJiaZhuangTai>(*row, attacker, *skill, target);
  if (const int child = row->getChildStateId()) target.addState(child, attacker, *skill);
  // Only now: the child may have changed how long the skill's states last.
  state->m_statusTime = skill->stateTime(*row);
  // Comes after the clock is set, as an event may write ABNORMAL_ENF_TIME into it, and that must
  // not be overwritten.
  state->startListening();
  return state;
}

// m_kind refers into the row's list of kinds, so the kind is settled once for the state's whole
// life. m_toNextCast starts at a full interval, so the first tick does not cast by itself.
FuJiaZhuangTai::FuJiaZhuangTai(const FuJiaZhuangTaiData& row, FightObject* attacker, Skill& skill,
                               FightObject& target)
    : m_skill(&skill),
      m_row(row),
      m_kind(row.readSomeData()),
      m_special(specialSkill(row.m_id)),
      m_attacker(attacker),
      m_target(target),
      m_schedueDelay(row.m_schedueDelay_),
      m_toNextCast(row.num_intervals) {}

FuJiaZhuangTai::~FuJiaZhuangTai() = default;

FightHero* FuJiaZhuangTai::getAttackerCard() const {
  return m_attacker ? m_attacker->asHero() : nullptr;
}

void FuJiaZhuangTai::startListening() {
  const auto listen = [this](std::string_view event, CustomEvents::Call call) {
    // The owner is made with the first subscription, so a state that needs no event has none. The
    // callbacks hold a bare this and must not outlive the state.
    if (!m_listener) m_listener.emplace();
    Director::get().events().listen(event, *m_listener, std::move(call), 1);
  };
  // The condition is copied into the callback, because the callback runs long after this function
  // and its locals are gone.
  const auto endWhen = [&](std::string_view event, auto condition) {
    listen(event, [this, condition](const std::any& data) {
      if (condition(std::any_cast<const FighterEvent&>(data))) setStateOverdue();
    });
  };

  if (m_row.m_effect_trigger_type == BE_BLOCK) {
    listen(fighter_event::BE_BLOCK,
           [this](const std::any&) { playEffects(m_row.state_trigger_effect_id); });
  }
  switch (m_row.m_state_end_trigger_type) {
    case ATTACKER_DIE:
      for (const auto name : {fighter_event::HeroDie, fighter_event::SUMMON_REMOVE}) {
        endWhen(name, [this](const FighterEvent& event) {
          // Without the first test, an event that names no dieHero would match a state that has no
          // attacker.
          return m_attacker && event.dieHero == m_attacker;
        });
      }
      break;
    case ONLY_ME_LIVE:
      endWhen(fighter_event::HeroDie, [this](const FighterEvent&) {
        TeamManager& teams = FightLogicManager::getInstance().getTeamManager();
        // Counted anew at each death, whichever camp it was in; it is the bearer's camp that must
        // be down to one.
        return teams.getAliveKaPaiNumWithCamp(m_target.getObjectCamp()) == 1;
      });
      break;
    case AVATAR_ALL_DIE:
      endWhen(fighter_event::HeroDie,
              [this](const FighterEvent&) { return m_target.getAliveHuaShenHeroNum() <= 0; });
      break;
    case NECESSARILY_MIANYI_ATTACK:
      endWhen(fighter_event::NECESSARILY_MIANYI_ATTACK, [](const FighterEvent&) { return true; });
      break;
    default:
      break;
  }
}

// Casts at most once, since alterDateTimer casts only for kCastAtIntervals and the line before it
// only for kCastAtEntry. A treasure gets the effects and the cast, but no caption and no special
// step.
void FuJiaZhuangTai::EnterStatus() {
  showEntry();
  if (m_row.m_parameter_Trigger_Type == kCastAtEntry) promotedProperties();
  if (m_row.updateNow) alterDateTimer();
  FightHero* bearer = m_target.asHero();
  if (!bearer) return;
  if (!m_row.m_piaoZiStr.empty()) bearer->addStateName(m_row.m_piaoZiStr);
  if (m_special.enter) m_special.enter(*this, *bearer);
}

void FuJiaZhuangTai::ExecuteStatus(double seconds) {
  // A clock below zero is over: nothing more is counted or cast while the state waits to be
  // removed.
  if (m_statusTime < 0) return;
  m_statusTime -= seconds * 1000;
  if (m_row.num_intervals > 0) {
    m_toNextCast -= seconds * 1000;
    // The tick that uses up the clock still gets here, so 3000 ms with an interval of 1000 and
    // ticks of 500 casts three times. The overshoot is not carried over: with ticks of 300 the
    // casts come at 1200 and 2400. One tick gives one cast at most, however long it is.
    if (m_toNextCast <= 0) {
      m_toNextCast = m_row.num_intervals;
      alterDateTimer();
    }
  }
  if (m_special.tick && m_target.isHeroObject()) m_special.tick(*this, *m_target.asHero());
}

void FuJiaZhuangTai::ExitStatus() {
  // Done first, so that nothing set off by the exit itself can call back into this state.
  stopListening();
  FightHero* bearer = m_target.asHero();
  if (m_statusTime != ABNORMAL_ENF_TIME) {
    if (bearer && m_special.clockOver) m_special.clockOver(*this, *bearer);
    if (m_row.m_parameter_Trigger_Type == kCastAtClockEnd) promotedProperties();
  }
  showExit();
  if (m_row.m_parameter_Trigger_Type == kCastAtEntry) {
    // Only a cast at the entry is taken back; what interval casts and the cast at the clock's end
    // did stays. The exchange empties the list, so it cannot be reversed twice.
    StateAttributeManager::reverse(*this, std::exchange(m_applied, {}));
  }
  if (m_afterState) m_afterState();
  if (bearer && m_special.exit) m_special.exit(*this, *bearer);
}

void FuJiaZhuangTai::promotedProperties() {
  // Counted even when the limit then refuses the cast: with a limit of 3 the fourth call returns
  // without effect or change. A limit of 0 or less means none.
  ++m_casts;
  if (m_row.superposition_times_limit > 0 && m_casts > m_row.superposition_times_limit) return;
  playEffects(m_row.state_effect_id);
  std::vector<StateParameter> applied = StateAttributeManager::cast(*this);
  // Lists from later casts are dropped, since ExitStatus reverses only for kCastAtEntry.
  if (m_casts == 1) m_applied = std::move(applied);
}

void FuJiaZhuangTai::alterDateTimer() {
  if (m_row.m_parameter_Trigger_Type == kCastAtIntervals) promotedProperties();
}

void FuJiaZhuangTai::playEffects(int effectListId) {
  SkillAnimHelper::addSkillAnimWithEffectSeqId(effectListId, m_skill.get(), m_attacker, &m_target);
}

// Depends only on the row, the skill and the sort of target, so the entry and the exit get the
// same answer and each halo added is removed. The hero test also covers the unchecked asHero() in
// both callers.
bool FuJiaZhuangTai::showsHalo() const {
  return m_row.m_haloType != 0 && m_target.isHeroObject() &&
         m_skill->row->zhuBeiDongBiaoShi != kKindAura;
}

void FuJiaZhuangTai::showEntry() {
  if (showsHalo()) m_target.asHero()->halos().addAHalo(*this);
  if (m_row.useTyEffect != 0 && m_target.getTargetIsCanAttack()) {
    playEffects(m_kind.yczt_effect_id);
    addAbnormalStateEffect(*this);
  }
  SkillAnimHelper::addSkillAnimInHeroWithEffectSeqId(m_row.state_enter_effect_id, &m_target, false,
                                                     this);
}

// Does not ask whether the bearer can be attacked, as showEntry does: he may have died since, and
// the lasting effects must still go. The exit effect is played last, after the others are removed.
void FuJiaZhuangTai::showExit() {
  if (showsHalo()) m_target.asHero()->halos().removeAHalo(*this);
  SkillAnimHelper::delShouJiEffectBySeqId(m_row.state_effect_id, m_attacker, &m_target);
  if (m_row.useTyEffect != 0) {
    SkillAnimHelper::delShouJiEffectBySeqId(m_kind.yczt_effect_id, m_attacker, &m_target);
    delAbnormalStateEffect(*this);
  }
  SkillAnimHelper::delShouJiEffectBySeqId(m_row.state_enter_effect_id, &m_target);
  playEffects(m_row.state_exit_effect_id);
}

}  // namespace plorx
