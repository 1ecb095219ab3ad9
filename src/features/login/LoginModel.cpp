#include "features/login/LoginModel.h"

#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "features/guide/Guide.h"
#include "net/CMessageHandlerManager.h"
#include "net/MsgType.h"
#include "player/AnsDataManager.h"
#include "player/guide/GuideManager.h"
#include "player/RoleReports.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"
#include "ui/ModulesManager.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

void refused(int code) {
  GameData::getInstance().isCurrentLogin = false;
  CCMessageBoxForErrno(code);
}

}  // namespace

LoginModel& LoginModel::getInstance() { return ScriptMgr::current().get<LoginModel>(); }

void LoginModel::start_login() {
  Director::get().hurry();
  nexttick(*this, [this] { toLogin(); });
}

void LoginModel::toLogin() {
  // An earlier try that got no answer may still be waiting.
  CMessageHandlerManager::getInstance().removeHandlerByListener(*this);
  GameData::getInstance().isCurrentLogin = true;
  CMessageHandlerManager::getInstance().addAnHandler(
      *this, onAnswer(*this, [this] { loginCallback(); }, refused).callback, {{msgType_Login}});
  AnsDataManager::getInstance().userLogin(AnsDataManager::LoginKind::Player);
}

void LoginModel::loginCallback() {
  reportRole(RoleMoment::LoggedIn);
  AnsDataManager::getInstance().isLogin = true;
  AnsDataManager::getInstance().readData(onAnswer(*this, [this] { loadUserDataDone(); }, refused));
}

void LoginModel::loadUserDataDone() {
  GameData::getInstance().isCurrentLogin = false;
  GameAnalyticsManager::getInstance().setAccount();
  GameAnalyticsManager::getInstance().setLevel();
  reportRole(RoleMoment::Entered);
  if (GuideManager::getInstance().isCurrentGuideId(ForceType_startFight)) {
    return startOpeningFight([] { AnsDataManager::getInstance().hideInitialising(); });
  }
  goToCity();
  Director::get().hurry();
}

}  // namespace plorx
