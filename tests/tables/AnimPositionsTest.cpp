/*
 * Parses a small property list and checks what a figure's record holds when keys are given, left
 * out or the figure is not listed at all. A second test takes the shared positions and asks a
 * created figure for the bones they name.
 */
#include "tables/AnimPositions.h"

#include <gmock/gmock.h>

#include "engine/nodes/Armature.h"
#include "support/ToolkitStage.h"

namespace plorx {
namespace {

TEST(AnimPositions, FillsWhatAFigureLeavesOut) {
  const AnimPositions positions(R"(<plist version="1.0"><dict>
      <key>kp13_</key><dict>
        <key>xuetiao</key><string>tou</string>
        <key>eff_resources_num</key><string>2</string>
        <key>subKey</key><array><string>zdjs_</string></array>
      </dict>
      <key>zdjs_</key><dict><key>nonArmature</key><string>1</string></dict>
    </dict></plist>)",
                                "test");
  const AnimPosition& card = positions.of("kp13_");
  EXPECT_EQ(card.xuetiao, "tou");
  EXPECT_EQ(card.yinying, "");
  EXPECT_FALSE(card.nonArmature);
  EXPECT_EQ(card.eff_resources_num, 2);
  // No name was given, so it is made from the figure's key: "kp13_" and "frames_".
  EXPECT_EQ(card.eff_resources_name, "kp13_frames_");
  EXPECT_THAT(card.subKey, testing::ElementsAre("zdjs_"));
  EXPECT_TRUE(positions.of("zdjs_").nonArmature);
  EXPECT_EQ(positions.of("other").eff_resources_num, 0);
}

TEST(AnimPositions, TheStandInHasTheBonesThatABattleAsksFor) {
  // This must stand before the figure is created, since its constructor gives Art and LayoutLoader
  // their sources.
  ToolkitStage toolkit;
  const AnimPosition& bones = AnimPositions::getInstance().of("kp13_");
  const auto figure = Armature::create("kp13_");
  for (const std::string& bone : {bones.yinying, bones.attack, bones.xuetiao}) {
    EXPECT_TRUE(figure->bonePosition(bone)) << bone;
  }
}

}  // namespace
}  // namespace plorx
