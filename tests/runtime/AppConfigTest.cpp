/*
 * Checks how the client's settings are read at the start, validated, and later replaced by a copy
 * fetched over HTTP. The fixture loads the shipped JSON, lets a test change it in memory, then
 * writes it to a temporary directory and starts a client on it, so changes to m_local and m_net
 * count only when made before start(). After that the tests act as the server through FakeHttp and
 * move time with Stage, because a request goes out on a later frame or after a pause. Broken
 * settings must stop the start with a message naming file and key, while a broken fetched copy
 * must only lead to another request.
 */
#include "runtime/AppConfig.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "engine/base/Guard.h"
#include "platform/Device.h"
#include "platform/Files.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "support/FakeHttp.h"
#include "support/FreshClient.h"
#include "support/Stage.h"

namespace plorx {
namespace {

using nlohmann::json;
using testing::HasSubstr;
using testing::StartsWith;
using testing::ThrowsMessage;

const char* const kLocal = "res/localsetting.json";
const char* const kNet = "res/appcfg/dev_LINUX.json";

// Reads a file of the source tree through the same Files class the client uses. The temporary
// directory only fills the second constructor argument and is gone when the function returns.
json shipped(const std::string& file) {
  const TempDir unused;
  return json::parse(*Files(PLORX_SOURCE_DIR, unused / "").read(file));
}

// The shipped settings, to be changed before the client starts.
class AppConfigTest : public testing::Test {
 protected:
  void installFiles() {
    m_dir.put(kLocal, m_local.dump());
    m_dir.put(kNet, m_net.dump());
    m_dir.put("res/versioninfo.json", R"({"version": 5, "svn": 77})");
  }
  // The files have to be in place before FreshClient is built, since a wrong one makes its
  // constructor throw. m_http is null until this has run, so a test may use it only afterwards.
  AppConfig& start() {
    installFiles();
    m_client = std::make_unique<FreshClient>(m_dir.path());
    m_http = &m_client->use<FakeHttp>(m_client->platform.http);
    return AppConfig::getInstance();
  }

