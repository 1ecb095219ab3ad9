/*
 * Makes constants for the interface sounds. Each entry spells out its path, because the F rule
 * would add ".png" and no folder.
 */
#pragma once

#include "names/ResourceName.h"

// Sounds of the interface and of results.
#define RES_AUDIO_SYS(F, V) \
  V(chushou_mp3, "audio/sys/chushou.mp3") V(Click_mp3, "audio/sys/Click.mp3") \
  V(jilian_mp3, "audio/sys/jilian.mp3") V(levelup_mp3, "audio/sys/levelup.mp3") \
  V(lianyaohu_mp3, "audio/sys/lianyaohu.mp3") V(lingqu_mp3, "audio/sys/lingqu.mp3") \
  V(lose_mp3, "audio/sys/lose.mp3") V(qianghua_mp3, "audio/sys/qianghua.mp3") \
  V(shengjie_mp3, "audio/sys/shengjie.mp3") V(startfight_mp3, "audio/sys/startfight.mp3") \
  V(win_mp3, "audio/sys/win.mp3") V(yaoqianshu_mp3, "audio/sys/yaoqianshu.mp3") \
  V(shengji_mp3, "audio/sys/shengji.mp3")

namespace plorx::res {
// Click_mp3 becomes "audio/sys/Click.mp3"; the capital belongs to the file name too.
RES_AUDIO_SYS(RES_FRAME, RES_VALUE)
}
