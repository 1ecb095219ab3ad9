#include "net/Request.h"

#include <algorithm>
#include <utility>

#include "net/Messages.h"
#include "net/QKMessage.h"

namespace plorx {

void request(int id, const google::protobuf::Message& body, const Reply& reply,
             std::vector<Condition> alsoWaitFor) {
  int asker = 0;
  if (reply) {
    if (std::ranges::find(alsoWaitFor, id, &Condition::id) == alsoWaitFor.end()) {
      alsoWaitFor.insert(alsoWaitFor.begin(), Condition{id, pbnumber(body, "opt")});
    }
    asker = CMessageHandlerManager::getInstance().addAsker(*reply.listener, reply.callback,
                                                           std::move(alsoWaitFor));
  }
  QKMessage::sharedMessage().sendMsgTypeAndMessage(id, body, asker);
}

}  // namespace plorx
