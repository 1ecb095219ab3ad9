/*
 * Puts the names for charging and VIP into plorx::res as bare tokens, many of them in numbered
 * series.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of charging, VIP and the first-charge gift.
#define RES_UI_CHARGE(F, V) \
  F(daji) F(sc_dangqianjibie) F(ss_beijing) F(ss_dengnidaihuijia) F(ss_guxininhuodejiangliziti) \
  F(ss_renwu) F(ss_shouchongyouli) F(vip_daoju1) F(vip_daoju2) F(vip_daoju3) F(vip_daoju4) \
  F(vip_daoju5) F(vip_daoju6) F(vip_daoju7) F(vip_daoju8) F(vip_jindutiaodi) \
  F(vip_jindutiaowaikuang) F(vip_libao1) F(vip_libao10) F(vip_libao11) F(vip_libao12) \
  F(vip_libao13) F(vip_libao14) F(vip_libao15) F(vip_libao2) F(vip_libao3) F(vip_libao4) \
  F(vip_libao5) F(vip_libao6) F(vip_libao7) F(vip_libao8) F(vip_libao9) F(vip_lingqufengexian) \
  F(vip_shangpindiban) F(vip_xianzhunjieshu) F(vip_xianzhunlibap) F(vip_xianzhuntequan) \
  F(vip_yueka) F(yx_haoyoudi2) F(vip_0) F(vip_0yuan) F(vip_1) F(vip_1yuan) F(vip_2) F(vip_2yuan) \
  F(vip_3) F(vip_3yuan) F(vip_4) F(vip_4yuan) F(vip_5) F(vip_5yuan) F(vip_6) F(vip_6yuan) \
  F(vip_7) F(vip_7yuan) F(vip_8) F(vip_8yuan) F(vip_9) F(vip_9yuan) F(vip_libao) F(vip_renwu) \
  F(vip_vip) F(vip_xianyu) F(vip_vipyeqian) F(vip_mengban) F(vip_libaodimengban) \
  F(vip_dengjitequan) F(vip_libaodikuang) F(fl_shouchonbeij) F(fl_shouchonyouli) F(ss_wenzi) \
  F(ss_yetou)

namespace plorx::res {
// The series have different ranges: vip_0 to vip_9 and vip_0yuan to vip_9yuan, vip_daoju1 to 8,
// and vip_libao1 to 15. A level of 12 thus has vip_libao12 but no vip_12. vip_libao without a
// number is a separate entry.
RES_UI_CHARGE(RES_FRAME, RES_VALUE)
}
