#pragma once

namespace plorx {

// Texts of the system, tasks, tutorial and modules.

// errorconfig_error_text_conf
enum {
  ERROR_Id,
  ERROR_Hint_Content = 2,  // error_text
};

// sysnotice_main_conf
enum {
  GB_Type = 1,
  GB_Content = 3,
  GB_CHAT_CONTENT,
};

// item_ui_num
enum {
  UINUM_uiID,
  UINUM_uiName,
  UINUM_openLv,
  UINUM_lockDesc = 4,
  UINUM_unlockDesc,
  UINUM_openVersion = 7,  // openitv
  UINUM_KaiFangTiShi,     // showunlock
};

// guide_main_conf
enum {
  ForceGuide_id,
  ForceGuide_item_id_1,
  ForceGuide_plot1_id,
  ForceGuide_plot2_id,
  ForceGuide_plot3_id,
  ForceGuide_level_id,
  ForceGuide_trigger_teamlevel,
  ForceGuide_tip_words,
  ForceGuide_trigger_soul_id,
  ForceGuide_trigger_soul_num,
  ForceGuide_trigger_card_id,
};

// guide_prompt_conf
enum {
  Prompt_id,
  Prompt_finish_tag,
  Prompt_get_prize_tag,
  Prompt_force_click,
  Prompt_lead_level_id,
};

// guide_guide_data_conf
enum {
  guideItem_id,  // id
  guideItem_initMyTeam,
  guideItem_StartFightButton,
  guideItem_fulu,
  guideItem_atoiFight,
  guideItem_endFightFinished,
  guideItem_enterFightFinish,
  guideItem_enterFight,
  guideItem_configTeamFinish,
  guideItem_main_offsetx,  // main_offsetx
  cardconfig_ready1,
  cardconfig_ready2,
  cardconfig_cardList,
  config_clickModulefinish,
  config_system_module_id,
  config_system_function_id,  // system_function_id
  guideItem_total,
};

// guide_event_conf
enum {
  GuideEvent_TimeLimit,  // time_limit
  GuideEvent_SceneId,    // scene_id
  GuideEvent_EventType,  // type
  GuideEvent_EventTime,  // action_time
  GuideEvent_DialogId,   // dialog_id
  GuideEvent_CardId,     // card_id
  GuideEvent_SkillId,    // skill_id
  GuideEvent_SkillIcon,  // skill_icon
};

// task_trunk_conf
enum {
  T_ZX_MingZi = 1,   // task_name
  T_ZX_XinXi,        // task_info
  T_ZX_ZhuangTai0,   // state0
  T_ZX_ZhuangTai1,   // state1
  T_ZX_ZhuangTai2,   // state2
  T_ZX_TiaoZhuanId,  // task_goto
  T_ZX_Icon = 17,    // task_icon
};

// task_daily_conf
enum {
  T_MR_MingZi = 1,   // task_name
  T_MR_XinXi,        // task_info
  T_MR_ZhuangTai0,   // state0
  T_MR_ZhuangTai1,   // state1
  T_MR_ZhuangTai2,   // state2
  T_MR_TiaoZhuanId,  // task_goto
  T_MR_Icon = 17,    // task_icon
};

// task_act_conf
enum {
  T_HD_MingZi = 1,   // task_name
  T_HD_XinXi,        // task_info
  T_HD_ZhuangTai0,   // state0
  T_HD_ZhuangTai1,   // state1
  T_HD_ZhuangTai2,   // state2
  T_HD_TiaoZhuanId,  // task_goto
  T_HD_Icon = 17,    // task_icon
};

// task_lilian_conf
enum {
  T_LL_MingZi = 1,   // task_name
  T_LL_XinXi,        // task_info
  T_LL_ZhuangTai0,   // state0
  T_LL_ZhuangTai1,   // state1
  T_LL_ZhuangTai2,   // state2
  T_LL_TiaoZhuanId,  // task_goto
  T_LL_Icon = 17,    // task_icon
};

// task_task_content_conf
enum {
  T_PZ_NeiRong = 1,  // task_content
  T_PZ_INT_Num,      // code_int_num
};

}  // namespace plorx
