#include "features/login/LoginScene.h"

#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/Image.h"
#include "engine/controls/Panel.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "features/login/AccountBindLayer.h"
#include "features/login/AccountChangeLayer.h"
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
#include "runtime/AppConfig.h"
#include "runtime/EventEmitter.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Log.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Texts.h"
#include "runtime/Values.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/dialogs/NoticeLayer.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/Scenes.h"

namespace plorx {
namespace {

constexpr int kMusic = 1012;
constexpr int kTokenExpired = 2504;
constexpr const char* kServerKey = "SERVER_ID";  // a position in the list, not an id
constexpr const char* kSheet = "ui/login.plist";

bool storeLogsIn() { return AppConfig::getInstance().g_isSdkHas("clogin"); }
bool isStoreVariant() { return AppConfig::getInstance().gd_channel == "YYB_ANDROID"; }

bool isBound() { return AccountData::getInstance().getMsgAns().is_bind() != AccountData::UNBINDED; }

bool hasRole() {
  const auto& servers = AccountData::getInstance().getMsgAns().server_info().server_list();
  return std::ranges::any_of(servers,
                             [](const MsgServerUnit& server) { return server.number() > 0; });
}

std::string versionText() {
  const AppConfig& config = AppConfig::getInstance();
  if (!config.m_net_conf.show_svn) return config.m_net_conf.version;
  const VersionRecord& record = config.gd_version;
  return "Pub:" + config.m_net_conf.version + "~Res:" + std::to_string(record.build) + "_" +
         std::to_string(record.version) + "~svn:" + std::to_string(record.svn) +
         "~data:" + std::to_string(record.data);
}

}  // namespace

Ref<Scene> LoginScene::scene(bool login) {
  const Ref<Scene> scene = make<Scene>(MODULE_LOGIN);
  const Ref<LoginScene> layer = make<LoginScene>(login);
  layer->setTag(MODULE_LOGIN);
  scene->addChild(layer);
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  return scene;
}

LoginScene::LoginScene(bool login)
    : m_ui(QKUI::getUI(isStoreVariant() ? "1login/login_yyb" : "1login/login")),
      m_profile(ChannelProfile::find(SdkManager::getInstance().channel())) {
  GameAnalyticsManager::getInstance().startTD();
  addChild(m_ui);
  bindReturnKey(*this, [this] { confirmQuit(); });
  QKUI::need(*m_ui, "node_effect_place").addChild(QKUI::createForeverEffectWithName("login_wait"));
  QKUI::need<Text>(*m_ui, "version_label").setText(versionText());
  bindControls();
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

void LoginScene::onEnter() { g_addAndRetainPlist(kSheet); }
void LoginScene::onExit() { g_releasePlist(kSheet); }

// --- store ---

bool LoginScene::needsStoreLogin() const {
  const SdkManager& sdk = SdkManager::getInstance();
  return storeLogsIn() && sdk.isInited() && !sdk.isLogin();
}

void LoginScene::initSdk() {
  SdkManager::getInstance().initSdk([this, life = life()](const SdkManager::Values& values) {
    if (life.expired()) return;
    const std::string& store = SdkManager::getInstance().channel();
    const bool always = store == "XIAOMI" || store == "BAIDU";
    if (!always && store != "UC") throw ScriptError("LoginScene:initSdkCallback初始化成功没定义");
    if (always || (values.size() > 1 && values[1] == "0")) {
      SdkManager::getInstance().setInited();
      nexttick(*this, [this] { loginWithSdk(); });
    } else {
      cclog("LoginScene:initSdkCallback渠道初始化失败");
    }
  });
}

void LoginScene::loginWithSdk(const std::vector<int>& subPlatform) {
  SdkManager::getInstance().login(
      [this, life = life()](const SdkManager::Values& values) {
        if (!life.expired()) loginCallback(values);
      },
      subPlatform);
}

void LoginScene::loginCallback(const std::vector<std::string>& values) {
  m_channelValues = values;
  if (!m_profile) throw ScriptError("LoginScene:loginCallback登陆成功没定义");
  if (!m_profile->succeeded(values)) return;
  SdkManager::getInstance().setLogan();
  nexttick(*this, [this] { getServerList(); });
}

void LoginScene::realNameStep() {
  Storage& storage = *Platform::current().storage;
  if (!m_profile || storage.getInteger(RealNameLayer::kDone) != 0) return;
  if (m_profile->realName == ChannelProfile::RealName::StoreForm) {
    storage.setInteger(RealNameLayer::kDone, 1);
    Platform::current().store->realName();
  } else if (m_profile->realName == ChannelProfile::RealName::OwnForm) {
    addChild(make<RealNameLayer>());
  }
}

// --- account server ---

void LoginScene::getServerList() {
  if (std::exchange(m_connecting, true)) return;
  MsgReqAccount message;
  message.set_opt(AccountData::GET_INFO);
  message.set_device_code(AccountData::getInstance().getCommonDeveiceCode());
  message.set_platform_id(
      storeLogsIn() ? AppConfig::getInstance().m_net_conf.login_platform_value.value_or(0) : 0);
  if (storeLogsIn() && m_profile) m_profile->fill(message, m_channelValues);
  if (message.has_sub_platform_id()) {
    AppConfig::getInstance().m_sub_platform = message.sub_platform_id();
  }
  AccountData::getInstance().accountMsgReq(message, {this, [this] { getServerListCallback(); }});
}

void LoginScene::getServerListCallback() {
  m_connecting = false;
  const int code = QKMessage::sharedMessage().getErrorCode();
  SdkManager& sdk = SdkManager::getInstance();
  if (code == kTokenExpired && sdk.channel() == "IREADER") {
    sdk.setRefreshType(1);
    sdk.setLogan(false);
    loginWithSdk();
    return;
  }
  if (code != 0) return;
  sdk.setRefreshType(0);
  if (!std::exchange(m_realNameAsked, true)) realNameStep();
  updateSprite();
}

int LoginScene::preselectedServer() const {
  const auto& servers = AccountData::getInstance().getMsgAns().server_info().server_list();
  int index = static_cast<int>(Platform::current().storage->getInteger(kServerKey));
  if (index <= 0) {
    int newest = 0;
    index = 0;
    for (int i = 0; i < servers.size(); ++i) {
      if (servers[i].zone_id() <= newest) continue;
      newest = servers[i].zone_id();
      index = i + 1;
    }
  }
  return std::min(index, servers.size());
}

void LoginScene::updateSprite() {
  if (m_shown) return;
  AccountData& account = AccountData::getInstance();
  account.setServerIndex(preselectedServer());
  m_shown = account.chosenServer() != nullptr;
  if (!m_shown) {
    Platform::current().device->showMsgBox("友情提示", "服务器列表不存在,请等待开启");
    return;
  }
  QKUI::need(*m_ui, "server_bg").setVisible(true);
  QKUI::need(*m_ui, "m_bind_btn").setVisible(!storeLogsIn());
  updateCurrentServerName();
  updateAccountState();
  finishStoreVariant();
  if (std::exchange(m_noticesShown, true)) return;
  nexttick(*this, [this] { parent()->addChild(NoticeLayer::login()); });
}

void LoginScene::selectServer(int index) {
  AccountData::getInstance().setServerIndex(index);
  updateCurrentServerName();
}

void LoginScene::accountChanged() {
  m_shown = false;
  getServerList();
}

void LoginScene::updateCurrentServerName() {
  const MsgServerUnit* server = AccountData::getInstance().chosenServer();
  if (!server) return;
  QKUI::need<Text>(*m_ui, "server_name").setText(server->name());
  showServerStatus(QKUI::need<Text>(*m_ui, "label_server_status"), *server);
  showRoleFigure(QKUI::need<Widget>(*m_ui, "image_photo"), *server);
}

void LoginScene::updateAccountState() {
  const bool returning = isBound() || hasRole();
  const char* binding = isBound()   ? "txt_switch_account"
                        : returning ? "txt_binding"
                                    : "txt_register";
  const auto caption = [this](const char* button, const char* label, const char* text) {
    QKUI::need<Text>(QKUI::need(*m_ui, button), label).setText(txt(text));
  };
  caption("m_enter_btn", "enter_btn_label", returning ? "txt_resume_game" : "txt_go_directly");
  caption("m_bind_btn", "bind_btn_label", binding);
}

void LoginScene::finishStoreVariant() {
  if (!isStoreVariant()) return;
  for (const char* button : {"m_wx_btn", "m_qq_btn"}) QKUI::need(*m_ui, button).setVisible(false);
  const int kind = AppConfig::getInstance().m_sub_platform;
  if (kind != 1 && kind != 2) return;
  auto& icon = QKUI::need<Widget>(*m_ui, "yyb_icon");
  icon.showPicture(kind == 1 ? "ui/yyb/qq_icon.png" : "ui/yyb/wx_icon.png");
  icon.setVisible(true);
}

// --- controls ---

void LoginScene::bindControls() {
  const auto bind = [this](const char* name, const char* operation, std::function<void()> click) {
    QKUI::bindBTN(QKUI::need<Button>(*m_ui, name), *this, operation).cb_click =
        [click = std::move(click)](Button&) { click(); };
  };
  QKUI::bindImageTouch(QKUI::need(*m_ui, "background"), *this, "imgview").cb_click = [this](Node&) {
    resumed();
  };
  bind("m_enter_btn", "进入游戏", [this] { enter(); });
  bind("m_bind_btn", "账号绑定", [this] { openAccountDialog(); });
  QKUI::bindLayoutTouch(QKUI::need<Panel>(*m_ui, "server_bg"), *this, "选择服务器").cb_click =
      [this](Panel&) { openServerList(); };
  if (isStoreVariant()) {
    bind("m_qq_btn", "qq登陆", [this] { loginWithSdk({1}); });
    bind("m_wx_btn", "微信登陆", [this] { loginWithSdk({2}); });
  }
  if (AppConfig::getInstance().isDevVersion()) {
    bind("Button_1", "新手引导", [this] {
      bool& off = AnsDataManager::getInstance().guideTag;
      off = !off;
      showGuideSwitch();
    });
    QKUI::need(*m_ui, "Button_1").setVisible(true);
    showGuideSwitch();
  }
}

void LoginScene::showGuideSwitch() {
  const bool off = AnsDataManager::getInstance().guideTag;
  QKUI::need(*m_ui, "Image_1").setVisible(off);
  QKUI::need(*m_ui, "Image_4").setVisible(!off);
}

bool LoginScene::resumed() {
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
  if (AppConfig::getInstance().gd_bind_account && !isBound()) {
    addChild(make<WarmNotice>(Callback<>{this, [this] { enterServer(); }},
                              Callback<>{this, [this] { bindAccount(); }}));
  } else {
    enterServer();
  }
}

void LoginScene::bindAccount() {
  addChild(make<AccountBindLayer>([this] { accountChanged(); }));
}

void LoginScene::openAccountDialog() {
  if (resumed()) return;
  if (isBound() && hasRole()) {
    addChild(make<AccountChangeLayer>([this] { accountChanged(); }));
  } else {
    bindAccount();
  }
}

void LoginScene::openServerList() {
  if (resumed()) return;
  addChild(
      make<ServerSelectLayer>(preselectedServer(), [this](int index) { selectServer(index); }));
}

void LoginScene::confirmQuit() {
  CommonDialogRichText::addCommonDialogRich(
      {.first = {{Color3B_WHITE, txt("txt_exit_game_2") + "?"}}},
      [] { SdkManager::getInstance().doQuiteGame(); });
}

// --- game server ---

void LoginScene::enterServer() {
  const AccountData& account = AccountData::getInstance();
  const MsgServerUnit* server = account.chosenServer();
  if (!server) return;
  const bool byName = AppConfig::getInstance().m_net_conf.ip.find("ym=") != std::string::npos;
  Platform::current().storage->setInteger(kServerKey, account.getServerIndex());
  QKMessage& connection = QKMessage::sharedMessage();
  connection.closeServer(true);
  connection.setIP(byName && !server->domain_name().empty() ? "ym=" + server->domain_name()
                                                            : server->ip());
  connection.setPort(server->port());
  nexttick(*this, [this] { getRoleBrief(); });
}

void LoginScene::getRoleBrief() {
  CMessageHandlerManager::getInstance().addAnHandler(*this, [this] { roleBriefCB(); },
                                                     {{msgType_RoleBrief}});
  GameRole::getRole().getRoleBrief();
}

void LoginScene::roleBriefCB() {
  if (QKMessage::sharedMessage().getErrorCode() != 0) return;
  EventEmitter::getInstance().on<&LoginScene::load_com_res_ok>(ge_load_comm_res_ok, *this);
  EventEmitter::getInstance().emit(ge_start_load_comm_res);
}

void LoginScene::load_com_res_ok() {
  if (GameRole::getRole().gid == 0) {
    g_gotoScene(CreateRoleScene::scene());
  } else {
    LoginModel::getInstance().start_login();
  }
}

}  // namespace plorx
