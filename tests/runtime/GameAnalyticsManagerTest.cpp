/*
 * Checks which calls reach the analytics service as the player starts, logs in and acts, and that
 * a file for push settings is made even when the service is off. The manager asks for the player's
 * facts through a function kept in the script registry, and the recording service lists the
 * resulting calls as text.
 */
#include "runtime/GameAnalyticsManager.h"

#include <gmock/gmock.h>

#include "platform/Files.h"
#include "runtime/AppReport.h"
#include "support/FreshClient.h"
#include "support/RecordingAnalytics.h"

namespace plorx {
namespace {

using testing::ElementsAre;

class GameAnalyticsManagerTest : public testing::Test {
 protected:
  GameAnalyticsManagerTest() {
    // The function reads m_role each time it is asked, so a test can log a player in by assigning
    // to it.
    m_client.scripts.keep<AnalyticsRole>([this] { return m_role; });
    AppConfig::getInstance().m_net_conf.talkingdata = true;
  }
  // Empties the list as it hands it over, so each check sees only the calls made since the one
  // before.
  std::vector<std::string> takeCalls() { return std::exchange(m_sdk.calls, {}); }
  static GameAnalyticsManager& analytics() { return GameAnalyticsManager::getInstance(); }

  FreshClient m_client;
  RecordingAnalytics& m_sdk = m_client.use<RecordingAnalytics>(m_client.platform.analytics);
  AnalyticsRole::Facts m_role;
};

TEST_F(GameAnalyticsManagerTest, ReportsThePlayer) {
  const std::string start = "start(A3E5B1D27C4F08E6B9A2D5C13E7F046B, LINUX)";
  const std::string button = "event(按钮点击, name=button)";
  analytics().startTD();
  analytics().startTD();
  userop("button");
  // No player is known yet, so the level is not sent, and the second startTD() above adds no
  // second start.
  analytics().setLevel();
  EXPECT_THAT(takeCalls(), ElementsAre(start, button));

  m_role = {.gid = 42, .sex = 1, .team_level = 9};
  analytics().setAccount();
  EXPECT_THAT(takeCalls(), ElementsAre("setAccount(42)", "setAccountType(1)", "setGender(male)",
                                       "setGameServer(0.1:17001)"));
  // Once a player is known, both the level and the event are preceded by the account.
  analytics().setLevel();
  userop("button");
  EXPECT_THAT(takeCalls(), ElementsAre("setAccount(42)", "setLevel(9)", "setAccount(42)", button));

  m_client.scripts.resetscript();
  analytics().startTD();
  EXPECT_THAT(takeCalls(), ElementsAre(start));
}

TEST_F(GameAnalyticsManagerTest, OffItStillMakesThePushFile) {
  // Windows switches the service off although the configuration has it on.
  AppConfig::getInstance().gd_platform = "windows";
  m_role.gid = 42;
  Files& files = *m_client.platform.files;
  analytics().startTD();
  analytics().setAccount();
  userop("button");
  EXPECT_TRUE(m_sdk.calls.empty());
  EXPECT_EQ(files.readWritten("localPush.txt"), "[1,0,0,0]");
  EXPECT_TRUE(files.write("localPush.txt", "[0,0,0,1]"));
  // The file is made with its default only when absent; a later call must not overwrite what the
  // player chose.
  analytics().setAccount();
  EXPECT_EQ(files.readWritten("localPush.txt"), "[0,0,0,1]");
}

}  // namespace
}  // namespace plorx
