/*
 * Puts itself between the client and its connections, to decide when an answer arrives, whether it
 * does and what it says. Requests go to the real socket or are refused or lost on the way. Before
 * a frame, all that the server owes is fetched, with an echo package as the mark of its end, then
 * stamped with the time when it is due and held. What is due goes into the client's frame queue in
 * order. HTTP requests are merely counted while they run, so that a frame can wait for them.
 */
#include "drive/Outside.h"
#include "drive/Refusals.h"

#include <chrono>
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <thread>

#include "engine/base/FrameQueue.h"
#include "engine/base/Guard.h"
#include "msghead.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "platform/AsioSocket.h"
#include "platform/Http.h"
#include "platform/Platform.h"

namespace plorx::drive {
namespace {

using namespace std::chrono_literals;

// The development server sends a package of this id back, behind all that it still owes.
constexpr int kEcho = 0;

PBMsgHead headOf(std::string_view bytes) {
  PBMsgHead head;
  head.ParseFromArray(bytes.data(), static_cast<int>(bytes.size()));
  return head;
}

// Naps double from 300 microseconds up to 4 milliseconds, so a quick answer costs little time and
// a slow one little work. The limit of a minute is real time, not the client's.
void sleepUntil(const std::function<bool()>& done) {
  const auto end = std::chrono::steady_clock::now() + 60s;
  for (auto nap = 300us; !done(); nap = std::min(nap * 2, 4000us)) {
    if (std::chrono::steady_clock::now() > end) throw ScriptError("the server does not answer");
    std::this_thread::sleep_for(nap);
  }
}

}  // namespace

class Outside::WatchedSocket : public Socket, Owner {
 public:
  struct Delay {
    double seconds = 0;
    int times = 0;
  };
  struct Held {
    double due;
    std::string head, body;
  };

  explicit WatchedSocket(std::shared_ptr<FrameQueue> frames) : m_frames(std::move(frames)) {
    // The real socket delivers into `m_wire`, which is run by `gather` alone, so packages reach
    // `take` at known moments.
    m_socket.setReceiver(*this, [this](auto head, auto body) { take(head, body); });
  }

  void setIP(std::string_view address) override { m_socket.setIP(address); }
  void setPort(int port) override { m_socket.setPort(port); }
  // The life of the owner is checked when a package is handed over, not here.
  void setReceiver(const Owner& owner, Receiver receiver) override {
    m_listener = owner.life();
    m_receiver = std::move(receiver);
  }

  int send(std::string bytes, std::string body) override {
    PBMsgHead head = headOf(bytes);
    sent.push_back(head.msgid());
    // Requests sent while polling come from a timer, and the player does not wait for them.
    if (!QKMessage::sharedMessage().isPolling()) playersOwn.insert(head.msgid());
    // The count runs down only while a refusal is set and the server is there. With `passing` at
    // 2, two requests find 2 and 1 and go through, and the third finds 0 and is refused.
    const bool meets = !away && refused < refusals && passing-- <= 0;
    if (meets) ++refused;
    if (away || meets) {
      // Remembered by id and body, so that a repeat can be told from one that the server has
      // already seen.
      if (head.msgact() == 0) m_lost.insert({head.msgid(), body});
      if (!away && refusal != kLost) answerWith(head, codeFor(head.msgid()));
      return m_connection;
    }
    // The server has never heard of it. The repeat must not pass for that of an earlier, equal one.
    if (m_lost.erase({head.msgid(), body}) > 0) {
      head.clear_msgact();
      bytes = head.SerializeAsString();
    }
    if (m_broken) {
      // While the connection is broken `take` drops all but the echo, so this waits for the server
      // to finish and discards the rest.
      gather();
      m_socket.close();
      ++m_connection;
      m_broken = false;
    }
    m_socket.send(std::move(bytes), std::move(body));
    // Makes the next `gather` ask for an echo and wait for it.
    m_open = m_owed = true;
    return m_connection;
  }

  int codeFor(int id) { return refusal == kFitting ? fittingRefusal(id, turn++) : refusal; }

  void answerWith(PBMsgHead head, int code) {
    // What the server already owes is fetched first, so the refusal queues behind it as a real
    // answer would.
    gather();
    head.set_msgret(code);
    head.clear_token();
    take(head.SerializeAsString(), "");
  }

  // The server carries out what it has been sent, though nobody hears of it any more.
  void close() override {
    gather();
    m_socket.close();
    m_open = m_broken = false;
    ++m_connection;
    held.clear();
    playersOwn.clear();
    // Packages posted to the frame queue but not yet run hold the old session weakly, and now drop
    // themselves.
    m_session = std::make_shared<char>();
  }

  void expectPushes() { m_owed = m_open; }

  void deliver(double now) {
    m_now = now;
    gather();
    // Stops at the first package that is not due, which keeps the order: if the first is due at 5
    // and the next at 3, neither leaves at 4.
    for (; !held.empty() && held.front().due <= now; held.pop_front()) {
      m_frames->post([this, session = std::weak_ptr(m_session), package = std::move(held.front())] {
        // Takes out one entry; erasing by value would remove all equal ids.
        playersOwn.extract(headOf(package.head).msgid());
        if (session.expired() || m_listener.expired()) return;
        const Receiver receiver = m_receiver;  // it may set another one
        receiver(package.head, package.body);
      });
    }
  }

