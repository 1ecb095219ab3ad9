#pragma once

#include "battle/fighters/FightHero.h"

namespace plorx {

// How a fighter comes to the field.
enum class Joins { AsCard, AsSummon, AsAvatar };

// Makes fighters, of the class that their figure asks for; the running battle keeps each of them.
// Null for a card that the unit table lacks.
class HeroFactory {
 public:
  static Ref<FightHero> createHero(int cardId, Camp camp = CAMP_FRIEND);
  // One of the pool, when that has one of the card's id.
  static Ref<FightHero> createHeroWithCard(const MsgCardUnit& card, Camp camp = CAMP_ENEMY,
                                           Joins joins = Joins::AsCard);
  static Ref<FightHero> createFightHeroWithHero(Ref<HeroData> card, Camp camp = CAMP_FRIEND,
                                                Joins joins = Joins::AsCard);
};

// The card of that id among those that the battle holds ready for this summoner; null without one.
const MsgCardUnit* summonCard(int cardId, const FightObject& summoner);
// Calls that card into the fight on the summoner's side; null without one.
FightHero* summon(int cardId, const FightObject& summoner, Vec2 place);

}  // namespace plorx
