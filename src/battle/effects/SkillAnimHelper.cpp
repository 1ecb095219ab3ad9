/*
 * Turns rows of the effect tables into nodes of the scene, and finds those nodes again to end
 * them. A list call breaks down into one call for each id, and the row of that id decides whether
 * the effect becomes a child of a fighter or goes on the map. Nothing here remembers what was
 * placed: removal reads the row again, repeats the choice of place and searches there by tag. So a
 * list has to be removed with an attacker of the same camp, and with the same fighters, as it was
 * added.
 */
#include "battle/effects/SkillAnimHelper.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/EffectRows.h"
#include "battle/effects/SkillAnim.h"
#include "battle/effects/SkillArmature.h"
#include "battle/fighters/special/HeroHuaShen.h"
#include "battle/scene/GameLayer.h"
#include "tables/SkillIds.h"

namespace plorx {
namespace {

const jiNengEffectInfo& rowOf(int effectId) { return EffectRows::getInstance().effect(effectId); }

template <class Call>
void forEffects(int listId, Call call) {
  if (listId <= 0) return;
  for (const int effectId : EffectRows::getInstance().list(listId)) call(effectId);
}

// With kDepthByHeight the depth follows from the effect's own y, so the effect must have its
// position before this is asked. Other values pass through unchanged, including the two attacker
// markers that addOnMap resolves.
int depthOf(const jiNengEffectInfo& row, const Node& effect) {
  return row.zOrder == kDepthByHeight ? depthOnMap(effect.position().y) : row.zOrder;
}

void addOnFighter(FightObject& fighter, const jiNengEffectInfo& row, bool flip, Skill* skill,
                  FightObject* attacker, FuJiaZhuangTai* state) {
  if (row.isArmatureAnim()) {
    const Vec2 point = fighter.getShouJiEffectPosition(row.parts);
    return fighter.addChild(SkillArmature::create(row, skill, attacker, &fighter, point));
  }
  Ref<SkillAnim> effect;
  if (row.isTimingAnim()) {
    // Of the kinds handled here, this one alone is given the state; for the others the argument
    // has no effect.
    effect = make<SkillTimingAnim>(fighter, state, row);
  } else if (row.isFrameAnim()) {
    // An earlier copy goes first, so that the same id does not pile up on a fighter. A removal by
    // id takes the first match alone, and a second copy would outlive it.
    SkillAnimHelper::delShouJiEffectById(row.effect_id, &fighter);
    effect = SkillAnim::createSkillAnim(fighter, row, flip);
    // The cast is tried for this one id. On another kind of fighter it yields null, and the effect
    // plays without a callback.
    auto* raider = row.effect_id == SK_TuDunQiXi ? dynamic_cast<HeroTuXingSun*>(&fighter) : nullptr;
    if (raider) effect->setRemoveSkillAnimCallBack([raider] { raider->removeSkillAnimCallBack(); });
  } else {
    return;
  }
  effect->registerSpriteAnim();
  fighter.addChild(effect, depthOf(row, *effect));
}

void addOnMap(const jiNengEffectInfo& row, Skill* skill, FightObject* attacker,
              FightObject* target) {
  FightLogicManager& battle = FightLogicManager::getInstance();
  GameLayer& layer = battle.gameLayer();
  // A shake is no node. It is handed to the layer and cannot be found by mapEffect afterwards.
  if (row.isActionAnim()) {
    return layer.shakyGameLayer(row.schedueDelay, row.delay, row.directionType);
  }

  const Vec2 point =
      battle.getSkillAnimTargetPosition(row.target, row.parts, target, attacker, skill);
  const Camp camp = campOf(attacker);
  Ref<Node> effect;
  if (row.isFrameAnim()) {
    effect = SkillAnim::createSkillAnimInLayer(row, point, camp == CAMP_ENEMY, campSign(camp));
  } else if (row.isArmatureAnim()) {
    effect = SkillArmature::create(row, skill, attacker, nullptr, point);
  } else {
    return;
  }

  constexpr int kFront = 100;
  int depth = depthOf(row, *effect);
  // Both markers stand for a depth relative to the attacker: with his localZ at 40 the effect gets
  // 40, or 39 to lie behind him. Without an attacker it gets kFront.
  if (depth == kDepthOfAttacker || depth == kDepthBehindAttacker) {
    depth = attacker ? attacker->localZ() - (depth == kDepthBehindAttacker) : kFront;
  }
  layer.addChildonBackground(effect, depth);
}

}  // namespace

void SkillAnimHelper::addSkillAnimWithEffectId(int effectId, Skill* skill, FightObject* attacker,
                                               FightObject* target, int count) {
  if (effectId <= 0) return;
  const jiNengEffectInfo& row = rowOf(effectId);
  if (row.isAddInLayer()) {
    // A hit on three targets calls this with counts 0, 1 and 2. An effect on the map is then added
    // once, for count 0, unless its row wants one at each target. Effects on fighters do not look
    // at the count.
    if (count == 0 || row.target == kPlaceAtEachTarget) addOnMap(row, skill, attacker, target);
  } else if (row.target == kPlaceOnTarget && target && !target->isWall()) {
    // Turned when the attacker stands to the right of the target: 900 against 300 gives true.
    // Without an attacker it stays unturned.
    const bool flip = attacker && attacker->getObjectPosition().x > target->getObjectPosition().x;
    addOnFighter(*target, row, flip, skill, attacker, nullptr);
  } else if (row.target == kPlaceOnAttacker && attacker && attacker->isHeroObject()) {
    // On the attacker himself there are no two positions to compare, so his camp decides the
    // direction.
    addOnFighter(*attacker, row, !attacker->isMyFriendCamp(), skill, attacker, nullptr);
  }
}

void SkillAnimHelper::addSkillAnimWithEffectSeqId(int listId, Skill* skill, FightObject* attacker,
                                                  FightObject* target) {
  forEffects(listId, [&](int id) { addSkillAnimWithEffectId(id, skill, attacker, target); });
}

void SkillAnimHelper::addSkillAnimInHeroWithEffectId(int effectId, FightObject* fighter, bool flip,
                                                     FuJiaZhuangTai* state) {
  if (effectId <= 0 || !fighter) return;
  // No skill goes along, so the frame events of an armature shown this way strike nobody.
  addOnFighter(*fighter, rowOf(effectId), flip, nullptr, nullptr, state);
}

void SkillAnimHelper::addSkillAnimInHeroWithEffectSeqId(int listId, FightObject* fighter, bool flip,
                                                        FuJiaZhuangTai* state) {
  forEffects(listId, [&](int id) { addSkillAnimInHeroWithEffectId(id, fighter, flip, state); });
}

void SkillAnimHelper::addSkillAnimInShieldWithEffectSeqId(int listId, Node* shield, bool flip) {
  // The fighter is found through the shield's parent, so the shield must already hang on him;
  // otherwise nothing is played.
  auto* fighter = shield ? dynamic_cast<FightObject*>(shield->parent()) : nullptr;
  if (!fighter) return;
  forEffects(listId, [&](int id) {
    delShouJiEffectById(id, fighter);
    const Ref<SkillAnim> effect = SkillAnim::createSkillAnim(*fighter, rowOf(id), flip);
    shield->addChild(effect, depthOf(rowOf(id), *effect));
  });
}

void SkillAnimHelper::delShouJiEffectById(int effectId, Node* node) {
  if (SkillEffect* effect = node ? effectOn(*node, effectId) : nullptr) effect->removeSkillAnim();
}

void SkillAnimHelper::delShouJiEffectBySeqId(int listId, Node* node) {
  forEffects(listId, [&](int id) { delShouJiEffectById(id, node); });
}

void SkillAnimHelper::delShouJiEffectBySeqId(int listId, FightObject* attacker,
                                             FightObject* target) {
  forEffects(listId, [&](int id) {
    const jiNengEffectInfo& row = rowOf(id);
    if (row.isAddInLayer()) {
      // The attacker's camp gives the sign of the tag; the target plays no part here.
      if (SkillEffect* effect = mapEffect(id, campOf(attacker))) effect->removeSkillAnim();
    } else if (row.target == kPlaceOnTarget) {
      // A null target is fine, because delShouJiEffectById checks its node.
      delShouJiEffectById(id, target);
    } else if (row.target == kPlaceOnAttacker && attacker && attacker->isHeroObject()) {
      delShouJiEffectById(id, attacker);
    }
  });
}

}  // namespace plorx