  // Members end in reverse order, so the client goes before the stage and before the directory it
  // was started on.
  TempDir m_dir;
  json m_local = shipped(kLocal), m_net = shipped(kNet);
  Stage m_stage;
  std::unique_ptr<FreshClient> m_client;
  FakeHttp* m_http = nullptr;
};

TEST_F(AppConfigTest, AWrongFileNamesItselfAndTheKey) {
  // Writes both good files again before spoiling one, so damage from an earlier call does not leak
  // into the next. A client that starts in spite of the damage gives "started", which matches none
  // of the expected messages.
  const auto message = [this](const std::string& file, const std::string& text) {
    installFiles();
    m_dir.put(file, text);
    try {
      const FreshClient client(m_dir.path());
    } catch (const ScriptError& error) {
      return std::string(error.what());
    }
    return std::string("started");
  };
  // Takes the settings by value, so erasing a key leaves the fixture's own copy whole for the next
  // case.
  const auto without = [](json settings, const char* key) {
    settings.erase(key);
    return settings.dump();
  };
  EXPECT_EQ(message(kLocal, "{"), "res/localsetting.json is not valid JSON");
  EXPECT_EQ(message(kLocal, without(m_local, "devmode")),
            "res/localsetting.json: devmode is missing");
  EXPECT_EQ(message(kLocal, R"({"devmode": "dev", "datapack": {}})"),
            "res/localsetting.json: datapack.version is missing");
  // The devmode becomes part of the file name: "x" asks for x_LINUX.json, which the fixture does
  // not install.
  EXPECT_EQ(message(kLocal, R"({"devmode": "x", "datapack": {"version": 0}})"),
            "找不到x_LINUX的设置 (res/appcfg/x_LINUX.json)");
  for (const char* key : {"goodslist", "proj", "lang_conf", "cfgserver", "ip", "port"}) {
    EXPECT_EQ(message(kNet, without(m_net, key)),
              std::string("res/appcfg/dev_LINUX.json: ") + key + " is missing");
  }
  m_net["port"] = "17001";
  EXPECT_EQ(message(kNet, m_net.dump()), "res/appcfg/dev_LINUX.json: port must be a number");
  // Ports 0 and 65536 lie just outside 1 to 65535, and 1e30 is beyond an integer. The port is set
  // to 1 first because m_net still holds the text "17001" from above, which would be reported
  // instead.
  for (const auto& [key, beyond] :
       {std::pair{"port", 0.0}, {"port", 65536.0}, {"login_platform_value", 1e30}}) {
    json net = m_net;
    net["port"] = 1;
    net[key] = beyond;
    EXPECT_EQ(message(kNet, net.dump()),
              std::string("res/appcfg/dev_LINUX.json: ") + key + " is too small or too large");
  }
}

TEST_F(AppConfigTest, SwitchesAreOnOnlyWhenOne) {
  // Only the number 1 switches something on: true, 2 and the text "1" all count as off.
  m_net["proj"] = {{"cinit", 1}, {"clogin", true}, {"clogout", 2}, {"bind_account", "1"}};
  m_net["goodslist"] = {{"inpay_id", "inpay_3"}, {"coin_unit", "$"}};
  const AppConfig& config = start();
  EXPECT_TRUE(config.g_isSdkHas("cinit"));
  EXPECT_FALSE(config.g_isSdkHas("clogin"));
  EXPECT_FALSE(config.g_isSdkHas("clogout"));
  EXPECT_FALSE(config.gd_bind_account);
  EXPECT_EQ(config.gd_time_area, std::nullopt);
  EXPECT_EQ(config.g_getCoinUnit(), "$");
  EXPECT_TRUE(config.isPhone());
}

TEST_F(AppConfigTest, AsksForTheNetConfigurationUntilAGoodOneComes) {
  m_net["cfgserver"] = "http://cfg";
  AppConfig& config = start();
  json fetched = m_net;
  fetched["ip"] = "10.0.0.1";
  fetched["proj"]["clogin"] = 1;
  fetched.erase("user_token");  // a server that does not know the key
  json noPort = m_net;
  noPort.erase("port");
  int ready = 0;
  EventEmitter::getInstance().on(ge_getnetcfg_ok, &ready, [&](const std::any&) { ++ready; });
  config.getnetcfg();
  // None of these may be taken as a configuration: failed statuses, a 304, broken JSON, and valid
  // JSON that lacks the port.
  const HttpAnswer answers[] = {
      {0, ""}, {404, ""}, {304, ""}, {200, "{broken"}, {200, noPort.dump()}};
  for (const HttpAnswer& answer : answers) {
    ASSERT_EQ(m_http->requests.size(), 1u);
    EXPECT_EQ(m_http->requests[0].url, "http://cfg/plorxcfg/1/appcfg/dev_LINUX.json");
    m_http->answer(answer.status, answer.text);
    EXPECT_TRUE(m_http->requests.empty());  // not before the next frame
    m_stage.frames();
    // The address comparison holds for the first answer alone. That failure is followed by a new
    // request within a frame; after the later ones nothing is sent until the 15 seconds below have
    // passed, which leaves one request waiting for the next round.
    EXPECT_EQ(m_http->requests.size(), &answer == answers ? 1u : 0u) << "only once without a pause";
    m_stage.seconds(15);
  }
  EXPECT_EQ(config.m_net_conf.ip, "127.0.0.1");
  EXPECT_EQ(ready, 0);
  // A 206 with a whole configuration is accepted like a 200. The event fires once, asking ends,
  // and the missing user_token is filled with a default instead of failing the fetch.
  m_http->answer(206, fetched.dump());
  m_stage.frames();
  EXPECT_EQ(ready, 1);
  EXPECT_TRUE(m_http->requests.empty());
  EXPECT_EQ(config.m_net_conf.ip, "10.0.0.1");
  EXPECT_EQ(config.m_net_conf.user_token, "kirwupe");
  EXPECT_FALSE(config.g_isSdkHas("clogin"));  // what was read at the start stays
}

TEST_F(AppConfigTest, AVersionRecordMayLackKeys) {
  AppConfig& config = start();
  EXPECT_TRUE(config.read_version());
  EXPECT_EQ(config.gd_version.version, 5);
  EXPECT_EQ(config.gd_version.svn, 77);
  // The installed record has no build, so the value falls back to 1.
  EXPECT_EQ(config.gd_version.build, 1);
  // 1e30 does not fit the version number, so the read fails. An empty file fails too, and the
  // version then falls back to 1 instead of keeping the 5 read before.
  m_dir.put("res/versioninfo.json", R"({"version": 1e30})");
  EXPECT_FALSE(config.read_version());
  m_dir.put("res/versioninfo.json", "");
  EXPECT_FALSE(config.read_version());
  EXPECT_EQ(config.gd_version.version, 1);
}

TEST_F(AppConfigTest, AFetchedCopyWithoutAServerIsAFailedFetch) {
  AppConfig& config = start();
  const int port = config.m_net_conf.port;
  config.getnetcfg();
  // An empty address, port 0 and port 70000 each spoil an otherwise good copy. Every round answers
  // the request that the failure before it caused, and the port in use must stay what it was.
  for (const json& change :
       {json{{"ip", ""}, {"port", 1}}, json{{"port", 0}}, json{{"port", 70000}}}) {
    json fetched = m_net;
    fetched.update(change);
    m_http->answer(200, fetched.dump());
    m_stage.seconds(15);
    EXPECT_EQ(config.m_net_conf.port, port) << change;
    ASSERT_EQ(m_http->requests.size(), 1u) << "asks again";
  }
}

TEST_F(AppConfigTest, ReportsAnInstallationOnce) {
  // This key may be absent at the start, unlike those listed in the first test.
  m_net.erase("login_platform_value");
  m_net["install_url"] = "http://install";
  AppConfig& config = start();
  config.read_version();
  config.send_install_info();
  config.send_install_info();
  ASSERT_EQ(m_http->requests.size(), 1u);
  EXPECT_THAT(m_http->requests[0].url,
              StartsWith("http://install/?appid=qmtwrbelkogzudsa&data=%5B%22install%22%2C%22"));
  // Decoded, the data ends in ,null,null,null,5]: facts that are not known are sent as null, and
  // the 5 is the version that read_version() took from the installed record.
  EXPECT_THAT(m_http->requests[0].url, testing::EndsWith("%2Cnull%2Cnull%2Cnull%2C5%5D"));
  EXPECT_EQ(m_client->platform.files->readWritten("install_info.info"), "a");
}

}  // namespace
}  // namespace plorx
