/*
 * Fills and empties the stores from which a battle's skills draw bullets, effects and halos.
 * Loading calls the init methods, which read the skill and effect tables to find what to build;
 * purge drops it all at the battle's release. The stage belongs to FightLogicManager, through
 * which get reaches it.
 */
#include "battle/skills/SkillStage.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/EffectRows.h"
#include "battle/effects/SkillAnim.h"
#include "battle/effects/SkillArmature.h"
#include "battle/states/StateHaloEffectMgr.h"
#include "tables/columns/Skills.h"
#include "tables/GameData.h"
#include "tables/SkillIds.h"

namespace plorx {

SkillStage& SkillStage::get() { return FightLogicManager::getInstance().skills(); }

// Defined here because the header only forward-declares the pooled types.
SkillStage::SkillStage() = default;
SkillStage::~SkillStage() = default;

void SkillStage::initPoolForSkill(int skillId) {
  constexpr int kBullets = 2;
  const Row skill = GameData::getInstance().getJiNengCSVFile().getRowDataByKey(skillId);
  initEffectPool(skill.whole(JNCSV_AttackEffectID), 1);
  initEffectPool(skill.whole(JNCSV_HurtEffectID), 1);
  const int priority = skill.whole(JNCSV_JiNengPriority);
  if (priority == kPriorityActive) initEffectPool(EFFECT_ID_ZHUDONGJI, 1);
  if (priority == kPriorityPassive) initEffectPool(EFFECT_ID_BEIDONGJI, 1);
  bullets.initPool(skill.whole(JNCSV_BULLET_ID), kBullets);
}

// Adds copies at each call, whatever is already idle, so two skills sharing an effect list get a
// copy each.
void SkillStage::initEffectPool(int effectListId, int copies) {
  EffectRows& rows = EffectRows::getInstance();
  for (const int id : rows.list(effectListId)) {
    const jiNengEffectInfo& row = rows.effect(id);
    for (int copy = 0; copy < copies; ++copy) {
      if (row.isFrameAnim()) frameEffects.put(id, make<SkillAnim>(row));
      if (row.isArmatureAnim()) armatureEffects.put(id, make<SkillArmature>(row));
    }
  }
}

void SkillStage::initHaloPool() {
  constexpr int kOfEachColor = 10;
  for (int color = 1; color <= StateHaloEffectMgr::kColors; ++color) {
    // Only tops up: with 4 idle halos of a colour it makes 6, and a repeated call makes none.
    while (halos.idle(color) < kOfEachColor) {
      halos.put(color, StateHaloEffectMgr::createHalo(color));
    }
  }
}

void SkillStage::purge() {
  bullets.purge();
  frameEffects.clear();
  armatureEffects.clear();
  halos.clear();
}

}  // namespace plorx
