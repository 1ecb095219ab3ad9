#include "engine/art/standins/Figure.h"

#include <cctype>

#include "engine/art/standins/Dice.h"
#include "engine/draw/Pixels.h"

namespace plorx {
namespace {

struct Outfit {
  uint32_t robe, shade, trim, sash;
};

constexpr Outfit kOutfits[] = {
    {0xE9E4D8, 0xA9B0BC, 0x7FA0B8, 0x5B7C99},  // white and sky
    {0x9C3B33, 0x5E1F24, 0xE6BF73, 0xE9D9B0},  // cinnabar
    {0x3E6E66, 0x1F4140, 0xD8C98E, 0x1A2F30},  // jade
    {0x4B4F86, 0x2A2C55, 0xC9B5E6, 0xE6BF73},  // violet night
    {0x38485F, 0x1C2638, 0xB9C9DA, 0x9C3B33},  // ink
    {0xC98A3F, 0x7E4A21, 0xFBE7B4, 0x6B2B22},  // amber
    {0xC9728B, 0x7F3C58, 0xFBE3E6, 0x8C4A66},  // plum blossom
    {0x6F8F4E, 0x3D5530, 0xE9E6B4, 0x5A4326},  // bamboo
};
constexpr uint32_t kHair[] = {0x191A22, 0x191A22, 0x2A2226, 0x3B2A22, 0xD9DCE2, 0x59333A};

enum Hair { TopKnot, Long, Buns, kHairs };
enum Weapon { Sword, Staff, Ribbon, NoWeapon, kWeapons };

// A card's pictures are named after it, "kpjm_kp10.png", "kp10_tx.png", "kp01_2_lh.png": all show
// the same person.
std::string_view personOf(std::string_view name) {
  const auto isDigit = [&](size_t at) { return at < name.size() && std::isdigit(name[at]) != 0; };
  for (size_t at = name.rfind("kp"); at != name.npos;
       at = at > 0 ? name.rfind("kp", at - 1) : name.npos) {
    size_t end = at + 2;
    if (!isDigit(end)) continue;
    while (isDigit(end)) ++end;
    if (end < name.size() && name[end] == '_' && isDigit(end + 1)) end += 2;
    return name.substr(at, end - at);
  }
  return name;
}

struct Person {
  const Outfit* outfit;
  Color hairColor;
  Hair hair;
  Weapon weapon;
  bool isMan = false;
};

Person personIn(std::string_view picture) {
  const std::string_view name = personOf(picture);
  Dice dice(name);
  Person person{&dice.oneOf(kOutfits), Color::rgb(dice.oneOf(kHair)),
                static_cast<Hair>(dice.pick(kHairs)), static_cast<Weapon>(dice.pick(kWeapons))};
  // The protagonists are numbered by element and sex: kp03_2 is the man of the third.
  constexpr size_t kOutfitOfElement[] = {0, 2, 4, 1, 5};
  if (name.starts_with("kp0") && name[3] >= '1' && name[3] <= '5') {
    person.outfit = &kOutfits[kOutfitOfElement[name[3] - '1']];
    person.hairColor = Color::rgb(kHair[0]);
    person.isMan = name.ends_with("_2");
    person.hair = person.isMan ? TopKnot : Long;
  }
  return person;
}

// Draws in shares of the figure's height: the crown is (0, 0), the hem (0, 1).
class Figure {
 public:
  Figure(Painting& painting, std::string_view name, Vec2 crown, float height)
      : m_painting(painting),
        m_crown(crown),
        m_height(height),
        m_person(personIn(name)),
        m_outfit(*m_person.outfit),
        m_hairColor(m_person.hairColor) {}

  void paint() {
    paintWeapon();
    paintHairBehind();
    paintRobe();
    paintHead();
  }

 private:
  void half(Outline outline, Color top, Color bottom) {
    m_painting.fill(outline.mirrored(0).moved(m_crown, m_height), top, bottom);
  }
  void shape(const Outline& outline, Color color) {
    m_painting.fill(outline.moved(m_crown, m_height), color);
  }
  void stroke(std::vector<Vec2> points, float width, Color color) {
    for (Vec2& point : points) point = m_crown + point * m_height;
    m_painting.line(points, width * m_height, color);
  }

