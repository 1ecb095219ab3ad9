/*
 * Sends a gift code to the server as an exchange request and leaves the outcome to the caller's
 * reply.
 */
#include "features/welfare/ExchangeData.h"

#include "msgexchange.pb.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

constexpr int kRedeem = 1;

}  // namespace

ExchangeData& ExchangeData::getInstance() { return ScriptMgr::current().get<ExchangeData>(); }

bool ExchangeData::redeem(const std::string& code, const Reply& reply) {
  // The reply is not used for an empty code, so the return value is the caller's sign that no
  // answer will come.
  if (code.empty()) return false;
  MsgReqExchange message = roleRequest<MsgReqExchange>(kRedeem);
  message.set_exchange_code(code);
  request(msgType_Exchange, message, reply);
  return true;
}

}  // namespace plorx
