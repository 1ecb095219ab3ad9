#pragma once

#include <vector>

#include "features/team/Team.h"
#include "features/team/TeamDraft.h"
#include "net/UnderWay.h"
#include "widgets/Screen.h"

namespace plorx {

class GridView;
class StandingFigure;

// The team setup. It draws a TeamDraft: the figures above, the cards to choose from below.
class LevelReadyLayer : public Screen {
 public:
  explicit LevelReadyLayer(TeamRequest request);
  ~LevelReadyLayer() override;

 private:
  // Between them stand the three rows of a team, as `positionPriority` counts them plus one.
  enum Tab { kAll = 1, kFriends = 5 };

  void askFriends();
  // A friend may have gone, or taken his card back, since it was placed.
  void renewLentMember();
  void showTab(int tab);
  void showCard(const View& cell, const Ref<HeroData>& card);
  void showTeam();
  void showFigures();
  void showSlots();

  void tapCard(const Ref<HeroData>& card);
  void tapTreasure();
  void tapRune();
  template <class Picker>
  void pick(TeamDraft::Slot& slot, int guide);
  void press(bool byHand = true);
  // The screen from which he came has closed, as with a new day: says so and closes, too.
  bool refuseTooLate();
  void confirm();

  // --- the tutorial ---
  bool lead(int guide);
  bool leadToCard(int guide);
  void leadToSlot(int guide, const char* slot, bool anythingToPick);

  TeamRequest m_request;
  TeamDraft m_draft;
  CardList m_lent;
  Ref<GridView> m_list;
  std::vector<Ref<StandingFigure>> m_figures;  // from the front to the back
  int m_tab = kAll;
  bool m_settingOut = false;
  UnderWay m_saving;
};

}  // namespace plorx
