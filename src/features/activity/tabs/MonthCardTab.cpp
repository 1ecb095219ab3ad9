// What the month card gives each day: tiles that a tap claims.
#include "features/activity/tabs/ActivityTab.h"
#include "features/activity/tabs/Pages.h"
#include "features/vip/VipData.h"
#include "startup/PictureLoading.h"
#include "ui/ScreenTools.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

// The tiles depend on whether the event is open, which showTiers could read but tapped could not,
// so it is kept in m_isOpen.
class MonthCardTab : public ActivityTab {
 public:
  explicit MonthCardTab(int type) : ActivityTab("1activity/yuekafuli", type) {
    refreshOn(kRechargeEvent);
    ui["button_buy"].bindBTN("购买月卡", [] { load_dlg_res("dlg_cz", openTopUp); });
  }

 private:
  void showTitle(const RewardEvent& event) override {
    ActivityTab::showTitle(event);
    // refresh calls showTitle before showTiers, so the tiles already see the new value. A claim
    // draws only the tiles and keeps this one.
    m_isOpen = event.isOpen;
  }

  void showTiers(const RewardEvent& event) override {
    std::vector<RewardTier> tiers = event.tiers;
    sortForClaim(tiers);
    ui["lv_content"].clear();
    for (const RewardTier& tier : tiers) {
      // A tile shows the first reward, so a tier without any gets no tile.
      if (!tier.rewards.empty()) showTile(ui["lv_content"].addItem(ui["node_item"]), tier);
    }
  }

  void showTile(const View& tile, const RewardTier& tier) {
    const auto [item, count] = tier.rewards.front();
    ItemIcon& icon = tile["node_pos"].put(ItemIcon::create(item, count));
    tile["label_name"].setText(icon.getItemName());
    // While the event is closed each tile looks as if it were waiting, even one already claimed:
    // grey and without its mark.
    const int status = m_isOpen ? tier.status : REWARD_WAITING;
    tile["image_yes"].setVisible(status == REWARD_CLAIMED);
    tile["label_tap"].setVisible(status == REWARD_CLAIMABLE);
    if (status == REWARD_WAITING) greyOut(icon);
    View(icon).showEffect("qd_wp", status == REWARD_CLAIMABLE);
    // Keeps a copy of the tier, as the sorted list is gone once showTiers returns.
    icon.addClickCallback([this, tier](ItemIcon&) { tapped(tier); });
  }

  // Goes by the tier's own status, not the look of the tile. A claimed tile does nothing.
  void tapped(const RewardTier& tier) {
    if (!m_isOpen) return tell("txt_shop_desc_9");
    if (tier.status == REWARD_WAITING) tell("txt_activity_desc_42");
    if (tier.status == REWARD_CLAIMABLE) claim(ActivityData::CLAIM, tier);
  }

  bool m_isOpen = false;
};

}  // namespace

Ref<Window> monthCardPage(int type) { return make<MonthCardTab>(type); }

}  // namespace plorx
