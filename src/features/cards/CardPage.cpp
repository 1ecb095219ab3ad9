/*
 * Gives the pages of the card detail what they share: finding the card, sending its requests and
 * drawing common labels. Cards are looked up by id at each use instead of being kept. ownCard()
 * throws where isCardThere() is false, so a screen that stays open while the cards change asks
 * isCardThere() first.
 */
#include "features/cards/CardPage.h"

#include "engine/base/Guard.h"
#include "player/CardDataManager.h"
#include "player/Holdings.h"
#include "records/HeroData.h"
#include "tables/AttributeTexts.h"
#include "ui/Grid.h"
#include "ui/QKTool.h"
#include "widgets/cards/CardLooks.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Price.h"

namespace plorx {

const HeroData& ownCard(int cardId) {
  const HeroData* card = CardDataManager::sharedManager().getKaPaiById(cardId);
  if (!card) throw ScriptError(fill("the player has no card %d", cardId));
  return *card;
}

bool isCardThere(int cardId) {
  return CardDataManager::sharedManager().getKaPaiById(cardId) != nullptr;
}

void CardPage::ask(CardData::Opt opt, const Reply& reply) const {
  CardData::getInstance().reqCardOpt(opt, {.card_id = m_cardId}, reply);
}

void showObtainWays(int itemId) { PopupWindow::open(itemId, ownedAmount(itemId)); }

void showRankedName(const View& label, const HeroData& card) {
  label.setText(rankedName(card)).setColor(qualityColor(HeadIcon::frameOfStage(card.XianJie)));
}

void showHeld(const View& label, int held, int needed) {
  // Held 3 of 5 is short, 5 of 5 is not. With 0 needed, words replace the numbers.
  label
      .setText(needed > 0 ? isMoreThanTenThousand(held) + "/" + isMoreThanTenThousand(needed)
                          : txt("txt_card_none_needed"))
      .setColor(held < needed ? kShortColor : Color::rgb(0x8FD6A0));
}

void showMainAttributes(const View& place, const View& sample, int columns,
                        const std::function<void(const View&, int)>& fill) {
  // A row's index picks its attribute here, so this is the order of the rows.
  static constexpr std::array kMain{ENM_ATTR_PHY_ATK, ENM_ATTR_MAG_ATK, ENM_ATTR_PHY_DEF,
                                    ENM_ATTR_MAG_DEF, ENM_ATTR_HP};
  // `fill` is the caller's function here and hides the text function of that name.
  const auto fillRow = [&](const View& row, int index) {
    const int attribute = kMain.at(static_cast<size_t>(index));
    row["label_name"].setText(attributeName(attribute));
    fill(row, attribute);
  };
  fillGrid(place, sample, columns, kMain.size(), fillRow, 2);
}

}  // namespace plorx
