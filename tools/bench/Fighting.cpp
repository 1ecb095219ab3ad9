/*
 * Measures the cost of fighting in two ways: single frames while a battle is under way, and a
 * battle from its start to its result. The bare halves step a field on which no battle was
 * started, so the difference is what the fight adds. Both kinds of battle come from the same
 * setup, with health raised far enough to last to the time limit.
 */
#include <array>

#include "battle/driver/FightLogicManager.h"
#include "bench/Pair.h"
#include "bouts/Bout.h"
#include "bouts/Field.h"
#include "cardmaker/CardMaker.h"
#include "msgcomm.pb.h"
#include "names/originalRes_background.h"
#include "tables/Attributes.h"
#include "tables/GameData.h"

namespace plorx::bench {
namespace {

constexpr int kSeconds = 180, kFramesASecond = 60;

// Nobody of them falls before the time is up.
MsgCommTeam lasting(const std::array<int, 5>& units, int treasure) {
  constexpr int kLevel = 60, kHealth = 10'000'000;
  GameTables& tables = GameData::getInstance();
  MsgCommTeam team = makeTeam(tables, units, kLevel);
  for (MsgCardUnit& card : *team.mutable_card_list()) {
    for (MsgAttrUnit& attribute : *card.mutable_attr_list()->mutable_key_value()) {
      if (attribute.attr_key() == ENM_ATTR_HP) attribute.set_attr_value(kHealth);
    }
  }
  (*team.add_trump_list() = makeTreasure(tables, treasure, kLevel, 50)).set_is_fight(1);
  return team;
}

FightLogicManager& startLongBattle() {
  const MsgCommTeam own = lasting({1, 9001, 9006, 9012, 9013}, 40003),
                    enemy = lasting({2, 9003, 9004, 9005, 9010}, 40004);
  BattleSetup setup = BattleSetup::against(fight_type_cave, enemy, res::cj_004);
  setup.setTeam(own);
  setup.level.setSummonInfo(summonsOf(GameData::getInstance(), own, enemy));
  setup.level.timeLimits = {kSeconds};
  setup.autoFight = true;
  // A fixed seed keeps chance from making one battle dearer than the next.
  setup.seed = 1;
  return startBattle(setup);
}

void frameOfFight(benchmark::State& state) {
  bouts::Field field(installed());
  const FightLogicManager* battle = nullptr;
  for (auto _ : state) {
    // On the first round, and whenever a battle has left ZhanDouState, a new one is begun. The
    // clock stands still until it is in that state, so neither the start nor the lead-in is
    // measured.
    if (!battle || battle->getGameState() != ZhanDouState) {
      state.PauseTiming();
      bouts::leaveBattle(field);
      battle = &startLongBattle();
      while (battle->getGameState() != ZhanDouState) field.frame();
      state.ResumeTiming();
    }
    field.frame();
  }
}

void emptyFrame(benchmark::State& state) {
  bouts::Field field(installed());
  for (auto _ : state) field.frame();
}

const Pair kFrame("a frame: ten cards, two treasures", frameOfFight, emptyFrame,
                  {.nanoseconds = 15e3});

void wholeBattle(benchmark::State& state) {
  bouts::Field field(installed());
  for (auto _ : state) {
    for (const FightLogicManager& battle = startLongBattle(); !battle.result;) field.frame();
    bouts::leaveBattle(field);
  }
}

void emptyMinutes(benchmark::State& state) {
  bouts::Field field(installed());
  for (auto _ : state) {
    for (int frame = 0; frame < kSeconds * kFramesASecond; ++frame) field.frame();
  }
}

// The goal of 0.18 s over 180 * 60 = 10800 frames is about 16.7 microseconds a frame.
const Pair kBattle("a battle of three minutes", wholeBattle, emptyMinutes, {.nanoseconds = 0.18e9});

}  // namespace
}  // namespace plorx::bench
