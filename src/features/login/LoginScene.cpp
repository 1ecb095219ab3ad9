/*
 * Takes the player from the store login to the account server's list of game servers, and from the
 * chosen server into the game. Control runs through callbacks: loginWithSdk(), loginCallback(),
 * getServerList(), gotServerList() and updateSprite() bring the screen up; enterServer(),
 * getRoleBrief(), roleBriefCB() and load_com_res_ok() lead out of it. The chosen server is kept in
 * AccountData as a position counted from 1, with 0 for none. Taps pass through resumed() first,
 * which takes up a missing login or list before anything else may happen.
 */
#include "features/login/LoginScene.h"

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "features/login/AccountDialog.h"
#include "features/login/ChannelProfile.h"
#include "features/login/CreateRoleScene.h"
#include "features/login/LoginModel.h"
#include "features/login/RealNameLayer.h"
#include "features/login/ServerLook.h"
#include "features/login/ServerSelectLayer.h"
#include "features/login/WarmNotice.h"
#include "msgaccount.pb.h"
#include "net/CMessageHandlerManager.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "platform/Device.h"
#include "platform/Platform.h"
#include "platform/Storage.h"
#include "player/AccountData.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/SdkManager.h"
#include "player/UserDevice.h"
#include "runtime/AppConfig.h"
#include "runtime/EventEmitter.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Log.h"
#include "runtime/QKAudioManager.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Values.h"
#include "startup/PictureLoading.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/dialogs/NoticeLayer.h"
#include "ui/QKUI.h"
#include "ui/Scenes.h"
#include "widgets/Answering.h"

