/*
 * Shows what a card needs for its next rank, lets the player absorb the materials one by one and
 * then advance. refresh() draws from needs(): an empty result means the highest rank and leaves
 * only one head to draw. A tap on a material acts on the state that material has at that moment.
 * advance() insists on absorbed materials itself, but leaves souls, wakan and element level to the
 * server, whose error codes are turned into hints; a success opens a dialog with the gains from
 * the answer.
 */
#include <algorithm>

#include "features/cards/CardPages.h"
#include "msgcard.pb.h"
#include "player/CardGrowth.h"
#include "player/Holdings.h"
#include "player/ItemTypes.h"
#include "records/HeroData.h"
#include "runtime/ErrorCodes.h"
#include "tables/GameData.h"
#include "ui/dialogs/Dialog.h"
#include "ui/Tell.h"
#include "widgets/Answering.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/popups/ComplexLayer.h"

namespace plorx {
namespace {

// Fills a "card/rankHead": the head in the frame of a rank.
void showHead(const View& head, int cardId, int rank) {
  head["image_head"].setPicture(headPicture(cardId));
  head["image_frame"].setPicture(rankFrame(rank));
  head["label_rank"].setText(fill(txt("txt_card_rank_fmt"), rank, GameData::maxXianJie));
}

class RankResultDialog : public Dialog {
 public:
  RankResultDialog(const HeroData& card, const MsgAttrList& gains) : Dialog("card/rankResult") {
    // The card has already risen when this dialog is built, so its own rank is the new one: a card
    // now at rank 4 shows 3 before and 4 after.
    showHead(ui["head_before"], card.getObjectId(), card.XianJie - 1);
    showHead(ui["head_after"].showEffect("jpkuang"), card.getObjectId(), card.XianJie);
    showRankedName(ui["label_card"], card);
    showMainAttributes(ui["gains"], ui["sample"], 1, [&](const View& row, int attribute) {
      // The value comes from the card, the gain from the answer. An attribute the answer does not
      // mention gets an empty gain instead of a zero.
      const auto gain = std::ranges::find(gains.key_value(), attribute, &MsgAttrUnit::attr_key);
      row["label_value"].setText(card.getObjectAttrReadOnly(attribute));
      row["label_gain"].setText(gain == gains.key_value().end() ? ""
                                                                : fill("+%d", gain->attr_value()));
    });
    bindClose("confirm_btn", "确定");
  }
};

class RankPage : public CardPage {
 public:
  explicit RankPage(int cardId) : CardPage("card/rank", cardId) {
    ui["button_advance"].bindBTN("升阶", [this] { advance(); });
  }

  void refresh() override {
    const HeroData& hero = card();
    const std::optional<RankNeeds> next = needs();
    ui["node_next"].setVisible(next.has_value());
    ui["node_highest"].setVisible(!next);
    // The rest of the method reads from next, which is empty here, so the page ends with the
    // single head.
    if (!next) return showHead(ui["head_highest"], m_cardId, hero.XianJie);

    showHead(ui["head_now"], m_cardId, hero.XianJie);
    showHead(ui["head_next"], m_cardId, hero.XianJie + 1);
    showMainAttributes(ui["gains"], ui["sample"], 1, [&](const View& row, int attribute) {
      row["label_gain"].setText(fill("+%d", nextRankGain(hero, attribute)));
    });
    size_t index = 0;
    for (const View& place : ui.all("material_")) {
      place.setVisible(index < next->materials.size());
      // The visibility set just above doubles as the bounds check for index: with 4 materials the
      // first 4 places are filled and later ones stay hidden without touching the list.
      if (place->visible()) showMaterial(place, next->materials[index++]);
    }
    showHeld(ui["label_wakan"], ownedAmount(ITEM_TYPE_WAKAN), next->wakan);
    showHeld(ui["label_souls"], ownedAmount(next->soulItem), next->souls);
    showHeld(ui["label_element"], hero.wuXingDengJi, next->elementLevel);
  }

