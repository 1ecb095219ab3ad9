#include "features/defense/Defense.h"

#include "features/defense/EndLessDefenseData.h"
#include "features/defense/EventDefenseData.h"
#include "msgactivity.pb.h"
#include "msgcomm.pb.h"
#include "msginfdefend.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/BattleTeam.h"
#include "records/HeroData.h"

namespace plorx {

void addDefenseRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsActivity>(msgType_EventDefense, [](MsgAnsActivity& answer) {
    EventDefenseData::getInstance().setMsgAns(answer);
  });
  connection.addRoute<MsgAnsInfDefend>(msgType_EndLessDefense, [](MsgAnsInfDefend& answer) {
    EndLessDefenseData::getInstance().setMsgAns(answer);
  });
  BattleTeam::getInstance().provide(BattleTeam::EventDefenseScene, [](BattleTeam& team) {
    const auto& gates = EventDefenseData::getInstance().getMsgAns().activity_info();
    const bool walled = !gates.empty() && gates[0].activity_unit().has_wall();
    team.wall = walled ? HeroData::createWithCard(gates[0].activity_unit().wall()) : nullptr;
  });
}

}  // namespace plorx
