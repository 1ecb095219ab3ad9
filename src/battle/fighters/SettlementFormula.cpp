/*
 * Turns a skill, its caster and its target into the amount of a hit or a heal. A hit is tested for
 * critical first and then takes one of two ways: a card's, with elements and the target's factors
 * against certain kinds of card, or a treasure's shorter one. The result is rounded and recorded
 * for the attacker before it goes back. A heal has one formula and neither of these last steps.
 */
#include "battle/fighters/SettlementFormula.h"

#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"

namespace plorx {

namespace {

// The attributes that count in a hit of one class.
struct DamageAttributes {
  Attribute attack, defence, piercing, bonus, reduction;
};
constexpr DamageAttributes kPhysical{ENM_ATTR_PHY_ATK, ENM_ATTR_PHY_DEF, ENM_ATTR_PHY_ARMOR_DEFEAT,
                                     ENM_ATTR_PHY_HURT_ADD, ENM_ATTR_PHY_HURT_SUB};
constexpr DamageAttributes kMagic{ENM_ATTR_MAG_ATK, ENM_ATTR_MAG_DEF, ENM_ATTR_MAG_PENETRATE,
                                  ENM_ATTR_MAG_HURT_ADD, ENM_ATTR_MAG_HURT_SUB};

// Metal (1) overcomes wood (2), wood earth (5), earth water (3), water fire (4), fire metal.
constexpr int WuXing_Count = 6;
// The row is the attacking element, the column the attacked one: [1][2] is 0.2 for metal on wood,
// [2][1] is -0.2 for wood on metal. Row and column 0 hold zeros, so a side without an element
// neither gains nor loses.
constexpr double WuXingCoefficientMatrix[WuXing_Count][WuXing_Count] = {
    {0, 0, 0, 0, 0, 0},      {0, 0, 0.2, 0, -0.2, 0}, {0, -0.2, 0, 0, 0, 0.2},
    {0, 0, 0, 0, 0.2, -0.2}, {0, 0.2, 0, -0.2, 0, 0}, {0, 0, -0.2, 0.2, 0, 0},
};

// Shares are kept in ten-thousandths: 2500 gives 0.25.
double rate(const FightObject& of, int attribute) { return of.getObjectAttr(attribute) / 10000; }

// A card has factors for the keys from `first` on; any other key changes nothing.
template <size_t N>
double factor(const std::array<double, N>& factors, int key, int first) {
  // The key itself is the index, so with `first` at 1 the slot 0 is not read.
  return key >= first && key < static_cast<int>(N) ? factors[static_cast<size_t>(key)] : 1;
}

double getShengKeCoefficient(int attacking, int attacked) {
  const auto known = [](int element) { return element >= 0 && element < WuXing_Count; };
  return known(attacking) && known(attacked) ? WuXingCoefficientMatrix[attacking][attacked] : 0;
}

// The favoured side's share of both levels scales the relation. Metal of level 3 on wood of level
// 1 gives 3 / 4 * 0.2 = 0.15; the other way round, with the same levels, it gives -0.15. The two
// rates of the fighters are added only where the elements have a relation at all.
double getWuXingShangHai(int element, const FightHero& target, const FightHero& attacker) {
  const double relation = getShengKeCoefficient(element, target.getHeroData().wuXing);
  if (relation == 0) return 0;
  const FightHero& stronger = relation > 0 ? attacker : target;
  const FightHero& weaker = relation > 0 ? target : attacker;
  const double levels = attacker.getHeroData().wuXingDengJi + target.getHeroData().wuXingDengJi;
  // The second test also guards the division below.
  if (weaker.m_wuxingSpecialRelationship == 1 || levels == 0) return 0;
  return stronger.getHeroData().wuXingDengJi / levels * relation +
         attacker.getWuXingJiaCheng() / 10000 - target.getWuXingJianYi(element) / 10000;
}

double bonusFactor(const DamageAttributes& kind, const FightHero& target,
                   const FightObject& attacker) {
  // Held at 0, so a reduction above the whole cannot turn a hit into a gain.
  return std::max(0.0, 1 + rate(attacker, kind.bonus) - rate(target, kind.reduction));
}

// Level 1 adds the base alone, level 4 the base and three increments.
double plusSkillDamage(double damage, const SkillData& skill) {
  return damage + skill.base_damage + skill.damage_up_incremental * (skill.JiNengDengJi - 1);
}

Damage getDamageValueByHero(const FightHero& target, const SkillData& skill, int element,
                            const FightHero& attacker, bool crit) {
  const bool physical = skill.shangHaiBiaoShi == kDamagePhysical;
  // Any other class of skill does no damage here, which getDamageValue still raises to 1.
  if (!physical && skill.shangHaiBiaoShi != kDamageSpell) return {0, 0, crit};
  const DamageAttributes& kind = physical ? kPhysical : kMagic;
  const HeroData &own = attacker.getHeroData(), &other = target.getHeroData();

  const double attack = physical ? attacker.getAttrPhyAttack() : attacker.getAttrMagAttack();
  // Piercing can only cancel defence, not add to the attack. With attack 500 and defence 300, a
  // piercing of 100 leaves 300, and one of 400 leaves 500.
  const double pierced = attacker.getObjectAttr(kind.piercing) - target.getObjectAttr(kind.defence);
  const double base = std::max(attack + std::min(pierced, 0.0), 1.0) * skill.damage_coefficient *
                      factor(other.wuXingJianMian, own.wuXing, 1) *
                      factor(other.xingBieJianMian, own.heroSexual, 0) *
                      factor(other.zhanWeiJianMian, own.positionPriority, 1);
  // The skill's flat damage comes after the bonus factor and is not scaled by it, while the
  // critical and elemental factors below scale the whole sum.
  double damage = plusSkillDamage(base * bonusFactor(kind, target, attacker), skill) +
                  attacker.getObjectAttr(ENM_ATTR_EXTRA_INJURY) -
                  target.getObjectAttr(ENM_ATTR_IMMUNE_INJURY);
  // The rate is the whole factor, not an addition to 1: 15000 makes the hit 1.5 times as strong.
  if (crit) damage *= rate(attacker, ENM_ATTR_DOUBLE_HURT_ADD);
  return {damage * (1 + getWuXingShangHai(element, target, attacker)), base, crit};
}

Damage getDamageValueByFaBao(const FightHero& target, const SkillData& skill,
                             const FightObject& treasure, bool crit) {
  // Unlike a card's hit, anything that is not physical counts as magic.
  const DamageAttributes& kind = skill.shangHaiBiaoShi == kDamagePhysical ? kPhysical : kMagic;
  const double attack =
      std::max(1.0, treasure.getObjectAttr(kind.attack) - target.getObjectAttr(kind.defence));
  // The target's reduction counts in both factors.
  const double damage = (plusSkillDamage(attack * skill.damage_coefficient, skill) -
                         target.getObjectAttr(ENM_ATTR_IMMUNE_INJURY)) *
                        std::max(0.0, 1 - rate(target, kind.reduction)) *
                        bonusFactor(kind, target, treasure);
  return {crit ? damage * 1.5 : damage, 0, crit};
}

}  // namespace

Damage getDamageValue(const FightHero& target, const Skill& skill, FightObject& attacker) {
  const bool crit = target.skillIsBaoJi(attacker);
  const FightHero* card = attacker.asHero();
  Damage damage = card ? getDamageValueByHero(target, *skill.row, skill.skWuXing, *card, crit)
                       : getDamageValueByFaBao(target, *skill.row, attacker, crit);
  // Both 0.7 and a negative amount become 1, and 17.9 becomes 17. The record below takes this
  // rounded value, the same that the caller gets.
  damage.hurt = std::max(std::floor(damage.hurt), 1.0);
  attacker.m_hurtRecordToSeverTable.push_back(damage.hurt);
  return damage;
}

double getTreatmentValue(const FightHero& target, const Skill& cast, FightObject& healer) {
  const SkillData& skill = *cast.row;
  const bool crit = target.skillIsBaoJi(healer);
  if (!healer.isHeroObject()) return 0;
  // Here the flat parts are scaled too. Attack 1000 at 0.5, base 100 and level 3 with 20 a level
  // make 640; a rate of 2500 lifts that to 800, and a critical heal to 1200.
  const double heal =
      (healer.getObjectAttr(ENM_ATTR_MAG_ATK) * skill.treatment_coefficient + skill.base_treatment +
       (skill.JiNengDengJi - 1) * skill.treatment_up_incremental +
       healer.getObjectAttr(ENM_ATTR_TREATMENT) + target.getObjectAttr(ENM_ATTR_BE_TREATMENT)) *
      (1 + rate(healer, ENM_ATTR_TREATMENT_ADD));
  return crit ? heal * 1.5 : heal;
}

}  // namespace plorx
