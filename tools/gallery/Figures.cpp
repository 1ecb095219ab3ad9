/*
 * Draws figures, effects and state signs onto captioned sheets. The three drawing functions under
 * drawFigures do not depend on each other; each fills its own Sheets with nodes and calls save
 * once a sheet set has all its entries. They share posed, which sets a figure at a chosen moment
 * of a movement, and the first two take their figure names from the files that figuresCalled
 * finds.
 */
#include "gallery/Figures.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <vector>

#include "engine/art/Art.h"
#include "engine/art/standins/Effects.h"
#include "engine/art/Wardrobe.h"
#include "engine/nodes/Armature.h"
#include "gallery/Sheets.h"
#include "tables/columns/Effects.h"
#include "tables/GameData.h"

namespace plorx::gallery {
namespace {

// A figure at a share of one of its movements.
Ref<Node> posed(const std::string& name, const std::string& movement, float share) {
  // A share of 0 is the start and 1 the full length; 0.5 of 50 frames gives 25, and fractions are
  // cut off. The figure must have the movement, since the result of findMovement is used
  // unchecked.
  const Ref<Armature> figure = Armature::create(name);
  figure->play(movement);
  figure->gotoAndPlay(
      static_cast<int>(share * static_cast<float>(figure->data().findMovement(movement)->length)));
  return figure;
}

// Those whose names begin so, by their numbers.
std::vector<std::string> figuresCalled(std::string_view pattern) {
  // The path is relative, so the program must run from the folder that holds res/.
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator("res/armature")) {
    const std::string name = file.path().stem().string();
    if (matchesWildcards(pattern, name)) names.push_back(name);
  }
  // A directory is listed in no fixed order. Shorter names go first and equal lengths by alphabet,
  // which puts kp12_ before kp101_ without reading the numbers.
  std::ranges::sort(names, {},
                    [](const std::string& name) { return std::pair(name.size(), name); });
  return names;
}

// Every unit beside its portrait, and each build once in its main movements.
void drawEachFigure(Director& director, const std::string& folder) {
  Sheets units(director, folder, "units");
  std::map<std::string, std::string> builds;
  for (const std::string& name : figuresCalled("kp*_")) {
    const std::optional<Outfit> outfit = outfitOf(name);
    // The pattern also matches names that end in tx_; those are left to drawEffects, which asks
    // for them with a pattern of its own.
    if (!outfit || name.ends_with("tx_")) continue;
    units.add(fitted(name + "tx.png", 80), name);
    units.add(posed(name, "wait", 0), "");
    for (const char* build : {"sword", "spear", "bow", "staff", "fan", "axe", "ribbon", "beast",
                              "bird", "serpent", "spirit", "tree", "lump", "spider"}) {
      // emplace keeps the first name stored for a build, so the first unit in sorted order that
      // wears it stands for it below. A build that no unit wears gets no entry.
      if (outfit->wears(build)) builds.emplace(build, name);
    }
  }
  for (const std::string& name : figuresCalled("fb*_")) units.add(posed(name, "wait", 0), name);
  for (const char* state : {"wait1", "wait2", "wait3", "wait4"})
    units.add(posed("cq_", state, 0), state);
  units.save();

  Sheets movements(director, folder, "builds");
  for (const auto& [build, name] : builds) {
    // The unit chosen for a build needs all of these movements, because posed does not check for
    // them.
    constexpr std::pair<const char*, float> kPoses[] = {
        {"move", 0},       {"attack", 0.3f}, {"attack", 0.47f}, {"skill4", 0.34f},
        {"skill4", 0.56f}, {"hurt", 0.3f},   {"victory", 0.3f}, {"death", 1}};
    for (const auto& [movement, share] : kPoses)
      movements.add(posed(name, movement, share), build + " " + movement);
  }
  movements.save();
}

// Every series as a strip of frames, the effects that are figures, and the signs of states.
void drawEffects(Director& director, const std::string& folder) {
  constexpr int kMostFrames = 6;
  Sheets strips(director, folder, "effects");
  for (const PictureRule& rule : Art::get().theme().pictures()) {
    const std::optional<EffectShape> shape = EffectShape::named(rule.draw);
    if (!shape) continue;
    // Cuts the pattern at its first wildcard or dot: "ab_*" gives "ab_", and frame 3 becomes
    // "ab_3.png". A pattern that does not end in a star is used as the file name as it stands.
    const std::string stem = rule.match.front().substr(0, rule.match.front().find_first_of("*?."));
    const int shown = std::min(kMostFrames, shape->frames());
    for (int i = 0; i < shown; ++i) {
      // Spreads the strip over the whole series: of 10 frames it takes 0, 1, 3, 5, 6 and 8. A
      // series of six or fewer is shown complete.
      const int frame = i * shape->frames() / shown;
      const std::string name = rule.match.front().ends_with('*')
                                   ? fmt::format("{}{}.png", stem, frame)
                                   : rule.match.front();
      // A picture that cannot be had is passed over. The caption goes to the first frame alone, to
      // name the strip once.
      if (const Ref<Sprite> sprite = fitted(name, 90)) strips.add(sprite, i == 0 ? stem : "");
    }
  }
  strips.save();

  Sheets shows(director, folder, "shows");
  for (const char* pattern : {"group_*", "jn_*", "kp*tx_", "jb_"}) {
    for (const std::string& name : figuresCalled(pattern)) {
      const Ref<Node> figure = posed(name, "*", 0.5f), place = make<Node>();
      place->setContentSize({260, 180});
      figure->setScale(0.5f);
      figure->setPosition(130, 60);
      place->addChild(figure);
      shows.add(place, name);
    }
  }
  shows.save();
}

// Each lasting sign on a figure, where the battle puts it; then all of them on one.
void drawStateSigns(Director& director, const std::string& folder) {
  const QKCSVFile& effects = GameData::getInstance().getJiNengShouJiEffectFile();
  const auto bearer = [] {
    const Ref<Node> node = make<Node>();
    node->setContentSize({140, 250});
    const Ref<Node> figure = posed("kp01_2_", "wait", 0),
                    bar = Sprite::create("qx_renwuxuetiao1.png");
    figure->setPosition(70, 20);
    bar->setPosition(70, 170);
    node->addChild(figure);
    node->addChild(bar);
    return node;
  };
  Sheets states(director, folder, "states");
  // Outlives the loop and gathers a sign from each accepted row, while every row also gets a fresh
  // bearer.
  const Ref<Node> all = bearer();
  for (int i = 0; i < effects.getRows(); ++i) {
    const Row row = *effects.getRowData(i);
    const std::string series = row.text(JNSJ_Effect_name);
    if (!series.starts_with("ty_yc_") && series != "ty_hudun_") continue;
    constexpr float kHeightOfPart[] = {0, 82, 20, 150};  // body, feet, over the head
    const auto whole = [&](int column) { return static_cast<float>(row.whole(column)); };
    const Ref<Node> one = bearer();
    for (const Ref<Node>& node : {one, all}) {
      // Made inside the loop, since the two bearers each need a sprite of their own.
      const Ref<Sprite> sign = Sprite::create(series + "2.png");
      // The table holds hundredths: 50 becomes an anchor of 0.5.
      sign->setAnchor(
          {whole(JNSJ_Effect_anchorPoint_X) / 100, whole(JNSJ_Effect_anchorPoint_Y) / 100});
      // The part is an index into the heights and must lie from 0 to 3. Part 3 with an offset of
      // -10 puts the sign at 140.
      sign->setPosition(
          70, kHeightOfPart[row.whole(JNSJ_Effect_parts)] + whole(JNSJ_Effect_position_Y));
      node->addChild(sign);
    }
    states.add(one, series);
  }
  // Added after the loop, when it bears all the signs.
  states.add(all, "all");
  states.save();
}

}  // namespace

void drawFigures(Director& director, const std::string& folder) {
  drawEachFigure(director, folder);
  drawEffects(director, folder);
  drawStateSigns(director, folder);
}

}  // namespace plorx::gallery
