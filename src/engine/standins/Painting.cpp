/*
 * Draws shapes, lines, light and text into a bitmap in software. Callers give places and sizes in
 * points, and each method multiplies them by m_scale to get pixels. Soft edges come from fading a
 * colour by how much of a pixel it covers and then laying it over what is there, so later calls
 * lie on top of earlier ones. Outline only collects points, which fill joins into a closed shape
 * and ring passes on to line. roundOff fades what has been painted so far, so it belongs after the
 * rest.
 */
#include "engine/standins/Painting.h"

#include <algorithm>
#include <cmath>

#include "engine/BrushStroke.h"
#include "engine/Director.h"
#include "engine/Pixels.h"
#include "engine/SkinPainter.h"

namespace plorx {

Outline& Outline::to(Vec2 point) {
  m_points.push_back(point);
  return *this;
}

Outline& Outline::curve(Vec2 control, Vec2 end) {
  // The curve begins at the last point, so the outline must not be empty.
  const Vec2 start = m_points.back();
  constexpr int kParts = 12;
  for (int i = 1; i <= kParts; ++i) {
    // A quadratic curve: halfway, at t = 0.5, start and end weigh a quarter each and the control
    // point a half. Counting from 1 avoids repeating the start.
    const float t = static_cast<float>(i) / kParts, u = 1 - t;
    m_points.push_back(start * (u * u) + control * (2 * u * t) + end * (t * t));
  }
  return *this;
}

Outline Outline::ellipse(Vec2 middle, float radiusX, float radiusY) {
  Outline outline;
  // The first point is not repeated at the end, since fill joins the last point to the first.
  constexpr int kParts = 40;
  for (int i = 0; i < kParts; ++i) {
    const float angle = 6.2831853f * static_cast<float>(i) / kParts;
    outline.to(middle + Vec2{std::cos(angle) * radiusX, std::sin(angle) * radiusY});
  }
  return outline;
}

Outline& Outline::mirrored(float x) {
  // Appends the mirror images from last to first, so half an outline becomes a closed whole: with
  // x = 10 the point (4, 5) gives (16, 5). Counting down from the old size keeps the new points
  // out of the loop.
  for (size_t i = m_points.size(); i-- > 0;) to({2 * x - m_points[i].x, m_points[i].y});
  return *this;
}

Outline Outline::moved(Vec2 offset, float scale) const {
  Outline result;
  // Scaled about the origin first, then shifted; the offset itself is not scaled.
  for (const Vec2 point : m_points) result.to(offset + point * scale);
  return result;
}

Painting::Painting(Size size, float pixelsPerPoint)
    : m_size(size),
      m_scale(pixelsPerPoint),
      m_bitmap(std::max(1, static_cast<int>(std::lround(size.width * pixelsPerPoint))),
               std::max(1, static_cast<int>(std::lround(size.height * pixelsPerPoint)))) {}

void Painting::wash(Color top, Color bottom) {
  for (int y = 0; y < m_bitmap.height; ++y) {
    const Color color =
        mix(top, bottom, static_cast<float>(y) / static_cast<float>(m_bitmap.height));
    for (int x = 0; x < m_bitmap.width; ++x) over(m_bitmap.at(x, y), color);
  }
}

// Scans each row of pixels along four lines and fills where the outline winds around a place at
// least once, in either direction. Needs at least one point, because the lowest and highest are
// read unchecked.
void Painting::fill(const Outline& outline, Color top, Color bottom) {
  const std::vector<Vec2>& points = outline.points();
  const auto [low, high] = std::ranges::minmax_element(points, {}, &Vec2::y);
  const float from = low->y * m_scale, until = high->y * m_scale;
  constexpr int kLines = 4;  // in each row of pixels
  struct Crossing {
    float x;
    int turn;
  };
  std::vector<Crossing> crossings;
  std::vector<float> cover(static_cast<size_t>(m_bitmap.width) + 1);
  const int lastRow = std::min(m_bitmap.height, static_cast<int>(std::ceil(until)));
  for (int y = std::max(0, static_cast<int>(from)); y < lastRow; ++y) {
    std::ranges::fill(cover, 0.f);
    for (int i = 0; i < kLines; ++i) {
      // The lines lie at 1/8, 3/8, 5/8 and 7/8 of the row.
      const float level = static_cast<float>(y) + (static_cast<float>(i) + 0.5f) / kLines;
      crossings.clear();
      for (size_t k = 0; k < points.size(); ++k) {
        const Vec2 a = points[k] * m_scale, b = points[(k + 1) % points.size()] * m_scale;
        // Counting a point on the line as above it makes a corner shared by two edges count
        // correctly, and skips level edges, which would divide by zero in the next step.
        if ((a.y <= level) == (b.y <= level)) continue;
        crossings.push_back({a.x + (level - a.y) / (b.y - a.y) * (b.x - a.x), a.y < b.y ? 1 : -1});
      }
      std::ranges::sort(crossings, {}, &Crossing::x);
      int turns = 0;
      for (size_t k = 0; k + 1 < crossings.size(); ++k) {
        turns += crossings[k].turn;
        // Parts that overlap in the same direction reach 2 and stay filled; only a sum of 0 is
        // outside.
        if (turns == 0) continue;
        const float left = std::max(0.f, crossings[k].x);
        const float right = std::min(static_cast<float>(m_bitmap.width), crossings[k + 1].x);
        for (int x = static_cast<int>(left); static_cast<float>(x) < right; ++x) {
          const float pixel = static_cast<float>(x);
          // Adds the share of the pixel's width that the span covers. From 2.25 to 4.5, pixel 2
          // gets 0.75, pixel 3 gets 1 and pixel 4 gets 0.5, each divided by the four lines.
          cover[static_cast<size_t>(x)] +=
              (std::min(right, pixel + 1) - std::max(left, pixel)) / kLines;
        }
      }
    }
    // The gradient runs over the shape's own height, not the bitmap's; a shape flatter than one
    // pixel divides by 1 instead.
    const Color color =
        mix(top, bottom, (static_cast<float>(y) - from) / std::max(1.f, until - from));
    for (int x = 0; x < m_bitmap.width; ++x) {
      if (cover[static_cast<size_t>(x)] > 0) {
        over(m_bitmap.at(x, y), faded(color, cover[static_cast<size_t>(x)]));
      }
    }
  }
}

void Painting::line(const std::vector<Vec2>& points, float width, Color color) {
  std::vector<BrushPoint> brush;
  for (const Vec2 point : points) brush.push_back({point * m_scale, width * m_scale / 2});
  const Rect box = boundsOf(brush);
  // The margin around the box leaves room for the soft edge, and the bitmap's size bounds it.
  const int right = std::min(m_bitmap.width, static_cast<int>(box.maxX()) + 2);
  const int bottom = std::min(m_bitmap.height, static_cast<int>(box.maxY()) + 2);
  for (int y = std::max(0, static_cast<int>(box.y) - 1); y < bottom; ++y) {
    for (int x = std::max(0, static_cast<int>(box.x) - 1); x < right; ++x) {
      const Vec2 at{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
      // A pixel whose middle lies right on the edge gets half the colour, one half a pixel further
      // out gets none.
      over(m_bitmap.at(x, y), faded(color, 0.5f - distanceTo(brush, at)));
    }
  }
}

void Painting::ring(Vec2 middle, float radius, float width, Color color) {
  std::vector<Vec2> points = Outline::ellipse(middle, radius, radius).points();
  // line does not close its path, so the first point is repeated to shut the ring.
  points.push_back(points.front());
  line(points, width, color);
}

void Painting::glow(Vec2 middle, float radiusX, float radiusY, Color color) {
  const Vec2 at = middle * m_scale, reach{radiusX * m_scale, radiusY * m_scale};
  const int right = std::min(m_bitmap.width, static_cast<int>(at.x + reach.x) + 1);
  const int bottom = std::min(m_bitmap.height, static_cast<int>(at.y + reach.y) + 1);
  for (int y = std::max(0, static_cast<int>(at.y - reach.y)); y < bottom; ++y) {
    // Distances are measured in radii, so the rim lies at 1 in both directions; neither radius may
    // be 0.
    const float dy = (static_cast<float>(y) + 0.5f - at.y) / reach.y;
    for (int x = std::max(0, static_cast<int>(at.x - reach.x)); x < right; ++x) {
      const float dx = (static_cast<float>(x) + 0.5f - at.x) / reach.x;
      const float light = std::max(0.f, 1 - std::sqrt(dx * dx + dy * dy));
      // Smooths the straight fall-off so that it starts and ends gently: 0.5 stays 0.5, while 0.25
      // becomes about 0.16.
      over(m_bitmap.at(x, y), faded(color, light * light * (3 - 2 * light)));
    }
  }
}

void Painting::text(std::string_view text, const TextStyle& style, Vec2 middle) {
  const Bitmap letters = Director::get().fonts().paint(text, style, m_scale);
  // Rounded to whole pixels, so the letters are copied one to one and not blurred.
  const int left = static_cast<int>(std::lround(middle.x * m_scale)) - letters.width / 2;
  const int top = static_cast<int>(std::lround(middle.y * m_scale)) - letters.height / 2;
  // Skips what sticks out of the bitmap: with `top` at -3 the first row copied is row 3 of the
  // letters.
  for (int y = std::max(0, -top); y < std::min(letters.height, m_bitmap.height - top); ++y) {
    for (int x = std::max(0, -left); x < std::min(letters.width, m_bitmap.width - left); ++x) {
      over(m_bitmap.at(left + x, top + y), letters.at(x, y));
    }
  }
}

void Painting::skin(const Skin& skin) {
  paintSkin(m_bitmap, skin, m_size, SkinState::Normal, m_scale);
}

void Painting::roundOff(float radius) {
  const Vec2 half{static_cast<float>(m_bitmap.width) / 2, static_cast<float>(m_bitmap.height) / 2};
  for (int y = 0; y < m_bitmap.height; ++y) {
    for (int x = 0; x < m_bitmap.width; ++x) {
      const Vec2 at{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
      Color& pixel = m_bitmap.at(x, y);
      // Measured from the bitmap's middle. It fades the pixel already there instead of painting
      // over it, so the corners turn transparent.
      pixel = faded(pixel, 0.5f - outsideRounded(at - half, half, radius * m_scale));
    }
  }
}

}  // namespace plorx
