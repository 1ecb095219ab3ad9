/*
 * Connects friends to the rest of the game: it routes their answers into FriendData, registers the
 * screen with the modules, and lets other code apply for a friend without opening that screen.
 * Refusals are turned into tips here, with special texts for applications and a common fallback.
 */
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
#include "widgets/Answering.h"
#include "widgets/Reactions.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

// Used by applyForFriend() alone. A code that is not listed goes on to tellFriendRefusal().
constexpr std::pair<int, const char*> kApplyTips[] = {{900, "txt_gai_wan_jia_yi_jing_hao_you"},
                                                      {901, "txt_ni_de_hao_you_shang_xian"},
                                                      {908, "txt_dui_fang_hao_you_shang_xian"},
                                                      {914, "txt_gai_wan_jia_la_hei_ni"},
                                                      {920, "txt_gai_wan_jia_yi_bei_la_hei"}};

}  // namespace

void addFriendRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsFriend>(msgType_Friend, [](MsgAnsFriend& answer) {
    // Stored before the event is sent, so that its listeners read the new red points.
    FriendData::getInstance().setFriendMsgData(answer);
    if (answer.opt() == FriendData::RED_POINTS) {
      Director::get().events().dispatch(kFriendRedPointEvent);
    }
  });
}

void addFriends() {
  // Both module ids open the same layer.
  for (const int id : {MODULE_HY, MODULE_HY_HY}) {
    ModulesManager::getInstance().addBarSystem<FriendLayer>(id, BarSystem::FRIEND);
  }
}

void applyForFriend(int gid, Callback<> answered) {
  MsgReqFriend message = roleRequest<MsgReqFriend>(FriendData::APPLY);
  message.set_target_gid(gid);
  const auto applied = [answered] {
    tell("txt_shen_qing_cheng_gong");
    answered();
  };
  std::map<int, View::Call> tips;
  for (const auto& [code, tip] : kApplyTips) tips[code] = [tip] { tell(tip); };
  // The tip comes first, then `answered`, in the same order as after a success.
  const auto refused = [answered, why = answering(tips, tellFriendRefusal)](int code) {
    why(code);
    answered();
  };
  FriendData& friends = FriendData::getInstance();
  // The reply is tied to FriendData and not to a screen, so this can be called from anywhere.
  friends.sendReq(message, onAnswer(friends, applied, refused));
}

void tellFriendRefusal(int code) {
  // This one code has an entry of its own, with no call in it; the others go to dealErrorCode.
  answering({{errorcodes::RET_REQ_NOT_COMPLETE, {}}}, dealErrorCode)(code);
}

}  // namespace plorx
