/*
 * Names column positions in the tables of units, heads and titles, for code that picks a field of
 * a row by index. A name without a number takes the value before it plus one, while an explicit
 * number jumps over columns that have no name here. A name inserted in a run therefore shifts the
 * rest of that run, but not what follows the next explicit number.
 */
#pragma once

namespace plorx {

// Everybody who can stand on a battle field, and the player's heads and titles.

// monster_main_conf_comm_conf
enum {
  KPJC_Id,
  KPJC_MingZi,  // role_name
  KPJC_DengJi,  // level
  KPJC_XianJie,
  KPJC_WuXingDengJi,  // element_level
  KPJC_WuLiGongJi,    // physical_attacks
  KPJC_FaShuGongJi,   // spell_attacks
  KPJC_WuLiFangYu,    // physical_defense
  KPJC_FaShuFangYu,   // magic_defense
  KPJC_HP,
  // The increments repeat the order of the five base values, five columns further on:
  // KPJC_WuLiGongJi is 5 and its increment 10, KPJC_HP is 9 and its increment 14.
  KPJC_WuLiGongJi_ShengJi_Jia,   // physical_attacks_level
  KPJC_FaShuGongJi_ShengJi_Jia,  // spell_attacks_level
  KPJC_WuLiFangYu_ShengJi_Jia,   // physical_defense_level
  KPJC_FaShuFangYu_ShengJi_Jia,  // magic_defense_level
  KPJC_HP_ShengJi_Jia,           // hp_level
  KPJC_BaoJi,                    // crit
  KPJC_MingZhong,                // hit
  KPJC_PoJia,                    // sunder_armor
  KPJC_ChuangTou,                // through
  KPJC_KangBao,
  KPJC_ShanBi,     // dodge
  KPJC_MianShang,  // avoid_injury
  KPJC_HpHuiFu,    // hp_restore
  KPJC_BLOOD_SUCKING,
  KPJC_JNId1,       // skills_1_id
  KPJC_JNId2,       // skills_2_id
  KPJC_JNId3,       // skills_3_id
  KPJC_JNId4,       // skills_4_id
  KPJC_PuGongID,    // general_attack_id
  KPJC_BossTag,     // boss_tag
  KPJC_DeathHide,   // death_hide
  KPJC_COMMON_ID1,  // comm_id
  KPJC_JIN_JIAN_MIAN,
  KPJC_MU_JIAN_MIAN,
  KPJC_SHUI_JIAN_MIAN,
  KPJC_HUO_JIAN_MIAN,
  KPJC_TU_JIAN_MIAN,
  KPJC_NAN_JIAN_MIAN,
  KPJC_NV_JIAN_MIAN,
  KPJC_QIAN_PAI_JIAN_MIAN,
  KPJC_ZHONG_PAI_JIAN_MIAN,
  KPJC_HOU_PAI_JIAN_MIAN,
  // The run before this ends at 41, so column 42 has no name.
  KPJC_JieShao1 = 43,  // role_intro1
  KPJC_JieShao2,       // role_intro2
  KPJC_Sexual = 46,
  KpJC_HD1ZhanWei,                // hd1_position
  KPJC_ZhanWei,                   // position
  KPJC_ZhanWei_Sequence,          // position_sequence
  KPJC_WuXing,                    // element
  KPJC_LingHunShiDaoJuId,         // soul_item_id
  KPJC_JiHuoSuoXu,                // soul_item_num
  KPJC_KaPaiZhuanHuanLingHunShi,  // trans_soul_num
  KPJC_DongHuaZiYuan = 57,        // resource_name
  KPJC_TouXiang = 59,             // avatar_name
  KPJC_KaPaiJieSuan,              // card_victory_area
  KPJC_WholeBody,                 // card_whole_body_name
  KPJC_GongJiLeiXing,             // attackstype
  KPJC_DuiHuaZiYuan,              // dialog_resource
  // Jumps from 63 to 77; the columns 64 to 76 have no name here.
  KPJC_ZhiYeLeiXing = 77,         // zhiye_type
  KPJC_ZhiYeDingWei,              // zhiye_dingwei
  KPJC_XUETIAO_PY,                // xuetiao_position_y
  KPJC_DeathMusic,                // death_voice
  KPJC_POSITION_Y_OFFSET,
  KPJC_SIZE_TYPE,
  KPJC_ITV,
  KPJC_ANI_SCALE,
  KPJC_DEFAULT_EQUIP_ID,
  // Level n is column 85 + n, from 86 for the first to 109 for the twenty-fourth. Code that
  // computes the index needs these names to stay in one run.
  KPJC_STAGE_LEVEL_1,
  KPJC_STAGE_LEVEL_2,
  KPJC_STAGE_LEVEL_3,
  KPJC_STAGE_LEVEL_4,
  KPJC_STAGE_LEVEL_5,
  KPJC_STAGE_LEVEL_6,
  KPJC_STAGE_LEVEL_7,
  KPJC_STAGE_LEVEL_8,
  KPJC_STAGE_LEVEL_9,
  KPJC_STAGE_LEVEL_10,
  KPJC_STAGE_LEVEL_11,
  KPJC_STAGE_LEVEL_12,
  KPJC_STAGE_LEVEL_13,
  KPJC_STAGE_LEVEL_14,
  KPJC_STAGE_LEVEL_15,
  KPJC_STAGE_LEVEL_16,
  KPJC_STAGE_LEVEL_17,
  KPJC_STAGE_LEVEL_18,
  KPJC_STAGE_LEVEL_19,
  KPJC_STAGE_LEVEL_20,
  KPJC_STAGE_LEVEL_21,
  KPJC_STAGE_LEVEL_22,
  KPJC_STAGE_LEVEL_23,
  KPJC_STAGE_LEVEL_24,
};

// head_main_conf
enum {
  HeadConfig_player_name = 2,
};

// title_title_conf
enum {
  TITLE_type1 = 2,
  // Five pairs of key and value: pair k has its key at 4 + 2 * k and its value at 5 + 2 * k, so
  // pair 5 is 14 and 15.
  Title_attr_key1 = 6,
  Title_attr_value1,
  // A second spelling of the same column. The next name counts on from this value, 7, so the alias
  // takes up no column and Title_attr_key2 is 8.
  TITLE_attr_value1 = Title_attr_value1,
  Title_attr_key2,
  Title_attr_value2,
  TITLE_attr_value2 = Title_attr_value2,
  Title_attr_key3,
  Title_attr_value3,
  TITLE_attr_value3 = Title_attr_value3,
  Title_attr_key4,
  Title_attr_value4,
  TITLE_attr_value4 = Title_attr_value4,
  Title_attr_key5,
  Title_attr_value5,
  TITLE_attr_value5 = Title_attr_value5,
  TITLE_function,
  TITLE_explain,
};

}  // namespace plorx
