/*
 * Holds one fixed row of texts and pictures for each of the three kinds of cave, so that a screen
 * gets its looks from a kind alone.
 */
#include "features/cave/CaveKinds.h"

namespace plorx {

const CaveKind& CaveKind::of(CaveData::Kind kind) {
  static constexpr CaveKind kKinds[] = {
      {CaveData::SPIRIT_POWER, "txt_cave_lingxufudi", "txt_lingxufudishu", "txt_lingxufudichanchu",
       "txt_lingli", "ui/icon/itemIcon/ty_linglitubiao.png", "img_dt_tubiao1.png",
       "originalRes/background_UI/img_dt_beijng2.png"},
      {CaveData::SILVER, "txt_cave_jucaifudi", "txt_jucaifudishu", "txt_jucaifudichanchu",
       "txt_jinqian", "ui/icon/itemIcon/ty_jinqian.png", "img_dt_tubiao2.png",
       "originalRes/background_UI/img_dt_beijng3.png"},
      {CaveData::WORLD_EARTH, "txt_cave_tiangongfudi", "txt_tiangongfudishu",
       "txt_tiangongdongtianchanchu", "txt_prop_trim", "ui/icon/itemIcon/ty_wanwutu75.png",
       "img_dt_tubiao3.png", "originalRes/background_UI/img_dt_beijng4.png"},
  };
  // The rows stand in the order of the enum, which counts from 1: SILVER is 2 and reads the row at
  // index 1.
  return kKinds[kind - 1];
}

}  // namespace plorx
