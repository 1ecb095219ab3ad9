#pragma once

#include "widgets/Rewards.h"
#include "widgets/Screen.h"

class MsgEventUnit;

namespace plorx {

class ExploreLayer;

// Lies over the board for the event of one tile, and holds what all events share: a view, the
// report of the result, the rewards and the end. The events themselves are in Events.h.
class ExploreEventLayer : public Screen {
 public:
  enum Result { kClosedTrial = -1, kClosed, kDone, kOtherwise };

  ExploreEventLayer(ExploreLayer& board, int type, bool spared);

  ExploreLayer& board;
  const int type;
  const bool spared;  // the change card wins its fight

  // Of the stored answer: what is on offer, and after the report what was given.
  static const MsgEventUnit& unit();
  static Awards items();
  // The reward popup with those items and the luck that has acted on them.
  static void showItems(Callback<> then);

  View showView(std::string_view layout);
  void removeView();
  // The view's close button and the back key report `result` and end the event.
  void allowClosing(int result = kClosed);
  void forbidClosing();
  void onBackKey(View::Call call) { bindBack(std::move(call)); }
  // For a popup of the event.
  Callback<> then(View::Call call) { return {this, std::move(call)}; }

  // One at a time. After its first refusal a view that can be closed stays. Else the board is left,
  // since closing is a report too, and a server that takes none would hold the player for ever.
  void report(int result, View::Call accepted);
  void reportAndReward(int result);
  void overCheck();

 private:
  View m_view;
  bool m_reporting = false, m_closable = false, m_refusedBefore = false;
};

}  // namespace plorx
