#pragma once

namespace plorx {

// Magic treasures: what they are, and the price of each step of growth and level.

// trump_main_conf
enum {
  MKB_ID,
  MKB_LeiXing,              // type
  MKB_JiHuoShuLiang,        // activate_num
  MKB_ZuHeSuiPianId1,       // group_id_1
  MKB_ZuHeSuiPianId1_Grow,  // grow_up_1
  MKB_ZuHeSuiPianId2,       // group_id_2
  MKB_ZuHeSuiPianId2_Grow,  // grow_up_2
  MKB_ZuHeSuiPianId3,       // group_id_3
  MKB_ZuHeSuiPianId3_Grow,  // grow_up_3
  MKB_ZuHeSuiPianId4,       // group_id_4
  MKB_ZuHeSuiPianId4_Grow,  // grow_up_4
  MKB_ZuHeSuiPianId5,       // group_id_5
  MKB_ZuHeSuiPianId5_Grow,  // grow_up_5
  MKB_MingZi,               // name
  MKB_JiHuoSuiPianId,       // fragment_id
  MKB_ShuoMing,             // desc
  MKB_ChuShiChengZhang,     // origin_grow_up
  MKB_ChengZhangShangXian,  // grow_up_limit
  MKB_DengJiShangXian,      // lv_limit
  MKB_attr_key_list,
  MKB_attr_value_list,       // attr_value_list
  MKB_attr_level_list,       // attr_level_list
  MKB_attr_JNId1,            // attr_skill_1_id
  MKB_JNId1 = 25,            // skills_1_id
  MKB_JNId2,                 // skills_2_id
  MKB_JNId3,                 // skills_3_id
  MKB_TuBiaoZiYuan,          // icon
  MKB_ResourceName = 31,     // resource_name
  MKB_InitRotation = 33,     // init_rotation
  MKB_OpenState,             // open_state
  MKB_PieceFrame,            // piece_frame
  MKB_attr_skill_png,        // trump_attr_skill_png
  MKB_attr_skill_attr_icon,  // trump_attr_skill_attr_icon
};

// trump_color_conf
enum {
  FABAO_COLOR_GROW,  // id
  FABAO_COLOR_COLOR,
  FABAO_COLOR_LEVEL_LIMIT,
  FABAO_COLOR_SUCC_RATIO,
  FABAO_COLOR_RATIO,
  FABAO_COLOR_SKILL_LEVEL,
  FABAO_COLOR_SKILL_COUNT,
  FABAO_COLOR_FRAGMENT,
  FABAO_COLOR_WORLD_EARTH,
  FABAO_COLOR_NEXT_LIN_LI,  // wakan
  FABAO_COLOR_GOLD,
  FABAO_COLOR_GROUP_FRAGMENT,
  FABAO_COLOR_GROUP_WORLD_EARTH,
  FABAO_COLOR_GROUP_WAKAN,
  FABAO_COLOR_GROUP_GOLD,
  FABAO_COLOR_ATTR_COUNT,  // attr_count
};

// trump_level_conf
enum {
  MKSJ_WAKAN = 1,
  MKSJ_GOLD,
  MKSJ_GROUP_WAKAN,
  MKSJ_GROUP_GOLD,
};

}  // namespace plorx
