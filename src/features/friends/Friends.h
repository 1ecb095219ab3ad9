#pragma once

#include "ui/Callback.h"

namespace plorx {

class QKMessage;

// Brings friends, strangers and applications to FriendData.
void addFriendRoutes(QKMessage& connection);
void addFriends();

// Asks that player to be a friend and tells in a tip how it went; then `answered`, whatever the
// code.
void applyForFriend(int gid, Callback<> answered = {});

// The connection keeps silent about the refusals of this family: this tells one in a tip.
void tellFriendRefusal(int code);

}  // namespace plorx
