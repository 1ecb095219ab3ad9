#include "engine/Theme.h"

#include <gtest/gtest.h>

#include "engine/Art.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "support/SourceFiles.h"
#include "support/Stage.h"

namespace plorx {
namespace {

TEST(ThemeTest, SkinInheritsAndIsFoundByNameOrKind) {
  const Theme theme(R"(<theme><font size="18"/>
    <skin id="button" radius="9" stroke="102030 2"/>
    <skin id="close" like="button" glyph="x" names="*_close" of="button"/></theme>)",
                    "t.xml");
  EXPECT_EQ(theme.skin("close").radius, 9);
  EXPECT_EQ(theme.skin("close").text.size, 18);
  EXPECT_EQ(theme.skinFor("button", "btn_close")->id, "close");
  EXPECT_EQ(theme.skinFor("button", "btn_go")->id, "button");
  EXPECT_EQ(theme.skinFor("text", "btn_close"), nullptr);
}

TEST(ThemeTest, ErrorsNameTheFile) {
  for (const char* xml : {"<theme><skin id='a' colour='1'/></theme>", "<theme><skin/></theme>",
                          "<theme><skin id='a' fill='red'/></theme>", "<theme>"}) {
    try {
      const Theme theme(xml, "t.xml");
      ADD_FAILURE() << xml;
    } catch (const ScriptError& error) {
      EXPECT_NE(std::string(error.what()).find("t.xml"), std::string::npos) << error.what();
    }
  }
}

TEST(ThemeTest, MissingPicturesHaveTheirSizeWithoutAWindow) {
  Stage stage;
  const SourceFiles files;
  stage.director.art().setFiles(&files);
  EXPECT_EQ(Sprite::create("ui/icon/itemIcon/daoju_1.png")->contentSize(), (Size{75, 75}));
  EXPECT_EQ(Sprite::create("nobody/knows/this"), nullptr);
  EXPECT_GT(make<Label>("领取")->contentSize().width, 30);
}

}  // namespace
}  // namespace plorx
