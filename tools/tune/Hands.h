#pragma once

#include <vector>

#include "tune/Score.h"

namespace plorx::tune {

// What a player does at one moment on one of his voice's channels.
struct Move {
  enum class Kind { Release, Control, Bend, Darken, Strike };  // at one moment in this order

  double at = 0;  // in seconds
  size_t voice = 0;
  int channel = 0;
  Kind kind = Kind::Strike;
  int what = 0;      // the controller, or the key
  double value = 0;  // its value, cents, or force
};

// A bend moves all that sounds on a channel, so each voice plays its notes on several in turn.
inline constexpr int kChannels = 8;

// Plays a score as hands would, by the same small chances on every machine; begins after `lead`
// seconds.
std::vector<Move> movesOf(const Score& score, double lead);

}  // namespace plorx::tune
