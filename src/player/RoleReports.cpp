/*
 * Tells the store channel about the role at certain moments. reportRole goes through tables that
 * pair a channel and a moment with a form; the form reads the role, the zone name and the event
 * word from a Subject and hands them to the platform's store or to YijieInterface. The forms only
 * read the role. A new channel needs a row, and a form of its own if none of these has the right
 * keys.
 */
#include "player/RoleReports.h"

#include <nlohmann/json.hpp>
#include <span>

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

// Several forms want numbers as text and others as JSON numbers, so whether a field goes through
// here is part of the form.
std::string text(int64_t number) { return std::to_string(number); }

// The store takes a list of strings; a JSON form is a list with one element.
void upload(const json& report) { Platform::current().store->uploadInfo({report.dump()}); }

// Who it is about, and the store's word for the moment.
struct Subject {
  // Only a reference: a Subject is made for a single call of a form and must not be kept after it.
  const GameRole& role;
  std::string zoneName;
  const char* event;
};

std::string createdOr(const Subject& of, int64_t otherwise) {
  // A register time of 0 counts as unknown and gives way to the caller's substitute.
  return text(of.role.register_time ? of.role.register_time : otherwise);
}

// --- the forms ---

void tellZone(const Subject& of) {
  // Both ids go as text, while level and creation time stay numbers.
  upload({{"roleId", text(of.role.gid)},
          {"roleName", of.role.nickName},
          {"roleLevel", of.role.teamLevel},
          {"roleCTime", of.role.register_time},
          {"zoneId", text(of.role.zone_id)},
          {"zoneName", of.zoneName}});
}

void tellDashu(const Subject& of) {
  // The server id comes from the chosen server in AccountData, not from the role's zone, and is
  // "0" when no server is chosen.
  const MsgServerUnit* server = AccountData::getInstance().chosenServer();
  upload({{"role_type", 1},
          {"server_id", text(server ? server->zone_id() : 0)},
          {"server_name", of.zoneName},
          {"role_id", text(of.role.gid)},
          {"role_name", of.role.nickName},
          {"party_name", ""},
          {"role_level", text(of.role.teamLevel)},
          {"role_vip", text(of.role.vip)},
          {"role_balence", text(of.role.xianyu)}});
}

void tellExtended(const Subject& of) {
  const NetConf& conf = AppConfig::getInstance().m_net_conf;
  // These values have no keys, so their order is their meaning: inserting or dropping one shifts
  // all that follow. An empty zone name is replaced by the configured one.
  Platform::current().store->updateExtendData(
      {"2", conf.report_game, text(of.role.gid), of.role.nickName,
       createdOr(of, Platform::current().clocks->wall()), text(of.role.zone_id),
       of.zoneName.empty() ? conf.report_zone : of.zoneName, text(of.role.teamLevel), "0",
       text(of.role.xianyu), text(of.role.vip), "0", "none", "0", "0"});
}

void tell360(const Subject& of) {
  // The ids stay numbers here, unlike in most other forms. Power, vip and the party fields are
  // fixed fillers, not the role's values.
  upload({{"type", of.event},
          {"zoneid", of.role.zone_id},
          {"zonename", of.zoneName},
          {"roleid", of.role.gid},
          {"rolename", of.role.nickName},
          {"professionid", 0},
          {"profession", "none"},
          {"gender", of.role.roleSex},
          {"rolelevel", of.role.teamLevel},
          {"power", 0},
          {"vip", 0},
          {"partyid", 0},
          {"partyname", "none"},
          {"partyroleid", 0},
          {"partyrolename", "none"},
          {"friendlist", "none"}});
}

void tellAggregator(const Subject& of) {
  // Read once, so that the level time and a substituted creation time agree within one report.
  const int64_t now = ServerClock::getInstance().getNowTime();
  json snapshot = {{"roleId", text(of.role.gid)},
                   {"roleLevel", text(of.role.teamLevel)},
                   {"zoneId", text(of.role.zone_id)},
                   {"zoneName", of.zoneName},
                   {"balance", text(of.role.xianyu)},
                   {"vip", text(of.role.vip)},
                   {"partyName", of.role.team_name.value_or("无帮派")},
                   {"roleCTime", createdOr(of, now)},
                   {"roleLevelMTime", text(now)}};
  // An empty name leaves the key out altogether instead of sending "".
  if (!of.role.nickName.empty()) snapshot["roleName"] = of.role.nickName;
  YijieInterface().setDataString(of.event, snapshot.dump());
}