  void paintWeapon() {
    const Color steel = Color::rgb(0xDCE3EA), gold = Color::rgb(0xD9B36A),
                wood = Color::rgb(0x5A3B24);
    if (m_person.weapon == Sword) {
      stroke({{-0.2f, 0.02f}, {0.02f, 0.34f}}, 0.016f, steel);
      stroke({{-0.245f, -0.045f}, {-0.2f, 0.02f}}, 0.018f, wood);
      stroke({{-0.235f, 0.04f}, {-0.165f, 0}}, 0.014f, gold);
    } else if (m_person.weapon == Staff) {
      stroke({{0.235f, 0}, {0.205f, 0.98f}}, 0.014f, wood);
      m_painting.ring(m_crown + Vec2{0.236f, -0.035f} * m_height, 0.032f * m_height,
                      0.011f * m_height, gold);
    } else if (m_person.weapon == Ribbon) {
      Outline ribbon;
      ribbon.to({-0.2f, 0.62f})
          .curve({-0.36f, 0.3f}, {-0.16f, 0.08f})
          .curve({0, -0.12f}, {0.2f, 0.06f})
          .curve({0.38f, 0.3f}, {0.2f, 0.66f})
          .curve({0.335f, 0.3f}, {0.175f, 0.08f})
          .curve({0, -0.08f}, {-0.14f, 0.1f})
          .curve({-0.31f, 0.3f}, {-0.2f, 0.62f});
      shape(ribbon, faded(Color::rgb(m_outfit.trim), 0.75f));
    }
  }

  void paintHairBehind() {
    const float end = m_person.hair == TopKnot ? 0.24f : 0.44f;
    Outline hair;
    hair.to({0, 0}).curve({0.07f, 0}, {0.066f, 0.09f}).curve({0.068f, 0.2f}, {0.088f, end - 0.04f});
    hair.curve({0.05f, end + 0.02f}, {0, end});
    half(hair, m_hairColor, mix(m_hairColor, {0, 0, 0, 255}, 0.3f));
  }

  void paintRobe() {
    const Color robe = Color::rgb(m_outfit.robe), shade = Color::rgb(m_outfit.shade);
    const Color trim = Color::rgb(m_outfit.trim), sash = Color::rgb(m_outfit.sash);
    Outline skirt;
    skirt.to({0, 0.34f})
        .to({0.07f, 0.35f})
        .curve({0.1f, 0.6f}, {0.19f, 0.97f})
        .curve({0.1f, 1.005f}, {0, 1});
    half(skirt, robe, shade);
    Outline panel;
    panel.to({0, 0.38f})
        .to({0.024f, 0.38f})
        .curve({0.034f, 0.7f}, {0.052f, 0.985f})
        .to({0, 0.995f});
    half(panel, mix(trim, robe, 0.25f), mix(trim, shade, 0.55f));
    for (const float side : {-1.f, 1.f}) {
      stroke({{side * 0.075f, 0.5f}, {side * 0.12f, 0.96f}}, 0.005f, faded(shade, 0.7f));
    }
    // Wide sleeves, the hands folded in front.
    Outline sleeve;
    sleeve.to({0.015f, 0.158f})
        .curve({0.1f, 0.165f}, {0.118f, 0.21f})
        .curve({0.165f, 0.36f}, {0.178f, 0.5f})
        .curve({0.12f, 0.545f}, {0.05f, 0.44f})
        .curve({0.04f, 0.4f}, {0.03f, 0.39f})
        .to({0, 0.385f});
    half(sleeve, mix(robe, {255, 255, 255, 255}, 0.08f), mix(robe, shade, 0.55f));
    for (const float side : {-1.f, 1.f}) {
      stroke({{side * 0.178f, 0.5f}, {side * 0.12f, 0.502f}, {side * 0.052f, 0.438f}}, 0.014f,
             trim);
      stroke({{side * 0.085f, 0.25f}, {side * 0.07f, 0.34f}, {side * 0.03f, 0.385f}}, 0.005f,
             faded(shade, 0.8f));
    }
    Outline belt;
    belt.to({0, 0.335f}).to({0.062f, 0.33f}).to({0.066f, 0.375f}).to({0, 0.38f});
    half(belt, sash, mix(sash, {0, 0, 0, 255}, 0.25f));
    // The collar crosses, the left side over the right.
    Outline chest;
    chest.to({0, 0.145f}).to({0.03f, 0.15f}).to({0, 0.25f});
    half(chest, Color::rgb(0xF4EDE0), Color::rgb(0xD9CFC0));
    stroke({{0.038f, 0.152f}, {0, 0.245f}, {-0.04f, 0.325f}}, 0.02f, trim);
    stroke({{-0.038f, 0.152f}, {0, 0.245f}}, 0.02f, mix(trim, shade, 0.2f));
  }

