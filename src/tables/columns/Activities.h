/*
 * Names the column positions of the timed activities' sheets, one unnamed enum per sheet, so that
 * code can read a cell by name instead of by number. Values count up from zero unless one is set,
 * so the order of the names must match the order of the columns, and a name put in the middle
 * shifts those after it. The enums are unscoped and share the namespace, which is why each name
 * carries its sheet's prefix.
 */
#pragma once

namespace plorx {

// Tiers of the timed activities: the sheets act_*.

// act_sum_charge
enum {
  SUME_CHARGE_CONF_index,
  SUME_CHARGE_CONF_charge_num,
  // Item ids and counts alternate, so the id of reward n is at item_id_1 + 2 * (n - 1): the third
  // is at 2 + 4 = 6, and its count follows at 7.
  SUME_CHARGE_CONF_item_id_1,
  SUME_CHARGE_CONF_item_num_1,
  SUME_CHARGE_CONF_item_id_2,
  SUME_CHARGE_CONF_item_num_2,
  SUME_CHARGE_CONF_item_id_3,
  SUME_CHARGE_CONF_item_num_3,
  SUME_CHARGE_CONF_item_id_4,
  SUME_CHARGE_CONF_item_num_4,
  SUME_CHARGE_CONF_item_id_5,
  SUME_CHARGE_CONF_item_num_5,
};

// act_day_charge
enum {
  // These positions equal those of act_sum_charge, name for name, up to 11 for the last count.
  DAY_CHARGE_CONF_index,
  DAY_CHARGE_CONF_charge_num,
  DAY_CHARGE_CONF_item_id_1,
  DAY_CHARGE_CONF_item_num_1,
  DAY_CHARGE_CONF_item_id_2,
  DAY_CHARGE_CONF_item_num_2,
  DAY_CHARGE_CONF_item_id_3,
  DAY_CHARGE_CONF_item_num_3,
  DAY_CHARGE_CONF_item_id_4,
  DAY_CHARGE_CONF_item_num_4,
  DAY_CHARGE_CONF_item_id_5,
  DAY_CHARGE_CONF_item_num_5,
};

// act_charge_gift
enum {
  GIFT_CHARGE_CONF_index,
  GIFT_CHARGE_CONF_charge_num,
  GIFT_CHARGE_CONF_get_times,
  // get_times takes position 2, so the rewards start at 3 here, one later than in the two charge
  // sheets above, and end at 10 after four pairs.
  GIFT_CHARGE_CONF_item_id_1,
  GIFT_CHARGE_CONF_item_num_1,
  GIFT_CHARGE_CONF_item_id_2,
  GIFT_CHARGE_CONF_item_num_2,
  GIFT_CHARGE_CONF_item_id_3,
  GIFT_CHARGE_CONF_item_num_3,
  GIFT_CHARGE_CONF_item_id_4,
  GIFT_CHARGE_CONF_item_num_4,
};

// act_server_charge
enum {
  // Column 0 has no name here, and the count starts at 1 to leave room for it.
  ACTIVITY_PEOPLE_CHARGE_CONF_charge_num = 1,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_id_1,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_num_1,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_id_2,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_num_2,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_id_3,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_num_3,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_id_4,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_num_4,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_id_5,
  ACTIVITY_PEOPLE_CHARGE_CONF_item_num_5,
};

// act_sum_consume
enum {
  SUME_CONSUME_CONF_index,
  // Position 1 is skipped. Without the explicit 2 the pairs would start one column too early; with
  // it they run from 2 to 11.
  SUME_CONSUME_CONF_item_id_1 = 2,
  SUME_CONSUME_CONF_item_num_1,
  SUME_CONSUME_CONF_item_id_2,
  SUME_CONSUME_CONF_item_num_2,
  SUME_CONSUME_CONF_item_id_3,
  SUME_CONSUME_CONF_item_num_3,
  SUME_CONSUME_CONF_item_id_4,
  SUME_CONSUME_CONF_item_num_4,
  SUME_CONSUME_CONF_item_id_5,
  SUME_CONSUME_CONF_item_num_5,
};

// act_fund_conf
enum {
  FUND_CONF_index,
  FUND_CONF_need_level,
  FUND_CONF_gold_num,
};

// act_month_welfare
enum {
  MONTH_WEFLARE_CONF_index,
  MONTH_WEFLARE_CONF_item_id_1,
  MONTH_WEFLARE_CONF_item_num_1,
};

// act_welfare_conf
enum {
  PEOPLE_WELFACE_buy_num = 1,
  PEOPLE_WELFACE_item_id_1,
  PEOPLE_WELFACE_item_num_1,
};

// act_wechat_conf
enum {
  // The pairs start right after the unnamed column 0, so the ids are at the odd positions 1, 3, 5
  // and 7 and the counts at the even ones.
  SHARE_CONF_item_id_1 = 1,
  SHARE_CONF_item_num_1,
  SHARE_CONF_item_id_2,
  SHARE_CONF_item_num_2,
  SHARE_CONF_item_id_3,
  SHARE_CONF_item_num_3,
  SHARE_CONF_item_id_4,
  SHARE_CONF_item_num_4,
};

// act_treasure_conf
enum {
  Treasure_CONF_index,
  Treasure_CONF_cost_num,
  Treasure_CONF_get_min,
};

// act_carnival_conf
enum {
  WEEK_PART_CONF_index,
  WEEK_PART_CONF_open_day,
  WEEK_PART_CONF_type,
  WEEK_PART_CONF_param1,
  WEEK_PART_CONF_param2,
  WEEK_PART_CONF_param3,
  WEEK_PART_CONF_param4,
  // Four parameters at 3 to 6 come before the rewards, which puts the first item id at 7 and the
  // last count at 14.
  WEEK_PART_CONF_item_id_1,
  WEEK_PART_CONF_item_num_1,
  WEEK_PART_CONF_item_id_2,
  WEEK_PART_CONF_item_num_2,
  WEEK_PART_CONF_item_id_3,
  WEEK_PART_CONF_item_num_3,
  WEEK_PART_CONF_item_id_4,
  WEEK_PART_CONF_item_num_4,
};

}  // namespace plorx
