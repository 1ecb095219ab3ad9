/*
 * Puts the forge_ names into plorx::res as bare tokens, the prefix keeping them apart from similar
 * equipment names such as zl_daduandi and zl_yuankuang.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the forge.
#define RES_UI_FORGE(F, V) \
  F(forge_anniu1) F(forge_anniu2) F(forge_beijingkuang) F(forge_biaotixian) \
  F(forge_chuandaidengj) F(forge_daduandi) F(forge_daduandi1) F(forge_diwen1) F(forge_diwen2) \
  F(forge_fenge) F(forge_fenjietiao) F(forge_gou) F(forge_hecheng) F(forge_hechengtiao) \
  F(forge_huawen1) F(forge_huawen2) F(forge_jiantou1) F(forge_jiantou2) F(forge_jiliantiao) \
  F(forge_jinyon) F(forge_mengban) F(forge_peidai) F(forge_qianghuatiao) F(forge_shuxingkuang) \
  F(forge_wuxinganniu1) F(forge_wuxinganniu2) F(forge_xiaoanniu1) F(forge_xiaoanniu2) \
  F(forge_xinshuxing) F(forge_xuanze) F(forge_xuanzehecheng) F(forge_xuanzepeiyang) \
  F(forge_xuanzeqianghua) F(forge_yeqian1) F(forge_yeqian2) F(forge_yuankuang) \
  F(forge_yuanshuxing) F(forge_zhuangbeijilian) F(forge_zhuangbeiqianghua)

namespace plorx::res {
// Most numbered names come as a 1 and 2 pair, like forge_yeqian1 and forge_yeqian2, but
// forge_daduandi pairs with forge_daduandi1.
RES_UI_FORGE(RES_FRAME, RES_VALUE)
}
