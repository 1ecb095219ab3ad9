/*
 * Sends the requests about the first top-up gift and keeps what setMsgAns() is given.
 */
#include "features/activity/FirstChargeData.h"

#include "msgfirst.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

FirstChargeData::FirstChargeData() : m_msg_ans(std::make_unique<MsgAnsFirst>()) {}
// Defined here, where MsgAnsFirst is complete; the unique_ptr cannot delete it from the header's
// forward declaration.
FirstChargeData::~FirstChargeData() = default;

FirstChargeData& FirstChargeData::getInstance() {
  return ScriptMgr::current().get<FirstChargeData>();
}

void FirstChargeData::msgReq(Opt opt, const Reply& reply) {
  request(msgType_FirstCharge, roleRequest<MsgReqFirst>(opt), reply);
}

void FirstChargeData::setMsgAns(const MsgAnsFirst& answer) {
  takeAllBut(*m_msg_ans, answer, {MsgAnsFirst::kFirstInfoFieldNumber});
  // An empty gift says nothing; it must not bring the claim back.
  CopyFrom(*m_msg_ans->mutable_first_info(), answer.first_info());
}

bool FirstChargeData::isKnown() const { return m_msg_ans->has_first_info(); }
// Without a gift told, protobuf gives a default message here, so ask isKnown() to tell its status
// from a real one.
int FirstChargeData::getStatus() const { return m_msg_ans->first_info().status(); }

}  // namespace plorx
