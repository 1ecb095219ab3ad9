/*
 * Paints a frame of a battle effect from a short text such as "spark rays 6". The text is looked
 * up in a table of shape functions, which gives an EffectShape with the function and the frame
 * count. To paint, the frame is read from the picture's name and turned into a time between 0 and
 * 1, and a Brush with that time goes to the function, which draws from back to front. Nothing is
 * kept between frames: movement comes from the time, and scattered pieces keep their places
 * because the dice start from the same seed, so a shape must roll them in the same order whatever
 * the time.
 */
#include "engine/art/standins/Effects.h"

#include <charconv>
#include <map>
#include <numbers>

#include "engine/art/standins/Dice.h"
#include "engine/draw/Pixels.h"

namespace plorx {

namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;
constexpr Color kWhite{255, 255, 255, 255}, kInk = Color::rgb(0x1A1620);

// A point at that share of a whole turn.
Vec2 around(float share, float radius = 1) {
  // Share 0 points right and 0.25 up, so with y up a growing share turns counterclockwise. Shares
  // below 0 or above 1 wrap round.
  return Vec2{std::cos(share * kTurn), std::sin(share * kTurn)} * radius;
}
float fraction(float value) { return value - std::floor(value); }
// From 0 up to 1 and back.
float swell(float share) { return std::sin(share * kTurn / 2); }
// from_chars leaves its target alone when no number starts the text or when it does not fit an
// int, so the parameter serves as both fallback and result. "07" gives 7, and an empty text gives
// `otherwise`.
int numberAt(std::string_view text, int otherwise) {
  std::from_chars(text.data(), text.data() + text.size(), otherwise);
  return otherwise;
}

}  // namespace

// Places run from -1 to 1 across the picture, y up; radii and widths are shares of half its
// shorter side.
struct EffectShape::Brush {
  Painting& painting;
  Color tone;
  float time;  // of the series, from 0 to 1
  Dice dice;   // the same in all of its frames
  // Multiplied into what the methods below draw. Shapes may change it between two strokes; what
  // goes straight to `painting` doesn't see it.
  float alpha = 1;

  Color pale(float share = 0.7f) const { return mix(tone, kWhite, share); }
  Color dark(float share = 0.55f) const { return mix(tone, kInk, share); }
  // Radii and widths use this one measure, while places stretch with the picture. At 200 by 100
  // points the unit is 50: a dot of radius 1 is round and 100 points across, yet the place {1, 0}
  // lies 100 points from the middle.
  float unit() const { return std::min(painting.size().width, painting.size().height) / 2; }
  Vec2 place(Vec2 at) const {
    return {painting.middle().x * (1 + at.x), painting.middle().y * (1 - at.y)};
  }
  // Full until about 0.55 of the time, then straight down towards 0.
  void fadeOut() { alpha = std::min(1.f, 2.2f * (1 - time)); }
  // Full from about 0.19 to 0.81 of the time.
  void fadeInAndOut() { alpha = std::min(1.f, 1.8f * swell(time)); }

  // The reach is in places, not in units, so {1, 1} touches all four edges of an oblong picture
  // and the glow turns oval with it.
  void glow(Vec2 at, Vec2 reach, Color color, float strength) const {
    painting.glow(place(at), reach.x * painting.middle().x, reach.y * painting.middle().y,
                  faded(color, strength * alpha));
  }
  void dot(Vec2 at, float radius, Color color) const {
    painting.fill(Outline::ellipse(place(at), radius * unit(), radius * unit()),
                  faded(color, alpha));
  }
  void ring(Vec2 at, float radius, float width, Color color) const {
    painting.ring(place(at), radius * unit(), width * unit(), faded(color, alpha));
  }
  // Takes the points by value because it converts them to picture points in place.
  void line(std::vector<Vec2> points, float width, Color color) const {
    for (Vec2& point : points) point = place(point);
    painting.line(points, width * unit(), faded(color, alpha));
  }
  // With a dark edge, to be seen on any ground.
  void inked(const std::vector<Vec2>& points, float width, Color color) const {
    // The edge goes first and the colour covers all but its rim. Dividing by the unit turns 2.5
    // into picture points, so the rim is as thick on a small picture as on a large one.
    line(points, width + 2.5f / unit(), dark(0.75f));
    line(points, width, color);
  }
  void fill(const std::vector<Vec2>& points, Color top, Color bottom) const {
    Outline outline;
    for (const Vec2 point : points) outline.to(place(point));
    painting.fill(outline, faded(top, alpha), faded(bottom, alpha));
  }
  // Needs at least one point. The first is added again at the end, since the edge is an open line
  // that would otherwise leave a gap; callers therefore pass outlines unclosed. The edge is 3
  // picture points wide and the fill hides its inner part.
  void solid(std::vector<Vec2> points) const {
    points.push_back(points.front());
    line(points, 3 / unit(), dark(0.75f));
    fill(points, pale(0.45f), tone);
  }
  // Pointed at both ends.
  void sliver(Vec2 from, Vec2 to, float width, Color color) const {
    // Widest at 40 percent of the way, where it reaches `width` to either side, so it is twice
    // that across. The order of the ends matters: the fuller part lies nearer to `from`.
    const Vec2 way = to - from, middle = from + way * 0.4f;
    // With equal ends there is no direction, and the division below would be by zero.
    if (way.length() == 0) return;
    const Vec2 side = Vec2{-way.y, way.x} * (width / way.length());
    fill({from, middle + side, to, middle - side}, color, color);
  }
  // A tongue of flame, round at its root.
  void tongue(Vec2 root, Vec2 tip, float radius) const {
    // Worked out in picture points instead of places, so that the root stays round in an oblong
    // picture.
    const Vec2 from = place(root), way = place(tip) - from;
    if (way.length() == 0) return;
    // Two flames from the same root: the full one in the tone, then a yellowish core of 0.55 times
    // its length and radius on top.
    for (const auto& [size, color] :
         {std::pair{1.f, tone}, {0.55f, mix(pale(0.5f), Color::rgb(0xFFF0A0), 0.5f)}}) {
      // `along` points to the tip and `side` across it, both one radius long. The outline starts
      // at the tip, comes down one side, passes one radius behind the root and goes up the other
      // side.
      const Vec2 along = way * (radius * unit() * size / way.length()), side{-along.y, along.x};
      Outline flame;
      flame.to(from + way * size).curve(from + side * 1.1f + along, from + side);
      flame.curve(from + side - along, from - along).curve(from - side - along, from - side);
      flame.curve(from - side * 1.1f + along, from + way * size);
      painting.fill(flame, faded(color, alpha));
    }
  }
};

