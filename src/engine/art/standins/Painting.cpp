/*
 * Notes drawing calls as a list of steps and later replays them, in the order of the calls, on a
 * fresh bitmap. The public methods keep sizes in points together with the scale, and the paint
 * functions work in pixels. Filled outlines are scanned row by row through Cover, while lines,
 * rings and corners get their soft edges from the distance between a pixel's centre and the shape.
 * take() ends the work, as it moves the steps out into the job it returns.
 */
#include "engine/art/standins/Painting.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/art/SkinPainter.h"
#include "engine/draw/BrushStroke.h"
#include "engine/draw/Pixels.h"
#include "engine/scene/Director.h"

namespace plorx {

Outline& Outline::to(Vec2 point) {
  m_points.push_back(point);
  return *this;
}

// Needs a point to start from, so to() must come first. The control point only pulls: halfway, the
// curve is a quarter start, half control and a quarter end. The start is not added again.
Outline& Outline::curve(Vec2 control, Vec2 end) {
  const Vec2 start = m_points.back();
  constexpr int kParts = 12;
  for (int i = 1; i <= kParts; ++i) {
    const float t = static_cast<float>(i) / kParts, u = 1 - t;
    m_points.push_back(start * (u * u) + control * (2 * u * t) + end * (t * t));
  }
  return *this;
}

// The last point is not joined to the first here; paintFill closes the shape. A radius of 25 would
// give 30 parts and is raised to 40, one of 100 gives 60.
Outline Outline::ellipse(Vec2 middle, float radiusX, float radiusY) {
  Outline outline;
  // So many that a large one has no corners that could be seen.
  const float parts =
      std::clamp(std::round(6 * std::sqrt(std::max(radiusX, radiusY))), 40.f, 200.f);
  for (float i = 0; i < parts; ++i) {
    const float angle = 6.2831853f * i / parts;
    outline.to(middle + Vec2{std::cos(angle) * radiusX, std::sin(angle) * radiusY});
  }
  return outline;
}

// Walks backwards so that the line goes on without a jump: about 0, {0, 81} and {21, 81} are
// followed by {-21, 81} and {0, 81}. The count is read once, before the new points are added.
Outline& Outline::mirrored(float x) {
  for (size_t i = m_points.size(); i-- > 0;) to({2 * x - m_points[i].x, m_points[i].y});
  return *this;
}

Outline Outline::moved(Vec2 offset, float scale) const {
  Outline result;
  for (const Vec2 point : m_points) result.to(offset + point * scale);
  return result;
}

namespace {

// How much of each pixel in a row a shape covers. Whole runs are kept by their ends.
class Cover {
 public:
  // One slot more than the row has pixels, since a span may end exactly at the right edge. take()
  // clears that slot but does not hand it on.
  explicit Cover(int width)
      : m_parts(static_cast<size_t>(width) + 1), m_steps(m_parts.size()), m_first(width) {}

  // Needs 0 <= left <= right <= width. The end pixels go into m_parts, and m_steps notes just
  // where a full run starts and stops, so a wide span costs no more than a narrow one. From 1.5 to
  // 4.25 at weight 0.25, pixel 1 gets 0.125 and pixel 4 gets 0.0625, while +0.25 at 2 and -0.25 at
  // 4 cover pixels 2 and 3.
  void add(float left, float right, float weight) {
    const auto from = static_cast<size_t>(left), to = static_cast<size_t>(right);
    m_first = std::min(m_first, static_cast<int>(from));
    m_last = std::max(m_last, static_cast<int>(to));
    const float start = left - static_cast<float>(from), end = right - static_cast<float>(to);
    if (from == to) {
      m_parts[from] += (end - start) * weight;
      return;
    }
    m_parts[from] += (1 - start) * weight;
    m_steps[from + 1] += weight;
    m_steps[to] -= weight;
    m_parts[to] += end * weight;
  }

  // Hands each pixel's cover on and is empty again.
  template <class Take>
  void take(Take&& take) {
    float run = 0;
    for (int x = m_first; x <= m_last; ++x) {
      const auto i = static_cast<size_t>(x);
      run += m_steps[i];
      const float cover = run + m_parts[i];
      m_steps[i] = m_parts[i] = 0;
      if (cover > 0.002f && i + 1 < m_parts.size()) take(x, cover);
    }
    m_first = static_cast<int>(m_parts.size()) - 1;
    m_last = -1;
  }

