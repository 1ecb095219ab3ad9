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

Outline& Outline::curve(Vec2 control, Vec2 end) {
  const Vec2 start = m_points.back();
  constexpr int kParts = 12;
  for (int i = 1; i <= kParts; ++i) {
    const float t = static_cast<float>(i) / kParts, u = 1 - t;
    m_points.push_back(start * (u * u) + control * (2 * u * t) + end * (t * t));
  }
  return *this;
}

Outline Outline::ellipse(Vec2 middle, float radiusX, float radiusY) {
  Outline outline;
  constexpr int kParts = 40;
  for (int i = 0; i < kParts; ++i) {
    const float angle = 6.2831853f * static_cast<float>(i) / kParts;
    outline.to(middle + Vec2{std::cos(angle) * radiusX, std::sin(angle) * radiusY});
  }
  return outline;
}

Outline& Outline::mirrored(float x) {
  for (size_t i = m_points.size(); i-- > 0;) to({2 * x - m_points[i].x, m_points[i].y});
  return *this;
}

Outline Outline::moved(Vec2 offset, float scale) const {
  Outline result;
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

namespace {

// How much of each pixel in a row a shape covers. Whole runs are kept by their ends.
class Cover {
 public:
  explicit Cover(int width)
      : m_parts(static_cast<size_t>(width) + 1), m_steps(m_parts.size()), m_first(width) {}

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

struct Crossing {
  float x;
  int turn;
};

}  // namespace

void Painting::fill(const Outline& outline, Color top, Color bottom) {
  std::vector<Edge> edges;
  float from = std::numeric_limits<float>::max(), until = 0;
  for (size_t i = 0; i < outline.points().size(); ++i) {
    const Vec2 a = outline.points()[i] * m_scale;
    const Vec2 b = outline.points()[(i + 1) % outline.points().size()] * m_scale;
    if (a.y != b.y) edges.push_back({a, b});
    from = std::min(from, a.y);
    until = std::max(until, a.y);
  }
  constexpr int kLines = 4;  // in each row of pixels
  const auto width = static_cast<float>(m_bitmap.width);
  Cover cover(m_bitmap.width);
  std::vector<Edge> near;
  std::vector<Crossing> crossings;
  const int lastRow = std::min(m_bitmap.height, static_cast<int>(std::ceil(until)));
  for (int y = std::max(0, static_cast<int>(from)); y < lastRow; ++y) {
    const auto row = static_cast<float>(y);
    near.clear();
    for (const Edge& edge : edges) {
      const auto [low, high] = std::minmax(edge.from.y, edge.to.y);
      if (low <= row + 1 && high >= row) near.push_back(edge);
    }
    for (int i = 0; i < kLines; ++i) {
      const float level = row + (static_cast<float>(i) + 0.5f) / kLines;
      crossings.clear();
      for (const auto& [a, b] : near) {
        if ((a.y <= level) == (b.y <= level)) continue;
        const float x = a.x + (level - a.y) / (b.y - a.y) * (b.x - a.x);
        crossings.push_back({std::clamp(x, 0.f, width), a.y < b.y ? 1 : -1});
      }
      std::ranges::sort(crossings, {}, &Crossing::x);
      int turns = 0;
      for (size_t k = 0; k + 1 < crossings.size(); ++k) {
        turns += crossings[k].turn;
        if (turns != 0) cover.add(crossings[k].x, crossings[k + 1].x, 1.f / kLines);
      }
    }
    const Color color = mix(top, bottom, (row - from) / std::max(1.f, until - from));
    cover.take([&](int x, float share) { over(m_bitmap.at(x, y), faded(color, share)); });
  }
}

void Painting::line(const std::vector<Vec2>& points, float width, Color color) {
  const Vec2 way = points.back() - points.front();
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
  const Rect box = boundsOf(brush);
  const int right = std::min(m_bitmap.width, static_cast<int>(box.maxX()) + 2);
  const int bottom = std::min(m_bitmap.height, static_cast<int>(box.maxY()) + 2);
  for (int y = std::max(0, static_cast<int>(box.y) - 1); y < bottom; ++y) {
    for (int x = std::max(0, static_cast<int>(box.x) - 1); x < right; ++x) {
      const Vec2 at{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
      over(m_bitmap.at(x, y), faded(color, 0.5f - distanceTo(brush, at)));
    }
  }
}

void Painting::ring(Vec2 middle, float radius, float width, Color color) {
  std::vector<Vec2> points = Outline::ellipse(middle, radius, radius).points();
  points.push_back(points.front());
  line(points, width, color);
}

void Painting::glow(Vec2 middle, float radiusX, float radiusY, Color color) {
  const Vec2 at = middle * m_scale, reach{radiusX * m_scale, radiusY * m_scale};
  const int right = std::min(m_bitmap.width, static_cast<int>(at.x + reach.x) + 1);
  const int bottom = std::min(m_bitmap.height, static_cast<int>(at.y + reach.y) + 1);
  for (int y = std::max(0, static_cast<int>(at.y - reach.y)); y < bottom; ++y) {
    const float dy = (static_cast<float>(y) + 0.5f - at.y) / reach.y;
    for (int x = std::max(0, static_cast<int>(at.x - reach.x)); x < right; ++x) {
      const float dx = (static_cast<float>(x) + 0.5f - at.x) / reach.x;
      const float light = std::max(0.f, 1 - std::sqrt(dx * dx + dy * dy));
      over(m_bitmap.at(x, y), faded(color, light * light * (3 - 2 * light)));
    }
  }
}

void Painting::text(std::string_view text, const TextStyle& style, Vec2 middle) {
  const Bitmap letters = Director::get().fonts().paint(text, style, m_scale);
  const int left = static_cast<int>(std::lround(middle.x * m_scale)) - letters.width / 2;
  const int top = static_cast<int>(std::lround(middle.y * m_scale)) - letters.height / 2;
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
      pixel = faded(pixel, 0.5f - outsideRounded(at - half, half, radius * m_scale));
    }
  }
}

}  // namespace plorx
