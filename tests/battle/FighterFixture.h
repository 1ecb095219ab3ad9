/*
 * Base of the tests that need a quiet battle. card() strips a unit down to the skills asked for,
 * setupWithSummons() turns automatic fighting off, and meet() starts the battle and returns once
 * everybody stands idle. From then on a test acts through hero(), kill() and wait().
 */
#pragma once

#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/StateSystem.h"
#include "support/BattleFixture.h"

namespace plorx {

// Battles in which nothing happens but what a test has put there.
class FighterTest : public BattleTest {
 protected:
  static constexpr int kPlain = 9001, kMonster = 1100101;
  static constexpr int kHp = 100'000;

  // A card with these skills and no other, not even a normal attack. It never dodges.
  static MsgCardUnit card(int unit, const std::vector<int>& skills = {}) {
    MsgCardUnit made =
        with(with(team({unit}, 10), ENM_ATTR_HP, kHp), ENM_ATTR_DODGE, 0).card_list(0);
    for (MsgSkillUnit& skill : *made.mutable_skill_list()) {
      // Level 0 switches a skill off while it stays in the list. A number in skills that the unit
      // does not own has no effect.
      skill.set_level(std::ranges::count(skills, skill.id()) > 0 ? 1 : 0);
    }
    return made;
  }
  static MsgCommTeam side(const std::vector<MsgCardUnit>& cards) {
    MsgCommTeam made;
    for (const MsgCardUnit& one : cards) *made.add_card_list() = one;
    return made;
  }
  static BattleSetup setupWithSummons(const MsgCommTeam& mine, const MsgCommTeam& theirs,
                                      FightType type = fight_type_normal) {
    BattleSetup setup = setupOf(type, mine, {theirs});
    // Whoever the cards' skills may summon is worked out from both sides beforehand and handed
    // over with the level.
    setup.level.setSummonInfo(summonsOf(GameData::getInstance(), mine, theirs));
    setup.autoFight = false;
    return setup;
  }

  // Until everybody has walked up and waits.
  void meet(const BattleSetup& setup) {
    start(setup);
    ASSERT_TRUE(runUntil(ZhanDouState));
    ASSERT_TRUE(runUntil(
        [] {
          return std::ranges::all_of(teams().everybody(), [](auto* hero) { return idle(*hero); });
        },
        30));
  }
  void meet(const std::vector<MsgCardUnit>& mine, const std::vector<MsgCardUnit>& theirs) {
    meet(setupWithSummons(side(mine), side(theirs)));
  }

  static bool idle(const FightHero& hero) { return hero.isKaPaiState(KaPaiDaiJiState); }
  static FightHero& hero(int unit) { return *teams().getHeroWithId(unit); }
  static double lost(const FightHero& hero) {
    // Measured against the present limit, so a raised limit counts as lost HP too.
    return hero.getObjectAttr(ENM_ATTR_HP) - hero.getHp();
  }
  static void kill(FightHero& hero) { hero.heroDamage({.hurt = hero.getHp()}); }
  void wait(double seconds) {
    // The condition is never met, so the whole time passes.
    runUntil([] { return false; }, seconds);
  }
};

}  // namespace plorx
