#pragma once

namespace plorx {

// Names of screens and functions. Buildings, bars, tasks, ways to obtain an item, activities and
// the tutorial all refer to a screen by such an id.
enum ModuleId : int {
  // Bars, layers and scenes that the program itself knows.
  MODULE_NONE = 0,
  MODULE_COMMON_BAR = 1,
  MODULE_FUNCTION_BAR = 2,
  MODULE_MAIN_UI = 3,
  MODULE_LEVEL_DETAILS = 4,
  MODULE_LEVEL_READY = 5,
  MODULE_MESSAGE_ERRNO = 6,
  MODULE_MULTI_CONVERT_MONEY = 7,
  MODULE_MULTI_CONVERT_FAIRY = 8,
  MODULE_MAIN_SCENE = 9,
  MODULE_COMMON_BAR_MAIN_SCENE = 11,
  MODULE_JQ = 12,
  MODULE_YD = 13,
  MODULE_LOGIN = 14,
  MODULE_ZHANYI = 15,
  MODULE_GM = 15,  // as a scene's tag the same as a battle: ask for the layer's type as well
  MODULE_FAIRYAU_SCENE_TAG = 1023,

  // Ids from here on are shared with the tables. Those that can be locked have a row in
  // item_ui_num; the others are marked "no row" and never count as open. A stage is a module too:
  // kind (1 normal, 2 elite) x 10000 + chapter x 100 + stage.

  // campaign
  MODULE_QXZL_PT = 10000,
  MODULE_QXZL_XZ = 10001,  // no row
  MODULE_QXZL_XQ = 10002,  // no row
  MODULE_QXZL_JY = 20000,
  MODULE_QXZL_SD = 30000,
  MODULE_QXZL_MONEY = 31000,
  MODULE_QXZL_BOX = 32000,

  // battle options
  MODULE_ZD_FLCL = 40100,
  MODULE_ZD_FBCL = 40200,
  MODULE_ZD_ZDZD = 40400,
  MODULE_ZD_SPEED = 400000,

  // mail
  MODULE_YX = 50000,
  MODULE_YX_LB = 50100,

  // lottery
  MODULE_TJYC = 60000,
  MODULE_TJYC_JWHP = 60100,
  MODULE_TJYC_WSDT = 60200,
  MODULE_TJYC_WLCB = 60300,

  // tasks
  MODULE_RW = 70000,
  MODULE_RW_JQ = 70100,
  MODULE_RW_MR = 70200,
  MODULE_RW_HD = 70300,
  MODULE_RW_XY = 70400,

  // cards, bonds and the name book
  MODULE_KP_LB = 80000,
  MODULE_KP_NR = 80100,
  MODULE_KP_ZB = 80200,
  MODULE_KP_JN = 80300,
  MODULE_KP_SJ = 80400,
  MODULE_KP_PY = 80500,
  MODULE_WXZH = 110100,
  MODULE_JB_LB = 180000,
  MODULE_JB_QY = 500000,
  MODULE_LIANGJIE = 200000,

  // bag and forge
  MODULE_BB = 90000,
  MODULE_ZL = 120000,
  MODULE_ZL_HC = 120100,
  MODULE_ZL_QH = 120200,
  MODULE_ZL_JL = 120300,
  MODULE_ZL_FJ = 120400,

  // friends, chat, leaderboards, the player's own page
  MODULE_HY = 100000,
  MODULE_HY_HY = 100100,
  MODULE_LT = 130000,
  MODULE_WJXXY = 150000,
  MODULE_PHB = 220000,

  // welfare, recharge and income
  MODULE_FL = 140000,
  MODULE_FL_QD = 140100,    // no row
  MODULE_FL_ZXJL = 140200,  // no row
  MODULE_FL_PTSY = 140300,  // no row
  MODULE_FL_JHM = 140400,   // no row
  MODULE_FL_BUTTON = 141000,
  MODULE_CC = 160000,
  MODULE_CC_TQ = 160100,     // no row
  MODULE_SC = 160200,        // no row
  MODULE_VIP_SHOP = 160300,  // no row
  MODULE_YQS = 170100,
  MODULE_LYH = 170200,
  MODULE_GMTL = 170300,

  // shops
  MODULE_XLDP = 190000,
  MODULE_SDMD = 230100,
  MODULE_PMXS_PMSD = 271000,
  MODULE_TS_TSSD = 280100,  // no row

  // treasures, caves and modes
  MODULE_CBG = 210000,
  MODULE_CBG_SJ = 210001,
  MODULE_LGS = 230000,
  MODULE_DBDH = 240000,
  MODULE_SWXQ = 250000,
  MODULE_SWXQ_XCM = 250100,
  MODULE_SWXQ_HJM = 250200,
  MODULE_SWXQ_RJM = 250300,
  MODULE_XZSWXQ = 251000,
  MODULE_WXSWXQ = 252000,
  MODULE_WHYJ = 260000,
  MODULE_WHYJ_ND1 = 260100,
  MODULE_WHYJ_ND2 = 260200,
  MODULE_WHYJ_ND3 = 260300,
  MODULE_WHYJ_ND4 = 260400,
  MODULE_WHYJ_ND5 = 260500,
  MODULE_PMXS = 270000,
  MODULE_TS = 280000,
  MODULE_TS_M = 280001,  // no row
  MODULE_DTFD = 300000,

  // guild
  MODULE_XM = 290000,
  MODULE_XM_FUBEN = 291000,
  MODULE_XM_LINGDI = 292000,

  // the main city and what opens from it
  MODULE_ZJM = 310000,           // no row
  MODULE_ZJM_1 = 310001,         // no row
  MODULE_ACTIVITY = 320000,      // no row
  MODULE_DISCOUNTSHOP = 330000,  // no row
  MODULE_ZHANBU = 340000,        // no row
};

}  // namespace plorx
