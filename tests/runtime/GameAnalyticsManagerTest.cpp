#include "runtime/GameAnalyticsManager.h"

#include <gmock/gmock.h>

#include "platform/Analytics.h"
#include "platform/Files.h"
#include "runtime/AppReport.h"
#include "support/FreshClient.h"

namespace plorx {
namespace {

struct RecordingAnalytics : Analytics {
  void start(const std::string& key, const std::string& channel) override {
    calls += "start " + key + " " + channel + "\n";
  }
  bool setAccount(const std::string& id) override {
    calls += "account " + id + "\n";
    return true;
  }
  void setGender(Gender gender) override {
    calls += gender == Gender::male ? "male\n" : "female\n";
  }
  void setGameServer(const std::string& server) override { calls += "server " + server + "\n"; }
  void setLevel(int level) override { calls += "level " + std::to_string(level) + "\n"; }
  void event(const std::string& id, const std::map<std::string, std::string>& data) override {
    calls += id + " " + data.at("name") + "\n";
  }
  std::string calls;
};

class GameAnalyticsManagerTest : public testing::Test {
 protected:
  GameAnalyticsManagerTest() {
    m_client.platform.analytics = std::make_unique<RecordingAnalytics>();
    m_client.scripts.keep<AnalyticsRole>([this] { return m_role; });
    AppConfig::getInstance().m_net_conf.talkingdata = true;
  }
  std::string takeCalls() {
    return std::exchange(static_cast<RecordingAnalytics&>(*m_client.platform.analytics).calls, {});
  }
  static GameAnalyticsManager& analytics() { return GameAnalyticsManager::getInstance(); }

  FreshClient m_client;
  AnalyticsRole::Facts m_role;
};

TEST_F(GameAnalyticsManagerTest, ReportsThePlayer) {
  analytics().startTD();
  analytics().startTD();
  EXPECT_EQ(takeCalls(), "start A3E5B1D27C4F08E6B9A2D5C13E7F046B LINUX\n");
  userop("button");
  analytics().setLevel();
  EXPECT_EQ(takeCalls(), "按钮点击 button\n");
  m_role = {.gid = 42, .sex = 1, .team_level = 9};
  analytics().setAccount();
  analytics().setLevel();
  userop("button");
  EXPECT_EQ(
      takeCalls(),
      "account 42\nmale\nserver 0.1:17001\naccount 42\nlevel 9\naccount 42\n按钮点击 button\n");
  m_client.scripts.resetscript();
  analytics().startTD();
  EXPECT_EQ(takeCalls().substr(0, 5), "start");
}

TEST_F(GameAnalyticsManagerTest, OffItStillMakesThePushFile) {
  AppConfig::getInstance().gd_platform = "windows";
  m_role.gid = 42;
  Files& files = *m_client.platform.files;
  analytics().startTD();
  analytics().setAccount();
  userop("button");
  EXPECT_EQ(takeCalls(), "");
  EXPECT_EQ(files.readWritten("localPush.txt"), "[1,0,0,0]");
  files.write("localPush.txt", "[0,0,0,1]");
  analytics().setAccount();
  EXPECT_EQ(files.readWritten("localPush.txt"), "[0,0,0,1]");
}

}  // namespace
}  // namespace plorx
