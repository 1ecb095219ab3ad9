#pragma once

#include "widgets/Screen.h"

class MsgBattleLog;

namespace plorx {

// The player's recent arena fights, each with its replay where the server has kept one.
class FightListLayer : public Screen {
 public:
  FightListLayer();

  // In the largest unit that has passed once, rounded up; at least one minute.
  static std::string ageText(int64_t seconds);

 private:
  void showFight(const View& row, const MsgBattleLog& fight);
};

}  // namespace plorx
