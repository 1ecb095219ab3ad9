/*
 * Runs the server on loopback addresses, with one thread for all connections. Each connection is a
 * coroutine that cuts the incoming bytes into packages, has answerTo collect the answer and passes
 * it to write; a web request on the same port is answered from files instead. Once the thread
 * runs, the world and the lines belong to it. Calls from other threads that need the world go
 * through act, which posts the work there and waits. The log and the prepared refusals are shared
 * directly, under m_lock.
 */
#include "devserver/DevServer.h"

#include <asio/awaitable.hpp>
#include <asio/co_spawn.hpp>
#include <asio/detached.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/post.hpp>
#include <asio/redirect_error.hpp>
#include <asio/steady_timer.hpp>
#include <asio/use_awaitable.hpp>
#include <asio/write.hpp>
#include <deque>
#include <future>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

#include "devserver/families/Orders.h"
#include "devserver/Visit.h"
#include "devserver/WebFiles.h"
#include "devserver/World.h"
#include "engine/base/Guard.h"
#include "msghead.pb.h"
#include "net/MessageFamily.h"
#include "net/Messages.h"
#include "platform/Framing.h"

// GCC takes the coroutines' own frame allocation for a mismatch.
#pragma GCC diagnostic ignored "-Wmismatched-new-delete"

namespace plorx::devserver {
namespace {

using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

// The address tells the two game servers apart; answers/Account.1.txt names it, too.
constexpr char kVeteransAddress[] = "127.0.0.2";
constexpr size_t kLogged = 10'000;

const MessageFamily& familyOf(const std::string& name) {
  const auto found = std::ranges::find(MessageFamily::list(), name, &MessageFamily::name);
  if (found == MessageFamily::list().end()) throw ScriptError("there is no family " + name);
  return *found;
}

// `kind` only lends its type: New() makes an empty message of it, which is then filled from the
// text for this player and moment.
std::unique_ptr<Message> read(Visit& visit, const std::string& family, const Message& kind,
                              const std::string& text) {
  std::unique_ptr<Message> message(kind.New());
  visit.world.files().parse(text, family, visit.gid(), visit.now, *message);
  return message;
}

}  // namespace

class DevServer::Server {
 public:
  // The members' order matters. The acceptors need m_io, and m_veterans asks port() for the port
  // that m_acceptor really got. With port 0 the system picks one, and both addresses then share
  // it.
  explicit Server(Options options)
      : m_world(options),
        m_acceptor(m_io, {asio::ip::address_v4::loopback(), static_cast<uint16_t>(options.port)}),
        m_veterans(m_io,
                   {asio::ip::make_address_v4(kVeteransAddress), static_cast<uint16_t>(port())}) {
    m_world.files().setPort(port());
    m_web = std::make_unique<WebFiles>(std::move(options.installed), std::move(options.updates),
                                       port());
    asio::co_spawn(m_io, accept(m_acceptor, kNewZone), asio::detached);
    asio::co_spawn(m_io, accept(m_veterans, kVeteransZone), asio::detached);
    if (options.lively) asio::co_spawn(m_io, liven(), asio::detached);
    // Comes last. The coroutines above are only queued until run() is called, so they find the
    // port and m_web in place.
    m_thread = std::thread([this] { m_io.run(); });
  }
  ~Server() {
    // The thread uses the other members, so it has to end before they are destroyed.
    m_io.stop();
    m_thread.join();
  }

  int port() const { return m_acceptor.local_endpoint().port(); }

  std::vector<Request> log() const {
    const std::lock_guard lock(m_lock);
    return {m_log.begin(), m_log.end()};
  }

  // Replaces whatever was still prepared for this message id.
  void prepare(int id, int times, std::optional<int> code) {
    const std::lock_guard lock(m_lock);
    m_prepared[id] = {times, code};
  }

  // From another thread. With `heard` the client is sent what follows from it.
  void act(const std::function<void(Visit&)>& action, bool heard = true) {
    // Capturing by reference works because done.get() blocks until the task has run. It also
    // rethrows what the action threw, so a ScriptError reaches the caller. On the server's own
    // thread this would wait for itself.
    std::packaged_task<void()> task([&] { actNow(action, heard); });
    std::future<void> done = task.get_future();
    asio::post(m_io, std::move(task));
    done.get();
  }

