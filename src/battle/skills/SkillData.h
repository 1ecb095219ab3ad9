#pragma once

#include <array>
#include <string>
#include <vector>

#include "battle/states/FuJiaZhuangTaiData.h"
#include "engine/base/Ref.h"
#include "tables/SkillIds.h"

namespace plorx {

// A skill's row at one level, read once and never changed. Times are in milliseconds, chances from
// 0 to 1. Screens that show only its name, icon and description have tables/SkillLook.h.
class SkillData : public Counted {
 public:
  // An id that the table lacks gives a record that is not open.
  static Ref<const SkillData> create(int skillId, int level, bool isChild = false);

  // Learned, and not forbidden in the running battle.
  bool getSkillIsOpen() const;
  int getCommSkillId() const { return m_commSkillId; }
  bool isHarmful() const { return gongJiLeiXing == 1; }
  bool hasAction() const { return !jiNengDongZuoMing.empty() && jiNengDongZuoMing != "0"; }
  bool isActiveSkills() const {
    return zhuBeiDongBiaoShi == kKindActive && jiNengPriority == kPriorityActive;
  }
  bool isPuGongSkills() const { return jiNengPriority == kPriorityNormalAttack; }
  const std::array<int, 3>& getSummonKPIdArr() const { return summon_kp_id_; }
  int getFirstSummonKPId() const { return summon_kp_id_[0]; }

  bool isOpen = false;
  int jiNengId = 0;
  int JiNengDengJi = 0;       // level; 0 is not learned
  bool isChildSkill = false;  // hits only when its parent does
  int m_commSkillId = 0;
  int zhuBeiDongBiaoShi = 0;  // a SkillKind
  int jiNengPriority = 0;     // a SkillPriority
  int jiNengTriggerType_1 = 0, jiNengTriggerType_2 = 0;
  std::string jiNengDongZuoMing;  // the caster's movement; "0" for none
  double lengQueShiJian = 0;      // cool-down; of an active skill the rage that it needs
  double time1 = 0;               // how far it has cooled
  double faDongJiLv = 0;          // chance that it goes off

  double damage_coefficient = 0, base_damage = 0, damage_up_incremental = 0;
  double treatment_coefficient = 0, base_treatment = 0, treatment_up_incremental = 0;
  int vampire = 0;
  double vampire_percentage = 0;
  int shangHaiBiaoShi = 0;  // a DamageClass
  int gongJiLeiXing = 0;    // 1 harmful, 2 helpful
  bool changeHp = false, isNecessarilyHit = false, isPlayHurtAnim = false;

  int muBiaoZhengYing = 0;  // a TargetSide
  int m_targetFilter = 0;   // 1: never the wall
  int muBiaoCeLue = 0;      // strategy
  int fanWeiLeiXing = 0;    // 4: also all within fanWeiCanShu of the one target
  double fanWeiCanShu = 0;
  bool isEveryTimeChooseTarget = false;
  bool attack_distance_limit = false;

  int attackEffecId = 0, hurtEffecId = 0, bulletId = 0;
  bool isonlyShowattackEffect = false;
  int m_release_state = 0;  // not 0: the caster cannot be hit meanwhile
  int use_vibrate = 0;

  int zhuangTaiId = 0;  // the first of its states
  std::vector<StateUnitType> stateListVec;
  std::vector<FuJiaZhuangTaiData> m_stateDataTable;
  double stateProb = 0;
  int m_state_condition = 0;
  bool isHurtAfterState = false;

  int summonLimitNum = 0;
  std::array<int, 3> summon_kp_id_{};
  int childSkillTriggerType = 0;  // a ChildTrigger
  bool isTuDunSkill = false, isForbiddenInSWXQ = false;
  Ref<const SkillData> childSkill;

  std::vector<int> jiNengEffectVec;  // the effects of attackEffecId
  std::string m_shifang_music, m_jizhong_music;
  // Of the close-up of an active skill: the pictures of its words, and the caster's head.
  std::vector<std::string> closeUpWords;
  std::string closeUpHead;
};

// Of a card's or treasure's list of {id, level}: its last normal attack alone.
template <class Entry>
std::vector<Entry> onlyAttackSkill(const std::vector<Entry>& skills) {
  for (auto entry = skills.rbegin(); entry != skills.rend(); ++entry) {
    if (SkillData::create(entry->id, entry->level)->isPuGongSkills()) return {*entry};
  }
  return {};
}

}  // namespace plorx
