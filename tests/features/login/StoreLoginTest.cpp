/*
 * Tests the login through a store's SDK up to the answer of the account server. buildFor gives the
 * client the configuration of a store and must come before open(), because the configuration
 * decides which steps the screen takes. After that, raise delivers events of the SDK, channel
 * records the calls made to it, and asked() shows what reached the account request.
 */
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "platform/Files.h"
#include "player/SdkManager.h"
#include "runtime/AppConfig.h"
#include "support/LoginStage.h"
#include "support/RecordingStore.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Builds for a store whose SDK logs the player in.
class StoreLoginTest : public LoginStage {
 protected:
  void buildFor(const std::string& store, bool cinit = false) {
    const TempDir installed;
    for (const char* file : {"res/localsetting.json", "res/appcfg/dev_LINUX.json"}) {
      auto settings = nlohmann::json::parse(*files.read(file));
      settings["proj"]["clogin"] = 1;
      settings["proj"]["cinit"] = cinit ? 1 : 0;
      settings["proj"]["login_platform_id"] = "ENM_PLATFORM_CN_RV_" + store;
      settings["login_platform_value"] = 77;
      installed.put(file, settings.dump());
    }
    // The changed settings are in place just while AppConfig is set up. The shipped files return
    // afterwards, since the scenes need the other resources, and before the temporary directory
    // goes out of scope.
    auto shipped = std::exchange(client.platform.files,
                                 std::make_unique<Files>(installed.path(), installed / "own"));
    client.scripts.keep<AppConfig>();
    client.platform.files = std::move(shipped);
    // Without a start of its own the SDK counts as ready, and login() is then the first call it
    // gets.
    if (!cinit) SdkManager::getInstance().setInited();
  }
  MsgReqAccount asked() {
    MsgReqAccount request;
    // With nothing sent, the request stays empty and the test fails in its comparison; back() on
    // an empty list would be undefined.
    if (!socket.sent.empty()) request.ParseFromString(socket.sent.back().body);
    return request;
  }
  void raise(const std::vector<std::string>& values) {
    channel.raise(values);
    stage.frames(3);
  }

  RecordingStore& channel = FreshClient::use<RecordingStore>(client.platform.store);
};

TEST_F(StoreLoginTest, TheSdkGetsReadyThenLogsInThenTheServerIsAsked) {
  buildFor("UC", true);
  open();
  EXPECT_THAT(channel.calls, ElementsAre("init()"));
  raise({"cnevent_init_callback", "1"});
  EXPECT_THAT(channel.calls, ElementsAre("init()")) << "a failed start leads nowhere";
  raise({"cnevent_init_callback", "0"});
  EXPECT_THAT(channel.calls, ElementsAre("init()", "login()"));

  raise({"cnevent_login_callback", "1"});
  EXPECT_THAT(socket.sent, IsEmpty());
  // After a failed login nothing goes to the server, and the enter button starts the SDK's login
  // again.
  tap("m_enter_btn");
  EXPECT_THAT(channel.calls, ElementsAre("init()", "login()", "login()"));
  raise({"cnevent_login_callback", "0", "", "token"});
  EXPECT_EQ(asked().role_token(), "token");
  EXPECT_EQ(asked().platform_id(), 77);
  answer(msgType_Account, accountAnswer({{1}}));
  EXPECT_FALSE(node("m_bind_btn").visible()) << "the store has the account";
}

TEST_F(StoreLoginTest, AnExpiredTokenIsRenewedUnseen) {
  buildFor("IREADER");
  open();
  raise({"cnevent_login_callback", "0", "", "player", "old"});
  // This code makes the client call the SDK again, with 1 as argument and without a tap by the
  // player. The new token then goes out in a fresh account request.
  answer(msgType_Account, MsgAnsAccount(), 2504);
  EXPECT_THAT(channel.calls, ElementsAre("login()", "login(1)"));
  raise({"cnevent_login_callback", "0", "", "player", "new"});
  EXPECT_EQ(asked().role_token(), "new");
  answer(msgType_Account, accountAnswer({{1}}));
  EXPECT_EQ(text("server_name"), "zone 1");
}

TEST_F(StoreLoginTest, TheStoresOwnFormIsAskedForOnce) {
  // Leaves the real-name step open, so that the store's form is due. It may appear in one of the
  // two rounds below, not in both.
  client.platform.storage->setInteger(RealNameLayer::kDone, 0);
  buildFor("KUPAI");
  for (int i = 0; i < 2; ++i) {
    open();
    raise({"cnevent_login_callback", "0", "", "token"});
    answer(msgType_Account, accountAnswer({{1}}));
  }
  EXPECT_EQ(std::ranges::count(channel.calls, "realName()"), 1);
}

TEST_F(StoreLoginTest, TheVariantWithTwoLoginsRemembersWhichOneItWas) {
  buildFor("YYB");
  // Set after buildFor, which sets AppConfig up anew.
  AppConfig::getInstance().gd_channel = "YYB_ANDROID";
  open();
  tap("m_qq_btn");
  EXPECT_EQ(channel.calls.back(), "login(1)");
  raise({"cnevent_login_callback", "0", "1", "player", "token"});
  // The third value of the event tells which of the two logins it was and goes out as a number.
  EXPECT_EQ(asked().sub_platform_id(), 1);
  answer(msgType_Account, accountAnswer({{1}}));
  EXPECT_FALSE(node("m_qq_btn").visible());
  EXPECT_TRUE(node<Widget>("yyb_icon").picture());
}

}  // namespace
}  // namespace plorx
