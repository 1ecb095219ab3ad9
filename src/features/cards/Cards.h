#pragma once

namespace plorx {

class HeroData;

void addCards();

// Whether the player can do something for the card: what its red point, and the bar's, stand for.
bool cardHasTips(const HeroData& card, bool owned);

}  // namespace plorx
