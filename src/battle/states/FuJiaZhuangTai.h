#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "battle/states/FuJiaZhuangTaiData.h"
#include "engine/base/Ref.h"
#include "tables/StateIds.h"

namespace plorx {

class FightHero;
class FightObject;
class Skill;
struct SpecialSkill;

// One buff or debuff on one fighter or treasure. His StateSystem says when it enters, ticks and
// leaves. Times are in milliseconds.
class FuJiaZhuangTai : public Counted {
 public:
  // Null when the skill has no such state. Offers the child state before it returns.
  static Ref<FuJiaZhuangTai> createFuJiaZhuangTai(int stateId, FightObject* attacker, Skill* skill,
                                                  FightObject& target);
  FuJiaZhuangTai(const FuJiaZhuangTaiData& row, FightObject* attacker, Skill& skill,
                 FightObject& target);
  ~FuJiaZhuangTai() override;

  void EnterStatus();
  void ExecuteStatus(double seconds);
  // It has left the list, after having entered.
  void ExitStatus();
  // It hears no event any more.
  void stopListening() { m_listener.reset(); }

  // Ends it early: it leaves with the next sweep, and its clock's end does not come.
  void setStateOverdue() { m_statusTime = ABNORMAL_ENF_TIME; }
  double getStatusTime() const { return m_statusTime; }
  double getSchedueDelay() const { return m_schedueDelay; }
  void schedueDelayCountdown(double seconds) { m_schedueDelay -= seconds * 1000; }

  int getStateId() const { return m_row.m_id; }
  const FuJiaZhuangTaiData& row() const { return m_row; }
  int getAbnormalStateId() const { return m_kind.abnormalStateId; }
  const CardStateData& getCardStateData() const { return m_kind.m_cardStateTable; }
  FightObject* getAttacker() const { return m_attacker; }  // null for a rune
  FightHero* getAttackerCard() const;                      // null for a treasure, too
  FightObject& getTarget() const { return m_target; }
  Skill& getSkill() const { return *m_skill; }
  void setAfterStateCallFunc(std::function<void()> call) { m_afterState = std::move(call); }

  // One cast of its parameters, as far as its limit allows; the second only if it casts by
  // intervals.
  void promotedProperties();
  void alterDateTimer();
  int casts() const { return m_casts; }

 private:
  void startListening();
  bool showsHalo() const;
  void showEntry();
  void showExit();
  void playEffects(int effectListId);

  Ref<Skill> m_skill;  // holds the row
  const FuJiaZhuangTaiData& m_row;
  const StateKind& m_kind;
  const SpecialSkill& m_special;
  FightObject* m_attacker;
  FightObject& m_target;
  double m_statusTime = 0, m_schedueDelay = 0, m_toNextCast = 0;
  int m_casts = 0;
  std::vector<StateParameter> m_applied;  // what its exit takes back
  std::function<void()> m_afterState;
  std::optional<Owner> m_listener;
};

}  // namespace plorx
