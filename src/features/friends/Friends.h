#pragma once

namespace plorx {

class QKMessage;

// Brings friends, strangers and applications to FriendData.
void addFriendRoutes(QKMessage& connection);

}  // namespace plorx
