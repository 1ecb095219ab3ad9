/*
 * Paints small set pieces, an angler on a rock, reeds, a jetty, lotus and a peach, in the
 * coordinates of a Sheet that scales them to the picture. Shapes go on from back to front, so
 * moving a call changes what covers what. The caller gives one main colour; the others are fixed
 * or mixed. Reeds and lotus take their places from a Dice made from the name, while the rest have
 * fixed shapes.
 */
#include "engine/art/standins/Waterside.h"

#include <cmath>

#include "engine/art/standins/Dice.h"
#include "engine/draw/Pixels.h"

namespace plorx {
namespace {

constexpr Color kInk = Color::rgb(0x141E28), kWhite = Color::rgb(0xFFFFFF);
constexpr Color kLeaf = Color::rgb(0x5FA86A), kDeepLeaf = Color::rgb(0x23583E);

// Shapes are drawn on a sheet of a fixed width, whatever the size of the picture.
class Sheet {
 public:
  // Scales by the width alone, strokes included: on a picture 600 wide a sheet of 300 doubles the
  // numbers. The height is not looked at, so the picture must be tall enough: the jetty's shadow
  // goes down to 219 of 300, or 0.73 of the width.
  Sheet(Painting& painting, float width)
      : m_painting(painting), m_scale(painting.size().width / width) {}

  void fill(const Outline& shape, Color top, Color bottom) const {
    m_painting.fill(shape.moved({}, m_scale), top, bottom);
  }
  void line(const Outline& way, float width, Color color) const {
    m_painting.line(way.moved({}, m_scale).points(), width * m_scale, color);
  }
  void glow(Vec2 middle, float radiusX, float radiusY, Color color) const {
    m_painting.glow(middle * m_scale, radiusX * m_scale, radiusY * m_scale, color);
  }

