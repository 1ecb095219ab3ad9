#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "player/YijieInterface.h"

namespace plorx {

// Deals with the SDK of the store that the build was made for: initialisation, login, the logouts
// that the SDK reports, quitting and the back key.
class SdkManager : public Owner {
 public:
  // An event's id or result first, then its values, as the store gives them.
  using Values = std::vector<std::string>;
  using Callback = std::function<void(const Values& values)>;

  SdkManager();
  static SdkManager& getInstance();

  // The store's name at the end of its platform id: XIAOMI for ENM_PLATFORM_CN_RV_XIAOMI.
  const std::string& channel() const { return m_channel; }

  void initSdk(Callback callback);
  void setInited() { m_is_inited = true; }
  bool isInited() const { return m_is_inited; }

  // Does nothing until the SDK is initialised. One store takes the kind of account that was chosen.
  void login(Callback callback, const std::vector<int>& extra = {});
  void setLogan(bool loggedIn = true) { m_is_logan = loggedIn; }
  bool isLogin() const { return m_is_logan; }
  void setRefreshType(int type) { m_refreshtype = type; }

  // Out of the store's account; the SDK's answer then runs the client's own logout.
  void logout();
  // The next reported logout comes from the game's own settings.
  void logoutBySystemSetting(bool flag) { m_logout_by_systemsettting = flag; }
  void doQuiteGame();
  // False when the store's SDK takes the back key and shows its own quit dialog.
  bool keybackCallback();
  // Where a store's analytics would hear of what keeps players. None of ours listens.
  void analytics_retention(std::string_view /*event*/) {}
  void analytics_firstTimeExperience(std::string_view /*event*/) {}
  void analytics_buy(std::string_view /*event*/) {}

  // The client's logout, given by start-up.
  std::function<void()> logoutLogic;

 private:
  void onChannelEvent(const Values& values);
  void onLogoutEvent(const Values& values);
  void logoutCallback(const Values& values);
  void logoutOnNextFrame();
  void armLogoutCallback();

  void yjsdkInitCallback(const std::string& json);
  void yjsdkLoginCallback(const std::string& json);
  void yjsdkExitCallback(const std::string& json);
  YijieInterface::Listener listener(void (SdkManager::*operation)(const std::string& json));

  std::string m_channel;
  std::optional<YijieInterface> m_yijie;  // where one adapter serves several stores
  bool m_is_inited = false, m_is_logan = false, m_logout_by_systemsettting = false;
  std::optional<int> m_refreshtype;
  Callback m_login_callback, m_log_out_callback, m_init_sdk_callback;
};

}  // namespace plorx
