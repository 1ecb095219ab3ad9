/*
 * Keeps its frame names in one list macro and expands it once inside plorx::res, so a name added
 * to the list is declared without a second edit.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the treasure house.
#define RES_UI_MAGICKEY_HOUSE(F, V) \
  F(cbg_baoshi) F(cbg_baoshi1) F(cbg_changbaoge) F(cbg_chengzhangjindu) F(cbg_chengzhangxiaohao) \
  F(cbg_chengzhangzhi) F(cbg_fabaojiesao) F(cbg_jihuoxinfabao) F(cbg_jindutiaofengexian) \
  F(cbg_jindutiaoheidi) F(cbg_jindutiaowaikuang) F(cbg_jindutiaoyanse) F(cbg_jineng) \
  F(cbg_neirongkuang) F(cbg_wannengsuipian) F(cbg_xiagedengji) F(cbg_xiaoyuandian) \
  F(cbg_xuanzhongkuang) F(cbg_yongyousuipian)

namespace plorx::res {
RES_UI_MAGICKEY_HOUSE(RES_FRAME, RES_VALUE)
}