namespace {

using Brush = EffectShape::Brush;

// Gives 29 points with both ends included, so a whole turn comes back to its start and needs no
// closing. `from` and `to` are shares of a turn and may be negative.
std::vector<Vec2> arc(Vec2 middle, Vec2 reach, float from = 0, float to = 1) {
  std::vector<Vec2> points;
  for (float i = 0; i <= 28; ++i) {
    const Vec2 way = around(std::lerp(from, to, i / 28));
    points.push_back(middle + Vec2{way.x * reach.x, way.y * reach.y});
  }
  return points;
}

// Ten corners from the top round, by turns at full reach and at 0.48 of it. The outline is left
// open, as solid() closes it.
std::vector<Vec2> starAt(Vec2 middle, Vec2 reach) {
  std::vector<Vec2> points;
  for (int i = 0; i < 10; ++i) {
    const Vec2 way = around(0.25f + static_cast<float>(i) / 10, i % 2 == 0 ? 1 : 0.48f);
    points.push_back(middle + Vec2{way.x * reach.x, way.y * reach.y});
  }
  return points;
}

// Another course in each frame.
void zigzag(const Brush& b, Vec2 from, Vec2 to, Vec2 swing, float width) {
  // Only the eight points between the ends swing. Neighbours are 2.6 radians apart, a little less
  // than half a turn, so they mostly fall on opposite sides; the time shifts them all along the
  // wave.
  std::vector<Vec2> points{from};
  for (float i = 1; i < 9; ++i) {
    points.push_back(from + (to - from) * (i / 9) + swing * std::sin(i * 2.6f + b.time * 19));
  }
  points.push_back(to);
  b.line(points, width * 2.6f, faded(b.tone, 0.65f));
  b.line(points, width, kWhite);
}

// --- missiles ---

void trail(const Brush& b) {
  b.glow({0.3f, 0}, {0.7f, 1}, b.tone, 0.6f);
  // The streaks run to the left, behind the flight. Their lengths change in opposite ways: when
  // one ends at x -0.5 the other ends at -1. The cosine is the same at time 0 and 1, so the series
  // can go round.
  for (const float side : {-1.f, 1.f}) {
    b.sliver({0.2f, side * 0.3f}, {-0.75f + 0.25f * side * around(b.time).x, side * 0.2f}, 0.08f,
             faded(b.pale(), 0.7f));
  }
}

void arrow(Brush& b) {
  b.glow({-0.2f, 0}, {0.8f, 0.3f + 0.2f * b.time}, b.tone, 0.5f);
  b.inked({{-0.8f, 0}, {0.6f, 0}}, 0.12f, Color::rgb(0xC8A070));
  b.solid({{0.5f, 0.28f}, {0.95f, 0}, {0.5f, -0.28f}});
  b.solid(
      {{-0.9f, 0.3f}, {-0.62f, 0.26f}, {-0.48f, 0}, {-0.62f, -0.26f}, {-0.9f, -0.3f}, {-0.78f, 0}});
}

void blade(Brush& b) {
  trail(b);
  b.solid({{-0.2f, 0.2f}, {0.65f, 0.2f}, {0.96f, 0}, {0.65f, -0.2f}, {-0.2f, -0.2f}});
  // One stroke draws grip and guard: along the grip to the cross point, up, then back down over
  // itself.
  b.inked({{-0.5f, 0}, {-0.2f, 0}, {-0.2f, 0.42f}, {-0.2f, -0.42f}}, 0.16f, b.tone);
}

void leaf(Brush& b) {
  trail(b);
  // Moves the side control points between 0.55 and 1.15, which makes the leaf look as if it turned
  // about its length.
  const float width = 0.85f + 0.3f * around(b.time).y;
  b.solid(Outline()
              .to({-0.1f, 0})
              .curve({0.3f, width}, {0.95f, 0})
              .curve({0.3f, -width}, {-0.1f, 0})
              .points());
  b.line({{-0.25f, 0}, {0.8f, 0}}, 0.07f, b.dark());
}

void droplet(Brush& b) {
  trail(b);
  b.solid(Outline()
              .to({-0.4f, 0})
              .curve({0.85f, 1.05f}, {0.88f, 0})
              .curve({0.85f, -1.05f}, {-0.4f, 0})
              .points());
  b.dot({0.64f, 0.16f}, 0.14f, kWhite);
}

void fireball(Brush& b) {
  trail(b);
  // The root is in front and the tip swings behind it, up and down once in a series.
  b.tongue({0.6f, 0}, {-0.85f, 0.45f * around(b.time).y}, 0.65f);
}

void stone(Brush& b) {
  trail(b);
  std::vector<Vec2> corners;
  for (float i = 0; i < 7; ++i) {
    // The corners' distances come from the dice and are the same in each frame, so only the angle
    // changes and the stone keeps its form while it turns clockwise. Squeezed to 0.44 around x
    // 0.55, it ends at 0.93 at the most and stays inside the picture.
    const Vec2 way = around(i / 7 - b.time / 2, b.dice.between(0.62f, 0.85f));
    corners.push_back({0.55f + way.x * 0.44f, way.y});
  }
  b.solid(corners);
}

// Splashes where it lands.
void bomb(Brush& b) {
  fireball(b);
  // Covers the flame's round root, so that the fire shows only behind the ball.
  b.dot({0.58f, 0}, 0.5f, b.dark(0.8f));
  b.ring({0.58f, 0}, 0.7f + 0.2f * b.time, 0.08f, b.pale());
}

// Pierces all in its way.
void crescent(Brush& b) {
  // Counts down so that the foremost crescent is painted last, over its echoes. Their strengths
  // are 0.25, 0.6 and 0.95 in painting order, and the gaps between them widen with time.
  for (float i = 2; i >= 0; --i) {
    const float back = -0.3f * i * (0.7f + b.time), height = 0.95f - 0.16f * i;
    b.fill(Outline()
               .to({back - 0.2f, height})
               .curve({back + 2, 0}, {back - 0.2f, -height})
               .curve({back + 0.9f, 0}, {back - 0.2f, height})
               .points(),
           faded(b.pale(), 0.95f - 0.35f * i), faded(b.tone, 0.95f - 0.35f * i));
  }
}

void thunder(Brush& b) {
  b.glow({}, {1, 1}, b.tone, 0.7f);
  zigzag(b, {0, 0.92f}, {0, -0.92f}, {0.5f, 0}, 0.07f);
  b.glow({}, {0.9f, 0.38f}, kWhite, 1);
}

// Comes back.
void wheel(Brush& b) {
  b.glow({}, {1, 0.7f}, b.tone, 0.5f);
  b.inked(arc({}, {0.7f, 0.42f}), 0.15f, b.tone);
  // Two arcs of a quarter turn, opposite each other. Half a turn in a series takes each to where
  // the other began, so the wheel goes round without a jump.
  for (const float side : {0.f, 0.5f}) {
    b.line(arc({}, {0.9f, 0.56f}, side - b.time / 2, side + 0.25f - b.time / 2), 0.07f, b.pale());
  }
}

// --- sparks ---

void rays(Brush& b) {
  b.fadeOut();
  b.glow({}, Vec2{1, 1} * (0.5f + 0.4f * b.time), b.tone, 0.85f * (1 - b.time));
  for (float i = 0; i < 9; ++i) {
    // Adding less than one step to i keeps one ray in each ninth of the turn: they look scattered
    // but leave no large gap.
    const Vec2 way = around((i + b.dice.next()) / 9, b.dice.between(0.7f, 1));
    // The inner end starts slowly and then catches up. At time 0 a ray runs from the middle to
    // half of its reach, at time 1 from 0.75 to the whole.
    const Vec2 from = way * (0.75f * b.time * b.time), to = way * (0.5f + 0.5f * b.time);
    b.sliver(from, to, 0.07f, b.tone);
    b.sliver(from, to, 0.025f, kWhite);
  }
}

void slash(Brush& b) {
  b.fadeOut();
  // The head arrives at time 0.3 while the tail follows with the square of the time. At 0.5 the
  // cut covers the way from 0.25 to 1.
  const float head = std::min(1.f, 0.4f + 2 * b.time), tail = b.time * b.time;
  const Vec2 from{-0.8f, 0.85f}, way{1.6f, -1.7f};
  b.glow({}, {0.6f, 0.6f}, b.tone, 0.6f);
  b.sliver(from + way * tail, from + way * head, 0.17f, b.tone);
  b.sliver(from + way * tail, from + way * head, 0.07f, kWhite);
  for (float i = 0; i < 6; ++i) b.dot(around(b.dice.next(), 0.2f + 0.7f * b.time), 0.04f, b.pale());
}

// Paints four signs on a common course. `way` is the distance covered in a series, up when
// positive: each sign starts half of it before its place and ends half of it behind. The fading
// hides the start and the end.
template <class Paint>
void drifting(Brush& b, float way, Paint paint) {
  b.fadeInAndOut();
  b.glow({0, -0.1f}, {0.9f, 0.8f}, b.tone, 0.35f);
  for (const Vec2 at :
       {Vec2{-0.6f, -0.1f}, Vec2{-0.2f, 0.25f}, Vec2{0.2f, -0.25f}, Vec2{0.6f, 0.1f}}) {
    paint(at + Vec2{0, way * (b.time - 0.5f)});
  }
}

void healing(Brush& b) {
  drifting(b, 1.1f, [&](Vec2 at) {
    // A plus sign in one stroke: the bar, back to the middle, up, and down through it.
    b.inked(
        {at - Vec2{0.15f, 0}, at + Vec2{0.15f, 0}, at, at + Vec2{0, 0.11f}, at - Vec2{0, 0.11f}},
        0.11f, b.pale(0.3f));
  });
}

// `way` is 1 or -1 and turns both the tip and the drift. As a template argument it leaves a plain
// function of a Brush, which is what the table in named() holds.
template <int way>
void chevrons(Brush& b) {
  drifting(b, way, [&](Vec2 at) {
    b.inked({at - Vec2{0.15f, 0}, at + Vec2{0, 0.13f * way}, at + Vec2{0.15f, 0}}, 0.09f,
            b.pale(0.3f));
  });
}

void blast(Brush& b) {
  b.fadeOut();
  // The square root makes it burst fast and then slow down: 0.3 at the start, 0.6 at a quarter of
  // the time, 0.92 at the end.
  const float reach = 0.3f + 0.62f * std::sqrt(b.time);
  b.glow({}, {1, 1}, b.tone, 0.8f);
  for (float i = 0; i < 11; ++i) {
    const Vec2 way = around((i + b.dice.next()) / 11, reach);
    // The roots lie at 0.55 of the reach, so the flames move outwards as they grow. Their radius
    // shrinks to 0.03 at the end without reaching zero.
    b.tongue(way * 0.55f, way * b.dice.between(0.9f, 1.08f), 0.2f * (1.15f - b.time));
  }
  b.glow({}, {reach * 0.7f, reach * 0.7f}, kWhite, 1 - b.time);
}

void bolt(Brush& b) {
  b.fadeOut();
  b.glow({}, {0.8f, 1}, b.tone, 0.4f);
  zigzag(b, {0.1f, 1}, {0, -0.88f}, {0.36f, 0}, 0.08f);
  b.glow({0, -0.86f}, {1, 0.14f}, b.pale(), 1);
}

void pillar(Brush& b) {
  b.fadeInAndOut();
  // From the widest to the narrowest, each paler than the one before, so the light is strongest in
  // the core. Every layer is clear at the top and half opaque at the foot.
  for (const float width : {0.72f, 0.48f, 0.2f}) {
    const float half = width * (0.4f + 0.6f * swell(b.time));
    b.fill({{-half * 0.7f, 1}, {half * 0.7f, 1}, {half, -0.8f}, {0, -0.88f}, {-half, -0.8f}},
           faded(b.tone, 0), faded(b.pale(0.9f - width), 0.5f));
  }
  b.line(arc({0, -0.8f}, Vec2{0.92f, 0.16f} * (0.4f + 0.6f * b.time)), 0.035f, b.pale());
}

void dust(Brush& b) {
  b.fadeOut();
  for (float i = 0; i < 9; ++i) {
    // Spreads nine directions evenly from -1 to 1 across. The dice choose only how high each goes.
    const Vec2 way{(i - 4) / 4, b.dice.between(0.3f, 1)};
    b.glow({way.x * (0.2f + 0.45f * b.time), -0.45f + way.y * b.time * 0.7f}, {0.35f, 0.45f},
           b.tone, 0.9f);
    // Specks rise and fall back, highest at half the time, while the clouds above them only rise.
    b.dot({way.x * 0.9f * b.time, -0.6f + 1.4f * way.y * swell(b.time)}, 0.06f, b.dark());
  }
}

// Rings that close in on their middle.
void gathering(Brush& b) {
  b.fadeInAndOut();
  b.glow({}, Vec2{1, 1} * (0.3f + 0.6f * b.time), b.tone, 0.8f);
  // The rings are a third of the series apart. At time 0.5 the radii are 0.46, 0.77 and 0.15; one
  // that reaches the middle starts again outside.
  for (float i = 0; i < 3; ++i)
    b.ring({}, 0.92f * fraction(1 + i / 3 - b.time), 0.035f, b.pale(0.4f));
  for (float i = 0; i < 8; ++i)
    b.dot(around(i / 8 + b.time / 3, 0.9f * (1 - b.time)), 0.05f, kWhite);
}

// Broad and soft, for what a battle shows many times as large.
void softRing(const Brush& b, float radius) {
  // Four strokes on the same circle, from broad and faint to narrow and strong. They add up
  // towards the middle of the line, which gives a soft edge; a pale core follows on top.
  for (const auto& [width, strength] :
       {std::pair{0.28f, 0.09f}, {0.2f, 0.12f}, {0.13f, 0.18f}, {0.07f, 0.4f}}) {
    b.ring({}, radius, width, faded(b.tone, strength));
  }
  b.ring({}, radius, 0.028f, faded(b.pale(0.92f), 0.38f));
}

// The ring of light that closes around a rune and draws more light in.
void halo(Brush& b) {
  // Comes up in the first seventh of the time and goes down in the last fifth.
  b.alpha = std::min({1.f, 7 * b.time, 5 * (1 - b.time)});
  softRing(b, 0.83f * std::min(1.f, 0.5f + 4 * b.time));
  // Kept because the loop gives `alpha` a value of its own for each streak and still has to follow
  // the fading of the whole.
  const float shown = b.alpha;
  for (float i = 0; i < 12; ++i) {
    // Each streak runs through four rounds in a series. The step of 0.382 spreads their phases so
    // that the twelve don't move together.
    const float way = fraction(4 * b.time + i * 0.382f), angle = i / 12 + b.time / 4;
    const Vec2 from = around(angle, 0.5f), to = around(angle, 1 - 0.3f * way);
    // Zero at both ends of a round, which hides the jump of the outer end from 0.7 back to 1.
    b.alpha = shown * swell(way);
    b.sliver(to, from, 0.05f, faded(b.tone, 0.4f));
    b.sliver(to, from, 0.015f, faded(b.pale(0.9f), 0.7f));
  }
}

void burst(Brush& b) {
  b.alpha = 1 - b.time;
  b.glow({}, Vec2{1, 1} * (0.65f + 0.3f * b.time), b.tone, 0.75f);
  b.glow({}, Vec2{1, 1} * (0.35f + 0.3f * b.time), kWhite, 0.75f);
  // From 0.5 to 1, fast at first. Ring and rays share it, so they grow together.
  const float reach = std::sqrt(0.25f + 0.75f * b.time);
  softRing(b, 0.8f * reach);
  for (float i = 0; i < 10; ++i) {
    const Vec2 tip =
        around(i / 10 + b.time / 12, (static_cast<int>(i) % 2 == 0 ? 1 : 0.7f) * reach);
    b.sliver({}, tip, 0.07f, b.tone);
    b.sliver({}, tip * 0.85f, 0.03f, b.pale(0.92f));
  }
}

// What flies out of it, without ink.
void splinters(Brush& b) {
  b.fadeOut();
  for (float i = 0; i < 9; ++i) {
    const float angle = (i + 0.7f * b.dice.next()) / 9, size = b.dice.between(0.07f, 0.13f);
    const Vec2 at = around(angle, 0.35f + 0.6f * b.time);
    // A corner given relative to the splinter's own direction, which turns by half a turn in the
    // series. The four uneven reaches make it jagged.
    const auto corner = [&](float turn, float reach) {
      return at + around(angle + b.time / 2 + turn, size * reach);
    };
    b.fill({corner(0, 1.3f), corner(0.3f, 0.8f), corner(0.5f, 1), corner(0.8f, 0.6f)}, b.pale(0.9f),
           b.tone);
  }
}

// Rings that spread.
void ripples(Brush& b) {
  b.fadeOut();
  b.glow({}, {1, 1}, b.tone, 0.6f * (1 - b.time));
  for (const float lag : {1.f, 0.7f, 0.4f}) {
    // Uses arc() instead of ring(), so the ripples become oval in an oblong picture and follow its
    // edges. The inner ones are thinner and paler.
    b.line(arc({}, Vec2{0.94f, 0.94f} * (lag * (0.25f + 0.75f * b.time))), 0.05f * lag,
           b.pale(1 - lag));
  }
}

void shards(Brush& b) {
  b.fadeOut();
  for (float i = 0; i < 12; ++i) {
    const float angle = (i + b.dice.next()) / 12;
    const Vec2 at = around(angle, b.dice.between(0.5f, 0.8f) * (0.25f + 0.75f * b.time));
    // A triangle with one corner farther out, 0.16 against 0.1, that turns once about its own
    // middle during the series.
    b.solid({at + around(angle + b.time, 0.16f), at + around(angle + b.time + 0.4f, 0.1f),
             at + around(angle + b.time + 0.65f, 0.1f)});
  }
}

void spikes(Brush& b) {
  b.fadeOut();
  b.glow({0, -0.6f}, {1, 0.4f}, b.tone, 0.7f);
  // From the outer spikes to the middle one, which is painted last and stands in front.
  for (const float x : {-0.62f, 0.6f, -0.3f, 0.32f, 0.f}) {
    // The middle one is the tallest: 1.6 at x 0, about 0.79 at 0.62. All have their full height
    // after 0.27 of the time.
    const float height = (1.6f - std::abs(x) * 1.3f) * std::min(1.f, 0.2f + 3 * b.time);
    b.solid({{x - 0.15f, -0.68f}, {x * 1.35f, -0.68f + height}, {x + 0.15f, -0.68f}});
  }
}

// A band of light across the window.
void band(Brush& b) {
  b.fadeOut();
  b.glow({}, {1, 0.3f + 0.7f * b.time}, b.tone, 0.7f);
}

void phantom(Brush& b) {
  b.alpha = 0.7f * (1 - b.time);
  b.fill({{-0.15f, 0.2f}, {0.4f, 0.2f}, {0.5f, -0.45f}, {-0.8f, -0.45f}}, b.pale(), b.tone);
  b.dot({0.2f, 0.34f}, 0.26f, b.pale());
}

// --- auras ---

void flames(Brush& b) {
  b.glow({0, -0.3f}, {1, 0.7f}, b.tone, 0.45f);
  const Size size = b.painting.size();
  // One flame for 2600 square points, from 3 to 16. A large picture gets more flames, not larger
  // ones, as radius and height are capped in points: at 200 by 200 there are 15, of radius 13 and
  // about 60 high.
  const float count = std::clamp(std::round(size.width * size.height / 2600), 3.f, 16.f);
  const float radius = std::min(0.34f, 13 / b.unit()), height = std::min(1.1f, 120 / size.height);
  b.alpha = 0.88f;
  for (float i = 0; i < count; ++i) {
    const float beat = around(b.time + b.dice.next()).y;
    // Steps of 0.618 scatter the roots across without clumps. Their height goes down from flame to
    // flame, so the lower ones are painted over the upper ones.
    const Vec2 root{(fraction(i * 0.618f + 0.2f) - 0.5f) * 1.3f,
                    std::lerp(0.85f - height * 1.2f, -0.75f, (i + 1) / count)};
    b.tongue(root, root + Vec2{0.08f * beat, height * (0.9f + 0.25f * beat)}, radius);
  }
}

void fireRing(Brush& b) {
  b.line(arc({0, -0.35f}, {0.88f, 0.42f}), 0.07f, faded(b.tone, 0.6f));
  // Starts at the right and goes over the top, so the far half of the ring is painted before the
  // near half. In a series each root moves to where the next one began.
  for (float i = 0; i < 18; ++i) {
    const Vec2 way = around((i + b.time) / 18), root{way.x * 0.88f, way.y * 0.42f - 0.35f};
    b.tongue(root, root + Vec2{0, 0.42f + 0.12f * around(b.time + i / 3).y}, 0.1f);
  }
}

void bubble(Brush& b) {
  b.dot({}, 0.9f, faded(b.tone, 0.2f));
  b.ring({}, 0.9f, 0.05f + 0.02f * around(b.time).y, faded(b.pale(0.35f), 0.9f));
  // A gleam at the upper left, where these shares of the turn lie.
  b.line(arc({}, {0.76f, 0.76f}, 0.28f, 0.42f), 0.06f, faded(kWhite, 0.8f));
}

void bubbles(Brush& b) {
  for (float i = 0; i < 7; ++i) {
    // The bubbles are a seventh of the series apart. Each rises from -0.75 to 0.75 as it grows,
    // and fades in the last quarter of its age, before it starts again below.
    const float age = fraction(b.time + i / 7), radius = 0.08f + 0.12f * age;
    const Vec2 at{1.44f * fraction(i * 0.618f) - 0.72f, 1.5f * age - 0.75f};
    b.alpha = std::min(1.f, 4 * (1 - age));
    b.dot(at, radius, faded(b.tone, 0.7f));
    b.ring(at, radius, 0.04f, b.dark());
  }
}

void ice(Brush& b) {
  // The first corner stands again at the end, because line() doesn't close what it draws.
  const std::vector<Vec2> block{{-0.8f, -0.85f}, {-0.92f, 0.1f}, {-0.55f, 0.8f},  {0.1f, 0.97f},
                                {0.72f, 0.66f},  {0.92f, -0.2f}, {0.75f, -0.88f}, {-0.8f, -0.85f}};
  b.fill(block, faded(b.pale(), 0.55f), faded(b.tone, 0.65f));
  b.line(block, 0.05f, b.pale());
  b.line({{-0.55f, 0.8f}, {-0.3f, 0.1f}, {-0.45f, -0.85f}}, 0.03f, faded(kWhite, 0.6f));
  // The gleam slides down and is gone at both ends of the series, so its return to the top isn't
  // seen.
  b.glow({0.4f, 0.6f - b.time}, {0.3f, 0.2f}, kWhite, swell(b.time));
}

void bars(Brush& b) {
  b.glow({}, {1, 1}, b.tone, 0.25f + 0.15f * around(b.time).y);
  for (const float x : {-0.8f, -0.32f, 0.32f, 0.8f}) {
    // Lets the bars follow the curve of the hoops: 0.04 lower at x 0.8, 0.09 lower at 0.32.
    const float sag = 0.1f * (1 - x * x);
    b.inked({{x, 0.82f - sag}, {x, -0.8f - sag}}, 0.06f, b.tone);
  }
  b.inked(arc({0, 0.82f}, {0.86f, 0.1f}), 0.06f, b.pale(0.3f));
  // Only the lower, near half of this hoop; the upper one is drawn whole.
  b.inked(arc({0, -0.8f}, {0.86f, 0.1f}, 0.5f, 1), 0.06f, b.pale(0.3f));
}

void vines(Brush& b) {
  for (const float x : {-0.7f, 0.66f, -0.25f, 0.22f}) {
    // Moves only the upper end, so the vine stays rooted. Adding x gives each its own phase.
    const float sway = 0.06f * around(b.time + x).y;
    b.inked(Outline()
                .to({x, -0.7f})
                .curve({x * 1.5f, 0.1f}, {x * 0.4f, 0.2f})
                .curve({-x * 0.3f, 0.3f}, {x * 0.3f + sway, 0.8f})
                .points(),
            0.13f, b.tone);
    b.sliver({x, -0.1f}, {x * 1.35f, 0.4f}, 0.1f, b.pale(0.4f));
  }
}

// Clings to the feet and trails behind.
void drag(Brush& b) {
  b.glow({}, {1, 0.9f}, b.tone, 0.9f);
  for (float i = 0; i < 3; ++i) {
    // Goes from x 0.75 to -0.65 with its age. The strength is zero at both ends, which hides the
    // start of a new round.
    const float age = fraction(b.time + i / 3), x = 0.75f - 1.4f * age;
    b.alpha = std::min(1.f, 2 * swell(age));
    b.inked({{x, 0.45f}, {x - 0.2f, 0}, {x, -0.45f}}, 0.16f, b.pale(0.45f));
  }
}

// Lies on the ground.
void circle(Brush& b) {
  b.glow({}, {1, 1}, b.tone, 0.5f);
  b.line(arc({}, {0.94f, 0.88f}), 0.09f, b.tone);
  for (float i = 0; i < 6; ++i) {
    // Each arc fills 0.6 of its sixth and moves on by one sixth, to where the next one began, so
    // the circle turns without a jump.
    b.line(arc({}, {0.74f, 0.66f}, (i + b.time) / 6, (i + b.time + 0.6f) / 6), 0.08f, b.pale(0.5f));
  }
}

void lotus(Brush& b) {
  b.glow({0, -0.2f}, {1, 0.8f}, b.tone, 0.5f);
  b.alpha = 0.85f;
  // The outer petals come first and the upright one last, on top. The farther a petal leans, the
  // lower its tip: 0.4 in the middle, 0.19 at 0.55, -0.3 at 1.
  for (const float lean : {-1.f, 1.f, -0.55f, 0.55f, 0.f}) {
    const Vec2 root{lean * 0.2f, -0.7f},
        tip{lean * (0.88f + 0.05f * around(b.time).y), 0.4f - 0.7f * lean * lean};
    const Vec2 middle = (root + tip) * 0.5f, side{0.35f, -0.45f * lean};
    b.solid(Outline().to(root).curve(middle + side, tip).curve(middle - side, root).points());
  }
}

void corona(Brush& b) {
  b.glow({}, {1, 1}, b.tone, 0.6f + 0.15f * around(b.time).y);
  for (float i = 0; i < 14; ++i) {
    // A step of one ray in a series, so the last frame leads back to the first.
    const Vec2 way = around((i + b.time) / 14);
    b.sliver(way * 0.45f, way * 0.97f, 0.045f, faded(b.pale(0.5f), 0.8f));
  }
}

void stars(Brush& b) {
  // Covers the whole ground first. The stars don't use the time, so all frames of a series look
  // alike.
  b.painting.wash(faded(b.dark(0.85f), 0.9f), faded(b.dark(0.6f), 0.7f));
  for (int i = 0; i < 90; ++i) {
    b.dot({b.dice.between(-1, 1), b.dice.between(-1, 1)}, b.dice.between(0.002f, 0.007f), b.pale());
  }
}

// --- signs ---

void dizzy(Brush& b) {
  b.line(arc({}, {0.72f, 0.4f}), 0.07f, faded(b.pale(), 0.7f));
  for (float i = 0; i < 3; ++i) {
    const Vec2 way = around((i + b.time) / 3);
    b.solid(starAt({way.x * 0.68f, way.y * 0.38f}, {0.27f, 0.52f}));
  }
}

void sleep(Brush& b) {
  const Vec2 at{0, 0.12f * around(b.time).y};
  // One stroke through four corners draws a Z.
  b.inked({at + Vec2{-0.5f, 0.55f}, at + Vec2{0.5f, 0.55f}, at + Vec2{-0.5f, -0.55f},
           at + Vec2{0.5f, -0.55f}},
          0.26f, b.tone);
}

void spiral(Brush& b) {
  std::vector<Vec2> points;
  // 18 points make a turn, so the 40 give a little over two, out to a radius of 0.78. Taking off
  // the time turns it once in a series.
  for (float i = 0; i < 40; ++i) points.push_back(around(i / 18 - b.time, i / 50));
  b.inked(points, 0.17f, b.tone);
}

void heart(Brush& b) {
  Outline half;
  half.to({0, 0.4f}).curve({0.4f, 1.05f}, {0.8f, 0.55f}).curve({1.05f, 0}, {0, -0.85f});
  // Only the right half is described; mirroring makes both sides equal, and the scale beats
  // between 0.78 and 0.98.
  b.solid(half.mirrored(0).moved({}, 0.88f + 0.1f * around(b.time).y).points());
}

void anger(Brush& b) {
  const float size = 0.72f + 0.08f * around(b.time).y;
  // The signs of each corner turn the same curve into the four quarters, every one bent in towards
  // the middle.
  for (const Vec2 corner : {Vec2{1, 1}, Vec2{-1, 1}, Vec2{1, -1}, Vec2{-1, -1}}) {
    b.inked(Outline()
                .to({corner.x * 0.32f, corner.y})
                .curve(corner * 0.3f, {corner.x, corner.y * 0.32f})
                .moved({}, size)
                .points(),
            0.22f, b.tone);
  }
}

// A mouth that is crossed out.
void seal(Brush& b) {
  Outline half;
  half.to({0, 0.34f}).curve({0.22f, 0.48f}, {0.36f, 0.46f}).curve({0.6f, 0.4f}, {0.95f, 0.04f});
  half.curve({0.5f, -0.6f}, {0, -0.6f});
  b.solid(half.mirrored(0).moved({}, 0.92f + 0.06f * around(b.time).y).points());
  b.line({{-0.66f, 0.03f}, {0, -0.08f}, {0.66f, 0.03f}}, 0.1f, b.dark(0.75f));
  b.inked({{-0.72f, 0.76f}, {0.72f, -0.76f}}, 0.2f, kWhite);
}

}  // namespace

