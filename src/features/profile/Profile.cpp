/*
 * Connects the profile to the network and to the modules: answers about settings and titles go to
 * the objects that handle them, and MODULE_WJXXY opens the player's page.
 */
#include "features/profile/Profile.h"

#include "features/profile/RoleInfoLayer.h"
#include "features/profile/SystemSettingData.h"
#include "features/profile/TitleChangeData.h"
#include "msgpush.pb.h"
#include "msgtitle.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addProfileRoutes(QKMessage& connection) {
  // The answer itself is not passed on, because apply() reads it back from QKMessage, where the
  // last one of this type is found.
  connection.addRoute<MsgAnsPush>(msgType_SystemSetting,
                                  [](MsgAnsPush&) { SystemSettingData::getInstance().apply(); });
  connection.addRoute<MsgAnsTitle>(msgType_Title_Change, [](MsgAnsTitle& answer) {
    TitleChangeData::getInstance().setMsgAns(answer);
  });
}

void addProfile() { ModulesManager::getInstance().addPopup<RoleInfoLayer>(MODULE_WJXXY); }

}  // namespace plorx
