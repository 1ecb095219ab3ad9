/*
 * Carries packages over TCP while the caller's thread waits for nothing. send() opens a connection
 * when there is none or the last has closed, and posts the bytes to a worker thread, which does
 * all work on the sockets. What arrives is cut into packages there and goes back through the frame
 * queue to deliver(), which calls the receiver. Two things guard the way back: a session token,
 * which close() drops, and the life of the receiver's owner.
 */
#include "platform/AsioSocket.h"

#include <asio.hpp>

#include <array>
#include <atomic>
#include <chrono>
#include <deque>
#include <thread>

#include "engine/base/FrameQueue.h"
#include "platform/Framing.h"
#include "platform/Unreached.h"

namespace plorx {

using asio::ip::tcp;

namespace {

using Clock = std::chrono::steady_clock;

// Who gives up sooner has changed his mind.
constexpr std::chrono::seconds kNoAnswer{3};
// With all silent addresses of a name but its last, as those of a network that leads nowhere. Who
// waits for an answer begins anew after five seconds.
constexpr std::chrono::milliseconds kPatience{2000};

}  // namespace

// The thread on which all connections live.
class AsioSocket::Worker {
 public:
  // run() would return as soon as there is nothing to do, but for the work guard. The thread is
  // the last member, so that the context and the guard exist before it starts.
  Worker() : m_thread([this] { m_io->run(); }) {}
  ~Worker() {
    m_io->stop();
    m_thread.join();
  }
  const std::shared_ptr<asio::io_context>& io() const { return m_io; }
  Unreached unreached;  // the thread's own

 private:
  // Shared with the look-up of a host name, which nothing can interrupt: it may outlive the game's
  // wish to end.
  std::shared_ptr<asio::io_context> m_io = std::make_shared<asio::io_context>(1);
  asio::executor_work_guard<asio::io_context::executor_type> m_work{m_io->get_executor()};
  std::thread m_thread;
};

// Everything but the constructor and isOpen() runs on the worker.
class AsioSocket::Connection : public std::enable_shared_from_this<Connection> {
 public:
  using Deliver = std::function<void(Package)>;

  Connection(Worker& worker, std::string server, Deliver deliver)
      : m_unreached(worker.unreached),
        m_server(std::move(server)),
        m_socket(*worker.io()),
        m_patience(*worker.io()),
        m_deliver(std::move(deliver)) {}

  // The one method that is called from outside the worker, for which m_open is atomic. It is true
  // from the start, even while the connection is still being made.
  bool isOpen() const { return m_open; }

  // The places of a name, or why there are none.
  void connect(std::vector<tcp::endpoint> places, asio::error_code unknown = {}) {
    if (unknown) return fail(unknown);
    m_places = std::move(places);
    tryPlace(0);
  }

  void send(std::string bytes) {
    if (!m_open) return;
    m_waiting.push_back(std::move(bytes));
    // The front stays in the queue while it is written. A size of 1 thus means that no write is
    // running; otherwise the running one goes on to the next by itself. What comes before the
    // connection stands is written by begin().
    if (m_connected && m_waiting.size() == 1) write();
  }

  void close() {
    m_open = false;
    // Ends the pending operations with an error. Their handlers hold the last references to the
    // connection, which goes with them.
    asio::error_code ignored;
    m_socket.close(ignored);
  }

 private:
  void tryPlace(size_t index) {
    if (!m_open) return;
    m_tried = index;
    const bool isLast = index + 1 == m_places.size();
    const auto connected = [=, self = shared_from_this()](asio::error_code error) {
      self->m_patience.cancel();
      if (!error) return self->begin();
      // A closed socket with m_open still true means that the patience ran out, and the next
      // address gets its turn.
      if (isLast || !self->m_open) return self->fail(error);
      asio::error_code ignored;
      self->m_socket.close(ignored);
      self->tryPlace(index + 1);
    };
    m_socket.async_connect(m_places[index], connected);
    if (isLast) return;
    // The silent addresses share the time: with three addresses the first two get 1000 ms each,
    // with five the first four get 500. The last has no limit here, and returning for it above
    // also avoids a division by zero.
    m_patience.expires_after(kPatience / (m_places.size() - 1));
    m_patience.async_wait([=, self = shared_from_this()](asio::error_code cancelled) {
      asio::error_code ignored;
      // A timer that has already fired can no longer be cancelled, so its handler may run late.
      // The index keeps it from closing the socket under the next address.
      if (!cancelled && !self->m_connected && self->m_tried == index) self->m_socket.close(ignored);
    });
  }

  void begin() {
    m_unreached.forget(m_server);
    // close() may have been called after the connection was made but before this handler ran.
    if (!m_open) return close();
    asio::error_code ignored;
    m_socket.set_option(tcp::no_delay(true), ignored);
    m_connected = true;
    write();
    read();
  }

  void fail(asio::error_code error) {
    // Here an abort means that close() was called, as the last address has no timer. It counts
    // against the server only after more than three seconds, measured from the creation of the
    // connection and so including the look-up of the name.
    if (error != asio::error::operation_aborted) {
      m_unreached.tell(m_server, error.message());
    } else if (Clock::now() - m_begun > kNoAnswer) {
      m_unreached.tell(m_server, "no answer");
    }
    close();
  }

