/*
 * Connects the lottery to the network and to the module system: its answers go to BonusData, and
 * its module ids open the picker.
 */
#include "features/lottery/Lottery.h"

#include "features/lottery/BonusData.h"
#include "features/lottery/BonusPlaceSelectLayer.h"
#include "msglottery.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addLotteryRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsLottery>(
      msgType_Bonus, [](MsgAnsLottery& answer) { BonusData::getInstance().setMsgAns(answer); });
}

void addLottery() {
  // All four ids lead to the picker, whichever area they name; the request itself is not looked
  // at.
  for (const int id : {MODULE_TJYC, MODULE_TJYC_JWHP, MODULE_TJYC_WSDT, MODULE_TJYC_WLCB}) {
    ModulesManager::getInstance().addScene(
        id, [](const ModuleRequest&) { return make<BonusScene>(make<BonusPlaceSelectLayer>()); });
  }
}

}  // namespace plorx
