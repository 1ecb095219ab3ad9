/*
 * Paints a landscape from back to front: sky, moon or sun, bands of haze, four ranges of hills
 * with mist between them, and last a lake or a terrace over their foot. One Dice made from the
 * name drives the choices and goes by reference through the helpers, so the order of draws is part
 * of the picture: a draw added early changes what follows. The Hour it picks supplies the palette,
 * and nearer hills take more of its near colour. Since y grows downwards, a hill's height is taken
 * off its base.
 */
#include "engine/art/standins/Scenery.h"

#include <algorithm>
#include <cmath>

#include "engine/art/standins/Dice.h"
#include "engine/draw/Pixels.h"

namespace plorx {
namespace {

struct Hour {
  uint32_t zenith, horizon;  // of the sky
  uint32_t light;            // sun or moon
  uint32_t far, near;        // hills
};

constexpr Hour kHours[] = {
    {0x141C33, 0x4E6C8F, 0xEFF3F4, 0x4C6788, 0x0D1626},  // night
    {0x2C3657, 0xD79A78, 0xFFE3B8, 0x877B8F, 0x1B2138},  // dusk
    {0x2F6068, 0xD5DBC2, 0xFFF7DC, 0x7FA59D, 0x14322F},  // morning
    {0x4A3A58, 0xE2B48C, 0xFFEBC4, 0xA28590, 0x2A1E33},  // autumn evening
    {0x5B7894, 0xDCE5E8, 0xFFFFFF, 0xA6BBCB, 0x2A4058},  // snow
    {0x241D42, 0x8E78AC, 0xF2E6FF, 0x6C5C90, 0x130F26},  // spirits
    {0x214540, 0xA9C4A0, 0xF9FBE0, 0x6A9583, 0x0E2622},  // bamboo
};

// Steep peaks of uneven height, rough like weathered stone.
class Ridge {
 public:
  Ridge(Dice& dice, Size size, float base, float height) : m_base(base) {
    const int count = 3 + dice.pick(4);
    for (int i = 0; i < count; ++i) {
      // Each peak has a strip of its own, 1/count wide, and stays a tenth of it away from either
      // border, so two peaks never share a place. With four peaks the second lies between 1.1/4
      // and 1.9/4, or 0.275 and 0.475 of the width.
      const float place =
          (static_cast<float>(i) + dice.between(0.1f, 0.9f)) / static_cast<float>(count);
      m_peaks.push_back({place * size.width, dice.between(0.35f, 1) * height,
                         dice.between(0.06f, 0.16f) * size.width});
    }
    for (float& phase : m_phases) phase = dice.between(0, 6.28f);
    m_rough = height * 0.05f;
  }

  float at(float x) const {
    float height = 0;
    for (const Peak& peak : m_peaks) {
      const float far = std::abs(x - peak.x) / peak.width;
      // The tallest peak here wins; heights do not add up. One width from its middle a peak is
      // down to exp(-1), about 37 percent, and two widths away to about 4.
      height = std::max(height, peak.height * std::exp(-std::pow(far, 1.7f)));
    }
    // Five waves, each finer and weaker than the one before. Their strengths sum to about 2.1 and
    // m_rough is a twentieth of the height, so the line shifts by at most about a tenth of the
    // height up or down.
    float rough = 0, wave = 0.018f, strength = 1;
    for (const float phase : m_phases) {
      rough += std::sin(x * wave + phase) * strength;
      wave *= 2.3f;
      strength *= 0.55f;
    }
    return m_base - height - rough * m_rough;
  }

  Vec2 highest() const {
    // Compares the bare peaks, without the roughness, then takes the drawn line at that x. It
    // needs at least one peak, which the constructor's count provides.
    const auto peak = std::ranges::max_element(m_peaks, {}, &Peak::height);
    return {peak->x, at(peak->x)};
  }

  Outline outline(Size size) const {
    Outline outline;
    outline.to({0, size.height}).to({0, at(0)});
    const float step = std::max(2.f, size.width / 400);
    // Stops short of the right edge, which the next line adds exactly: at a width of 1200 the step
    // is 3 and the loop ends with 1197.
    for (float x = step; x < size.width; x += step) outline.to({x, at(x)});
    return outline.to({size.width, at(size.width)}).to({size.width, size.height});
  }