  void write() {
    if (m_waiting.empty()) return;
    // The buffer only points to the text. Adding to the end of a deque does not move its front, so
    // send() may go on while this runs.
    asio::async_write(m_socket, asio::buffer(m_waiting.front()),
                      [self = shared_from_this()](asio::error_code error, size_t) {
                        if (error) return self->close();
                        self->m_waiting.pop_front();
                        self->write();
                      });
  }

  void read() {
    m_socket.async_read_some(asio::buffer(m_buffer),
                             [self = shared_from_this()](asio::error_code error, size_t count) {
                               if (error) return self->close();
                               self->take({self->m_buffer.data(), count});
                             });
  }

  void take(std::string_view bytes) {
    // The bytes may end in the middle of a package or hold several. The next read starts only
    // after they are taken, since it uses the same buffer.
    m_framing.take(bytes);
    while (std::optional<Package> package = m_framing.next()) m_deliver(std::move(*package));
    if (m_framing.isBroken()) return close();
    read();
  }

  Unreached& m_unreached;
  const std::string m_server;
  const Clock::time_point m_begun = Clock::now();
  tcp::socket m_socket;
  std::vector<tcp::endpoint> m_places;
  size_t m_tried = 0;  // the last of them
  asio::steady_timer m_patience;
  Deliver m_deliver;
  std::atomic<bool> m_open = true;
  bool m_connected = false;
  std::deque<std::string> m_waiting;
  std::array<char, 65536> m_buffer;
  Framing m_framing;
};

AsioSocket::AsioSocket(std::shared_ptr<FrameQueue> queue)
    : m_queue(std::move(queue)), m_worker(std::make_unique<Worker>()) {}

AsioSocket::~AsioSocket() = default;

void AsioSocket::setIP(std::string_view address) {
  m_host = address.starts_with("ym=") ? address.substr(3) : address;
}

void AsioSocket::setPort(int port) { m_port = port; }

void AsioSocket::setReceiver(const Owner& owner, Receiver receiver) {
  // Only the owner's life is kept, so a receiver whose owner has gone is not called.
  m_receiverLife = owner.life();
  m_receiver = std::move(receiver);
}

void AsioSocket::deliver(std::string_view head, std::string_view body) {
  if (m_receiverLife.expired()) return;
  const Receiver receiver = m_receiver;  // it may set another one
  receiver(head, body);
}

int AsioSocket::send(std::string head, std::string body) {
  std::string bytes = Framing::pack(head, body);
  // What still waited in a connection that broke is not carried over to the new one.
  if (!m_connection || !m_connection->isOpen()) open();
  asio::post(*m_worker->io(), [connection = m_connection, bytes = std::move(bytes)]() mutable {
    connection->send(std::move(bytes));
  });
  // The number of the connection that the bytes went to; it grows by one with each that is opened.
  return m_opened;
}

void AsioSocket::open() {
  // A connection opened after a broken one shares the session, so packages of the old one still in
  // the queue are delivered. After close() they are not.
  if (!m_session) m_session = std::make_shared<char>();
  const std::shared_ptr<asio::io_context> io = m_worker->io();
  ++m_opened;
  m_connection = std::make_shared<Connection>(
      *m_worker, m_host + ":" + std::to_string(m_port),
      [this, queue = std::weak_ptr(m_queue), session = std::weak_ptr(m_session)](Package package) {
        // Runs on the worker, possibly when the socket object has gone, so `this` is not touched
        // before the token has been checked in the queue's turn.
        const std::shared_ptr<FrameQueue> frames = queue.lock();
        if (!frames) return;
        frames->post([this, session, package = std::move(package)] {
          if (!session.expired()) deliver(package.head, package.body);
        });
      });
  // Nothing answers on port 0, where a number that is no port leads.
  const auto port = static_cast<uint16_t>(std::in_range<uint16_t>(m_port) ? m_port : 0);
  asio::error_code error;
  // An address in numbers needs no look-up and no thread.
  const asio::ip::address address = asio::ip::make_address(m_host, error);
  if (!error) {
    asio::post(*io, [connection = m_connection, place = tcp::endpoint(address, port)] {
      connection->connect({place});
    });
    return;
  }
  // The thread has copies of all it needs and does not use `this`, as it may outlast the socket
  // object. Bytes sent meanwhile reach the connection before connect() does and wait there.
  std::thread([io, connection = m_connection, host = m_host, port]() mutable {
    asio::error_code unknown;
    std::vector<tcp::endpoint> places;
    for (const auto& entry : tcp::resolver(*io).resolve(host, std::to_string(port), unknown))
      places.push_back(entry.endpoint());
    asio::post(*io, [connection = std::move(connection), places = std::move(places), unknown] {
      connection->connect(places, unknown);
    });
  }).detach();
}

void AsioSocket::close() {
  // First of all, so that packages already in the queue are dropped. Moving the connection out
  // makes the next send() open a new one.
  m_session.reset();
  if (!m_connection) return;
  asio::post(*m_worker->io(), [connection = std::move(m_connection)] { connection->close(); });
}

}  // namespace plorx
