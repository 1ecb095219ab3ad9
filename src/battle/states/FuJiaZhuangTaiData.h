#pragma once

#include <string>
#include <vector>

namespace plorx {

class Row;

// A cell, grown by the next one for each level above the first.
double atLevel(const Row& row, int col, int level);

// One of the states from which a skill or a parent state chooses.
struct StateUnitType {
  int state_id = 0;
  double state_choose_prob = 0;
};

// Two pairs of id and weight, up to the first without an id.
std::vector<StateUnitType> readStateChoices(const Row& row, int firstCol);
// By weight; the first when the weights leave a gap. Draws only when there is a choice; 0 for none.
int getStateIdInVec(const std::vector<StateUnitType>& choices);

struct AbnormalStateImmuneInfo {
  int abnormalStateId = 0;
  double immune_prob = 0;
};

// What a state leaves its bearer, or what all his states together do.
struct CardStateData {
  bool STATE_Wait_ANIM = true, STATE_Hurt_ANIM = true, STATE_MOVE_ANIM = true;
  bool STATE_ImRepel = false, STATE_ImDodge = false;
  bool STATE_ACTIVE_SKILLS_COOLING = true, STATE_PASSIVE_COOLING = true;
  bool STATE_GENERAL_ATTACK_COOLING = true;
  bool STATE_RELEASE_INITIATIVE_ATTACK = true, STATE_RELEASE_PASSIVE_ATTACK = true;
  bool STATE_RELEASE_FanJi = true, STATE_RELEASE_GENERAL_ATTACK = true;
  // May be hit by active skills, passive ones, counters and normal attacks.
  bool STATE_BE_ACTIVE_ATTACK = true, STATE_PASSIVE_ATTACK = true;
  bool STATE_BE_FanJi = true, STATE_BE_GENERAL_ATTACK = true;
  bool STATE_Immune_Physical_Damage = false, STATE_Immune_Spell_Damage = false;
  bool STATE_Immune_NegativeState = false;
  // From 0 to 1.
  double STATE_Immune_Physical_Damage_Probability = 0, STATE_Immune_Spell_Damage_Probability = 0;

  void merge(const CardStateData& other);
};

// An abnormal kind as a state carries it.
struct StateKind {
  int abnormalStateId = 0;
  int yczt_effect_id = 0;  // the effect list that all states of the kind show
  CardStateData m_cardStateTable;
};

struct StateParameter {
  int dataType = 0;  // 0 an amount, 1 ten-thousandths
  int type = 0;      // an attribute or a StateParameterType
  double value = 0;  // below 0 in a debuff
};

// A state's row at one skill level. Times are in milliseconds.
struct FuJiaZhuangTaiData {
  // Throws for an id that the table lacks, and for children that lead back to their parent.
  static FuJiaZhuangTaiData create(int stateId, int level);

  // The kind of one state laid. A random kind draws, and so do those of its children.
  const StateKind& readSomeData() const;
  int getChildStateId() const { return getStateIdInVec(stateListVec); }
  bool isDebuff() const { return state_effect_type == 2; }

  int m_id = 0;
  double statusTime = 0, m_schedueDelay_ = 0, num_intervals = 0;
  int m_parameter_Trigger_Type = 0;  // a StateCastTime
  bool updateNow = false;            // the first interval's cast comes at the entry
  int state_effect_type = 0;
  bool m_isCanSuperposition = false;
  int superposition_times_limit = 0;  // of states on one bearer, and of one state's casts
  bool die_disappear = false;         // true: it stays at death
  bool guochang_disappear = false;    // true: it stays between waves
  int abnormalStateId = 0;            // as in the table, so also kRandomAbnormalId
  std::vector<StateKind> kinds;       // the one, or the four to draw from
  int useTyEffect = 1;
  int state_enter_effect_id = 0, state_effect_id = 0, state_exit_effect_id = 0;
  int state_trigger_effect_id = 0;
  int m_effect_trigger_type = 0, m_state_end_trigger_type = 0;
  std::string m_piaoZiStr;  // its caption; "" for none
  int m_haloType = 0;
  std::vector<StateUnitType> stateListVec;
  std::vector<FuJiaZhuangTaiData> m_child_stateTab;
  std::vector<StateParameter> m_parameter;  // up to the first without a type
  int parameter_coefficient = 0;
  double reboundPercent = 0;
  std::vector<AbnormalStateImmuneInfo> abnormalStateVec;  // by kind
};

}  // namespace plorx
