#pragma once

#include <functional>
#include <vector>

#include "net/CMessageHandlerManager.h"

namespace google::protobuf {
class Message;
}

namespace plorx {

// Who hears of the answer: Reply{this, [this] { refresh(); }}. The callback ends with its listener.
// It also runs when the server refuses: read QKMessage's getErrorCode().
struct [[nodiscard]] Reply {
  const Owner* listener = nullptr;
  std::function<void()> callback;
  // A question that changes nothing: a server too busy for it is asked again, as by a timer, until
  // it answers, or the listener has gone or asks such a question of that id anew. He hears of the
  // first refusal and of the answer.
  bool asksAgain = false;

  explicit operator bool() const { return listener && callback; }
};

// Sends a request and, for a complete reply, waits for the answer of the same id and opt. Where the
// server may answer under another opt, a condition of that id says so; conditions of other ids are
// waited for as well.
void request(int id, const google::protobuf::Message& body, const Reply& reply = {},
             std::vector<Condition> alsoWaitFor = {});

}  // namespace plorx
