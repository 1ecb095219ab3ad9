#include "features/guide/Guide.h"

#include "features/guide/GuideData.h"
#include "msgguide.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addGuideRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsGuide>(
      msgType_Guide, [](MsgAnsGuide& answer) { GuideData::getInstance().setMsgGuide(answer); });
}

}  // namespace plorx
