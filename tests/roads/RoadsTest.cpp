#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "AllModules.h"
#include "drive/Play.h"
#include "net/MsgType.h"
#include "runtime/AppReport.h"
#include "support/TempDir.h"

namespace plorx::drive {
namespace {

namespace fs = std::filesystem;

// The passwords that the roads type, the client's token and the device codes, by which the server
// calls its players' files.
std::vector<std::string> secrets(const std::string& players) {
  std::vector<std::string> found{"open-sesame", "wrong-password", "kirwupe"};
  for (const auto& file : fs::directory_iterator(players)) {
    if (file.path().stem() != "server") found.push_back(file.path().stem().string());
  }
  return found;
}

// Every request names the role that has logged in last, and no other; what is sent again is
// counted upwards. A number that is missing belongs to a request that the road has lost on its way.
void checkRequests(const std::vector<devserver::DevServer::Request>& requests) {
  std::string gid;
  int again = 0;
  for (const auto& request : requests) {
    const size_t at = request.text.find("gid: ");
    const std::string named =
        at == std::string::npos ? "" : request.text.substr(at, request.text.find(' ', at + 5) - at);
    if (request.id == msgType_Login) gid = named;
    EXPECT_TRUE(at != 0 || named == gid) << request.id << ": " << request.text;
    if (request.msgact == 0) continue;
    EXPECT_TRUE(request.msgact == 1 || request.msgact > again) << request.id;
    again = request.msgact;
  }
}

// Every road in this folder, each with a client that was just installed and a new player.
struct Roads : testing::TestWithParam<std::string> {};

TEST_P(Roads, AreOpenAndTellNoSecrets) {
  const TempDir players, output;
  std::ostringstream text;
  text << std::ifstream(PLORX_SOURCE_DIR "/tests/roads/" + GetParam() + ".road").rdbuf();
  Play play({.source = PLORX_SOURCE_DIR,
             .server = {},
             .players = players.path(),
             .data = {},
             .output = output.path(),
             // Drawing takes long; the gallery has some of all that can be drawn.
             .pictures = GetParam() == "gallery"});
  EXPECT_NO_THROW(play.play(text.str(), GetParam() + ".road")) << play.log();
  checkRequests(play.requests());
  AppReport::getInstance().traceback("the end");  // writes the operation log, too
  for (const std::string& secret : secrets(players.path())) {
    EXPECT_EQ(play.log().find(secret), std::string::npos) << secret;
  }
}

INSTANTIATE_TEST_SUITE_P(, Roads, testing::ValuesIn(roads()),
                         [](const auto& road) { return road.param; });

}  // namespace
}  // namespace plorx::drive
