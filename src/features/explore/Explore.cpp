#include "features/explore/Explore.h"

#include "features/explore/ExploreData.h"
#include "msgexplore.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addExploreRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsExplore>(
      msgType_Explore, [](MsgAnsExplore& answer) { ExploreData::getInstance().setAnsMsg(answer); });
}

void openBoard(int) {}

}  // namespace plorx
