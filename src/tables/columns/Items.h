#pragma once

namespace plorx {

// Items, choice gifts, recipes and where an item is found.

// item_main_conf
enum {
  DAOJU_Id,
  DAOJU_MingZi,        // name
  DAOJU_DaoJuLeiXing,  // big_type
  DAOJU_LeiBie,        // small_type
  DAOJU_PinZhi,
  DAOJU_WuXing,                 // element
  DAOJU_LuckValue,              // element_lucky
  DAOJU_ShuXingZhuanHuaZhi,     // trans_value
  DAOJU_FuJiaZhuanHuaZhi,       // add_trans_value
  DAOJU_TuCao,                  // yongtumiaoshu
  DAOJU_XuQiuDengJi,            // level_limit
  DAOJU_ChuShouJiaGe,           // price
  DAOJU_TunShiJiaGe,            // tunshi_price
  DAOJU_WanWuTu,                // resolve
  DAOJU_XiaoGuoShuoMing,        // effect_content
  DAOJU_XuanXiang1GoNeng = 18,  // options1
  DAOJU_XuanXiang2GoNeng,       // options2
  DAOJU_TuBiaoMingZi,           // png_tubiao
  DAOJU_WuDiTuBiaoMingZi,       // no_bg_icon
  DAOJU_ex_exp_num = 27,
};

// item_choose_conf
enum {
  BAG_CHOOSE_ID,
  BAG_CHOOSE_Item_id_1,
  BAG_CHOOSE_Item_count_1,  // item_num_1
  BAG_CHOOSE_Item_id_2,
  BAG_CHOOSE_Item_count_2,  // item_num_2
  BAG_CHOOSE_Item_id_3,
  BAG_CHOOSE_Item_count_3,  // item_num_3
  BAG_CHOOSE_Item_id_4,
  BAG_CHOOSE_Item_count_4,  // item_num_4
  BAG_CHOOSE_Item_Total,
};

// item_obtain_way
enum {
  OW_OWTxt1 = 2,
  OW_uiFunc1,
  OW_OWTxt2,
  OW_uiFunc2,
  OW_OWTxt3,
  OW_uiFunc3,
  OW_OWTxt4,
  OW_uiFUnc4,
  OW_OWTxt5,
  OW_uiFunc5,
  OW_OWTxt6,
  OW_uiFunc6,
  OW_OWTxt7,
  OW_uiFunc7,
  OW_OWTxt8,
  OW_uiFUnc8,
};

}  // namespace plorx
