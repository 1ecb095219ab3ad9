/*
 * Shows the pieces that a card wears, slot by slot, and lets the player change them. The page puts
 * on or takes off everything in one request, or opens a layer for one slot with the worn piece and
 * the candidates. Both look up the card and its pieces again at each redraw, since an answer may
 * have changed them. A change made in the slot layer closes it once the answer is there.
 */
#include "engine/scene/Subject.h"
#include "features/cards/CardPages.h"
#include "features/forge/Forge.h"
#include "msgequip.pb.h"
#include "player/CardGrowth.h"
#include "player/EquipDataUnit.h"
#include "player/ItemTypes.h"
#include "player/Modules.h"
#include "records/HeroData.h"
#include "tables/GameData.h"
#include "ui/Grid.h"
#include "ui/ScreenTools.h"
#include "ui/Tell.h"
#include "widgets/guide/CPlotLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/lists/MyUIWidget.h"

namespace plorx {
namespace {

int defaultOf(int cardId, int slot) { return defaultPiece(GameData::getInstance(), cardId, slot); }

// Icon, name and power, in a cell that has a panel over them for the tap.
void showPiece(const View& cell, const EquipDataUnit& piece) {
  ItemIcon& icon = cell["node_icon"].put(ItemIcon::create(piece.item_id));
  icon.showStrengthLevel(piece.unit().strenth_level());
  cell["label_name"].setText(icon.getItemName()).setColor(qualityColor(icon.getItemQuality()));
  cell["label_note"].setText(fill(txt("txt_card_power_fmt"), piece.unit().element_fighting()));
}

// One slot: what the card wears there, and what it could.
class EquipSlotLayer : public Screen {
 public:
  EquipSlotLayer(int cardId, int slot)
      : Screen("card/slot"),
        m_cardId(cardId),
        m_slot(slot),
        m_grid(GridView::create(ui["list"], ui["sample"], 1)) {
    bindClose("button_close", "关闭");
    ui["label_title"].setText(slotName(slot));
    ui["button_middle"].setVisible(false);
    ui["button_left"].setText(txt("txt_card_take_off")).bindBTN("卸下", [this] {
      // Looked up at the tap, not when the button is bound; an empty slot sends nothing.
      if (const EquipDataUnit* piece = worn()) change(CardData::TAKE_OFF, piece->item_key);
    });
    ui["button_right"].setText(txt("txt_card_forge")).bindBTN("铸炼", [this] { forge(); });
    ui["button_obtain"].bindBTN("获取", [=] { showObtainWays(defaultOf(cardId, slot)); });
    refresh();
    for (const char* event : {kEquipmentEvent, kCardsChangedEvent, kForgePagesClosedEvent}) {
      on(event, [this] {
        // The card is checked in the deferred call itself, because refresh() would throw for one
        // that is gone.
        ui.after("refresh", 0, [this] { isCardThere(m_cardId) ? refresh() : close(); });
      });
    }
  }

 private:
  const EquipDataUnit* worn() const { return wornPiece(ownCard(m_cardId), m_slot); }

  void refresh() {
    ui["label_nothing_worn"].setVisible(!worn());
    const View detail = ui["node_container"].setVisible(worn());
    // Hiding the container is not enough for an empty slot: the detail is built from the piece,
    // and worn() is null then.
    if (worn()) MyUIWidget::createItemDetailNode1(detail.node(), *worn());

    const auto pieces = candidatesFor(ownCard(m_cardId), m_slot);
    ui["node_no_candidate"].setVisible(pieces.empty());
    m_grid->show(pieces, [this](const View& cell, const Ref<EquipDataUnit>& piece, int) {
      cell->attach<Subject>().id = piece->item_key;
      showPiece(cell, *piece);
      const bool fits = canWear(ownCard(m_cardId), piece->item_id);
      const std::string level = fill(txt("txt_card_needs_level_fmt"), piece->equip_level);
      cell["label_level"].setText(level).setVisible(!fits);
      if (!fits) greyOut(cell["node_icon"].node());
      // A grey piece can still be tapped and then answers with the level it needs, the same words
      // as on its label.
      cell["panel_wear"].bindTouch("穿戴", [this, fits, level, key = piece->item_key] {
        fits ? change(CardData::PUT_ON, key) : TipsHelper::createPopTipsView(level);
      });
    });
  }

