/*
 * Checks the popups that list rewards: how their icons are arranged, and what the button and the
 * sound do. The fixture's open fills a CommonAwardLayer in the order it needs, with the type and
 * the items before reloadData, and waits until the icons have appeared. Then rows reads the
 * arrangement from where the icons really stand, without knowing the layout's nodes.
 */
#include <gmock/gmock.h>

#include "engine/controls/ListView.h"
#include "names/audio_sys.h"
#include "PlayerStage.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/popups/CommonAwardLayer.h"
#include "widgets/popups/CommonPreview.h"

namespace plorx {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class RewardsTest : public PlayerStage {
 protected:
  Ref<CommonAwardLayer> open(const std::vector<int>& ids, CommonAwardLayer::Type type) {
    const auto popup = CommonAwardLayer::create();
    popup->setType(type);
    for (const int id : ids) popup->appendAwardItem({id, 5});
    popup->reloadData();
    show(popup, {0, 0});
    stage.seconds(1);  // they appear one after the other
    return popup;
  }
  // Icons in each row, from the top.
  std::vector<int> rows(const Node& popup) {
    // The key is an icon's height on the screen, rounded so that tiny differences do not split a
    // row. As y grows upwards, the greatest key comes first, which is the top row.
    std::map<float, int, std::greater<>> counts;
    const std::function<void(const Node&)> look = [&](const Node& node) {
      if (dynamic_cast<const ItemIcon*>(&node)) ++counts[std::round(node.worldBox().y)];
      // Goes through the whole tree of this popup, so popups opened earlier in the same test are
      // not counted.
      for (const auto& child : node.children()) look(*child);
    };
    look(popup);
    std::vector<int> found;
    for (const auto& [y, count] : counts) found.push_back(count);
    return found;
  }
};

TEST_F(RewardsTest, UpToTenItemsHavePlacesAndMoreStandInRowsOfFive) {
  const auto items = [](size_t count) { return std::vector<int>(count, 22002); };
  const auto claim = CommonAwardLayer::eLINGQU;
  EXPECT_THAT(rows(*open(items(1), claim)), ElementsAre(1));
  EXPECT_THAT(rows(*open(items(10), claim)), ElementsAre(5, 5));
  EXPECT_THAT(rows(*open(items(11), claim)), ElementsAre(5, 5, 1));
  std::vector<int> withGaps = items(9);
  // The list has 12 ids, but the two zeros are no items. Ten remain, which is still the
  // arrangement with fixed places: two rows of five.
  withGaps.insert(withGaps.end(), {0, 0, 22003});
  EXPECT_THAT(rows(*open(withGaps, claim)), ElementsAre(5, 5));
  EXPECT_THAT(rows(*open({}, claim)), ElementsAre());
  EXPECT_TRUE(stage.errors.empty());
}

TEST_F(RewardsTest, APreviewsRowStandsAboutItsMiddle) {
  const auto places = [&](std::vector<CommonPreview::Entry> entries) {
    std::vector<float> found;
    const auto preview = CommonPreview::create(entries);
    for (const auto& icon : QKUI::need(*preview, "node_place").children()) {
      found.push_back(icon->position().x);
    }
    return found;
  };
  EXPECT_THAT(places({{22002, 1}}), ElementsAre(0));
  // The icons are 98 apart, so two of them stand half of that to either side of 0.
  EXPECT_THAT(places({{22002, 1}, {22003, 2}}), ElementsAre(-49, 49));
}

TEST_F(RewardsTest, TheButtonCallsBackAndCloses) {
  const auto preview = open({22002}, CommonAwardLayer::eYULAN);
  EXPECT_THAT(sound.played, Not(Contains(res::lingqu_mp3)));
  bool shown = false;
  // The callback notes whether the popup still has a parent, which proves that it runs before the
  // closing.
  preview->setBtnClickCallback({preview.get(), [&] { shown = preview->parent() != nullptr; }});
  // A preview puts its icons under pos_node and leaves up_pos_node empty.
  EXPECT_TRUE(QKUI::need(*preview, "up_pos_node").children().empty());
  EXPECT_FALSE(QKUI::need(*preview, "pos_node").children().empty());
  tap(*preview, "queding_btn");
  EXPECT_TRUE(shown);
  EXPECT_FALSE(preview->parent());
  // The same item opened as a claim plays the sound that the preview has left out.
  open({22002}, CommonAwardLayer::eLINGQU);
  EXPECT_THAT(sound.played, Contains(res::lingqu_mp3));
}

}  // namespace
}  // namespace plorx
