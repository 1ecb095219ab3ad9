#include "player/RoleReports.h"

#include <nlohmann/json.hpp>

#include "msgaccount.pb.h"
#include "platform/Clocks.h"
#include "platform/Platform.h"
#include "platform/StoreChannel.h"
#include "player/AccountData.h"
#include "player/GameRole.h"
#include "player/SdkManager.h"
#include "player/YijieInterface.h"
#include "runtime/AppConfig.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

using nlohmann::json;

std::string text(int64_t number) { return std::to_string(number); }

void upload(const json& report) { Platform::current().store->uploadInfo({report.dump()}); }

// One moment's reports of the store that the build was made for.
class Reporter {
 public:
  explicit Reporter(RoleMoment moment) : m_moment(moment) {}

  void send() const {
    if (AppConfig::getInstance().g_isSdkHas("clogin")) sendToLoginStores();
    sendEvent360();
    sendToAggregator();
    if (m_moment == RoleMoment::Entered) sendEntered();
    if (m_moment == RoleMoment::Registered && isStore("IQIYI")) {
      upload({{"event", "active"}, {"serverId", serverOfStore()}});
    }
  }

 private:
  bool isStore(std::string_view name) const { return m_store == name; }
  static std::string serverOfStore() { return AppConfig::getInstance().m_net_conf.report_server; }

  void sendToLoginStores() const {
    if (m_moment != RoleMoment::LoggedIn && m_moment != RoleMoment::LevelAnswered) return;
    if (isStore("UC") || isStore("HAWEI")) {
      upload({{"roleId", text(m_role.gid)},
              {"roleName", m_role.nickName},
              {"roleLevel", m_role.teamLevel},
              {"roleCTime", m_role.register_time},
              {"zoneId", text(m_role.zone_id)},
              {"zoneName", m_zoneName}});
    } else if (isStore("DASHU")) {
      const MsgServerUnit* server = AccountData::getInstance().chosenServer();
      upload({{"role_type", 1},
              {"server_id", text(server ? server->zone_id() : 0)},
              {"server_name", m_zoneName},
              {"role_id", text(m_role.gid)},
              {"role_name", m_role.nickName},
              {"party_name", ""},
              {"role_level", text(m_role.teamLevel)},
              {"role_vip", text(m_role.vip)},
              {"role_balence", text(m_role.xianyu)}});
    } else if (isStore("ENM_PLATFORM_JS_ANDROID") && m_moment == RoleMoment::LevelAnswered) {
      sendExtended();
    }
  }

  void sendExtended() const {
    const NetConf& conf = AppConfig::getInstance().m_net_conf;
    const int64_t created =
        m_role.register_time ? m_role.register_time : Platform::current().clocks->wall();
    Platform::current().store->updateExtendData(
        {"2", conf.report_game, text(m_role.gid), m_role.nickName, text(created),
         text(m_role.zone_id), m_zoneName.empty() ? conf.report_zone : m_zoneName,
         text(m_role.teamLevel), "0", text(m_role.xianyu), text(m_role.vip), "0", "none", "0",
         "0"});
  }

  void sendEvent360() const {
    const char* event = m_moment == RoleMoment::Registered       ? "createRole"
                        : m_moment == RoleMoment::LevelAnswered  ? "levelUp"
                        : m_moment == RoleMoment::LeftBySettings ? "exitServer"
                                                                 : nullptr;
    if (!event || !isStore("360")) return;
    upload({{"type", event},
            {"zoneid", m_role.zone_id},
            {"zonename", m_zoneName},
            {"roleid", m_role.gid},
            {"rolename", m_role.nickName},
            {"professionid", 0},
            {"profession", "none"},
            {"gender", m_role.roleSex},
            {"rolelevel", m_role.teamLevel},
            {"power", 0},
            {"vip", 0},
            {"partyid", 0},
            {"partyname", "none"},
            {"partyroleid", 0},
            {"partyrolename", "none"},
            {"friendlist", "none"}});
  }

  void sendToAggregator() const {
    const char* key = m_moment == RoleMoment::Registered      ? "createrole"
                      : m_moment == RoleMoment::LevelAnswered ? "levelup"
                      : m_moment == RoleMoment::Entered       ? "enterServer"
                                                              : nullptr;
    if (!key || !SdkManager::getInstance().isAggregator()) return;
    YijieInterface adapter;
    if (m_moment == RoleMoment::Entered) {
      adapter.setRoleData(text(m_role.gid), m_role.nickName, text(m_role.teamLevel),
                          text(m_role.zone_id), m_zoneName);
    }
    const int64_t now = ServerClock::getInstance().getNowTime();
    json snapshot = {{"roleId", text(m_role.gid)},
                     {"roleLevel", text(m_role.teamLevel)},
                     {"zoneId", text(m_role.zone_id)},
                     {"zoneName", m_zoneName},
                     {"balance", text(m_role.xianyu)},
                     {"vip", text(m_role.vip)},
                     {"partyName", m_role.team_name.value_or("无帮派")},
                     {"roleCTime", text(m_role.register_time ? m_role.register_time : now)},
                     {"roleLevelMTime", text(now)}};
    if (!m_role.nickName.empty()) snapshot["roleName"] = m_role.nickName;
    adapter.setDataString(key, snapshot.dump());
  }

  void sendEntered() const {
    if (isStore("OPPO") || isStore("4399") || isStore("VIVO")) {
      Platform::current().store->uploadInfo({text(m_role.gid), text(m_role.teamLevel),
                                             text(m_role.zone_id), m_role.nickName, m_zoneName});
    } else if (isStore("ANZHI")) {
      upload({{"gameAreaID", text(m_role.zone_id)},
              {"gameArea", m_zoneName},
              {"gameLevel", m_role.teamLevel},
              {"roleId", m_role.gid},
              {"userRole", m_role.nickName}});
    } else if (isStore("DANGLE")) {
      const std::string created =
          m_role.register_time ? text(m_role.register_time) : "1480747870001";
      upload({{"zoneId", text(m_role.zone_id)},
              {"zoneName", m_zoneName},
              {"roleLevel", text(m_role.teamLevel)},
              {"roleId", text(m_role.gid)},
              {"roleName", m_role.nickName},
              {"roleCTime", created},
              {"roleLevelMTime", created}});
    } else if (isStore("IQIYI")) {
      upload({{"event", "togame"}, {"serverId", serverOfStore()}});
    } else if (isStore("IREADER")) {
      upload({{"event", "login"},
              {"usrName", m_role.nickName},
              {"serverId", "1"},
              {"usrLevel", text(m_role.teamLevel)}});
    }
  }

  RoleMoment m_moment;
  const GameRole& m_role = GameRole::getRole();
  const std::string m_zoneName = AccountData::getInstance().zoneName();
  const std::string& m_store = SdkManager::getInstance().channel();
};

}  // namespace

void reportRole(RoleMoment moment) { Reporter(moment).send(); }

}  // namespace plorx
