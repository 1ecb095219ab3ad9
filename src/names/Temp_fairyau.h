/*
 * Makes one constant in plorx::res for each guild frame, holding the bare file name without a
 * folder. The list is written once and expanded at the end, so a new frame needs just one more F
 * entry. Since other lists fill the same namespace, a name may not appear in two lists that are
 * included together; the second would be a redefinition.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the guild screens.
#define RES_TEMP_FAIRYAU(F, V) \
  F(xm_chengyuandikuang1) F(xm_chengyuandikuang4) F(xm_chengyuandikuangtishikuang) \
  F(xm_chengyuandikuangtishikuangdian) F(xm_chengyuandikuangtishikuangdian1) \
  F(xm_chengyuanyeqian) F(xm_chengyuanyeqian1) F(xm_chuangjiannaniu) F(xm_chuangjiannaniu1) \
  F(xm_chuangjianxianmengdi) F(xm_chuangjianxianmengshurudi) F(xm_cshenqinganiu) \
  F(xm_cshenqinganiu1) F(xm_duihuantanchuanganniuduihuan) F(xm_duihuantanchuanganniuduihuan1) \
  F(xm_duihuantanchuanganniuquxiao) F(xm_duihuantanchuanganniuquxiao1) F(xm_duihuantanchuangdi) \
  F(xm_duihuantanchuangdi1) F(xm_duihuantanchuangshuliangdi) F(xm_fayoujiananiu) \
  F(xm_fayoujiananiu1) F(xm_fengetiao) F(xm_gongxiandi) F(xm_gongxianpaihangbangdi1) \
  F(xm_gongxianshurukuan) F(xm_gongxiantubiao1) F(xm_gou) F(xm_guanlidikuang) \
  F(xm_guanlixianmenganniu) F(xm_guanlixianmenganniu1) F(xm_hulueanniu) F(xm_hulueanniu1) \
  F(xm_jiahaoyouaniu) F(xm_jiahaoyouaniu1) F(xm_kaichuaniu) F(xm_kaichuaniu1) F(xm_lingquanniu2) \
  F(xm_quanxianshezhi1) F(xm_quanxianshezhidi) F(xm_quanxianshezhidishuru) F(xm_quedinganniu) \
  F(xm_quedinganniu1) F(xm_renminganniu) F(xm_renminganniu1) F(xm_renwutouxiang) \
  F(xm_renwutouxiang1) F(xm_shenqingguanlianniu) F(xm_shenqingguanlianniu1) F(xm_shenqingyeqian) \
  F(xm_shenqingyeqian1) F(xm_shezhianiu) F(xm_shezhianiu1) F(xm_tansuoaniu) F(xm_tansuoaniu1) \
  F(xm_tongyianniu) F(xm_tongyianniu1) F(xm_touxiang) F(xm_tuanduifubenaniu) \
  F(xm_tuanduifubenaniu1) F(xm_tuanduirenwuanniu) F(xm_tuanduirenwuanniu1) \
  F(xm_wumengzhuangtaidi1) F(xm_wumengzhuangtaidi2) F(xm_wumengzhuangtaidi3) \
  F(xm_wumengzhuangtaishurudi) F(xm_wumengzhuangtaixianmengziti) F(xm_x) \
  F(xm_xianmengbiaozhishezhidi1) F(xm_xianmengchengyuananniu) F(xm_xianmengchengyuananniu1) \
  F(xm_xianmengonggao) F(xm_xianmengriji) F(xm_xianmengshangdiananniu) \
  F(xm_xianmengshangdiananniu1) F(xm_xianmengshangdiandi) F(xm_xianmengshangdiandi1) \
  F(xm_xianmengshangdianditishikuang) F(xm_xianmengshangdianduihuakuang) \
  F(xm_xianmengshangdianduihuandi) F(xm_xianmengshangdianduihuandi1) \
  F(xm_xianmengshangdiandulianniu) F(xm_xianmengshangdiandulianniu1) F(xm_xianmengshengjianniu) \
  F(xm_xianmengshengjianniu1) F(xm_xianmengshengjidi) F(xm_xianmengshezhianniu) \
  F(xm_xianmengshezhianniu1) F(xm_xianmengshezhidi) F(xm_xianmengshezhishurukuang) \
  F(xm_xianyutubiao) F(xm_xiugaianniu) F(xm_xiugaianniu1) F(xm_xiugaigonggaoanniu) \
  F(xm_xiugaigonggaoanniu1) F(xm_xiugaigonggaodi) F(xm_xuanchuanrenwu) F(xm_yishenqinganniu) \
  F(xm_you) F(xm_you1) F(xm_zhidaolanniu) F(xm_zhidaolanniu1) F(xm_zuo) F(xm_zuo1)

namespace plorx::res {
// F(xm_you) gives xm_you = "xm_you.png", and F(xm_you1) is an entry of its own: nothing derives
// the name ending in 1 from the other. Not all frames have such a partner: xm_yishenqinganniu has
// none, and xm_chengyuandikuang comes with 1 and 4 but not 2 or 3. So names should be taken from
// the list and not built by counting. The values are literals, which live as long as the program,
// so the views never dangle.
RES_TEMP_FAIRYAU(RES_FRAME, RES_VALUE)
}
