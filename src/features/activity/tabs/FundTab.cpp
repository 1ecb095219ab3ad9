// The growth fund: bought once, it pays at each of its team levels.
#include "features/activity/tabs/ActivityTab.h"
#include "features/activity/tabs/Pages.h"
#include "msgfund.pb.h"
#include "player/ItemTypes.h"
#include "runtime/Bounded.h"
#include "runtime/ErrorCodes.h"
#include "ui/TipsHelper.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

const MsgAnsFund& heldFund() { return ActivityData::getInstance().getAnsMsg(); }
// A step pays its first reward. It must have at least one, or front() has nothing to read.
int goldOf(const RewardTier& step) { return step.rewards.front().count; }

// The tiers come from the common reward event, but the price, the VIP level and whether it is
// bought are read from the held fund message. Both must be up to date before it is drawn.
class FundTab : public ActivityTab {
 public:
  explicit FundTab(int type) : ActivityTab("1activity/grow", type) {
    ui["button_buy"].bindBTN("购买", [this] { askToBuy(); });
  }

 private:
  // Takes the place of the base title, so no event time is shown here.
  void showTitle(const RewardEvent& event) override {
    // Without opt no answer is held, and the price would mean nothing. The check matters after a
    // refusal too, when the base still calls refresh to show what is held.
    if (!heldFund().has_opt()) return;
    int total = 0;
    // Counts each step, claimed or not: steps of 100, 200 and 300 promise 600.
    for (const RewardTier& step : event.tiers) total = boundedSum(total, goldOf(step));
    const View offer = ui["node_offer"].setVisible(true);
    lineUp({offer["label_desc_1"],
            showPrice(offer["label_cost"], ITEM_TYPE_GOLD_VALUE, heldFund().cost()),
            offer["image_cost"], offer["label_desc_2"]});
    lineUp({offer["label_desc_3"], offer["label_total"].setText(total), offer["label_desc_8"]});
    ui["label_buy_count"].setText(fill(txt("txt_activity_desc_14"), event.reached));
    // 1 means bought. Otherwise the button is left as it is.
    if (heldFund().is_buy() != 1) return;
    const View button = ui["button_buy"].setEnabled(false);
    button["label_title"].setVisible(false);
    button["lable_buyed"].setVisible(true);
  }

  void showTiers(const RewardEvent& event) override {
    if (!heldFund().has_opt()) return;
    // sortForClaim reorders what it is given, and the event is const, so a copy is sorted.
    std::vector<RewardTier> steps = event.tiers;
    sortForClaim(steps);
    ui["lv_award"].clear();
    for (const RewardTier& step : steps) showStep(ui["lv_award"].addItem(ui["node_award"]), step);
  }

  // A waiting step has a grey gift and title, a claimable one glows, and a claimed one shows its
  // mark in place of the amount.
  void showStep(const View& card, const RewardTier& step) {
    const bool waits = step.status == REWARD_WAITING, claimed = step.status == REWARD_CLAIMED;
    card["label_name"].setText(std::to_string(step.need) + txt("txt_activity_desc_8"));
    card["image_title"].setPicture(waits ? "img_zj_diban_geay.png" : "img_zj_diban.png");
    card["label_count"].setText(goldOf(step));
    for (const char* part : {"label_count", "label_desc", "image_xianyu"}) {
      card[part].setVisible(!claimed);
    }
    card["image_state"].setVisible(claimed);
    card["image_glow"].setVisible(step.status == REWARD_CLAIMABLE);
    const View gift = card["image_gift"].setGrey(waits);
    // Only a claimable gift takes a tap. The cards are made anew by each showTiers, so a claimed
    // step does not keep its old binding.
    if (step.status != REWARD_CLAIMABLE) return;
    gift.bindTouch("领取", [this, step] { claim(ActivityData::CLAIM_FUND, step); });
  }

  void askToBuy() {
    using enum ActivityData::Refusal;
    const ActivityData::Refusal refusal = ActivityData::getInstance().refusesFund();
    if (refusal == VipLevel) {
      TipsHelper::createPopTipsView(fill(txt("txt_activity_desc_57"), heldFund().vip_level()));
    }
    if (refusal == Gold) CCMessageBoxForErrno(errorcodes::ERROR_GOLD_LESS);
    // Any refusal ends here, also one without a message above.
    if (refusal != None) return;
    const auto buy = [this] {
      // Once bought, the whole page is refreshed and not just the steps, as it is showTitle that
      // closes the button. An outdated page asks for its state again.
      ActivityData::getInstance().sendReq(
          ActivityData::BUY_FUND, 0,
          onAnswer([this] { refresh(); }, outdated([this] { query(); })));
    };
    // The price and words are taken when he taps; nothing is sent until he agrees and buy runs.
    askToSpend({txt("txt_activity_desc_41"),
                heldFund().cost(),
                txt("txt_xian_yu"),
                {plainWords(txt("txt_activity_desc_11") + "?")},
                {}},
               {this, buy});
  }
};

}  // namespace

Ref<Window> fundPage(int type) { return make<FundTab>(type); }

}  // namespace plorx
