#include "engine/draw/PixelQuad.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <span>

namespace plorx {
namespace {

// A pixel as a number is two pairs of parts, with 8 free bits over each part: one multiplication
// serves two of them.
using Pixel = uint32_t;
constexpr Pixel kPair = 0xff00ff, kHalves = 0x800080;
static_assert(std::endian::native == std::endian::little, "the alpha is the highest byte");

Pixel number(Color color) { return std::bit_cast<Pixel>(color); }
Pixel alphaOf(Pixel pixel) { return pixel >> 24; }

// Each part times `share` of 255.
Pixel times(Pixel pixel, Pixel share) {
  const auto scale = [share](Pixel pair) {
    const Pixel product = pair * share + kHalves;
    return ((product + (product >> 8 & kPair)) >> 8) & kPair;
  };
  return scale(pixel & kPair) | scale(pixel >> 8 & kPair) << 8;
}

// Up to 255 in each part.
Pixel sum(Pixel one, Pixel other) {
  const auto add = [](Pixel a, Pixel b) {
    const Pixel whole = a + b;
    return (whole | (whole >> 8 & 0x010001) * 255) & kPair;
  };
  return add(one & kPair, other & kPair) | add(one >> 8 & kPair, other >> 8 & kPair) << 8;
}

// The parts of two neighbours, with room for sums of 256 shares.
using Parts [[gnu::vector_size(16)]] = uint16_t;
using Bytes [[gnu::vector_size(8)]] = uint8_t;

Parts partsAt(const Color* left) {
  Bytes bytes;
  std::memcpy(&bytes, left, sizeof(bytes));
  return __builtin_convertvector(bytes, Parts);
}

// By so many shares of 256 the other one.
Parts mixed(Parts one, Parts other, uint16_t share) {
  return (one * static_cast<uint16_t>(256 - share) + other * share + 128) >> 8;
}

Color packed(Parts parts) {
  return std::bit_cast<std::array<Color, 2>>(__builtin_convertvector(parts, Bytes))[0];
}

// Of a pixel, in a picture's row or column.
using Place = int64_t;
constexpr int kPlaceBits = 16;
constexpr Place kPixel = 1 << kPlaceBits;

Place placeOf(double pixels) { return std::llround(pixels * kPixel); }

// Grows evenly from pixel to pixel of the window.
struct Slope {
  double start, acrossStep, downStep;
  double at(int row) const { return start + downStep * row; }
};

// Pixels of a window's row, one after the other, come from these places of the picture.
struct Way {
  Place x, y, stepX, stepY;
};

constexpr int kWeightBits = 8;

// Where each pixel of the window shows just one of the picture: those, else null.
const Color* exact(const Bitmap& from, const Way& way, size_t count) {
  constexpr Place kBetween = kPixel - (kPixel >> kWeightBits);
  const Place x = way.x >> kPlaceBits, y = way.y >> kPlaceBits;
  if (way.stepX != kPixel || way.stepY != 0 || ((way.x | way.y) & kBetween) || x < 0 || y < 0 ||
      x + static_cast<Place>(count) > from.width || y >= from.height) {
    return nullptr;
  }
  return from.pixels.data() + y * from.width + x;
}

// Takes the four neighbours of each place by their nearness.
void sample(const Bitmap& from, Way way, std::span<Color> to) {
  const Place lastX = (from.width - 1) * kPixel, lastY = (from.height - 1) * kPixel;
  const Color* const pixels = from.pixels.data();
  for (Color& pixel : to) {
    const auto x =
        static_cast<Pixel>(std::clamp<Place>(way.x, 0, lastX)) >> (kPlaceBits - kWeightBits);
    const auto y =
        static_cast<Pixel>(std::clamp<Place>(way.y, 0, lastY)) >> (kPlaceBits - kWeightBits);
    way.x += way.stepX;
    way.y += way.stepY;
    const auto right = static_cast<uint16_t>(x & 255), down = static_cast<uint16_t>(y & 255);
    const Color* const upper = pixels + size_t{y >> 8} * static_cast<size_t>(from.width) + (x >> 8);
    const Color* const lower = down ? upper + from.width : upper;
    const Parts here = mixed(partsAt(upper), partsAt(lower), down);
    pixel = packed(mixed(here, __builtin_shufflevector(here, here, 4, 5, 6, 7, 0, 1, 2, 3), right));
  }
}

// So many pixels are painted at once: a multiple of four.
using Line = std::array<Color, 512>;

// Each part by that of the colour, four pixels at once.
void tint(Line& line, size_t count, Color color) {
  const std::array<Color, 4> colors{color, color, color, color};
  const auto* const by = reinterpret_cast<const uint8_t*>(colors.data());
  auto* parts = reinterpret_cast<uint8_t*>(line.data());
  for (size_t done = 0; done < count; done += colors.size(), parts += sizeof(colors)) {
    for (size_t i = 0; i < sizeof(colors); ++i) {
      const unsigned product = parts[i] * by[i] + 128u;
      parts[i] = static_cast<uint8_t>((product + (product >> 8)) >> 8);
    }
  }
}

// What so many pixels show of the picture: some of its own, or else those in `line`.
const Color* take(const Bitmap& from, const Way& way, Color color, Line& line, size_t count) {
  const Color* const own = exact(from, way, count);
  if (own && color == Color{}) return own;
  if (own) {
    std::copy_n(own, count, line.data());
  } else {
    sample(from, way, {line.data(), count});
  }
  if (color != Color{}) tint(line, count, color);
  return line.data();
}

void lay(std::span<const Color> pixels, Color* onto, Blend blend) {
  for (const Color& pixel : pixels) {
    const Pixel above = number(pixel), below = number(*onto);
    *onto++ = std::bit_cast<Color>(
        blend == Blend::Add ? sum(below, above) : above + times(below, 255 - alphaOf(above)));
  }
}

// The pixels of a row, from the first to the one behind the last.
struct Run {
  double first, end;