 private:
  std::optional<RankNeeds> needs() const {
    return rankNeeds(GameData::getInstance(), m_cardId, card().XianJie);
  }

  void showMaterial(const View& place, int material) {
    struct Look {
      const char* words;
      uint32_t color;
    };
    // Indexed by the number of the MaterialState, so the rows must keep the order of that enum,
    // and a new state needs a row here.
    static constexpr Look kLooks[] = {{"txt_card_absorbed", 0xA8B0C0},
                                      {"txt_card_absorb", 0x8FD6A0},
                                      {"txt_card_makeable", 0xF0C568},
                                      {"txt_card_missing", 0xFF6A4D}};
    const MaterialState state = materialState(card(), material);
    const Look& look = kLooks[static_cast<int>(state)];
    const ItemIcon& icon = place["node_icon"].put(ItemIcon::create(material));
    place["label_name"].setText(icon.getItemName());
    place["label_state"].setText(txt(look.words)).setColor(Color::rgb(look.color));
    place["image_veil"].setVisible(state != MaterialState::Absorbed);
    place["image_tick"].setVisible(state == MaterialState::Absorbed);
    // The red point marks the two states in which a tap can bring the player forward: absorbing a
    // held material or making one.
    place["red_point"].setVisible(state == MaterialState::Held || state == MaterialState::Makeable);
    place["panel_material"].bindTouch("材料", [this, material] { tapMaterial(material); });
  }

  void tapMaterial(int material) {
    // The state is asked again at the tap instead of being kept from the drawing, so a material
    // that was absorbed or used up since then is treated as what it is now.
    switch (materialState(card(), material)) {
      case MaterialState::Absorbed:
        return;
      case MaterialState::Held:
        return CardData::getInstance().reqCardOpt(
            CardData::ABSORB, {.card_id = m_cardId, .item_id = material}, onAnswer({}));
      case MaterialState::Makeable:
        // The callback is made before the popup exists, so it cannot hold the popup itself. It
        // looks it up through m_synthesis when it runs, which has been set by then.
        m_synthesis = &popup<ComplexLayer>(material + kFragmentOffset,
                                           Callback<>{this, [this] { m_synthesis->close(); }});
        return;
      case MaterialState::Missing:
        return showObtainWays(material);
    }
  }

  void advance() {
    const std::optional<RankNeeds> next = needs();
    if (!next) return;
    // One material that is not absorbed is enough to stop here, before anything is sent.
    for (const int material : next->materials) {
      if (materialState(card(), material) == MaterialState::Absorbed) continue;
      return tell("txt_card_absorb_first");
    }
    const auto advanced = [this] {
      // The card and the answer are read only when the reply has come, which is what lets the
      // dialog show the new rank.
      popup<RankResultDialog>(card(), CardData::getInstance().getAnsMsg().add_attr_list());
    };
    const auto spiritShort = [] { showObtainWays(ITEM_TYPE_WAKAN); };
    // The item, and below it the level, are copied into the handlers, because next is a local that
    // is gone when the answer arrives.
    const auto soulsShort = [item = next->soulItem] { showObtainWays(item); };
    const auto trainFirst = [level = next->elementLevel] {
      TipsHelper::createPopTipsView(fill(txt("txt_card_needs_element_fmt"), level));
    };
    ask(CardData::STAGE_UP,
        onAnswer(advanced,
                 answering({{errorcodes::ERROR_CARD_STAGE_UP_LESS_WAKAN, spiritShort},
                            {errorcodes::ERROR_CARD_STAGE_UP_LESS_SOUL, soulsShort},
                            {errorcodes::ERROR_CARD_STAGE_UP_ELEMENT_LEVEL, trainFirst}})));
  }

  Weak<Window> m_synthesis;
};

}  // namespace

Ref<CardPage> makeRankPage(int cardId) { return make<RankPage>(cardId); }

}  // namespace plorx
