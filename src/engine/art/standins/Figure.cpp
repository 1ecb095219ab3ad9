/*
 * Paints the person or creature that a picture's name stands for. The name is cut down to the part
 * that the person's pictures share; an outfit is looked up by it or, failing that, rolled with
 * dice that start from it, so the same person looks the same in each picture. Outfits with a face
 * go to paintLikeness with their armature. The others are drawn by Figure, layer over layer from
 * back to front, so the order of its calls decides what covers what. Its numbers are shares of the
 * body's height, with y down.
 */
#include "engine/art/standins/Figure.h"

#include <cctype>
#include <cstdlib>

#include "engine/art/Art.h"
#include "engine/art/standins/Dice.h"
#include "engine/art/standins/Likeness.h"
#include "engine/art/Wardrobe.h"
#include "engine/draw/Pixels.h"

namespace plorx {
namespace {

struct Robes {
  uint32_t robe, trim, sash;
};

// The dice pick a row for people without an outfit. Adding or moving rows can dress them
// differently.
constexpr Robes kRobes[] = {
    {0xE9E4D8, 0x7FA0B8, 0x5B7C99},  // white and sky
    {0x9C3B33, 0xE6BF73, 0xE9D9B0},  // cinnabar
    {0x3E6E66, 0xD8C98E, 0x1A2F30},  // jade
    {0x4B4F86, 0xC9B5E6, 0xE6BF73},  // violet night
    {0x38485F, 0xB9C9DA, 0x9C3B33},  // ink
    {0xC98A3F, 0xFBE7B4, 0x6B2B22},  // amber
    {0xC9728B, 0xFBE3E6, 0x8C4A66},  // plum blossom
    {0x6F8F4E, 0xE9E6B4, 0x5A4326},  // bamboo
};
// The first colour stands twice, so two of the six choices give it.
constexpr uint32_t kHair[] = {0x191A22, 0x191A22, 0x2A2226, 0x3B2A22, 0xD9DCE2, 0x59333A};

// A card's pictures are named after it, "kpjm_kp10.png", "kp10_tx.png", "kp01_2_lh.png": all show
// the same person.
std::string_view personOf(std::string_view name) {
  // False past the end, so the callers needn't check the length.
  const auto isDigit = [&](size_t at) { return at < name.size() && std::isdigit(name[at]) != 0; };
  // Looks for the last "kp" with a digit behind it, from the end backwards. At 0 the search has to
  // stop: at - 1 would wrap to npos, and rfind would begin again at the end and never finish.
  for (size_t at = name.rfind("kp"); at != name.npos;
       at = at > 0 ? name.rfind("kp", at - 1) : name.npos) {
    size_t end = at + 2;
    if (!isDigit(end)) continue;
    while (isDigit(end)) ++end;
    // Takes in an underscore and the digit after it: "kp01_2_lh.png" gives "kp01_2", but
    // "kp10_tx.png" gives "kp10".
    if (end < name.size() && name[end] == '_' && isDigit(end + 1)) end += 2;
    return name.substr(at, end - at);
  }
  // Without such a part the whole name, its ending included, stands for the person. The result is
  // a view into `name` and lives no longer than that text.
  return name;
}

// The key for both outfits and armatures: "kpjm_kp10.png" becomes "kp10_".
std::string figureOf(std::string_view picture) { return std::string(personOf(picture)) + "_"; }

// Somebody who has no figure: all follows from the name.
Outfit strangerIn(std::string_view picture) {
  constexpr const char* kHeads[] = {"topknot", "tresses", "buns"};
  constexpr const char* kWeapons[] = {"sword", "staff", "ribbon", "fan"};
  // Braced lists are evaluated from left to right, so the rolls come in a fixed order: robes,
  // hair, head, weapon. A roll put in between would change all that follow it.
  Dice dice(personOf(picture));
  const Robes& robes = dice.oneOf(kRobes);
  Outfit outfit{.colors = {{"robe", Color::rgb(robes.robe)},
                           {"trim", Color::rgb(robes.trim)},
                           {"sash", Color::rgb(robes.sash)},
                           {"hair", Color::rgb(dice.oneOf(kHair))}}};
  outfit.parts = {dice.oneOf(kHeads), dice.oneOf(kWeapons)};
  // Figure draws a man unless "woman" is worn, so of the three heads only the topknot gives a man.
  if (!outfit.wears("topknot")) outfit.parts.insert("woman");
  return outfit;
}

Outfit outfitIn(std::string_view picture) {
  const std::optional<Outfit> known = outfitOf(figureOf(picture));
  return known ? *known : strangerIn(picture);
}

constexpr Color kWhite{255, 255, 255, 255}, kBlack{0, 0, 0, 255};
constexpr Color kSteel = Color::rgb(0xDCE3EA), kGold = Color::rgb(0xE6BF73),
                kWood = Color::rgb(0x5A3B24), kRed = Color::rgb(0xC8483C);

// Draws in shares of the figure's height: the crown is (0, 0), the hem (0, 1).
class Figure {
 public:
  // `crown` and `height` are in picture points. The painting and the outfit are held by reference
  // and must outlive the figure. Colours that the outfit lacks get a default here, once for all
  // layers.
  Figure(Painting& painting, const Outfit& outfit, Vec2 crown, float height)
      : m_painting(painting),
        m_crown(crown),
        m_height(height),
        m_outfit(outfit),
        m_isMan(!outfit.wears("woman")),
        m_hairColor(outfit.color("hair", kBlack)),
        m_robe(outfit.color("robe", kWhite)),
        m_trim(outfit.color("trim", kGold)),
        m_skin(outfit.color("skin", Color::rgb(0xF3D8BF))) {}

