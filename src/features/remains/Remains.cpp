#include "features/remains/Remains.h"

#include "features/remains/EventRemainsData.h"
#include "msggoddess.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addRemainsRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsGoddess>(msgType_EventRemains, [](MsgAnsGoddess& answer) {
    EventRemainsData::getInstance().setMsgAns(answer);
  });
}

}  // namespace plorx
