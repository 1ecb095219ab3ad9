#pragma once

#include "widgets/Screen.h"

class MsgReaveRavenUnit;

namespace plorx {

// The battlefield: the opponents whom the server has picked, and the way into a fight with one.
class ReaveOpponentList : public Screen {
 public:
  ReaveOpponentList(Callback<> showRanks, Callback<> showLog);

 private:
  void onClose() override;

  void askAnew();
  void showOpponents();
  void showRefreshes();
  void askToRefresh();
  void challenge(const MsgReaveRavenUnit& opponent);
};

}  // namespace plorx
