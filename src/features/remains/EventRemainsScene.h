#pragma once

#include "net/UnderWay.h"
#include "widgets/Screen.h"

namespace plorx {

// The five difficulties of the remains, side by side, each with what its run needs next.
class EventRemainsScene : public SceneScreen {
 public:
  // After a fight, its run goes on with the card selection.
  explicit EventRemainsScene(bool afterFight);

 private:
  void load();
  void arrive();
  void lead(int guide);
  void askAgain();
  void refresh();
  // Opens the card selection of the run from whose fight he has come; after its last fight, once he
  // has reset it.
  void resumeRun();
  void showDifficulty(const View& cell, int difficulty);
  void showArrows();
  void scrollBy(int cells);
  int firstInSight() const;
  // Where the list stands when that one is the first in sight.
  Vec2 placeOf(int first) const;
  void press(int difficulty);
  void chooseCard(int difficulty);
  void claim(int difficulty);
  void askToReset(int difficulty);

  bool m_resumesRun;
  UnderWay m_loading;
  std::vector<View> m_cells;  // none before the first answer
};

}  // namespace plorx
