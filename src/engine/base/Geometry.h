#pragma once

#include <algorithm>
#include <cmath>

namespace plorx {

struct Vec2 {
  float x = 0, y = 0;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  friend bool operator==(const Vec2&, const Vec2&) = default;
  float length() const { return std::hypot(x, y); }
  float distance(Vec2 other) const { return (*this - other).length(); }
};

struct Size {
  float width = 0, height = 0;
  friend bool operator==(const Size&, const Size&) = default;
};

// Y grows upwards; x and y are the lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  friend bool operator==(const Rect&, const Rect&) = default;

  float maxX() const { return x + width; }
  float maxY() const { return y + height; }
  Vec2 center() const { return {x + width / 2, y + height / 2}; }
  bool contains(Vec2 p) const { return p.x >= x && p.x <= maxX() && p.y >= y && p.y <= maxY(); }
  // Edges that only touch meet.
  bool intersectsRect(const Rect& o) const {
    return x <= o.maxX() && o.x <= maxX() && y <= o.maxY() && o.y <= maxY();
  }
  Rect intersection(const Rect& o) const {
    const float left = std::max(x, o.x), low = std::max(y, o.y);
    return {left, low, std::max(0.f, std::min(maxX(), o.maxX()) - left),
            std::max(0.f, std::min(maxY(), o.maxY()) - low)};
  }
  Rect unite(const Rect& o) const {
    const float left = std::min(x, o.x), low = std::min(y, o.y);
    return {left, low, std::max(maxX(), o.maxX()) - left, std::max(maxY(), o.maxY()) - low};
  }
};

// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Transform {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // First inner, then this.
  Transform operator*(const Transform& inner) const {
    return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
            a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
            a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  // Scaled to nothing.
  bool isFlat() const { return a * d - b * c == 0; }
  // A flat transform has no inverse; every point then goes to the origin.
  Transform inverse() const {
    if (isFlat()) return {0, 0, 0, 0, 0, 0};
    const float k = 1 / (a * d - b * c);
    return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
  }
  // The upright box around the transformed rectangle.
  Rect apply(const Rect& r) const {
    const Vec2 p[] = {apply(Vec2{r.x, r.y}), apply(Vec2{r.maxX(), r.y}), apply(Vec2{r.x, r.maxY()}),
                      apply(Vec2{r.maxX(), r.maxY()})};
    const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x, p[3].x});
    const auto [low, high] = std::minmax({p[0].y, p[1].y, p[2].y, p[3].y});
    return {left, low, right - left, high - low};
  }
};

// World space, whatever the window.
inline constexpr Size kWorldSize{1136, 640};

}  // namespace plorx
