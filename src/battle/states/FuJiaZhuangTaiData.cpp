/*
 * Reads a state's table row at one skill level, with its children, into plain data, and later
 * makes the random choices among what was read. Reading draws nothing; the kind and the child are
 * drawn from BattleRandom when a state is laid, so the order and number of those draws matter.
 * Merging folds the permissions and immunities of several states into one set.
 */
#include "battle/states/FuJiaZhuangTaiData.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/base/Guard.h"
#include "tables/columns/States.h"
#include "tables/GameData.h"
#include "tables/Random.h"
#include "tables/StateIds.h"

namespace plorx {
namespace {

// readState fills the kinds in this order and readSomeData draws an index into them, so a draw of
// 3 means State_DingShen. A new order changes what the same draw yields.
constexpr AbnormalKind kRandomKinds[] = {State_HunLuan, State_ShiHua, State_DingShen,
                                         State_JingJiNeng};

// Permissions come from the kind's row, but the damage and state immunities from the state's own,
// so two states of one kind may differ in them.
StateKind readKind(int id, const Row& state) {
  const Row kind =
      id > 0 ? GameData::getInstance().getYiChangStatusCSVFile().getRowDataByKey(id) : Row();
  // The fallback is 1, so a kind without a row forbids nothing. The two flags that grant something
  // are read without it.
  const auto allows = [&](int col) { return kind.whole(col, 1) == 1; };
  // The designators must keep the order in which CardStateData declares its members. The two
  // probabilities are percentages here, 25 giving 0.25, while other chances in this table are
  // ten-thousandths.
  return {id,
          kind.whole(STATE_YC_EFFECT_ID),
          {.STATE_Wait_ANIM = allows(STATE_Wait_ANIM),
           .STATE_Hurt_ANIM = allows(STATE_Hurt_ANIM),
           .STATE_MOVE_ANIM = allows(STATE_MOVE_ANIM),
           .STATE_ImRepel = kind.whole(STATE_ImRepel) == 1,
           .STATE_ImDodge = kind.whole(STATE_ImDodge) == 1,
           .STATE_ACTIVE_SKILLS_COOLING = allows(STATE_ACTIVE_SKILLS_COOLING),
           .STATE_PASSIVE_COOLING = allows(STATE_PASSIVE_COOLING),
           .STATE_GENERAL_ATTACK_COOLING = allows(STATE_GENERAL_ATTACK_COOLING),
           .STATE_RELEASE_INITIATIVE_ATTACK = allows(STATE_RELEASE_INITIATIVE_ATTACK),
           .STATE_RELEASE_PASSIVE_ATTACK = allows(STATE_RELEASE_PASSIVE_ATTACK),
           .STATE_RELEASE_FanJi = allows(STATE_RELEASE_FanJi),
           .STATE_RELEASE_GENERAL_ATTACK = allows(STATE_RELEASE_GENERAL_ATTACK),
           .STATE_BE_ACTIVE_ATTACK = allows(STATE_BE_ACTIVE_ATTACK),
           .STATE_PASSIVE_ATTACK = allows(STATE_PASSIVE_ATTACK),
           .STATE_BE_FanJi = allows(STATE_BE_FanJi),
           .STATE_BE_GENERAL_ATTACK = allows(STATE_BE_GENERAL_ATTACK),
           .STATE_Immune_Physical_Damage = state.whole(STATE_Immune_Physical_Damage) == 1,
           .STATE_Immune_Spell_Damage = state.whole(STATE_Immune_Spell_Damage) == 1,
           .STATE_Immune_NegativeState = state.whole(STATE_Immune_NegativeState) == 1,
           .STATE_Immune_Physical_Damage_Probability =
               state.number(STATE_Immune_Physical_Damage_Probability, 0) / 100,
           .STATE_Immune_Spell_Damage_Probability =
               state.number(STATE_Immune_Spell_Damage_Probability, 0) / 100}};
}

// Needs state_effect_type to be read already, as it sets the sign: type 1 keeps the value, any
// other turns it round. A cell of 500 that grows by 50 is 600 at level 3, and -600 in a debuff.
void readParameters(FuJiaZhuangTaiData& state, const Row& row, int level) {
  // The distance between two groups is taken from the column ids. Within a group come the data
  // type, the type, the value and its growth.
  constexpr int kColumns = STATE_Parameter_Data_Type_2 - STATE_Parameter_Data_Type_1;
  const double sign = state.state_effect_type == 1 ? 1 : -1;
  for (int col = STATE_Parameter_Data_Type_1;
       col <= STATE_Parameter_Data_Type_5 && row.whole(col + 1) > 0; col += kColumns) {
    state.m_parameter.push_back(
        {row.whole(col), row.whole(col + 1), sign * atLevel(row, col + 2, level)});
  }
  state.parameter_coefficient = row.whole(STATE_Parameter_COEFFICIENT);
  // Ten-thousandths become a fraction: 2500 gives 0.25.
  state.reboundPercent = atLevel(row, STATE_rebound_init, level) / 10000;
}

void readImmunities(FuJiaZhuangTaiData& state, const Row& row, int level) {
  constexpr int kColumns = STATE_Immune_State_Id_2 - STATE_Immune_State_Id_1;
  for (int col = STATE_Immune_State_Id_1; col <= STATE_Immune_State_Id_4; col += kColumns) {
    // A gap is skipped here, whereas in readParameters the first gap ends the list.
    if (row.whole(col) <= 0) continue;
    state.abnormalStateVec.push_back({row.whole(col), atLevel(row, col + 1, level) / 10000});
  }
  // Stable, so entries for the same kind keep the table's order.
  std::ranges::stable_sort(state.abnormalStateVec, {}, &AbnormalStateImmuneInfo::abnormalStateId);
}

// The chain of parents is passed by value, so each branch has its own. One state may thus stand
// under two siblings, and only a state among its own ancestors is refused: 1 with child 2 with
// child 1 throws.
FuJiaZhuangTaiData readState(int id, int level, std::vector<int> parents) {
  const Row row = GameData::getInstance().getStatusCSVFile().getRowDataByKey(id);
  if (!row) throw ScriptError(fmt::format("jineng_status_conf: no state {}", id));
  // Must come before the children are read, or a loop in the table would recurse without end.
  if (std::ranges::count(parents, id)) {
    throw ScriptError(fmt::format("jineng_status_conf: state {} is its own child", id));
  }
  parents.push_back(id);

  FuJiaZhuangTaiData state;
  state.m_id = id;
  state.statusTime = atLevel(row, STATE_TIME, level);
  state.m_schedueDelay_ = row.number(STATE_Schedue_Delay, 0);
  state.num_intervals = row.number(STATE_NUM_INTERVAL, 0);
  state.m_parameter_Trigger_Type = row.whole(STATE_Parameter_Trigger_Type);
  state.updateNow = row.whole(STATE_Update_Now) != 0;
  state.state_effect_type = row.whole(STATE_Effect_Type);
  state.m_isCanSuperposition = row.whole(STATE_IS_CAN_SUPERPOSITION) == 1;
  state.superposition_times_limit = row.whole(STATE_Superposition_Times_Limit);
  state.die_disappear = row.whole(STATE_DIE_DISAPPEAR) == 1;
  state.guochang_disappear = row.whole(STATE_GuoChang_DISAPPEAR) == 1;
  state.useTyEffect = row.whole(STATE_Use_TYEffect);
  state.state_enter_effect_id = row.whole(STATE_ENTER_Effect_ID);
  state.state_effect_id = row.whole(STATE_Effect_ID);
  state.state_exit_effect_id = row.whole(STATE_EXIT_Effect_ID);
  state.state_trigger_effect_id = row.whole(STATE_TRIGGER_Effect_ID);
  state.m_effect_trigger_type = row.whole(STATE_EFFECT_TRIGGER_TYPE);
  state.m_state_end_trigger_type = row.whole(STATE_END_TRIGGER_TYPE);
  state.m_haloType = row.whole(STATE_HALO_TYPE);
  // A cell of "0" stands for no caption and leaves the string empty, which is what EnterStatus
  // tests.
  if (row.cell(STATE_PiaoZi_1) != "0") state.m_piaoZiStr = row.text(STATE_PiaoZi_1);
  readParameters(state, row, level);
  readImmunities(state, row, level);

  state.abnormalStateId = row.whole(STATE_AbnormalId);
  // All four kinds are read now, so that laying the state needs only a draw. Either branch leaves
  // at least one kind, which readSomeData relies on.
  if (state.abnormalStateId == kRandomAbnormalId) {
    for (const AbnormalKind kind : kRandomKinds) {
      state.kinds.push_back(readKind(abnormalId(kind), row));
    }
  } else {
    state.kinds.push_back(readKind(state.abnormalStateId, row));
  }

  state.stateListVec = readStateChoices(row, STATE_Child_ID);
  for (const StateUnitType& child : state.stateListVec) {
    // Children are read at the parent's level and kept in the order of stateListVec. The id chosen
    // from that list is later looked up among these rows.
    state.m_child_stateTab.push_back(readState(child.state_id, level, parents));
  }
  return state;
}

}  // namespace

// A cell of 100 with 20 beside it gives 100 at level 1 and 140 at level 3.
double atLevel(const Row& row, int col, int level) {
  return row.number(col, 0) + (level - 1) * row.number(col + 1, 0);
}

// Each id has its weight in the next cell, in ten-thousandths, so 3000 becomes 0.3.
std::vector<StateUnitType> readStateChoices(const Row& row, int firstCol) {
  std::vector<StateUnitType> choices;
  for (int col = firstCol; col <= firstCol + 2 && row.whole(col) > 0; col += 2) {
    choices.push_back({row.whole(col), row.number(col + 1, 0) / 10000});
  }
  return choices;
}

int getStateIdInVec(const std::vector<StateUnitType>& choices) {
  if (choices.empty()) return 0;
  if (choices.size() > 1) {
    const double drawn = BattleRandom::getInstance().draw();
    double from = 0;
    // Lays the weights end to end. With 0.3 and 0.5, a draw of 0.4 falls in the second stretch,
    // from 0.3 to 0.8, and takes the second choice; 0.9 falls in none and leaves the first.
    for (const StateUnitType& choice : choices) {
      if (drawn >= from && drawn < from + choice.state_choose_prob) return choice.state_id;
      from += choice.state_choose_prob;
    }
  }
  return choices.front().state_id;
}

// One state that forbids is enough to forbid, and one that grants immunity is enough to grant it.
// The order of merging does not matter, and a default CardStateData changes nothing, so it can
// start the fold. A new member has to join one of these lists, or merging will ignore it.
void CardStateData::merge(const CardStateData& other) {
  using Data = CardStateData;
  for (const auto allowed :
       {&Data::STATE_Wait_ANIM, &Data::STATE_Hurt_ANIM, &Data::STATE_MOVE_ANIM,
        &Data::STATE_ACTIVE_SKILLS_COOLING, &Data::STATE_PASSIVE_COOLING,
        &Data::STATE_GENERAL_ATTACK_COOLING, &Data::STATE_RELEASE_INITIATIVE_ATTACK,
        &Data::STATE_RELEASE_PASSIVE_ATTACK, &Data::STATE_RELEASE_FanJi,
        &Data::STATE_RELEASE_GENERAL_ATTACK, &Data::STATE_BE_ACTIVE_ATTACK,
        &Data::STATE_PASSIVE_ATTACK, &Data::STATE_BE_FanJi, &Data::STATE_BE_GENERAL_ATTACK}) {
    this->*allowed &= other.*allowed;
  }
  for (const auto given :
       {&Data::STATE_ImRepel, &Data::STATE_ImDodge, &Data::STATE_Immune_Physical_Damage,
        &Data::STATE_Immune_Spell_Damage, &Data::STATE_Immune_NegativeState}) {
    this->*given |= other.*given;
  }
  // The greater chance counts and not the sum: 0.3 and 0.5 give 0.5.
  for (const auto chance : {&Data::STATE_Immune_Physical_Damage_Probability,
                            &Data::STATE_Immune_Spell_Damage_Probability}) {
    this->*chance = std::max(this->*chance, other.*chance);
  }
}

FuJiaZhuangTaiData FuJiaZhuangTaiData::create(int stateId, int level) {
  return readState(stateId, level, {});
}

const StateKind& FuJiaZhuangTaiData::readSomeData() const {
  // A single kind takes no number from BattleRandom, neither for itself nor for its children.
  if (kinds.size() == 1) return kinds.front();
  const int drawn = BattleRandom::getInstance().between(1, static_cast<int>(kinds.size()));
  // The results are dropped, but the draws move the shared sequence on; without them later draws
  // would come out differently. A child that is really laid draws again in its own constructor.
  for (const FuJiaZhuangTaiData& child : m_child_stateTab) child.readSomeData();
  return kinds.at(static_cast<size_t>(drawn - 1));
}

}  // namespace plorx
