#include "features/fairyau/FairyauNetData.h"

#include "net/Messages.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

FairyauNetData::FairyauNetData() {
  EventEmitter& events = EventEmitter::getInstance();
  events.on<&FairyauNetData::net_state_error>(ge_stop_xianmen_red_send, *this);
  events.on<&FairyauNetData::net_state_ok>(ge_start_xianmen_red_send, *this);
}

FairyauNetData& FairyauNetData::getInstance() { return ScriptMgr::current().get<FairyauNetData>(); }

void FairyauNetData::msgReq(int id, const google::protobuf::Message& message, const Reply& reply) {
  if (isStuck()) return cclog("net state error");
  request(id, message, reply);
}

}  // namespace plorx
