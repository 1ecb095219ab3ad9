#include "features/defense/Defense.h"

#include "features/defense/EndLessDefenseData.h"
#include "features/defense/EventDefenseData.h"
#include "msgactivity.pb.h"
#include "msginfdefend.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addDefenseRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsActivity>(msgType_EventDefense, [](MsgAnsActivity& answer) {
    EventDefenseData::getInstance().setMsgAns(answer);
  });
  connection.addRoute<MsgAnsInfDefend>(msgType_EndLessDefense, [](MsgAnsInfDefend& answer) {
    EndLessDefenseData::getInstance().setMsgAns(answer);
  });
}

}  // namespace plorx
