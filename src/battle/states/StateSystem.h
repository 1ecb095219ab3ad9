#pragma once

#include <functional>
#include <vector>

#include "battle/states/FuJiaZhuangTaiData.h"
#include "engine/base/Ref.h"

namespace plorx {

class FightObject;
class FuJiaZhuangTai;
class Skill;

// The buffs and debuffs on one fighter or treasure: which it takes, their clocks, and what they
// leave him.
class StateSystem {
 public:
  using States = std::vector<Ref<FuJiaZhuangTai>>;

  explicit StateSystem(FightObject& owner);
  // States that are still there run no exit: their bearer is half gone.
  ~StateSystem();

  // Offers one of the skill's states; `afterState` runs at its exit.
  void addState(int stateId, FightObject* attacker, Skill* skill,
                std::function<void()> afterState = {});
  void stateTimeCountdown(double seconds);

  // The oldest that has entered, or null.
  FuJiaZhuangTai* getStateByStateId(int stateId) const;
  FuJiaZhuangTai* getStateByAbnormalId(int abnormalId) const;
  FuJiaZhuangTai* hasChaoFengStatus() const;
  bool hasMeiHuoStatus() const;
  bool hasHunLuanStatus() const;
  bool hasDaoGeStatus() const { return hasMeiHuoStatus() || hasHunLuanStatus(); }
  const States& getObjectStateArray() const { return m_active; }
  // Also one that is pending: it still waits out its delay.
  bool hasTaken(int stateId) const;
  bool hasStateOf(const Skill& skill) const;
  const States& pendingStates() const { return m_pending; }
  const CardStateData& getCardStateData() const { return m_merged; }

  // These mark; the marked leave with the next sweep.
  void kaPaiDieRemoveAllStatus();
  void kaPaiForceRemoveExceptNiXiMingGeStatus();
  void kaPaiRemoveAllNegativeState();
  // These remove at once.
  void objectGuoChangRemoveAllStatus();
  void kaPaiForceRemoveAllStatus();
  // All but the buffs that outlast a wave.
  void removeAllEndingWithWave();
  void removeAllStateArray();
  void clearOverdueState();

  // Merges the states anew and has the owner work out his permissions.
  void updateCardState();

 private:
  bool resists(int abnormalId) const;
  // Ends what it replaces. False when its stack is full.
  bool makeRoomFor(const FuJiaZhuangTai& state);
  void removeRepeatState(FuJiaZhuangTai& state);
  void comingToCard(double seconds);
  void dropPending();
  template <class Match>
  bool removeActive(Match match);

  FightObject& m_owner;
  States m_active, m_pending;  // oldest first
  CardStateData m_merged;
  std::vector<AbnormalStateImmuneInfo> m_immunities;  // of one kind the best counts
};

}  // namespace plorx
