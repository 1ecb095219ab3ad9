/*
 * Draws sounds and scores into bitmaps in which time runs from left to right over a stretch of
 * seconds. Pictures of the same stretch and width therefore line up when they are laid above each
 * other. The spectrum takes a Fourier transform around the middle of each pixel column and turns
 * the levels into colours; the wave and the roll draw straight from the samples and the notes.
 */
#include "listen/Pictures.h"

#include <complex>
#include <numbers>
#include <utility>

#include "engine/draw/Pixels.h"

namespace plorx::listen {
namespace {

constexpr Color kGround = Color::rgb(0x101018);

using Numbers = std::vector<std::complex<double>>;

// The fast Fourier transform of a power of two.
void transform(Numbers& numbers) {
  const size_t size = numbers.size();
  // Puts the numbers into bit-reversed order, which the passes below need. Mirrored counts upwards
  // with its bits reversed: for size 8 it goes 4, 2, 6 while i goes 1, 2, 3. Swapping only when i
  // is the smaller keeps a pair from being swapped back.
  for (size_t i = 1, mirrored = 0; i < size; ++i) {
    size_t bit = size / 2;
    for (; mirrored & bit; bit /= 2) mirrored ^= bit;
    mirrored ^= bit;
    if (i < mirrored) std::swap(numbers[i], numbers[mirrored]);
  }
  // Each pass joins neighbouring transforms of length half into one of twice that length, in
  // place, until a single one is left.
  for (size_t half = 1; half < size; half *= 2) {
    const auto turn = std::polar(1., -std::numbers::pi / static_cast<double>(half));
    for (size_t start = 0; start < size; start += 2 * half) {
      std::complex<double> at = 1;
      for (size_t i = start; i < start + half; ++i, at *= turn) {
        const auto other = at * numbers[i + half];
        numbers[i + half] = numbers[i] - other;
        numbers[i] += other;
      }
    }
  }
}

// The strength of each frequency around that moment, in dB.
std::vector<double> strengths(const tune::Sound& sound, double moment) {
  constexpr int kSize = 2048;
  Numbers numbers(kSize);
  // The window has the moment in its middle. Near either end of the sound the places without a
  // sample stay zero.
  const long first = std::lround(moment * tune::kRate) - kSize / 2;
  for (int i = 0; i < kSize; ++i) {
    const long at = first + i;
    if (at < 0 || at >= static_cast<long>(sound.length())) continue;
    // Fades the cut-out piece in and out, since hard edges would smear each tone over many
    // frequencies.
    const double window = 0.5 - 0.5 * std::cos(2 * std::numbers::pi * i / kSize);
    const auto index = static_cast<size_t>(at);
    numbers[static_cast<size_t>(i)] = window * (sound.left[index] + sound.right[index]) / 2;
  }
  transform(numbers);
  std::vector<double> levels(kSize / 2);
  for (size_t i = 0; i < levels.size(); ++i) {
    // A sine at full scale comes out as kSize / 4, half from the transform and half from the
    // window, so this factor brings it to 1, which is 0 dB. The upper half of the numbers only
    // mirrors the lower for real input.
    levels[i] = tune::decibels(std::abs(numbers[i]) * 4 / kSize);
  }
  return levels;
}

// From black over red and yellow to white.
Color glowing(double share) {
  // A share of 0.5 gives full red, about 102 of green and no blue. Shares outside 0 to 1 are
  // clamped to black or white.
  const auto part = [share](double from, double to) {
    return static_cast<uint8_t>(255 * std::clamp((share - from) / (to - from), 0., 1.));
  };
  return {part(0, 0.5), part(0.3, 0.8), part(0.65, 1), 255};
}

double moment(Stretch stretch, double pixel, int width) {
  return stretch.from + (stretch.to - stretch.from) * pixel / width;
}

}  // namespace

Bitmap wave(const tune::Sound& sound, Stretch stretch, int width, int height) {
  Bitmap picture(width, height, kGround);
  for (int x = 0; x < width; ++x) {
    // A column ends where the next begins, so that no peak falls between two. Columns past the end
    // of the sound keep the ground colour.
    const size_t end = std::min(sound.length(), tune::samples(moment(stretch, x + 1, width)));
    float strongest = 0;
    for (size_t i = tune::samples(moment(stretch, x, width)); i < end; ++i) {
      strongest = std::max(strongest, sound.at(i));
    }
    const int reach = static_cast<int>(std::lround(strongest * static_cast<float>(height) / 2));
    for (int y = height / 2 - reach; y < std::min(height, height / 2 + reach); ++y) {
      picture.at(x, std::max(0, y)) = Color::rgb(0x7fb0e0);
    }
  }
  return picture;
}

Bitmap spectrum(const tune::Sound& sound, Stretch stretch, int width, int height) {
  constexpr double kLowest = 60, kHighest = 15000, kSoftest = -90, kLoudest = -20;
  Bitmap picture(width, height, kGround);
  for (int x = 0; x < width; ++x) {
    const std::vector<double> levels = strengths(sound, moment(stretch, x + 0.5, width));
    const auto place = [&](int y) {
      // The top row begins at kHighest and the bottom row ends at kLowest. In between, equal
      // distances are equal ratios.
      const double frequency = kLowest * std::pow(kHighest / kLowest, 1 - double(y) / height);
      return frequency / tune::kRate * 2 * static_cast<double>(levels.size());
    };
    for (int y = 0; y < height; ++y) {
      // A row takes the strongest level that it touches, both ends included. Low rows are narrower
      // than one level and repeat it, high rows span several and still show a thin peak. kHighest
      // has to stay below half of kRate, or the range would run past the levels.
      const auto low = static_cast<size_t>(place(y + 1)), high = static_cast<size_t>(place(y));
      const double level = *std::max_element(levels.begin() + static_cast<long>(low),
                                             levels.begin() + static_cast<long>(high) + 1);
      picture.at(x, y) = glowing((level - kSoftest) / (kLoudest - kSoftest));
    }
  }
  return picture;
}

Color colorOfVoice(size_t voice) {
  constexpr uint32_t kColors[] = {0xffbe3c, 0x5ad2ff, 0xff6478, 0x78ff82, 0xc88cff, 0xffffff,
                                  0xff8c28, 0x468cff, 0xbebe78, 0x78bebe, 0xff9ad0, 0xa0a0a0};
  return Color::rgb(kColors[voice % std::size(kColors)]);
}

Bitmap roll(const tune::Score& score, Stretch stretch, int width, int pixelsAKey) {
  // The range comes from the whole score, not from the stretch, so that all rows of one piece have
  // the same height and the same keys.
  int lowest = 127, highest = 0;
  for (const tune::Voice& voice : score.voices) {
    for (const tune::Note& note : voice.notes) {
      lowest = std::min(lowest, note.key);
      highest = std::max(highest, note.key);
    }
  }
  Bitmap picture(width, (highest - lowest + 1) * pixelsAKey, kGround);
  const auto fill = [&](double from, double to, int top, int rows, Color color) {
    const double scale = width / (stretch.to - stretch.from);
    const int left = static_cast<int>((from - stretch.from) * scale);
    // A note ends one pixel early, so that repeated notes stay apart, but it is at least one pixel
    // wide. That minimum also draws the bar lines, whose from and to are equal.
    const int right = std::max(left + 1, static_cast<int>((to - stretch.from) * scale) - 1);
    for (int y = top; y < top + rows; ++y) {
      for (int x = std::max(0, left); x < std::min(width, right); ++x) picture.at(x, y) = color;
    }
  };
  for (int key = lowest; key <= highest; ++key) {
    if ((key - score.tonic) % 12 == 0) {
      fill(stretch.from, stretch.to, (highest - key) * pixelsAKey, pixelsAKey,
           Color::rgb(0x303044));
    }
  }
  for (double beat = 0; beat < score.end; beat += score.beats) {
    // White marks a bar at which a section begins; the beats have to match exactly.
    const bool begins = std::ranges::find(score.sections, beat) != score.sections.end();
    const double at = score.seconds(beat);
    fill(at, at, 0, picture.height, Color::rgb(begins ? 0xffffff : 0x606070));
  }
  for (size_t i = 0; i < score.voices.size(); ++i) {
    for (const tune::Note& note : score.voices[i].notes) {
      // A force of 55 gives half strength, 100 or more gives all of it, and 37 or less stays at
      // 0.3, so that soft notes remain visible.
      const auto strength = static_cast<float>(std::clamp((note.force - 10) / 90, 0.3, 1.));
      fill(score.seconds(note.at), score.seconds(note.end()), (highest - note.key) * pixelsAKey,
           pixelsAKey - 1, mix(kGround, colorOfVoice(i), strength));
    }
  }
  return picture;
}

}  // namespace plorx::listen