 private:
  struct Peak {
    float x, height, width;
  };
  std::vector<Peak> m_peaks;
  float m_phases[5];
  float m_base, m_rough;
};

// A tower of roofs with upturned eaves; `foot` is the middle of its base.
void paintPagoda(Painting& painting, Vec2 foot, float height, Color color) {
  constexpr int kStoreys = 4;
  const float storey = height / (kStoreys + 0.9f);
  for (int i = 0; i < kStoreys; ++i) {
    const float half = storey * (0.95f - 0.16f * static_cast<float>(i));
    const float y = foot.y - storey * static_cast<float>(i);
    Outline wall;
    // Just the left side is given; mirrored() adds the right. The wall goes one unit below its
    // floor to leave no seam over the roof beneath.
    wall.to({foot.x - half * 0.55f, y - storey}).to({foot.x - half * 0.6f, y + 1}).mirrored(foot.x);
    painting.fill(wall, color);
    Outline roof;
    roof.to({foot.x, y - storey * 1.25f})
        .to({foot.x - half * 0.35f, y - storey * 1.2f})
        .curve({foot.x - half * 0.7f, y - storey * 0.75f},
               {foot.x - half * 1.25f, y - storey * 0.82f})
        .curve({foot.x - half * 0.8f, y - storey * 0.6f},
               {foot.x - half * 0.5f, y - storey * 0.62f})
        .mirrored(foot.x);
    painting.fill(roof, color);
  }
  painting.line({{foot.x, foot.y - height * 0.8f}, {foot.x, foot.y - height}}, storey * 0.1f,
                color);
}

// Flat clouds of needles on a bent trunk.
void paintPine(Painting& painting, Dice& dice, Vec2 foot, float height, Color color) {
  const float lean = dice.between(-0.3f, 0.3f) * height;
  const auto trunk = [&](float share) {
    return Vec2{foot.x + lean * share * share, foot.y - height * share};
  };
  for (int i = 0; i < 8; ++i) {
    const float share = static_cast<float>(i) / 8;
    painting.line({trunk(share), trunk(share + 0.125f)}, height * (0.055f - 0.035f * share), color);
  }
  for (int i = 0; i < 6; ++i) {
    const float share = 0.45f + 0.11f * static_cast<float>(i);
    const float reach = height * (0.34f - 0.22f * (share - 0.45f));
    const float side = i % 2 == 0 ? -0.5f : 0.5f;
    // Clouds alternate left and right. One is moved by at most half its reach but extends 0.8 of
    // it to either side, so it still covers the trunk.
    const Vec2 at = trunk(share) + Vec2{side * reach * dice.between(0.5f, 1), 0};
    painting.fill(Outline::ellipse(at, reach * 0.8f, height * 0.05f), color);
    painting.fill(
        Outline::ellipse(at + Vec2{reach * 0.15f, -height * 0.03f}, reach * 0.5f, height * 0.045f),
        color);
  }
}

void paintTerrace(Painting& painting, const Hour& hour) {
  const Size size = painting.size();
  // The edge lies above the base of the nearest hills, which is 0.6 * 0.96 = 0.576 of the height,
  // so their foot is hidden.
  const float top = size.height * 0.56f;
  const Color stone = mix(Color::rgb(hour.far), Color::rgb(0x8A8378), 0.45f);
  Outline ground;
  ground.to({0, top}).to({size.width, top}).to({size.width, size.height}).to({0, size.height});
  painting.fill(ground, mix(stone, Color::rgb(hour.horizon), 0.25f),
                mix(stone, Color::rgb(hour.near), 0.72f));
  const Color joint = faded(Color::rgb(hour.near), 0.16f);
  // Slabs that run towards the horizon.
  for (int i = -9; i <= 9; ++i) {
    // The spread grows from 0.62 to 1.5 widths on the way down, as if the joints met at about a
    // quarter of the picture's height. The outer ones run past the sides to fill the corners.
    const float x = static_cast<float>(i) / 9;
    painting.line(
        {{size.width * (0.5f + x * 0.62f), top}, {size.width * (0.5f + x * 1.5f), size.height}},
        1.5f, joint);
  }
  for (int i = 1; i < 7; ++i) {
    // The power crowds the cross joints towards the horizon: the first is 4 percent of the way
    // down, the last 78.
    const float y = top + (size.height - top) * std::pow(static_cast<float>(i) / 7, 1.6f);
    painting.line({{0, y}, {size.width, y}}, 1.5f, joint);
  }
  painting.glow({size.width / 2, top + (size.height - top) * 0.45f}, size.width * 0.55f,
                size.height * 0.2f, faded(Color::rgb(hour.light), 0.2f));
  painting.line({{0, top}, {size.width, top}}, 3, faded(Color::rgb(hour.near), 0.45f));
}

// A still lake that mirrors the sky, with the path of the light on it.
void paintWater(Painting& painting, Dice& dice, const Hour& hour, float lightX) {
  const Size size = painting.size();
  const float top = size.height * 0.57f, depth = size.height - top;
  const Color blue = Color::rgb(0x3E8A9C), light = Color::rgb(hour.light);
  Outline lake;
  lake.to({0, top}).to({size.width, top}).to({size.width, size.height}).to({0, size.height});
  painting.fill(lake, mix(Color::rgb(hour.horizon), blue, 0.45f),
                mix(Color::rgb(hour.near), blue, 0.3f));
  painting.glow({size.width / 2, top}, size.width * 0.7f, 22, faded(light, 0.3f));
  painting.glow({lightX, top + depth * 0.35f}, 90, depth * 0.6f, faded(light, 0.28f));
  for (int i = 0; i < 70; ++i) {
    const float near = dice.next(), half = dice.between(8, 26) * (1 + 2 * near);
    const bool lit = i % 3 == 0;
    // near is squared for the depth, so glints crowd at the far shore: 0.5 puts one a quarter of
    // the way down. Every third glint keeps to the light's path, which widens from 50 units either
    // side to 100 as it comes nearer.
    const Vec2 at{lit ? lightX + dice.between(-50, 50) * (1 + near) : size.width * dice.next(),
                  top + 8 + depth * near * near};
    painting.fill(Outline::ellipse(at, half, 0.8f + near), faded(light, lit ? 0.4f : 0.14f));
  }
}

}  // namespace

void paintScenery(Painting& painting, std::string_view name, Ground ground) {
  Dice dice(name);
  const Hour& hour = dice.oneOf(kHours);
  const Size size = painting.size();
  const Color horizon = Color::rgb(hour.horizon), light = Color::rgb(hour.light);
  // A foreground squeezes the hills into the upper 0.6 of the picture. No draw for sky or hills
  // depends on it, so a name keeps its hour and its shapes whichever ground it gets.
  const float floor = ground == Ground::None ? 1 : 0.6f;
  painting.wash(Color::rgb(hour.zenith), horizon);

  const Vec2 moon{size.width * dice.between(0.2f, 0.8f),
                  size.height * floor * dice.between(0.2f, 0.34f)};
  const float radius = size.height * dice.between(0.055f, 0.085f);
  painting.glow(moon, radius * 6, radius * 6, faded(light, 0.35f));
  painting.fill(Outline::ellipse(moon, radius, radius), faded(light, 0.95f), faded(light, 0.8f));
  for (int i = 0; i < 5; ++i) {
    painting.glow({size.width * dice.next(), size.height * floor * dice.between(0.1f, 0.5f)},
                  size.width * dice.between(0.15f, 0.3f), size.height * dice.between(0.015f, 0.03f),
                  faded(light, 0.16f));
  }

  constexpr int kRanges = 4;
  for (int i = 0; i < kRanges; ++i) {
    const float depth = static_cast<float>(i + 1) / kRanges;  // 1 is nearest
    // Bases sink from 0.705 to 0.96 of the floor while heights fall from 0.35 to 0.2, so a far
    // range shows above the nearer ones.
    const float base = size.height * floor * (0.62f + 0.34f * depth);
    const Ridge ridge(dice, size, base, size.height * floor * (0.4f - 0.2f * depth));
    const Color color =
        mix(mix(horizon, Color::rgb(hour.far), 0.6f), Color::rgb(hour.near), depth * depth * 0.92f);
    const Vec2 peak = ridge.highest();
    // Pagoda and pines come before their own hill is filled: it covers their feet and, with the
    // same colour at its top, joins them into one silhouette.
    if (i == 2) {
      paintPagoda(painting, peak + Vec2{0, size.height * 0.012f}, size.height * floor * 0.17f,
                  color);
    }
    if (i == 3) {
      for (int k = 0; k < 3; ++k) {
        const float x = size.width * dice.next();
        paintPine(painting, dice, {x, ridge.at(x) + 4},
                  size.height * floor * dice.between(0.14f, 0.24f), color);
      }
    }
    painting.fill(ridge.outline(size), color, mix(color, horizon, 0.5f * (1.1f - depth)));
    // Mist lies in the valleys.
    for (int k = 0; i + 1 < kRanges && k < 4; ++k) {
      // Painted between this range and the next, which covers its lower part; the nearest range
      // gets none.
      painting.glow({size.width * dice.next(), base + size.height * 0.02f},
                    size.width * dice.between(0.2f, 0.4f), size.height * floor * 0.07f,
                    faded(mix(horizon, light, 0.4f), 0.38f));
    }
  }
  if (ground == Ground::Water) paintWater(painting, dice, hour, moon.x);
  if (ground == Ground::Terrace) paintTerrace(painting, hour);
}

}  // namespace plorx
