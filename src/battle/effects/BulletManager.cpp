/*
 * Launches the bullets of a battle and uses them again. For each target, createBullet takes an
 * idle bullet of that id or makes one, lists it as flying, puts it on the map and launches it.
 * When it ends, removeBulletInMgr takes it off the map, lets it report and returns it to the idle
 * ones.
 */
#include "battle/effects/BulletManager.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/BulletArmature.h"
#include "battle/effects/EffectRows.h"
#include "battle/effects/SpriteBullets.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SpecialSkills.h"

namespace plorx {
namespace {

constexpr int kDepth = 100;

Ref<BulletBase> createBulletObject(const jiNengBulletInfo& row) {
  if (row.isArmature()) return make<BulletArmature>(row);
  return BulletCollisionRealTime::create(row);
}

// Those that fly in swarms.
int poolSize(int bulletId, int asked) {
  switch (bulletId) {
    case 20012:
    case 20017:
    case 20220:
    case 90130:
      return 10;
    case 90041:
      return 5;
    default:
      return asked;
  }
}

}  // namespace

BulletManager::BulletManager() = default;
BulletManager::~BulletManager() = default;

void BulletManager::createBullet(int bulletId, FightObject* attacker, Vec2 start, bool canAddStatus,
                                 Skill& skill) {
  const jiNengBulletInfo* row = EffectRows::getInstance().bullet(bulletId);
  // An unknown id launches nothing.
  if (!row) return;
  using enum jiNengBulletInfo::Touch;
  const int touch = row->bulletTouchType;
  Targets targets = skill.getSkillTargetArray();
  if (!row->isArmature()) {
    if (touch == kPierce || touch == kPierceWithEffect || touch == kPierceAndReturn) {
      // One bullet without a target, however many the skill has.
      targets = {nullptr};
    } else if (touch != kSplash && skill.special().oneBulletEachHit) {
      targets = skill.targetOfThisHit() ? Targets{skill.targetOfThisHit()} : Targets{};
    }
  }

  for (FightObject* target : targets) {
    const Ref<BulletBase> bullet =
        m_idle.takeOr(bulletId, [&] { return createBulletObject(*row); });
    if (!bullet) return;
    // Listed before its launch, since removeBulletInMgr ignores a bullet it does not find here.
    m_flying.push_back(bullet);
    FightLogicManager::getInstance().gameLayer().addChildonBackground(bullet, kDepth);
    bullet->launch({attacker, target, &skill, start, canAddStatus});
  }
}

void BulletManager::initPool(int bulletId, int count) {
  const jiNengBulletInfo* row = EffectRows::getInstance().bullet(bulletId);
  // For the ids in poolSize the count asked for is overridden: 3 of 20012 become 10.
  for (int i = 0; row && i < poolSize(bulletId, count); ++i) {
    m_idle.put(bulletId, createBulletObject(*row));
  }
}

void BulletManager::removeBulletInMgr(BulletBase& bullet) {
  // Keeps the bullet alive once the list has let go of it.
  const Ref<BulletBase> ended(&bullet);
  if (!std::erase(m_flying, ended)) return;
  bullet.removeFromParent();
  bullet.reportEnd();
  // Last, so that a launch set off by reportEnd cannot take this bullet while it is still
  // reporting.
  m_idle.put(bullet.getBulletID(), ended);
}

void BulletManager::removeAllBullet() {
  while (!m_flying.empty()) removeBulletInMgr(*m_flying.front());
}

void BulletManager::purge() {
  for (const Ref<BulletBase>& bullet : std::exchange(m_flying, {})) bullet->removeFromParent();
  m_idle.clear();
}

}  // namespace plorx
