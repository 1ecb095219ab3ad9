/*
 * Declares frame names from one list; xiaoquanxuanzhong alone has no wx_ prefix.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the five-element talents.
#define RES_UI_TALENT(F, V) \
  F(wx_huawen) F(wx_wuxingtupu) F(wx_wuxingtupudi) F(wx_xiaohuangdi) F(xiaoquanxuanzhong) \
  F(wx_zhuanhuan)

namespace plorx::res {
RES_UI_TALENT(RES_FRAME, RES_VALUE)
}