  void change(CardData::Opt opt, int key) {
    CardData::getInstance().reqCardOpt(opt, {.card_id = m_cardId, .equip_key = key},
                                       onAnswer([this] { close(); }));
  }

  void forge() const {
    if (!worn() || refuseLocked(MODULE_ZL_QH)) return;
    std::vector<int> keys;
    // Only keys above 0 stand for a piece: {12, 0, 7} goes on as {12, 7}.
    std::ranges::copy_if(ownCard(m_cardId).zhuangbeiKey, std::back_inserter(keys),
                         [](int key) { return key > 0; });
    // The forge gets all worn pieces, not just the one of this slot, whose key goes along
    // separately.
    openForgePages(keys, 1, worn()->item_key);
  }

  const int m_cardId, m_slot;
  Ref<GridView> m_grid;
};

class EquipPage : public CardPage {
 public:
  explicit EquipPage(int cardId) : CardPage("card/equipment", cardId) {
    ui["button_all_on"].bindBTN("一键装备", [this] {
      ask(CardData::EQUIP_ALL,
          endingGuide(*this, ForceType_wearEquip, tellIfUnchanged("txt_card_no_better_piece")));
    });
    ui["button_all_off"].bindBTN("一键卸下", [this] {
      ask(CardData::UNEQUIP_ALL, onAnswer(tellIfUnchanged("txt_card_not_worn")));
    });
  }

  void refresh() override {
    // Runs over the item types from weapon to necklace, so these have to stay consecutive and
    // match the numbers of the "slot_" nodes.
    for (int slot = ITEM_TYPE_WEAPON; slot <= ITEM_TYPE_NECKLACE; ++slot) {
      const View cell = ui.at("slot_", slot);
      if (const EquipDataUnit* piece = wornPiece(card(), slot)) {
        showPiece(cell, *piece);
      } else {
        // An empty slot shows its default piece in grey, under the slot's name instead of the
        // piece's.
        greyOut(cell["node_icon"].put(ItemIcon::create(defaultOf(m_cardId, slot))));
        cell["label_name"].setText(slotName(slot)).setColor(kEmpty);
        cell["label_note"].setText(txt("txt_card_not_worn"));
      }
      cell["red_point"].setVisible(hasBetterPiece(card(), slot));
      cell["panel_open"].bindTouch("装备", [this, slot] { open(slot); });
    }
  }

  void lead() override {
    // Without a piece to recommend there is no step to point at, so the guide is reported and the
    // plot left out.
    if (!checkEquipRedTips(card())) return reportIfCurrent(ForceType_wearEquip);
    // The finger waits for the plot's callback, so the two do not compete for the player.
    CPlotLayer::createCPlotLayer(GuideManager::getInstance().getPlotId(ForceType_wearEquip),
                                 {this, [this] { pointAt(ui["button_all_on"]); }});
  }

 private:
  static constexpr Color kEmpty = Color::rgb(0xA8B0C0);

  // Else nothing would answer the tap.
  View::Call tellIfUnchanged(const char* words) const {
    // Built at the tap, so `before` holds the keys from before the request; equal keys when the
    // answer comes mean that nothing moved. `words` is kept as a pointer and must outlive the
    // request, as the literals passed here do.
    return [this, words, before = card().zhuangbeiKey] {
      if (card().zhuangbeiKey == before) tell(words);
    };
  }

  void open(int slot) const {
    // With neither a worn piece nor a candidate the layer would have nothing to show, so the ways
    // to get a piece open at once.
    if (wornPiece(card(), slot) || !candidatesFor(card(), slot).empty()) {
      popup<EquipSlotLayer>(m_cardId, slot);
    } else {
      showObtainWays(defaultOf(m_cardId, slot));
    }
  }
};

}  // namespace

Ref<CardPage> makeEquipPage(int cardId) { return make<EquipPage>(cardId); }

}  // namespace plorx