 private:
  struct Prepared {
    int times = 0;
    std::optional<int> code;  // none: no answer at all
  };
  struct Line {
    Line(tcp::socket accepted, int zone)
        : socket(std::move(accepted)), zone(zone), readOn(socket.get_executor()) {
      asio::error_code ignored;
      socket.set_option(tcp::no_delay(true), ignored);
      // Lets write_some in write() return would_block when the other side is slow, instead of
      // holding up the one thread that serves everybody.
      socket.non_blocking(true, ignored);
    }
    tcp::socket socket;
    int zone;
    std::string unread;         // what the other side has no room for yet
    asio::steady_timer readOn;  // ends when it has taken that
  };
  struct Heard {
    Player* player = nullptr;
    int zone = 0;
    // Weak, so that remembering who was last heard does not keep a closed connection alive.
    std::weak_ptr<Line> line;
  };

  // The function holds a reference to `bytes` and must not outlive it.
  static World::Send appendTo(std::string& bytes) {
    return [&bytes](const PBMsgHead& head, const std::string& body) {
      bytes += Framing::pack(head.SerializeAsString(), body);
    };
  }

  // Acts for the player who was answered last, and only on the server's thread. When his line is
  // gone the action still takes place, but its pushes are dropped.
  void actNow(const std::function<void(Visit&)>& action, bool heard = true) {
    if (!m_last.player) throw ScriptError("nobody has logged in");
    std::string pushes;
    m_world.act(m_last.zone, *m_last.player, action, appendTo(pushes));
    if (const auto line = m_last.line.lock(); line && heard) write(line, pushes);
  }

  awaitable<void> liven() {
    asio::steady_timer timer(m_io);
    while (true) {
      timer.expires_after(std::chrono::minutes(1));
      co_await timer.async_wait(use_awaitable);
      // Without a connection the minute passes and nothing is raised.
      if (m_last.line.expired()) continue;
      // An exception would otherwise leave the loop and end these events for good.
      guarded(
          [this] { actNow([](Visit& visit) { visit.unasked([&] { visit.raise(Idle{}); }); }); });
    }
  }

  // Whole, so that packages never mix, and at once as far as the other side reads. What it leaves
  // waits for it, and nobody else does. To a line that is closed, nothing.
  void write(const std::shared_ptr<Line>& line, std::string_view bytes) {
    // If older bytes still wait, sending at once would overtake them and tear a package apart.
    const bool waits = !line->unread.empty();
    asio::error_code failure;
    while (!waits && !bytes.empty() && !failure) {
      bytes.remove_prefix(line->socket.write_some(asio::buffer(bytes), failure));
    }
    // would_block only means that the rest has to wait. After any other error there is nobody left
    // to send to.
    if (failure && failure != asio::error::would_block) return;
    line->unread += bytes;
    // Only the call that found nothing waiting starts writeOn, so a line has one at a time.
    if (!waits && !bytes.empty()) asio::co_spawn(m_io, writeOn(line), asio::detached);
  }

  awaitable<void> writeOn(std::shared_ptr<Line> line) {
    asio::error_code failure;
    while (!line->unread.empty() && !failure) {
      const size_t count = co_await line->socket.async_write_some(
          asio::buffer(line->unread), asio::redirect_error(use_awaitable, failure));
      line->unread.erase(0, count);
    }
    // After a failure the rest is given up, or serve would go on waiting for it.
    line->unread.clear();
    // Wakes serve, if it is waiting for the answers to be read.
    line->readOn.cancel();
  }

  awaitable<void> accept(tcp::acceptor& acceptor, int zone) {
    asio::steady_timer pause(m_io);
    while (true) {
      asio::error_code failure;
      tcp::socket socket =
          co_await acceptor.async_accept(asio::redirect_error(use_awaitable, failure));
      if (!failure) {
        // The coroutine shares the ownership of the line, which closes when the last coroutine
        // that holds it ends.
        asio::co_spawn(m_io, serve(std::make_shared<Line>(std::move(socket), zone)),
                       asio::detached);
        continue;
      }
      // So many are connected that the system gives no more, until some of them leave.
      pause.expires_after(std::chrono::milliseconds(100));
      co_await pause.async_wait(use_awaitable);
    }
  }

