/*
 * Plays the reveal of a gained card tap by tap and checks what stands on the screen after each
 * one. The fixture first queues a broadcast that may not be shown yet, then opens the layer with a
 * callback that counts in finished. Both tests move on through tapAndWait, so a step has played
 * out before its result is read.
 */
#include "widgets/popups/GainHeroLayer.h"

#include <gmock/gmock.h>

#include "player/AnsDataManager.h"
#include "PlayerStage.h"

namespace plorx {
namespace {

constexpr int kCard = 9001;

class GainHeroLayerTest : public PlayerStage {
 protected:
  Ref<GainHeroLayer> open(bool owned) {
    AnsDataManager::getInstance().appendBroadcastContent(
        {.text = "news", .showable = false, .cardName = "姜子牙"});
    return show(GainHeroLayer::create(kCard, {nullptr, [this] { ++finished; }}, owned), {0, 0});
  }
  // Taps in the middle of the screen, and lets what follows play to its end.
  void tapAndWait() {
    stage.tap({568, 500});
    stage.seconds(4);
  }
  int finished = 0;
};

TEST_F(GainHeroLayerTest, EachStepWaitsForATap) {
  const auto reveal = open(false);
  stage.seconds(0.5);
  // The 4 seconds that follow bring nothing either: the early tap is dropped, not kept for later.
  tapAndWait();  // too early
  EXPECT_FALSE(AnsDataManager::getInstance().getFrontCanShowBroadcast());
  EXPECT_FALSE(QKUI::getChildByName(*reveal, "mid_pnl"));
  tapAndWait();
  EXPECT_EQ(AnsDataManager::getInstance().getFrontCanShowBroadcast(), "news");
  ASSERT_TRUE(QKUI::getChildByName(*reveal, "mid_pnl"));
  EXPECT_EQ(textOf(*reveal, "label_name"), "姜子牙");
  tapAndWait();
  EXPECT_FALSE(QKUI::getChildByName(*reveal, "mid_pnl"));
  const Node& rays = *QKUI::need(*reveal, "node_hero_place").parent();
  EXPECT_EQ(pictureOf(rays, "light"), "gain_rays_5.png") << "an orange card";
  stage.tap(QKUI::need(*reveal, "button_sure"));
  // The second tap must not run the callback again, so finished stays at 1.
  stage.tap(QKUI::need(*reveal, "button_sure"));
  stage.seconds(1);
  EXPECT_EQ(finished, 1);
  EXPECT_FALSE(reveal->parent());
}

TEST_F(GainHeroLayerTest, ACardThatThePlayerHasTurnsIntoSouls) {
  const auto reveal = open(true);
  stage.seconds(2);
  tapAndWait();
  tapAndWait();
  EXPECT_FALSE(QKUI::getChildByName(*reveal, "button_sure"));
  tap(scene(), "button_sure");
  EXPECT_EQ(finished, 1);
  EXPECT_FALSE(reveal->parent());
}

}  // namespace
}  // namespace plorx
