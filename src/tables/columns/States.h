/*
 * Gives names to column positions of two configuration tables, so that code can pick a field of a
 * row by name instead of by number. Both enums count up from 0 without a gap, so the place of a
 * name in its list is its value, and a line added or removed in the middle shifts everything below
 * it. The enums are unscoped: their names share the namespace, and each has to be unique there.
 */
#pragma once

namespace plorx {

// What a skill leaves on a fighter, and what the abnormal kinds allow.

// jineng_status_conf
enum {
  STATE_ID,
  STATE_Schedue_Delay,  // schedule_delay
  STATE_Parameter_Trigger_Type,
  STATE_Trigger_Parameter_Trigger_Type,  // trigger_para_trigger_type
  STATE_END_TRIGGER_TYPE,
  STATE_Effect_Type,
  // Five blocks of four columns begin here: data type, type, value, increment. Block k starts at 6
  // + 4 * (k - 1), so the fifth starts at 22 and STATE_Parameter_5 is 24.
  STATE_Parameter_Data_Type_1,
  STATE_Parameter_Type_1,
  STATE_Parameter_1,
  STATE_Parameter_1_Up_Incremental,
  STATE_Parameter_Data_Type_2,
  STATE_Parameter_Type_2,
  STATE_Parameter_2,
  STATE_Parameter_2_Up_Incremental,
  STATE_Parameter_Data_Type_3,
  STATE_Parameter_Type_3,
  STATE_Parameter_3,
  STATE_Parameter_3_Up_Incremental,
  STATE_Parameter_Data_Type_4,
  STATE_Parameter_Type_4,
  STATE_Parameter_4,
  STATE_Parameter_4_Up_Incremental,
  STATE_Parameter_Data_Type_5,
  STATE_Parameter_Type_5,
  STATE_Parameter_5,
  STATE_Parameter_5_Up_Incremental,
  STATE_Parameter_COEFFICIENT,
  STATE_AbnormalId,           // abnormal_state_id
  STATE_Use_TYEffect,         // use_ty_texiao
  STATE_Child_ID,             // child_state_id
  STATE_Child_Choose_Prob_1,  // choose_state_1_prob
  STATE_Child_ID_2,           // child_state_id_2
  STATE_Child_Choose_Prob_2,  // choose_state_2_prob
  STATE_TIME,
  STATE_TIME_Up_Incremental,
  STATE_NUM_INTERVAL,  // num_intervals
  STATE_Update_Now,    // updatenow
  STATE_IS_CAN_SUPERPOSITION,
  STATE_Superposition_Times_Limit,
  STATE_TriggerSkill_ID,  // trigger_skills_id
  STATE_GuoChang_DISAPPEAR,
  STATE_DIE_DISAPPEAR,
  STATE_Immune_Physical_Damage,
  STATE_Immune_Physical_Damage_Probability,
  STATE_Immune_Spell_Damage,
  STATE_Immune_Spell_Damage_Probability,
  STATE_Immune_NegativeState,             // immune_negative_state
  // Four blocks of three columns, starting at 47, 50, 53 and 56. Stepping from one to the next by
  // 3 works only while they stay side by side.
  STATE_Immune_State_Id_1,                // immune_yc_state_type_1
  STATE_Immune_State_Probability_1,       // immune_yc_probability_1
  STATE_Immune_State_Prob_Incremental_1,  // immune_yc_prob_incremental_1
  STATE_Immune_State_Id_2,                // immune_yc_state_type_2
  STATE_Immune_State_Probability_2,       // immune_yc_probability_2
  STATE_Immune_State_Prob_Incremental_2,  // immune_yc_prob_incremental_2
  STATE_Immune_State_Id_3,                // immune_yc_state_type_3
  STATE_Immune_State_Probability_3,       // immune_yc_probability_3
  STATE_Immune_State_Prob_Incremental_3,  // immune_yc_prob_incremental_3
  STATE_Immune_State_Id_4,                // immune_yc_state_type_4
  STATE_Immune_State_Probability_4,       // immune_yc_probability_4
  STATE_Immune_State_Prob_Incremental_4,  // immune_yc_prob_incremental_4
  STATE_PiaoZi_1,
  STATE_ENTER_Effect_ID,
  STATE_Effect_ID,
  STATE_EXIT_Effect_ID,
  STATE_EFFECT_TRIGGER_TYPE,
  STATE_TRIGGER_Effect_ID,
  STATE_HALO_TYPE,
  STATE_rebound_init,
  STATE_rebound_delta,
};

// jineng_abnormal_state_conf
enum {
  // Counting starts again at 0, so STATE_YC_ID equals STATE_ID. The compiler takes either name as
  // an index, whichever table the row comes from.
  STATE_YC_ID,  // id
  STATE_RELEASE_INITIATIVE_ATTACK,
  STATE_RELEASE_PASSIVE_ATTACK,
  STATE_RELEASE_FanJi,
  STATE_RELEASE_GENERAL_ATTACK,
  STATE_BE_ACTIVE_ATTACK,
  STATE_PASSIVE_ATTACK,
  STATE_BE_FanJi,
  STATE_BE_GENERAL_ATTACK,
  STATE_ACTIVE_SKILLS_COOLING,
  STATE_PASSIVE_COOLING,
  STATE_GENERAL_ATTACK_COOLING,
  STATE_Hurt_ANIM,
  STATE_Wait_ANIM,
  STATE_MOVE_ANIM,
  STATE_ImDodge,
  STATE_ImRepel,       // im_repel
  STATE_YC_EFFECT_ID,  // yczt_effect_id
};

}  // namespace plorx
