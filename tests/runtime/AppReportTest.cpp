#include "runtime/AppReport.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "platform/Device.h"
#include "support/FreshClient.h"
#include "support/ScriptedHttp.h"

namespace plorx {
namespace {

using nlohmann::json;

struct BoxedDevice : Device {
  using Device::Device;
  void showMsgBox(const std::string& title, const std::string& text) override {
    boxes.push_back(title + ": " + text);
  }
  std::vector<std::string> boxes;
};

class AppReportTest : public testing::Test {
 protected:
  AppReportTest() {
    m_client.platform.http = std::make_unique<ScriptedHttp>(
        m_client.platform.finished, [](const std::string&) { return HttpAnswer(); });
    m_client.platform.device = std::make_unique<BoxedDevice>("android", "LINUX");
    AppConfig& config = AppConfig::getInstance();
    config.gd_platform = "android";
    config.m_net_conf.log_url = "http://log";
  }
  const std::vector<std::string>& posts() {
    return static_cast<ScriptedHttp&>(*m_client.platform.http).posts;
  }
  const std::vector<std::string>& boxes() {
    return static_cast<BoxedDevice&>(*m_client.platform.device).boxes;
  }
  // The JSON of a report whose form is fixed.
  json lastReport() {
    const std::string start = "http://log gameid=1&r_type=1&data=";
    EXPECT_EQ(posts().back().substr(0, start.size()), start);
    return json::parse(posts().back().substr(start.size()));
  }

  FreshClient m_client;
};

TEST_F(AppReportTest, TheFirstErrorSendsTheLastHundredOperations) {
  for (int i = 1; i <= 150; ++i) userop("op" + std::to_string(i));
  AppReport::getInstance().traceback("broken \xFF");
  AppReport::getInstance().traceback("what follows from it");
  ASSERT_EQ(posts().size(), 1u);
  EXPECT_EQ(boxes(), std::vector<std::string>{"系统提示: 操作出现异常"});
  const json report = lastReport();
  EXPECT_EQ(report["gid"], "未登陆");
  EXPECT_EQ(report["script_err"], "broken \uFFFD");
  EXPECT_EQ(report["version"]["version"], 1);
  const std::string operations = report["player_op"];
  EXPECT_THAT(operations, testing::StartsWith("->op51->op52"));
  EXPECT_THAT(operations, testing::EndsWith("->op150"));
}

TEST_F(AppReportTest, ALogoutBeginsAnew) {
  AppConfig::getInstance().G_GID = 77;
  userop("before");
  AppReport::getInstance().traceback("one");
  m_client.scripts.resetscript();
  userop("after");
  AppReport::getInstance().traceback("two");
  ASSERT_EQ(posts().size(), 2u);
  EXPECT_EQ(lastReport()["player_op"], "->after");
  EXPECT_EQ(lastReport()["gid"], 77);
}

TEST_F(AppReportTest, OnlyPhonesSend) {
  AppConfig::getInstance().gd_platform = "linux";
  AppReport::getInstance().traceback("one");
  EXPECT_TRUE(posts().empty());
  EXPECT_EQ(boxes().size(), 1u);
}

}  // namespace
}  // namespace plorx
