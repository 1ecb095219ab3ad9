#pragma once

#include "features/explore/board/BoardView.h"
#include "features/explore/board/ExploreTopWidget.h"
#include "features/explore/board/HistoryView.h"
#include "widgets/Screen.h"

namespace plorx {

// The board of one difficulty. A turn is: throw, die, walk, announcement, the tile's event, and on
// the last tile the finish. From its beginning to its end the board takes neither touch nor key.
class ExploreLayer : public Screen {
 public:
  // `leave` is to close it; true after the summary.
  ExploreLayer(int difficulty, bool fightReward, Callback<bool> leave);

  // --- for the event of a tile ---
  int getDiffcult() const { return m_curDiffcult; }
  int getDicenum() const { return m_move.steps; }
  BoardView& view() { return m_view; }
  // Shows what the stored answer says of all but the hero's place.
  void refreshUI();
  // Puts the hero where the stored answer has him.
  void refreshBackGround();
  // The event is over: the board is free for the next turn, or finishes if that was its last tile.
  void overCheck(double pause = 0);
  // Back to the list. The move stays the server's, and is played when the board is opened again.
  void abandon() { m_leave(false); }

 private:
  // What the server has granted. Answers that come during the walk change the stored one.
  struct Move {
    int kind = 0, steps = 1, event = 0;
    bool spared = false;  // its fight is skipped
    static Move granted();
  };

  void setBusy(bool busy);
  void endTurn();
  Refused endTurnRefused();
  bool isAtEnd() const;
  void whenPrepared(View::Call open);
  void tellLuck() const;
  void guideExplore();

  void exploreBtnCB();
  void executeExplore(const Move& move = Move::granted());
  void showNumber();
  void walkDone();
  void jumpToEnd();
  void showEventPic();
  void showEventUI();
  void showSummary();

  int m_curDiffcult;
  Callback<bool> m_leave;
  BoardView m_view;
  ExploreTopWidget m_top;
  HistoryView m_history;
  bool m_isExploring = false;
  Move m_move;
};

}  // namespace plorx
