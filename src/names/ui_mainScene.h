/*
 * Turns one list of frame names into declarations in plorx::res, with RES_FRAME applied to each
 * entry and RES_VALUE passed for a V that has no entries. The names are plain macro arguments, so
 * each must be a valid identifier and appear just once if its declaration is to stay unique. Three
 * prefixes occur side by side: zj_, zjm_ and zl_.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the main city.
#define RES_UI_MAIN_SCENE(F, V) \
  F(zj_baoguotubiao) F(zj_baoguotubiao2) F(zj_caidanlan) F(zj_chongzhianniu) F(zj_chonzhi) \
  F(zj_dazuonan) F(zj_dazuonanjin) F(zj_dazuonanmu) F(zj_dazuonanshui) F(zj_dazuonantu) \
  F(zj_dazuonv) F(zj_dazuonvjin) F(zj_dazuonvmu) F(zj_dazuonvshui) F(zj_dazuonvtu) \
  F(zj_genghuantouxiangkuang) F(zj_gexingqianming) F(zj_GMquanxian) F(zj_haoyoutubiao) \
  F(zj_haoyoutubiao2) F(zj_heisejiugongge) F(zj_IDkuang) F(zj_idziti) F(zj_jiantou) \
  F(zj_jiantoukuang) F(zj_kapaitubiao) F(zj_kapaitubiao2) F(zj_liaotiantubiao1) \
  F(zj_liaotiantubiao2) F(zj_nanzhutouxiang) F(zj_nvtouxiang) F(zj_qiandao) F(zj_renwutubiao) \
  F(zj_renwutubiao2) F(zj_rukoutubiaochanbaoge) F(zj_rukoutubiaocangbaoge1) \
  F(zj_rukoutubiaochanbaoge2) F(zj_rukoutubiaoduobaodahui) F(zj_rukoutubiaoduobaodahui1) \
  F(zj_rukoutubiaoduobaodahui2) F(zj_rukoutubiaokuotianfudi) F(zj_rukoutubiaodontianfudi1) \
  F(zj_rukoutubiaokuotianfudi2) F(zj_rukoutubiaoleigushan) F(zj_rukoutubiaoleigushan1) \
  F(zj_rukoutubiaoleigushan2) F(zj_rukoutubiaopaihangbang) F(zj_rukoutubiaopaihangbang2) \
  F(zj_rukoutubiaopiaomiaoxianshan) F(zj_rukoutubiaopiaomiaoxianshan1) \
  F(zj_rukoutubiaopiaomiaoxianshan2) F(zj_rukoutubiaoqiuxianzhilu) F(zj_rukoutubiaoqiuxianzhilu2) \
  F(zj_rukoutubiaoshouweixiji) F(zj_rukoutubiaoshouweixiqi1) F(zj_rukoutubiaoshouweixiji2) \
  F(zj_rukoutubiaotangsuo) F(zj_rukoutubiaotangsuo2) F(zj_rukoutubiaotianjiyuchan) \
  F(zj_rukoutubiaotianjiyuchang1) F(zj_rukoutubiaotianjiyuchan2) F(zj_rukoutubiaowohuangyiji) \
  F(zj_rukoutubiaowohuangyiji1) F(zj_rukoutubiaowohuangyiji2) F(zj_rukoutubiaoxianlingdianpu) \
  F(zj_rukoutubiaoxianlingdianpu1) F(zj_rukoutubiaoxianlingdianpu2) F(zj_rukoutubiaoxianmeng) \
  F(zj_rukoutubiaoxianmeng1) F(zj_rukoutubiaoxianmeng2) F(zj_rukoutubiaozhumaxiaozan) \
  F(zj_rukoutubiaozhumaxiaodian1) F(zj_rukoutubiaozhumaxiaozan2) F(zj_shouchongyouli) F(zj_fuli) \
  F(zj_huodong) F(zj_touzijihua) F(zj_suoshuid) F(zj_suozaixianmeng) F(zj_tiqulinglianniu) \
  F(zj_tiqulinglianniu1) F(zj_tiqulinglianniu2) F(zj_VIP) F(zj_vipziti) F(zj_weijiaruxianmeng) \
  F(zj_wuxingtubiao) F(zj_wuxingtubiao2) F(zj_xianmengID) F(zj_xianmengziti) F(zj_xiaoheidi) \
  F(zj_xinxidiban) F(zj_xitongshezhi) F(zj_xiugaitubiao) F(zj_xiulianbiankuang) \
  F(zj_xiuliantiaodi) F(zj_zhanduidengji) F(zj_zhanduijingyan) F(zj_zhanghaoID) \
  F(zj_zhuliantubiao) F(zj_zhuliantubiao2) F(zjm_jingdutiaolll) F(zjm_labadi) \
  F(zl_qianghuatubiao) F(zl_zhuzhaotubiao) F(zj_youjian) F(zj_zhanli) F(zj_huihuachuang)

namespace plorx::res {
// Names of one series can't be built by adding a digit to the first. The spelling may change with
// the number, as in zj_rukoutubiaotianjiyuchan, zj_rukoutubiaotianjiyuchang1 and
// zj_rukoutubiaotianjiyuchan2, and some series have no 1, such as zj_rukoutubiaotangsuo and
// zj_rukoutubiaotangsuo2. Take each name from the list as it is written there.
RES_UI_MAIN_SCENE(RES_FRAME, RES_VALUE)
}
