/*
 * Passes accounts, levels, events and missions on to the SDK when m_enabled allows it. The role is
 * read anew at each call through the AnalyticsRole in the registry, so nothing about the player is
 * stored here and a changed level or account is seen at once. setAccount() and setLevel() send
 * nothing until there is a role, while events and missions do not need one.
 */
#include "runtime/GameAnalyticsManager.h"

#include "platform/Analytics.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

namespace {

constexpr const char* kPushDefaults = "[1,0,0,0]";  // one switch for each kind of push message
constexpr int kAccountType1 = 1;

// Before start-up has kept an AnalyticsRole the default facts stand in. Their gid 0 gives an empty
// account, which the callers take as no role.
AnalyticsRole::Facts role() {
  const AnalyticsRole* role = ScriptMgr::current().find<AnalyticsRole>();
  return role ? role->read() : AnalyticsRole::Facts();
}

Analytics& sdk() { return *Platform::current().analytics; }

}  // namespace

// Decided once for the life of this manager: net settings that change later do not switch it. A
// missing configuration counts as off.
GameAnalyticsManager::GameAnalyticsManager() {
  const AppConfig* config = ScriptMgr::current().find<AppConfig>();
  m_enabled = config && config->isPhone() && config->m_net_conf.talkingdata;
}

GameAnalyticsManager& GameAnalyticsManager::getInstance() {
  return ScriptMgr::current().get<GameAnalyticsManager>();
}

std::string GameAnalyticsManager::getAccountId() const {
  const int64_t gid = role().gid;
  return gid == 0 ? std::string() : std::to_string(gid);
}

void GameAnalyticsManager::startTD() {
  // A second call does nothing, so callers need not track whether the SDK runs. The configuration
  // is fetched only after this check.
  if (!m_enabled || m_isInit) return;
  const AppConfig& config = AppConfig::getInstance();
  sdk().start(config.m_net_conf.analytics_key, config.gd_channel);
  m_isInit = true;
}

void GameAnalyticsManager::setAccount() {
  Files& files = *Platform::current().files;
  // This comes before the check of m_enabled because the push settings are needed with analytics
  // off too. A file already written is left alone, so the player's choices survive each login.
  if (!files.isWritten(kPushFile) && !files.write(kPushFile, kPushDefaults)) {
    cclog("cannot write", kPushFile);
  }

  const std::string account = getAccountId();
  if (!m_enabled || account.empty()) return;
  sdk().setAccount(account);
  sdk().setAccountType(kAccountType1);
  const int sex = role().sex;
  // Any other value, such as the default -1, sends no gender at all.
  if (sex == 0) sdk().setGender(Analytics::Gender::female);
  if (sex == 1) sdk().setGender(Analytics::Gender::male);
  const NetConf& conf = AppConfig::getInstance().m_net_conf;
  const std::string& ip = conf.ip;
  // The server is named by the last three characters of its ip and the port: an ip ending in 125
  // with port 8001 gives "125:8001". min() takes a shorter ip whole; without it the subtraction
  // would wrap around and substr() would throw.
  sdk().setGameServer(ip.substr(ip.size() - std::min<size_t>(3, ip.size())) + ":" +
                      std::to_string(conf.port));
}

void GameAnalyticsManager::setLevel() {
  const std::string account = getAccountId();
  if (!m_enabled || account.empty()) return;
  // The level belongs to the account that is set, so it is sent only when setting the account
  // succeeded.
  if (sdk().setAccount(account)) sdk().setLevel(role().team_level);
}

void GameAnalyticsManager::TDButtonClickCB(const std::string& operation) {
  onEventWithEventIdAndData("按钮点击", {{"name", operation}});
}

void GameAnalyticsManager::onEventWithEventIdAndData(
    const std::string& id, const std::map<std::string, std::string>& data) {
  if (!m_enabled) return;
  // An event before login still goes out, just without naming an account first.
  if (const std::string account = getAccountId(); !account.empty()) sdk().setAccount(account);
  sdk().event(id, data);
}

void GameAnalyticsManager::onMissionBegin(const std::string& mission) {
  if (m_enabled) sdk().missionBegin(mission);
}

void GameAnalyticsManager::onMissionComplete(const std::string& mission) {
  if (m_enabled) sdk().missionCompleted(mission);
}

void GameAnalyticsManager::onMissionFailed(const std::string& mission, const std::string& cause) {
  if (m_enabled) sdk().missionFailed(mission, cause);
}

}  // namespace plorx
