#pragma once

#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

class HeroData;

using CardList = std::vector<Ref<HeroData>>;

// The player's cards as records, and the heroes that he has never had.
class CardDataManager : public Owner {
 public:
  static CardDataManager& sharedManager();

  // Both lists anew, after the server has told all cards.
  void resetMyTeamArray();
  // After a change of one card's row; a new card joins the end.
  void refreshCard(int cardId);

  // In the order in which the server tells them, those that are not activated yet as well.
  const CardList& getMyTeamArray() const { return MyTeamArray; }
  const CardList& getNotActive() const { return NotActiveArray; }
  // What every list offers: those that are activated and in play, in the same order.
  CardList usable() const;
  HeroData* getKaPaiById(int cardId) const;
  int getHeroIsGetLength() const;  // activated ones
  int getAllOwnCardFight() const;
  // Whether an experience potion is of any use to the card.
  bool IsCanUseJingYanYaoShui(const HeroData& card) const;

  void clearCardCaveIndex();
  void clearMountainCardState();

 private:
  void add(const Ref<HeroData>& card);
  void resetNotActive();

  CardList MyTeamArray, NotActiveArray;
};

// False for units whom no list of cards shows, although somebody may own one: the story's persons,
// monsters and others.
bool isInPlay(const HeroData& card);

// Orders of card lists. The first three exchange records as they find greater ones, so records of
// equal value may change places; players know their cards by that order.
void orderMyTeamByLevel(CardList& cards);
void orderMyTeamByFighting(CardList& cards);
void orderMyTeamByAttackDistance(CardList& cards);
void ordermyTeamByPositionSequence(CardList& cards);
// The protagonist first, then by level and fighting power.
void orderMyTeamByCardLevelandFight(CardList& cards);

}  // namespace plorx
