#pragma once

namespace plorx {

class FightHero;
class FightObject;
class FuJiaZhuangTai;
class Skill;

// What a skill with an SK_* id does beyond its row, and what the state of that id does. An ordinary
// skill has no hook at all.
struct SpecialSkill {
  // After its effects are shown. A bullet skill shows them without a target.
  void (*cast)(Skill& skill, FightObject* attacker, FightObject* target, int count) = nullptr;
  // Only those whom it touches are hit, each once in a release.
  bool (*touches)(const Skill& skill, FightObject& attacker, FightObject& target) = nullptr;
  // Whether it may go off when its owner has no HP left.
  bool (*atHpZero)(Skill& skill, FightObject& owner) = nullptr;
  // Before an enemy's death releases it. False: it stays.
  bool (*atEnemyDeath)(Skill& skill, FightObject& owner, FightHero& dead) = nullptr;
  // After the caster's action.
  void (*ended)(Skill& skill, FightObject* attacker) = nullptr;
  double (*healBonus)(FightHero& healer, FightHero& target) = nullptr;

  // Of the state, on a fighter.
  void (*enter)(FuJiaZhuangTai& state, FightHero& bearer) = nullptr;
  void (*exit)(FuJiaZhuangTai& state, FightHero& bearer) = nullptr;
  void (*tick)(FuJiaZhuangTai& state, FightHero& bearer) = nullptr;
  void (*clockOver)(FuJiaZhuangTai& state, FightHero& bearer) = nullptr;

  bool oneTargetEachHit = false, oneBulletEachHit = false;
  bool randomElement = false;
  bool reachesTheDead = false;
  bool bulletCrits = false;
  bool bulletStays = false;  // for as long as its target can be attacked
};

const SpecialSkill& specialSkill(int id);

}  // namespace plorx
