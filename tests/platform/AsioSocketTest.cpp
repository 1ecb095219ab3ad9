/*
 * Drives an AsioSocket against servers on the loopback that run in the same process. The fixture's
 * receiver notes packages as "head:body" in m_received, and receive() runs frames of the shared
 * FrameQueue until enough of them have come. Server callbacks run beside the test, so the counters
 * they share with it are atomic. A getaddrinfo defined here and a listener with a full queue stage
 * a host whose first addresses stay silent. The tests cover order, closing, reconnecting, and what
 * is printed when nobody can be reached.
 */
#include "platform/AsioSocket.h"

#include <dlfcn.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <atomic>

#include "platform/Framing.h"
#include "support/Frames.h"
#include "support/LoopbackServer.h"

// In place of the system's: "four.places" is three times 127.0.0.2, and then 127.0.0.1.
extern "C" int getaddrinfo(const char* host, const char* port, const addrinfo* hints,
                           addrinfo** places) {
  // RTLD_NEXT finds the definition behind this one, the system's; a plain call by name would end
  // up here again. Being static, it is looked up once.
  static const auto ask =
      reinterpret_cast<decltype(&getaddrinfo)>(::dlsym(RTLD_NEXT, "getaddrinfo"));
  if (!host || std::string_view(host) != "four.places") return ask(host, port, hints, places);
  for (const char* place : {"127.0.0.2", "127.0.0.2", "127.0.0.2", "127.0.0.1"}) {
    // Each answer is hung onto the ai_next of the one before, so the caller gets a single list of
    // four. This needs one entry per lookup, as the next round would overwrite the link to a
    // second.
    if (const int error = ask(place, port, hints, places); error != 0) return error;
    places = &(*places)->ai_next;
  }
  return 0;
}

namespace plorx {
namespace {

// Answers each package with its own head and body.
void echo(LoopbackServer::Peer peer) {
  Framing framing;
  // An empty piece means that the other side has closed. A piece may hold part of a package or
  // several, so the inner loop empties the framing after each one.
  for (std::string bytes; !(bytes = peer.receive()).empty();) {
    framing.take(bytes);
    while (const auto package = framing.next())
      peer.send(Framing::pack(package->head, package->body));
  }
}

class AsioSocketTest : public testing::Test {
 protected:
  AsioSocketTest() {
    m_socket.setReceiver(m_owner, [this](std::string_view head, std::string_view body) {
      m_received.push_back(std::string(head) + ":" + std::string(body));
    });
  }
  void connectTo(const LoopbackServer& server, const char* address = "127.0.0.1") {
    m_socket.setIP(address);
    m_socket.setPort(server.port());
  }
  bool receive(size_t count) {
    return runFramesUntil(*m_queue, [&] { return m_received.size() >= count; });
  }

