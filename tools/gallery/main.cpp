// plorx-gallery [FOLDER [SCALE [battle|fields|signs]]]: draws the maps, figures and effects of a
// battle, the signs of skills and treasures, every skin and every kind of missing picture into
// sheets, to see what a change of the theme does.
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/base/Usage.h"
#include "engine/base/XmlFile.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Director.h"
#include "gallery/Fields.h"
#include "gallery/Figures.h"
#include "gallery/Screens.h"
#include "gallery/Sheets.h"
#include "gallery/Signs.h"
#include "platform/Drawing.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "platform/SdlImages.h"
#include "runtime/AppConfig.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/PictureNames.h"

namespace plorx {
namespace {

using gallery::fitted;
using gallery::Sheets;

// Draws a skin in one state over the node's whole content size. It keeps a reference to the skin,
// so the skin has to outlive the view; drawTheme() passes those in the theme's own table.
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

// What a rule draws: of a sheet each drawing that the rule asks for by name, else one picture.
std::vector<std::string> picturesOf(const PictureRule& rule) {
  if (!rule.draw.ends_with(".xml")) {
    std::string name = rule.match.front();
    // Each wildcard becomes a 3, so a pattern yields one name to draw: a_*_?.png gives a_3_3.png.
    // The loop ends because a 3 is no wildcard.
    for (size_t star; (star = name.find_first_of("*?")) != name.npos;) name.replace(star, 1, "3");
    return {name};
  }
  std::vector<std::string> names;
  if (!rule.caption.empty()) return names;  // signs, which have their own sheets
  const std::string text = Platform::current().files->read("res/" + rule.draw).value_or("");
  const XmlFile sheet(text, rule.draw, "drawings");
  for (const pugi::xml_node& drawing : sheet.root().children("drawing")) {
    for (const char* ending : {".png", ".jpg"}) {
      const std::string name = drawing.attribute("id").as_string() + std::string(ending);
      // Ids in the sheet have no ending, so both are tried. A name counts only when the theme
      // picks this very rule for it; a drawing claimed by another rule is left out here.
      if (Art::get().theme().pictureRule(name) == &rule) names.push_back(name);
    }
  }
  return names;
}

// Every skin in its states, then what each rule makes of a missing picture.
void drawTheme(Director& director, const std::string& folder) {
  Sheets skins(director, folder, "skins");
  for (const auto& [id, skin] : Art::get().theme().skins()) {
    for (const SkinState state : {SkinState::Normal, SkinState::Pressed, SkinState::Grey}) {
      // A skin whose pressed value is 0 is drawn once, in its normal state, and the others three
      // times. The id is the caption of the first view alone, and the pressed and grey ones follow
      // it unnamed.
      if (state != SkinState::Normal && skin.pressed == 0) continue;
      // A skin without a size of its own is drawn at 220 by 110.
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
  for (const PictureRule& rule : Art::get().theme().pictures()) {
    for (const std::string& name : picturesOf(rule)) {
      if (const Ref<Sprite> sprite = fitted(name, 300)) pictures.add(sprite, name);
    }
  }
  pictures.save();
}

void drawScreens(Director& director, const std::string& folder) {
  Platform::current().files->searchFirst("tools/gallery/");
  // Cleared after the search order changes, so that the screens load their pictures anew instead
  // of reusing textures from the sheets.
  Art::get().textures().clear();
  for (const gallery::Sample& sample : gallery::samples()) {
    gallery::open(sample);
    // Fifteen frames let the opened screen settle before the shot. Samples such as reveal() have
    // already stepped the same director themselves.
    for (int i = 0; i < 15; ++i) director.step(Director::kFrameInterval);
    const std::string path = folder + "/screen-" + sample.name + ".png";
    SdlImages::savePng(director.screenshot(), path);
    std::printf("%s\n", path.c_str());
  }
}

// The order of the locals matters: the platform needs the director's queue of finished work, and
// the drawing needs the director, the files and the renderer. They are destroyed in reverse, so
// each outlives what was built on it.
void run(const std::string& folder, float scale, std::string_view only) {
  Director director;
  Platform platform({.installed = ".", .writable = folder + "/gallery"}, director.finishedWork());
  ScriptMgr scripts;
  scripts.keep<Texts>().load({"res/text"});
  scripts.keep<AppConfig>();
  SoftRenderer renderer(scale);
  const Drawing drawing(director, *platform.files, &renderer);
  captionStandIns();
  LayoutLoader::get().setTexts(findText);

  const bool all = only.empty();
  // "battle" draws both the fields and the figures, "fields" the first alone. Skins and screens
  // come only when no word is given.
  if (all || only == "fields" || only == "battle") gallery::drawFields(director, folder);
  if (all || only == "battle") gallery::drawFigures(director, folder);
  if (all || only == "signs") gallery::drawSigns(director, folder);
  if (!all) return;
  drawTheme(director, folder);
  drawScreens(director, folder);
}

}  // namespace
}  // namespace plorx

int main(int count, char** arguments) {
  namespace fs = std::filesystem;
  if (count > 4 || (count > 1 && *arguments[1] == '-')) {
    return plorx::tellUsage(arguments[1],
                            "plorx-gallery [FOLDER [SCALE [battle|fields|signs]]]\nDraws what the "
                            "theme makes into sheets in that folder, else in build/.\n");
  }
  // Made absolute before the working directory changes below; a relative folder would otherwise
  // end up under the other directory.
  const std::string folder = fs::absolute(count > 1 ? arguments[1] : "build").string();
  // Beside the program lies a link to res/.
  fs::current_path(fs::canonical(fs::canonical("/proc/self/exe").parent_path() / "res" / ".."));
  // The scale is parsed inside the guarded call because std::stof throws on text that is no
  // number. Without the arguments the scale is 1 and the word is empty, which draws everything.
  const bool drawn = plorx::guarded([&] {
    plorx::run(folder, count > 2 ? std::stof(arguments[2]) : 1, count > 3 ? arguments[3] : "");
  });
  return drawn ? 0 : 1;
}
