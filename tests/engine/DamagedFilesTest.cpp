/*
 * Loads a small set of in-memory game files, with one of them replaced by a damaged text in each
 * case, and checks that a ScriptError says what is wrong. Screen serves the texts as a FileSource,
 * and its show() sends them through the layout, texture, armature, frame sheet and font loaders in
 * one go. Whichever of these throws first ends show(), so the undamaged texts must load without
 * complaint for the case's own message to come out.
 */
#include <gmock/gmock.h>

#include <map>

#include "engine/art/ArmatureData.h"
#include "engine/art/Art.h"
#include "engine/base/FileSource.h"
#include "engine/base/Guard.h"
#include "engine/draw/Texture.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/nodes/BitmapLabel.h"
#include "support/Stage.h"

namespace plorx {
namespace {

constexpr const char *kTheme = "res/layout/theme.xml", *kLayout = "res/layout/screen.xml",
                     *kDrawing = "res/drawings/x.xml", *kFigure = "res/armature/kp7_.json",
                     *kSheet = "s.plist", *kFont = "n.fnt";

// Makes one pixel of whatever it is given, so the picture files below can hold a mere dot instead
// of image data.
struct OnePixel : ImageDecoder {
  std::optional<Bitmap> decode(std::string_view) const override { return Bitmap(1, 1); }
};

// One file of each kind, and all that is made of them.
struct Screen : FileSource {
  std::map<std::string, std::string, std::less<>> files{
      {kTheme,
       "<theme><picture match='x.png' size='9 9' draw='drawings/x.xml' tone='102030'/></theme>"},
      {kLayout, "<layout/>"},
      {kDrawing, "<drawings><drawing id='x'/></drawings>"},
      {"res/drawings/parts.xml", "<drawings/>"},
      {kFigure, R"({"size": [1, 1], "origin": [0, 0], "bones": [], "movements": []})"},
      {kSheet, "<plist><dict><key>frames</key><dict/></dict></plist>"},
      {"s.png", "."},
      {kFont, "char id=49"},
      {"n.png", "."}};

  std::string fullPath(std::string_view name) const override {
    return files.contains(name) ? std::string(name) : "";
  }
  std::optional<std::string> read(std::string_view name) const override {
    const auto file = files.find(name);
    return file == files.end() ? std::nullopt : std::optional(file->second);
  }