  const std::shared_ptr<FrameQueue> m_queue = std::make_shared<FrameQueue>();
  Owner m_owner;
  std::vector<std::string> m_received;
  // Declared last and so destroyed first, while the queue, the owner and the list its receiver
  // writes to still exist.
  AsioSocket m_socket{m_queue};
};

TEST_F(AsioSocketTest, OpensOnTheFirstSendAndKeepsTheOrder) {
  const LoopbackServer server(echo);
  // The second address is a host name behind "ym=", which has to be looked up first.
  for (const char* address : {"127.0.0.1", "ym=localhost"}) {
    m_received.clear();
    connectTo(server, address);
    std::vector<std::string> sent;
    for (int i = 0; i < 200; ++i) {
      // Lengths run from 0 at i = 0 to 4947 at i = 51, and go on with 44 at i = 52, so empty,
      // short and long bodies follow one another.
      const std::string body(static_cast<size_t>(i) * 97 % 5000, 'b');
      m_socket.send(std::to_string(i), body);
      sent.push_back(std::to_string(i) + ":" + body);
    }
    ASSERT_TRUE(receive(sent.size())) << address;
    EXPECT_EQ(m_received, sent);
    m_socket.close();
  }
}

TEST_F(AsioSocketTest, NothingOfTheOldConnectionArrivesAfterClosing) {
  std::atomic<int> answered = 0;
  const LoopbackServer old([&](LoopbackServer::Peer peer) {
    peer.receive();
    for (int i = 0; i < 3; ++i) peer.send(Framing::pack("old", std::to_string(i)));
    ++answered;
    // Keeps the connection open until the client closes it, so that the end comes from the
    // client's side.
    peer.receive();
  });
  const LoopbackServer next(echo);
  connectTo(old);
  // Closing from inside the receiver drops what has already been read too.
  m_socket.setReceiver(m_owner, [this](std::string_view head, std::string_view) {
    m_received.emplace_back(head);
    if (head == "old") m_socket.close();
  });
  m_socket.send("h", "b");
  while (answered == 0) std::this_thread::yield();
  // No frame has run while the test was yielding, so all three answers were sent before the
  // receiver sees the first. The other two must then be dropped by its close().
  ASSERT_TRUE(receive(1));
  connectTo(next);
  m_socket.send("new", "");
  ASSERT_TRUE(receive(2));
  EXPECT_EQ(m_received, (std::vector<std::string>{"old", "new"}));
}

TEST_F(AsioSocketTest, ABrokenConnectionIsReplacedByTheNextSend) {
  std::atomic<int> connections = 0;
  const LoopbackServer server([&](LoopbackServer::Peer peer) {
    const int number = ++connections;
    peer.receive();
    // The first one ends after its answer, the second one announces more than may come.
    peer.send(number == 2 ? std::string(16, '\xff')
                          : Framing::pack("answer", std::to_string(number)));
    // Returning would end this connection as it ended the first. The third one stays, and as it
    // answers once, surplus sends add nothing to m_received.
    if (number == 3) peer.receive();
  });
  connectTo(server);
  ASSERT_TRUE(runFramesUntil(*m_queue, [&] {
    if (m_received.empty()) m_socket.send("h", "b");
    return !m_received.empty();
  }));
  ASSERT_TRUE(runFramesUntil(*m_queue, [&] {
    // A send can still go into the connection that is just ending, so it is repeated until the
    // third has been taken.
    if (connections < 3) m_socket.send("h", "b");
    return m_received.size() == 2;
  }));
  EXPECT_EQ(m_received, (std::vector<std::string>{"answer:1", "answer:3"}));
}

// Nobody takes the connections of 127.0.0.2, and its queue is full.
class SilentPlace {
 public:
  explicit SilentPlace(int port) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK + 1);
    place.sin_port = htons(static_cast<uint16_t>(port));
    const auto* address = reinterpret_cast<const sockaddr*>(&place);
    for (int& socket : m_sockets) {
      socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
      // The first socket listens, with a backlog of 0, before the other four connect to it. Those
      // are never accepted and fill the queue, and being non-blocking they do not hold up the
      // constructor.
      if (&socket != m_sockets.data()) {
        ::connect(socket, address, sizeof place);
      } else if (::bind(socket, address, sizeof place) != 0 || ::listen(socket, 0) != 0) {
        throw std::runtime_error("no second place on the loopback");
      }
    }
  }
  ~SilentPlace() {
    for (const int socket : m_sockets) ::close(socket);
  }

 private:
  std::array<int, 5> m_sockets;
};

TEST_F(AsioSocketTest, SilentAddressesKeepNobodyFromTheLast) {
  const LoopbackServer server(echo);
  // The same port as the real server, so that the addresses alone decide who answers.
  const SilentPlace silent(server.port());
  connectTo(server, "ym=four.places");
  const auto begun = std::chrono::steady_clock::now();
  m_socket.send("h", "b");
  EXPECT_TRUE(receive(1));
  // The client would have begun anew.
  EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(5));
}

// The port of a server that has ended.
int deadPort() { return LoopbackServer(echo).port(); }

// However often the game tries.
TEST_F(AsioSocketTest, AServerThatCannotBeReachedIsNamedOnceWithTheReason) {
  // The server is a temporary that ends with deadPort's return statement, so its port is closed by
  // now.
  const int port = deadPort();
  m_socket.setPort(port);
  testing::internal::CaptureStderr();
  int connections = 0;
  for (const char* address : {"127.0.0.1", "ym=no-such-host.invalid"}) {
    m_socket.setIP(address);
    // The loop runs until send returns a number two above the first one, which gives the client
    // further chances to repeat its message.
    const int first = m_socket.send("h", "b");
    while (connections < first + 2) connections = m_socket.send("h", "b");
  }
  const std::string place = std::to_string(port);
  // The pattern must match all of the output, so a second line for the same address would fail.
  // Why a name is not found is worded by the system, so that reason is left open.
  EXPECT_THAT(testing::internal::GetCapturedStderr(),
              testing::MatchesRegex("cannot reach 127.0.0.1:" + place + ": Connection refused\n" +
                                    "cannot reach no-such-host.invalid:" + place + ": [^\n]+\n"));
}

TEST_F(AsioSocketTest, NobodyAtTheOtherEndHarmsNothing) {
  m_socket.setPort(deadPort());
  for (const char* address : {"127.0.0.1", "ym=no-such-host.invalid", ""}) {
    m_socket.setIP(address);
    m_socket.send("h", "b");
    // Closes right after sending, when the attempt may still be under way. The same socket must
    // afterwards reach a living server.
    m_socket.close();
  }
  const LoopbackServer server(echo);
  connectTo(server);
  m_socket.send("h", "b");
  EXPECT_TRUE(receive(1));
}

}  // namespace
}  // namespace plorx
