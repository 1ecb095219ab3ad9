/*
 * Runs a DevServer inside the test and talks to it over real sockets and HTTP, to check that
 * players, accounts and logins outlive restarts and damaged files, and that one connection does
 * not hold up the others. A Client sends a request and plays frames until an answer with the same
 * id has come; bare sockets do what a Client would not, such as never reading. The fixture's
 * folder holds the players and the updates and outlasts each server, so that a restart finds what
 * the server before it has written.
 */
#include "devserver/DevServer.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <memory>
#include <optional>
#include <thread>
#include <vector>

#include "engine/base/FrameQueue.h"
#include "engine/base/Guard.h"
#include "engine/base/Ref.h"
#include "msgaccount.pb.h"
#include "msgcard.pb.h"
#include "msgfriend.pb.h"
#include "msghead.pb.h"
#include "msglogin.pb.h"
#include "msgregister.pb.h"
#include "net/MessageFamily.h"
#include "net/MsgType.h"
#include "platform/Framing.h"
#include "platform/Http.h"
#include "platform/Platform.h"
#include "platform/Socket.h"
#include "support/Frames.h"
#include "support/TempDir.h"

namespace plorx::devserver {
namespace {

// Talks to the server without the game: sends a request and waits for its answer.
class Client : public Owner {
 public:
  // The port is read here once. After a restart a new Client has to be made, as the new server may
  // listen elsewhere.
  Client(const TempDir& folder, const DevServer& server, const char* address = "127.0.0.1")
      : m_platform({folder.path(), folder.path()}) {
    m_platform.socket->setIP(address);
    m_platform.socket->setPort(server.port());
    m_platform.socket->setReceiver(*this, [this](std::string_view head, std::string_view body) {
      PBMsgHead parsed;
      ASSERT_TRUE(parsed.ParseFromString(std::string(head)));
      m_answers.push_back({parsed, std::string(body)});
    });
  }

  // Answer cannot be deduced from the arguments, so it has to be named in the call; a call without
  // it goes to the overload below, which takes and gives raw bytes.
  template <class Answer, class Request>
  Answer ask(int id, const Request& request) {
    Answer answer;
    EXPECT_TRUE(answer.ParseFromString(ask(id, request.SerializeAsString())));
    return answer;
  }
  std::string ask(int id, const std::string& body) {
    PBMsgHead head;
    head.set_msgid(id);
    if (!token.empty()) head.set_token(token);
    // Cleared before sending, or waitFor would be content with an older answer of the same id.
    // Pushes that came before are forgotten with it.
    m_answers.clear();
    m_platform.socket->send(head.SerializeAsString(), body);
    EXPECT_TRUE(waitFor(id)) << id;
    const Answered& first = m_answers.front();
    code = first.head.msgret();
    // An answer without a token leaves the old one in place, so a login lasts for the requests
    // after it. A test may also set the token itself, to go on with a login made by another
    // Client.
    if (!first.head.token().empty()) token = first.head.token();
    return first.body;
  }
  bool waitFor(int id) {
    // Answers are handed over while frames run, so merely sleeping here would not bring them.
    return runFramesUntil(*m_platform.finished, [&] { return has(id); });
  }

  int code = 0;
  std::string token;

 private:
  struct Answered {
    PBMsgHead head;
    std::string body;
  };
  bool has(int id) const {
    return std::ranges::any_of(m_answers, [&](const auto& a) { return a.head.msgid() == id; });
  }

