#pragma once

#include <algorithm>
#include <cmath>
#include <vector>

namespace plorx::tune {

inline constexpr int kRate = 44100;

inline size_t samples(double seconds) { return static_cast<size_t>(std::lround(seconds * kRate)); }
inline double factor(double decibels) { return std::pow(10, decibels / 20); }
inline double decibels(double factor) { return 20 * std::log10(std::max(factor, 1e-9)); }

// Two channels, each sample between -1 and 1.
struct Sound {
  std::vector<float> left, right;

  explicit Sound(size_t length = 0) : left(length), right(length) {}
  size_t length() const { return left.size(); }
  void resize(size_t length) {
    left.resize(length);
    right.resize(length);
  }
  // The louder channel's strength at that sample.
  float at(size_t i) const { return std::max(std::abs(left[i]), std::abs(right[i])); }
  void scale(size_t i, double factor) {
    left[i] *= static_cast<float>(factor);
    right[i] *= static_cast<float>(factor);
  }
  float peak() const;
  void amplify(double decibels);
  // As loud as it goes at that peak, in dBFS.
  void raiseTo(double peakLevel) { amplify(peakLevel - decibels(peak())); }
};

}  // namespace plorx::tune
