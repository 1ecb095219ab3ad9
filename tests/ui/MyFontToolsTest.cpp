/*
 * Checks where the text helpers put what they build, and how large it is: a label linked to the
 * side of another, a text wrapped in a box, and a number made of one picture per digit.
 */
#include "ui/text/MyFontTools.h"

#include <gtest/gtest.h>

#include "engine/controls/Text.h"
#include "support/ToolkitStage.h"
#include "ui/text/NumberFontTools.h"

namespace plorx {
namespace {

struct MyFontToolsTest : testing::Test, protected ToolkitStage {};

TEST_F(MyFontToolsTest, ALabelHangsOnTheRightOfAnother) {
  const auto cost = MyFontTools::getTTF("消耗", {100, 100}, 24, {0, 0.5f});
  const Size size = cost->contentSize();
  const auto right = MyFontTools::getTTFForLinkUpParent(*cost, "120", LinkUp_Rigth, {6, 0});
  // The label starts 6 past the right edge of the other and at half its height, and takes over its
  // font size.
  EXPECT_EQ(right->position(), (Vec2{size.width + 6, size.height / 2}));
  EXPECT_EQ(right->style().size, 24);
  const auto left = MyFontTools::getTTFForLinkUpParent(*cost, "120", LinkUp_Left, {6, 0});
  EXPECT_EQ(left->position(), Vec2());
}

TEST_F(MyFontToolsTest, ABoxedTextWrapsFromTheTop) {
  const auto text = MyFontTools::getTTFForDimensions("一二三四五六七八九十", {}, {100, 200}, 0);
  EXPECT_EQ(text->contentSize(), (Size{100, 200}));
  // The content size is the box that was asked for, so only the measured text can show that the
  // ten characters took more than one line.
  EXPECT_GT(text->measured().size().height, 40);
}

TEST_F(MyFontToolsTest, DigitsStandSideBySide) {
  const auto number = NumberFontTools::createByFormat("img_shuxing_%s.png", 315);
  ASSERT_EQ(number->children().size(), 3u);
  float x = 0;
  for (const auto& digit : number->children()) {
    EXPECT_EQ(digit->position(), (Vec2{x, 0}));
    x += digit->contentSize().width;
  }
  // Pictures without a width would pass the loop above, with the digits on top of each other.
  EXPECT_GT(x, 0);
  EXPECT_EQ(number->contentSize().width, x);
}

}  // namespace
}  // namespace plorx