  // The decoder and the files are set before the first load, which needs them. Asking for pixels()
  // makes the painting happen inside this call, so that an error in it reaches the caller too.
  void show() const {
    Art& art = Art::get();
    art.setDecoder(std::make_shared<OnePixel>());
    art.setFiles(this);
    LayoutLoader::get().build("screen");
    art.textures().get("x.png")->pixels(1);
    art.armatures().get("kp7_")->strokes().pixels(1);
    art.frames().addSheet(kSheet);
    // Code 49 is the character '1', the one that the font above describes. The label is dropped at
    // once, as building it is enough.
    BitmapLabel(kFont, "1");
  }
};

// The theme above has x.png drawn from this file, so show() meets the shape when it asks for that
// picture.
std::string drawing(const std::string& shape) {
  return "<drawings><drawing id='x'>" + shape + "</drawing></drawings>";
}
// Both arguments are spliced in behind a value inside an object, so they begin with a comma: ',
// "z": 1e30' gives {"name": "hip", "z": 1e30}.
std::string figure(const std::string& bone, const std::string& movement = "") {
  return R"({"size": [9, 9], "origin": [0, 0], "bones": [{"name": "hip")" + bone +
         R"(}], "movements": [{"names": ["wait"], "length": 1)" + movement + "}]}";
}
// point may hold several points, as in '[0, 0, 5], [9, 9, -5]'; more comes after the line's
// bracket and needs its own leading comma.
std::string stroke(const std::string& point, const std::string& more = "") {
  return figure(R"(, "strokes": [{"color": "102030", "line": [)" + point + "]" + more + "}]");
}

// Each of these would crash the client, hang it or fill its memory, some only on the painters'
// threads.
TEST(DamagedFilesTest, ANumberThatCannotBeIsToldWithItsFile) {
  // Nested counts multiply: 9999 times 9999 is almost 100 million elements, though neither number
  // looks wild alone.
  const std::string manyInMany = "<repeat n='9999'><repeat n='9999'/></repeat>";
  const struct {
    const char* file;
    std::string text;
    const char* complaint;
  } cases[] = {
      {kTheme, "<theme><tones id='t' colors=''/></theme>", "theme.xml:1: <tones> has no colours"},
      {kTheme, "<theme><skin id='a' radius='-1'/></theme>", "-1 is not between 0 and 1000"},
      {kTheme, "<theme><skin id='a' shine='1e30'/></theme>", "is not between 0 and 100"},
      {kTheme, "<theme><skin id='a' size='9000 9000'/></theme>", "size is too large"},
      {kTheme, "<theme><skin id='a' size='9 -9'/></theme>", "-9 is not between"},
      {kTheme, "<theme><picture match='x.png' size='9 9' draw='heap' label='2000000000'/></theme>",
       "2000000000 is not between 1 and 100"},
      {kLayout, "<layout><repeat n='2000000000'/></layout>", "screen.xml:1: <repeat> 2000000000"},
      {kLayout, "<layout>" + manyInMany + "</layout>", "is one element too many"},
      {kLayout, "<layout><node tag='1e30'/></layout>", "is not between"},
      {kLayout, "<layout><grid cols='0'/></layout>", "is not between 1"},
      {kLayout, "<layout><timeline fps='0'/></layout>", "is not between 1"},
      {kDrawing, drawing("<box size='1 1' repeat='2000 0 0'/>"), "is repeated too often"},
      {kDrawing, drawing("<group repeat='999 0 0'><group repeat='999 0 0'/></group>"), "too many"},
      {kDrawing, drawing("<line d='0 0, 9 9' rough='90'/>"), "is not between 0 and 20"},
      {kDrawing, drawing("<group scale='99999'><box size='99 99' fill='102030'/></group>"),
       "x.xml:1: <box> reaches too far"},
      {kFigure, stroke("[0, 0, 5], [9, 9, -5]"), "kp7_.json: -5 is not between 0 and 1000"},
      {kFigure, stroke("[0, 0, 5], [90000, 90000, 5]"), "its strokes are too large"},
      {kFigure, stroke("[0, 0, 1e30]"), "is not between"},
      {kFigure, stroke("[0, 0, 1]", R"(, "alpha": 300)"), "300 is not between 0 and 1"},
      {kFigure, figure(R"(, "z": 1e30)"), "is not between"},
      {kFigure, figure("", R"(, "speed": 0)"), "0 is not between 0.01"},
      {kFigure, figure("", R"(, "events": [[1e30, "hit"]])"), "is not between"},
      {kFigure, figure("", R"(, "tracks": {"hip": {"alpha": [[0, 99]]}})"), "99 is not between 0"},
      {kSheet,
       "<plist><dict><key>frames</key><dict><key>a</key><dict><key>frame</key><string>"
       "{{0,0},{1e30,1}}</string><key>offset</key><string>{0,0}</string><key>sourceSize</key>"
       "<string>{1,1}</string></dict></dict></dict></plist>",
       "s.plist: frame 'a' has no place"},
      {kFont, "char id=-1", "n.fnt: id: -1 is not between 0"},
      {kFont, "char id=49 width=1e30", "n.fnt: width: 1e+30 is not between"},
  };
  // A new Screen for each case undoes the damage of the case before. An exception of another type
  // is not caught here and ends the test with the later cases unrun.
  for (const auto& [file, text, complaint] : cases) {
    Stage stage;
    Screen screen;
    screen.files[file] = text;
    try {
      screen.show();
      ADD_FAILURE() << text;
    } catch (const ScriptError& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr(complaint)) << text;
    }
  }
}

}  // namespace
}  // namespace plorx
