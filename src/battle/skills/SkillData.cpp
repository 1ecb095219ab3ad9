/*
 * Turns a skill's table row into a shared, read-only record. SkillData::create looks in a cache
 * held by the current ScriptMgr, and on a miss readSkill fills a new record group by group, then
 * fetches the child skill through create again. The order of the groups matters: level and id are
 * set before any column is read, and readLooks needs the attackEffecId that readHit stores.
 * Chances and coefficients are scaled here, so later code works with plain fractions.
 */
#include "battle/skills/SkillData.h"

#include <fmt/core.h>

#include <map>
#include <sstream>
#include <tuple>

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/EffectRows.h"
#include "engine/base/Guard.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Skills.h"
#include "tables/GameData.h"
#include "tables/SkillLook.h"

namespace plorx {
namespace {

struct KnownSkills {
  // By id, level and whether it is a child. Null while it is being read.
  std::map<std::tuple<int, int, bool>, Ref<const SkillData>> records;
};

void readRelease(SkillData& skill, const Row& row) {
  skill.m_commSkillId = row.whole(JNCSV_COMM_ID);
  skill.zhuBeiDongBiaoShi = row.whole(JNCSV_ZhuBeiDongBiaoShi);
  skill.jiNengPriority = row.whole(JNCSV_JiNengPriority);
  skill.jiNengTriggerType_1 = row.whole(JNCSV_TRIGGERTYPE_1);
  skill.jiNengTriggerType_2 = row.whole(JNCSV_TRIGGERTYPE_2);
  skill.jiNengDongZuoMing = row.text(JNCSV_JiNengDongZuoMing);
  skill.lengQueShiJian = row.number(JNCSV_LengQueShiJian, 0);
  skill.time1 = row.number(JNCSV_RuChangLengQueReduced, 0);
  // The column is in percent, so 35 becomes 0.35. The level must already be set, since atLevel
  // picks the value by it.
  skill.faDongJiLv = atLevel(row, JNCSV_FaDongJiLv, skill.JiNengDengJi) / 100;
  skill.m_release_state = row.whole(JNCSV_SKILL_STATE);
  skill.attack_distance_limit = row.whole(JNCSV_AttackDistanceLimit) == 1;
  skill.summonLimitNum = row.whole(JNCSV_SUMMON_LIMIT_NUM);
  skill.summon_kp_id_ = {row.whole(JNCSV_SUMMON_KPID_1), row.whole(JNCSV_SUMMON_KPID_2),
                         row.whole(JNCSV_SUMMON_KPID_3)};
  skill.isTuDunSkill = row.whole(JNCSV_IS_TUDUN_SKILL) == 1;
  skill.isForbiddenInSWXQ = row.whole(JNCSV_IS_FORBIDDEN_SWXQ) == 1;
}

void readTargeting(SkillData& skill, const Row& row) {
  skill.muBiaoZhengYing = row.whole(JNCSV_JiNengMuBiao);
  skill.m_targetFilter = row.whole(JNCSV_TARGET_FILTER);
  skill.muBiaoCeLue = row.whole(JNCSV_MuBiaoCeLue);
  skill.fanWeiLeiXing = row.whole(JNCSV_FanWeiLeiXing);
  skill.fanWeiCanShu = row.number(JNCSV_FanWeiCanShu, 0);
  skill.isEveryTimeChooseTarget = row.whole(JNCSV_IsEveryTimeChooseTarget) == 1;
}

void readHit(SkillData& skill, const Row& row) {
  // Coefficients are stored in ten-thousandths: 12000 gives 1.2. The base and incremental values
  // are taken unscaled.
  skill.damage_coefficient = row.number(JNCSV_DamageCoefficient, 0) / 10000;
  skill.base_damage = row.number(JNCSV_BaseDamage, 0);
  skill.damage_up_incremental = row.number(JNCSV_DamageUpIncremental, 0);
  skill.treatment_coefficient = row.number(JNCSV_TreatmentCoefficient, 0) / 10000;
  skill.base_treatment = row.number(JNCSV_BaseTreatment, 0);
  skill.treatment_up_incremental = row.number(JNCSV_TreatmentUpIncremental, 0);
  skill.vampire = row.whole(JNCSV_Vampire);
  skill.vampire_percentage = row.number(JNCSV_Vampire_Percentage, 0);
  skill.shangHaiBiaoShi = row.whole(JNCSV_JiNengBiaoShi);
  skill.gongJiLeiXing = row.whole(JNCSV_GongJiLeiXing);
  skill.changeHp = row.whole(JNCSV_ChangeHp) == 1;
  skill.isNecessarilyHit = row.whole(JNCSV_IsNecessarilyHit) == 1;
  skill.isPlayHurtAnim = row.whole(JNCSV_IsPlayHurtAnim) == 1;
  skill.attackEffecId = row.whole(JNCSV_AttackEffectID);
  skill.hurtEffecId = row.whole(JNCSV_HurtEffectID);
  skill.bulletId = row.whole(JNCSV_BULLET_ID);
  skill.isonlyShowattackEffect = row.whole(JNCSV_IsOnlyShowAttackEffect) == 1;
  skill.use_vibrate = row.whole(JNCSV_use_vibrate);
}

void readStates(SkillData& skill, const Row& row) {
  skill.stateListVec = readStateChoices(row, JNCSV_ZhuangTaiId_1);
  if (!skill.stateListVec.empty()) skill.zhuangTaiId = skill.stateListVec.front().state_id;
  for (const StateUnitType& choice : skill.stateListVec) {
    // Pushed in the order of stateListVec, so an index means the same state in both vectors.
    skill.m_stateDataTable.push_back(
        FuJiaZhuangTaiData::create(choice.state_id, skill.JiNengDengJi));
  }
  skill.stateProb = atLevel(row, JNCSV_StateProb, skill.JiNengDengJi) / 10000;
  skill.m_state_condition = row.whole(JNCSV_STATE_CONDITION);
  skill.isHurtAfterState = row.whole(JNCSV_HURT_AFTER_STATE) == 1;
}

void readLooks(SkillData& skill, const Row& row) {
  skill.jiNengEffectVec = EffectRows::getInstance().list(skill.attackEffecId);
  SkillLook look = readSkillLook(GameData::getInstance(), skill.jiNengId);
  skill.m_shifang_music = std::move(look.castSound);
  skill.m_jizhong_music = std::move(look.hitSound);
  std::istringstream words(row.text(JNCSV_SKILL_WORDS_EFFECT));
  // Empty pieces and "0" are dropped: "a,,0,b" leaves a and b. The head is read only if some word
  // remains.
  for (std::string word; std::getline(words, word, ',');) {
    if (!word.empty() && word != "0") skill.closeUpWords.push_back(word);
  }
  if (!skill.closeUpWords.empty()) skill.closeUpHead = row.text(JNCSV_SKILL_HEAD_EFFECT);
}

// Under these triggers the child settles its own hits, so readSkill does not mark it isChildSkill.
// Under the others, such as kChildWithParent, it is marked.
bool hitsByItself(int childTrigger) {
  return childTrigger == kChildAfterEachHit || childTrigger == kChildAtFrameEvent ||
         childTrigger == kChildAtEffectHit || childTrigger == kChildOnItsOwn;
}

Ref<const SkillData> readSkill(int id, int level, bool isChild) {
  const Ref<SkillData> skill = make<SkillData>();
  skill->jiNengId = id;
  skill->JiNengDengJi = boundedLevel(level);
  skill->isChildSkill = isChild;
  const Row row = GameData::getInstance().getJiNengCSVFile().getRowDataByKey(id);
  // An id without a row still gives a record with its id, level and child flag. It stays closed
  // because isOpen is set only below.
  if (!row) return skill;

  // Judged by the level as passed, not the bounded one. At level 0 the row is still read in full,
  // but the record is not open.
  skill->isOpen = level > 0;
  readRelease(*skill, row);
  readTargeting(*skill, row);
  readHit(*skill, row);
  readStates(*skill, row);
  readLooks(*skill, row);
  if (const int child = row.whole(JNCSV_ChildSkillId)) {
    skill->childSkillTriggerType = row.whole(JNCSV_ChildSkillTriggerType);
    // Going through create shares the child's record and lets a loop of children be noticed there.
    skill->childSkill =
        SkillData::create(child, level, !hitsByItself(skill->childSkillTriggerType));
  }
  return skill;
}

}  // namespace

Ref<const SkillData> SkillData::create(int skillId, int level, bool isChild) {
  auto& records = ScriptMgr::current().get<KnownSkills>().records;
  // The null entry goes in before reading, as a mark that this key is in progress. Reading a child
  // may insert more entries meanwhile; a std::map keeps place valid through that.
  const auto [place, isNew] = records.try_emplace({skillId, level, isChild});
  if (isNew) {
    try {
      place->second = readSkill(skillId, level, isChild);
    } catch (...) {
      // Without this the null mark would stay, and the next request would report a loop instead of
      // trying the read again.
      records.erase(place);
      throw;
    }
  }
  // Null here means that the key is still being read further up the call chain. If skill 5 has
  // child 6 and 6 has child 5, the reads come back to an unfinished key and throw, and each level
  // on the way out erases its own entry.
  if (!place->second) throw ScriptError(fmt::format("skill {} is its own child", skillId));
  return place->second;
}

bool SkillData::getSkillIsOpen() const {
  // The battle type is asked at each call, because the cached record is not tied to a battle.
  return isOpen &&
         !(isForbiddenInSWXQ && FightLogicManager::getInstance().levelType == fight_type_huodong1);
}

}  // namespace plorx
