/*
 * Gives names to the column positions of a second group of activity sheets and of the discount
 * shop. Each enum stands alone and restarts its count, at 0 or at 1 where the first column goes
 * unnamed. Only the order of the names ties them to the sheets, so a column added to a sheet needs
 * its place here too.
 */
#pragma once

namespace plorx {

// The second series of activities, acttwo_*, and the goods of the discount shop.

// acttwo_card_conf
enum {
  WJSJ_ID,
  // Six ids fill positions 1 to 6, ahead of the reward pairs that start at 7.
  WJSJ_ID1,
  WJSJ_ID2,
  WJSJ_ID3,
  WJSJ_ID4,
  WJSJ_ID5,
  WJSJ_ID6,
  WJSJ_REWARD_ID1,
  WJSJ_NUM1,
  WJSJ_REWARD_ID2,
  WJSJ_NUM2,
  WJSJ_REWARD_ID3,
  WJSJ_NUM3,
  WJSJ_REWARD_ID4,
  WJSJ_NUM4,
  // Despite the 15 in its name this is the fifth reward's id, and it keeps the step of two: 7 + 2
  // * 4 = 15.
  WJSJ_REWARD_ID15,  // reward_id5
  WJSJ_NUM5,
  WJSJ_DESC,
  WJSJ_NAME,
};

// acttwo_charge_rank
enum {
  ACTIVITY_RECHARGE_RANK_CONF_need_rank = 1,
  ACTIVITY_RECHARGE_RANK_CONF_item_id_1,
  ACTIVITY_RECHARGE_RANK_CONF_item_num_1,
  ACTIVITY_RECHARGE_RANK_CONF_item_id_2,
  ACTIVITY_RECHARGE_RANK_CONF_item_num_2,
  ACTIVITY_RECHARGE_RANK_CONF_item_id_3,
  ACTIVITY_RECHARGE_RANK_CONF_item_num_3,
};

// acttwo_day_first
enum {
  // The pairs begin at 1 here, but at 2 in acttwo_dayfirst_sum, where the day comes first; an
  // offset from one sheet does not fit the other.
  DAY_FIRST_itemone_id = 1,  // item_id_1
  DAY_FIRST_itemone_num,     // item_num_1
  DAY_FIRST_itemtwo_id,      // item_id_2
  DAY_FIRST_itemtwo_num,     // item_num_2
  DAY_FIRST_itemthree_id,    // item_id_3
  DAY_FIRST_itemthree_num,   // item_num_3
  DAY_FIRST_itemfour_id,     // item_id_4
  DAY_FIRST_itemfour_num,    // item_num_4
};

// acttwo_dayfirst_sum
enum {
  DAY_FIRST_SUM_day = 1,        // days
  DAY_FIRST_SUM_itemone_id,     // item_id_1
  DAY_FIRST_SUM_itemone_num,    // item_num_1
  DAY_FIRST_SUM_itemtwo_id,     // item_id_2
  DAY_FIRST_SUM_itemtwo_num,    // item_num_2
  DAY_FIRST_SUM_itemthree_id,   // item_id_3
  DAY_FIRST_SUM_itemthree_num,  // item_num_3
};

// acttwo_days_charge
enum {
  ACTIVITY_RECHARGE_CONTINU_CONF_charge_num = 1,
  ACTIVITY_RECHARGE_CONTINU_CONF_item_id_1,
  ACTIVITY_RECHARGE_CONTINU_CONF_item_num_1,
  ACTIVITY_RECHARGE_CONTINU_CONF_item_id_2,
  ACTIVITY_RECHARGE_CONTINU_CONF_item_num_2,
  ACTIVITY_RECHARGE_CONTINU_CONF_item_id_3,
  ACTIVITY_RECHARGE_CONTINU_CONF_item_num_3,
  ACTIVITY_RECHARGE_CONTINU_CONF_item_id_4,
  ACTIVITY_RECHARGE_CONTINU_CONF_item_num_4,
};

// acttwo_fight_rank
enum {
  ZLPH_ID,
  ZLPH_TYPE,
  ZLPH_FIGHT,
  // Not to be confused with ZLPH_ID at 0: this one is at 3 and opens the three pairs of id and
  // count.
  ZLPH_ID1,
  ZLPH_NUM1,
  ZLPH_ID2,
  ZLPH_NUM2,
  ZLPH_ID3,
  ZLPH_NUM3,
};

// acttwo_level_conf
enum {
  LVL_SEVEN_CONF_level = 1,
};

// shop_discount_conf
enum {
  DISCOUNT_SHOP_CONF_id,
  DISCOUNT_SHOP_CONF_type,
  DISCOUNT_SHOP_CONF_item_id,
  DISCOUNT_SHOP_CONF_item_num,
  DISCOUNT_SHOP_CONF_cost_item_id,
  DISCOUNT_SHOP_CONF_cost_item_num,
  // Position 6, next to the cost count at 5, so a slip of one column reads the other number.
  DISCOUNT_SHOP_CONF_discount_item_num,
};

}  // namespace plorx
