#pragma once

namespace plorx {

void addCards();

class HeroData;

// False for the story's persons, monsters and others who are among the cards that he has not got.
bool isCollectible(const HeroData& card);
// Whether the player can do something for the card: what its red point, and the bar's, stand for.
bool cardHasTips(const HeroData& card, bool owned);

}  // namespace plorx
