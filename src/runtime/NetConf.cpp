/*
 * Reads the settings in three grades: the server's address must be there, most others fall back to
 * a default, and the client's own keys fall back to the installed configuration when one is given.
 * The result is a complete new NetConf, so a failed read leaves the caller's old one untouched.
 */
#include "runtime/NetConf.h"

#include "engine/base/Guard.h"
#include "runtime/SettingsFile.h"

namespace plorx {

NetConf NetConf::read(const SettingsFile& file, const NetConf* installed) {
  NetConf conf;
  conf.ip = file.text("ip");
  if (conf.ip.empty()) throw ScriptError("the net configuration has no ip");
  conf.port = static_cast<int>(file.whole("port", {1, 65535}));

  conf.hotupdate_url = file.text("hotupdate_url", "");
  conf.single_updatekit_dir = file.isOn("single_updatekit_dir");
  conf.updatekit_hint_size = file.number("updatekit_hint_size", 0);

  conf.log_url = file.text("log_url", "");
  // The field stays empty when the key is missing, so a configured 0 can be told from no setting.
  if (file.has("login_platform_value")) {
    conf.login_platform_value = static_cast<int>(file.whole("login_platform_value", kAnyInt));
  }
  conf.talkingdata = file.isOn("talkingdata");
  conf.battle_test = file.isOn("battle_test");
  conf.version = file.text("version", "");
  conf.show_svn = file.isOn("show_svn");

  // For the installed file there is nothing to fall back on, so the key is read without a default.
  const auto own = [&](const char* key, std::string NetConf::* field) {
    conf.*field = installed ? file.text(key, installed->*field) : file.text(key);
  };
  own("user_token", &NetConf::user_token);
  own("analytics_key", &NetConf::analytics_key);
  own("install_url", &NetConf::install_url);
  own("install_appid", &NetConf::install_appid);
  own("report_game", &NetConf::report_game);
  own("report_zone", &NetConf::report_zone);
  own("report_server", &NetConf::report_server);
  return conf;
}

}  // namespace plorx
