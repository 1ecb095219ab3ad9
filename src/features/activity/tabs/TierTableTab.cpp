// The two activities whose answers name the rows to show: sets of heroes, and the power ranking.
#include "engine/controls/Panel.h"
#include "features/activity/tabs/ActivityRankListLayer.h"
#include "features/activity/tabs/ActivityTab.h"
#include "features/activity/tabs/Pages.h"
#include "records/HeroData.h"
#include "tables/columns/ActivitiesTwo.h"
#include "ui/QKUI.h"
#include "ui/TableView.h"
#include "widgets/icons/FrameIcons.h"

namespace plorx {
namespace {

// Its button stays when the reward is claimed.
class TierRow : public TableItem<RewardTier> {
 public:
  explicit TierRow(Ref<Node> root) : TableItem(std::move(root)) {
    // Bound once in the constructor for the life of the row, so the handler carries no tier:
    // whoever receives the touch looks up the entry that the row shows at that moment.
    ui["button_get"].bindBTN("button_get", [this] { touched(); });
  }

 protected:
  // A waiting reward disables the button and shows label_noGet in place of the title. A claimable
  // one enables it with txt_ling_qu, and a claimed one disables it but keeps the title, now
  // txt_yi_ling_qu.
  void showButton(int status) const {
    const View button = ui["button_get"].setEnabled(status == REWARD_CLAIMABLE);
    button["label_title"]
        .setText(txt(status == REWARD_CLAIMED ? "txt_yi_ling_qu" : "txt_ling_qu"))
        .setVisible(status != REWARD_WAITING);
    button["label_noGet"].setVisible(status == REWARD_WAITING);
  }
};

class SetRow : public TierRow {
 public:
  explicit SetRow(Ref<Node> root) : TierRow(std::move(root)) {
    for (const View& place : m_places) {
      const Ref<Panel> icon = createCardIcon();
      icon->setScale(0.5f);
      icon->setTouches(Widget::Touches::Off);
      m_icons.emplace_back(place.put(icon));
    }
    ui["image_gift"].bindHold([this] { showNote(); }, [this] { hideNote(); });
  }
  // The note is opened as a popup, not as a child of the row, so a row that goes away during a
  // hold has to take it down itself.
  ~SetRow() override { hideNote(); }

  void setData(const RewardTier& set) override {
    setSubject(set.id);
    // The hero ids stand in consecutive columns from WJSJ_ID1, one for each place in the layout:
    // the third icon reads WJSJ_ID1 + 2. The column advances before the test for a missing card,
    // so a gap does not shift the heroes after it.
    int column = WJSJ_ID1;
    for (const View& icon : m_icons) {
      const HeroData* card = getCardData(set.row.whole(column++)).card;
      // An id without a card hides its icon and must skip the rest, which dereferences the card.
      if (icon.setVisible(card != nullptr); !card) continue;
      setCardData(icon.node(), *card);
      icon.setGrey(!card->getCardIsActivate());
      icon["level_lbl"].setVisible(card->heroLevel > 0);
    }
    ui["label_name"].setText(set.row.text(WJSJ_NAME));
    showButton(set.status);
  }

 private:
  void showNote() {
    // m_note has room for one note, so an earlier one goes before the pointer is overwritten.
    hideNote();
    const Ref<Node> root = QKUI::getUI("1commonresource/xiaoxinxitanchuang");
    const View note(*root), gift = ui["image_gift"];
    for (const char* unused : {"Text_1_0_0", "Text_1_0_0_0"}) note[unused].setVisible(false);
    note["Text_1"].setText(txt("txt_reward_details"));
    note["Text_1_0"].setText(entry().row.text(WJSJ_DESC));
    // The gift's position is relative to its parent, hence the parent converts it; the note then
    // stands 100 units off on both axes.
    root->setPosition(gift->parent()->convertToWorldSpace(gift->position()) + Vec2{100, 100});
    WindowsManager::popup(root);
    m_note = root.get();
  }

  void hideNote() {
    if (m_note) m_note->removeFromParent();
  }

  const std::vector<View> m_places = ui.all("node_place_");
  std::vector<View> m_icons;
  Weak<Node> m_note;
};

class PowerRow : public TierRow {
 public:
  using TierRow::TierRow;

  void setData(const RewardTier& tier) override {
    setSubject(tier.id);
    // Places 4 to 10 show "two" with both numbers, place 1 to 1 shows "one" with a single number,
    // and a tier for power shows pnl_fight with needFrom.
    const bool places = isForPlaces(tier), single = tier.needFrom == tier.need;
    showRowRewards(ui, awardsFrom(tier.rewards));
    showButton(tier.status);
    ui["label_noGet"].setVisible(tier.status == REWARD_WAITING);
    ui["label_title"].setText(txt(places ? "txt_power_rank_reached" : "txt_power_reached"));
    ui["pnl_fight"].setVisible(!places)["label_fight"].setText(tier.needFrom);
    ui["one"].setVisible(places && single)["label_num"].setText(tier.needFrom);
    ui["two"].setVisible(places && !single);
    const View last = single ? ui["label_num"] : ui["label_num2"].setText(tier.need);
    // This comes before the suffix is lined up below, because label_num2 may move here.
    lineUp({ui["label_num1"].setText(tier.needFrom), ui["label_to"], ui["label_num2"]});
    lineUp({last, ui["label_title_0"].setVisible(places)});
  }
};

template <class Item>
class TierTableTab : public ActivityTab {
 public:
  TierTableTab(std::string_view layout, int type) : ActivityTab(layout, type) {
    m_list->touchItemCallback_ = [this](Item& row, int) {
      claim(ActivityData::CLAIM, row.entry());
    };
  }

 private:
  void showTiers(const RewardEvent& event) override { m_list->showItems(event.tiers); }
  void showClaimed(const RewardEvent&) override { refresh(); }

  // Initialised ahead of the constructor's body, which already sets a callback on it.
  const Ref<TableView<Item>> m_list = TableView<Item>::create(ui["lv_content"], ui["node_item"]);
};

}  // namespace

Ref<Window> collectionPage(int type) {
  return make<TierTableTab<SetRow>>("1activity2/kapaishouji", type);
}

Ref<Window> powerPage(int type) {
  const auto page = make<TierTableTab<PowerRow>>("1activity2/zhanlipaihang", type);
  bindRanking(page->ui, type);
  return page;
}

}  // namespace plorx
