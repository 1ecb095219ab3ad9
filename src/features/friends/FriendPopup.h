#pragma once

#include "widgets/Screen.h"

class MsgFriendUnit;

namespace plorx {

// One friend: write to him, or part from him.
class FriendPopup : public Screen {
 public:
  // `part` hears the operation that the player has confirmed.
  FriendPopup(const MsgFriendUnit& unit, Callback<int> part);
};

}  // namespace plorx
