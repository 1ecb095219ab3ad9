/*
 * Makes the constants for the frames of guild territory and dungeon, by the same rule of name plus
 * ".png". Every line of the list but the last ends in a backslash; without it the macro would stop
 * there and the remaining entries would be read as loose code.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the guild's territory and dungeon.
#define RES_TEMP_FAIRYAU_LEVEL(F, V) \
  F(xmld_baomingannniu) F(xmld_baomingannniu1) F(xmld_biaotilan) F(xmld_biaotitubbiao) \
  F(xmld_daoju) F(xmld_dierming) F(xmld_dierming1) F(xmld_disanming) F(xmld_disanming1) \
  F(xmld_ditu) F(xmld_diyiming) F(xmld_diyiming1) F(xmld_fanhui) F(xmld_fanhui1) \
  F(xmld_fubenrukou) F(xmld_fubenrukou1) F(xmld_fubenrukou2) F(xmld_fubenrukou3) \
  F(xmld_fubenxiaodi) F(xmld_fubenxiaodi1) F(xmld_fubenxiaodi2) F(xmld_fubenxiaodi3) \
  F(xmld_fubenxinxi) F(xmld_fubenxinxi1) F(xmld_guizhe) F(xmld_guizhe1) F(xmld_guizhedi1) \
  F(xmld_jilu) F(xmld_jilu1) F(xmld_jindutiao) F(xmld_jindutiaodi) F(xmld_jingjia) \
  F(xmld_jingjia1) F(xmld_jingjiadi) F(xmld_jingpaijiludi) F(xmld_jingpaijiludi1) \
  F(xmld_jinrufuben) F(xmld_jinrufuben1) F(xmld_jinrufubendi) F(xmld_kaiqifuben) \
  F(xmld_kaiqifuben1) F(xmld_lingdianniu) F(xmld_lingdianniu1) F(xmld_lingdidi) F(xmld_lingdidi1) \
  F(xmld_lingdixinxi) F(xmld_lingdixinxi1) F(xmld_lingdizhengduo) F(xmld_lingdizhengduo1) \
  F(xmld_mengban) F(xmld_paihang) F(xmld_paihang1) F(xmld_qingbaotishi) F(xmld_qingbaotishi1) \
  F(xmld_quedinganniu) F(xmld_quedinganniu1) F(xmld_quxiaoanniu) F(xmld_quxiaoanniu1) \
  F(xmld_shanghaipaimingdi1) F(xmld_shanghaipaimingdi2) F(xmld_shuoming) F(xmld_shuoming1) \
  F(xmld_shuominganniu) F(xmld_shuominganniu1) F(xmld_tanchuangdi) F(xmld_tanchuangdi1) \
  F(xmld_touxiang) F(xmld_touxiang1) F(xmld_tubiao) F(xmld_zhanbao) F(xmld_zhanbao1) \
  F(xmld_zhongdi) F(xmld_zhongdi1)

namespace plorx::res {
// F(xmld_ditu) gives xmld_ditu = "xmld_ditu.png". Correcting the spelling of an entry such as
// xmld_baomingannniu would change the file asked for as well.
RES_TEMP_FAIRYAU_LEVEL(RES_FRAME, RES_VALUE)
}
