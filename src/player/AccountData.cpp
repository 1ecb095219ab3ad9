/*
 * Merges the account server's answers into one kept message, which the getters then read together
 * with the chosen server's position. An answer has to reach setMsgAns before a server, its zone
 * name or the store's device code can be had.
 */
#include "player/AccountData.h"

#include "msgaccount.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/UserDevice.h"
#include "runtime/AppConfig.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

AccountData::AccountData() : m_msg_ans(std::make_unique<MsgAnsAccount>()) {}
AccountData::~AccountData() = default;

AccountData& AccountData::getInstance() { return ScriptMgr::current().get<AccountData>(); }

void AccountData::accountMsgReq(const MsgReqAccount& message, const Reply& reply) {
  request(msgType_Account, message, reply);
}

void AccountData::setMsgAns(const MsgAnsAccount& answer) {
  takeAllBut(*m_msg_ans, answer,
             {MergeRule::whenAbove0(
                 MsgAnsAccount::kServerInfoFieldNumber,
                 {MsgServerInfo::kServerListFieldNumber, MsgServerUnit::kPortFieldNumber})});
  // An accepted binding need not tell what it has done.
  if (answer.opt() == BIND_ACCOUNT && !answer.has_is_bind()) m_msg_ans->set_is_bind(BINDED);
}

const MsgServerUnit* AccountData::chosenServer() const {
  const auto& servers = m_msg_ans->server_info().server_list();
  // With three servers, 3 gives servers[2], while 0 and 4 give null, so a position left over from
  // a longer list cannot reach past the end.
  const bool chosen = m_server_index >= 1 && m_server_index <= servers.size();
  return chosen ? &servers[m_server_index - 1] : nullptr;
}

std::string AccountData::zoneName() const {
  const MsgServerUnit* server = chosenServer();
  return server ? server->name() : std::string();
}

std::string AccountData::getCommonDeveiceCode() const {
  return AppConfig::getInstance().g_isSdkHas("clogin") ? m_msg_ans->device_code()
                                                       : UserDevice::getInstance().getDeveiceCode();
}

}  // namespace plorx
