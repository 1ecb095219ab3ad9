#include "battle/fighters/ElbowRoom.h"

#include <algorithm>
#include <cmath>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"

namespace plorx {
namespace {

// Two who stand closer than this hide one another: side by side, and one behind the other.
constexpr float kWidth = 72, kDepth = 120;
// To either side. Nobody is drawn farther from his place.
constexpr float kShifts[] = {0, -14, 14, -28, 28};
constexpr float kLoyalty = 0.9f;  // a new shift must be that much better than the chosen one
constexpr float kPace = 0.4f;     // of his steps, so that it looks like a part of his way
constexpr float kStride = 10;     // after which he looks around again
constexpr float kLeap = 60;       // a longer step is no walk

struct Footing {
  Vec2 place{-1e6f, 0}, chosenAt = place;
  float shift = 0;
};

// From his place to where those around him are drawn.
std::vector<Vec2> neighboursOf(const FightHero& fighter) {
  std::vector<Vec2> ways;
  for (const FightHero* other : FightLogicManager::getInstance().getTeamManager().everybody()) {
    if (other == &fighter || !other->parent() || other->getTargetIsDie()) continue;
    const Vec2 way = other->position() + other->drawOffset() - fighter.position();
    if (std::abs(way.x) < 2 * kWidth && std::abs(way.y) < kDepth) ways.push_back(way);
  }
  return ways;
}

float crowding(const std::vector<Vec2>& neighbours, float shift) {
  float sum = 0.02f * std::abs(shift) / kWidth;
  for (const Vec2 way : neighbours) {
    sum += std::max(0.f, 1 - std::abs(way.x - shift) / kWidth) * (1 - std::abs(way.y) / kDepth);
  }
  return sum;
}

void choose(const FightHero& fighter, float& shift) {
  const std::vector<Vec2> neighbours = neighboursOf(fighter);
  float least = crowding(neighbours, shift) * kLoyalty;
  for (const float other : kShifts) {
    const float there = crowding(neighbours, other);
    if (there >= least) continue;
    least = there;
    shift = other;
  }
}

}  // namespace

void takeElbowRoom(FightHero& fighter) {
  if (fighter.isWall()) return;
  Footing& footing = fighter.attach<Footing>();
  const Vec2 place = fighter.position();
  const float step = footing.place.distance(place);
  if (step == 0) return;  // who stands does not slide
  footing.place = place;
  if (footing.chosenAt.distance(place) >= kStride) {
    footing.chosenAt = place;
    choose(fighter, footing.shift);
  }
  const float drawn = fighter.drawOffset().x, reach = step > kLeap ? 2 * kWidth : step * kPace;
  fighter.setDrawOffset({drawn + std::clamp(footing.shift - drawn, -reach, reach), 0});
}

}  // namespace plorx