  // Ends, with an exception that nobody needs, when the other side closes.
  awaitable<void> serve(std::shared_ptr<Line> line) {
    tcp::socket& socket = line->socket;
    Framing framing;
    std::string first;
    char bytes[65536];
    while (!framing.isBroken()) {
      const size_t count = co_await socket.async_read_some(asio::buffer(bytes), use_awaitable);
      // No package is as large as a text would announce, so both may come to the same port.
      if (first.size() < 4) first.append(bytes, count);
      // The opening bytes are kept aside for this test and go to the framing as well, so a game
      // connection loses nothing by it.
      if (WebFiles::isRequest(first)) co_return co_await serveWeb(socket, std::move(first));
      framing.take({bytes, count});
      while (const auto package = framing.next()) {
        // answerTo never suspends, so requests from all lines are worked off one at a time and a
        // line's answers keep their order.
        write(line, answerTo(*package, line));
        // Whoever else has asked meanwhile comes next, and not after all that came at once here.
        co_await asio::post(m_io, use_awaitable);
        // Who asks on and on is heard again when he has read his answers.
        while (!line->unread.empty()) {
          // The hour is only an upper bound. Normally writeOn cancels the timer, which arrives as
          // the error `ended` and not as an exception that would end the connection.
          line->readOn.expires_after(std::chrono::hours(1));
          asio::error_code ended;
          co_await line->readOn.async_wait(asio::redirect_error(use_awaitable, ended));
        }
      }
    }
  }

  // Answers one request. serve then returns as well, which closes the connection.
  awaitable<void> serveWeb(tcp::socket& socket, std::string request) {
    char bytes[4096];
    while (!WebFiles::isWhole(request)) {
      const size_t count = co_await socket.async_read_some(asio::buffer(bytes), use_awaitable);
      request.append(bytes, count);
    }
    // Web requests have no message id, opt or act, so these are 0 and the request's first line is
    // the text.
    note({0, 0, 0, request.substr(0, request.find("\r\n"))});
    const std::string answer = m_web->answer(request);
    co_await asio::async_write(socket, asio::buffer(answer), use_awaitable);
  }

  // Gives the packed bytes to send back; an empty string means that the client hears nothing.
  std::string answerTo(const Package& package, const std::shared_ptr<Line>& line) {
    PBMsgHead head;
    std::string answers;
    if (!head.ParseFromString(package.head)) return answers;
    // Message id 0 is sent back as it came and does not appear in the log.
    if (head.msgid() == 0) return Framing::pack(package.head, package.body);
    const World::Send send = appendTo(answers);
    // Before the prepared cases, so that refused and ignored requests are logged, too.
    note(describeRequest(head, package.body));
    const Prepared prepared = takePrepared(head, package.body);
    if (prepared.times > 0) {
      if (!prepared.code) {
        // The world is told of a request that gets no answer, and the client is left waiting.
        m_world.lose(head, package.body);
        return answers;
      }
      head.set_msgret(*prepared.code);
      head.clear_token();
      send(head, "");
      return answers;
    }
    const bool answered = guarded([&] {
      Player* player = m_world.answer(line->zone, head, package.body, send);
      // From here on act and the minute's events concern this player and this line.
      if (player) m_last = {player, line->zone, line};
    });
    if (!answered) {  // a fault in an answer's file or code: the client must not wait
      // Drops what was already collected, so that the client gets the failure alone and not half
      // an answer before it.
      answers.clear();
      head.set_msgret(1);
      head.clear_token();
      send(head, "");
    }
    return answers;
  }

  // For an unknown family or an unreadable body the entry still has the id and the act, with opt 0
  // and an empty text.
  static Request describeRequest(const PBMsgHead& head, const std::string& body) {
    Request request{head.msgid(), 0, head.msgact(), ""};
    const MessageFamily* family = MessageFamily::find(head.msgid());
    if (!family || !family->request) return request;
    const std::unique_ptr<Message> message(family->request->New());
    if (!message->ParseFromString(body)) return request;
    request.opt = pbnumber(*message, "opt");
    request.text = describe(*message);
    return request;
  }

