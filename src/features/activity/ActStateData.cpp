/*
 * Asks which modes are open and reads the reply. Nothing is stored here: the connection keeps the
 * latest answer, and isOpen searches that on each call.
 */
#include "features/activity/ActStateData.h"

#include <algorithm>

#include "msgact.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

ActStateData& ActStateData::getInstance() { return ScriptMgr::current().get<ActStateData>(); }

void ActStateData::actMsgReq(Opt opt, const Reply& reply) {
  request(msgType_Act, roleRequest<MsgReqAct>(opt), reply);
}

const MsgAnsAct& ActStateData::getMsgAns() const {
  return QKMessage::sharedMessage().answer<MsgAnsAct>(msgType_Act);
}

// A mode that the list lacks counts as closed, like one listed as CLOSE.
bool ActStateData::isOpen(int mode) const {
  return std::ranges::any_of(getMsgAns().act_list(), [mode](const MsgActUnit& unit) {
    return unit.id() == mode && unit.status() == OPEN;
  });
}

}  // namespace plorx
