/*
 * Forwards guild requests to the network layer and watches their replies for errors that show a
 * changed membership, which it announces as kMembershipEvent. Two global events switch
 * m_net_enable; while it is off and the automatic battle is on, msgReq drops what it is given.
 */
#include "features/fairyau/FairyauNetData.h"

#include "net/Messages.h"
#include "net/QKMessage.h"
#include "runtime/ErrorCodes.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "ui/Window.h"

namespace plorx {
namespace {

// Others decide who is in a guild, and no message tells him.
Reply notingChange(const Reply& reply) {
  return {reply.listener,
          [callback = reply.callback] {
            // The code is read before the callback runs, because the callback may send something
            // new and so change it. A refused poll counts as 0 and raises no event.
            const QKMessage& connection = QKMessage::sharedMessage();
            const int code = connection.isPollRefused() ? 0 : connection.getErrorCode();
            callback();
            const bool changed = code == errorcodes::ERROR_FAIRYAU_NOT_JOINED ||
                                 code == errorcodes::ERROR_FAIRYAU_HAS_JOINED;
            if (changed) dispatchEvent(kMembershipEvent);
          },
          reply.asksAgain};
}

}  // namespace

FairyauNetData::FairyauNetData() {
  EventEmitter& events = EventEmitter::getInstance();
  events.on<&FairyauNetData::net_state_error>(ge_stop_xianmen_red_send, *this);
  events.on<&FairyauNetData::net_state_ok>(ge_start_xianmen_red_send, *this);
}

FairyauNetData& FairyauNetData::getInstance() { return ScriptMgr::current().get<FairyauNetData>(); }

void FairyauNetData::msgReq(int id, const google::protobuf::Message& message, const Reply& reply) {
  // A dropped request never calls its reply, so callers must not count on hearing back.
  if (isStuck()) return cclog("net state error");
  // An empty reply stays empty, so a request sent without one does not report a changed
  // membership.
  request(id, message, reply ? notingChange(reply) : reply);
}

}  // namespace plorx
