#include "features/guide/Guide.h"

#include "engine/Director.h"
#include "features/guide/GuideData.h"
#include "features/guide/GuideManager.h"
#include "msgguide.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/GameRole.h"

namespace plorx {

void addGuideRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsGuide>(
      msgType_Guide, [](MsgAnsGuide& answer) { GuideData::getInstance().setMsgGuide(answer); });
  CustomEvents& events = Director::get().events();
  events.listen(kCheckGuideEvent, connection,
                [](const std::any&) { GuideManager::getInstance().ifTrueCheckGuide(); });
  events.listen(kTeamLevelEvent, connection,
                [](const std::any&) { GuideManager::getInstance().ifTrueCheckTipGuide(); });
}

}  // namespace plorx
