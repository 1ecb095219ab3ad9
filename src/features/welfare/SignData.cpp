/*
 * Holds the state of the daily sign-in and sends the requests that read or change it. Both
 * questions below are answered from the held message, so their results change only when setMsgAns
 * has run.
 */
#include "features/welfare/SignData.h"

#include <algorithm>

#include "msgsign.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

SignData::SignData() : m_msg(std::make_unique<MsgAnsSign>()) {}
SignData::~SignData() = default;

SignData& SignData::getInstance() { return ScriptMgr::current().get<SignData>(); }

void SignData::msgReq(Opt opt, const Reply& reply) {
  request(msgType_Sign, roleRequest<MsgReqSign>(opt), reply);
}

void SignData::setMsgAns(const MsgAnsSign& answer) { takePresent(*m_msg, answer); }

bool SignData::isSignedToday() const { return m_msg->sign_info().day_sign_flag() != 0; }

bool SignData::getSignTips() const {
  // Status 0 is a day not yet taken. One such day is enough, but only while today's flag is still
  // 0; an empty list gives no red point.
  const auto isOpen = [](const MsgSignUnit& day) { return day.status() == 0; };
  return !isSignedToday() && std::ranges::any_of(m_msg->sign_info().sign_list(), isOpen);
}

}  // namespace plorx
