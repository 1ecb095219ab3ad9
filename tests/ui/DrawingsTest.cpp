/*
 * Paints drawing sheets from a file source that holds their texts in memory, at 20 by 20 pixels
 * and with red as the tone. One test loads the sheets of the drawings folder and paints each
 * drawing in them to see that none throws. The other writes small sheets on the spot and checks
 * single pixels and the place that an error names. Art is shared and remembers what it has read,
 * so a changed text counts only after setFiles().
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "engine/art/Art.h"
#include "engine/art/standins/Drawing.h"
#include "engine/art/Theme.h"
#include "engine/base/FileSource.h"
#include "engine/base/XmlFile.h"
#include "engine/draw/Texture.h"
#include "support/ToolkitStage.h"

namespace plorx {
namespace {

struct Sheets : FileSource {
  // parts.xml stands here as an empty sheet, so it can be read even in a test that brings only its
  // own sheet.
  std::map<std::string, std::string, std::less<>> texts{{"res/drawings/parts.xml", "<drawings/>"}};

  std::string fullPath(std::string_view) const override { return ""; }
  std::optional<std::string> read(std::string_view name) const override {
    return texts.find(name)->second;
  }
  Bitmap paint(const std::string& draw) const {
    const PictureRule rule{.size = {20, 20}, .draw = draw, .tone = "FF0000"};
    return makeDrawing(*this, Art::get().theme(), rule, "sample.png")->pixels(1);
  }
};

// They are painted only in a window, where no test would meet a slip of the pen.
TEST(Drawings, AllCanBePainted) {
  const ToolkitStage toolkit;
  Sheets sheets;
  for (const auto& file : std::filesystem::directory_iterator(PLORX_SOURCE_DIR "/res/drawings")) {
    std::ifstream text(file.path());
    sheets.texts["res/drawings/" + file.path().filename().string()] = {
        std::istreambuf_iterator<char>(text), {}};
  }
  for (const auto& [name, text] : sheets.texts) {
    const XmlFile sheet(text, name, "drawings");
    for (const pugi::xml_node& drawing : sheet.root().children("drawing")) {
      // The names lose their leading "res/": a drawing x of res/drawings/parts.xml is asked for as
      // drawings/parts.xml#x.
      EXPECT_NO_THROW(sheets.paint(name.substr(4) + "#" + drawing.attribute("id").value()));
    }
  }
}

TEST(Drawings, StandOnTheirFootAndTellTheirFaults) {
  const ToolkitStage toolkit;
  Sheets sheets;
  const auto paint = [&](const std::string& content) {
    sheets.texts["res/a.xml"] =
        "<drawings><drawing id='sample'>\n" + content + "</drawing></drawings>";
    Art::get().setFiles(Art::get().files());  // forgets the last text
    return sheets.paint("a.xml");
  };
  // x counts from the middle, so the box stands around 10 + 6 = 16 and its mirror image around 10
  // - 6 = 4. It rises 5 from the foot of the picture, which takes in row 18 but not row 10.
  Bitmap pair = paint("<box at='6 0' both='1' size='4 5' fill='tone'/>");
  EXPECT_EQ(pair.at(16, 18), Color::rgb(0xFF0000));
  EXPECT_EQ(pair.at(4, 18), Color::rgb(0xFF0000));
  EXPECT_EQ(pair.at(10, 18).a, 0);
  EXPECT_EQ(pair.at(16, 10).a, 0);

  const auto middle = [&](const std::string& attributes) {
    const std::string box = "<box size='20 20' fill='tone'/>";
    // Closes the sample and opens another drawing, so that the hour stands between the two and the
    // end tag from paint() still has its partner.
    return paint("<group " + attributes + ">" + box + "</group></drawing>" +
                 "<hour id='dusk' cast='800000' mist='00FF00'/><drawing id='other'>")
        .at(10, 10);
  };
  EXPECT_EQ(middle("hour='dusk'"), Color::rgb(0x800000));
  EXPECT_EQ(middle("hour='dusk' shines='1'"), Color::rgb(0xFF0000));
  // The veil lies over a shining group too: 40 percent of 00FF00 on 60 percent of FF0000 gives 0.6
  // * 255 = 0x99 red and 0.4 * 255 = 0x66 green.
  EXPECT_EQ(middle("hour='dusk' shines='1' veil='mist/40'"), Color::rgb(0x996600));

  // In turn: a drawing that uses itself, an unknown drawing, a path without a command, a misspelt
  // attribute and an unknown colour.
  for (const char* fault : {"<use of='sample'/>", "<use of='nothing'/>", "<shape d='1 2 3 4'/>",
                            "<box size='1 1' fil='tone'/>", "<oval size='1 1' fill='red'/>"}) {
    EXPECT_THAT([&] { paint(fault); },
                testing::ThrowsMessage<std::exception>(testing::HasSubstr("a.xml:2")))
        << fault;
  }
}

}  // namespace
}  // namespace plorx
