#pragma once

#include <optional>
#include <string>

namespace plorx {

class SettingsFile;

// What the client reads of the net configuration whenever it needs it, and so from the copy that
// the configuration server gave. AppConfig holds the rest of that file.
struct NetConf {
  std::string ip;  // of the account server
  int port = 0;

  std::string hotupdate_url;
  bool single_updatekit_dir = false;
  double updatekit_hint_size = 0;  // megabytes; smaller updates do not ask

  std::string log_url;  // takes crash reports
  std::optional<int> login_platform_value;
  bool talkingdata = false;  // analytics
  bool battle_test = false;  // the battle shows its inner values
  std::string version;       // as the login screen shows it
  bool show_svn = false;

  // Keys of this client's own. A server that does not know them leaves the installed values.
  std::string user_token;  // sent at login and registration; never logged
  std::string analytics_key;
  std::string install_url, install_appid;  // take the install report
  // Names in the role reports of some stores, and the server id that one of them wants.
  std::string report_game, report_zone, report_server;

  // Without `installed` the file is the installed one. Throws ScriptError when it names no
  // server that could be reached.
  static NetConf read(const SettingsFile& file, const NetConf* installed = nullptr);
};

}  // namespace plorx