void tellAggregatorEntry(const Subject& of) {
  // Entry makes two calls: first the role data, then the same snapshot that the other moments
  // send.
  YijieInterface().setRoleData(text(of.role.gid), of.role.nickName, text(of.role.teamLevel),
                               text(of.role.zone_id), of.zoneName);
  tellAggregator(of);
}

void tellValues(const Subject& of) {
  // Plain values instead of one JSON text: the store gets five strings, known by their position
  // alone.
  Platform::current().store->uploadInfo({text(of.role.gid), text(of.role.teamLevel),
                                         text(of.role.zone_id), of.role.nickName, of.zoneName});
}

void tellAnzhi(const Subject& of) {
  upload({{"gameAreaID", text(of.role.zone_id)},
          {"gameArea", of.zoneName},
          {"gameLevel", of.role.teamLevel},
          {"roleId", of.role.gid},
          {"userRole", of.role.nickName}});
}

void tellDangle(const Subject& of) {
  // The creation time also stands in for the level time. Without a register time both are this
  // fixed number, not the present time as in tellAggregator.
  const std::string created = createdOr(of, 1480747870001);
  upload({{"zoneId", text(of.role.zone_id)},
          {"zoneName", of.zoneName},
          {"roleLevel", text(of.role.teamLevel)},
          {"roleId", text(of.role.gid)},
          {"roleName", of.role.nickName},
          {"roleCTime", created},
          {"roleLevelMTime", created}});
}

void tellServer(const Subject& of) {
  upload({{"event", of.event}, {"serverId", AppConfig::getInstance().m_net_conf.report_server}});
}

void tellReader(const Subject& of) {
  upload({{"event", of.event},
          {"usrName", of.role.nickName},
          {"serverId", "1"},
          {"usrLevel", text(of.role.teamLevel)}});
}

// --- who wants what ---

struct Report {
  // Refers to a string literal, so the tables can be constexpr and own nothing.
  std::string_view store;
  RoleMoment moment;
  void (*tell)(const Subject& of);
  // Stays "" in rows whose form does not send an event word.
  const char* event = "";
};

using enum RoleMoment;

// Only in a build that has the store's own login.
constexpr Report kLoginReports[] = {
    {"UC", LoggedIn, tellZone},
    {"UC", LevelAnswered, tellZone},
    {"HAWEI", LoggedIn, tellZone},
    {"HAWEI", LevelAnswered, tellZone},
    {"DASHU", LoggedIn, tellDashu},
    {"DASHU", LevelAnswered, tellDashu},
    {"ENM_PLATFORM_JS_ANDROID", LevelAnswered, tellExtended},
};
// These rows apply with or without the store's own login. A pair of channel and moment that has no
// row is simply not reported.
constexpr Report kReports[] = {
    {"360", Registered, tell360, "createRole"},
    {"360", LevelAnswered, tell360, "levelUp"},
    {"360", LeftBySettings, tell360, "exitServer"},
    {"1SDK", Registered, tellAggregator, "createrole"},
    {"1SDK", LevelAnswered, tellAggregator, "levelup"},
    {"1SDK", Entered, tellAggregatorEntry, "enterServer"},
    {"1SDK_PYW", Registered, tellAggregator, "createrole"},
    {"1SDK_PYW", LevelAnswered, tellAggregator, "levelup"},
    {"1SDK_PYW", Entered, tellAggregatorEntry, "enterServer"},
    {"OPPO", Entered, tellValues},
    {"4399", Entered, tellValues},
    {"VIVO", Entered, tellValues},
    {"ANZHI", Entered, tellAnzhi},
    {"DANGLE", Entered, tellDangle},
    {"IQIYI", Registered, tellServer, "active"},
    {"IQIYI", Entered, tellServer, "togame"},
    {"IREADER", Entered, tellReader, "login"},
};

}  // namespace

void reportRole(RoleMoment moment) {
  const auto send = [moment](std::span<const Report> reports) {
    for (const Report& report : reports) {
      // Goes on after a match, so several rows for the same channel and moment would all be sent,
      // in table order.
      if (report.store != SdkManager::getInstance().channel() || report.moment != moment) continue;
      // The Subject is built anew for each report and lives until the form returns.
      report.tell({GameRole::getRole(), AccountData::getInstance().zoneName(), report.event});
    }
  };
  // A channel listed only in the login table reports nothing when "clogin" is missing.
  if (AppConfig::getInstance().g_isSdkHas("clogin")) send(kLoginReports);
  send(kReports);
}

}  // namespace plorx
