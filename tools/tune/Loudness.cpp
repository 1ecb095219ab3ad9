#include "tune/Loudness.h"

#include <numbers>
#include <utility>

namespace plorx::tune {
namespace {

// One step of the ear's weighting.
struct Filter {
  double b0, b1, b2, a1, a2;
  double x1 = 0, x2 = 0, y1 = 0, y2 = 0;

  double next(double x) {
    const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    x2 = std::exchange(x1, x);
    y2 = std::exchange(y1, y);
    return y;
  }
};

double corner(double frequency) { return std::tan(std::numbers::pi * frequency / kRate); }

// The head makes what is high louder.
Filter headFilter() {
  const double k = corner(1681.974450955533), q = 0.7071752369554196;
  const double high = factor(3.999843853973347), mid = std::pow(high, 0.4996667741545416);
  const double unit = 1 + k / q + k * k;
  return {(high + mid * k / q + k * k) / unit, 2 * (k * k - high) / unit,
          (high - mid * k / q + k * k) / unit, 2 * (k * k - 1) / unit, (1 - k / q + k * k) / unit};
}

// The ear hardly hears the lowest.
Filter earFilter() {
  const double k = corner(38.13547087602444), q = 0.5003270373238773, unit = 1 + k / q + k * k;
  return {1, -2, 1, 2 * (k * k - 1) / unit, (1 - k / q + k * k) / unit};
}

// The channel's power in each tenth of a second.
std::vector<double> tenths(const std::vector<float>& channel) {
  constexpr size_t kTenth = kRate / 10;
  Filter head = headFilter(), ear = earFilter();
  std::vector<double> powers((channel.size() + kTenth - 1) / kTenth);
  // What went before the beginning is the end.
  for (const bool counts : {false, true}) {
    const size_t from = counts ? 0 : channel.size() - std::min(channel.size(), kTenth);
    for (size_t i = from; i < channel.size(); ++i) {
      const double heard = ear.next(head.next(channel[i]));
      if (counts) powers[i / kTenth] += heard * heard / kTenth;
    }
  }
  return powers;
}

double inLufs(double power) { return -0.691 + 10 * std::log10(power + 1e-20); }

// Of those louder than that.
double mean(const std::vector<double>& powers, double gate) {
  double sum = 0;
  int count = 0;
  for (const double power : powers) {
    if (inLufs(power) <= gate) continue;
    sum += power;
    ++count;
  }
  return sum / std::max(count, 1);
}

// By how much a sample has to be held back: at once, and 80 ms until half of it is let go.
std::vector<float> heldBack(const Sound& loop, double gain, double ceiling) {
  const double letGo = std::exp(-1 / (0.08 * kRate));
  std::vector<float> held(loop.length());
  double factor = 1;
  for (size_t i = 0; i < 2 * loop.length(); ++i) {  // twice: the end holds the beginning back, too
    const size_t at = i % loop.length();
    const double wanted = gain * loop.at(at) > ceiling ? ceiling / (gain * loop.at(at)) : 1;
    factor = std::min(1 - (1 - factor) * letGo, wanted);
    held[at] = static_cast<float>(factor);
  }
  return held;
}

// Each value becomes the least one of the next `width`, then their mean: it is down in time, and
// gets there without a step.
std::vector<float> foreseen(const std::vector<float>& held, size_t width) {
  const size_t length = held.size();
  std::vector<float> least = held, smooth(length);
  for (size_t i = 0; i < length; ++i) {
    if (held[i] >= held[(i + length - 1) % length]) continue;
    for (size_t k = 1; k <= width; ++k) {
      float& before = least[(i + length - k) % length];
      before = std::min(before, held[i]);
    }
  }
  double sum = 0;
  for (size_t k = 0; k <= width; ++k) sum += least[(length - k) % length];
  for (size_t i = 0; i < length; ++i) {
    smooth[i] = static_cast<float>(sum / static_cast<double>(width + 1));
    sum += least[(i + 1) % length] - least[(i + length - width) % length];
  }
  return smooth;
}

// Of each 0.4 seconds, a tenth apart.
std::vector<double> powersOf(const Sound& sound) {
  const std::vector<double> left = tenths(sound.left), right = tenths(sound.right);
  std::vector<double> blocks(left.size());
  for (size_t i = 0; i < blocks.size(); ++i) {
    for (size_t k = i; k < i + 4; ++k) {
      blocks[i] += (left[k % left.size()] + right[k % right.size()]) / 4;
    }
  }
  return blocks;
}

}  // namespace

double loudnessOf(const Sound& sound) {
  const std::vector<double> blocks = powersOf(sound);
  constexpr double kSilence = -70, kGate = -10;
  return inLufs(mean(blocks, inLufs(mean(blocks, kSilence)) + kGate));
}

double loudestOf(Sound sound) {
  sound.resize(sound.length() + samples(0.4));  // silence, or its end would meet its beginning
  return inLufs(std::ranges::max(powersOf(sound)));
}

Mastered mastered(const Sound& loop, double loudness) {
  const double ceiling = factor(-1.5);
  constexpr size_t kForesight = kRate / 200;
  constexpr double kNear = 0.05;
  Mastered result;
  double gain = 1, now = loudnessOf(loop);
  // Holding peaks back makes it softer, so the gain is found step by step.
  for (int i = 0; i < 5 && (i == 0 || std::abs(loudness - now) > kNear); ++i) {
    gain *= factor(loudness - now);
    const std::vector<float> held = foreseen(heldBack(loop, gain, ceiling), kForesight);
    result.sound = loop;
    for (size_t k = 0; k < loop.length(); ++k) result.sound.scale(k, gain * held[k]);
    const auto count = std::ranges::count_if(held, [](float part) { return part < factor(-1); });
    result.held = static_cast<double>(count) / static_cast<double>(loop.length());
    now = loudnessOf(result.sound);
  }
  return result;
}

}  // namespace plorx::tune
