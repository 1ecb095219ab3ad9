#pragma once

#include <string_view>

#include "player/TeamSettings.h"
#include "records/HeroData.h"

namespace plorx {

enum ReadySwitch { KRconfig_fabao = 1, KRconfig_fulu, KRconfig_card, KRconfig_friendCard };

// Whether the team of a mode and side may have a treasure, a rune, own cards, a friend's card.
bool LevelConfig(int kind, int side, ReadySwitch which);

// The team that the player is setting, with all its rules. It begins as a copy of the mode's.
// Refusals and questions are the names of texts, empty for none.
class TeamDraft {
 public:
  static constexpr int kPlaces = 5;
  struct Slot {
    enum State { Absent, Locked, Open } state = Absent;
    int id = 0;  // 0: empty
  };

  TeamDraft(int kind, int side);

  // The player's activated cards, in the order of the list.
  const CardList& candidates() const { return m_candidates; }
  // The main character first, the others by their reach.
  const CardList& cards() const { return m_cards; }
  bool has(const HeroData& card) const;
  bool isFull() const { return std::ssize(m_cards) >= kPlaces; }
  bool isDefence() const { return m_side == FIGHT_DEFENSE; }
  bool takesFriend() const { return LevelConfig(m_kind, m_side, KRconfig_friendCard); }
  bool isFallen(const HeroData& card) const;
  // The cave that the card guards, while guards are being chosen; else 0.
  int caveOf(const HeroData& card) const;
  int power() const;

  std::string_view whyNotPlace(const HeroData& card) const;
  std::string_view questionToPlace(const HeroData& card) const;
  // A friend's card takes the place of another friend's. Nothing for a card that is refused.
  void place(const Ref<HeroData>& card);
  void remove(const HeroData& card);

  std::string_view questionToConfirm() const;
  void writeScratch() const;

  Slot treasure, rune;

 private:
  void order();

  int m_kind, m_side, m_cave;
  CardList m_candidates, m_cards;
};

}  // namespace plorx
