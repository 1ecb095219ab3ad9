/*
 * Puts a fixed set of fighters on battle maps and saves the results as PNG files. For each map
 * drawFields builds the field twice: once at full size for a picture of its own, once scaled down
 * for a sheet shared with other maps. fieldWithFighters makes the map the parent of its fighters,
 * so they move and shrink with it. Both kinds of picture go through show, which makes a new scene
 * the director's current one before it takes the screenshot.
 */
#include "gallery/Fields.h"

#include <fmt/format.h>

#include <cstdio>
#include <vector>

#include "engine/art/Art.h"
#include "engine/nodes/Armature.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "platform/SdlImages.h"

namespace plorx::gallery {
namespace {

// The sign of place.x chooses the side: below zero the figure keeps its direction and gets the
// first bar, otherwise it is mirrored and gets the second. A number of 0 means that none is shown.
struct Fighter {
  const char* figure;
  const char* movement;
  Vec2 place;  // from the middle of the window's lower edge
  int number;  // that floats over him
};

// Dark and light ones on both sides, where a battle lets them meet.
constexpr Fighter kFighters[] = {
    {"kp01_2_", "wait", {-60, 260}, 1280}, {"kp02_1_", "attack", {-170, 310}, 0},
    {"kp11_", "wait", {-280, 210}, 476},   {"kp12_", "wait", {-390, 290}, 0},
    {"kp05_1_", "wait", {-500, 230}, 0},   {"kp20_", "attack", {70, 300}, -2315},
    {"kp101_", "wait", {90, 200}, 0},      {"kp110_", "wait", {240, 310}, -98},
    {"kp120_", "wait", {280, 210}, 0},     {"kp130_", "wait", {440, 270}, 0},
};

// The figure, bars and number are siblings under a plain node, so mirroring the figure leaves the
// bars and digits the right way round.
Ref<Node> standing(const Fighter& fighter) {
  const bool own = fighter.place.x < 0;
  const Ref<Node> place = make<Node>();
  const Ref<Armature> figure = Armature::create(fighter.figure);
  figure->play(fighter.movement);
  // Two fifths into the movement: frame 20 of 50. The multiplication comes first, as 2 / 5 alone
  // would be 0 in whole numbers. The movement must exist in the figure, for the result of
  // findMovement is used unchecked.
  figure->gotoAndPlay(figure->data().findMovement(fighter.movement)->length * 2 / 5);
  if (!own) figure->setScale(-1, 1);
  place->addChild(figure);
  for (const char* part :
       {"qx_renwuxuetd.png", own ? "qx_renwuxuetiao1.png" : "qx_renwuxuetiao2.png"}) {
    const Ref<Sprite> bar = Sprite::create(part);
    bar->setPosition(0, 150);
    place->addChild(bar);
  }
  if (fighter.number != 0) {
    // The sign picks the font and is also printed: 1280 becomes "+1280".
    const char* font = fighter.number < 0 ? "touXiang/0.fnt" : "touXiang/3.fnt";
    const Ref<Label> number =
        make<Label>(fmt::format("{:+}", fighter.number), Art::get().theme().letters(font));
    number->setPosition(0, 185);
    place->addChild(number);
  }
  return place;
}

// The whole map, which is wider than a window.
Ref<Sprite> fieldWithFighters(const std::string& picture) {
  const Ref<Sprite> map = Sprite::create(picture);
  for (const Fighter& fighter : kFighters) {
    const Ref<Node> node = standing(fighter);
    // Shifts x from the map's middle to its left edge: on a map 1700 wide, -60 becomes 790.
    node->setPosition(fighter.place + Vec2{map->contentSize().width / 2, 0});
    // Whoever stands lower is nearer and must cover those behind, so a smaller y gives a higher
    // order: 200 comes 110 above 310.
    map->addChild(node, static_cast<int>(kWorldSize.height - fighter.place.y));
  }
  return map;
}

void show(Director& director, const std::vector<Ref<Node>>& nodes, const std::string& file) {
  const Ref<Scene> scene = make<Scene>();
  for (const Ref<Node>& node : nodes) scene->addChild(node);
  director.replaceScene(scene);
  SdlImages::savePng(director.screenshot(), file);
  std::printf("%s\n", file.c_str());
}

}  // namespace

void drawFields(Director& director, const std::string& folder) {
  std::vector<std::string> maps;
  for (int i = 1; i <= 32; ++i) maps.push_back(fmt::format("cj_{:03}", i));
  maps.insert(maps.end(), {"swxq_beijing", "pmxs_beijing"});

  constexpr int kColumns = 3, kRows = 4;
  constexpr float kSmall = 0.2f, kGap = 12, kCaption = 18;
  std::vector<Ref<Node>> sheet;
  int sheets = 0;
  for (size_t i = 0; i < maps.size(); ++i) {
    const std::string picture = "originalRes/background/" + maps[i] + ".png";
    const Ref<Node> whole = fieldWithFighters(picture);
    whole->setPosition(kWorldSize.width / 2, kWorldSize.height / 2);
    show(director, {whole}, fmt::format("{}/field-{}.png", folder, maps[i]));

    const Ref<Node> small = fieldWithFighters(picture);
    // Each map adds two nodes, picture and caption, so half the size is the number of maps already
    // on the sheet. It has to be read before this map's nodes go in.
    const auto cell = static_cast<int>(sheet.size() / 2);
    // The upper left corner of the cell, with rows counted downwards. Cell 4 is column 1 of row 1:
    // x is 12 + 353 = 365, and y is 170 below the top.
    const Vec2 corner{
        kGap + static_cast<float>(cell % kColumns) * (341 + kGap),
        kWorldSize.height - kGap - static_cast<float>(cell / kColumns) * (128 + kCaption + kGap)};
    small->setScale(kSmall);
    small->setAnchor({0, 1});
    small->setPosition(corner);
    sheet.push_back(small);
    TextStyle style = Art::get().theme().text();
    style.size = 12;
    const Ref<Label> caption = make<Label>(maps[i], style);
    caption->setAnchor({0, 1});
    caption->setPosition(corner - Vec2{0, 130});
    sheet.push_back(caption);
    // Full at twelve, or at the last map so that a part-filled sheet is saved too: 34 maps give
    // sheets of 12, 12 and 10. Clearing starts the cells at 0 again.
    if (cell + 1 == kColumns * kRows || i + 1 == maps.size()) {
      show(director, sheet, fmt::format("{}/fields{}.png", folder, ++sheets));
      sheet.clear();
    }
  }
}

}  // namespace plorx::gallery
