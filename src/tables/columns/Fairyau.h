#pragma once

namespace plorx {

// The guild: emblems, tasks, dungeon, log, castles and stones.

// fairyau_icon_conf
enum {
  HEAD_ID,          // fairyau_id
  HEAD_PNG,         // png_fairyau
  HEAD_LEVEL_NEED,  // fairyau_level
};

// fairyau_bless_conf
enum {
  FBLESS_ID,
  FBLESS_ITEM_ID_1,
  FBLESS_ITEM_NUM_1,
  FBLESS_ITEM_ID_2,
  FBLESS_ITEM_NUM_2,
  FBLESS_ITEM_ID_3,
  FBLESS_ITEM_NUM_3,
};

// fairyau_task_daily_conf
enum {
  FTASK_ID,
  FTASK_NAME,  // task_name
  FTASK_INFO,  // task_info
  FTASK_ICON,  // task_icon
};

// fairyau_task_person
enum {
  FTASK_ICON_EX = 14,  // task_icon
};

// fairyau_rise_conf
enum {
  FLEVEL_ID,                      // id
  WALL_LOCL_CONF_ID = FLEVEL_ID,  // id
  FLEVEL_FAIRYAU_GOID,            // copy_id
  WALL_LOCL_CONF_WALL_COUNT,      // wall_count
  FLEVEL_FORMATION_LEVEL,         // safe_guard_level
  FLEVEL_STONE_COUNT,             // stone_count
};

// fairyau_chapter_conf
enum {
  FCHAPTER_IMAGE = 1,  // chapter_image
  FCHAPTER_NAME,       // chapter_name
  FCHAPTER_UNLOCKING,  // chapter_unlocking
  FCHAPTER_ITEM1,
  FCHAPTER_ITEM2,
  FCHAPTER_ITEM3,
  FCHAPTER_ITEM4,
  FCHAPTER_ITEM5,
  FCHAPTER_ITEM6,
  FCHAPTER_ITEM7,
  FCHAPTER_ITEM8,
  FCHAPTER_ITEM9,
  FCHAPTER_ITEM10,
  FCHAPTER_ITEM11,
  FCHAPTER_ITEM12,
  FCHAPTER_ITEM13,
  FCHAPTER_ITEM14,
  FCHAPTER_ITEM15,
  FCHAPTER_RESET_CONSUME,
};

// sysnotice_fairyau_log_conf
enum {
  LOG_FORMAT = 1,  // content
};

// fairyau_castle_conf
enum {
  FCASTLE_ID,
  FCASTLE_CASTLE_NAME,
  FCASTLE_CASTLE_TYPE,  // type
  FCASTLE_CASTLE_SMALL_IMG,
  FCASTLE_CASTLE_FIGHT_IMG,
  FCASTLE_RESOURCE,
  FCASTLE_RESOURCE_NUM,
  FCASTLE_PRIVILEGE1,         // privilege_1
  FCASTLE_PRIVILEGE2,         // privilege_2
  FACSTLE_ITEM_ID_1,          // item_id_1
  FACSTLE_ITEM_ID_2,          // item_id_2
  FACSTLE_ITEM_ID_3,          // item_id_3
  FACSTLE_ITEM_ID_4,          // item_id_4
  FACSTLE_ITEM_ID_5,          // item_id_5
  FACSTLE_ITEM_ID_6,          // item_id_6
  FACSTLE_ITEM_ID_7,          // item_id_7
  FACSTLE_ITEM_ID_8,          // item_id_8
  FACSTLE_ITEM_ID_9,          // item_id_9
  FACSTLE_ITEM_ID_10,         // item_id_10
  FACSTLE_MON_ID_1,           // mon_id_1
  FACSTLE_TIME_LIMIT = 29,    // time_limit
  FACSTLE_RESULT_ITEM_ID,     // result_item_id_1
  FACSTLE_RESULT_ITEM_NUM,    // result_item_num_1
  FACSTLE_RESULT_ITEM_ID_2,   // result_item_id_2
  FACSTLE_RESULT_ITEM_NUM_2,  // result_item_num_2
};

// fairyau_castle_right
enum {
  FCASTLE_RIGHT_ID,
  FCASTLE_RIGHT_INFO,
  FCASTLE_RIGHT_VALUE,
};

// fairyau_stone_conf
enum {
  STONE_ID,   // id
  WU_LI_JM,   // phy_hurt_sub
  FA_SHU_JM,  // mag_hurt_sub
  JIN_JM,     // metal_hurt_sub
  MU_JM,      // wood_hurt_sub
  SHUI_JM,    // water_hurt_sub
  HUO_JM,     // fire_hurt_sub
  TU_JM,      // earth_hurt_sub
};

}  // namespace plorx
