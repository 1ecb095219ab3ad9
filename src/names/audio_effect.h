#pragma once

#include "names/ResourceName.h"

// Battle sounds that code names itself; skills and cards name theirs in the tables.
#define RES_AUDIO_EFFECT(F, V) \
  V(chengqiang1_mp3, "audio/effect/chengqiang1.mp3")

namespace plorx::res {
RES_AUDIO_EFFECT(RES_FRAME, RES_VALUE)
}