  // The weapon comes before the robe, so sleeves and hands cover it. Armour lies on the robe, the
  // face covers the top of the neck, and the hair closes over the forehead last.
  void paint() {
    paintBehind();
    paintWeapon();
    paintHairBehind();
    paintRobe();
    if (wears("armour")) paintArmour();
    paintFace();
    paintBeard();
    paintHair();
  }

 private:
  // Takes the right half of an outline, which starts and ends on the middle line x = 0, and adds
  // its mirror image. Scaling and moving must come after the mirroring, as the axis is 0 in the
  // figure's own measure.
  void half(Outline outline, Color top, Color bottom) {
    m_painting.fill(outline.mirrored(0).moved(m_crown, m_height), top, bottom);
  }
  void shape(const Outline& outline, Color color) {
    m_painting.fill(outline.moved(m_crown, m_height), color);
  }
  // By value, as the points are turned into picture points in place. The width grows with the
  // height too, so a figure keeps its looks at any size.
  void stroke(std::vector<Vec2> points, float width, Color color) {
    for (Vec2& point : points) point = m_crown + point * m_height;
    m_painting.line(points, width * m_height, color);
  }

  void dot(Vec2 middle, float radius, Color color) {
    shape(Outline::ellipse(middle, radius, radius), color);
  }
  bool wears(std::string_view part) const { return m_outfit.wears(part); }

  void paintBehind() {
    if (wears("halo")) {
      m_painting.ring(m_crown + Vec2{0, 0.06f} * m_height, 0.105f * m_height, 0.008f * m_height,
                      faded(kGold, 0.85f));
    }
    for (const float side : {-1.f, 1.f}) {
      // The loop asks for the part in its condition and so doesn't run without it. Five feathers
      // on a side, from the top down, each darker than the last and over it.
      for (float i = 0; wears("wings") && i < 5; ++i) {
        stroke({{side * 0.08f, 0.24f}, {side * (0.2f + 0.03f * i), 0.02f + 0.075f * i}}, 0.05f,
               mix(m_trim, kBlack, 0.08f * i));
      }
      // Three on a side, each lower and a little nearer to the robe's colour.
      for (float i = 0; wears("tails") && i < 3; ++i) {
        stroke({{side * 0.08f, 0.7f},
                {side * 0.24f, 0.5f + 0.1f * i},
                {side * 0.29f, 0.36f + 0.13f * i}},
               0.07f, mix(kWhite, m_robe, 0.1f * i));
      }
    }
  }

