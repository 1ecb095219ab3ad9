#include "features/login/LoginModel.h"

#include "engine/scene/Scheduler.h"
#include "net/CMessageHandlerManager.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/AnsDataManager.h"
#include "player/RoleReports.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

bool refused() { return QKMessage::sharedMessage().getErrorCode() != 0; }

}  // namespace

LoginModel& LoginModel::getInstance() { return ScriptMgr::current().get<LoginModel>(); }

void LoginModel::start_login() {
  nexttick(*this, [this] { toLogin(); });
}

void LoginModel::toLogin() {
  GameData::getInstance().isCurrentLogin = true;
  CMessageHandlerManager::getInstance().addAnHandler(*this, [this] { loginCallback(); },
                                                     {{msgType_Login}});
  AnsDataManager::getInstance().userLogin(AnsDataManager::LoginKind::Player);
}

void LoginModel::loginCallback() {
  if (refused()) {
    GameData::getInstance().isCurrentLogin = false;
    return;
  }
  reportRole(RoleMoment::LoggedIn);
  AnsDataManager::getInstance().isLogin = true;
  AnsDataManager::getInstance().readData({this, [this] { loadUserDataDone(); }});
}

void LoginModel::loadUserDataDone() {
  GameData::getInstance().isCurrentLogin = false;
  if (refused()) return;
  GameAnalyticsManager::getInstance().setAccount();
  GameAnalyticsManager::getInstance().setLevel();
  reportRole(RoleMoment::Entered);
  ModulesManager::getInstance().excuteModuleByID(MODULE_MAIN_SCENE);
}

}  // namespace plorx
