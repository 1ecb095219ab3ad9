#include "features/login/LoginModel.h"

#include <utility>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"
#include "features/guide/Guide.h"
#include "features/login/LoginScene.h"
#include "net/CMessageHandlerManager.h"
#include "net/MsgType.h"
#include "net/NetPopups.h"
#include "net/QKMessage.h"
#include "player/AnsDataManager.h"
#include "player/guide/GuideManager.h"
#include "player/RoleReports.h"
#include "runtime/ErrorCodes.h"
#include "runtime/EventEmitter.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/GlobalEvents.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/SystemTexts.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

void refused(int code) {
  GameData::getInstance().isCurrentLogin = false;
  CCMessageBoxForErrno(code);
}

bool isOnTheWayIn() {
  const CMessageHandlerManager& listeners = CMessageHandlerManager::getInstance();
  return GameData::getInstance().isCurrentLogin || listeners.awaits(msgType_RoleBrief, 0) ||
         listeners.awaits(msgType_Register, 0);
}

}  // namespace

LoginModel& LoginModel::getInstance() { return ScriptMgr::current().get<LoginModel>(); }

void LoginModel::watchServer() {
  serverAnswered();
  // After a refused load, too: a game server is asked again unseen, and a login without end.
  QKMessage::sharedMessage().setServerType(QKMessage::server_account);
  EventEmitter::getInstance().on<&LoginModel::serverSilent>(ge_net_error_warnning, *this);
  EventEmitter::getInstance().on<&LoginModel::toLogin>(ge_login_lost, *this);
}

void LoginModel::serverSilent() {
  if (!isOnTheWayIn() || !std::exchange(m_silent, true)) return;
  QKMessage::sharedMessage().endWait(0);  // with the offer to try again
  const std::string text =
      getErrorStr(GameData::getInstance(), errorcodes::ERROR_OFFLINE_NET_CLOSE);
  m_told =
      NetPopups::showError(text, "服务器无应答确定", [] { getInstance().leaveServer(); }).get();
}

void LoginModel::serverAnswered() {
  m_silent = false;
  if (m_told) m_told->removeFromParent();
}

void LoginModel::leaveServer() {
  if (!isOnTheWayIn()) return;  // a slow one has answered by now
  // Only a login that has begun shows it. Made before, the manager would outlive this try.
  if (std::exchange(GameData::getInstance().isCurrentLogin, false)) {
    AnsDataManager::getInstance().hideInitialising();
  }
  QKMessage::sharedMessage().logout();
  // What keeps the role's data up to date would go on asking, at each new hour and over each new
  // connection.
  nexttick(*this, [] { ScriptMgr::current().forgetLogin(); });
  // Perhaps the role has been made all the same. Only who enters anew is told.
  if (Director::get().runningScene()->tag() != MODULE_LOGIN) g_gotoScene(make<LoginScene>(false));
}

void LoginModel::start_login() {
  watchServer();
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
  serverAnswered();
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