  // Paints only the first weapon of this chain that is worn, even if the outfit has several.
  void paintWeapon() {
    // Shared by staff, spear, axe and mace, whose heads are placed at its upper end. It leans
    // slightly and passes x 0.224 at y 0.36, where paintHoldingArm puts the hand.
    const auto shaft = [&] { stroke({{0.235f, 0}, {0.205f, 0.98f}}, 0.014f, kWood); };
    if (wears("sword")) {
      // Slung across the back: the robe, painted later, hides most of the blade, and the hilt
      // sticks out over the shoulder.
      stroke({{-0.2f, 0.02f}, {0.02f, 0.34f}}, 0.016f, kSteel);
      stroke({{-0.245f, -0.045f}, {-0.2f, 0.02f}}, 0.018f, kWood);
      stroke({{-0.235f, 0.04f}, {-0.165f, 0}}, 0.014f, kGold);
    } else if (wears("staff")) {
      shaft();
      m_painting.ring(m_crown + Vec2{0.236f, -0.035f} * m_height, 0.032f * m_height,
                      0.011f * m_height, kGold);
      dot({0.236f, -0.035f}, 0.016f, m_outfit.color("glow", kGold));
    } else if (wears("spear")) {
      shaft();
      shape(Outline().to({0.237f, -0.085f}).to({0.258f, 0.01f}).to({0.212f, 0.01f}), kSteel);
      dot({0.234f, 0.03f}, 0.022f, kRed);
    } else if (wears("axe")) {
      shaft();
      shape(Outline()
                .to({0.23f, 0.06f})
                .to({0.3f, 0.01f})
                .curve({0.345f, 0.09f}, {0.295f, 0.17f})
                .to({0.23f, 0.11f}),
            kSteel);
    } else if (wears("mace")) {
      shaft();
      shape(Outline::ellipse({0.233f, 0.05f}, 0.05f, 0.06f), kGold);
    } else if (wears("bow")) {
      stroke(Outline().to({0.13f, 0.03f}).curve({0.32f, 0.35f}, {0.13f, 0.67f}).points(), 0.016f,
             kWood);
      stroke({{0.13f, 0.03f}, {0.13f, 0.67f}}, 0.004f, kWhite);
    } else if (wears("fan")) {
      shape(Outline().to({0.22f, 0.37f}).to({0.115f, 0.17f}).curve({0.2f, 0.07f}, {0.268f, 0.19f}),
            Color::rgb(0xF4EDE0));
      stroke(Outline().to({0.115f, 0.17f}).curve({0.2f, 0.07f}, {0.268f, 0.19f}).points(), 0.016f,
             m_outfit.color("glow", kGold));
    } else if (wears("ribbon")) {
      // Runs along the outer edge and returns along the inner one, which leaves a band open at the
      // bottom.
      Outline ribbon;
      ribbon.to({-0.2f, 0.62f})
          .curve({-0.36f, 0.3f}, {-0.16f, 0.08f})
          .curve({0, -0.12f}, {0.2f, 0.06f})
          .curve({0.38f, 0.3f}, {0.2f, 0.66f})
          .curve({0.335f, 0.3f}, {0.175f, 0.08f})
          .curve({0, -0.08f}, {-0.14f, 0.1f})
          .curve({-0.31f, 0.3f}, {-0.2f, 0.62f});
      shape(ribbon, faded(m_trim, 0.75f));
    }
  }

  void paintHairBehind() {
    if (wears("bald")) return;
    // How far down the hair hangs. A woman's goes below the belt at 0.33 to 0.38, and "mane" makes
    // a difference here only for a man.
    const float end = !m_isMan ? 0.44f : wears("mane") ? 0.28f : 0.125f;
    Outline hair;
    // The width at the end grows with the length, from about 0.06 for short hair to 0.09 for a
    // woman's.
    hair.to({0, 0})
        .curve({0.07f, 0}, {0.066f, 0.09f})
        .curve({0.068f, end / 2 + 0.03f}, {0.05f + end * 0.09f, end - 0.02f});
    hair.curve({0.05f, end + 0.02f}, {0, end});
    half(hair, m_hairColor, mix(m_hairColor, {0, 0, 0, 255}, 0.3f));
  }

