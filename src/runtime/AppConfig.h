#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/Ref.h"
#include "runtime/NetConf.h"
#include "runtime/update/VersionRecord.h"

namespace plorx {

class SettingsFile;

// What the client knows of its build, its store channel and its servers before it talks to any game
// server. Made once at process start, kept by a logout.
class AppConfig : public Owner {
 public:
  // The channel's list of products in the store.
  struct GoodsList {
    std::string coin_unit;
    bool mc_pass = false;  // the month card is sold as a gift package
  };

  // Reads res/localsetting.json and res/appcfg/<devmode>_<channel>.json of the installed files; a
  // missing or wrong key throws and names itself. Tools may name another configuration server.
  explicit AppConfig(const std::string& cfgserver = {});
  static AppConfig& getInstance();

  // --- from the local settings
  std::string gd_devmode;
  std::string gd_platform;   // "linux", "android", "ios" or "windows"
  bool gd_datapack = false;  // the build has a separate data pack
  bool gd_show_bindtag = false;
  bool log_enable = false;
  bool show_banhao = false;

  // --- from the installed net configuration; the fetched copy does not change them
  std::string gd_channel;
  std::string gd_game_tag;  // <devmode>_<channel>
  std::string gd_cfgserver, gd_cfgversion;
  std::optional<GoodsList> gd_payid_list;
  std::string gd_login_platform_id;
  std::optional<int> gd_time_area;  // hours
  int gd_discount_type = 0;  // 1: discounts in per cent off and whole prices, no seven-day login
  bool gd_random_name = false;
  bool gd_bind_account = false;
  bool gd_show_forum = false;
  std::string gd_forum_url, gd_support_mail;

  // --- both below the writable directory
  std::string gd_hotupdatedir;
  std::string gd_datapacketdir;

  // --- these change
  NetConf m_net_conf;
  VersionRecord gd_version;
  bool m_open_checkversion = false;
  bool gd_vibrate_flag = false;  // the player's setting
  int64_t G_GID = 0;             // the role that logged in last, for error reports
  int m_sub_platform = 0;        // the store's variant that the player logged in with

  static constexpr bool gd_open_recharge = true;

  void init_data();
  // The record that the search paths give. False leaves the defaults.
  bool read_version();
  // Fetches the net configuration, again and again until it comes, then raises ge_getnetcfg_ok.
  void getnetcfg();
  // The one-time report of this installation.
  void send_install_info();

  bool isDevVersion() const { return m_isdevmode; }
  bool isPhone() const { return gd_platform != "windows"; }
  // Whether a switch of the channel's project is on: cinit, clogin, clogout.
  bool g_isSdkHas(std::string_view key) const { return m_project_switches.contains(key); }
  std::string g_getCoinUnit() const;

 private:
  void readLocalSettings();
  void readNetConf();
  void readProject(const SettingsFile& proj);
  void createDirectories() const;
  bool takeNetConf(const std::string& json);

  bool m_isdevmode = false;
  size_t m_failedFetches = 0;  // of the net configuration, one after the other
  std::set<std::string, std::less<>> m_project_switches;
};

}  // namespace plorx
