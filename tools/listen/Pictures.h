#pragma once

#include "engine/draw/Render.h"
#include "tune/Score.h"
#include "tune/Sound.h"

namespace plorx::listen {

// For somebody who looks. All sounds on one scale, so that they can be compared.
struct Stretch {
  double from, to;  // in seconds
};

// The wave, as high as it would be at full scale.
Bitmap wave(const tune::Sound& sound, Stretch stretch, int width, int height);
// Each octave as high as the next, from 60 Hz to 15 kHz.
Bitmap spectrum(const tune::Sound& sound, Stretch stretch, int width, int height);
// Who plays what: a colour for each voice, brighter where it is loud; a line for each bar.
Bitmap roll(const tune::Score& score, Stretch stretch, int width, int pixelsAKey);
Color colorOfVoice(size_t voice);

}  // namespace plorx::listen
