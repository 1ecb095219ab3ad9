#pragma once

#include <functional>

#include "player/CardData.h"
#include "widgets/Screen.h"

namespace plorx {

class HeroData;

// Throws for a card that the player does not have.
const HeroData& ownCard(int cardId);
// False once the server, asked anew, knows of none any more: what shows it closes.
bool isCardThere(int cardId);

// One tab of the card detail, for one card.
class CardPage : public Screen {
 public:
  // After it is made, and after every answer about cards, bag, equipment or role.
  virtual void refresh() = 0;
  // Its part in the forced guide that has opened it.
  virtual void lead() {}

 protected:
  CardPage(std::string_view layout, int cardId) : Screen(layout), m_cardId(cardId) {}

  const HeroData& card() const { return ownCard(m_cardId); }
  void ask(CardData::Opt opt, const Reply& reply) const;

  const int m_cardId;
};

void showObtainWays(int itemId);
// In the colour of its rank.
void showRankedName(const View& label, const HeroData& card);
// "held/needed", red while it is short.
void showHeld(const View& label, int held, int needed);
// A copy of the sample for each of the five main attributes: its "label_name" is set, and `fill`
// does the rest.
void showMainAttributes(const View& place, const View& sample, int columns,
                        const std::function<void(const View& row, int attribute)>& fill);

}  // namespace plorx