  Platform m_platform;
  std::vector<Answered> m_answers;
};

// A bare socket; below 0 when the system has none left.
int connectTo(const DevServer& server) {
  const int line = ::socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(static_cast<uint16_t>(server.port()));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  if (line >= 0) ::connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address);
  return line;
}

// Binds the device's player to an account.
MsgReqAccount binding(const char* device) {
  MsgReqAccount request;
  request.set_opt(3);
  request.set_account("player");
  request.set_pass_word("secret1");
  request.set_device_code(device);
  return request;
}

struct DevServerTest : testing::Test {
  std::unique_ptr<DevServer> start(std::unique_ptr<DevServer> before = {}) {
    // The old server has to be gone before the new one is built, because two cannot keep their
    // players in the same folder.
    before.reset();
    DevServer::Options options;
    options.installed = PLORX_SOURCE_DIR;
    options.answers = PLORX_SOURCE_DIR "/tools/devserver/answers";
    options.players = folder / "players";
    options.updates = folder / "updates";
    return std::make_unique<DevServer>(options);
  }
  // Registers only if the device has no role yet, which shows as gid 0. A second call for the same
  // device therefore gives the same gid as long as the server remembers the player, and the tests
  // compare the gids to find out whether it does.
  static int login(Client& client, const std::string& device, const std::string& name) {
    MsgReqRoleBrief brief;
    brief.set_device_code(device);
    const auto roles = client.ask<MsgAnsRoleBrief>(msgType_RoleBrief, brief);
    int gid = roles.role_brief_size() ? roles.role_brief(0).gid() : 0;
    if (gid == 0) {
      MsgReqRegister request;
      request.set_device_code(device);
      request.set_nick_name(name);
      request.set_element(2);
      gid = client.ask<MsgAnsRegister>(msgType_Register, request).gid();
    }
    MsgReqLogin request;
    request.set_gid(gid);
    request.set_device_code(device);
    const auto answer = client.ask<MsgAnsLogin>(msgType_Login, request);
    // For a role that exists already, name is not sent but must be the one it was registered with.
    EXPECT_EQ(answer.role_info().nick_name(), name);
    EXPECT_FALSE(client.token.empty());
    return gid;
  }
  TempDir folder;
};

TEST_F(DevServerTest, NewPlayerComesBackAfterARestart) {
  auto server = start();
  MsgReqAccount account;
  account.set_opt(1);
  account.set_device_code("123400000001");
  int gid = 0;
  std::string token;
  {
    Client client(folder, *server);
    const auto servers = client.ask<MsgAnsAccount>(msgType_Account, account);
    EXPECT_EQ(servers.server_info().server_list(0).port(), server->port());
    EXPECT_EQ(servers.server_info().server_list(0).number(), 0);
    gid = login(client, "123400000001", "甲");
    token = client.token;
  }
  server = start(std::move(server));
  Client client(folder, *server);
  // There is no login on the new server: the token from before the restart has to be enough for
  // the cards.
  client.token = token;
  const auto cards = client.ask<MsgAnsCard>(msgType_Card, MsgReqCard());
  EXPECT_EQ(client.code, 0) << "a login outlives the server";
  EXPECT_EQ(cards.card_list(0).id(), 7);  // a woman of the second element

  const auto servers = client.ask<MsgAnsAccount>(msgType_Account, account);
  EXPECT_EQ(servers.server_info().server_list(0).role_list(0).nick_name(), "甲");
  EXPECT_EQ(login(client, "123400000001", "甲"), gid) << "no second role";
}

TEST_F(DevServerTest, ADiskThatTakesNothingCostsNobodyHisRole) {
  // Where a folder stands, no file of that name can be opened for writing, so these two keep the
  // server from saving its accounts and this player.
  const std::string files[] = {folder / "players/server.json.new",
                               folder / "players/123400000005.txt.new"};
  for (const std::string& file : files) std::filesystem::create_directories(file);  // in the way
  auto server = start();
  auto client = std::make_unique<Client>(folder, *server);
  const int gid = login(*client, "123400000005", "丁");
  client->ask(msgType_Friend, "");
  // The notice may come together with the answer or after it; both will do, as ask clears the
  // answers only before it sends.
  EXPECT_TRUE(client->waitFor(msgType_Notice)) << "he is told that he plays for nothing";
  client.reset();
  for (const std::string& file : files) std::filesystem::remove(file);
  // There is room again.
  login(*std::make_unique<Client>(folder, *server), "123400000005", "丁");
  // This changes something for the player now that files can be written. The restart then has
  // nothing but the disk to know him from.
  server->order(27, "22010,3");
  server = start(std::move(server));
  EXPECT_EQ(login(*std::make_unique<Client>(folder, *server), "123400000005", "丁"), gid);
}

TEST_F(DevServerTest, DamagedAccountsCostNobodyHisRole) {
  MsgReqAccount bound = binding("123400000006");
  const auto deviceOf = [&](Client& client, int opt) {
    bound.set_opt(opt);
    return client.ask<MsgAnsAccount>(msgType_Account, bound).device_code();
  };
  auto server = start();
  const int gid = login(*std::make_unique<Client>(folder, *server), "123400000006", "戊");
  deviceOf(*std::make_unique<Client>(folder, *server), 3);
  // Without the device code in the request, the one in the answer can only come from the server's
  // own record of the account.
  bound.clear_device_code();
  // An empty file, one cut off in the middle, and one that is whole but has text where a number
  // belongs. The copy beside it is left alone, so nothing may be lost.
  for (const char* damaged : {"", "{\"accounts\": {", "{\"last_gid\": \"x\"}"}) {
    // The server is stopped before its file is damaged, so that it cannot write over the damage.
    server.reset();
    folder.put("players/server.json", damaged);
    server = start();
    Client client(folder, *server);
    EXPECT_EQ(deviceOf(client, 2), "123400000006") << "his account is bound still";
    EXPECT_EQ(login(client, "123400000006", "戊"), gid);
  }
  server.reset();
  // Now the copy is gone too, and the account with it. The role must still be found by its device,
  // and the next new player must not be given a gid that is already taken, although the last one
  // given can no longer be read here.
  for (const char* file : {"players/server.json", "players/server.json.copy"}) folder.put(file, "");
  server = start();
  EXPECT_EQ(login(*std::make_unique<Client>(folder, *server), "123400000006", "戊"), gid);
  EXPECT_NE(login(*std::make_unique<Client>(folder, *server), "123400000007", "己"), gid);
}

TEST_F(DevServerTest, EveryRequestIsAnswered) {
  const auto server = start();
  Client client(folder, *server);
  MsgReqFriend friends;
  friends.set_opt(1);
  client.ask<MsgAnsFriend>(msgType_Friend, friends);
  EXPECT_EQ(client.code, 14) << "not without a login";

  const int gid = login(client, "123400000002", "乙");
  // An empty body is a valid protobuf message with all fields at their defaults, so each family
  // has to cope with a request that says nothing. Afterwards the same login must still work.
  for (const MessageFamily& family : MessageFamily::list()) {
    if (family.request) client.ask(family.id, "");
  }
  const auto answer = client.ask<MsgAnsFriend>(msgType_Friend, friends);
  EXPECT_EQ(answer.gid(), gid);
  EXPECT_EQ(answer.opt(), 1);

  server->refuse(msgType_Friend, 900);
  client.ask<MsgAnsFriend>(msgType_Friend, friends);
  EXPECT_EQ(client.code, 900);
  client.ask<MsgAnsFriend>(msgType_Friend, friends);
  EXPECT_EQ(client.code, 0) << "refused once";
}

TEST_F(DevServerTest, AnswerFilesBearTheNameOfAFamily) {
  DevServer::Options options{.port = 0,
                             .installed = PLORX_SOURCE_DIR,
                             .answers = folder / "answers",
                             .players = "",
                             .updates = ""};
  // What stands before the first dot has to be the name of a family: Shop is one, Shopp is not,
  // and the constructor throws.
  folder.put("answers/Shop.8.txt", "");
  EXPECT_NO_THROW(DevServer{options});
  folder.put("answers/Shopp.txt", "");
  EXPECT_THROW(DevServer{options}, ScriptError);
}

TEST_F(DevServerTest, AccountsOpenOnlyWithTheirPassword) {
  const auto server = start();
  Client client(folder, *server);
  MsgReqAccount request = binding("123400000003");
  client.ask<MsgAnsAccount>(msgType_Account, request);
  // The same device and the same password again are no error, while another device below is
  // refused with 218.
  client.ask<MsgAnsAccount>(msgType_Account, request);
  EXPECT_EQ(client.code, 0) << "he has not heard that it is bound, and asks again";
  request.set_device_code("123400000009");
  client.ask<MsgAnsAccount>(msgType_Account, request);
  EXPECT_EQ(client.code, 218);
  // Opt 2 opens the account by name and password alone and tells the device that was bound to it.
  request.clear_device_code();
  request.set_opt(2);
  EXPECT_EQ(client.ask<MsgAnsAccount>(msgType_Account, request).device_code(), "123400000003");
  request.set_pass_word("other");
  client.ask<MsgAnsAccount>(msgType_Account, request);
  EXPECT_EQ(client.code, 217);
  // The password may stand as plain text neither in the log of requests nor in the file of
  // accounts.
  for (const DevServer::Request& asked : server->log()) {
    EXPECT_EQ(asked.text.find("secret1"), std::string::npos);
  }
  EXPECT_EQ(folder.get("players/server.json").find("secret1"), std::string::npos);
}

TEST_F(DevServerTest, GivesTheConfigurationAndKits) {
  folder.put("updates/versionlist.json", "[]");
  // This file does exist, one folder above the updates. The 404 for it below therefore shows that
  // the path was refused, not that nothing was found.
  folder.put("secret.json", "{}");
  const auto server = start();
  Platform platform({PLORX_SOURCE_DIR, folder / "written"});
  const Owner owner;
  const auto get = [&](const std::string& path) {
    std::optional<HttpAnswer> answer;
    platform.http->get(server->url() + path, owner, [&](const HttpAnswer& got) { answer = got; });
    // The answer arrives while frames run; after a timeout value_or gives an empty one, so that
    // the checks fail instead of reading nothing.
    EXPECT_TRUE(runFramesUntil(*platform.finished, [&] { return answer.has_value(); }));
    return answer.value_or(HttpAnswer{});
  };
  const std::string port = "\"port\": " + std::to_string(server->port());
  EXPECT_NE(get("/plorxcfg/1/appcfg/dev_LINUX.json").text.find(port), std::string::npos);
  EXPECT_EQ(get("/plorxkit/version_dev/versionlist.json").text, "[]");
  EXPECT_EQ(get("/plorxkit/version_dev/other.zip").status, 404);
  EXPECT_EQ(get("/plorxkit/..%2fsecret.json").status, 404);
}

TEST_F(DevServerTest, AFolderThatCannotBeKeptIsRefusedAtTheStart) {
  const auto server = start();
  EXPECT_THROW(start(), ScriptError) << "another server keeps its players there";
  // Linux lets nobody create a folder in /proc, not even root, so this fails whoever runs the
  // test.
  DevServer::Options options{.port = 0, .installed = PLORX_SOURCE_DIR, .players = "/proc/players"};
  EXPECT_THROW(DevServer{options}, ScriptError);
}

TEST_F(DevServerTest, WhoAsksAndDoesNotReadStopsNobodyElse) {
  auto server = start();
  const int deaf = connectTo(*server);
  // A package with the id 0 comes back as it is.
  PBMsgHead head;
  head.set_msgid(0);
  const std::string package = Framing::pack(head.SerializeAsString(), std::string(200'000, 'x'));
  pollfd line{.fd = deaf, .events = POLLOUT, .revents = 0};
  // Sends without ever reading, until the line has taken nothing for 200 ms: by then the echoes
  // have filled the buffers and the server has stopped reading too.
  for (size_t at = 0; ::poll(&line, 1, 200) == 1;) {
    const ssize_t sent = ::send(deaf, &package[at], package.size() - at, MSG_DONTWAIT);
    // A send may take only a part, and the next has to go on at that very byte, or the packages
    // would no longer fit together. At the end of the package it wraps to 0; a failed send counts
    // as 0 bytes.
    at = (at + static_cast<size_t>(std::max<ssize_t>(sent, 0))) % package.size();
  }
  EXPECT_GT(login(*std::make_unique<Client>(folder, *server), "123400000010", "庚"), 0);
  server.reset();  // that it ends is half of the test
  ::close(deaf);
}

TEST_F(DevServerTest, WhoAsksMuchAtOnceTakesTurnsWithTheOthers) {
  const auto server = start();
  Client client(folder, *server);
  MsgReqAccount account = binding("123400000012");
  // The account has to be bound first, or the requests below would have no password to check.
  client.ask<MsgAnsAccount>(msgType_Account, account);
  account.set_opt(2);  // to check a password takes some milliseconds
  PBMsgHead head;
  head.set_msgid(msgType_Account);
  const std::string package = Framing::pack(head.SerializeAsString(), account.SerializeAsString());
  constexpr int kAtOnce = 1000;
  std::string packages;
  for (int i = 0; i < kAtOnce; ++i) packages += package;
  const int hasty = connectTo(*server);
  ASSERT_EQ(::send(hasty, packages.data(), packages.size(), 0), std::ssize(packages));
  EXPECT_GT(login(client, "123400000012", "壬"), 0);
  // Had the thousand been answered first, the log would hold them and the requests of the login as
  // well, so more than kAtOnce.
  EXPECT_LT(server->log().size(), kAtOnce) << "they have not all been answered first";
  ::close(hasty);
}

TEST_F(DevServerTest, GoesOnAcceptingAfterTheSystemHadNoMoreConnections) {
  const auto server = start();
  rlimit usual{};
  ASSERT_EQ(::getrlimit(RLIMIT_NOFILE, &usual), 0);
  // Only the soft limit is lowered. A process without privileges could not raise the hard one
  // again, and the limit could not be restored below.
  const rlimit few{100, usual.rlim_max};
  ::setrlimit(RLIMIT_NOFILE, &few);
  std::vector<int> crowd;
  // The limit holds for the whole process, so the server runs out of descriptors as well. The loop
  // ends when socket itself fails.
  for (int line = connectTo(*server); line >= 0; line = connectTo(*server)) crowd.push_back(line);
  std::this_thread::sleep_for(std::chrono::milliseconds(50));  // the server tries on
  ::setrlimit(RLIMIT_NOFILE, &usual);
  for (const int line : crowd) ::close(line);
  // The Client is made only now, since its own socket would not have been granted under the low
  // limit.
  EXPECT_GT(login(*std::make_unique<Client>(folder, *server), "123400000011", "辛"), 0);
}

TEST_F(DevServerTest, TheSecondAddressHasTheVeteran) {
  const auto server = start();
  // Both addresses lead to the same server and port, and the same device is used on both. The
  // roles must differ nevertheless.
  Client newcomer(folder, *server), veteran(folder, *server, "127.0.0.2");
  const int gid = login(newcomer, "123400000004", "丙");
  EXPECT_NE(login(veteran, "123400000004", "太虚真人"), gid);

  // The order names no player; here it reaches the veteran, who logged in last.
  server->order(27, "22010,3");
  EXPECT_TRUE(veteran.waitFor(msgType_Napsack)) << "an order's pushes go out unasked";
  EXPECT_EQ(server->amount(22010), 15);
  server->push("Friend", "opt: 18");
  EXPECT_TRUE(veteran.waitFor(msgType_Friend));
  // He has 15 after the 3 were added, so taking 16 would leave -1.
  EXPECT_THROW(server->order(27, "22010,-16"), ScriptError);
}

}  // namespace
}  // namespace plorx::devserver
