/*
 * Times Director::draw() on a fight that has run for 360 frames, with a card that draws nothing,
 * beside the bare work of transforming 4000 corners. The fight is brought to that state once,
 * before the timed loop.
 */
#include <fmt/format.h>

#include "battle/driver/FightLogicManager.h"
#include "battle/scene/GameLayer.h"
#include "bench/Card.h"
#include "bench/Pair.h"
#include "bouts/Field.h"
#include "bouts/MatchUps.h"
#include "engine/base/Guard.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/nodes/Sprite.h"
#include "features/fight/FightScene.h"
#include "runtime/Texts.h"

namespace plorx::bench {
namespace {

constexpr int kEffects = 40;
constexpr int kFrames = 6 * 60;  // until both sides are in the thick of it
constexpr size_t kQuads = 1000;  // of the bare work

// Five against five with the HUD, and so many effects besides their own.
void drawAFight(benchmark::State& state) {
  Card card;
  bouts::Field field(installed(), true);
  LayoutLoader::get().setTexts(findText);
  FightLogicManager& battle = FightLogicManager::prepare(bouts::randomBattle(fight_type_jingji, 1));
  loadFightScene();
  for (int i = 0; i < kFrames; ++i) field.frame();
  // An error in the fight ends the benchmark here, before a broken scene is measured.
  if (!field.errors.empty()) throw ScriptError(field.errors.front());
  for (int i = 0; i < kEffects; ++i) {
    const Ref<Sprite> effect = Sprite::create(fmt::format("ty_sg_{}.png", i));
    // The first coordinate runs from 0 to 39 / 40 = 0.975.
    effect->setPosition(battle.gameLayer().screenPoint(static_cast<float>(i) / kEffects, 300));
    battle.gameLayer().addChildonBackground(effect, i);
  }
  Director& director = Director::get();
  director.setRenderer(&card);
  director.draw();  // paints every picture once
  for (auto _ : state) director.draw();
  // The director is not owned by this function but the card is, so the pointer is taken back
  // before the card goes.
  director.setRenderer(nullptr);
}

void placeCorners(benchmark::State& state) {
  std::vector<Vertex> corners(4 * kQuads);
  const Transform toWorld;
  for (auto _ : state) {
    for (Vertex& corner : corners) corner.position = toWorld.apply(corner.uv);
    benchmark::DoNotOptimize(corners.data());
  }
}

const Pair kFight("collect and batch a fight's frame", drawAFight, placeCorners,
                  {.nanoseconds = 2e6});

}  // namespace
}  // namespace plorx::bench