 private:
  std::vector<float> m_parts, m_steps;
  int m_first, m_last = -1;
};

struct Edge {
  Vec2 from, to;
};

// Where an edge meets a sampling line; `turn` is 1 for an edge going down and -1 for one going up.
struct Crossing {
  float x;
  int turn;
};

// The pixels of a bitmap that lie in a box or next to it.
struct Area {
  int left, top, right, bottom;

  // The right and bottom ends never fall below left and top, so a box beyond the bitmap gives an
  // empty area and not a negative size.
  Area(const Bitmap& bitmap, const Rect& box)
      : left(std::max(0, static_cast<int>(box.x) - 1)),
        top(std::max(0, static_cast<int>(box.y) - 1)),
        right(std::clamp(static_cast<int>(box.maxX()) + 2, left, std::max(left, bitmap.width))),
        bottom(std::clamp(static_cast<int>(box.maxY()) + 2, top, std::max(top, bitmap.height))) {}

  size_t size() const { return static_cast<size_t>((right - left) * (bottom - top)); }
  size_t indexOf(int x, int y) const {
    return static_cast<size_t>((y - top) * (right - left) + x - left);
  }
  template <class Visit>
  void each(Visit&& visit) const {
    for (int y = top; y < bottom; ++y) {
      for (int x = left; x < right; ++x) {
        visit(x, y, Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
      }
    }
  }
};

void paintWash(Bitmap& bitmap, Color top, Color bottom) {
  for (int y = 0; y < bitmap.height; ++y) {
    const Color color = mix(top, bottom, static_cast<float>(y) / static_cast<float>(bitmap.height));
    for (int x = 0; x < bitmap.width; ++x) over(bitmap.at(x, y), color);
  }
}

void paintFill(Bitmap& bitmap, float scale, const Outline& outline, Color top, Color bottom) {
  std::vector<Edge> edges;
  float from = std::numeric_limits<float>::max(), until = 0;
  for (size_t i = 0; i < outline.points().size(); ++i) {
    const Vec2 a = outline.points()[i] * scale;
    const Vec2 b = outline.points()[(i + 1) % outline.points().size()] * scale;
    if (a.y != b.y) edges.push_back({a, b});
    from = std::min(from, a.y);
    until = std::max(until, a.y);
  }
  constexpr int kLines = 4;  // in each row of pixels
  const auto width = static_cast<float>(bitmap.width);
  Cover cover(bitmap.width);
  std::vector<Edge> near;
  std::vector<Crossing> crossings;
  const int lastRow = std::min(bitmap.height, static_cast<int>(std::ceil(until)));
  for (int y = std::max(0, static_cast<int>(from)); y < lastRow; ++y) {
    const auto row = static_cast<float>(y);
    near.clear();
    for (const Edge& edge : edges) {
      const auto [low, high] = std::minmax(edge.from.y, edge.to.y);
      if (low <= row + 1 && high >= row) near.push_back(edge);
    }
    for (int i = 0; i < kLines; ++i) {
      // The samples lie at 1/8, 3/8, 5/8 and 7/8 of the row, and each adds up to a quarter of a
      // pixel's cover.
      const float level = row + (static_cast<float>(i) + 0.5f) / kLines;
      crossings.clear();
      for (const auto& [a, b] : near) {
        // An end that lies exactly on the level counts as above it, so a corner shared by two
        // edges is not crossed twice. Past this test a.y and b.y differ, and the division below is
        // sound.
        if ((a.y <= level) == (b.y <= level)) continue;
        const float x = a.x + (level - a.y) / (b.y - a.y) * (b.x - a.x);
        // A crossing beside the picture is moved to its border and not dropped, or the turns after
        // it would no longer add up.
        crossings.push_back({std::clamp(x, 0.f, width), a.y < b.y ? 1 : -1});
      }
      std::ranges::sort(crossings, {}, &Crossing::x);
      int turns = 0;
      for (size_t k = 0; k + 1 < crossings.size(); ++k) {
        turns += crossings[k].turn;
        // Inside is where the turns do not cancel out, so the direction of an outline does not
        // matter and parts that overlap in the same direction stay filled.
        if (turns != 0) cover.add(crossings[k].x, crossings[k + 1].x, 1.f / kLines);
      }
    }
    const Color color = mix(top, bottom, (row - from) / std::max(1.f, until - from));
    cover.take([&](int x, float share) { over(bitmap.at(x, y), faded(color, share)); });
  }
}

void paintGlow(Bitmap& bitmap, Vec2 at, Vec2 reach, Color color) {
  const int right = std::min(bitmap.width, static_cast<int>(at.x + reach.x) + 1);
  const int bottom = std::min(bitmap.height, static_cast<int>(at.y + reach.y) + 1);
  for (int y = std::max(0, static_cast<int>(at.y - reach.y)); y < bottom; ++y) {
    const float dy = (static_cast<float>(y) + 0.5f - at.y) / reach.y;
    for (int x = std::max(0, static_cast<int>(at.x - reach.x)); x < right; ++x) {
      const float dx = (static_cast<float>(x) + 0.5f - at.x) / reach.x;
      const float light = std::max(0.f, 1 - std::sqrt(dx * dx + dy * dy));
      // Flat at the middle and at the rim, so neither shows an edge: a light of 0.5 stays 0.5,
      // while 0.25 drops to about 0.16.
      over(bitmap.at(x, y), faded(color, light * light * (3 - 2 * light)));
    }
  }
}

// Each piece of the line is measured only against the pixels around it.
void paintLine(Bitmap& bitmap, std::span<const BrushPoint> line, Color color) {
  const Area whole(bitmap, boundsOf(line));
  std::vector<float> cover(whole.size());
  for (size_t i = 0; i < line.size(); ++i) {
    const auto piece = line.subspan(i, std::min<size_t>(2, line.size() - i));
    Area(bitmap, boundsOf(piece)).each([&](int x, int y, Vec2 at) {
      if (x >= whole.right || y >= whole.bottom) return;  // by a rounding of the boxes
      float& share = cover[whole.indexOf(x, y)];
      // The greatest share wins, and colour is laid on once at the end. Painting piece by piece
      // would darken a translucent line at its joints.
      share = std::max(share, 0.5f - distanceTo(piece, at));
    });
  }
  whole.each(
      [&](int x, int y, Vec2) { over(bitmap.at(x, y), faded(color, cover[whole.indexOf(x, y)])); });
}

void paintRing(Bitmap& bitmap, Vec2 middle, float radius, float width, Color color) {
  const float reach = radius + width / 2;
  Area(bitmap, {middle.x - reach, middle.y - reach, 2 * reach, 2 * reach})
      .each([&](int x, int y, Vec2 at) {
        const Vec2 way = at - middle;
        const float off = std::abs(std::sqrt(way.x * way.x + way.y * way.y) - radius);
        // Half cover falls on the band's edge: with radius 10 and width 2, a pixel centre 11 from
        // the middle gets 0.5, and one at 11.5 gets 0.
        over(bitmap.at(x, y), faded(color, 0.5f + width / 2 - off));
      });
}

void paintOver(Bitmap& bitmap, const Bitmap& letters, Vec2 middle) {
  const int left = static_cast<int>(std::lround(middle.x)) - letters.width / 2;
  const int top = static_cast<int>(std::lround(middle.y)) - letters.height / 2;
  for (int y = std::max(0, -top); y < std::min(letters.height, bitmap.height - top); ++y) {
    for (int x = std::max(0, -left); x < std::min(letters.width, bitmap.width - left); ++x) {
      over(bitmap.at(left + x, top + y), letters.at(x, y));
    }
  }
}

void cutCorners(Bitmap& bitmap, float radius) {
  const Vec2 half{static_cast<float>(bitmap.width) / 2, static_cast<float>(bitmap.height) / 2};
  Area(bitmap, {0, 0, 2 * half.x, 2 * half.y}).each([&](int x, int y, Vec2 at) {
    const Vec2 p = at - half;
    // Only the four corner squares are cut: at 100 by 60 with radius 10, those at least 40 across
    // and 20 down from the middle.
    if (std::abs(p.x) < half.x - radius || std::abs(p.y) < half.y - radius) return;
    bitmap.at(x, y) = faded(bitmap.at(x, y), 0.5f - outsideRounded(p, half, radius));
  });
}

}  // namespace

Painting::Painting(Size size, float pixelsPerPoint) : m_size(size), m_scale(pixelsPerPoint) {}

void Painting::wash(Color top, Color bottom) {
  m_steps.push_back([=](Bitmap& bitmap) { paintWash(bitmap, top, bottom); });
}

void Painting::fill(const Outline& outline, Color top, Color bottom) {
  // The scale is captured by value, as in the other steps, because naming m_scale inside would
  // capture `this`, and the job may outlive the painting. The outline is copied too.
  m_steps.push_back(
      [=, scale = m_scale](Bitmap& bitmap) { paintFill(bitmap, scale, outline, top, bottom); });
}

void Painting::line(const std::vector<Vec2>& points, float width, Color color) {
  const Vec2 way = points.back() - points.front();
  // The strip spares paintLine from measuring each pixel in the box of a long slanting line. It is
  // passed on in points, since fill() scales it; the brush below is scaled here. Needs at least
  // one point.
  if (points.size() == 2 && way.length() > 20 * width) {  // too long for its round ends to matter
    const Vec2 side = Vec2{way.y, -way.x} * (width / 2 / way.length());
    fill(Outline()
             .to(points[0] + side)
             .to(points[1] + side)
             .to(points[1] - side)
             .to(points[0] - side),
         color);
    return;
  }
  std::vector<BrushPoint> brush;
  for (const Vec2 point : points) brush.push_back({point * m_scale, width * m_scale / 2});
  m_steps.push_back([=](Bitmap& bitmap) { paintLine(bitmap, brush, color); });
}

void Painting::ring(Vec2 middle, float radius, float width, Color color) {
  m_steps.push_back([=, scale = m_scale](Bitmap& bitmap) {
    paintRing(bitmap, middle * scale, radius * scale, width * scale, color);
  });
}

void Painting::glow(Vec2 middle, float radiusX, float radiusY, Color color) {
  m_steps.push_back([=, scale = m_scale](Bitmap& bitmap) {
    paintGlow(bitmap, middle * scale, Vec2{radiusX, radiusY} * scale, color);
  });
}

void Painting::text(std::string_view text, const TextStyle& style, Vec2 middle) {
  // The letters are painted while the step is being made, so neither the text nor the style has to
  // last until the job runs.
  m_steps.push_back([letters = Director::get().fonts().paint(text, style, m_scale),
                     at = middle * m_scale](Bitmap& bitmap) { paintOver(bitmap, letters, at); });
}

void Painting::skin(const Skin& skin) {
  m_steps.push_back([skin, size = m_size, scale = m_scale](Bitmap& bitmap) {
    paintSkin(bitmap, skin, size, SkinState::Normal, scale);
  });
}

// Cuts only what was noted before it; later steps can paint into the corners again.
void Painting::roundOff(float radius) {
  m_steps.push_back([pixels = radius * m_scale](Bitmap& bitmap) { cutCorners(bitmap, pixels); });
}

// The copied steps keep the scale they were noted with, so both paintings need the same one.
void Painting::add(const Painting& above) {
  m_steps.insert(m_steps.end(), above.m_steps.begin(), above.m_steps.end());
}

std::function<Bitmap()> Painting::take() {
  const auto pixels = [this](float points) {
    return std::max(1, static_cast<int>(std::lround(points * m_scale)));
  };
  // The job owns its steps and refers to nothing in the painting, which is left with none: a
  // second take() would yield a job that paints nothing. Each run makes its own bitmap, at least
  // one pixel each way.
  return
      [width = pixels(m_size.width), height = pixels(m_size.height), steps = std::move(m_steps)] {
        Bitmap bitmap(width, height);
        for (const auto& step : steps) step(bitmap);
        return bitmap;
      };
}

}  // namespace plorx
