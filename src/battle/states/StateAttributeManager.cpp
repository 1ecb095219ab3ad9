/*
 * Turns a state's parameters into changes on its bearer, and turns them back at the exit. A table
 * gives each parameter type its function to cast and, where the change can be undone, one to
 * reverse; plain attributes without a row share one general rule. Casting returns the parameters
 * as they were applied, after any factor or replacement of the type, and the state hands that list
 * back for the reversal. So the undoing works with the same numbers, even if the battle has
 * changed since. A separate check at the end decides by id whether the condition for adding a
 * state is met.
 */
#include "battle/states/StateAttributeManager.h"

#include <algorithm>
#include <cmath>

#include "battle/driver/FightLogicManager.h"
#include "battle/driver/TeamManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/MagicKey.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "battle/states/StateSystem.h"

namespace plorx {
namespace {

// One parameter at work.
struct Cast {
  // Both are references, and the parameter is a local copy of the caller's, so a Cast must not be
  // kept beyond the call.
  FuJiaZhuangTai& state;
  const StateParameter& parameter;

  FightObject& target() const { return state.getTarget(); }
  // Neither this nor treasure() tests the kind of target. ruleFor does so through the bearer
  // column, so a rule that uses card() must be marked kCard, and one that uses treasure()
  // kTreasure.
  FightHero& card() const { return *target().asHero(); }
  MagicKey& treasure() const { return static_cast<MagicKey&>(target()); }
  SkillSystem& skills() const { return target().getSkillSystem(); }
  bool isAmount() const { return parameter.dataType == 0; }
  double value() const { return parameter.value; }
  // Values are ten-thousandths here: 2500 is 0.25 and -5000 is -0.5.
  double share() const { return value() / 10000; }
  // What has been multiplied by nothing cannot be brought back.
  double undone(double result) const { return share() == -1 ? result : result / (1 + share()); }
};

// On 1000, an amount of 50 gives 1050 and a share of 2000 gives 1200.
void changeAttribute(const Cast& cast) {
  const double before = cast.target().getObjectAttr(cast.parameter.type);
  cast.target().setObjectAttr(
      cast.parameter.type, cast.isAmount() ? before + cast.value() : before * (1 + cast.share()));
}

// Starts from the present value and not from a remembered one, so what other states have added
// since is not wiped out. Two shares can be undone in either order, as both only multiply.
void restoreAttribute(const Cast& cast) {
  const double now = cast.target().getObjectAttr(cast.parameter.type);
  cast.target().setObjectAttr(cast.parameter.type,
                              cast.isAmount() ? now - cast.value() : cast.undone(now));
}

// Adds the value whatever its data type; the sign makes one function serve for cast and reverse.
// puGongGongJiSuDu is called only once the new speed is set.
template <int sign>
void changeAttackSpeed(const Cast& cast) {
  FightObject& target = cast.target();
  target.setObjectAttr(ENM_ATTR_ATK_SPEED,
                       target.getObjectAttr(ENM_ATTR_ATK_SPEED) + sign * cast.value());
  target.puGongGongJiSuDu();
}

// The amount is a size without sign. The parameter's own sign decides between healing and damage,
// and 0 goes the way of damage.
void healOrHurt(const Cast& cast, double amount) {
  if (cast.value() > 0) return cast.card().heroHp(amount);
  cast.card().heroSpecialDamage(
      {.hurt = amount, .attacker = cast.state.getAttacker(), .skill = &cast.state.getSkill()},
      false);
}

// A share is one of the caster's HP. Treasures and runes have none and take the target's, of which
// a giant's count only in small part.
void changeHp(const Cast& cast) {
  constexpr double kDampedFrom = 100000;
  FightHero* caster = cast.state.getAttackerCard();
  double amount = std::abs(cast.value());
  if (!cast.isAmount() && caster) {
    // For a caster with 20000 HP, a value of -1500 makes a loss of 3000.
    amount = caster->getInitATTRHP() * amount / 10000;
  } else if (!cast.isAmount()) {
    amount = cast.target().getObjectAttr(ENM_ATTR_HP) * amount / 10000;
    // Of what exceeds 100000, one eleventh counts: 210000 becomes 210000 - 110000 / 1.1 = 110000.
    if (amount > kDampedFrom) amount *= 1 - (amount - kDampedFrom) / (amount * 1.1);
  }
  const Skill& skill = cast.state.getSkill();
  // Only for a loss, and only when a card cast it. It comes before the damage and gets the full
  // size of the loss.
  if (cast.value() <= 0 && caster && skill.row->vampire > 0) {
    cast.card().attackerVampire(skill, *caster, amount);
  }
  healOrHurt(cast, amount);
}

// The share is of the bearer's HP at this moment, not of the caster's: 2000 at 5000 HP gives 1000,
// and the next cast at 4000 only 800.
void changeHpByCurrent(const Cast& cast) {
  const double size = std::abs(cast.value());
  healOrHurt(cast, cast.isAmount() ? size : cast.card().getHp() * size / 10000);
}

// A share is passed as a fraction and an amount divided by 1000, so 3000 arrives as 3; the data
// type goes along to tell them apart.
void changeRage(const Cast& cast) {
  const int dataType = cast.parameter.dataType;
  cast.card().zhuDongSkillLengQue(dataType == 1 ? cast.share() : cast.value() / 1000, dataType);
}

void restoreStateTime(const Cast& cast) {
  if (cast.isAmount()) {
    cast.skills().setZhuangTaiTimeIncremental(0, -cast.value());
  } else if (cast.share() != -1) {
    // Passes the share that cancels the first by multiplication: for 2500 it is -2500 / 1.25 =
    // -2000, and 1.25 * 0.8 is 1. At a share of -1 no such number exists, so nothing is done.
    cast.skills().setZhuangTaiTimeIncremental(1, cast.undone(-cast.value()));
  }
}

void rebound(const Cast& cast) {
  cast.card().isReboundDamage = true;
  // The percentage comes from the row's own column and not from the parameter's value. The
  // reversal clears only the flag.
  cast.card().reboundDamagePercent = cast.state.row().reboundPercent;
}

void payGold(const Cast& cast) {
  FightLogicManager::getInstance().updateJinQian(cast.value(), cast.card());
}

enum Bearer { kAny, kCard, kTreasure };

// A rule without reverse makes a change that outlasts the state, such as HP or gold. One without
// cast, as for SXCT_HuDun, is there for the reversal alone, because StateAttributeManager::cast
// lays the shield itself.
struct Rule {
  int type;
  Bearer bearer;  // on another it changes nothing
  void (*cast)(const Cast& cast);
  void (*reverse)(const Cast& cast) = nullptr;
};

// Kept out of kRules, as ruleFor falls back to it for a whole range of types; its own type of 0 is
// not used for the search.
constexpr Rule kAttributeRule{0, kAny, changeAttribute, restoreAttribute};

constexpr Rule kRules[] = {
    {ENM_ATTR_HP, kCard,
     [](const Cast& c) {
       c.card().health().increaseLifeLimit(c.parameter.dataType, c.value(), c.state.getAttacker());
     },
     [](const Cast& c) {
       c.card().health().reductionLifeLimit(c.parameter.dataType, c.value(), c.state.getAttacker());
     }},
    {ENM_ATTR_ATK_SPEED, kAny, changeAttackSpeed<1>, changeAttackSpeed<-1>},
    {SXCT_StateProb, kAny, [](const Cast& c) { c.skills().setPgStateProb(c.share()); }},
    {SXCT_ZhuDongJiLengQueSpeed, kCard,
     [](const Cast& c) { c.card().m_zhuDongLengQueJiaCheng *= 1 + c.share(); },
     [](const Cast& c) {
       c.card().m_zhuDongLengQueJiaCheng = c.undone(c.card().m_zhuDongLengQueJiaCheng);
     }},
    {SXCT_ZhuDongJiLengQueTime, kCard, changeRage},
    {SXCT_HpChange, kCard, changeHp},
    {SXCT_HpChangeWithCurrHp, kCard, changeHpByCurrent},
    {SXCT_StateTime, kAny,
     [](const Cast& c) { c.skills().setZhuangTaiTimeIncremental(c.parameter.dataType, c.value()); },
     restoreStateTime},
    {SXCT_NECESSARILY_MIANYI, kCard, [](const Cast& c) { c.card().isNextNecessarilyMianYi = true; },
     [](const Cast& c) { c.card().isNextNecessarilyMianYi = false; }},
    {SXCT_JINQIAN, kCard, payGold},
    {SXCT_ReboundDamage, kCard, rebound, [](const Cast& c) { c.card().isReboundDamage = false; }},
    {SXCT_SPECIAL_WUXING, kCard,
     [](const Cast& c) { c.card().m_wuxingSpecialRelationship = static_cast<int>(c.value()); },
     [](const Cast& c) { c.card().m_wuxingSpecialRelationship = 0; }},
    {SXCT_HuDun, kCard, nullptr, [](const Cast& c) { c.card().removeShield(); }},
    {SXCT_NECESSARILY_CRIT, kAny, [](const Cast& c) { c.target().isNecessarilyCrit = true; },
     [](const Cast& c) { c.target().isNecessarilyCrit = false; }},
    {SXCT_NEXT_NECESSARILY_CRIT, kAny,
     [](const Cast& c) { c.target().isNextNecessarilyCrit = true; }},
    {SXCT_trump_skill_cool, kTreasure,
     [](const Cast& c) { c.treasure().m_lengqueTimeScale += c.share(); },
     [](const Cast& c) { c.treasure().m_lengqueTimeScale -= c.share(); }},
    {SXCT_trump_skill_lv, kTreasure,
     [](const Cast& c) { c.skills().changeSkillLv(static_cast<int>(c.value())); },
     [](const Cast& c) { c.skills().changeSkillLv(-static_cast<int>(c.value())); }},
};

// A row found for the wrong bearer yields null and does not fall back to the attribute rule.
// ENM_ATTR_HP on a treasure therefore changes nothing, although its type may lie in the attribute
// range.
const Rule* ruleFor(int type, const FightObject& target) {
  const Rule* rule = std::ranges::find(kRules, type, &Rule::type);
  if (rule == std::end(kRules)) {
    return type >= 1 && type <= ENM_ATTR_NOW_MAX ? &kAttributeRule : nullptr;
  }
  const Bearer bearer = target.isHeroObject() ? kCard : kTreasure;
  return rule->bearer == kAny || rule->bearer == bearer ? rule : nullptr;
}

// By the card's role; 0 for none.
int mostNeededAttribute(const FightHero* card) {
  constexpr int kByRole[] = {ENM_ATTR_PHY_ATK, ENM_ATTR_MAG_ATK, ENM_ATTR_PHY_DEF, ENM_ATTR_HP,
                             ENM_ATTR_MAG_DEF};
  const int role = card ? card->getHeroData().job_locate : 0;
  // Roles count from 1, so role 2 gives ENM_ATTR_MAG_ATK. Role 4 gives ENM_ATTR_HP, which has its
  // own rule and so moves the life limit.
  return role >= 1 && role <= std::ssize(kByRole) ? kByRole[role - 1] : 0;
}

// A row that asks for it has its values multiplied by the number counted for the attacker at the
// time of the cast: 300 with a count of 4 becomes 1200. Without an attacker the factor is 1.
double coefficient(const FuJiaZhuangTai& state) {
  if (state.row().parameter_coefficient != 1 || !state.getAttacker()) return 1;
  return FightLogicManager::getInstance().getTeamManager().getFemaleHeroNum(*state.getAttacker());
}

}  // namespace

std::vector<StateParameter> StateAttributeManager::cast(FuJiaZhuangTai& state) {
  const std::vector<StateParameter>& parameters = state.row().m_parameter;
  FightObject& target = state.getTarget();
  const double factor = coefficient(state);
  std::vector<StateParameter> applied;
  for (size_t i = 0; i < parameters.size(); ++i) {
    // A copy, because the factor and the type are changed below while the row serves later casts
    // and other states.
    StateParameter parameter = parameters[i];
    // After the last parameter this is an empty one of type 0, so the pair tests need no bounds
    // check.
    const StateParameter next = i + 1 < parameters.size() ? parameters[i + 1] : StateParameter();
    // A pair ends the list.
    if (parameter.type == SXCT_StateSkillProb && next.type == SXCT_SkillId) {
      // The second half of a pair is an id and not a change of its own, so the loop must not go on
      // to it. This pair is not recorded, and the exit does not take it back.
      target.getSkillSystem().setSkillStateProb(parameter.value / 10000,
                                                static_cast<int>(next.value));
      break;
    }
    if (parameter.type == SXCT_HuDun && next.type == SXCT_HuDunEffectID) {
      // Recorded only when a card really got the shield, so the reversal has one to remove.
      if (FightHero* card = target.asHero()) {
        card->addShield(&state, parameter.value, static_cast<int>(next.value));
        applied.push_back(parameter);
      }
      break;
    }

    // Reached only by single parameters; the values of the pairs above are not multiplied.
    parameter.value *= factor;
    if (parameter.type == SXCT_MostNeededAttributes) {
      // Replaced before the search and before the recording, so the reversal meets the real
      // attribute. The 0 for no role lies outside the attribute range in ruleFor.
      parameter.type = mostNeededAttribute(target.asHero());
    }
    if (const Rule* rule = ruleFor(parameter.type, target); rule && rule->cast) {
      rule->cast({state, parameter});
      applied.push_back(parameter);
    }
  }
  return applied;
}

void StateAttributeManager::reverse(FuJiaZhuangTai& state,
                                    const std::vector<StateParameter>& applied) {
  for (const StateParameter& parameter : applied) {
    const Rule* rule = ruleFor(parameter.type, state.getTarget());
    // The rule is not tested for null: the list holds only types for which this same target had a
    // rule when they were cast.
    if (rule->reverse) rule->reverse({state, parameter});
  }
}

// An id that the switch does not list refuses the state. The last condition asks about the
// attacker and so fails without one, while the second looks only at what the target already bears.
bool isAchieveAddStateConditions(int id, const FightObject* attacker, const FightObject& target) {
  enum { kAlways, kTargetBurns, kWithDengChanYu };
  switch (id) {
    case kAlways:
      return true;
    case kTargetBurns:
      return target.getStateSystem().getStateByAbnormalId(abnormalId(State_RanShao)) != nullptr;
    case kWithDengChanYu:
      return attacker &&
             FightLogicManager::getInstance().getTeamManager().isHaveDengChanYu(*attacker);
    default:
      return false;
  }
}

}  // namespace plorx
