/*
 * Hides two kinds of store SDK behind one interface. For the aggregator channels a YijieInterface
 * answers in JSON through listeners; for the others the platform's store sends events as lists of
 * strings. Both paths end in the same stored callbacks for initialisation, login and logout. A
 * login needs m_is_inited, and a logout needs m_is_logan. Accepted logouts run logoutLogic one
 * frame later.
 */
#include "player/SdkManager.h"

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "engine/scene/Director.h"
#include "platform/Device.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"

namespace plorx {
namespace {

constexpr std::string_view cnevent_login_callback = "cnevent_login_callback";
constexpr std::string_view cnevent_logout_callback = "cnevent_logout_callback";
constexpr std::string_view cnevent_init_callback = "cnevent_init_callback";

template <size_t N>
bool isOneOf(std::string_view channel, const std::array<std::string_view, N>& channels) {
  return std::ranges::find(channels, channel) != channels.end();
}

constexpr std::array<std::string_view, 2> kAggregators{"1SDK", "1SDK_PYW"};
// A logout that these report counts only with result 0.
constexpr std::array<std::string_view, 15> kLogoutWithResult{
    "XIAOMI", "BAIDU",  "YYB",   "360",     "JINLI", "MEIZU", "HAWEI", "UC",
    "ANZHI",  "DANGLE", "KUPAI", "IREADER", "4399",  "DASHU", "YOD"};
constexpr std::array<std::string_view, 3> kLogoutAlways{"1SDK", "1SDK_PYW", "XIANTU"};
constexpr std::array<std::string_view, 17> kOwnQuitDialog{
    "BAIDU",  "OPPO",  "XIAOMI", "LENOVO",   "ANZHI", "4399", "IQIYI",  "DANGLE", "AYX",
    "SOUGOU", "LESHI", "1SDK",   "1SDK_PYW", "MEIZU", "YOD",  "XIANTU", "JINLI"};

// The event's id is in front, so the result is the second value; a list without one counts as
// failed.
bool succeeded(const SdkManager::Values& values) { return values.size() > 1 && values[1] == "0"; }

// A field of the adapter's answer; "" for anything that is not a text in a JSON object.
std::string field(const std::string& json, const char* key) {
  // Parsing without exceptions: malformed text gives a discarded value, which is no object and so
  // ends as "".
  const auto object = nlohmann::json::parse(json, nullptr, false);
  if (!object.is_object()) return {};
  const auto found = object.find(key);
  if (found == object.end()) return {};
  // Other types come back as their JSON text: the number 7 gives "7".
  return found->is_string() ? found->get<std::string>() : found->dump();
}

std::string channelOf(const std::string& platformId) {
  constexpr std::string_view kPrefix = "ENM_PLATFORM_CN_RV_";
  // An id without the prefix stays whole and is then the channel's name itself.
  return platformId.starts_with(kPrefix) ? platformId.substr(kPrefix.size()) : platformId;
}

}  // namespace

SdkManager& SdkManager::getInstance() { return ScriptMgr::current().get<SdkManager>(); }

SdkManager::SdkManager() : m_channel(channelOf(AppConfig::getInstance().gd_login_platform_id)) {
  // The channel decides once, here, which path is used; later methods ask m_yijie for it.
  if (isOneOf(m_channel, kAggregators)) {
    m_yijie.emplace();
    armLogoutCallback();
    m_yijie->setSDKInitListener(listener(&SdkManager::yjsdkInitCallback));
    m_yijie->setLoginListener(listener(&SdkManager::yjsdkLoginCallback));
  } else {
    // The store may outlive this object, so the handler checks the life token before it touches
    // `this`.
    Platform::current().store->bindEvent([this, life = life()](const Values& values) {
      if (!life.expired()) onChannelEvent(values);
    });
  }
}

void SdkManager::armLogoutCallback() {
  // Needs no life token: the function is a member and is not called after its owner is gone.
  m_log_out_callback = [this](const Values& values) { logoutCallback(values); };
}

YijieInterface::Listener SdkManager::listener(void (SdkManager::*operation)(const std::string&)) {
  // Wraps a member function for the adapter, whose answer may come after this object has gone.
  return [this, operation, life = life()](const std::string& json) {
    if (!life.expired()) (this->*operation)(json);
  };
}

void SdkManager::initSdk(Callback callback) {
  // onLogoutEvent uses the callback up, so it is set anew before each SDK start and login.
  armLogoutCallback();
  // Stored before init(), so that an event sent during the call already finds it.
  m_init_sdk_callback = std::move(callback);
  Platform::current().store->init();
}

void SdkManager::login(Callback callback, const std::vector<int>& extra) {
  armLogoutCallback();
  // Leaves before the callback is stored: a login that comes too early is never answered, and an
  // earlier callback stays.
  if (!m_is_inited) return;
  m_login_callback = std::move(callback);
  if (m_yijie) {
    m_yijie->setLoginListener(listener(&SdkManager::yjsdkLoginCallback));
    m_yijie->login("login");
  } else if (m_channel == "IREADER") {
    // This store gets the refresh type, or nothing if none was set; `extra` is not used.
    Platform::current().store->login(m_refreshtype ? std::vector{*m_refreshtype}
                                                   : std::vector<int>{});
  } else {
    Platform::current().store->login(extra);
  }
}

void SdkManager::logout() {
  if (!m_is_logan) return;
  if (m_yijie) {
    armLogoutCallback();
    // The adapter reports a logout through the login listener, as the result "logout".
    m_yijie->setLoginListener(listener(&SdkManager::yjsdkLoginCallback));
    m_yijie->logout("logout");
  } else {
    Platform::current().store->logout();
  }
}

void SdkManager::doQuiteGame() {
  if (m_yijie) {
    m_yijie->exit(listener(&SdkManager::yjsdkExitCallback));
  } else if (m_channel == "VIVO") {
    Director::get().end();
  } else {
    Platform::current().store->quitGame();
  }
}

bool SdkManager::keybackCallback() {
  // True leaves the back key to the caller, for channels without a quit dialog of their own.
  if (!isOneOf(m_channel, kOwnQuitDialog)) return true;
  doQuiteGame();
  return false;
}

void SdkManager::onChannelEvent(const Values& values) {
  // An empty list gives an empty id, which matches no event.
  const std::string_view id = values.empty() ? std::string_view() : values.front();
  if (id == cnevent_login_callback && m_login_callback) m_login_callback(values);
  if (id == cnevent_init_callback && m_init_sdk_callback) m_init_sdk_callback(values);
  if (id == cnevent_logout_callback) onLogoutEvent(values);
}

void SdkManager::onLogoutEvent(const Values& values) {
  const bool followed = AppConfig::getInstance().g_isSdkHas("clogout") || m_channel == "XIANTU";
  if (followed && m_log_out_callback) {
    // Emptied before the call, so a callback armed during it is not wiped afterwards. Until it is
    // armed again, a further logout event brings up the message box.
    std::exchange(m_log_out_callback, nullptr)(values);  // serves once
  } else {
    Platform::current().device->showMsgBox(txt("txt_sys_systips"),
                                           txt("txt_sys_need_quit_then_switch"));
  }
}

void SdkManager::logoutCallback(const Values& values) {
  // The flag serves for one logout and lets it through whatever the channel or result.
  if (std::exchange(m_logout_by_systemsettting, false)) {
    logoutOnNextFrame();
  } else if (isOneOf(m_channel, kLogoutAlways) ||
             (isOneOf(m_channel, kLogoutWithResult) && succeeded(values))) {
    m_is_logan = false;
    logoutOnNextFrame();
  }
}

void SdkManager::logoutOnNextFrame() {
  // Waiting a frame keeps logoutLogic from running inside the SDK's own callback; whether it is
  // set is asked only then.
  nexttick(*this, [this] {
    if (logoutLogic) logoutLogic();
  });
}

void SdkManager::yjsdkInitCallback(const std::string& json) {
  const std::string tag = field(json, "tag");
  if (tag == "success") m_is_inited = true;
  if (tag == "fail") m_is_inited = false;
}

void SdkManager::yjsdkLoginCallback(const std::string& json) {
  const std::string result = field(json, "result");
  if (result == "success") {
    m_is_logan = true;
    if (m_login_callback) {
      // Same shape as a store event: "0" or "1" in front tells success or failure, followed by
      // three values.
      m_login_callback(
          {"0", field(json, "channelId"), field(json, "channelUserId"), field(json, "token")});
    }
  } else if (result == "fail") {
    m_is_logan = false;
    if (m_login_callback) m_login_callback({"1", "1", "1", "1"});
  } else if (result == "logout") {
    m_is_logan = false;
    // The empty list is enough, since the aggregator channels count a logout without a result.
    if (m_log_out_callback) m_log_out_callback({});
  }
}

void SdkManager::yjsdkExitCallback(const std::string& json) {
  const std::string result = field(json, "result");
  if (result == "exit" || result == "noProvide") Director::get().end();
}

}  // namespace plorx
