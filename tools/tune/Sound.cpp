/*
 * Finds the strongest sample of both channels and applies one gain in decibels to the two alike.
 */
#include "tune/Sound.h"

namespace plorx::tune {

float Sound::peak() const {
  float peak = 0;
  for (size_t i = 0; i < length(); ++i) peak = std::max(peak, at(i));
  return peak;
}

void Sound::amplify(double decibels) {
  const double gain = factor(decibels);
  for (size_t i = 0; i < length(); ++i) scale(i, gain);
}

}  // namespace plorx::tune
