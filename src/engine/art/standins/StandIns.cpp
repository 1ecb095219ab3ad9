/*
 * Makes a Texture that draws a picture from code by the theme's rule. makeStandIn settles the way
 * of drawing, the label, the tone and the size, and throws ScriptError for a way it does not know.
 * The painter it hands to the Texture builds a Painting and a Subject on each call and takes one
 * of three paths: a function from the table in kindOf, an effect, or a skin with the label on it.
 * Later strokes lie over earlier ones, so the order of calls in each function matters.
 */
#include "engine/art/standins/StandIns.h"

#include <functional>
#include <map>

#include "engine/art/standins/Effects.h"
#include "engine/art/standins/Figure.h"
#include "engine/art/standins/Painting.h"
#include "engine/art/standins/Riches.h"
#include "engine/art/standins/Scenery.h"
#include "engine/art/Theme.h"
#include "engine/base/FileNumber.h"
#include "engine/base/Guard.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Texture.h"

namespace plorx {
namespace {

constexpr Color kWhite{255, 255, 255, 255}, kBlack{0, 0, 0, 255};
constexpr Color kInk = Color::rgb(0x121826), kGold = Color::rgb(0xD9B36A);

Color lighter(Color color, float share) { return mix(color, kWhite, share); }
Color darker(Color color, float share) { return mix(color, kBlack, share); }

// What a kind of stand-in paints with.
struct Subject {
  // References: a Subject is good for no longer than one run of the painter. Through them a const
  // Subject can still be painted on.
  Painting& painting;
  const std::string& picture;
  Color tone;
  std::string label;
  TextStyle text;

  float side() const { return std::min(painting.size().width, painting.size().height); }