  // Leaves those whose share of a way is at least 0 and less than 1. Neighbours that have an edge
  // in common also share out the pixels that it hits in the middle.
  void narrow(double start, double step) {
    constexpr double kSlack = 1e-6;
    if (step == 0) {
      if (start < -kSlack || start >= 1 - kSlack) end = first;
      return;
    }
    const auto [low, high] = std::minmax({-start / step, (1 - start) / step});
    first = std::max(first, std::ceil(low - kSlack));
    end = std::min(end, std::ceil(high - kSlack));
  }
};

}  // namespace

void PixelQuad::paint(Bitmap& onto, const PixelBox& within) const {
  const PixelBox seen = box.intersection(within);
  const double area = double{right.x} * down.y - double{right.y} * down.x;
  if (seen.isEmpty() || !(std::abs(area) > 1.0 / 64)) return;

  // Shares of the ways to the right and down, for the middles of pixels.
  const auto shareOf = [&](double perX, double perY) {
    return Slope{(0.5 - corner.x) * perX + (0.5 - corner.y) * perY, perX, perY};
  };
  const Slope across = shareOf(down.y / area, -down.x / area);
  const Slope along = shareOf(-right.y / area, right.x / area);
  const auto placeIn = [&](float from, float byRight, float byDown) {
    const auto mixed = [&](double start, double Slope::* part) {
      return start + across.*part * byRight + along.*part * byDown;
    };
    // Half a pixel to the middle of the first one, and half a weight for rounding.
    return Slope{mixed(from - 0.5 + 1.0 / 512, &Slope::start), mixed(0, &Slope::acrossStep),
                 mixed(0, &Slope::downStep)};
  };
  const Slope x = placeIn(source.x, sourceRight.x, sourceDown.x);
  const Slope y = placeIn(source.y, sourceRight.y, sourceDown.y);
  const Place stepX = placeOf(x.acrossStep), stepY = placeOf(y.acrossStep);

  Line line;
  line.fill(color);
  for (int row = seen.top; row < seen.bottom; ++row) {
    Run run{static_cast<double>(seen.left), static_cast<double>(seen.right)};
    run.narrow(across.at(row), across.acrossStep);
    run.narrow(along.at(row), along.acrossStep);
    if (run.first >= run.end) continue;
    const Place rowX = placeOf(x.at(row)), rowY = placeOf(y.at(row));
    const int end = static_cast<int>(run.end);
    for (int at = static_cast<int>(run.first); at < end; at += static_cast<int>(line.size())) {
      const size_t count = std::min(line.size(), static_cast<size_t>(end - at));
      const Way way{rowX + at * stepX, rowY + at * stepY, stepX, stepY};
      const Color* const shown = picture ? take(*picture, way, color, line, count) : line.data();
      lay({shown, count}, &onto.at(at, row), blend);
    }
  }
}

Color weighted(Color color) { return color * Color{color.a, color.a, color.a, 255}; }

Bitmap weighted(const Bitmap& bitmap) {
  Bitmap made;
  made.width = bitmap.width;
  made.height = bitmap.height;
  made.pixels.resize(bitmap.pixels.size() + 1);  // so that the last one has a neighbour, too
  std::ranges::transform(bitmap.pixels, made.pixels.begin(), [](Color pixel) {
    const Pixel whole = number(pixel);
    return std::bit_cast<Color>(times(whole | 0xff000000, alphaOf(whole)));
  });
  return made;
}

}  // namespace plorx
