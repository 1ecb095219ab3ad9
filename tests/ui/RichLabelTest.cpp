/*
 * Feeds markup strings to RichLabelHelper and checks either the parsed runs, with their text and
 * style, or the finished label, with its pieces and measures. The expected sizes are worked out
 * from the letter and row proportions given below, so a change of those proportions in the test
 * stage changes most numbers here. Text outside a closed tag yields nothing, and damaged values
 * must not stop the rest from being read.
 */
#include <gtest/gtest.h>

#include "engine/nodes/Label.h"
#include "runtime/Fill.h"
#include "runtime/Markup.h"
#include "support/ToolkitStage.h"
#include "ui/text/RichLabelHelper.h"

namespace plorx {
namespace {

// Letters are 0.55 or 1 times as wide as high, and a row is 1.25 times as high.
class RichLabelTest : public testing::Test, protected ToolkitStage {};

TEST_F(RichLabelTest, ReadsTheMarkupOfTheTables) {
  struct Case {
    const char* markup;
    const char* text;
    Size size;
  };
  const std::string run = "<color=FF0000,size=20,content=仙盟,stroke_color=000000,stroke_size=2>";
  // At size 20 a Latin letter is 11 wide and a row 25 high, so "Hello" gives 5 x 11 = 55 by 25. A
  // comma ends the content, which drops ", world". The widest row sets the width, and each <br>
  // adds 25 even if nothing follows it. An unreadable size still gives a letter 11 wide, the same
  // as size 20.
  const Case cases[] = {
      {"abc", "", {0, 0}},
      {"abc<br>def", "", {0, 0}},
      {"<size=20,content=Hello, world>", "Hello", {55, 25}},
      {"<size=20,content=ab><br><size=20,content=cde>", "abcde", {33, 50}},
      {"<size=20,content=ab><br>", "ab", {22, 50}},
      {"<size=20,content=ab><br><br><size=20,content=c>", "abc", {22, 75}},
      {"<size=x,content=a>", "a", {11, 25}},
      {"<size=20,content=ab", "", {0, 0}},
  };
  for (const Case& c : cases) {
    const auto label = RichLabelHelper::createRichLabelByString(c.markup);
    EXPECT_EQ(label->plainText(), c.text) << c.markup;
    EXPECT_FLOAT_EQ(label->contentSize().width, c.size.width) << c.markup;
    EXPECT_FLOAT_EQ(label->contentSize().height, c.size.height) << c.markup;
  }
}

// The first "color=" in the first run lies inside "stroke_color=", so its value 000000 is taken
// and 00FF00 is not. The second run has no such key in front and gets its own colour, with the hex
// digits in lower case.
TEST_F(RichLabelTest, AKeyIsFoundInsideAnotherOne) {
  const auto runs = RichLabelHelper::parse(
      "<size=20,stroke_color=000000,color=00FF00,content=a><color=48ecff,size=18,content=b>");
  ASSERT_EQ(runs.size(), 2u);
  EXPECT_EQ(runs[0].style.color, Color::rgb(0));
  EXPECT_EQ(runs[1].style.color, Color::rgb(0x48ECFF));
}

TEST_F(RichLabelTest, ALongRunFillsTheRowAndGoesOnInTheNext) {
  const auto rowsOf = [](const std::string& rest) {
    const auto label = RichLabelHelper::createRichLabelByString(
        "<size=20,content=仙盟><size=20,content=" + rest + ">", 100);
    std::vector<std::string> rows;
    for (const auto& child : label->children()) {
      const auto& piece = dynamic_cast<const Label&>(*child);
      // The formula holds for labels of exactly two rows: the upper one stands at y 25 and gives
      // 0, the lower one at y 0 and gives 1.
      const auto row = static_cast<size_t>(1 - piece.position().y / 25);
      rows.resize(std::max(rows.size(), row + 1));
      rows[row] += piece.text();
    }
    return rows;
  };
  using Rows = std::vector<std::string>;
  // Five characters of 20 fill the width of 100, and the first run has used two. In the second
  // text a full stop would begin the next row, so the character before it moves down too. In the
  // third, 20 units are left and one digit of 11 would fit, but the number stays whole.
  EXPECT_EQ(rowsOf("成员每日可领取"), (Rows{"仙盟成员每", "日可领取"}));
  EXPECT_EQ(rowsOf("已升级。"), (Rows{"仙盟已升", "级。"}));
  EXPECT_EQ(rowsOf("资金2700"), (Rows{"仙盟资金", "2700"}));
}

TEST_F(RichLabelTest, NobodyIsTakenForAKey) {
  // Each name equals a key of the markup. It has to come out as text, and the keys behind it must
  // still be found.
  for (const std::string name : {"stroke_size", "size", "color", "stroke_color", "content"}) {
    const auto runs = RichLabelHelper::parse("<color=FFFF00,size=22,content=" + name +
                                             ",stroke_color=0000FF,stroke_size=2>");
    ASSERT_EQ(runs.size(), 1u);
    EXPECT_EQ(runs[0].text, name);
    EXPECT_EQ(runs[0].style.size, 22) << name;
    EXPECT_EQ(runs[0].style.strokeWidth, 2) << name;
    EXPECT_EQ(runs[0].style.color, Color::rgb(0xFFFF00)) << name;
    EXPECT_EQ(runs[0].style.stroke, Color::rgb(0x0000FF)) << name;
  }
}

TEST_F(RichLabelTest, NoPictureIsWiderThanAGraphicsCardTakes) {
  // No width is given, so all pieces stay in one row, each starting where the one before ends. At
  // size 20 that row is already 500 x 20 = 10000 long; 1e9 tries a size and a stroke beyond any
  // sensible range.
  for (const char* size : {"20", "48", "1e9"}) {
    std::string words;
    for (int i = 0; i < 500; ++i) words += "长";
    const auto label = RichLabelHelper::createRichLabelByString(
        std::string("<size=") + size + ",content=" + words + ",stroke_size=1e9>");
    EXPECT_EQ(label->plainText(), words);
    float x = 0;
    for (const auto& piece : label->children()) {
      EXPECT_EQ(piece->position(), (Vec2{x, 0}));
      EXPECT_LE(piece->contentSize().width, kWorldSize.width);
      x += piece->contentSize().width;
    }
    EXPECT_EQ(label->contentSize().width, x);
  }
}

TEST_F(RichLabelTest, APlayersNameShowsAsTyped) {
  const std::string name = "a,b><color=FF0000,size=99,content=x>stroke_size=500";
  const auto runs = RichLabelHelper::parse(
      fill("<color=FFFF00,size=22,content=%s,stroke_size=2>", markupText(name)));
  ASSERT_EQ(runs.size(), 1u);
  EXPECT_EQ(runs[0].text, "a，b＞＜color＝FF0000，size＝99，content＝x＞stroke_size＝500");
  EXPECT_EQ(runs[0].style.size, 22);
}

}  // namespace
}  // namespace plorx