  void note(Request request) {
    const std::lock_guard lock(m_lock);
    m_log.push_back(std::move(request));
    if (m_log.size() > kLogged) m_log.pop_front();
  }

  // What has been refused is refused again when the client has not heard of it. Not so a repeat:
  // the server may have been busy with the first copy.
  Prepared takePrepared(const PBMsgHead& head, const std::string& body) {
    const std::lock_guard lock(m_lock);
    const int id = head.msgid();
    // An act above 0 marks a repeat. After refuse(id, code, 1) the first copy uses up the refusal;
    // a repeat with the same body gets the code again at no cost, while a new request with act 0
    // is answered normally.
    if (const auto told = m_refused.find(id);
        head.msgact() > 0 && told != m_refused.end() && told->second.first == body) {
      return {1, told->second.second};
    }
    // Any other request with this id ends the memory of the last refusal.
    m_refused.erase(id);
    const auto found = m_prepared.find(id);
    if (found == m_prepared.end() || found->second.times == 0) return {};
    // Copied before the count goes down: the last prepared case still carries times 1, and
    // answerTo tests for more than 0.
    const Prepared prepared = found->second;
    --found->second.times;
    // Only a refused first copy is remembered. A request met with silence is not, so its repeat
    // takes the next prepared case or a real answer.
    if (prepared.code && head.msgact() == 0) m_refused[id] = {body, *prepared.code};
    return prepared;
  }

  World m_world;
  std::unique_ptr<WebFiles> m_web;
  // Guards the log, m_prepared and m_refused, which other threads reach through log() and
  // prepare(). m_last has no lock, as only the server's thread uses it.
  mutable std::mutex m_lock;
  std::deque<Request> m_log;                             // the last ones
  std::map<int, Prepared> m_prepared;                    // by message id
  std::map<int, std::pair<std::string, int>> m_refused;  // the last ones, by message id
  asio::io_context m_io;
  tcp::acceptor m_acceptor, m_veterans;
  Heard m_last;
  std::thread m_thread;
};

DevServer::DevServer(Options options) : m_server(std::make_unique<Server>(std::move(options))) {}
DevServer::~DevServer() = default;

int DevServer::port() const { return m_server->port(); }
std::string DevServer::url() const { return "http://127.0.0.1:" + std::to_string(port()); }
std::vector<DevServer::Request> DevServer::log() const { return m_server->log(); }
// refuse and ignore differ only in the code: without one, the request is met with silence.
void DevServer::refuse(int id, int code, int times) { m_server->prepare(id, times, code); }
void DevServer::ignore(int id, int times) { m_server->prepare(id, times, std::nullopt); }

void DevServer::order(int opt, const std::string& text) {
  m_server->act([&](Visit& visit) { carryOutOrder(visit, opt, text); });
}

void DevServer::roll(int value) { order(kFixRollsOrder, std::to_string(value)); }

void DevServer::accept(int id) {
  m_server->act([id](Visit& visit) { visit.number(World::kAccepted) = id; });
}

void DevServer::push(const std::string& family, const std::string& text) {
  // Looked up before act, so an unknown name throws without troubling the server's thread.
  const MessageFamily& found = familyOf(family);
  m_server->act(
      [&](Visit& visit) { visit.also(found.id, *read(visit, family, *found.answer, text)); });
}

// Has the world handle a request that the client never sent. With `heard` false its results stay
// on the server.
void DevServer::tell(const std::string& family, const std::string& request, bool heard) {
  const MessageFamily& found = familyOf(family);
  if (!found.request) throw ScriptError("nobody can ask for " + family);
  m_server->act(
      [&](Visit& visit) {
        visit.world.tell(visit, found, *read(visit, family, *found.request, request));
      },
      heard);
}

std::vector<int> DevServer::amounts(const std::vector<int>& items) {
  std::vector<int> amounts;
  // The vector is filled on the server's thread; since act returns only afterwards, it can be read
  // here without a lock.
  m_server->act([&](Visit& visit) {
    for (const int item : items) amounts.push_back(visit.amount(item));
  });
  return amounts;
}

}  // namespace plorx::devserver
