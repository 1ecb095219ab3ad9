#include "features/vip/Vip.h"

#include "features/vip/VipData.h"
#include "msgvip.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addVipRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsVip>(
      msgType_Vip, [](MsgAnsVip& answer) { VipData::getInstance().setVipInfo(answer.vip_info()); });
}

}  // namespace plorx