namespace plorx {
namespace {

constexpr int kMusic = 1012;
constexpr double kOwnPainting = 0.5;  // seconds in which the painters are this scene's
constexpr int kTokenExpired = 2504;
constexpr const char* kServerKey = "SERVER_ID";  // a position in the list, not an id
constexpr const char* kSheet = "ui/login.plist";

using StoreAnswer = Callback<const SdkManager::Values&>;

bool storeLogsIn() { return AppConfig::getInstance().g_isSdkHas("clogin"); }
bool isStoreVariant() { return AppConfig::getInstance().gd_channel == "YYB_ANDROID"; }

// Every value other than UNBINDED counts as bound.
bool isBound() { return AccountData::getInstance().getMsgAns().is_bind() != AccountData::UNBINDED; }

// Without show_svn this is the bare version. With it, version 1.2, build 7, resource version 3,
// svn 40 and data 5 give "Pub:1.2~Res:7_3~svn:40~data:5".
std::string versionText() {
  const AppConfig& config = AppConfig::getInstance();
  if (!config.m_net_conf.show_svn) return config.m_net_conf.version;
  const VersionRecord& record = config.gd_version;
  return "Pub:" + config.m_net_conf.version + "~Res:" + std::to_string(record.build) + "_" +
         std::to_string(record.version) + "~svn:" + std::to_string(record.svn) +
         "~data:" + std::to_string(record.data);
}

}  // namespace

// There are four ways to start: the held answer is shown at once, the list is asked for directly,
// the store's SDK is set up first, or the store login begins. The list and the login wait for the
// next tick, so they do not start inside the constructor.
LoginScene::LoginScene(bool login)
    : SceneScreen(isStoreVariant() ? "1login/login_yyb" : "1login/login", MODULE_LOGIN),
      m_profile(ChannelProfile::find(SdkManager::getInstance().channel())) {
  GameAnalyticsManager::getInstance().startTD();
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  ui["node_effect_place"]->addChild(QKUI::createForeverEffectWithName("login_wait"));
  ui["version_label"].setText(versionText());
  bindControls();
  ui.after("city", kOwnPainting, [] { paintBackgrounds(MODULE_MAIN_SCENE); });
  if (!login) {
    updateSprite();
  } else if (!storeLogsIn()) {
    nexttick(*this, [this] { getServerList(); });
  } else if (AppConfig::getInstance().g_isSdkHas("cinit") &&
             !SdkManager::getInstance().isInited()) {
    initSdk();
  } else {
    nexttick(*this, [this] { loginWithSdk(); });
  }
}

void LoginScene::onEnter() {
  // Paired with the release in onExit(): each entry retains the sheet once, and each exit gives it
  // back.
  g_addAndRetainPlist(kSheet);
  Director::get().hurry();
}

void LoginScene::onExit() { g_releasePlist(kSheet); }

// --- store ---

bool LoginScene::needsStoreLogin() const {
  const SdkManager& sdk = SdkManager::getInstance();
  return storeLogsIn() && sdk.isInited() && !sdk.isLogin();
}

void LoginScene::initSdk() {
  // A XIAOMI or BAIDU answer counts as success whatever it holds, while UC must have "0" as its
  // second value. So UC with one value alone, or with "1" in second place, is only logged. The
  // size is tested before values[1] is read. A store not named here throws.
  SdkManager::getInstance().initSdk(
      StoreAnswer{this, [this](const SdkManager::Values& values) {
                    const std::string& store = SdkManager::getInstance().channel();
                    const bool always = store == "XIAOMI" || store == "BAIDU";
                    if (!always && store != "UC")
                      throw ScriptError("LoginScene:initSdkCallback初始化成功没定义");
                    if (always || (values.size() > 1 && values[1] == "0")) {
                      // Set before the login starts, because needsStoreLogin() asks for a login
                      // only once the SDK is marked as initialised.
                      SdkManager::getInstance().setInited();
                      nexttick(*this, [this] { loginWithSdk(); });
                    } else {
                      cclog("LoginScene:initSdkCallback渠道初始化失败");
                    }
                  }});
}

// The list is empty for an ordinary login; the two buttons of the store variant pass {1} for QQ or
// {2} for WeChat.
void LoginScene::loginWithSdk(const std::vector<int>& subPlatform) {
  SdkManager::getInstance().login(
      StoreAnswer{this, [this](const SdkManager::Values& values) { loginCallback(values); }},
      subPlatform);
}

void LoginScene::loginCallback(const std::vector<std::string>& values) {
  // Kept beyond this call: getServerList() hands these values to the profile, which fills the
  // account request with them, also when the list is asked for again later.
  m_channelValues = values;
  if (!m_profile) throw ScriptError("LoginScene:loginCallback登陆成功没定义");
  // After a failed login the SDK stays marked as not logged in, so the next tap that reaches
  // resumed() can start the login again.
  if (!m_profile->succeeded(values)) return;
  SdkManager::getInstance().setLogan();
  nexttick(*this, [this] { getServerList(); });
}

void LoginScene::realNameStep() {
  Storage& storage = *Platform::current().storage;
  if (!m_profile || storage.getInteger(RealNameLayer::kDone) != 0) return;
  if (m_profile->realName == ChannelProfile::RealName::StoreForm) {
    // The mark is set before the store opens its form, so the form is asked for once on a device,
    // whatever comes of it. RealNameLayer instead sets the mark itself after valid input, so a
    // cancelled form can return with a later login scene.
    storage.setInteger(RealNameLayer::kDone, 1);
    Platform::current().store->realName();
  } else if (m_profile->realName == ChannelProfile::RealName::OwnForm) {
    popup<RealNameLayer>();
  }
}

// --- account server ---

void LoginScene::getServerList() {
  // One request at a time: a second call returns at once until gotServerList() or listRefused()
  // has cleared the flag. Both must clear it, or the list could not be asked for again in this
  // scene.
  if (std::exchange(m_connecting, true)) return;
  MsgReqAccount message;
  message.set_opt(AccountData::GET_INFO);
  message.set_device_code(AccountData::getInstance().getCommonDeveiceCode());
  // The platform is 0 where the store does not log in, and also where the configuration names
  // none.
  message.set_platform_id(
      storeLogsIn() ? AppConfig::getInstance().m_net_conf.login_platform_value.value_or(0) : 0);
  if (storeLogsIn() && m_profile) m_profile->fill(message, m_channelValues);
  // Read back after the profile has filled the message; finishStoreVariant() picks the icon by
  // this value.
  if (message.has_sub_platform_id()) {
    AppConfig::getInstance().m_sub_platform = message.sub_platform_id();
  }
  AccountData::getInstance().accountMsgReq(
      message, onAnswer([this] { gotServerList(); }, [this](int code) { listRefused(code); }));
}

void LoginScene::gotServerList() {
  m_connecting = false;
  // Takes back the 1 that listRefused() sets for a renewed login.
  SdkManager::getInstance().setRefreshType(0);
  // The flag limits the question to the first list of this scene; a list fetched after a change of
  // account does not raise it again.
  if (!std::exchange(m_realNameAsked, true)) realNameStep();
  updateSprite();
}

void LoginScene::listRefused(int code) {
  // Cleared before anything else, since the renewed login below ends in getServerList(), which
  // would otherwise return without asking.
  m_connecting = false;
  SdkManager& sdk = SdkManager::getInstance();
  // Other channels just show the error. Here an expired token drops the login state and logs in at
  // the store again, which leads back to a new request for the list.
  if (sdk.channel() != "IREADER") return CCMessageBoxForErrno(code);
  const auto logInAnew = [this, &sdk] {
    sdk.setRefreshType(1);
    sdk.setLogan(false);
    loginWithSdk();
  };
  answering({{kTokenExpired, logInAnew}})(code);
}

// Gives a position from 1, or 0 for an empty list. A stored position wins; without one the server
// with the highest zone_id is taken, so zones 3, 7, 5 give 2.
int LoginScene::preselectedServer() {
  const auto& servers = knownServers();
  int index = static_cast<int>(Platform::current().storage->getInteger(kServerKey));
  if (index <= 0) {
    int newest = 0;
    index = 0;
    for (int i = 0; i < servers.size(); ++i) {
      // With equal zone ids the earlier server stays chosen.
      if (servers[i].zone_id() <= newest) continue;
      newest = servers[i].zone_id();
      index = i + 1;
    }
  }
  // The stored position may come from a longer list: 9 with six servers becomes 6.
  return ownServer(std::min(index, servers.size()));
}

int LoginScene::ownServer(int index) {
  const auto& servers = knownServers();
  const bool another = Platform::current().storage->getBool(UserDevice::kAnother);
  // The test for 0 must come before the access, as servers[index - 1] would otherwise read before
  // the start of the list.
  if (!another || index == 0 || isInhabited(servers[index - 1])) return index;
  const auto own = std::ranges::find_if(servers, isInhabited);
  // The first server with a role replaces the choice: if position 2 has none and the third server
  // is the first that has, the result is 3. Without a role on any server the choice stands.
  return own == servers.end() ? index : static_cast<int>(own - servers.begin()) + 1;
}

void LoginScene::updateSprite() {
  // A screen already filled is left alone. accountChanged() clears the flag so that the new
  // player's list is shown.
  if (m_shown) return;
  AccountData& account = AccountData::getInstance();
  const auto& servers = knownServers();
  // The player's pick is looked up by zone id, since its position can differ in a new list. An
  // empty m_pickedZone equals no id, so the search then ends at end() and the preselected server
  // is used.
  const auto picked = std::ranges::find(servers, m_pickedZone, &MsgServerUnit::zone_id);
  account.setServerIndex(picked == servers.end()
                             ? preselectedServer()
                             : ownServer(static_cast<int>(picked - servers.begin()) + 1));
  // Stays false when no server could be chosen, so a later list gets another try at filling the
  // screen.
  m_shown = account.chosenServer() != nullptr;
  if (!m_shown) {
    Platform::current().device->showMsgBox(txt("txt_friendly_hint"), txt("txt_no_server_list"));
    return;
  }
  ui["server_bg"].setVisible(true);
  ui["m_bind_btn"].setVisible(!storeLogsIn());
  updateCurrentServerName();
  updateAccountState();
  finishStoreVariant();
  // The notices open once in a scene, even when a change of account fills the screen anew.
  if (std::exchange(m_noticesShown, true)) return;
  nexttick(*this, [] { WindowsManager::popup(NoticeLayer::login()); });
}

void LoginScene::selectServer(int index) {
  AccountData::getInstance().setServerIndex(index);
  // The index counts from 1, hence the subtraction. The zone id is remembered rather than the
  // position, so updateSprite() can find the server again in a new list.
  m_pickedZone = knownServers().at(index - 1).zone_id();
  updateCurrentServerName();
}

Callback<AccountChange> LoginScene::accountChanged() {
  return {this, [this](AccountChange change) {
            // Binding keeps the same player, so his servers stay valid and only the button labels
            // change.
            if (change == AccountChange::Bound) return updateAccountState();
            // Must be false before the new list arrives, or updateSprite() would return early. The
            // device mark set next makes ownServer() prefer a server on which the new player has a
            // role; enterServer() removes it.
            m_shown = false;
            Platform::current().storage->setBool(UserDevice::kAnother, true);
            // Without one, every tap asks for the list, should it be refused now.
            AccountData::getInstance().setServerIndex(0);
            getServerList();
          }};
}

void LoginScene::updateCurrentServerName() {
  const MsgServerUnit* server = AccountData::getInstance().chosenServer();
  if (!server) return;
  ui["server_name"].setText(server->name());
  showServer(ui, *server);
}

void LoginScene::updateAccountState() {
  // A bound account is offered a switch, an unbound one with a role a binding, and an unbound one
  // without a role a registration.
  const bool returning = isBound() || hasRole();
  ui["enter_btn_label"].setText(txt(returning ? "txt_resume_game" : "txt_go_directly"));
  ui["bind_btn_label"].setText(txt(isBound()   ? "txt_switch_account"
                                   : returning ? "txt_binding"
                                               : "txt_register"));
}

void LoginScene::finishStoreVariant() {
  if (!isStoreVariant()) return;
  // The login buttons have done their work once a list is shown. Kinds 1 and 2 match the values
  // those buttons pass to loginWithSdk(); any other kind gets no icon.
  for (const char* button : {"m_wx_btn", "m_qq_btn"}) ui[button].setVisible(false);
  const int kind = AppConfig::getInstance().m_sub_platform;
  if (kind != 1 && kind != 2) return;
  ui["yyb_icon"].setVisible(true).setPicture(kind == 1 ? "ui/yyb/qq_icon.png"
                                                       : "ui/yyb/wx_icon.png");
}

// --- controls ---

void LoginScene::bindControls() {
  bindBack([] {
    CommonDialogRichText::addCommonDialogRich(
        {.first = {{Color3B_WHITE, txt("txt_exit_game_2") + "?"}}},
        [] { SdkManager::getInstance().doQuiteGame(); });
  });
  // A tap on the background does nothing but take up a missing login or list.
  ui["background"].bindTouch("imgview", [this] { resumed(); });
  ui["m_enter_btn"].bindBTN("进入游戏", [this] { enter(); });
  ui["m_bind_btn"].bindBTN("账号绑定", [this] { openAccountDialog(); });
  ui["server_bg"].bindTouch("选择服务器", [this] { openServerList(); });
  if (isStoreVariant()) {
    ui["m_qq_btn"].bindBTN("qq登陆", [this] { loginWithSdk({1}); });
    ui["m_wx_btn"].bindBTN("微信登陆", [this] { loginWithSdk({2}); });
  }
  if (!AppConfig::getInstance().isDevVersion()) return;
  ui["Button_1"].setVisible(true).bindBTN("新手引导", [this] {
    // A reference, so the flip below changes the manager's own flag.
    bool& off = AnsDataManager::getInstance().guideTag;
    off = !off;
    showGuideSwitch();
  });
  showGuideSwitch();
}

void LoginScene::showGuideSwitch() {
  const bool off = AnsDataManager::getInstance().guideTag;
  // One of the two pictures is visible at a time, so both must be set together.
  ui["Image_1"].setVisible(off);
  ui["Image_4"].setVisible(!off);
}

bool LoginScene::resumed() {
  // The store login comes first, because the request for the list carries its values. True tells
  // the caller to stop; the tap is used up even if a request is already running.
  if (needsStoreLogin()) {
    loginWithSdk();
    return true;
  }
  if (AccountData::getInstance().chosenServer()) return false;
  getServerList();
  return true;
}

void LoginScene::enter() {
  if (resumed()) return;
  // The reminder appears only where the configuration asks for binding and the account is still
  // unbound. Its answers lead into the game or to the binding dialog.
  if (!AppConfig::getInstance().gd_bind_account || isBound()) return enterServer();
  popup<WarmNotice>(Callback<>{this, [this] { enterServer(); }},
                    Callback<>{this, [this] { popup<AccountBindLayer>(accountChanged()); }});
}

void LoginScene::openAccountDialog() {
  if (resumed()) return;
  // Even a bound account gets the binding dialog as long as it has no role on any server.
  if (isBound() && hasRole()) {
    popup<AccountChangeLayer>(accountChanged());
  } else {
    popup<AccountBindLayer>(accountChanged());
  }
}

void LoginScene::openServerList() {
  if (resumed()) return;
  // Passes the stored or default choice, not a pick just made: selectServer() does not write to
  // storage, only enterServer() does.
  popup<ServerSelectLayer>(preselectedServer(),
                           Callback<int>{this, [this](int index) { selectServer(index); }});
}

// --- game server ---

void LoginScene::enterServer() {
  const AccountData& account = AccountData::getInstance();
  const MsgServerUnit* server = account.chosenServer();
  if (!server) return;
  // If the configured address contains "ym=", the server's domain name is used with that prefix; a
  // server without a domain name still goes by its ip.
  const bool byName = AppConfig::getInstance().m_net_conf.ip.find("ym=") != std::string::npos;
  // From here on the position is this player's own choice, so the mark of a changed account is
  // removed along with storing it.
  Platform::current().storage->setInteger(kServerKey, account.getServerIndex());
  Platform::current().storage->setBool(UserDevice::kAnother, false);
  QKMessage& connection = QKMessage::sharedMessage();
  // The old connection is closed before the address and port of the new server are set.
  connection.closeServer(true);
  connection.setIP(byName && !server->domain_name().empty() ? "ym=" + server->domain_name()
                                                            : server->ip());
  connection.setPort(server->port());
  Director::get().hurry();
  nexttick(*this, [this] { getRoleBrief(); });
}

void LoginScene::getRoleBrief() {
  // What belongs to the former login and role is dropped before getRole() is used for the new
  // server.
  ScriptMgr::current().forgetLogin();
  GameRole::releaseRole();
  LoginModel::getInstance().watchServer();
  // Registered before the request goes out, so the answer finds its handler.
  CMessageHandlerManager::getInstance().addAnHandler(
      *this, onAnswer([this] { roleBriefCB(); }).callback, {{msgType_RoleBrief}});
  GameRole::getRole().getRoleBrief();
}

void LoginScene::roleBriefCB() {
  // The listener must be in place before the loading is started, or an event emitted at once would
  // be missed.
  EventEmitter::getInstance().on<&LoginScene::load_com_res_ok>(ge_load_comm_res_ok, *this);
  EventEmitter::getInstance().emit(ge_start_load_comm_res);
}

void LoginScene::load_com_res_ok() {
  // The pictures and the role's number are there; all that follows belongs to the role.
  ScriptMgr::current().beginLogin();
  // A gid of 0 means that there is no role on this server yet.
  if (GameRole::getRole().gid == 0) {
    g_gotoScene(make<CreateRoleScene>());
  } else {
    LoginModel::getInstance().start_login();
  }
}

}  // namespace plorx
