#include "features/login/LoginModel.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "features/guide/Guide.h"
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
#include "tables/SystemTexts.h"
#include "ui/ModulesManager.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

void refused(int code) {
  GameData::getInstance().isCurrentLogin = false;
  CCMessageBoxForErrno(code);
}

bool isAsked() {
  constexpr int kWayIn[] = {msgType_RoleBrief, msgType_Register, msgType_Login};
  return std::ranges::any_of(
      kWayIn, [](int id) { return CMessageHandlerManager::getInstance().awaits(id, 0); });
}

}  // namespace

LoginModel& LoginModel::getInstance() { return ScriptMgr::current().get<LoginModel>(); }

void LoginModel::watchServer() {
  m_silent = false;
  EventEmitter::getInstance().on<&LoginModel::serverSilent>(ge_net_error_warnning, *this);
  EventEmitter::getInstance().on<&LoginModel::toLogin>(ge_login_lost, *this);
}

void LoginModel::serverSilent() {
  if (!isAsked() || !std::exchange(m_silent, true)) return;
  QKMessage::sharedMessage().endWait(0);  // with the offer to try again
  NetPopups::showError(getErrorStr(GameData::getInstance(), errorcodes::ERROR_OFFLINE_NET_CLOSE),
                       "服务器无应答确定", [] {
                         // A slow one may have answered by now.
                         if (isAsked()) QKMessage::sharedMessage().closeServer(true);
                       });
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
