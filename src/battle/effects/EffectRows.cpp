/*
 * Reads the rows for effects, effect lists, steps and bullets when they are first asked for, and
 * keeps them by id. What it hands out are references and pointers into its maps. They stay valid
 * while more rows are added, because a std::map does not move its entries, and each bullet relies
 * on that by keeping references to its row and steps.
 */
#include "battle/effects/EffectRows.h"

#include <fmt/core.h>

#include "battle/driver/FightConstData.h"
#include "engine/base/Guard.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Effects.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

template <class Record, class Read>
const Record& remembered(std::map<int, Record>& known, int id, Read read) {
  // read runs only for a new id and before anything is stored, so a read that throws leaves no
  // entry and the next call tries again.
  const auto found = known.find(id);
  return found != known.end() ? found->second : known.emplace(id, read()).first->second;
}

// A box that is larger than its picture begins earlier by half the excess, and loses that half.
void trim(float& origin, float& size) {
  // An origin of 10 with a size of 160 has an excess of 60 and becomes -20 with 130. Sizes up to
  // 100 stay as they are.
  const float excess = std::max(0.f, size - 100);
  origin -= excess / 2;
  size -= excess / 2;
}

jiNengBulletInfo readBullet(int id, const Row& row) {
  const auto value = [&](int col) { return static_cast<float>(row.whole(col)); };
  // The table gives anchor points in hundredths, so 50 becomes 0.5.
  jiNengBulletInfo bullet{
      .id = id,
      .target = row.whole(BULLET_TARGET),
      .parts = row.whole(BULLET_PARTS),
      .resourceType = row.whole(BULLET_RESOURCTYPE),
      .resourceCount = row.whole(BULLET_RESCOUNT),
      .resourceName = row.text(BULLET_RESNAME),
      .armature_move_animName = row.text(BULLET_ARMATURE_MOVE_ANIMNAME),
      .armature_attack_animName = row.text(BULLET_ARMATURE_ATTACK_ANIMNAME),
      .delay = row.number(BULLET_DELAY, 0),
      .repeat_ = row.whole(BULLET_REPEAT),
      .anchorPoint = {value(BULLET_ANCHORPOINT_X) / 100, value(BULLET_ANCHORPOINT_Y) / 100},
      .offsetPoint = {value(BULLET_POSITION_X), value(BULLET_POSITION_Y)},
      .collisionRegion = {value(BULLET_ORIGIN_X), value(BULLET_ORIGIN_Y), value(BULLET_SIZE_WIDTH),
                          value(BULLET_SIZE_HEIGHT)},
      .canRotate = row.whole(BULLET_ROTATE) != 0,
      .bulletTouchType = row.whole(BULLET_TOUCHTYPE),
      .ballistic_way = row.whole(BULLET_BALLISTICTYPE),
      .speed = row.whole(BULLET_SPEED) / INIT_TIMESACLE,
      .action_seq_id = row.whole(BULLET_ACTION_SEQ_ID),
      .attack_effect_id = row.whole(BULLET_ATTACK_EFFECT_ID),
      .bullet_hurt_effect_id = row.whole(BULLET_BULLET_HURT_EFFECT_ID)};
  trim(bullet.collisionRegion.x, bullet.collisionRegion.width);
  trim(bullet.collisionRegion.y, bullet.collisionRegion.height);
  // BulletArmature divides by the speed, so such a row is refused when it is read and not only in
  // flight.
  if (bullet.isArmature() && bullet.speed <= 0) {
    throw ScriptError(fmt::format("animeffect_bullet_conf: armature {} has no speed", id));
  }
  return bullet;
}

}  // namespace

EffectRows& EffectRows::getInstance() { return ScriptMgr::current().get<EffectRows>(); }

const jiNengEffectInfo& EffectRows::effect(int effectId) {
  return remembered(m_effects, effectId, [&] {
    jiNengEffectInfo effect;
    GameData::getInstance().setJiNengEffectInfo(effectId, effect);
    return effect;
  });
}

const std::vector<int>& EffectRows::list(int listId) {
  return remembered(m_lists, listId, [&] {
    std::vector<int> ids;
    // An id of 0 or less means no effects, and this empty list is remembered as well.
    if (listId <= 0) return ids;
    const Row row = GameData::getInstance().getJiNengShouJiIdFile().getRowDataByKey(listId);
    // The first column that is not positive ends the list: 5, 8, 0, 9 gives 5 and 8.
    for (int col = JNSJID_id1; col <= JNSJID_LENGTH && row.whole(col) > 0; ++col) {
      ids.push_back(row.whole(col));
    }
    return ids;
  });
}

const SkillAnimActionProtocol& EffectRows::steps(int sequenceId) {
  return remembered(m_steps, sequenceId, [&] { return SkillAnimActionProtocol(sequenceId); });
}

const jiNengBulletInfo* EffectRows::bullet(int bulletId) {
  if (const auto known = m_bullets.find(bulletId); known != m_bullets.end()) return &known->second;
  const Row row = GameData::getInstance().getJiNengBulletConfFile().getRowDataByKey(bulletId);
  // Null is not remembered, so a missing id is looked up again each time.
  if (bulletId <= 0 || !row) return nullptr;
  return &m_bullets.emplace(bulletId, readBullet(bulletId, row)).first->second;
}

}  // namespace plorx