  // The label as large as the given share of the picture's shorter side allows.
  void write(Vec2 middle, float share, Color color, Color outline) const {
    if (label.empty()) return;
    TextStyle style = text;
    // Counts letters, not bytes, and takes each as wide as the text is high. On a picture 100 by
    // 100 with a share of 0.5, one letter gets size 50, while four are held to 90 / 4 = 22.5 to
    // fit the width.
    const auto letters = static_cast<float>(decodeUtf8(label).size());
    style.size = std::min(side() * share, painting.size().width * 0.9f / letters);
    style.color = color;
    style.stroke = outline;
    style.strokeWidth = std::max(1.f, style.size / 18);
    painting.text(label, style, middle);
  }
};

// Goes clockwise from the left edge, with each corner as the control point of its curve. The
// radius must be at most half the shorter side, or the edges run backwards. The side up the left
// edge is left open, and frame() closes it for its line.
Outline rounded(Rect box, float radius) {
  const float right = box.maxX(), bottom = box.maxY();
  Outline outline;
  outline.to({box.x, box.y + radius}).curve({box.x, box.y}, {box.x + radius, box.y});
  outline.to({right - radius, box.y}).curve({right, box.y}, {right, box.y + radius});
  outline.to({right, bottom - radius}).curve({right, bottom}, {right - radius, bottom});
  return outline.to({box.x + radius, bottom}).curve({box.x, bottom}, {box.x, bottom - radius});
}

void tile(const Subject& s) {
  Painting& p = s.painting;
  p.wash(mix(s.tone, kInk, 0.25f), mix(s.tone, kInk, 0.72f));
  p.glow(p.middle() - Vec2{0, s.side() * 0.12f}, s.side() * 0.62f,
         faded(lighter(s.tone, 0.4f), 0.55f));
  p.ring(p.middle(), s.side() * 0.37f, s.side() * 0.012f, faded(lighter(s.tone, 0.6f), 0.35f));
  s.write(p.middle(), 0.5f, lighter(s.tone, 0.86f), mix(s.tone, kInk, 0.8f));
  p.roundOff(s.side() * 0.09f);
}

// A border around nothing, to lie over an icon.
void frame(const Subject& s) {
  const Size size = s.painting.size();
  const float width = std::min(6.f, s.side() * 0.055f), radius = width * 1.8f;
  const auto line = [&](float inset, float thick, Color color) {
    std::vector<Vec2> points =
        rounded({inset, inset, size.width - 2 * inset, size.height - 2 * inset}, radius).points();
    // The outline ends low on the left edge; going back to its first point draws that edge.
    points.push_back(points.front());
    s.painting.line(points, thick, color);
  };
  // The dark stroke is 1.5 widths thick around 0.75, so it reaches from the picture's edge to 1.5
  // widths inwards and stays visible as a rim on both sides of the narrower tone.
  line(width * 0.75f, width * 1.5f, darker(s.tone, 0.62f));
  line(width * 0.75f, width * 0.95f, s.tone);
  line(width * 0.6f, width * 0.3f, lighter(s.tone, 0.55f));
  const float inset = width * 0.8f;
  for (const Vec2 corner :
       {Vec2{inset, inset}, Vec2{size.width - inset, inset}, Vec2{inset, size.height - inset},
        Vec2{size.width - inset, size.height - inset}}) {
    s.painting.fill(Outline::ellipse(corner, width * 0.8f, width * 0.8f), darker(s.tone, 0.55f));
    s.painting.fill(Outline::ellipse(corner, width * 0.5f, width * 0.5f), lighter(s.tone, 0.4f));
  }
}

// crown is the y where the figure begins and height its full length, which may run past the
// picture's lower edge.
void portrait(const Subject& s, const std::string& who, float crown, float height) {
  Painting& p = s.painting;
  p.wash(mix(s.tone, kWhite, 0.12f), mix(s.tone, kInk, 0.65f));
  p.glow({p.middle().x, p.size().height * 0.38f}, s.side() * 0.6f,
         faded(lighter(s.tone, 0.65f), 0.6f));
  paintFigure(p, who, {p.middle().x, crown}, height);
}

// The label names the figure, where the picture's name does not.
void avatar(const Subject& s) {
  // On a side of 100 the figure begins at 21 and is 380 long, so about the top fifth of it shows.
  portrait(s, s.label.empty() ? s.picture : s.label, s.side() * 0.21f, s.side() * 3.8f);
  s.painting.roundOff(s.side() * 0.09f);
}

void card(const Subject& s) {
  Painting& p = s.painting;
  const Size size = p.size();
  portrait(s, s.picture, size.height * 0.13f, size.height * 1.12f);
  Outline foot;
  foot.to({0, size.height * 0.8f}).to({size.width, size.height * 0.8f});
  foot.to({size.width, size.height}).to({0, size.height});
  p.fill(foot, faded(kInk, 0), faded(kInk, 0.9f));
  s.write({size.width / 2, size.height * 0.92f}, 0.13f, Color::rgb(0xF8E7BE), kInk);
  p.roundOff(s.side() * 0.04f);
}

void figure(const Subject& s) {
  const Size size = s.painting.size();
  paintFigure(s.painting, s.picture, {size.width / 2, size.height * 0.08f}, size.height * 0.9f);
}

// The picture's name decides the landscape, so a new caption does not change it.
void scene(const Subject& s) { paintScenery(s.painting, s.picture, Ground::None); }
void field(const Subject& s) { paintScenery(s.painting, s.picture, Ground::Terrace); }

void lake(const Subject& s) { paintScenery(s.painting, s.picture, Ground::Water); }

// A small view of a place.
void view(const Subject& s) {
  paintScenery(s.painting, s.picture, Ground::None);
  s.painting.roundOff(s.side() * 0.08f);
  s.write({s.painting.middle().x, s.painting.size().height * 0.82f}, 0.2f, kWhite, kInk);
}

void medal(const Subject& s) {
  Painting& p = s.painting;
  const float radius = s.side() * 0.47f;
  p.fill(Outline::ellipse(p.middle(), radius, radius), lighter(kGold, 0.35f), darker(kGold, 0.45f));
  // The smaller disc leaves the gold as a rim: on a side of 100, from about 40 to 47.
  p.fill(Outline::ellipse(p.middle(), radius * 0.86f, radius * 0.86f), mix(s.tone, kInk, 0.15f),
         mix(s.tone, kInk, 0.62f));
  p.glow(p.middle() - Vec2{0, radius * 0.3f}, radius * 0.7f, faded(lighter(s.tone, 0.5f), 0.5f));
  s.write(p.middle(), 0.5f, Color::rgb(0xFFF6DF), mix(s.tone, kInk, 0.75f));
}

// Round with a square hole.
void coin(const Subject& s) {
  Painting& p = s.painting;
  // hole is half the side of the square. It is painted dark, not cut out, so nothing behind the
  // coin shows through. On a side of 100 the coin has radius 46, the hole reaches 12 from the
  // middle and its border 16.
  const float radius = s.side() * 0.46f, hole = radius * 0.27f;
  const Color tone = s.tone;
  p.fill(Outline::ellipse(p.middle(), radius, radius), darker(tone, 0.15f), darker(tone, 0.5f));
  p.fill(Outline::ellipse(p.middle(), radius * 0.9f, radius * 0.9f), lighter(tone, 0.45f), tone);
  p.ring(p.middle(), radius * 0.78f, radius * 0.07f, darker(tone, 0.3f));
  const auto square = [&](float half, Color color) {
    Outline outline;
    outline.to(p.middle() + Vec2{-half, -half}).to(p.middle() + Vec2{half, -half});
    outline.to(p.middle() + Vec2{half, half}).to(p.middle() + Vec2{-half, half});
    p.fill(outline, color);
  };
  square(hole * 1.3f, darker(tone, 0.35f));
  square(hole, darker(tone, 0.78f));
  p.glow(p.middle() - Vec2{radius * 0.4f, radius * 0.45f}, radius * 0.4f, faded(kWhite, 0.6f));
}

// A ring of polished stone.
void jade(const Subject& s) {
  Painting& p = s.painting;
  const float radius = s.side() * 0.32f, width = s.side() * 0.27f;
  // A ring half the radius out and one radius wide is a full disc. On a side of 100 it ends at 32,
  // under the stone, which goes from 18.5 to 45.5.
  p.ring(p.middle(), radius / 2, radius, darker(s.tone, 0.85f));  // no ground shows in its hole
  p.ring(p.middle(), radius, width, darker(s.tone, 0.55f));
  p.ring(p.middle(), radius, width * 0.82f, s.tone);
  p.ring(p.middle() - Vec2{0, radius * 0.06f}, radius, width * 0.4f, lighter(s.tone, 0.35f));
  p.glow(p.middle() - Vec2{radius * 0.65f, radius * 0.75f}, radius * 0.55f, faded(kWhite, 0.85f));
}

void tree(const Subject& s) { paintMoneyTree(s.painting, s.tone); }
void cauldron(const Subject& s) { paintCauldron(s.painting, s.tone); }
// Its label is the number of stones.
void heap(const Subject& s) {
  paintHeap(s.painting, s.tone, static_cast<int>(Bounds{1, 100}.read(s.label)));
}

void drop(const Subject& s) {
  Painting& p = s.painting;
  const float side = s.side();
  const auto shape = [&](float scale) {
    Outline outline;
    // The right half around a middle of zero, in shares of the side, with the tip up; mirrored()
    // adds the left half and moved() brings it to the picture's middle and size.
    outline.to({0, -0.46f})
        .curve({0.05f, -0.22f}, {0.24f, 0.02f})
        .curve({0.42f, 0.26f}, {0.2f, 0.4f})
        .curve({0.1f, 0.46f}, {0, 0.46f})
        .mirrored(0);
    return outline.moved(p.middle(), side * scale);
  };
  p.fill(shape(1), darker(s.tone, 0.35f), darker(s.tone, 0.6f));
  p.fill(shape(0.86f), lighter(s.tone, 0.5f), s.tone);
  p.glow(p.middle() + Vec2{-side * 0.08f, side * 0.08f}, side * 0.2f, faded(kWhite, 0.8f));
}

void star(const Subject& s) {
  const auto shape = [&](float radius) {
    Outline outline;
    for (int i = 0; i < 10; ++i) {
      // A tenth of a turn. Even steps are tips, odd ones the notches at 0.48 of the radius, and
      // minus the cosine puts the first tip straight up.
      const float angle = 0.6283185f * static_cast<float>(i);
      const float reach = i % 2 == 0 ? radius : radius * 0.48f;
      outline.to(s.painting.middle() + Vec2{std::sin(angle), -std::cos(angle)} * reach);
    }
    return outline;
  };
  s.painting.fill(shape(s.side() * 0.49f), darker(s.tone, 0.6f));
  s.painting.fill(shape(s.side() * 0.4f), lighter(s.tone, 0.45f), s.tone);
}

// Letters on nothing: titles and calls in a battle.
void words(const Subject& s) {
  s.write(s.painting.middle(), 0.74f, lighter(s.tone, 0.3f), darker(s.tone, 0.78f));
}

// One moment of a flash: the number in the name tells which.
void burst(const Subject& s) {
  Painting& p = s.painting;
  const float radius = s.side() / 2;
  p.glow(p.middle(), radius, faded(s.tone, 0.6f));
  constexpr int kRays = 12;
  for (int i = 0; i < kRays; ++i) {
    const float angle = 0.12f + 6.2831853f * static_cast<float>(i) / kRays;
    const Vec2 ray{std::cos(angle), std::sin(angle)}, side{-ray.y, ray.x};
    const float length = radius * (i % 2 == 0 ? 0.95f : 0.7f);
    // A thin triangle: its base lies across the middle, its tip on the ray, long and short in
    // turn. The last glow softens the place where the twelve bases meet.
    p.fill(Outline()
               .to(p.middle() + side * (radius * 0.06f))
               .to(p.middle() + ray * length)
               .to(p.middle() - side * (radius * 0.06f)),
           faded(lighter(s.tone, 0.6f), 0.3f));
  }
  p.glow(p.middle(), radius * 0.6f, faded(lighter(s.tone, 0.7f), 0.9f));
}

// Light that falls on what stands before it.
void light(const Subject& s) {
  const Size size = s.painting.size();
  s.painting.glow(s.painting.middle(), size.width / 2, size.height / 2, faded(s.tone, 0.7f));
}

// A soft cloud.
void cloud(const Subject& s) {
  Painting& p = s.painting;
  const Size size = p.size();
  for (int i = 0; i < 7; ++i) {
    const float x = 0.2f + 0.1f * static_cast<float>(i);
    // lift is 0.5 in the middle and 0.2 at both ends, so the middle puff is the largest and sits
    // highest. The outer ones reach to 0.07 and 0.93 of the width, so the cloud is not cut off at
    // the sides.
    const float lift = 0.5f - std::abs(x - 0.5f);
    p.glow({size.width * x, size.height * (0.68f - 0.3f * lift)},
           size.width * (0.08f + 0.24f * lift), size.height * (0.2f + 0.36f * lift),
           faded(s.tone, 0.7f));
  }
}

using Kind = void (*)(const Subject&);

// Null for a name outside the table, which is no error here: makeStandIn still tries the effects
// and 'skin'. A new kind needs a function of this signature and an entry below.
Kind kindOf(const std::string& name) {
  static const std::map<std::string, Kind, std::less<>> kKinds = {
      {"tile", tile},     {"frame", frame}, {"avatar", avatar},     {"card", card},
      {"figure", figure}, {"scene", scene}, {"field", field},       {"view", view},
      {"medal", medal},   {"coin", coin},   {"jade", jade},         {"star", star},
      {"drop", drop},     {"words", words}, {"burst", burst},       {"cloud", cloud},
      {"light", light},   {"tree", tree},   {"cauldron", cauldron}, {"heap", heap},
      {"lake", lake},
  };
  const auto kind = kKinds.find(name);
  return kind == kKinds.end() ? nullptr : kind->second;
}

// The part of a thing's name that its picture shows.
std::string partOf(const std::string& caption, const std::string& which) {
  if (which == "all") return caption;
  const std::u32string letters = decodeUtf8(caption);
  if (letters.empty() || which.empty()) return {};
  // Cuts by letters, not bytes, so a letter of several bytes stays whole. Any word but all and
  // first takes the last letter.
  return encodeUtf8(std::u32string(1, which == "first" ? letters.front() : letters.back()));
}

}  // namespace

Ref<Texture> makeStandIn(const Theme& theme, const PictureRule& rule, const std::string& picture,
                         const std::string& caption) {
  const Kind kind = kindOf(rule.draw);
  const std::optional<EffectShape> effect = EffectShape::named(rule.draw);
  // Checked before the Texture exists, so an unknown way fails at once and the painter can rely on
  // it: what is neither kind nor effect is a skin.
  if (!kind && !effect && rule.draw != "skin")
    throw ScriptError("picture " + picture + ": nothing draws a '" + rule.draw + "'");
  std::string label = partOf(caption, rule.caption);
  // A caption that gives nothing leaves the label to the theme.
  if (label.empty()) label = theme.labelOf(rule, picture);
  const Color tone = theme.toneOf(rule, picture);
  // Looked up just where the skin itself is the picture; kinds and effects carry a default one.
  Skin skin = kind || effect ? Skin() : theme.skin(rule.skin);
  skin.shadow.a = 0;  // would be cut off at the picture's edge
  const Size size = rule.size == Size{} ? skin.size : rule.size;
  // A kind or an effect may name a skin too, and then takes just its lettering.
  const TextStyle text = rule.skin.empty() ? theme.text() : theme.skin(rule.skin).text;
  // Captures copies, and neither the theme nor the rule, so the painter does not need them any
  // more when it runs. The Subject's references point to the painter's own copies and its local
  // painting.
  return make<Texture>(picture, size, [=](float scale) {
    Painting painting(size, scale);
    const Subject subject{painting, picture, tone, label, text};
    if (kind) {
      kind(subject);
    } else if (effect) {
      effect->paint(painting, picture, tone);
      subject.write(painting.middle(), 0.25f, darker(tone, 0.45f), lighter(tone, 0.8f));
    } else {
      painting.skin(skin);
      subject.write(painting.middle(), 0.46f, skin.text.color, skin.text.stroke);
    }
    return painting.take();
  });
}

}  // namespace plorx
