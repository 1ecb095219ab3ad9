#include "features/lottery/Lottery.h"

#include "features/lottery/BonusData.h"
#include "msglottery.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addLotteryRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsLottery>(
      msgType_Bonus, [](MsgAnsLottery& answer) { BonusData::getInstance().setMsgAns(answer); });
}

}  // namespace plorx