  std::vector<int> sent;
  std::multiset<int> playersOwn;  // the ids of his requests that are not answered yet
  std::deque<Held> held;
  std::map<int, Delay> delays;  // by message id
  int passing = 0, refusal = 0, refusals = 0, refused = 0, turn = 0;
  Distortion distortion;
  bool away = false, turned = false;
  std::optional<int> packagesLeft;  // until the connection breaks

 private:
  void gather() {
    if (m_owed) {
      PBMsgHead echo;
      echo.set_msgid(kEcho);
      m_socket.send(echo.SerializeAsString(), "");
    }
    const size_t before = held.size();
    sleepUntil([this] {
      m_wire->run();
      return !m_owed;
    });
    // Turns round only what has just arrived; packages held from before stay in front.
    if (turned && held.size() > before) {
      std::reverse(held.begin() + static_cast<std::ptrdiff_t>(before), held.end());
    }
  }

  void take(std::string_view head, std::string_view body) {
    const int id = headOf(head).msgid();
    if (id == kEcho) {
      m_owed = false;
      return;
    }
    // With 2 left, two packages pass, and the third finds 0, breaks the connection and is itself
    // lost. The echo is handled above and does not count.
    if (packagesLeft && (*packagesLeft)-- == 0) {
      m_broken = true;
      packagesLeft.reset();
    }
    if (m_broken) return;
    // A delay for this very id goes before the one for any id, and is used up first.
    Delay& delay = delays[delays[id].times > 0 ? id : kAny];
    const double due = m_now + (delay.times > 0 ? delay.seconds : 0);
    if (delay.times > 0) --delay.times;
    held.push_back({due, std::string(head), std::string(body)});
    // Works on the held copy, and leaves refusals as they are.
    if (distortion && headOf(head).msgret() == 0) distortion(id, held.back().body);
  }

  std::shared_ptr<FrameQueue> m_frames, m_wire = std::make_shared<FrameQueue>();
  AsioSocket m_socket{m_wire};
  std::shared_ptr<char> m_session = std::make_shared<char>();
  std::weak_ptr<const void> m_listener;
  Receiver m_receiver;
  bool m_open = false, m_owed = false, m_broken = false;
  // Goes up whenever a connection ends, so the number that `send` returns tells requests of
  // different connections apart.
  int m_connection = 0;
  std::set<std::pair<int, std::string>> m_lost;  // on the way to the server: ids and bodies
  double m_now = 0;
};

class Outside::WatchedHttp : public Http {
 public:
  WatchedHttp(std::unique_ptr<Http> http, std::shared_ptr<int> token)
      : m_http(std::move(http)), m_token(std::move(token)) {}

  void get(const std::string& url, const Owner& owner, Done done) override {
    m_http->get(url, owner, watched(std::move(done)));
  }
  // Has no callback that could hold the token, so no frame waits for it.
  void post(const std::string& url, const std::string& text) override { m_http->post(url, text); }
  void download(const std::string& url, const std::string& path, int64_t limit, const Owner& owner,
                Progress progress, Done done) override {
    m_http->download(url, path, limit, owner, std::move(progress), watched(std::move(done)));
  }

 private:
  Done watched(Done done) const {
    // The callback holds a copy of the token for as long as it exists, and the use count thus
    // tells how many requests go on.
    return [token = m_token, done = std::move(done)](const HttpAnswer& answer) { done(answer); };
  }

  std::unique_ptr<Http> m_http;
  std::shared_ptr<int> m_token;
};

// Must come before the client starts, as it replaces the platform's connections. The platform owns
// the socket, and the pointer kept here lasts only as long as that does.
Outside::Outside(Platform& platform) : m_arrived(platform.finished) {
  auto socket = std::make_unique<WatchedSocket>(m_arrived);
  m_socket = socket.get();
  platform.socket = std::move(socket);
  platform.http = std::make_unique<WatchedHttp>(std::move(platform.http), m_http);
}

void Outside::deliver(double now) {
  constexpr int kOwnHolders = 2;  // this object and the watched connections
  // A finished request that waits in the queue still holds its token until a frame runs it, so a
  // filled queue must end the wait as well.
  sleepUntil([this] { return m_http.use_count() <= kOwnHolders || !m_arrived->empty(); });
  m_socket->deliver(now);
}

void Outside::expectPushes() { m_socket->expectPushes(); }

void Outside::setServerAway(bool away) {
  if (away) m_socket->close();
  m_socket->away = away;
}

void Outside::delay(int id, double seconds, int times) { m_socket->delays[id] = {seconds, times}; }

void Outside::refuseAfter(int passing, int code, int times, int turn) {
  m_socket->passing = passing;
  m_socket->refusal = code;
  // With code 0 the limit is 0, so no request meets a refusal.
  m_socket->refusals = code == 0 ? 0 : times;
  m_socket->refused = 0;
  m_socket->turn = turn;
}

int Outside::refused() const { return m_socket->refused; }

void Outside::breakAfter(std::optional<int> packages) { m_socket->packagesLeft = packages; }
void Outside::turnRound() { m_socket->turned = true; }

void Outside::pushCode(int code) {
  PBMsgHead head;
  head.set_msgid(msgType_Notify);
  m_socket->answerWith(head, code);
}

void Outside::distort(Distortion distortion) { m_socket->distortion = std::move(distortion); }

// Refused and lost requests are among them.
const std::vector<int>& Outside::sent() const { return m_socket->sent; }
bool Outside::holdsAnswers() const { return !m_socket->held.empty(); }
bool Outside::owesPlayer() const { return !m_socket->playersOwn.empty(); }

}  // namespace plorx::drive
