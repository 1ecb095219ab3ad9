#include "features/shop/Shop.h"

#include "features/shop/RuneData.h"
#include "features/shop/ShopData.h"
#include "msgshop.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addShopRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsShop>(msgType_Shop, [](MsgAnsShop& answer) {
    ShopData::getInstance().setAnsMsg(answer);
    RuneData::getInstance().setMsgAns(answer);
  });
}

}  // namespace plorx
