// plorx-gallery [FOLDER [SCALE [battle|fields|signs]]]: draws the maps, figures and effects of a
// battle, the signs of skills and treasures, every skin and every kind of missing picture into
// sheets, to see what a change of the theme does.
#include <fmt/format.h>

#include <cstdio>
#include <filesystem>
#include <string>

#include "engine/art/Art.h"
#include "engine/art/standins/Effects.h"
#include "engine/art/Wardrobe.h"
#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/nodes/Armature.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "gallery/Fields.h"
#include "gallery/Screens.h"
#include "gallery/Sheets.h"
#include "gallery/Signs.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "platform/SdlFonts.h"
#include "platform/SdlImages.h"
#include "runtime/AppConfig.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/columns/Effects.h"
#include "tables/GameData.h"
#include "tables/PictureNames.h"

namespace plorx {
namespace {

using gallery::fitted;
using gallery::Sheets;

class SkinView : public Node {
 public:
  SkinView(const Skin& skin, SkinState state, Size size) : m_skin(skin), m_state(state) {
    setContentSize(size);
  }

 protected:
  bool hasPicture() const override { return true; }
  void draw(Canvas& canvas) override {
    Art::get().skins().draw(canvas, m_skin, contentSize(), m_state);
  }

 private:
  const Skin& m_skin;
  SkinState m_state;
};

// A figure at a share of one of its movements.
Ref<Node> posed(const std::string& name, const std::string& movement, float share) {
  const Ref<Armature> figure = Armature::create(name);
  figure->play(movement);
  figure->gotoAndPlay(
      static_cast<int>(share * static_cast<float>(figure->data().findMovement(movement)->length)));
  return figure;
}

// Those whose names begin so, by their numbers.
std::vector<std::string> figuresCalled(std::string_view pattern) {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator("res/armature")) {
    const std::string name = file.path().stem().string();
    if (matchesWildcards(pattern, name)) names.push_back(name);
  }
  std::ranges::sort(names, {},
                    [](const std::string& name) { return std::pair(name.size(), name); });
  return names;
}

// Every unit beside its portrait, and each build once in its main movements.
void drawFigures(Director& director, const std::string& folder) {
  Sheets units(director, folder, "units");
  std::map<std::string, std::string> builds;
  for (const std::string& name : figuresCalled("kp*_")) {
    const std::optional<Outfit> outfit = outfitOf(name);
    if (!outfit || name.ends_with("tx_")) continue;
    units.add(fitted(name + "tx.png", 80), name);
    units.add(posed(name, "wait", 0), "");
    for (const char* build : {"sword", "spear", "bow", "staff", "fan", "axe", "ribbon", "beast",
                              "bird", "serpent", "spirit", "tree", "lump", "spider"}) {
      if (outfit->wears(build)) builds.emplace(build, name);
    }
  }
  for (const std::string& name : figuresCalled("fb*_")) units.add(posed(name, "wait", 0), name);
  for (const char* state : {"wait1", "wait2", "wait3", "wait4"})
    units.add(posed("cq_", state, 0), state);
  units.save();

  Sheets movements(director, folder, "builds");
  for (const auto& [build, name] : builds) {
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
    const std::string stem = rule.match.front().substr(0, rule.match.front().find_first_of("*?."));
    const int shown = std::min(kMostFrames, shape->frames());
    for (int i = 0; i < shown; ++i) {
      const int frame = i * shape->frames() / shown;
      const std::string name = rule.match.front().ends_with('*')
                                   ? fmt::format("{}{}.png", stem, frame)
                                   : rule.match.front();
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
  const Ref<Node> all = bearer();
  for (int i = 0; i < effects.getRows(); ++i) {
    const Row row = *effects.getRowData(i);
    const std::string series = row.text(JNSJ_Effect_name);
    if (!series.starts_with("ty_yc_") && series != "ty_hudun_") continue;
    constexpr float kHeightOfPart[] = {0, 82, 20, 150};  // body, feet, over the head
    const auto whole = [&](int column) { return static_cast<float>(row.whole(column)); };
    const Ref<Node> one = bearer();
    for (const Ref<Node>& node : {one, all}) {
      const Ref<Sprite> sign = Sprite::create(series + "2.png");
      sign->setAnchor(
          {whole(JNSJ_Effect_anchorPoint_X) / 100, whole(JNSJ_Effect_anchorPoint_Y) / 100});
      sign->setPosition(
          70, kHeightOfPart[row.whole(JNSJ_Effect_parts)] + whole(JNSJ_Effect_position_Y));
      node->addChild(sign);
    }
    states.add(one, series);
  }
  states.add(all, "all");
  states.save();
}

void run(const std::string& folder, float scale, std::string_view only) {
  Director director;
  Files files(".", folder);
  SdlFonts fonts(files);
  SoftRenderer renderer(scale);
  director.setFonts(&fonts);
  director.setRenderer(&renderer);
  Art& art = Art::get();
  art.setFiles(&files);
  art.setDecoder(std::make_shared<SdlImages>());

  // The client's texts, tables and settings.
  Platform platform({.installed = ".", .writable = folder + "/gallery"}, director.finishedWork());
  ScriptMgr scripts;
  scripts.keep<Texts>().load({"res/text"});
  scripts.keep<AppConfig>();

  art.setCaptions(
      [](const std::string& picture) { return nameOfPicture(GameData::getInstance(), picture); });

  if (only != "signs") gallery::drawFields(director, folder);
  if (only != "fields") gallery::drawSigns(director, folder);
  if (only.empty() || only == "battle") {
    drawFigures(director, folder);
    drawEffects(director, folder);
    drawStateSigns(director, folder);
  }
  if (!only.empty()) {
    director.clearStage();
    return;
  }

  Sheets skins(director, folder, "skins");
  for (const auto& [id, skin] : art.theme().skins()) {
    for (const SkinState state : {SkinState::Normal, SkinState::Pressed, SkinState::Grey}) {
      if (state != SkinState::Normal && skin.pressed == 0) continue;
      const Size size = skin.size == Size{} ? Size{220, 110} : skin.size;
      auto view = make<SkinView>(skin, state, size);
      if (size.width > 100 && skin.pressed != 0) {
        auto caption = make<Label>("领取奖励", skin.text);
        caption->setPosition(size.width / 2, size.height / 2);
        view->addChild(caption);
      }
      skins.add(view, state == SkinState::Normal ? id : "");
    }
  }
  skins.save();

  Sheets pictures(director, folder, "pictures");
  for (const PictureRule& rule : art.theme().pictures()) {
    std::string name = rule.match.front();
    for (size_t star; (star = name.find_first_of("*?")) != name.npos;) name.replace(star, 1, "3");
    if (const Ref<Sprite> sprite = fitted(name, 300)) pictures.add(sprite, rule.match.front());
  }
  pictures.save();

  // The toolkit's screens.
  files.searchFirst("tools/gallery/");
  LayoutLoader::get().setTexts(findText);
  art.textures().clear();
  for (const gallery::Sample& sample : gallery::samples()) {
    gallery::open(sample);
    for (int i = 0; i < 15; ++i) director.step(Director::kFrameInterval);
    const std::string path = folder + "/screen-" + sample.name + ".png";
    SdlImages::savePng(director.screenshot(), path);
    std::printf("%s\n", path.c_str());
  }
  director.clearStage();
}

}  // namespace
}  // namespace plorx

int main(int count, char** arguments) {
  namespace fs = std::filesystem;
  const std::string folder = fs::absolute(count > 1 ? arguments[1] : "build").string();
  // Beside the program lies a link to res/.
  fs::current_path(fs::canonical(fs::canonical("/proc/self/exe").parent_path() / "res" / ".."));
  const bool drawn = plorx::guarded([&] {
    plorx::run(folder, count > 2 ? std::stof(arguments[2]) : 1, count > 3 ? arguments[3] : "");
  });
  return drawn ? 0 : 1;
}
