/*
 * Works out signs from brush strokes, pixel by pixel. strokesOf() gives a name's strokes in a
 * square of fixed size; paintGlyph() scales them to the bitmap's middle and turns each pixel's
 * distance from the nearest stroke into a soft edge. An unknown name throws before a pixel is
 * touched.
 */
#include "engine/draw/Glyphs.h"

#include <map>
#include <vector>

#include "engine/base/Guard.h"
#include "engine/draw/BrushStroke.h"
#include "engine/draw/Pixels.h"

namespace plorx {
namespace {

using Stroke = std::vector<BrushPoint>;

// In a square from -1 to 1, y up. The brush's breadth goes beyond it, but no farther than kReach.
constexpr float kReach = 1.1f;
// The table is built at the first call and then kept, so the returned reference stays valid.
const std::vector<Stroke>& strokesOf(std::string_view name) {
  constexpr float r = 0.2f;
  static const std::map<std::string_view, std::vector<Stroke>> kGlyphs = {
      {"x", {{{{-0.7f, -0.7f}, r}, {{0.7f, 0.7f}, r}}, {{{-0.7f, 0.7f}, r}, {{0.7f, -0.7f}, r}}}},
      {"plus", {{{{-0.8f, 0}, r}, {{0.8f, 0}, r}}, {{{0, -0.8f}, r}, {{0, 0.8f}, r}}}},
      {"minus", {{{{-0.8f, 0}, r}, {{0.8f, 0}, r}}}},
      {"check", {{{{-0.8f, 0}, r}, {{-0.2f, -0.6f}, r}, {{0.85f, 0.7f}, r}}}},
      {"left", {{{{0.4f, 0.8f}, r}, {{-0.45f, 0}, r}, {{0.4f, -0.8f}, r}}}},
      {"right", {{{{-0.4f, 0.8f}, r}, {{0.45f, 0}, r}, {{-0.4f, -0.8f}, r}}}},
      {"up", {{{{-0.8f, -0.4f}, r}, {{0, 0.45f}, r}, {{0.8f, -0.4f}, r}}}},
      {"down", {{{{-0.8f, 0.4f}, r}, {{0, -0.45f}, r}, {{0.8f, 0.4f}, r}}}},
      {"more", {{{{-0.7f, 0}, 0.18f}}, {{{0, 0}, 0.18f}}, {{{0.7f, 0}, 0.18f}}}},
      {"lock",
       {{{{-0.25f, -0.3f}, 0.36f}, {{0.25f, -0.3f}, 0.36f}},
        {{{-0.36f, 0}, 0.1f},
         {{-0.36f, 0.45f}, 0.1f},
         {{-0.2f, 0.72f}, 0.1f},
         {{0.2f, 0.72f}, 0.1f},
         {{0.36f, 0.45f}, 0.1f},
         {{0.36f, 0}, 0.1f}}}},
  };
  const auto found = kGlyphs.find(name);
  if (found == kGlyphs.end()) throw ScriptError("no glyph '" + std::string(name) + "'");
  return found->second;
}

}  // namespace

void paintGlyph(Bitmap& bitmap, std::string_view name, float pixels, Color color, Color outline,
                float outlineWidth) {
  const std::vector<Stroke>& strokes = strokesOf(name);
  const float half = pixels / 2;
  const Vec2 middle{static_cast<float>(bitmap.width) / 2, static_cast<float>(bitmap.height) / 2};
  // The last pixel leaves room for the soft edge. In a bitmap 32 wide, a sign of 20 with an
  // outline of 2 reaches 11 + 2 + 1 = 14 from the middle: columns 2 to 29.
  const float reach = kReach * half + outlineWidth + 1;
  const int left = std::max(0, static_cast<int>(middle.x - reach));
  const int top = std::max(0, static_cast<int>(middle.y - reach));
  for (int y = top; y < bitmap.height - top; ++y) {
    for (int x = left; x < bitmap.width - left; ++x) {
      const Vec2 at{(static_cast<float>(x) + 0.5f - middle.x) / half,
                    (middle.y - static_cast<float>(y) - 0.5f) / half};
      float nearest = 9;
      for (const Stroke& stroke : strokes) nearest = std::min(nearest, distanceTo(stroke, at));
      nearest *= half;
      // Half a pixel beyond the last visible trace: clear pixels there still take a colour from
      // over(), which matters when the picture is scaled.
      if (nearest > outlineWidth + 1) continue;
      // Lies under the sign, so it comes first. Without the check, a width of 0 would still leave
      // a fringe of the outline's colour.
      if (outlineWidth > 0) over(bitmap.at(x, y), faded(outline, outlineWidth + 0.5f - nearest));
      over(bitmap.at(x, y), faded(color, 0.5f - nearest));
    }
  }
}

}  // namespace plorx
