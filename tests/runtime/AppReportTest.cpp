/*
 * Checks what is reported when a script error occurs: the first one is posted with the player's
 * last operations and shown in a message box, later ones are not sent again until a script reset.
 * Operations are collected by userop() and joined into the report when traceback() is called. The
 * fixture replaces the network and the device with recording ones and sets a platform and a log
 * address, without which nothing would be posted.
 */
#include "runtime/AppReport.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "engine/base/Guard.h"
#include "support/FakeHttp.h"
#include "support/FreshClient.h"
#include "support/RecordingDevice.h"

namespace plorx {
namespace {

using nlohmann::json;

class AppReportTest : public testing::Test {
 protected:
  AppReportTest() {
    AppConfig::getInstance().gd_platform = "android";
    AppConfig::getInstance().m_net_conf.log_url = "http://log";
  }
  // The JSON of the last report, whose form is fixed.
  json report() {
    // Needs at least one request, since it reads the last. The fixed form fields are checked and
    // cut off, and the remainder must be plain JSON.
    const std::string start = "gameid=1&r_type=1&data=", text = m_http.requests.back().text;
    EXPECT_EQ(text.substr(0, start.size()), start);
    return json::parse(text.substr(start.size()));
  }

  FreshClient m_client;
  FakeHttp& m_http = m_client.use<FakeHttp>(m_client.platform.http);
  RecordingDevice& m_device =
      m_client.use<RecordingDevice>(m_client.platform.device, "android", "LINUX");
};

TEST_F(AppReportTest, TheFirstErrorSendsTheLastHundredOperations) {
  // Of 150 operations the last 100 remain, op51 to op150. The byte FF is not valid UTF-8 and has
  // to become U+FFFD before it can go into JSON. The second error adds neither a request nor a
  // box.
  for (int i = 1; i <= 150; ++i) userop("op" + std::to_string(i));
  AppReport::getInstance().traceback("broken \xFF");
  AppReport::getInstance().traceback("what follows from it");
  ASSERT_EQ(m_http.requests.size(), 1u);
  EXPECT_EQ(m_http.requests[0].url, "http://log");
  EXPECT_THAT(m_device.boxes, testing::ElementsAre(testing::Pair("系统提示", "操作出现异常")));
  EXPECT_EQ(report()["gid"], "未登陆");
  EXPECT_EQ(report()["script_err"], "broken \uFFFD");
  EXPECT_EQ(report()["version"]["version"], 1);
  const std::string operations = report()["player_op"];
  EXPECT_THAT(operations, testing::StartsWith("->op51->op52"));
  EXPECT_THAT(operations, testing::EndsWith("->op150"));
}

TEST_F(AppReportTest, TheTraceIsThatOfThePlaceThatFailed) {
  const ErrorTrap trap(
      [](const std::string& message) { AppReport::getInstance().traceback(message); });
  // The trace belongs to the error object from its creation, so the report must carry that one and
  // not the stack of the handler that calls traceback().
  const ScriptError error("broken");
  guarded([&] { throw error; });
  EXPECT_NE(error.trace(), "");
  EXPECT_EQ(report()["script_trace"], error.trace());
}

TEST_F(AppReportTest, ALogoutBeginsAnew) {
  AppConfig::getInstance().G_GID = 77;
  userop("before");
  AppReport::getInstance().traceback("one");
  // The reset drops the collected operations and allows a new report, but the G_GID set before it
  // is still known afterwards.
  m_client.scripts.resetscript();
  userop("after");
  AppReport::getInstance().traceback("two");
  ASSERT_EQ(m_http.requests.size(), 2u);
  EXPECT_EQ(report()["player_op"], "->after");
  EXPECT_EQ(report()["gid"], 77);
}

TEST_F(AppReportTest, TheTerminalHearsOfEachError) {
  testing::internal::CaptureStderr();
  // The second "two" is not printed again, while the different error is, although only the first
  // error is posted.
  for (const char* error : {"one", "two", "two"}) AppReport::getInstance().traceback(error);
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "error: one\nerror: two\n");
}

TEST_F(AppReportTest, OnlyPhonesSend) {
  // Off a phone the report is not posted, yet the player still gets the box.
  AppConfig::getInstance().gd_platform = "linux";
  AppReport::getInstance().traceback("one");
  EXPECT_TRUE(m_http.requests.empty());
  EXPECT_EQ(m_device.boxes.size(), 1u);
}

}  // namespace
}  // namespace plorx
