#pragma once

namespace plorx {

// How a card grows, and what ties cards to each other.

// card_exp_conf
enum {
  JYB_kaiPaiDengJi,      // level
  JYB_ShengJiJingYan,    // exp_need
  JYB_KapaiZongJingYan,  // exp_total
};

// card_element_up_conf
enum {
  ELEMENT_UP_LEVEL_LUCKY = 3,
  ELEMENT_UP_PHYSICAL_ATTACKS_LEVEL,
  ELEMENT_UP_SPELL_ATTACKS_LEVEL,
  ELEMENT_UP_PHYSICAL_DEFENSE_LEVEL,
  ELEMENT_UP_MAGIC_DEFENSE_LEVEL,
  ELEMENT_UP_HP_LEVEL,
};

// card_role_state_conf
enum {
  JSXJ_JingJieDengJi,    // level
  JSXJ_LingLiXuQiu = 2,  // wakan
  JSXJ_YuanShenXuQiu,    // soul
  JSXJ_WuXingXuQiu,      // element_level
  JSXJ_BianKuang,        // borderimg
};

// card_skill_levelup_cost_conf
enum {
  CSKL_Money1 = 1,
  CSKL_Money2,
  CSKL_Money3,
  CSKL_Money4,
};

// card_name_book_conf
enum {
  NAME_BOOK_UP_ITEM_ID = 2,  // up_item_id_1
  NAME_BOOK_UP_ITEM_NUM,     // up_item_num_1
  NAME_BOOK_PHYSICAL_ATTACKS_LEVEL,
  NAME_BOOK_SPELL_ATTACKS_LEVEL,
  NAME_BOOK_PHYSICAL_DEFENSE_LEVEL,
  NAME_BOOK_MAGIC_DEFENSE_LEVEL,
  NAME_BOOK_HP_LEVEL,
  NAME_BOOK_GAIN_ITEM_ID,   // gain_item_id_1
  NAME_BOOK_GAIN_ITEM_NUM,  // gain_item_num_1
};

// card_friendship_conf
enum {
  QING_YI_ID,          // id
  QING_YI_MING_CHENG,  // name
  ZHU_KA_PAI,          // card_id_1
  FU_KA_PAI,           // card_id_2
  QING_YI_JI_NENG,     // skill_id
};

// card_friendship_up
enum {
  QYUP_LVL,         // level
  QYUP_BIG_LVL,     // big_level
  QYUP_SMALL_LVL,   // small_level
  QYUP_NEED_STAGE,  // stage_level
  QYUP_MAIN,        // soul_num_1
  QYUP_SECOND,      // soul_num_2
  QYUP_MONEY,       // silver_num
  QYUP_ATTR,        // attr_key
  QYUP_ATTR_VALUE,
  QYUP_SKILL_LVL,  // skill_level
};

// card_yoke_conf
enum {
  YC_ID,
  YC_NAME,
  YC_CARD1,            // card_id_1
  YC_CARD2,            // card_id_2
  YC_CARD3,            // card_id_3
  YC_CARD4,            // card_id_4
  YC_ATTR1,            // attr_key_1
  YC_ATTR1_JIA_CHENG,  // attr_add_1
  YC_ATTR2,            // attr_key_2
  YC_ATTR2_JIA_CHENG,  // attr_add_2
  YC_ATTR3,            // attr_key_3
  YC_ATTR3_JIA_CHENG,  // attr_add_3
  YC_ATTR4,            // attr_key_4
  YC_ATTR4_JIA_CHENG,  // attr_add_4
  YC_TEXTURE,
};

}  // namespace plorx
