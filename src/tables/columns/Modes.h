#pragma once

namespace plorx {

// Arena, defence, mountain, divination, exploration and caves.

// activity_difficult_conf
enum {
  ED_ID,
  ED_ENERGY_COST = 2,
  ED_ITEM_ID,
  ED_ITEM_NUM,
  ED_ENEMY_1,
  ED_ENEMY_2,
  ED_ENEMY_3,
};

// activity_unlimited_conf
enum {
  EndLessMapConfig = 1,  // map_conf
};

// divine_left_words_conf
enum {
  DIVINE_WORDS = 1,  // words
};

// explore_main_conf
enum {
  EXPLORE_opentag = 1,  // open_tag
  EXPLORE_level,
  EXPLORE_itemId1,  // reward_id_1
  EXPLORE_itemId2,  // reward_id_2
  EXPLORE_itemId3,  // reward_id_3
};

// explore_change_conf
enum {
  CHANGE_id,
  CHANGE_skilldesc,  // skill_desc
  CHANGE_cardtype,   // card_type
  CHANGE_COST,       // gold
  CHANGE_STEP,
  CHANGE_LUCK_NUM,
  CHANGE_rewardtype,  // reward_type
  CHANGE_cardid,      // card_id
  CHANGE_openflag,    // open_flag
  CHANGE_GET_SRC,     // get
  CHANGE_FRAME = 11,
  CHANGE_REWARD_ID,   // ex_item_id
  CHANGE_REWARD_NUM,  // ex_item_num
};

// explore_event12_conf
enum {
  SHUAISHEN_CONF_RATIO = 1,
};

// explore_event18_conf
enum {
  EXPLORE_DIF_ID,  // dif
  LEFT_CARD_ID,
  LEFT_CARD_FLIPX,
  RIGHT_CARD_ID,
  RIGHT_CARD_FLIPX,
  TALK_1_POS,
  TALK_1_CHOOSE,
  TALK_1_1_CONTENT,
  TALK_1_2_CONTENT,
  TALK_2_POS,
  TALK_2_CHOOSE,
  TALK_2_1_CONTENT,
  TALK_2_2_CONTENT,
  TALK_3_POS,
  TALK_3_CHOOSE,
  TALK_3_1_CONTENT,
  TALK_3_2_CONTENT,
  TALK_4_POS,
  TALK_4_CHOOSE,
  TALK_4_1_CONTENT,
  TALK_4_2_CONTENT,
  TALK_END_TXT,      // talk_txt
  BATTLE_BEGIN_TXT,  // battle_txt
};

// cave_risk_conf
enum {
  RISK_item_id_1 = 1,
  RISK_item_num_1,
  RISK_item_id_2,
  RISK_item_num_2,
  RISK_item_id_3,
  RISK_item_num_3,
  RISK_enemy_id,
  RISK_success_text,
  RISK_failed_text,
};

}  // namespace plorx
