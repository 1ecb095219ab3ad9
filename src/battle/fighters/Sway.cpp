#include "battle/fighters/Sway.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "battle/fighters/FightHero.h"
#include "engine/scene/Director.h"
#include "tables/AnimPositions.h"

namespace plorx {
namespace {

constexpr float kPush = 6;
constexpr double kPushSeconds = 0.12;  // as the player sees it, at any speed of the battle
constexpr float kPull = 400;           // of the place above him, on who is being lifted
constexpr float kGravity = 5000;       // points per second, each second

struct Sway {
  float push = 0;
  double pushLeft = 0;
  // How far above its place the figure is drawn, and how fast it rises.
  float height = 0, speed = 0;
  float lifted = 0;  // its place above the ground

  void show(const FightHero& fighter) const {
    // The first half of the time it stays there.
    const auto share = static_cast<float>(std::min(2 * pushLeft / kPushSeconds, 1.0));
    fighter.armature->setDrawOffset({push * share, height});
    fighter.armature->shiftBone(fighter.armature->bones().yinying, {0, -height - lifted});
  }
};

void fall(Sway& sway, float seconds) {
  sway.speed = std::min(sway.speed, 0.f) - kGravity * seconds;
  sway.height = std::max(sway.height + sway.speed * seconds, 0.f);
  if (sway.height == 0) sway.speed = 0;
}

void rise(Sway& sway, float seconds) {
  const float brake = 2 * std::sqrt(kPull);  // it gets there without swinging
  sway.speed -= (kPull * sway.height + brake * sway.speed) * seconds;
  sway.height = std::min(sway.height + sway.speed * seconds, 0.f);
}

}  // namespace

void jolt(FightHero& struck, const FightObject& attacker) {
  if (struck.isWall()) return;
  const FightHero* striker = attacker.asHero();
  const bool fromTheRight =
      striker ? striker->position().x > struck.position().x : struck.getObjectCamp() == CAMP_FRIEND;
  Sway& sway = struck.attach<Sway>();
  sway.push = fromTheRight ? -kPush : kPush;
  sway.pushLeft = kPushSeconds;
}

void followLift(FightHero& fighter, float up) {
  Sway& sway = fighter.attach<Sway>();
  sway.height -= up;
  sway.lifted += up;
  sway.show(fighter);
}

void land(FightHero& fighter) {
  if (!fighter.armature) return;
  fighter.armature->setPosition({});
  Sway* const sway = fighter.attached<Sway>();
  if (!sway) return;
  sway->height += std::exchange(sway->lifted, 0.f);
  sway->show(fighter);
}

float heightInTheAir(const FightHero& fighter) {
  const Sway* const sway = fighter.attached<Sway>();
  return sway ? sway->lifted : 0;
}

void swayFigure(FightHero& fighter, double seconds) {
  Sway* const sway = fighter.attached<Sway>();
  if (!sway || !fighter.armature) return;
  sway->pushLeft = std::max(sway->pushLeft - seconds / Director::get().timeScale(), 0.0);
  (sway->height > 0 ? fall : rise)(*sway, static_cast<float>(seconds));
  sway->show(fighter);
}

}  // namespace plorx
