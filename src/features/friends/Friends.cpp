#include "features/friends/Friends.h"

#include "engine/scene/Director.h"
#include "features/friends/FriendData.h"
#include "features/friends/FriendLayer.h"
#include "msgfriend.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/RoleRequest.h"
#include "runtime/ErrorCodes.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "widgets/Reactions.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

constexpr std::pair<int, const char*> kApplyTips[] = {
    {0, "txt_shen_qing_cheng_gong"},       {900, "txt_gai_wan_jia_yi_jing_hao_you"},
    {901, "txt_ni_de_hao_you_shang_xian"}, {908, "txt_dui_fang_hao_you_shang_xian"},
    {914, "txt_gai_wan_jia_la_hei_ni"},    {920, "txt_gai_wan_jia_yi_bei_la_hei"}};

void tellApplied(int code) {
  for (const auto& [known, tip] : kApplyTips) {
    if (known == code) return tell(tip);
  }
  tellFriendRefusal(code);
}

}  // namespace

void addFriendRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsFriend>(msgType_Friend, [](MsgAnsFriend& answer) {
    FriendData::getInstance().setFriendMsgData(answer);
    if (answer.opt() == FriendData::RED_POINTS) {
      Director::get().events().dispatch(kFriendRedPointEvent);
    }
  });
}

void addFriends() {
  for (const int id : {MODULE_HY, MODULE_HY_HY}) {
    ModulesManager::getInstance().addBarSystem<FriendLayer>(id, BarSystem::FRIEND);
  }
}

void applyForFriend(int gid, Callback<> answered) {
  MsgReqFriend message = roleRequest<MsgReqFriend>(FriendData::APPLY);
  message.set_target_gid(gid);
  const auto tell = [answered = std::move(answered)](int code) {
    tellApplied(code);
    answered();
  };
  FriendData& friends = FriendData::getInstance();
  friends.sendReq(message, onAnswer(friends, [tell] { tell(0); }, tell));
}

void tellFriendRefusal(int code) {
  if (code != errorcodes::RET_REQ_NOT_COMPLETE) dealErrorCode(code);
}

}  // namespace plorx