std::optional<EffectShape> EffectShape::named(std::string_view draw) {
  static const std::map<std::string_view, void (*)(Brush&)> kShapes = {
      {"missile arrow", arrow},
      {"missile blade", blade},
      {"missile leaf", leaf},
      {"missile drop", droplet},
      {"missile flame", fireball},
      {"missile stone", stone},
      {"missile bomb", bomb},
      {"missile crescent", crescent},
      {"missile thunder", thunder},
      {"missile wheel", wheel},
      {"spark rays", rays},
      {"spark slash", slash},
      {"spark healing", healing},
      {"spark up", chevrons<1>},
      {"spark down", chevrons<-1>},
      {"spark blast", blast},
      {"spark bolt", bolt},
      {"spark pillar", pillar},
      {"spark dust", dust},
      {"spark gathering", gathering},
      {"spark ripples", ripples},
      {"spark shards", shards},
      {"spark spikes", spikes},
      {"spark band", band},
      {"spark phantom", phantom},
      {"spark halo", halo},
      {"spark burst", burst},
      {"spark splinters", splinters},
      {"aura flames", flames},
      {"aura firering", fireRing},
      {"aura bubble", bubble},
      {"aura bubbles", bubbles},
      {"aura ice", ice},
      {"aura bars", bars},
      {"aura vines", vines},
      {"aura drag", drag},
      {"aura circle", circle},
      {"aura lotus", lotus},
      {"aura corona", corona},
      {"aura stars", stars},
      {"sign dizzy", dizzy},
      {"sign sleep", sleep},
      {"sign spiral", spiral},
      {"sign heart", heart},
      {"sign anger", anger},
      {"sign seal", seal},
  };
  // Splits at the last space: "spark rays 6" gives "spark rays" and 6. Without a space `gap` is
  // npos: the first part is the whole text, and gap + 1 wraps to 0, so neither substr goes out of
  // range and the lookup fails.
  const size_t gap = draw.rfind(' ');
  const auto shape = kShapes.find(draw.substr(0, gap));
  const int frames = numberAt(draw.substr(gap + 1), 0);
  // paint() divides by the frame count, so zero and negative ones must not get past here.
  if (shape == kShapes.end() || frames < 1) return std::nullopt;
  return EffectShape(shape->second, frames);
}

void EffectShape::paint(Painting& painting, std::string_view picture, Color tone) const {
  const std::string_view stem = picture.substr(0, picture.rfind('.'));
  // Where the digits at the end begin. For a name of digits alone the search gives npos, and
  // adding 1 makes that 0.
  const size_t number = stem.find_last_not_of("0123456789") + 1;
  // A number past the end of the series goes round again, and a name without one is frame 0.
  const auto frame = static_cast<float>(numberAt(stem.substr(number), 0) % m_frames);
  // The middle of the frame's span, so the time is never quite 0 or 1. "hit_07.png" with 6 frames
  // is frame 1 at time 0.25. The dice get "hit_" without the number, so that the whole series
  // shares them.
  Brush brush{painting, tone, (frame + 0.5f) / static_cast<float>(m_frames),
              Dice(stem.substr(0, number))};
  m_paint(brush);
}

}  // namespace plorx
