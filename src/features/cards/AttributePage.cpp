/*
 * Shows a card's introduction and attribute values, and offers its rebirth. The rebirth takes two
 * requests: the first fetches a preview, the dialog shows its items and price, and only a
 * confirmation sends the second. The values are read from the card again on every refresh, so the
 * page keeps no copy that could grow old.
 */
#include "features/cards/CardPages.h"
#include "msgcard.pb.h"
#include "player/ItemTypes.h"
#include "records/HeroData.h"
#include "tables/AttributeTexts.h"
#include "tables/columns/Units.h"
#include "tables/Rows.h"
#include "ui/Grid.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Price.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

// Shows the items of the preview and the price; it sends nothing itself but calls `confirmed`.
class RebirthDialog : public Dialog {
 public:
  RebirthDialog(const Awards& items, int price, const Callback<>& confirmed)
      : Dialog("card/rebirth") {
    fillGrid(ui["list"], ui["sample"], 5, static_cast<int>(items.size()),
             [&](const View& cell, int index) {
               const AwardItemStruct& item = items[static_cast<size_t>(index)];
               cell.put(ItemIcon::create(item.item_id, item.item_count));
             });
    showPrice(ui["label_price"], ITEM_TYPE_GOLD_VALUE, price);
    bindClose("cancel_btn", "取消");
    bindAnswer("confirm_btn", "重生", [confirmed] { confirmed(); });
  }
};

// Who the card is, what it can do, and its rebirth.
class AttributePage : public CardPage {
 public:
  explicit AttributePage(int cardId) : CardPage("card/attributes", cardId) {
    const Row unit = unitRow(cardId);
    ui["label_intro"].setText(unit.text(KPJC_JieShao1));
    if (card().isProtagonist()) useRoomOfRebirth();
    ui["button_rebirth"].bindBTN(
        "重生", [this] { ask(CardData::REBIRTH_PREVIEW, onAnswer([this] { offerRebirth(); })); });
  }

  void refresh() override {
    std::vector<int> shown;
    for (int attribute = 1; attribute <= ENM_ATTR_NOW_MAX; ++attribute) {
      // A card's own pace is points in a second, not the rate that a bonus to it is.
      if (attribute == ENM_ATTR_MOVE_SPEED) continue;
      // Attributes without an info entry, or with a value of 0 or less, get no row.
      if (attributeInfo(attribute) && valueOf(attribute) > 0) shown.push_back(attribute);
    }
    const auto fillRow = [&](const View& row, int index) {
      const int attribute = shown[static_cast<size_t>(index)], value = valueOf(attribute);
      row["label_name"].setText(attributeName(attribute));
      row["label_value"].setText(amountText(attribute, value));
    };
    fillGrid(ui["list"], ui["sample"], 2, static_cast<int>(shown.size()), fillRow, 6);
  }

 private:
  // The protagonist's page has no rebirth button, so his list takes the size and place of
  // "list_and_button".
  void useRoomOfRebirth() {
    const View room = ui["list_and_button"];
    ui["list"]->setContentSize(room->contentSize());
    ui["list"]->setPosition(room->position());
    ui["button_rebirth"].setVisible(false);
  }

  int valueOf(int attribute) const { return card().getObjectAttrReadOnly(attribute); }

  void offerRebirth() {
    const MsgAnsCard& preview = CardData::getInstance().getAnsMsg();
    const Awards items = awardsOf(preview.item_list());
    // A preview without items ends here, before any price is shown.
    if (items.empty()) return tell("txt_card_is_fresh");
    // `items` is copied, as the award is shown after the second answer, when this function has
    // long returned.
    const auto confirmed = [this, items] {
      ask(CardData::REBIRTH, onAnswer([items] { showAward(items); }));
    };
    popup<RebirthDialog>(items, preview.recover_gold(), Callback<>{this, confirmed});
  }
};

}  // namespace

Ref<CardPage> makeAttributePage(int cardId) { return make<AttributePage>(cardId); }

}  // namespace plorx
