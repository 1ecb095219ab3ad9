#pragma once

namespace plorx {

// Skills, their texts and the talismans that release them.

// jineng_mian_conf_skill_common_conf
enum {
  JNCSV_Id,
  JNCSV_ChildSkillId,            // child_skill_id
  JNCSV_ChildSkillTriggerType,   // child_skill_trigger
  JNCSV_LengQueShiJian,          // cooling_time
  JNCSV_RuChangLengQueReduced,   // ruchang_cooling_time_reduced
  JNCSV_FaDongJiLv,              // probability
  JNCSV_FaDongJiLv_incremental,  // probability_incremental
  JNCSV_ChangeHp,                // change_hp
  JNCSV_DamageCoefficient,       // damage_coefficient
  JNCSV_BaseDamage,              // base_damage
  JNCSV_DamageUpIncremental,     // damage_up_incremental
  JNCSV_TreatmentCoefficient,    // zhiliao_coefficient
  JNCSV_BaseTreatment,           // base_zhiliao
  JNCSV_TreatmentUpIncremental,  // zhiliao_up_incremental
  JNCSV_Vampire,
  JNCSV_Vampire_Percentage,
  JNCSV_COMM_ID,  // skill_common_id
  JNCSV_SUMMON_LIMIT_NUM,
  JNCSV_SUMMON_KPID_1,        // summon_kapai_id_1
  JNCSV_SUMMON_KPID_2,        // summon_kapai_id_2
  JNCSV_SUMMON_KPID_3,        // summon_kapai_id_3
  JNCSV_JiNengBiaoShi = 22,   // skills_identify
  JNCSV_AttackDistanceLimit,  // attack_distance_limit
  JNCSV_JiNengMuBiao,         // target_camp
  JNCSV_IsNecessarilyHit,     // is_necessarily_hit
  JNCSV_TARGET_FILTER,
  JNCSV_MuBiaoCeLue,  // target_strategy
  JNCSV_bao_han_zhao_huan,
  JNCSV_FanWeiLeiXing,            // scope_type
  JNCSV_FanWeiCanShu,             // range_parameters
  JNCSV_IsEveryTimeChooseTarget,  // is_every_time_choose_target
  JNCSV_GongJiLeiXing,            // attack_type
  JNCSV_HURT_AFTER_STATE,
  JNCSV_StateProb,              // state_prob
  JNCSV_StateProb_Incremental,  // state_prob_incremental
  JNCSV_STATE_CONDITION,
  JNCSV_ZhuangTaiId_1,  // state_1_id
  JNCSV_Choose_State_1_Prob,
  JNCSV_ZhuangTaiId_2,  // state_2_id
  JNCSV_Choose_State_2_Prob,
  JNCSV_IS_TUDUN_SKILL,
  JNCSV_IS_FORBIDDEN_SWXQ,  // shouweixiqi_forbidden
  JNCSV_TuBiaoId,           // skills_icon
  JNCSV_ZhuBeiDongBiaoShi,  // act_pass_iden
  JNCSV_JiNengPriority,     // jineng_priority
  JNCSV_TRIGGERTYPE_1,      // jineng_trigger_type_1
  JNCSV_TRIGGERTYPE_2,      // jineng_trigger_type_2
  JNCSV_JiNengDongZuoMing,  // skills_act_name
  JNCSV_BULLET_ID,
  JNCSV_AttackEffectID,          // attack_effect_id
  JNCSV_IsOnlyShowAttackEffect,  // is_only_show_attack_effect
  JNCSV_HurtEffectID,            // hurt_effect_id
  JNCSV_IsPlayHurtAnim,          // is_play_hurt_anim
  JNCSV_SKILL_STATE,
  JNCSV_ShiFangMusic,  // skill_setoff_voice
  JNCSV_JiZhongMusic,  // skill_attack_voice
  JNCSV_SKILL_WORDS_EFFECT,
  JNCSV_SKILL_HEAD_EFFECT,
  JNCSV_use_vibrate,
};

// jineng_desc_conf
enum {
  JNMS_Id,
  JNMS_MingZi,          // skills_name
  JNMS_DuanMiaoShu,     // skills_short_desc
  JNMS_MiaoShu,         // skills_desc
  JNMS_MiaoShu_Length,  // desc_length
  JNMS_CanShu1,         // value1
  JNMS_DiZeng1,         // add1
  JNMS_CanShu2,         // value2
  JNMS_DiZeng2,         // add2
  JNMS_CanShu3,         // value3
  JNMS_DiZeng3,         // add3
  JNMS_CanShu4,         // value4
  JNMS_DiZeng4,         // add4
  JNMS_CanShu5,         // value5
  JNMS_DiZeng5,         // add5
  JNMS_special1,
  JNMS_special2,
  JNMS_special3,
  JNMS_special4,
  JNMS_special5,
  JNMS_VALUE_LENGTH = 5,
};

// jineng_ofuda_conf
enum {
  OFUDA_SkillId = 1,  // skill_id
  OFUDA_Lv,
  OFUDA_Resources,
};

}  // namespace plorx
