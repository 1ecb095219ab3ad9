/*
 * Keeps the latest state of the seven-day rewards and answers questions about it. Requests go out
 * through sendReq, setAnsMsg updates the held message, and the order, status and red point are
 * worked out from it on each call, so there is no cached result to renew.
 */
#include "features/welfare/SevenLoginData.h"

#include <algorithm>

#include "msgseven.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RewardOrder.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

// Translates by name because the two enums are numbered differently; an unknown stage becomes -1.
int statusOfDay(const MsgSevenInfo& day) {
  switch (day.stage()) {
    case SevenLoginData::CLAIMABLE:
      return REWARD_CLAIMABLE;
    case SevenLoginData::CLAIMED:
      return REWARD_CLAIMED;
    case SevenLoginData::WAITING:
      return REWARD_WAITING;
    default:
      return -1;
  }
}

}  // namespace

SevenLoginData::SevenLoginData() : m_msg(std::make_unique<MsgAnsSeven>()) {}
// Defined here, where MsgAnsSeven is complete; the header only declares it, and unique_ptr needs
// the full type to delete it.
SevenLoginData::~SevenLoginData() = default;

SevenLoginData& SevenLoginData::getInstance() { return ScriptMgr::current().get<SevenLoginData>(); }

void SevenLoginData::sendReq(Opt opt, int day, const Reply& reply) {
  MsgReqSeven message = roleRequest<MsgReqSeven>(opt);
  if (opt == CLAIM) message.set_obj_no(day);
  request(msgType_Seven, message, reply);
}

void SevenLoginData::setAnsMsg(const MsgAnsSeven& answer) { takePresent(*m_msg, answer); }

std::vector<int> SevenLoginData::dayOrder() const {
  return claimOrder(m_msg->seven_info(), statusOfDay);
}

int SevenLoginData::statusOf(int position) const {
  return statusOfDay(m_msg->seven_info(position));
}

bool SevenLoginData::getSevenTips() const {
  // An empty list gives end() at once, so nothing is claimable before the first answer.
  return std::ranges::find(m_msg->seven_info(), CLAIMABLE, &MsgSevenInfo::stage) !=
         m_msg->seven_info().end();
}

}  // namespace plorx
