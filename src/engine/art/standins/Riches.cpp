/*
 * Paints three emblems in a given tone: a tree hung with coins, a burning cauldron and a pile of
 * round stones. Each wraps the Painting in a Sketch, which turns hundredths of the width into
 * points, and builds its picture from back to front. The order of calls therefore matters: later
 * shapes hide the rough ends of earlier ones.
 */
#include "engine/art/standins/Riches.h"

#include <algorithm>
#include <cmath>

#include "engine/art/standins/Painting.h"
#include "engine/draw/Pixels.h"

namespace plorx {
namespace {

constexpr Color kWhite = Color::rgb(0xFFFFFF), kInk = Color::rgb(0x121826);
constexpr Color kGold = Color::rgb(0xE3BD6E);

// Draws in hundredths of the picture's width, from the middle of its upper edge.
struct Sketch {
  Painting& p;
  // Read from `p`, so it must stay declared after it.
  const float unit = p.size().width / 100;

  // Heights count in hundredths of the width as well: in a picture 200 wide, {10, 50} lands at
  // {120, 100}.
  Vec2 at(Vec2 point) const { return Vec2{p.middle().x, 0} + point * unit; }
  void fill(const Outline& shape, Color top, Color bottom) const {
    p.fill(shape.moved(at({}), unit), top, bottom);
  }
  void oval(Vec2 middle, float x, float y, Color top, Color bottom) const {
    p.fill(Outline::ellipse(at(middle), x * unit, y * unit), top, bottom);
  }
  void line(const Outline& path, float width, Color color) const {
    p.line(path.moved(at({}), unit).points(), width * unit, color);
  }
  void glow(Vec2 middle, float radius, Color color) const {
    p.glow(at(middle), radius * unit, color);
  }
  void coin(Vec2 middle, Color tone) const {
    oval(middle, 3.6f, 3.6f, mix(tone, kInk, 0.3f), mix(tone, kInk, 0.55f));
    oval(middle, 3.1f, 3.1f, mix(tone, kWhite, 0.55f), tone);
    const Outline hole = Outline().to({-1, -1}).to({1, -1}).to({1, 1}).to({-1, 1});
    fill(hole.moved(middle, 0.9f), mix(tone, kInk, 0.7f), mix(tone, kInk, 0.7f));
  }
};

}  // namespace

void paintMoneyTree(Painting& painting, Color tone) {
  constexpr Color kBark = Color::rgb(0x7A4A2A), kLeaf = Color::rgb(0x4FA878);
  constexpr Color kPot = Color::rgb(0xC8553A);
  const Sketch s{painting};
  s.glow({0, 46}, 46, faded(tone, 0.4f));
  s.fill(Outline()
             .to({-8, 84})
             .curve({4, 66}, {-4, 50})
             .curve({-7, 38}, {0, 20})
             .curve({0, 38}, {4, 48})
             .curve({12, 66}, {8, 84}),
         kBark, mix(kBark, kInk, 0.4f));
  // The foot of a branch moves right with its height value, following the lean of the trunk: the
  // crown at {-28, 49} has its branch start at {3.5, 67}.
  for (const Vec2 crown : {Vec2{0, 17}, {-19, 30}, {20, 31}, {-28, 49}, {28, 51}}) {
    s.line(Outline().to({crown.y / 14, crown.y + 18}).curve({crown.x, crown.y + 14}, crown), 2.2f,
           kBark);
  }
  // The same five crowns as above, so that each branch ends in leaves, but with the topmost last
  // to lie over the others.
  for (const Vec2 crown : {Vec2{-28, 49}, {28, 51}, {-19, 30}, {20, 31}, {0, 17}}) {
    for (const Vec2 tuft : {Vec2{0, -4}, {-9, 1}, {9, 1}, {0, 3}}) {
      s.oval(crown + tuft, 10, 6, mix(kLeaf, kWhite, 0.2f), mix(kLeaf, kInk, 0.5f));
    }
    for (const Vec2 hung : {Vec2{-11, 11}, {1, 13}, {12, 10}}) {
      s.line(Outline().to(crown + Vec2{hung.x, 4}).to(crown + hung), 0.5f, kPot);
      s.coin(crown + hung, tone);
    }
  }
  // From the outside in, so the middle coins lie on top, and heaped: 79.1 down at the sides, 77.4
  // in the middle. The pot drawn next hides their lower edges.
  for (const float x : {-15.f, 15.f, -9.f, 9.f, -3.f, 3.f}) s.coin({x, 77 + std::abs(x) / 7}, tone);
  s.fill(Outline()
             .to({0, 81})
             .to({21, 81})
             .curve({21, 94}, {12, 96})
             .to({14, 99})
             .to({0, 99})
             .mirrored(0),
         kPot, mix(kPot, kInk, 0.6f));
  // Its length of 44 is under 20 times its width, so Painting::line keeps the round ends.
  s.line(Outline().to({-22, 81}).to({22, 81}), 2.6f, kGold);
  s.coin({0, 89}, tone);
}

void paintCauldron(Painting& painting, Color tone) {
  constexpr Color kBronze = Color::rgb(0x5E9486);
  const Color shade = mix(kBronze, kInk, 0.68f);
  const Sketch s{painting};
  s.glow({0, 36}, 36, faded(tone, 0.6f));
  s.fill(Outline().to({0, 70}).to({6, 70}).to({4, 92}).to({0, 92}).mirrored(0), shade, shade);
  for (const float side : {-1.f, 1.f}) {
    // The tops of the legs reach up behind the belly, which is drawn later and covers them.
    s.fill(Outline()
               .to({side * 13, 72})
               .to({side * 27, 68})
               .curve({side * 22, 86}, {side * 30, 97})
               .to({side * 19, 97})
               .curve({side * 18, 84}, {side * 13, 72}),
           kBronze, shade);
    s.line(
        Outline().to({side * 31, 43}).to({side * 34, 27}).to({side * 24, 27}).to({side * 23, 43}),
        3.2f, mix(kBronze, kGold, 0.4f));
  }
  s.fill(Outline()
             .to({0, 44})
             .to({30, 44})
             .curve({40, 66}, {24, 77})
             .curve({13, 83}, {0, 83})
             .mirrored(0),
         mix(kBronze, kWhite, 0.15f), shade);
  for (const float y : {51.f, 67.f}) {
    s.line(Outline().to({-32, y}).curve({0, y + 8}, {32, y}), 0.9f, kGold);
  }
  for (int boss = -2; boss <= 2; ++boss) {
    const float x = 12.f * static_cast<float>(boss);
    // The arc keeps the rings midway between the two bands: at 24 from the middle the bands are at
    // 52.75 and 68.75, and the ring at 60.8. Sketch has no ring of its own, so the sizes are
    // scaled here.
    painting.ring(s.at({x, 63 - x * x / 260}), 3 * s.unit, s.unit, kGold);
  }
  s.oval({0, 43}, 35, 7, kGold, mix(kGold, kInk, 0.5f));
  s.oval({0, 43}, 31, 4.8f, mix(tone, kInk, 0.4f), mix(tone, kWhite, 0.4f));
  for (const float size : {1.f, 0.62f}) {
    const Outline flame = Outline()
                              .to({-13, 0})
                              .curve({-19, -14}, {-6, -22})
                              .curve({2, -28}, {0, -38})
                              .curve({10, -28}, {10, -20})
                              .curve({20, -10}, {13, 0})
                              .curve({0, 4}, {-13, 0});
    // Both flames are scaled about their foot and so rest on the same spot. The smaller, drawn
    // second, is paler: 0.68 white at its tip against 0.3.
    s.fill(flame.moved({0, 44}, size), mix(tone, kWhite, 1.3f - size), mix(tone, kWhite, 1 - size));
  }
}

void paintHeap(Painting& painting, Color tone, int stones) {
  const Sketch s{painting};
  const float height = painting.size().height / s.unit;
  int base = 1;
  while (base * (base + 1) / 2 < stones) ++base;
  // Neighbours stand 1.6 radii apart, so a row of three spans 5.2 radii: at a radius of 13, about
  // 68 of the 100. One stone alone would get 29 and is held to 21.
  const float radius = std::min(21.f, 68 / (static_cast<float>(base) + 0.6f) / 1.45f);
  s.glow({0, height / 2}, height / 2, faded(tone, 0.25f + 0.1f * static_cast<float>(base)));
  // The rows fill from below.
  float y = height / 2 + radius * 0.6f * static_cast<float>(base - 1);
  // Five stones need a base of 3 and lie as 3 and 2. The base is wide enough that the stones run
  // out before `row` reaches 0; with no stones, only the glow is painted.
  for (int row = base; stones > 0; --row, y -= radius * 1.2f) {
    const int count = std::min(row, stones);
    stones -= count;
    for (int i = 0; i < count; ++i) {
      // Centres the row whatever its count: two stones stand at -0.8 and 0.8 radii, three at -1.6,
      // 0 and 1.6.
      const Vec2 middle{radius * 0.8f * static_cast<float>(2 * i - count + 1), y};
      s.oval(middle, radius, radius, mix(tone, kInk, 0.5f), mix(tone, kInk, 0.7f));
      s.oval(middle, radius * 0.9f, radius * 0.9f, mix(tone, kWhite, 0.45f), tone);
      s.oval(middle, radius * 0.32f, radius * 0.32f, mix(tone, kInk, 0.85f), mix(tone, kInk, 0.6f));
      s.glow(middle - Vec2{radius, radius} * 0.42f, radius * 0.4f, faded(kWhite, 0.8f));
    }
  }
}

}  // namespace plorx
