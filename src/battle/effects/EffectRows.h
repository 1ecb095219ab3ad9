#pragma once

#include <map>
#include <string>
#include <vector>

#include "battle/effects/SkillAnimActionProtocol.h"
#include "engine/base/Geometry.h"
#include "tables/JiNengEffectInfo.h"

namespace plorx {

// Where an effect plays: the values of its `target`.
enum EffectPlace {
  kPlaceOnTarget = 1,
  kPlaceAmidTargets = 2,
  kPlaceAtTarget = 3,
  kPlaceAtAttacker = 4,
  kPlaceOnScreen = 5,
  kPlaceOnSummon = 6,
  kPlaceOnAttacker = 8,
  kPlaceAboveTargets = 9,
  kPlaceAtEnemyFront = 10,
  kPlaceAtCloud = 11,
  kPlaceAboveAttacker = 12,
  kPlaceAtEachTarget = 14,
};

// Those values of its `zOrder` that are no depth.
enum { kDepthByHeight = -100, kDepthOfAttacker = -99, kDepthBehindAttacker = -98 };

// A bullet as its row describes it.
struct jiNengBulletInfo {
  enum Touch { kSingle = 1, kPierce, kSplash, kPierceWithEffect, kPierceAndReturn, kFrames };
  enum { Fly_straightLineTrajectory = 1, Fly_curveTrajectories };

  bool isArmature() const { return resourceType != 1; }

  int id = 0;
  int target = 0, parts = 0;  // where an armature goes
  int resourceType = 1, resourceCount = 0;
  std::string resourceName, armature_move_animName, armature_attack_animName;
  double delay = 0;  // milliseconds for each frame
  int repeat_ = 0;
  Vec2 anchorPoint, offsetPoint;
  Rect collisionRegion;  // in per cent of its picture's box
  bool canRotate = false;
  int bulletTouchType = kSingle, ballistic_way = Fly_straightLineTrajectory;
  double speed = 0;  // points in a second of battle time
  int action_seq_id = 0, attack_effect_id = 0, bullet_hurt_effect_id = 0;
};

// The rows of effects, bullets and their actions, each read when it is first asked for. What is
// handed out stays where it is until the logout.
class EffectRows {
 public:
  static EffectRows& getInstance();

  // Throws for an id that the table lacks.
  const jiNengEffectInfo& effect(int effectId);
  // Empty for such an id.
  const std::vector<int>& list(int listId);
  const SkillAnimActionProtocol& steps(int sequenceId);
  // Null for such an id.
  const jiNengBulletInfo* bullet(int bulletId);

 private:
  std::map<int, jiNengEffectInfo> m_effects;
  std::map<int, std::vector<int>> m_lists;
  std::map<int, SkillAnimActionProtocol> m_steps;
  std::map<int, jiNengBulletInfo> m_bullets;
};

}  // namespace plorx
