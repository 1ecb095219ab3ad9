// The treasure bowl: each draw costs more than the last, and gives back more than it costs.
#include "engine/controls/ScrollView.h"
#include "features/activity/ActivityData.h"
#include "features/activity/ActivityViews.h"
#include "features/activity/tabs/Pages.h"
#include "msgtreasure.pb.h"
#include "player/ItemTypes.h"
#include "ui/QKUI.h"
#include "ui/TipsHelper.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

const MsgAnsTreasure& heldBowl() { return ActivityData::getInstance().getTreasureMsg(); }

// A draw passes through askToDraw, which sends it and puts up layer_mask, then growBox and
// burstBox, which shows the win and takes the mask away. The log and the next cost are drawn anew
// when the answer comes, while the box is still growing.
class BowlTab : public Screen {
 public:
  BowlTab() : Screen("1activity/jubaopen") {
    ui["button_gold"].bindBTN("聚宝", [this] { askToDraw(); });
    ui["image_up"].bindTouch("回到顶部", [this] { log().jumpToTop(); });
    query();
  }

 private:
  void query() {
    ActivityData::getInstance().sendTreasureReqS2C(ActivityData::QUERY, {}, toShow([this] {
                                                     showTitle();
                                                     showState();
                                                   }));
  }

  ScrollView& log() const { return ui["lv_content"].as<ScrollView>(); }

  void showTitle() const {
    const int start = heldBowl().start_second(), end = heldBowl().end_second();
    // A start or end of 0 means there is no event to take part in, so the button is closed as
    // well.
    showEventTime(ui, start, end, start != 0 && end != 0);
    if (start == 0 || end == 0) showDone();
  }

  void showState() {
    if (!heldBowl().log_list().empty()) {
      ui["lv_content"].clear();
      for (const MsgTreasureLog& win : heldBowl().log_list()) {
        const View row = ui["lv_content"].addItem(ui["node_item"]);
        row["label_name"].setText(win.name());
        row["label_num"].setText(QKUI::semplifyNum(win.gold()));
      }
      // The wins stand in the order of the message, so this shows the last of them. image_up leads
      // back to the first.
      log().jumpToBottom();
    }
    const ActivityData::Draw next = ActivityData::getInstance().nextDraw();
    showPrice(ui["label_sumeNum"], ITEM_TYPE_GOLD_VALUE, next.cost, QKUI::semplifyNum(next.cost));
    ui["label_lessNum"].setText(QKUI::semplifyNum(next.least));
    // A cost now stands on the page, so askToDraw may ask the held data whether a draw is
    // possible.
    m_costShown = true;
    if (!next.left) showDone();
  }

  // Nothing in this class enables the button again, so it stays closed for the life of the page.
  void showDone() const {
    const View button = ui["button_gold"].setEnabled(false);
    button["label_title"].setVisible(false);
    button["lable_buyed"].setVisible(true);
  }

  void askToDraw() {
    using enum ActivityData::Refusal;
    ActivityData& data = ActivityData::getInstance();
    // Before the first answer there is no cost that he could have seen, so the tap counts as
    // Unknown and sends nothing.
    const ActivityData::Refusal refusal = m_costShown ? data.refusesDraw() : Unknown;
    if (refusal == VipLevel) {
      TipsHelper::createPopTipsView(fill(txt("txt_shop_desc_12"), heldBowl().vip_level()));
    }
    if (refusal == Gold || refusal == Unknown) {
      TipsHelper::createPopTipsView(txt("txt_shop_desc_11") + "！！！");
    }
    // Each refusal ends here, whether or not it had words above.
    if (refusal != None) return;
    const auto won = [this] {
      // The win is read once and passed by value through both animations, so a later answer cannot
      // change the amount shown at their end.
      growBox(heldBowl().gold_num());
      showState();
    };
    // No animation runs after a refusal, so the mask has to be taken away here.
    const auto refused = [this](int code) {
      ui["layer_mask"].setVisible(false);
      CCMessageBoxForErrno(code);
    };
    data.sendTreasureReqS2C(ActivityData::CLAIM, {},
                            onAnswer(won, outdated([this] { query(); }, refused)));
    ui["layer_mask"].setVisible(true);
  }

  void growBox(int win) {
    ui["image_box_icon"].setVisible(true);
    ui.onFrameEvent("grown", [this, win] { burstBox(win); }).play("grow");
  }

  // A new burst is added for each draw and removes itself at its end. The mask goes last, after
  // the award is up.
  void burstBox(int win) {
    const View burst = ui["node_burst"].addLayout("1activity/treasureBoxEffect");
    burst.play(0, 18).onFrameEvent("end", [this, burst, win] {
      burst->removeFromParent();
      ui["image_box_icon"].setVisible(false);
      showAward({{ITEM_TYPE_GOLD_VALUE, win}});
      ui["layer_mask"].setVisible(false);
    });
  }

  // Set by showState and not taken back: a later query leaves the page usable with the cost it
  // shows.
  bool m_costShown = false;
};

}  // namespace

Ref<Window> bowlPage(int) { return make<BowlTab>(); }

}  // namespace plorx