  void paintRobe() {
    const Color robe = m_robe, shade = mix(robe, Color::rgb(0x141A2C), 0.42f);
    // Without a sash colour the belt takes the robe's own shade.
    const Color trim = m_trim, sash = m_outfit.color("sash", shade);
    Outline skirt;
    skirt.to({0, 0.34f})
        .to({0.07f, 0.35f})
        .curve({0.1f, 0.6f}, {0.19f, 0.97f})
        .curve({0.1f, 1.005f}, {0, 1});
    // From here upwards in layers: the panel on the skirt, the sleeves over both, the belt over
    // the sleeves' inner ends, and the collar last.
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
    const Color lit = mix(robe, kWhite, 0.08f), dim = mix(robe, shade, 0.55f);
    // Draws both arms folded, even when one will hold a weapon; the holding arm is painted over
    // the right one.
    half(sleeve, lit, dim);
    for (const float side : {-1.f, 1.f}) {
      stroke({{side * 0.085f, 0.25f}, {side * 0.07f, 0.34f}, {side * 0.03f, 0.385f}}, 0.005f,
             faded(shade, 0.8f));
      // The right cuff is left out with a weapon, because paintHoldingArm draws its own at another
      // place.
      if (side > 0 && holdsWeapon()) continue;
      stroke({{side * 0.178f, 0.5f}, {side * 0.12f, 0.502f}, {side * 0.052f, 0.438f}}, 0.014f,
             trim);
    }
    if (holdsWeapon()) paintHoldingArm(lit, dim);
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

  // Upright beside the figure, where the hand is.
  bool holdsWeapon() const {
    // Sword and ribbon are missing because no hand holds them: the arms stay folded. A new weapon
    // for the hand has to be named here as well as in paintWeapon.
    return wears("staff") || wears("spear") || wears("axe") || wears("mace") || wears("bow") ||
           wears("fan");
  }

  void paintHoldingArm(Color lit, Color dim) {
    Outline sleeve;
    // On the right side only, so it is moved and filled directly; half() would give it a twin on
    // the left.
    sleeve.to({0.03f, 0.16f})
        .curve({0.1f, 0.165f}, {0.118f, 0.21f})
        .curve({0.15f, 0.29f}, {0.2f, 0.335f})
        .curve({0.215f, 0.42f}, {0.185f, 0.52f})
        .curve({0.1f, 0.52f}, {0.07f, 0.38f});
    m_painting.fill(sleeve.moved(m_crown, m_height), lit, dim);
    stroke(Outline().to({0.2f, 0.335f}).curve({0.215f, 0.42f}, {0.185f, 0.52f}).points(), 0.014f,
           m_trim);
    // Painted last, over the shaft, so that the hand closes round it.
    shape(Outline::ellipse({0.222f, 0.36f}, 0.02f, 0.017f), m_skin);
  }

  void paintArmour() {
    const Color metal = m_outfit.color("metal", kSteel), dark = mix(metal, kBlack, 0.45f);
    half(Outline().to({0, 0.2f}).to({0.075f, 0.18f}).to({0.066f, 0.335f}).to({0, 0.345f}), metal,
         dark);
    dot({0, 0.262f}, 0.03f, kGold);
    for (const float side : {-1.f, 1.f}) {
      // From the lowest plate up, so that each overlaps the one below. The dark oval is slightly
      // larger and lower and shows as a rim under its plate.
      for (float i = 2; i >= 0; --i) {
        const Vec2 at{side * (0.092f + 0.016f * i), 0.19f + 0.028f * i};
        shape(Outline::ellipse(at + Vec2{0, 0.005f}, 0.05f, 0.027f), dark);
        shape(Outline::ellipse(at, 0.048f, 0.025f), mix(metal, dark, 0.2f * i));
      }
    }
  }

  void paintFace() {
    const Color shadow = mix(m_skin, Color::rgb(0x9A5A40), 0.3f), ink = Color::rgb(0x2A1F22);
    // A man gets a thicker neck here and a broader jaw below.
    const float neck = m_isMan ? 0.025f : 0.018f;
    // Before the face, which covers its upper end with the chin.
    half(Outline().to({0, 0.11f}).to({neck, 0.11f}).to({neck + 0.004f, 0.165f}).to({0, 0.175f}),
         shadow, m_skin);
    Outline face;
    face.to({0, 0.008f}).curve({0.056f, 0.008f}, {0.051f, 0.085f});
    face.curve({m_isMan ? 0.05f : 0.044f, m_isMan ? 0.136f : 0.125f}, {0, 0.141f});
    half(face, m_skin, mix(m_skin, shadow, 0.3f));
    for (const float side : {-1.f, 1.f}) {
      stroke({{side * 0.012f, 0.09f}, {side * 0.021f, 0.0865f}, {side * 0.031f, 0.089f}}, 0.0055f,
             ink);
      // Ears and strong brows are for a man. The `continue` keeps him from the thin brows and the
      // blush that follow.
      if (m_isMan) {
        shape(Outline::ellipse({side * 0.053f, 0.092f}, 0.007f, 0.013f), shadow);
        stroke({{side * 0.01f, 0.077f}, {side * 0.037f, 0.069f}}, 0.0075f, m_hairColor);
        continue;
      }
      stroke({{side * 0.012f, 0.0725f}, {side * 0.024f, 0.07f}, {side * 0.034f, 0.073f}}, 0.0035f,
             faded(m_hairColor, 0.8f));
      m_painting.glow(m_crown + Vec2{side * 0.029f, 0.106f} * m_height, 0.014f * m_height,
                      Color::rgb(0xE58C7C, 90));
    }
    stroke({{0.001f, 0.098f}, {0.003f, 0.107f}}, 0.003f, shadow);
    const float mouth = m_isMan ? 0.011f : 0.006f;
    stroke({{-mouth, 0.12f}, {mouth, 0.12f}}, m_isMan ? 0.0035f : 0.005f,
           Color::rgb(m_isMan ? 0x8F5A48 : 0xB5564C));
  }

  void paintBeard() {
    if (!wears("beard")) return;
    // Its upper edge at 0.127 lies just under the mouth at 0.12, so the mouth painted before stays
    // visible.
    half(Outline()
             .to({0, 0.127f})
             .curve({0.035f, 0.128f}, {0.05f, 0.1f})
             .curve({0.05f, 0.16f}, {0, 0.225f}),
         m_hairColor, mix(m_hairColor, kBlack, 0.15f));
    for (const float side : {-1.f, 1.f}) {
      stroke({{side * 0.003f, 0.113f}, {side * 0.018f, 0.116f}, {side * 0.027f, 0.132f}}, 0.006f,
             m_hairColor);
    }
  }

  void paintHair() {
    // Ends here, so a bald figure shows no horns, ears, buns or headgear either, even if the
    // outfit has them.
    if (wears("bald")) return dot({0, 0.055f}, 0.005f, kRed);
    // A woman's is parted and frames the face, a man's is combed back.
    Outline fringe;
    fringe.to({0, -0.006f}).curve({0.066f, -0.008f}, {0.062f, 0.078f});
    // Adds a strand beside the cheek, down to 0.15, past the chin at 0.141.
    if (!m_isMan) fringe.curve({0.062f, 0.12f}, {0.05f, 0.15f});
    fringe.curve({0.052f, 0.09f}, {0.043f, m_isMan ? 0.048f : 0.058f});
    // The hairline in the middle is at 0.03 for a woman, higher than the 0.05 beside it, which
    // makes the parting; a man's is at 0.042.
    fringe.curve({0.02f, m_isMan ? 0.034f : 0.05f}, {0, m_isMan ? 0.042f : 0.03f});
    half(fringe, mix(m_hairColor, kWhite, 0.1f), m_hairColor);
    for (const float side : {-1.f, 1.f}) {
      // The parts in this loop don't exclude one another, unlike the headgear below it.
      if (wears("buns")) {
        dot({side * 0.05f, -0.006f}, 0.026f, m_hairColor);
        dot({side * 0.04f, 0.016f}, 0.009f, kGold);
      }
      if (wears("horns"))
        stroke({{side * 0.035f, 0.02f}, {side * 0.06f, -0.01f}, {side * 0.058f, -0.04f}}, 0.012f,
               Color::rgb(0xF4EDE0));
      // The ears that go with the tails from paintBehind.
      if (wears("tails"))
        shape(Outline()
                  .to({side * 0.02f, 0.01f})
                  .to({side * 0.062f, -0.048f})
                  .to({side * 0.062f, 0.035f}),
              Color::rgb(0xF4EDE0));
      for (float i = 0; wears("mane") && i < 3; ++i) {
        // The square makes the roots drop faster towards the side, 0.012, 0.026 and 0.068, as the
        // head is round. The tufts lean out more with each step.
        const Vec2 root{side * (0.008f + 0.022f * i), 0.012f + 0.014f * i * i};
        shape(Outline()
                  .to(root - Vec2{0.018f, 0})
                  .to(root + Vec2{side * 0.016f * (i + 1), -0.046f})
                  .to(root + Vec2{0.018f, 0}),
              m_hairColor);
      }
    }
    // Only the first of these that is worn is painted, so a topknot leaves out helmet and hat.
    if (wears("topknot")) {
      dot({0, -0.024f}, 0.025f, m_hairColor);
      stroke({{-0.05f, -0.018f}, {0.05f, -0.024f}}, 0.007f, kGold);
      shape(Outline::ellipse({0, -0.012f}, 0.018f, 0.009f), kGold);
    } else if (wears("helmet")) {
      const Color metal = m_outfit.color("metal", kSteel);
      // The plume comes before the helmet, which hides its lower end.
      shape(Outline::ellipse({0, -0.03f}, 0.014f, 0.024f), kRed);
      half(Outline()
               .to({0, -0.02f})
               .curve({0.07f, -0.012f}, {0.068f, 0.07f})
               .to({0.078f, 0.135f})
               .to({0.052f, 0.12f})
               .to({0.047f, 0.056f})
               .to({0, 0.06f}),
           metal, mix(metal, kBlack, 0.45f));
      stroke({{-0.05f, 0.052f}, {0, 0.058f}, {0.05f, 0.052f}}, 0.008f, kGold);
    } else if (wears("hat")) {
      // The hat has no colour of its own and takes the sash's.
      const Color cloth = m_outfit.color("sash", kBlack);
      half(Outline().to({0, -0.05f}).to({0.04f, -0.044f}).to({0.058f, 0.04f}).to({0, 0.036f}),
           mix(cloth, kWhite, 0.12f), cloth);
      stroke({{-0.056f, 0.038f}, {0, 0.034f}, {0.056f, 0.038f}}, 0.009f, kGold);
    } else if (wears("tresses")) {
      stroke({{-0.03f, 0.016f}, {0, 0.03f}, {0.03f, 0.016f}}, 0.0055f, kGold);
      shape(Outline::ellipse({0, 0.034f}, 0.007f, 0.009f), kRed);
    }
  }

  Painting& m_painting;
  Vec2 m_crown;
  float m_height;
  const Outfit& m_outfit;
  bool m_isMan;
  Color m_hairColor, m_robe, m_trim, m_skin;
};

}  // namespace

void paintFigure(Painting& painting, std::string_view name, Vec2 crown, float height) {
  const Outfit outfit = outfitIn(name);
  // Only outfits with a face go on below. Strangers have none, so they are always painted as
  // persons.
  if (!outfit.face) return Figure(painting, outfit, crown, height).paint();
  // A creature is painted as it fights: its face where a person would show no more than that.
  const Size size = painting.size();
  // A figure more than twice as tall as the picture can't show even half of itself. In a picture
  // 100 points high, 240 counts as a close-up and 180 doesn't.
  const bool closeUp = height > 2 * size.height;
  // The creature fills the picture up to a margin of 4 percent on each side. `crown` isn't used
  // for it, and `height` only decides on the close-up.
  const Rect place{size.width * 0.04f, size.height * 0.04f, size.width * 0.92f,
                   size.height * 0.92f};
  paintLikeness(painting, *Art::get().armatures().get(figureOf(name)),
                closeUp ? *outfit.face : Rect{}, place);
}

FigureColors figureColors(std::string_view name) {
  const Outfit outfit = strangerIn(name);
  // strangerIn sets all three colours, so the empty defaults don't come into use.
  return {outfit.color("robe", {}), outfit.color("trim", {}), outfit.color("hair", {})};
}

}  // namespace plorx
