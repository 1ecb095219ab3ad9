// The reward for the first share.
#include "features/activity/ActivityData.h"
#include "features/activity/ActivityViews.h"
#include "features/activity/tabs/Pages.h"
#include "tables/columns/Activities.h"
#include "tables/GameData.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

// Reads the four items of the row with key 1. The rewards come from the table, so the page can
// show them without waiting for the server.
Awards shareRewards() {
  const Row row = GameData::getInstance().getact_share_conf_CSVFileCSVFile().getRowDataByKey(1);
  return awardsFrom(row.items(SHARE_CONF_item_id_1, 4));
}

class ShareTab : public Screen {
 public:
  ShareTab() : Screen("1activity/fenxiangyouli") {
    showGlowingRewards(ui, {"node_place_"}, shareRewards());
    // The button is bound once this answer has come, as its operation name depends on whether the
    // reward was taken.
    ActivityData::getInstance().sendShareReq(ActivityData::QUERY, {},
                                             toShow([this] { showButton(); }));
  }

 private:
  void showButton() {
    const bool taken = ActivityData::getInstance().isShareRewarded();
    ui["label_title"].setVisible(!taken);
    ui["lable_buyed"].setVisible(taken);
    ui["image_haved"].setVisible(taken);
    // He can go on sharing after the reward is taken; the captions and the name for the log
    // change. The callback draws the button again first, then shows the award.
    ui["button_buy"].bindBTN(taken ? "分享" : "第一次分享", [this] {
      ActivityData::getInstance().share({this, [this] {
                                           showButton();
                                           showAward(shareRewards());
                                         }});
    });
  }
};

}  // namespace

Ref<Window> sharePage(int) { return make<ShareTab>(); }

}  // namespace plorx
