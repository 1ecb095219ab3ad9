#include "features/arena/Arena.h"

#include "features/arena/ArenaData.h"
#include "features/arena/FightRecordData.h"
#include "msgarena.pb.h"
#include "msgfightrecord.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addArenaRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsArena>(
      msgType_Arena, [](MsgAnsArena& answer) { ArenaData::getInstance().setMsgAns(answer); });
  connection.addRoute<MsgAnsFightRecord>(msgType_FightRecord, [](MsgAnsFightRecord& answer) {
    FightRecordData::getInstance().setMsgAns(answer);
  });
}

}  // namespace plorx
