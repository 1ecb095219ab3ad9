/*
 * Plays the real client against a DevServer over a socket and checks that a request made while the
 * server is away gets its answer once the server is back. The fixture starts a server, gives its
 * port to the shared QKMessage, and moves the client on by playing frames of the Stage until the
 * reply is heard. The port has to stay the same over a restart, as the client is told of it once.
 */
#include <gmock/gmock.h>

#include <chrono>
#include <memory>
#include <thread>

#include "devserver/DevServer.h"
#include "msgfriend.pb.h"
#include "msglogin.pb.h"
#include "msgregister.pb.h"
#include "net/MsgType.h"
#include "net/NetDialogs.h"
#include "net/QKMessage.h"
#include "net/Request.h"
#include "platform/Clocks.h"
#include "support/FreshClient.h"
#include "support/Stage.h"

namespace plorx {
namespace {

using devserver::DevServer;
using testing::ElementsAre;

// The client's connection and a server, over a real socket.
struct ConnectionTest : testing::Test, Owner {
  ConnectionTest() {
    client.platform.clocks = std::make_unique<HandClocks>();
    start();
    QKMessage::sharedMessage().setDialogs(std::make_unique<NetDialogs>());
    QKMessage::sharedMessage().setPort(port);
  }
  // At first the port is 0, for which the system picks a free one; it is then kept, so that a
  // later start listens where the client still looks. A running server has to be reset before,
  // since the assignment builds the new one first.
  void start() {
    DevServer::Options options;
    options.port = port;
    options.installed = PLORX_SOURCE_DIR;
    options.answers = PLORX_SOURCE_DIR "/tools/devserver/answers";
    options.players = players.path();
    server = std::make_unique<DevServer>(options);
    port = server->port();
  }
  // Asks and plays on until the answer is there. The game's clock stands still.
  template <class Request>
  void ask(int id, const Request& body) {
    bool heard = false;
    request(id, body, Reply{this, [&] { heard = true; }});
    playUntil(heard);
  }
  void playUntil(const bool& done) {
    // The limit is measured in real time, because the client's own clock stands still.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!done && std::chrono::steady_clock::now() < end) {
      stage.frames();
      std::this_thread::yield();
    }
    ASSERT_TRUE(done);
  }

  // Declared before the server, so that the folder still exists while the server is destroyed.
  TempDir players;
  int port = 0;
  std::unique_ptr<DevServer> server;
  Stage stage;
  FreshClient client;
};

TEST_F(ConnectionTest, GoesOnWhenTheServerComesBack) {
  QKMessage& message = QKMessage::sharedMessage();
  MsgReqRegister registration;
  registration.set_device_code("1234500001");
  registration.set_element(1);
  registration.set_nick_name("甲");
  ask(msgType_Register, registration);
  MsgReqLogin login;
  login.set_device_code("1234500001");
  login.set_gid(message.answer<MsgAnsRegister>(msgType_Register).gid());
  ask(msgType_Login, login);
  message.setServerType(QKMessage::server_game);

  server.reset();
  bool heard = false;
  MsgReqFriend friends;
  friends.set_opt(1);
  request(msgType_Friend, friends, Reply{this, [&] { heard = true; }});
  stage.frames(10);
  start();
  // The client's clock does not move by itself, so a wait measured by it would not end without
  // this.
  static_cast<HandClocks&>(*client.platform.clocks).advance(6);
  playUntil(heard);
  EXPECT_EQ(message.getErrorCode(), 0);
  EXPECT_EQ(message.answer<MsgAnsFriend>(msgType_Friend).gid(), login.gid());
  std::vector<int> numbers;
  // The log is that of the new server: the registration and the login went to the old one.
  for (const DevServer::Request& asked : server->log()) numbers.push_back(asked.msgact);
  EXPECT_THAT(numbers, ElementsAre(1)) << "sent again once, and nothing else";
}

}  // namespace
}  // namespace plorx
