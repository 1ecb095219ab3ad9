/*
 * Checks how a theme is read from XML and what is then painted with it. The first tests parse
 * small themes written in place and ask for skins, picture rules, tones and labels. The later ones
 * give the shared Art object a source of files, whose theme dresses widgets and stands in for
 * missing pictures. Those tests hand their files over before they use Art, since it is shared.
 */
#include "engine/art/Theme.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/art/Art.h"
#include "engine/art/standins/StandIns.h"
#include "engine/controls/Widget.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "support/SourceFiles.h"
#include "support/Stage.h"

namespace plorx {
namespace {

TEST(ThemeTest, SkinInheritsAndIsFoundByNameOrKind) {
  const Theme theme(R"(<theme><font size="18"/>
    <skin id="button" radius="9" stroke="102030 2"/>
    <skin id="close" like="button" glyph="x" names="*_close" of="button"/></theme>)",
                    "t.xml");
  // The radius comes from the skin named in like, the text size from the font element of the
  // theme.
  EXPECT_EQ(theme.skin("close").radius, 9);
  EXPECT_EQ(theme.skin("close").text.size, 18);
  // The pattern in names picks "close" for a button called btn_close. A button that no pattern
  // fits gets the skin whose id is its kind. The pattern is bound to buttons by of, so a text with
  // the same name finds nothing.
  EXPECT_EQ(theme.skinFor("button", "btn_close")->id, "close");
  EXPECT_EQ(theme.skinFor("button", "btn_go")->id, "button");
  EXPECT_EQ(theme.skinFor("text", "btn_close"), nullptr);
}

TEST(ThemeTest, ErrorsNameTheFile) {
  // In turn: an unknown attribute, a skin without an id, a colour that is not hexadecimal, an id
  // used twice, and an element left open.
  for (const char* xml : {"<theme><skin id='a' colour='1'/></theme>", "<theme><skin/></theme>",
                          "<theme><skin id='a' fill='red'/></theme>",
                          "<theme><skin id='a'/><skin id='a'/></theme>", "<theme>"}) {
    try {
      const Theme theme(xml, "t.xml");
      // Reached if the constructor accepted the faulty XML.
      ADD_FAILURE() << xml;
    } catch (const ScriptError& error) {
      EXPECT_NE(std::string(error.what()).find("t.xml"), std::string::npos) << error.what();
    }
  }
}

TEST(ThemeTest, FirstRuleDecidesToneAndLabel) {
  const Theme theme(R"(<theme><tones id="q" colors="000001 000002 000003"/>
    <picture match="icon/a* b?.png" draw="tile" tone="q" label="甲 乙"/>
    <picture match="icon/*" draw="nothing"/><picture match="*" draw="tile" tone="0A0B0C"/>
    <label of="a_2" text="own"/></theme>)",
                    "t.xml");
  // One match may list several patterns divided by blanks, and they are written without the
  // leading res/.
  const PictureRule* rule = theme.pictureRule("res/icon/a_3.png");
  ASSERT_NE(rule, nullptr);
  // The number in the name chooses, counted from one: 3 takes the third tone. With just two labels
  // it wraps round, so 3 takes the first.
  EXPECT_EQ(theme.toneOf(*rule, "res/icon/a_3.png"), Color::rgb(3));
  EXPECT_EQ(theme.labelOf(*rule, "res/icon/a_3.png"), "甲");
  // A label element for this very picture goes before the labels of the rule.
  EXPECT_EQ(theme.labelOf(*rule, "res/icon/a_2.png"), "own");
  EXPECT_EQ(theme.pictureRule("b7.png"), rule);
  // The first rule that fits is the one to draw nothing, which is reported as no rule. The search
  // does not go on to the pattern * after it.
  EXPECT_EQ(theme.pictureRule("icon/c.png"), nullptr);
  EXPECT_EQ(theme.toneOf(*theme.pictureRule("c.png"), "c.png"), Color::rgb(0x0A0B0C));
}

TEST(ThemeTest, WhatStandsOnStageOutlivesTheThemeOfItsSkin) {
  Stage stage;
  const SourceFiles files;
  Art::get().setFiles(&files);
  const auto widget = make<Widget>();
  widget->setSkin("button");
  // Setting the files again replaces the theme while the widget still shows a skin of the old one,
  // which has to stay readable.
  Art::get().setFiles(&files);
  EXPECT_EQ(widget->skin()->id, "button");
}

TEST(ThemeTest, ALineKeepsAPixelInASmallWindow) {
  SourceFiles files;
  files.instead["res/layout/theme.xml"] =
      "<theme><skin id='plain' fill='FF0000'/>"
      "<skin id='shaded' like='plain' shadow='00000080 8'/></theme>";
  Stage stage;
  SoftRenderer renderer(0.25f);
  Art::get().setFiles(&files);
  stage.director.setRenderer(&renderer);
  for (const char* skin : {"plain", "shaded"}) {
    for (const Size size : {Size{100, 1}, Size{1, 100}, Size{0, 100}}) {
      const auto line = make<Widget>();
      line->setSkin(skin);
      line->setContentSize(size);
      line->setPosition(500, 300);
      stage.scene().addChild(line);
      const Bitmap shot = stage.director.screenshot();
      // Pure red alone is counted, so the blended pixels of a shadow do not add to the 25. A line
      // with no width must leave nothing at all.
      EXPECT_EQ(std::ranges::count(shot.pixels, Color{255, 0, 0}), size.width > 0 ? 25 : 0)
          << skin << " " << size.width;
      line->removeFromParent();
    }
  }
  // The renderer was declared after the stage and dies before it, so the director lets go of it
  // here.
  stage.director.setRenderer(nullptr);
}

TEST(ThemeTest, EveryKindOfMissingPictureCanBePainted) {
  Stage stage;
  const SourceFiles files;
  Art::get().setFiles(&files);
  for (const PictureRule& rule : Art::get().theme().pictures()) {
    if (rule.draw == "nothing" || rule.draw.starts_with("drawings/")) continue;  // see DrawingsTest
    const auto texture = makeStandIn(Art::get().theme(), rule, "some_3.png", "名");
    const Bitmap bitmap = texture->pixels(0.25f);
    EXPECT_GE(texture->size().width * texture->size().height, 1) << rule.match.front();
    // A rule that draws words is excused, as it may leave the picture clear.
    EXPECT_TRUE(std::ranges::any_of(bitmap.pixels, [](Color c) { return c.a > 0; }) ||
                rule.draw == "words")
        << rule.match.front();
  }
}

TEST(ThemeTest, MissingPicturesHaveTheirSizeWithoutAWindow) {
  Stage stage;
  const SourceFiles files;
  Art::get().setFiles(&files);
  // No renderer is set in this test, so the size has to be known before anything is painted.
  EXPECT_EQ(Sprite::create("ui/icon/itemIcon/daoju_1.png")->contentSize(), (Size{75, 75}));
  EXPECT_EQ(Sprite::create("nobody/knows/this"), nullptr);
  EXPECT_GT(make<Label>("领取")->contentSize().width, 30);
}

}  // namespace
}  // namespace plorx
