#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <vector>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"
#include "cardmaker/CardMaker.h"
#include "msgcomm.pb.h"
#include "names/originalRes_background.h"
#include "support/ToolkitStage.h"
#include "tables/GameData.h"
#include "tables/Random.h"

namespace plorx {

// Real battles without a window. Any error that reaches the trap fails the test.
//
//   start(setupOf(fight_type_normal, team({9001, 9002}, 20), {team({10101}, 5)}));
//   runUntil(ZhanDouState);
//   EXPECT_TRUE(fightToTheEnd());
class BattleTest : public testing::Test, public ToolkitStage {
 protected:
  ~BattleTest() override {
    FightLogicManager::releaseFightLogicManager();
    stage.frames();
    EXPECT_THAT(stage.errors, testing::IsEmpty());
  }

  static MsgCommTeam team(const std::vector<int>& units, int level) {
    MsgCommTeam made;
    for (const int unit : units) {
      *made.add_card_list() = makeCard(GameData::getInstance(), unit, level);
    }
    return made;
  }

  // Gives every card of the team that value.
  static MsgCommTeam with(MsgCommTeam cards, int attribute, int value) {
    for (MsgCardUnit& card : *cards.mutable_card_list()) {
      MsgAttrUnit& last = *card.mutable_attr_list()->add_key_value();
      last.set_attr_key(attribute);
      last.set_attr_value(value);
    }
    return cards;
  }

  // On auto fight, with seed 1.
  static BattleSetup setupOf(FightType type, const MsgCommTeam& own,
                             const std::vector<MsgCommTeam>& waves) {
    BattleSetup setup = BattleSetup::ofWaves(type, waves, res::cj_001);
    setup.setTeam(own);
    setup.autoFight = true;
    setup.seed = 1;
    return setup;
  }

  static FightLogicManager& start(const BattleSetup& setup, BattleScreen* screen = nullptr) {
    return startBattle(setup, screen);
  }
  static FightLogicManager& battle() { return FightLogicManager::getInstance(); }
  static TeamManager& teams() { return battle().getTeamManager(); }
  // For a test to change. All skills of that id and level share it.
  static SkillData& rowOf(const Skill& skill) { return const_cast<SkillData&>(*skill.row); }
  static FightHero& own(size_t place = 0) { return *teams().readyForFightArray.at(place); }
  static FightHero& enemy(size_t place = 0) { return *teams().MyEnemyArray.at(place); }

  // False when it has not come about within that many seconds of the window's clock.
  bool runUntil(const std::function<bool()>& reached, double seconds = 600) {
    for (int frames = static_cast<int>(seconds * 60); !reached(); --frames) {
      if (frames == 0 || !stage.errors.empty()) return false;
      stage.frames();
    }
    return true;
  }
  bool runUntil(GameState state) {
    return runUntil([&] { return battle().getGameState() == state || battle().result; }) &&
           battle().getGameState() == state;
  }
  // Whether it was won.
  bool fightToTheEnd() {
    EXPECT_TRUE(runUntil([] { return battle().result.has_value(); }))
        << "stuck in state " << battle().getGameState() << " of round " << battle().currentRound;
    return battle().result && battle().result->won;
  }
};

}  // namespace plorx
