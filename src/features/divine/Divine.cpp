#include "features/divine/Divine.h"

#include "features/divine/DivineData.h"
#include "msgdivine.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addDivineRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsDivine>(
      msgType_Divine, [](MsgAnsDivine& answer) { DivineData::getInstance().setMsgAns(answer); });
}

}  // namespace plorx