 private:
  Painting& m_painting;
  float m_scale;
};

// Pointed at both ends.
Outline petal(Vec2 foot, Vec2 tip, float belly) {
  // The control points stand belly times the length off the axis, and a curve goes half as far out
  // as its control point, so belly is the width as a share of the length: 38 long with 0.42 is
  // about 16 wide.
  const Vec2 way = tip - foot, middle = foot + way * 0.5f, side = Vec2{-way.y, way.x} * belly;
  return Outline().to(foot).curve(middle + side, tip).curve(middle - side, foot);
}

}  // namespace

void paintAngler(Painting& painting, Color robe) {
  const Sheet sheet(painting, 520);
  const Color skin = Color::rgb(0xF0CDA8), straw = Color::rgb(0xD9B86A);
  const Color stone = Color::rgb(0x6B7480), shade = mix(robe, Color::rgb(0x4A5A78), 0.55f);
  sheet.glow({150, 356}, 150, 22, faded(kInk, 0.6f));
  sheet.fill(Outline()
                 .to({14, 356})
                 .curve({10, 296}, {56, 280})
                 .curve({150, 258}, {232, 282})
                 .curve({274, 304}, {282, 356})
                 .curve({150, 374}, {14, 356}),
             stone, mix(stone, kInk, 0.75f));
  sheet.fill(Outline::ellipse({144, 286}, 88, 15), mix(stone, kLeaf, 0.5f), stone);

  // Body, sash and crossed legs.
  sheet.fill(Outline()
                 .to({118, 160})
                 .curve({74, 190}, {70, 282})
                 .curve({150, 298}, {222, 282})
                 .curve({228, 246}, {180, 238})
                 .curve({178, 180}, {152, 160}),
             robe, shade);
  sheet.line(Outline().to({82, 236}).curve({130, 250}, {178, 236}), 9, Color::rgb(0x3E6A8C));
  sheet.line(Outline().to({120, 284}).curve({160, 256}, {208, 262}), 2, faded(kInk, 0.3f));

  // The rod goes on before hand and sleeve, which cover its lower end. A tenth along the curve it
  // passes about (194, 206), right at the hand drawn at (194, 208), so the two must move together.
  sheet.line(Outline().to({160, 240}).curve({330, 60}, {488, 64}), 3.5f, Color::rgb(0x8A6A34));
  // Hangs from the rod's tip; both share the point (488, 64).
  sheet.line(Outline().to({488, 64}).to({488, 340}), 1.2f, faded(kWhite, 0.75f));
  sheet.fill(Outline::ellipse({194, 208}, 10, 9), skin, mix(skin, kInk, 0.15f));
  sheet.fill(Outline()
                 .to({116, 174})
                 .curve({150, 178}, {188, 198})
                 .curve({190, 232}, {168, 246})
                 .curve({118, 232}, {116, 174}),
             mix(robe, kWhite, 0.3f), mix(robe, shade, 0.6f));

  // Head, beard and hat.
  sheet.fill(Outline::ellipse({128, 140}, 23, 25), kWhite, Color::rgb(0xC8CCD4));
  // The face is 14 units right of the white ellipse behind it, which stays visible as hair at the
  // back, so the head looks along the rod.
  sheet.fill(Outline::ellipse({142, 138}, 22, 24), mix(skin, kInk, 0.2f), skin);
  sheet.fill(Outline()
                 .to({132, 148})
                 .curve({150, 154}, {164, 146})
                 .curve({172, 176}, {160, 204})
                 .curve({136, 180}, {132, 148}),
             kWhite, Color::rgb(0xD8DCE4));
  sheet.line(Outline().to({146, 136}).curve({151, 140}, {157, 136}), 1.8f, kInk);
  sheet.fill(Outline()
                 .to({134, 80})
                 .curve({166, 112}, {204, 124})
                 .curve({136, 134}, {68, 128})
                 .curve({106, 112}, {134, 80}),
             mix(straw, kWhite, 0.3f), mix(straw, kInk, 0.3f));
  for (const float x : {96.f, 122.f, 150.f, 176.f}) {
    sheet.line(Outline().to({134, 84}).to({x, 128}), 1, faded(kInk, 0.25f));
  }
}

void paintReeds(Painting& painting, std::string_view name, Color plume) {
  const Sheet sheet(painting, 300);
  Dice dice(name);
  sheet.glow({150, 204}, 145, 15, faded(kInk, 0.55f));
  for (int i = 0; i < 26; ++i) {
    const Vec2 foot{dice.between(50, 230), dice.between(196, 210)};
    const Vec2 tip = foot + Vec2{dice.between(-20, 40), -dice.between(80, 160)};
    const Color green = mix(kDeepLeaf, kLeaf, static_cast<float>(i) / 30);
    // The control point is straight above the foot, so the stem rises upright and bends near the
    // top.
    sheet.line(Outline().to(foot).curve({foot.x, tip.y + 40}, tip), 2, green);
    sheet.fill(petal(foot, foot + Vec2{dice.between(-45, 45), -dice.between(50, 90)}, 0.07f), green,
               kDeepLeaf);
    // The plume goes on in the direction of the bend: with the foot at x 100 and the tip at 120 it
    // ends at 130.
    sheet.fill(petal(tip, tip + Vec2{(tip.x - foot.x) * 0.5f, -32}, 0.22f),
               mix(plume, kWhite, 0.5f), plume);
  }
}

void paintJetty(Painting& painting, Color wood) {
  const Sheet sheet(painting, 300);
  const Color dark = mix(wood, kInk, 0.55f), flame = Color::rgb(0xFFC862);
  sheet.glow({150, 204}, 145, 15, faded(kInk, 0.55f));
  for (const float x : {36.f, 112.f, 188.f, 264.f}) {
    // Posts start at 160, above the deck's front edge at 166; the deck is painted later and hides
    // their tops.
    sheet.line(Outline().to({x, 160}).to({x, 202}), 10, dark);
    // The far posts stand closer together: 36 and 264 become about 54 and 246, the ends of the
    // rail.
    sheet.line(Outline().to({x * 0.84f + 24, 104}).to({x * 0.84f + 24, 140}), 6, dark);
  }
  sheet.line(Outline().to({54, 114}).to({246, 114}), 4, wood);
  sheet.fill(Outline().to({44, 138}).to({256, 138}).to({288, 166}).to({12, 166}),
             mix(wood, kWhite, 0.25f), wood);
  sheet.line(Outline().to({14, 168}).to({286, 168}), 7, dark);
  for (float x = 36; x < 280; x += 23) {
    // The deck is 212 wide at the far edge and 276 at the near one, hence 0.77; with 34 added, 12
    // and 288 land near 44 and 256.
    sheet.line(Outline().to({x * 0.77f + 34, 139}).to({x, 165}), 1.2f, faded(dark, 0.6f));
  }
  sheet.line(Outline().to({246, 138}).to({246, 24}).to({208, 24}).to({208, 40}), 4, dark);
  sheet.glow({208, 58}, 54, 54, faded(flame, 0.55f));
  sheet.fill(Outline::ellipse({208, 58}, 15, 19), flame, Color::rgb(0xD8502E));
}

void paintLotus(Painting& painting, std::string_view name, Color blossom) {
  const Sheet sheet(painting, 300);
  Dice dice(name);
  // Pads go from far to near, so a nearer one overlaps those behind it.
  for (float y = 140; y < 204; y += 5) {
    const float radius = dice.between(26, 42);
    sheet.fill(Outline::ellipse({dice.between(46, 254), y}, radius, radius * 0.3f), kLeaf,
               kDeepLeaf);
  }
  for (const Vec2 at : {Vec2{150, 80}, {84, 116}, {222, 108}, {124, 166}, {204, 178}}) {
    // High blossoms get a stem down to 160, among the pads. For those below that line it would
    // point upwards, so they get 12 units instead.
    sheet.line(Outline().to(at).to({at.x + 3, std::fmax(at.y + 12, 160.f)}), 3, kDeepLeaf);
    sheet.glow(at - Vec2{0, 14}, 46, 40, faded(blossom, 0.35f));
    // From the outside in, in pairs, so the upright petal lies over the rest.
    for (const float angle : {-1.3f, 1.3f, -0.85f, 0.85f, -0.42f, 0.42f, 0.f}) {
      sheet.fill(petal(at, at + Vec2{std::sin(angle), -std::cos(angle)} * 38, 0.42f), blossom,
                 mix(blossom, kWhite, 0.8f));
    }
  }
}

void paintPeach(Painting& painting, Color blush) {
  const Sheet sheet(painting, 220);
  sheet.fill(Outline()
                 .to({118, 16})
                 .curve({130, 40}, {164, 62})
                 .curve({204, 96}, {186, 146})
                 .curve({166, 192}, {110, 184})
                 .curve({54, 192}, {34, 146})
                 .curve({18, 96}, {62, 60})
                 .curve({104, 36}, {118, 16}),
             blush, Color::rgb(0xFFEBC0));
  sheet.line(Outline().to({117, 24}).curve({150, 100}, {112, 180}), 2.5f,
             faded(mix(blush, kInk, 0.3f), 0.4f));
  sheet.glow({76, 96}, 34, 40, faded(kWhite, 0.5f));
  for (const float x : {8.f, 212.f}) {
    // Both leaves start at one point at the foot of the fruit and reach 102 units to either side;
    // painted last, they lie over it.
    sheet.fill(petal({110, 186}, {x, 176}, 0.4f), kLeaf, kDeepLeaf);
    sheet.line(Outline().to({110, 186}).to({x, 176}), 1.2f, kDeepLeaf);
  }
}

}  // namespace plorx
