/*
 * Asks for another player's profile with one of his teams and turns the answer into the data of
 * PlayerInfoView. It keeps no copy of its own: both readers look at the answer that QKMessage
 * holds for this message type, so they have something to show only after the reply to
 * reqOtherInfo.
 */
#include "features/rank/OtherInfoData.h"

#include "msgotherinfo.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

MsgAnsOtherInfo& lastAnswer() {
  return QKMessage::sharedMessage().answer<MsgAnsOtherInfo>(msgType_OtherInfo);
}

}  // namespace

OtherInfoData& OtherInfoData::getInstance() { return ScriptMgr::current().get<OtherInfoData>(); }

void OtherInfoData::reqOtherInfo(int gid, CommonDefenseInfo team, const Reply& reply) {
  // This clears the held answer itself, so it must come before the request and not after it.
  lastAnswer().Clear();
  auto message = roleRequest<MsgReqOtherInfo>(static_cast<int>(team));
  message.set_target_gid(gid);
  request(msgType_OtherInfo, message, reply);
}

const MsgAnsOtherInfo& OtherInfoData::getOtherInfoAns() const { return lastAnswer(); }

PlayerInfoView::Data OtherInfoData::playerInfo() const {
  const MsgOtherRoleInfo& role = lastAnswer().role_info();
  return {.headId = role.head(),
          .vip = role.vip_level(),
          .nickName = role.nick_name(),
          .xmName = role.fairyau_name(),
          .history_team = PlayerInfoView::teamOf(lastAnswer().comm_team().card_list()),
          .title = role.curr_title(),
          .form = PlayerInfoView::Form::CurrentTeam};
}

}  // namespace plorx
