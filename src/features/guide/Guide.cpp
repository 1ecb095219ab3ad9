/*
 * Wires the guide to the connection: answers are stored in GuideData, and two events make
 * GuideManager check for a guide to run.
 */
#include "features/guide/Guide.h"

#include "engine/scene/Director.h"
#include "msgguide.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/GameRole.h"
#include "player/guide/GuideData.h"
#include "player/guide/GuideManager.h"

namespace plorx {

void addGuideRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsGuide>(
      msgType_Guide, [](MsgAnsGuide& answer) { GuideData::getInstance().setMsgGuide(answer); });
  CustomEvents& events = Director::get().events();
  // `connection` is passed as the owner of both listeners, and neither handler uses the event's
  // value.
  events.listen(kCheckGuideEvent, connection,
                [](const std::any&) { GuideManager::getInstance().ifTrueCheckGuide(); });
  events.listen(kTeamLevelEvent, connection,
                [](const std::any&) { GuideManager::getInstance().ifTrueCheckTipGuide(); });
}

}  // namespace plorx
