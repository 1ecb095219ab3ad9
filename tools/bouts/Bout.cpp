/*
 * Carries one battle from set-up to release and gathers its outcome. fight clears old errors, lets
 * run step the field until there is a result or an error, tears the battle down in both cases, and
 * keeps the first error as the fault. Within a frame the hand acts first, then the engine steps,
 * and the referee looks last.
 */
#include "bouts/Bout.h"

#include <fmt/format.h>

#include "battle/driver/FightLogicManager.h"
#include "bouts/Field.h"
#include "bouts/Hand.h"
#include "bouts/Minutes.h"
#include "bouts/Reach.h"
#include "bouts/Referee.h"
#include "engine/scene/Scene.h"

namespace plorx::bouts {
namespace {

// Five waves that all run out, with their close-ups, are shorter.
constexpr int kMostFrames = 15 * 60 * 60;
constexpr int kFramesAPicture = 60;

void run(Field& field, const BattleSetup& setup, const Conditions& conditions, Referee& referee,
         Outcome& outcome) {
  // Takes its starting count of random draws, so it must exist before the battle begins to draw.
  const Minutes minutes(conditions.trace);
  Hand hand(setup.seed.value_or(0));
  FightLogicManager& battle = startBattle(setup);
  for (; !battle.result; ++outcome.frames) {
    if (outcome.frames == kMostFrames) throw ScriptError("the battle has no outcome");
    if (conditions.restless) hand.beforeFrame(battle);
    field.frame();
    if (!conditions.pictures.empty() && outcome.frames % kFramesAPicture == 0) {
      field.takePicture(fmt::format("{}/{:05}.png", conditions.pictures, outcome.frames));
    }
    // Leaves won, draws and hash at their defaults; only the frames so far are kept.
    if (!field.errors.empty()) return;
    if (conditions.reach) conditions.reach->look(battle);
    // The referee passes over frames in which the hand holds a pause, and the one that brings the
    // result.
    if (!hand.holdsItUp() && !battle.result) referee.afterFrame(battle);
  }
  outcome.won = battle.result->won;
  if (conditions.atResult) conditions.atResult(battle);
  outcome.draws = minutes.draws();
  outcome.hash = minutes.hash();
  // The last chests are still on their way.
  for (int frame = 0; frame < 2 * kFramesAPicture; ++frame) field.frame();
  referee.afterResult(battle);
}

}  // namespace

void leaveBattle(Field& field) {
  FightLogicManager::releaseFightLogicManager();
  Director::get().replaceScene(make<Scene>());
  field.frame();
}

Outcome fight(Field& field, const BattleSetup& setup, const Conditions& conditions) {
  Outcome outcome;
  Referee referee;
  field.errors.clear();
  guarded([&] { run(field, setup, conditions, referee, outcome); });
  leaveBattle(field);
  if (field.errors.empty()) guarded([&] { referee.afterRelease(); });
  if (!field.errors.empty()) outcome.fault = field.errors.front();
  return outcome;
}

}  // namespace plorx::bouts
