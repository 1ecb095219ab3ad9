#pragma once

#include "tune/Sound.h"

namespace plorx::tune {

// In LUFS (ITU-R BS.1770, gated) of a sound that goes round.
double loudnessOf(const Sound& sound);
// Of the loudest 0.4 seconds of one that ends: by this one compares short sounds.
double loudestOf(Sound sound);

struct Mastered {
  Sound sound;
  double held = 0;  // the part of the time in which peaks are held back by more than 1 dB
};

// A loop as loud as that, with no sample above -1.5 dBFS: an MP3 may rise a little higher.
Mastered mastered(const Sound& loop, double loudness);

}  // namespace plorx::tune
