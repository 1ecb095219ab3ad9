#pragma once

#include "names/ResourceName.h"

// Background music, as the music table names it.
#define RES_AUDIO_BACKGROUND(F, V) \
  V(music001_mp3, "music001.mp3") V(music002_wav, "music002.wav") V(music003_mp3, "music003.mp3") \
  V(music004_mp3, "music004.mp3") V(music005_mp3, "music005.mp3") V(music006_mp3, "music006.mp3")

namespace plorx::res {
RES_AUDIO_BACKGROUND(RES_FRAME, RES_VALUE)
}
