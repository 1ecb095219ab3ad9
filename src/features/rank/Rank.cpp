#include "features/rank/Rank.h"

#include "features/rank/RankData.h"
#include "msgrank.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addRankRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsRank>(
      msgType_Rank, [](MsgAnsRank& answer) { RankData::getInstance().setAnsMsg(answer); });
}

}  // namespace plorx
