#pragma once

#include <string>
#include <vector>

#include "tune/Sound.h"

namespace plorx::tune {

// How a sound effect is layered, and what has to come out: the first line of its text says
// "; 0.25 s, -14 dB, 3 variants", or "loop" for one that goes round.
struct Recipe {
  std::string layers;
  double length = 0, peak = 0;  // seconds, dBFS
  int variants = 1;
  bool loops = false;
};

// Both throw std::runtime_error, the first with the line's number.
Recipe readRecipe(const std::string& text, const std::string& name);
// All its variants. `bodies` defines what the layers name, `notes` is the file with its real notes.
std::vector<Sound> cook(const Recipe& recipe, const std::string& bodies, const std::string& notes);

}  // namespace plorx::tune
