#pragma once

namespace plorx {

class FightHero;
class FightObject;
class Skill;

struct Damage {
  double hurt;  // whole, and at least 1
  double base;  // what lifesteal goes by; 0 from a treasure
  bool crit;
};

// Both begin with the test for a critical hit, and change nobody's HP. The damage is added to the
// attacker's record for the server.
Damage getDamageValue(const FightHero& target, const Skill& skill, FightObject& attacker);
// Not rounded. A treasure heals nothing.
double getTreatmentValue(const FightHero& target, const Skill& skill, FightObject& healer);

}  // namespace plorx
