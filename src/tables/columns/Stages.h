#pragma once

namespace plorx {

// Stages and the dialogues that a battle shows.

// instance_main_conf
enum {
  CHAPTER_LevelId,    // id
  CHAPTER_ChapterId,  // chapter
  CHAPTER_Elite_Flag,
  CHAPTER_ZhangJieMing,     // chapter_name
  CHAPTER_XiaoJieMing,      // section_name
  CHAPTER_ZhanChangDengJi,  // scene_level
  CHAPTER_ICON,
  CHAPTER_NAME_PIC,
  CHAPTER_GuanQiaMiaoShu,        // described
  CHAPTER_GuanQiaJieSuoIcon,     // level_unlock_icon
  CHAPTER_GuanQiaMeiJieSuoIcon,  // level_not_unlock_icon
  CHAPTER_GuanQiaZuoBiao,        // position
  CHAPTER_GuanQiaLeiXing,        // type
  CHAPTER_ChangJingMingCheng,    // scene_name
  CHAPTER_XiaoHaoTiLi,           // vitality
  CHAPTER_BiaoZhunJingYan,       // exp
  CHAPTER_WuPin1Id,              // item_id_1
  CHAPTER_WuPin2Id,              // item_id_2
  CHAPTER_WuPin3Id,              // item_id_3
  CHAPTER_WuPin4Id,              // item_id_4
  CHAPTER_WuPin5Id,              // item_id_5
  CHAPTER_WuPin6Id,              // item_id_6
  CHAPTER_WuPin7Id,              // item_id_7
  CHAPTER_WuPin8Id,              // item_id_8
  CHAPTER_WuPin9Id,              // item_id_9
  CHAPTER_WuPin10Id,             // item_id_10
  CHAPTER_ChangCiShuLiang = 28,  // scene_num
  CHAPTER_CC1JuQingId,           // scene_1_plot_id
  CHAPTER_CC1GuaiWu1Id = 31,     // scene_1_mon_id_1
  CHAPTER_CC1GuaiWu2Id,          // scene_1_mon_id_2
  CHAPTER_CC1GuaiWu3Id,          // scene_1_mon_id_3
  CHAPTER_CC1GuaiWu4Id,          // scene_1_mon_id_4
  CHAPTER_CC1GuaiWu5Id,          // scene_1_mon_id_5
  CHAPTER_CC1GuaiWu6Id,          // scene_1_mon_id_6
  CHAPTER_CC1GuaiWu7Id,          // scene_1_mon_id_7
  CHAPTER_CC1GuaiWu8Id,          // scene_1_mon_id_8
  CHAPTER_CC1GuaiWu9Id,          // scene_1_mon_id_9
  CHAPTER_CC1GuaiWu10Id,         // scene_1_mon_id_10
  CHAPTER_CC2JuQingId,           // scene_2_plot_id
  CHAPTER_CC2GuaiWu1Id = 43,     // scene_2_mon_id_1
  CHAPTER_CC2GuaiWu2Id,          // scene_2_mon_id_2
  CHAPTER_CC2GuaiWu3Id,          // scene_2_mon_id_3
  CHAPTER_CC2GuaiWu4Id,          // scene_2_mon_id_4
  CHAPTER_CC2GuaiWu5Id,          // scene_2_mon_id_5
  CHAPTER_CC2GuaiWu6Id,          // scene_2_mon_id_6
  CHAPTER_CC2GuaiWu7Id,          // scene_2_mon_id_7
  CHAPTER_CC2GuaiWu8Id,          // scene_2_mon_id_8
  CHAPTER_CC2GuaiWu9Id,          // scene_2_mon_id_9
  CHAPTER_CC2GuaiWu10Id,         // scene_2_mon_id_10
  CHAPTER_CC3JuQingId,           // scene_3_plot_id
  CHAPTER_CC3GuaiWu1Id = 55,     // scene_3_mon_id_1
  CHAPTER_CC3GuaiWu2Id,          // scene_3_mon_id_2
  CHAPTER_CC3GuaiWu3Id,          // scene_3_mon_id_3
  CHAPTER_CC3GuaiWu4Id,          // scene_3_mon_id_4
  CHAPTER_CC3GuaiWu5Id,          // scene_3_mon_id_5
  CHAPTER_CC3GuaiWu6Id,          // scene_3_mon_id_6
  CHAPTER_CC3GuaiWu7Id,          // scene_3_mon_id_7
  CHAPTER_CC3GuaiWu8Id,          // scene_3_mon_id_8
  CHAPTER_CC3GuaiWu9Id,          // scene_3_mon_id_9
  CHAPTER_CC3GuaiWu10Id,         // scene_3_mon_id_10
  CHAPTER_CC1SHIJIANSHANGXIAN,   // scene_1_time_limit
  CHAPTER_CC2SHIJIANSHANGXIAN,   // scene_2_time_limit
  CHAPTER_CC3SHIJIANSHANGXIAN,   // scene_3_time_limit
  CHAPTER_CC4SHIJIANSHANGXIAN,   // scene_4_time_limit
  CHAPTER_CC5SHIJIANSHANGXIAN,   // scene_5_time_limit
  CHAPTER_level_card,
  CHAPTER_level_music,
  CHAPTER_is_open,
  CHAPTER_open_level,
  CHAPTER_RecommondFightValue,  // fightvalue
};

// instance_juqing_conf
enum {
  JQ_ID,
  JQ_DH1JSID,  // dialogue_1_role_id
  JQ_DH1JSWZ,  // dialogue_1_role_position
  JQ_DH1ZB,    // dialogue_1_kp_position
  JQ_DH1FZ,    // dialogue_1_rotate
  JQ_DH1NR,    // dialogue_1_content
  JQ_DH2JSID,  // dialogue_2_role_id
  JQ_DH2JSWZ,  // dialogue_2_role_position
  JQ_DH2ZB,    // dialogue_2_kp_position
  JQ_DH2FZ,    // dialogue_2_rotate
  JQ_DH2NR,    // dialogue_2_content
  JQ_DH3JSID,  // dialogue_3_role_id
  JQ_DH3JSWZ,  // dialogue_3_role_position
  JQ_DH3ZB,    // dialogue_3_kp_position
  JQ_DH3FZ,    // dialogue_3_rotate
  JQ_DH3NR,    // dialogue_3_content
  JQ_DH4JSID,  // dialogue_4_role_id
  JQ_DH4JSWZ,  // dialogue_4_role_position
  JQ_DH4ZB,    // dialogue_4_kp_position
  JQ_DH4FZ,    // dialogue_4_rotate
  JQ_DH4NR,    // dialogue_4_content
  JQ_DH5JSID,  // dialogue_5_role_id
  JQ_DH5JSWZ,  // dialogue_5_role_position
  JQ_DH5ZB,    // dialogue_5_kp_position
  JQ_DH5FZ,    // dialogue_5_rotate
  JQ_DH5NR,    // dialogue_5_content
};

}  // namespace plorx
