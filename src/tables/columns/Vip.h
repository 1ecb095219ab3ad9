/*
 * Names column positions in three tables, each enum counting from 0, for code that picks a field
 * of a row by index.
 */
#pragma once

namespace plorx {

// VIP levels, the packs of premium currency and the privilege lines.

// vip_level_conf
enum {
  VIP_ID,
  VIP_VALUE,
  // Five pairs of id and number: pair k is at 2 * k and 2 * k + 1, up to 10 and 11.
  VIP_ITEM_ID_1,
  VIP_ITEM_NUM_1,
  VIP_ITEM_ID_2,
  VIP_ITEM_NUM_2,
  VIP_ITEM_ID_3,
  VIP_ITEM_NUM_3,
  VIP_ITEM_ID_4,
  VIP_ITEM_NUM_4,
  VIP_ITEM_ID_5,
  VIP_ITEM_NUM_5,
  VIP_RIGHT,  // tequan
  VIP_SWAP_TICKET,
  VIP_CHANGE_SILVER,
  VIP_CHANGE_WAKAN,
  VIP_BUY_VITALITY,
  VIP_BUY_ENERGY,
  VIP_FRIEND_COUNT,
  VIP_AID_COUNT,
  VIP_AID_CARD,
  VIP_FAIRYAU_SHOP_REFRESH,
  VIP_BUY_SKILL_POINT,
  VIP_KEY_STRENGTHEN,
  VIP_RESET_HERO_COPY,
  VIP_GREW_UP_VALUE,  // grow_value
  VIP_VITALITY,       // vitality_limit
  VIP_ENERGY,         // energy_limit
  VIP_CAVE_LIMIT,     // cave_token_limit
  VIP_CAVE_COUNT_LIMIT,
  VIP_MOUNTI_RESET,   // reset_mountain_times
  VIP_EXPLORE_BLESS,  // explore_free_luck
  VIP_EXPLORE_LUCK,   // explore_gold_luck
  VIP_WHYZ_RESET,     // reset_goddess_times
  VIP_FREE_SIGN,      // daysign_repair_times
  VIP_FREE_ZL,        // adv_streng_times
  VIP_FREE_CHAT,      // free_chat_times
  VIP_BONUMOUS_VIP_OPEN,
  VIP_SHOP_REFRESH,
  // The run above ends at 38, so 39 leaves no gap. A name added above without raising this number
  // would silently share a value with another.
  VIP_week_gold = 39,
  VIP_week_item_id_1,
  VIP_week_item_num_1,
  VIP_week_item_id_2,
  VIP_week_item_num_2,
  VIP_week_item_id_3,
  VIP_week_item_num_3,
  VIP_week_item_id_4,
  VIP_week_item_num_4,
  VIP_week_item_id_5,
  VIP_week_item_num_5,
  // One past the last column, 50. It has to stay last to remain the count of the names above.
  VIP_MAX_COUNT,
};

// vip_charge_conf
enum {
  VIP_CHARGE_ID,
  VIP_CHARGE_RMB,
  VIP_CHARGE_GOLD,
  VIP_CHARGE_FIRST_PRESENT,
  VIP_CHARGE_SECOND_PRESENT,
  VIP_CHARGE_OTHER_PRESENT,
  VIP_CHARGE_RMB_2 = 9,  // rmb2
};

// vip_vip_rights_words_conf
enum {
  VIP_RIGHT_WORDS_ID,
  VIP_RIGHT_WORDS,  // vip_right_words
  VIP_RIGHT_VALUE,
};

}  // namespace plorx
