/*
 * Lets numbers rise on the stage and checks that their labels leave the scene after about a second
 * and serve again for a later number.
 */
#include <gtest/gtest.h>

#include "engine/nodes/Label.h"
#include "support/ToolkitStage.h"
#include "ui/text/PiaoZiBMFont.h"

namespace plorx {
namespace {

TEST(PiaoZi, ANumbersLabelsServeAgainAfterASecond) {
  ToolkitStage toolkit;
  Scene& scene = toolkit.stage.scene();
  const auto rise = [&](const char* text) {
    const auto number = PiaoZiBMFont::createAddWhite("hong", text);
    scene.addChild(Ref<Node>(&number->getLable()));
    number->show(1.2f, {0, 100});
    return &number->getLable();
  };
  const Label* first = rise("120");
  const Label* second = rise("35");
  EXPECT_NE(first, second);
  toolkit.stage.seconds(0.9);
  EXPECT_EQ(scene.children().size(), 2u);
  toolkit.stage.seconds(0.2);
  EXPECT_TRUE(scene.children().empty());
  const Label* third = rise("7");
  EXPECT_TRUE(third == first || third == second);
  // A label that serves again must have lost its earlier digits and be opaque again, or old text
  // would show through or the new number stay invisible.
  EXPECT_EQ(third->children().size(), 1u);
  EXPECT_EQ(third->children().front()->opacity(), 255);
}

}  // namespace
}  // namespace plorx
