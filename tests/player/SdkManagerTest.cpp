/*
 * Checks how SdkManager and reportRole deal with the stores a game can be sold in, by recording
 * what they call on the channel. The platform id in AppConfig selects the store, and login, logout
 * and quitting go by it. Replies come back either as events raised on the channel or as JSON for
 * an aggregator's listeners. A manager must be ready before it logs in, and a logout counts only
 * after a login.
 */
#include "player/SdkManager.h"

#include <gmock/gmock.h>

#include "player/GameRole.h"
#include "player/RoleReports.h"
#include "runtime/AppConfig.h"
#include "support/FreshClient.h"
#include "support/RecordingDevice.h"
#include "support/RecordingStore.h"
#include "support/Stage.h"

namespace plorx {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

class SdkManagerTest : public testing::Test {
 protected:
  // The old manager is released so that each store starts neither ready nor logged in. The
  // platform id is set before the new one is made, and the calls are cleared first, so those that
  // remain belong to this store.
  SdkManager& forStore(const std::string& store) {
    client.scripts.release<SdkManager>();
    channel.calls.clear();
    AppConfig::getInstance().gd_login_platform_id = "ENM_PLATFORM_CN_RV_" + store;
    SdkManager& sdk = SdkManager::getInstance();
    sdk.logoutLogic = [this] { ++logouts; };
    return sdk;
  }

  Stage stage;
  FreshClient client;
  // Both recorders are installed in client.platform, so client has to be declared above them:
  // members are initialised in the order of declaration.
  RecordingStore& channel = FreshClient::use<RecordingStore>(client.platform.store);
  RecordingDevice& device =
      FreshClient::use<RecordingDevice>(client.platform.device, "android", "X");
  int logouts = 0;
};

TEST_F(SdkManagerTest, LogsInOnlyOnceTheSdkIsReady) {
  SdkManager& sdk = forStore("YYB");
  SdkManager::Values seen;
  const auto login = [&] { sdk.login([&](const auto& values) { seen = values; }, {2}); };
  // A login before the SDK is ready is dropped and not queued, as the later one leaves a single
  // call.
  login();
  EXPECT_THAT(channel.calls, IsEmpty());
  sdk.setInited();
  login();
  EXPECT_THAT(channel.calls, ElementsAre("login(2)"));
  channel.raise({"cnevent_login_callback", "0", "2", "uid", "token"});
  EXPECT_THAT(seen, SizeIs(5));
}

TEST_F(SdkManagerTest, AnAggregatorAnswersInJson) {
  SdkManager& sdk = forStore("1SDK");
  channel.adapter["setInitListener"](R"({"tag": "success"})");
  SdkManager::Values seen;
  sdk.login([&](const auto& values) { seen = values; });
  // The values stay between answers. Broken JSON must not reach the callback, a failure gives four
  // times 1, and a success gives 0, the channel as text, the user and the token.
  const auto answer = [&](const char* json) { channel.adapter["setLoginListener"](json); };
  answer("no json");
  EXPECT_THAT(seen, IsEmpty());
  answer(R"({"result": "fail"})");
  EXPECT_THAT(seen, ElementsAre("1", "1", "1", "1"));
  answer(R"({"result": "success", "channelId": 7, "channelUserId": "u", "token": "t"})");
  EXPECT_THAT(seen, ElementsAre("0", "7", "u", "t"));
  EXPECT_TRUE(sdk.isLogin());
}

TEST_F(SdkManagerTest, AReportedLogoutRunsOnceAndOnlyWhereItCounts) {
  const struct {
    const char* store;
    const char* result;
    int logouts;
  } cases[] = {{"XIAOMI", "0", 1}, {"XIAOMI", "1", 0}, {"XIANTU", "1", 1}, {"VIVO", "0", 0}};
  for (const auto& c : cases) {
    SdkManager& sdk = forStore(c.store);
    sdk.setInited();
    sdk.login({});
    // Without the switch a store's logout is not followed, but for one store.
    const bool followed = std::string(c.store) == "XIANTU";
    logouts = 0;
    // A store whose logout is not followed shows one box instead, whatever its result.
    device.boxes.clear();
    channel.raise({"cnevent_logout_callback", c.result});
    // The logout does not run inside the callback, so the frames have to pass before it can be
    // counted.
    stage.frames(2);
    EXPECT_EQ(logouts, followed ? c.logouts : 0) << c.store;
    EXPECT_THAT(device.boxes, SizeIs(followed ? 0 : 1)) << c.store;
    channel.raise({"cnevent_logout_callback", "0"});
    stage.frames(2);
    EXPECT_EQ(logouts, followed ? c.logouts : 0) << "the second one finds nobody";
  }
}

TEST_F(SdkManagerTest, SomeStoresTakeTheBackKey) {
  // True means that the key is dealt with here; for OPPO the key goes on to the store as quitGame.
  EXPECT_TRUE(forStore("VIVO").keybackCallback());
  EXPECT_FALSE(forStore("OPPO").keybackCallback());
  EXPECT_THAT(channel.calls, ElementsAre("quitGame()"));
  EXPECT_FALSE(stage.director.ended());
  forStore("VIVO").doQuiteGame();
  EXPECT_TRUE(stage.director.ended());
}

TEST_F(SdkManagerTest, WithoutAStoreTheGameEndsItself) {
  // The recorder is replaced here, so channel must not be used in the rest of this test.
  client.platform.store = std::make_unique<StoreChannel>();
  SdkManager::getInstance().doQuiteGame();
  EXPECT_TRUE(stage.director.ended());
}

TEST_F(SdkManagerTest, EachStoreGetsItsOwnReports) {
  GameRole& role = GameRole::getRole();
  role.gid = 7;
  // The quote in the name shows who escapes: plain arguments carry it as it is, JSON needs a
  // backslash before it.
  role.nickName = R"(a"b)";
  role.teamLevel = 3;
  const auto reports = [&](const char* store, RoleMoment moment) {
    forStore(store);
    // Cleared again, because setting up a store may itself call the channel.
    channel.calls.clear();
    reportRole(moment);
    return channel.calls;
  };
  EXPECT_THAT(reports("XIAOMI", RoleMoment::Entered), IsEmpty());
  EXPECT_THAT(reports("VIVO", RoleMoment::Entered), ElementsAre(R"(uploadInfo(7, 3, 0, a"b, ))"));
  EXPECT_THAT(reports("ANZHI", RoleMoment::Entered),
              ElementsAre(testing::AllOf(testing::HasSubstr(R"("roleId":7,)"),
                                         testing::HasSubstr(R"("userRole":"a\"b")"))));
  EXPECT_THAT(reports("DANGLE", RoleMoment::Entered),
              ElementsAre(testing::HasSubstr(R"("roleCTime":"1480747870001")")));
  EXPECT_THAT(reports("360", RoleMoment::LevelAnswered),
              ElementsAre(testing::HasSubstr(R"("type":"levelUp")")));
  EXPECT_THAT(reports("360", RoleMoment::Entered), IsEmpty());
  EXPECT_THAT(reports("1SDK", RoleMoment::Entered),
              ElementsAre(StartsWith("setRoleData"), StartsWith("setDataString")));
}

}  // namespace
}  // namespace plorx