  void paintHead() {
    const Color skin = Color::rgb(0xF3D8BF), shadow = Color::rgb(0xD9AE93),
                gold = Color::rgb(0xE6BF73);
    Outline neck;
    neck.to({0, 0.11f}).to({0.018f, 0.11f}).to({0.022f, 0.165f}).to({0, 0.175f});
    half(neck, shadow, skin);
    Outline face;
    face.to({0, 0.02f}).curve({0.054f, 0.02f}, {0.05f, 0.085f}).curve({0.044f, 0.125f}, {0, 0.14f});
    half(face, skin, mix(skin, shadow, 0.3f));
    for (const float side : {-1.f, 1.f}) {
      const Color ink = Color::rgb(0x2A1F22);
      stroke({{side * 0.012f, 0.09f}, {side * 0.021f, 0.0865f}, {side * 0.031f, 0.089f}}, 0.0055f,
             ink);
      stroke({{side * 0.012f, 0.0725f}, {side * 0.024f, 0.07f}, {side * 0.034f, 0.073f}},
             m_person.isMan ? 0.007f : 0.0035f, faded(m_hairColor, 0.8f));
      if (m_person.isMan) continue;
      m_painting.glow(m_crown + Vec2{side * 0.029f, 0.106f} * m_height, 0.014f * m_height,
                      Color::rgb(0xE58C7C, 90));
    }
    stroke({{-0.006f, 0.1185f}, {0.006f, 0.1185f}}, 0.005f,
           Color::rgb(m_person.isMan ? 0xA5715C : 0xB5564C));
    // Parted hair that frames the face.
    Outline fringe;
    fringe.to({0, -0.006f})
        .curve({0.066f, -0.008f}, {0.064f, 0.08f})
        .curve({0.062f, 0.12f}, {0.05f, 0.15f})
        .curve({0.054f, 0.09f}, {0.042f, 0.058f})
        .curve({0.02f, 0.05f}, {0, 0.03f});
    half(fringe, mix(m_hairColor, {255, 255, 255, 255}, 0.1f), m_hairColor);
    if (m_person.hair == TopKnot) {
      shape(Outline::ellipse({0, -0.024f}, 0.024f, 0.026f), m_hairColor);
      stroke({{-0.05f, -0.018f}, {0.05f, -0.024f}}, 0.007f, gold);
      shape(Outline::ellipse({0, -0.012f}, 0.018f, 0.009f), gold);
    } else if (m_person.hair == Buns) {
      for (const float side : {-1.f, 1.f}) {
        shape(Outline::ellipse({side * 0.05f, -0.006f}, 0.026f, 0.026f), m_hairColor);
        shape(Outline::ellipse({side * 0.04f, 0.016f}, 0.009f, 0.009f), gold);
      }
    } else {
      stroke({{-0.03f, 0.016f}, {0, 0.03f}, {0.03f, 0.016f}}, 0.0055f, gold);
      shape(Outline::ellipse({0, 0.034f}, 0.007f, 0.009f), Color::rgb(0xC8483C));
    }
  }

  Painting& m_painting;
  Vec2 m_crown;
  float m_height;
  Person m_person;
  const Outfit& m_outfit;
  Color m_hairColor;
};

}  // namespace

void paintFigure(Painting& painting, std::string_view name, Vec2 crown, float height) {
  Figure(painting, name, crown, height).paint();
}

FigureColors figureColors(std::string_view name) {
  const Person person = personIn(name);
  return {Color::rgb(person.outfit->robe), Color::rgb(person.outfit->trim), person.hairColor};
}

}  // namespace plorx
