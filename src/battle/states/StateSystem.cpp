/*
 * Keeps two lists of states for one fighter: those waiting out a delay and those in force. An
 * offered state must pass the immunities and find room, then waits in the first list until
 * `comingToCard` moves it to the second. Each tick runs the states in force and sweeps out those
 * whose time is up. Whenever the states in force change, their effects are merged anew and the
 * owner is told. Hooks of a state may change the lists, so the walks that call them use copies.
 */
#include "battle/states/StateSystem.h"

#include <algorithm>

#include "battle/fighters/FightObject.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "tables/Random.h"
#include "tables/SkillIds.h"

namespace plorx {
namespace {

using States = StateSystem::States;

// Entering, ticking and leaving can all change a list, so what is walked is a copy.
States newestFirst(const States& states) { return {states.rbegin(), states.rend()}; }

bool holds(const States& states, const Ref<FuJiaZhuangTai>& state) {
  return std::find(states.begin(), states.end(), state) != states.end();
}

template <class Test>
FuJiaZhuangTai* oldest(const States& states, Test test) {
  for (const Ref<FuJiaZhuangTai>& state : states) {
    if (test(*state)) return state.get();
  }
  return nullptr;
}

template <class Test>
void endEarly(const States& states, Test test) {
  for (const Ref<FuJiaZhuangTai>& state : states) {
    if (test(*state)) state->setStateOverdue();
  }
}

// Of these a fighter has one at a time.
bool replacesItsKind(int id) {
  constexpr AbnormalKind kKinds[] = {State_YunXuan,  State_DingShen, State_JingGu,
                                     State_BingDong, State_ChaoFeng, State_Shield};
  return std::ranges::count(kKinds, id, abnormalId) > 0;
}

}  // namespace

StateSystem::StateSystem(FightObject& owner) : m_owner(owner) {}

StateSystem::~StateSystem() {
  dropPending();
  // Only cuts the states' listening; `ExitStatus` would reach into the owner.
  for (const Ref<FuJiaZhuangTai>& state : m_active) state->stopListening();
}

void StateSystem::addState(int stateId, FightObject* attacker, Skill* skill,
                           std::function<void()> afterState) {
  const Ref<FuJiaZhuangTai> state =
      FuJiaZhuangTai::createFuJiaZhuangTai(stateId, attacker, skill, m_owner);
  if (!state) return;
  // Resistance comes first, so a resisted state ends nothing that it would have replaced.
  if (resists(state->getAbnormalStateId()) || !makeRoomFor(*state)) {
    state->stopListening();
    return;
  }
  // Given only to a state that is taken: a refused one leaves without running `afterState`.
  state->setAfterStateCallFunc(std::move(afterState));
  m_pending.push_back(state);
  // With no time passing, a state without a delay enters at once and the others go on waiting.
  comingToCard(0);
}

bool StateSystem::resists(int id) const {
  if (id <= 0 || id > abnormalId(State_Count)) return false;
  // Below 0 stands for no immunity to this kind. Immunities of 0.3 and 0.5 give one roll at 0.5,
  // not two rolls; from 1 on there is no roll at all.
  double chance = -1;
  for (const AbnormalStateImmuneInfo& immunity : m_immunities) {
    if (immunity.abnormalStateId == id) chance = std::max({chance, immunity.immune_prob, 0.0});
  }
  return chance >= 1 || (chance >= 0 && probility(chance));
}

bool StateSystem::makeRoomFor(const FuJiaZhuangTai& state) {
  const FuJiaZhuangTaiData& row = state.row();
  if (replacesItsKind(row.abnormalStateId)) {
    // By kind, whatever the id: a new stun ends a stun that came from another state.
    if (FuJiaZhuangTai* old = getStateByAbnormalId(row.abnormalStateId)) removeRepeatState(*old);
  }

  FuJiaZhuangTai* newest = nullptr;
  int count = 0;
  // Counted after the replacement above, which may have taken states out of the list.
  for (const Ref<FuJiaZhuangTai>& other : m_active) {
    if (other->getStateId() != row.m_id) continue;
    newest = other.get();
    ++count;
  }
  if (!newest) return true;
  if (!row.m_isCanSuperposition) {
    removeRepeatState(*newest);
    return true;
  }
  // A limit of 0 or less means none. With a limit of 3, a third is taken (2 < 3) and a fourth
  // refused (3 < 3 fails).
  return row.superposition_times_limit <= 0 || count < row.superposition_times_limit;
}

void StateSystem::removeRepeatState(FuJiaZhuangTai& state) {
  state.setStateOverdue();
  // Swept now, not at the next tick, so that the old state has run its exit before the new one
  // enters.
  clearOverdueState();
}

void StateSystem::comingToCard(double seconds) {
  bool entered = false;
  for (const Ref<FuJiaZhuangTai>& state : newestFirst(m_pending)) {
    if (state->getSchedueDelay() > 0) {
      // A delay that runs out here lets the state enter at the next call, not in this one.
      state->schedueDelayCountdown(seconds);
    } else if (std::erase(m_pending, state)) {
      // Listed before it enters, so that its own entry already finds it among the states in force.
      m_active.push_back(state);
      state->EnterStatus();
      entered = true;
    }
  }
  if (entered) updateCardState();
}

void StateSystem::stateTimeCountdown(double seconds) {
  // First, so that a state entering now also gets this tick.
  comingToCard(seconds);
  for (const Ref<FuJiaZhuangTai>& state : newestFirst(m_active)) {
    // An earlier state's tick may have removed this one.
    if (holds(m_active, state)) state->ExecuteStatus(seconds);
  }
  clearOverdueState();
}

// Runs the exit of each match and tells whether there was one; merging anew is left to the caller.
template <class Match>
bool StateSystem::removeActive(Match match) {
  if (!oldest(m_active, match)) return false;
  for (const Ref<FuJiaZhuangTai>& state : newestFirst(m_active)) {
    // Out of the list before its exit runs, so a sweep started by that exit can't end it a second
    // time.
    if (match(*state) && std::erase(m_active, state)) state->ExitStatus();
  }
  return true;
}

void StateSystem::clearOverdueState() {
  if (removeActive([](const FuJiaZhuangTai& state) { return state.getStatusTime() <= 0; })) {
    updateCardState();
  }
}

void StateSystem::dropPending() {
  // The member is emptied first, so the walk is over a list that nothing else can change.
  for (const Ref<FuJiaZhuangTai>& state : std::exchange(m_pending, {})) state->stopListening();
}

void StateSystem::kaPaiDieRemoveAllStatus() {
  // A set `die_disappear` keeps the state; the others are marked.
  endEarly(m_active, [](const FuJiaZhuangTai& state) { return !state.row().die_disappear; });
  dropPending();
}

void StateSystem::objectGuoChangRemoveAllStatus() {
  // As at a death, a set flag means that the state stays.
  endEarly(m_active, [](const FuJiaZhuangTai& state) { return !state.row().guochang_disappear; });
  dropPending();
  clearOverdueState();
}

void StateSystem::kaPaiForceRemoveExceptNiXiMingGeStatus() {
  endEarly(m_active,
           [](const FuJiaZhuangTai& state) { return state.getStateId() != SK_NiXiMingGe; });
  dropPending();
}

void StateSystem::kaPaiRemoveAllNegativeState() {
  endEarly(m_active, [](const FuJiaZhuangTai& state) { return state.row().isDebuff(); });
}

void StateSystem::kaPaiForceRemoveAllStatus() {
  const bool removed = removeActive([](const FuJiaZhuangTai&) { return true; });
  dropPending();
  if (removed) updateCardState();
}

void StateSystem::removeAllEndingWithWave() {
  const bool removed = removeActive([](const FuJiaZhuangTai& state) {
    // A debuff goes even with the flag set; a buff stays only with it.
    return state.row().isDebuff() || !state.row().guochang_disappear;
  });
  dropPending();
  if (removed) updateCardState();
}

void StateSystem::removeAllStateArray() {
  dropPending();
  removeActive([](const FuJiaZhuangTai&) { return true; });
  // Merges even when there was nothing to remove, unlike the other removals.
  updateCardState();
}

void StateSystem::updateCardState() {
  // Starts from nothing, so a state that has left leaves no trace and needs no undoing here.
  m_merged = {};
  m_immunities.clear();
  for (const Ref<FuJiaZhuangTai>& state : m_active) {
    m_merged.merge(state->getCardStateData());
    const auto& own = state->row().abnormalStateVec;
    m_immunities.insert(m_immunities.end(), own.begin(), own.end());
  }
  // Last, when both the merged data and the immunities are complete.
  m_owner.getCurrentData();
}

FuJiaZhuangTai* StateSystem::getStateByStateId(int stateId) const {
  return oldest(m_active,
                [&](const FuJiaZhuangTai& state) { return state.getStateId() == stateId; });
}

bool StateSystem::hasTaken(int stateId) const {
  return getStateByStateId(stateId) || oldest(m_pending, [&](const FuJiaZhuangTai& state) {
           return state.getStateId() == stateId;
         });
}

bool StateSystem::hasStateOf(const Skill& skill) const {
  // Compares the skill object itself, not its id, and leaves out states still pending.
  return oldest(m_active, [&](const FuJiaZhuangTai& state) { return &state.getSkill() == &skill; });
}

FuJiaZhuangTai* StateSystem::getStateByAbnormalId(int id) const {
  return oldest(m_active,
                [&](const FuJiaZhuangTai& state) { return state.getAbnormalStateId() == id; });
}

FuJiaZhuangTai* StateSystem::hasChaoFengStatus() const {
  return getStateByAbnormalId(abnormalId(State_ChaoFeng));
}

bool StateSystem::hasMeiHuoStatus() const {
  return getStateByAbnormalId(abnormalId(State_MeiHuo)) != nullptr;
}

bool StateSystem::hasHunLuanStatus() const {
  return getStateByAbnormalId(abnormalId(State_HunLuan)) != nullptr;
}

}  // namespace plorx
