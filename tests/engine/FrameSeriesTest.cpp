/*
 * Builds picture series from a theme served out of memory and checks which frames they get, that a
 * prefix keeps its series, and that a skill's animation restores the sprite's picture. The fixture
 * is its own FileSource, answering read() for the theme alone, and gives itself to Art before a
 * test runs.
 */
#include "engine/nodes/FrameSeries.h"

#include <gtest/gtest.h>

#include "engine/art/Art.h"
#include "engine/base/FileSource.h"
#include "engine/nodes/Sprite.h"
#include "support/Stage.h"

namespace plorx {
namespace {

// Pictures 0, 1 and 3 of a series, and nothing else.
class FrameSeriesTest : public testing::Test, private FileSource {
 protected:
  FrameSeriesTest() { Art::get().setFiles(this); }
  static std::string namesOf(const FrameSeries& series) {
    std::string names;
    // Character 2 of 's_3.png' is its number.
    for (const auto& frame : series.frames) names += frame->name[2];
    return names;
  }

  Stage stage;

 private:
  std::string fullPath(std::string_view name) const override { return std::string(name); }
  std::optional<std::string> read(std::string_view name) const override {
    if (name != Art::kThemeFile) return {};
    return "<theme><picture match='s_0.png' size='8 8' draw='tile'/><picture match='s_1.png' "
           "size='8 8' draw='tile'/>"
           "<picture match='s_3.png' size='8 8' draw='tile'/></theme>";
  }
};

TEST_F(FrameSeriesTest, ThePrefixIsSettledByTheFirstRequest) {
  // Numbers 0 to 3 are tried and the absent 2 is skipped; -1 runs them backwards.
  EXPECT_EQ(namesOf(*AnimationHelper::animationWithFrame("s_", 4, 0.1, -1)), "310");
  const auto series = AnimationHelper::animationWithFrame("s_", 4, 0.1);
  EXPECT_EQ(namesOf(*series), "013");
  // A count of 1 no longer shortens the series, but the new delay does take hold.
  EXPECT_EQ(AnimationHelper::animationWithFrame("s_", 1, 0.5), series);
  EXPECT_EQ(series->delay, 0.5);
}

TEST_F(FrameSeriesTest, ASkillsSeriesPutsThePictureBack) {
  const auto sprite = Sprite::create("s_3.png");
  stage.scene().addChild(sprite);
  const Ref<SpriteFrame> before = sprite->frame();
  AnimationHelper::actionSkillAnimationWithFrame("s_", 2, 0.1);
  sprite->runAction(action::animate(*AnimationHelper::actionSkillAnimationWithFrame("s_", 2, 0.1)));
  stage.seconds(0.05);
  EXPECT_EQ(sprite->frame()->name, "s_0.png");
  stage.seconds(0.1);
  EXPECT_EQ(sprite->frame()->name, "s_1.png");
  stage.seconds(0.1);
  // Two frames of 0.1 end at 0.2, so at 0.25 the old picture is back.
  EXPECT_EQ(sprite->frame(), before);
}

TEST(Color, TurnsOnTheColourCircle) {
  const Color red{150, 90, 90}, turned = red.turned(120);
  EXPECT_GT(turned.g, turned.r);
  EXPECT_GT(turned.g, turned.b);
  // 120 and 240 degrees make a full turn.
  const Color back = turned.turned(240);
  EXPECT_NEAR(back.r, red.r, 3);
  EXPECT_NEAR(back.b, red.b, 3);
}

}  // namespace
}  // namespace plorx
