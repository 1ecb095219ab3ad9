#include "features/friends/Friends.h"

#include "engine/scene/Director.h"
#include "features/friends/FriendData.h"
#include "msgfriend.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addFriendRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsFriend>(msgType_Friend, [](MsgAnsFriend& answer) {
    FriendData::getInstance().setFriendMsgData(answer);
    if (answer.opt() == FriendData::RED_POINTS) {
      Director::get().events().dispatch(kFriendRedPointEvent);
    }
  });
}

}  // namespace plorx
