#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

namespace plorx {

// The player's role as analytics sees it. The player's data lies above this folder, so start-up
// keeps one of these in the registry: ScriptMgr::current().keep<AnalyticsRole>(...).
struct AnalyticsRole {
  struct Facts {
    int64_t gid = 0;  // 0 is no role
    int sex = -1;     // 0 female, 1 male
    int team_level = 0;
  };
  std::function<Facts()> read;
};

// The one gateway to the analytics SDK. Everything is off on Windows and unless the net
// configuration asks for it.
class GameAnalyticsManager {
 public:
  // The kinds of push messages that the player wants, for the device's push service.
  static constexpr const char* kPushFile = "localPush.txt";

  GameAnalyticsManager();
  static GameAnalyticsManager& getInstance();

  // Decimal text, or "" without a role.
  std::string getAccountId() const;

  // Starts the SDK, once until the next logout.
  void startTD();
  // After the player's data has come: who plays, and on which server. Makes the settings file of
  // the push messages too.
  void setAccount();
  void setLevel();
  void TDButtonClickCB(const std::string& operation);
  void onEventWithEventIdAndData(const std::string& id,
                                 const std::map<std::string, std::string>& data);
  void onMissionBegin(const std::string& mission);
  void onMissionComplete(const std::string& mission);
  void onMissionFailed(const std::string& mission, const std::string& cause);

 private:
  bool m_enabled;
  bool m_isInit = false;
};

}  // namespace plorx
