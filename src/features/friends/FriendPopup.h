#pragma once

#include "features/friends/FriendData.h"
#include "widgets/Screen.h"

namespace plorx {

// One friend: write to him, or part from him.
class FriendPopup : public Screen {
 public:
  // `part` hears the operation that the player has confirmed.
  FriendPopup(const MsgFriendUnit& unit, Callback<FriendData::Opt> part);
};

}  // namespace plorx
