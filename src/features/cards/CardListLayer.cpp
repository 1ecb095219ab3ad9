/*
 * Lists the cards of one row or of all rows, owned or not, and acts on a tap. listedCards() builds
 * the order, refresh() stores it in m_cards and fills the grid from it, and choose() opens the
 * detail, activates the card or shows how to get its souls. Changed data, a new tab and a guide
 * all go through refresh(), so m_cards and the grid hold the same list.
 */
#include "features/cards/CardListLayer.h"

#include <algorithm>

#include "features/cards/CardInfoUI.h"
#include "features/cards/Cards.h"
#include "player/CardData.h"
#include "player/CardGrowth.h"
#include "player/GameRole.h"
#include "player/ItemData.h"
#include "records/HeroData.h"
#include "runtime/ErrorCodes.h"
#include "tables/columns/System.h"
#include "tables/GameData.h"
#include "ui/ModulesManager.h"
#include "widgets/cards/CardLooks.h"
#include "widgets/guide/Guidance.h"
#include "widgets/popups/GainHeroLayer.h"

namespace plorx {
namespace {

// The position less 1 is the row, so "tab_middle" is position 3 and row 2.
const std::vector<std::string> kTabs{"tab_all", "tab_front", "tab_middle", "tab_back"};

bool isListed(const HeroData& card, int row) {
  return isInPlay(card) && (row == 0 || card.positionPriority == row);
}

void showSoulWays(int cardId) { showObtainWays(soulItemOf(GameData::getInstance(), cardId)); }

}  // namespace

CardList listedCards(int row) {
  const CardDataManager& manager = CardDataManager::sharedManager();
  CardList active, others;
  for (const CardList* cards : {&manager.getMyTeamArray(), &manager.getNotActive()}) {
    for (const Ref<HeroData>& card : *cards) {
      if (isListed(*card, row)) (card->getCardIsActivate() ? active : others).push_back(card);
    }
  }
  orderMyTeamByCardLevelandFight(active);
  // False sorts before true, so cards ready to activate come first; within each group more souls
  // go ahead, and the lower id decides between equals. The count is widened before it is negated.
  std::ranges::sort(others, {}, [](const Ref<HeroData>& card) {
    return std::tuple(!isCardCanActivate(*card), -int64_t{card->yuanShenShuMu},
                      card->getObjectId());
  });
  // Active cards go between the ready and the waiting ones: ready A, waiting B and active C, D
  // give A, C, D, B. With none waiting they go to the end.
  const auto waiting =
      std::ranges::find_if(others, [](const auto& card) { return !isCardCanActivate(*card); });
  others.insert(waiting, active.begin(), active.end());
  return others;
}

std::vector<int> activatedAmong(const CardList& cards) {
  std::vector<int> ids;
  for (const Ref<HeroData>& card : cards) {
    if (card->getCardIsActivate()) ids.push_back(card->getObjectId());
  }
  return ids;
}

CardListLayer::CardListLayer()
    : Screen("card/list"), m_grid(GridView::create(ui["list"], ui["sample"], 2)) {
  dispatchEvent(kHideMainEvent);
  bindBack("button_close", "关闭", [this] { closeBarSystem(*this); });
  ui.bindTabs(kTabs, 1, "卡牌站位", [this](int position) {
    m_row = position - 1;
    refresh();
    m_grid->scrollToEntry(0);
    return true;
  });
  refresh();
  // One request brings several answers; the list follows the last of them.
  for (const char* event :
       {kCardsChangedEvent, kBagChangedEvent, kEquipmentEvent, kRoleChangeEvent}) {
    on(event, [this] {
      ui.after("refresh", 0, [this] {
        refresh();
        dispatchEvent(kCardPointEvent);
      });
    });
  }
  followGuide(ui, [this](int guide) { return lead(guide); }, ui["button_close"]);
}

void CardListLayer::refresh() {
  m_cards = listedCards(m_row);
  ui["label_owned"].setText(
      fill(txt("txt_card_owned_fmt"), activatedAmong(m_cards).size(), m_cards.size()));
  m_grid->show(m_cards, [this](const View& cell, const Ref<HeroData>& card, int) {
    const int id = card->getObjectId();
    cell->setName(fill("card_%d", id));
    CardCell{cell}.show(*card);
    CardCell{cell}.setRedPoint(cardHasTips(*card, card->getCardIsActivate()));
    cell["root_pnl"].bindTouch("卡牌", [this, id] { choose(id); });
  });
}

void CardListLayer::choose(int cardId) {
  const HeroData* card = CardDataManager::sharedManager().getKaPaiById(cardId);
  if (card && card->getCardIsActivate()) {
    // The parent tells the detail that it is not alone, and its arrows turn through the activated
    // cards of this tab.
    openModule(MODULE_KP_NR, {.parent = this, .varg1 = cardId, .varg2 = activatedAmong(m_cards)});
  } else if (card && isCardCanActivate(*card)) {
    activate(cardId);
  } else {
    showSoulWays(cardId);
  }
}

void CardListLayer::activate(int cardId) {
  const auto reveal = [this, cardId] {
    WindowsManager::popup(GainHeroLayer::create(cardId, {this, [this] { refresh(); }}));
  };
  const auto refused = [cardId](int code) {
    CCMessageBoxForErrno(code);
    // Server trouble says nothing about souls, so the ways to get them are shown only for other
    // refusals.
    if (!isServerTrouble(code)) showSoulWays(cardId);
    refusedInGuide(ForceType_activeCard, code);
  };
  CardData::getInstance().reqCardOpt(CardData::ACTIVATE, {.card_id = cardId},
                                     onAnswer(reveal, refused));
}

bool CardListLayer::lead(int guide) {
  const int named = GuideManager::getInstance().getGuideConfig(guide, cardconfig_cardList);
  // Below 0 the guide is not about this list; 0 stands for the protagonist, and a number above 0
  // is the card's id.
  if (named < 0) return false;
  const auto& own = GameRole::getRole().zhujue;
  const int id = named > 0 || !own ? named : own->getObjectId();
  // The card may stand in a row that is not shown, so all are listed again before the search.
  m_row = 0;
  ui.selectTab(kTabs, 1);
  refresh();
  const auto card = std::ranges::find(m_cards, id, &HeroData::getObjectId);
  const bool possible =
      card != m_cards.end() &&
      (guide == ForceType_activeCard ? isCardCanActivate(**card) : (*card)->getCardIsActivate());
  if (!possible) {
    // True although nothing is pointed at: the guide was meant for this list and has been
    // reported.
    reportGuide(guide);
    return true;
  }
  const int index = static_cast<int>(card - m_cards.begin());
  // Scrolled first, so that the entry is in view when its cell is asked for.
  m_grid->scrollToEntry(index);
  const View cell = m_grid->cellOfEntry(index);
  pointAt(cell["root_pnl"]).aimAt(cell["jueSe_img"]);
  return true;
}

}  // namespace plorx
