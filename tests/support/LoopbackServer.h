/*
 * Serves real TCP connections inside the test process. The constructor binds and listens before it
 * starts the accepting thread, so a client can connect as soon as it returns. That thread gives
 * each connection a thread that runs the test's function and then shuts the connection down.
 * Descriptors stay open until the destructor, which stops the acceptor first and then the
 * connections.
 */
#pragma once

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace plorx {

// A server of the test's own on 127.0.0.1. Each connection is served by a function on a thread of
// its own; the destructor cuts all connections and waits for them.
class LoopbackServer {
 public:
  class Peer {
   public:
    explicit Peer(int socket) : m_socket(socket) {}
    // "" once the other side has closed.
    std::string receive() const {
      std::string bytes(65536, '\0');
      const ssize_t count = ::recv(m_socket, bytes.data(), bytes.size(), 0);
      // An error gives -1 and a closed connection 0; both come out as an empty string.
      bytes.resize(count > 0 ? static_cast<size_t>(count) : 0);
      return bytes;
    }
    // False once the other side has closed.
    bool send(std::string_view bytes) const {
      // One call may take only a part: if 60 of 100 bytes go out, the loop sends the other 40.
      // MSG_NOSIGNAL turns a broken connection into an error instead of a signal that would end
      // the process.
      while (!bytes.empty()) {
        const ssize_t count = ::send(m_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count <= 0) return false;
        bytes.remove_prefix(static_cast<size_t>(count));
      }
      return true;
    }
    // The head of an HTTP request, without a body.
    std::string receiveRequest() const {
      std::string request;
      // The whole text is searched each time, since the blank line may be split between two reads.
      // If the other side closes early, what has come so far is returned.
      while (request.find("\r\n\r\n") == std::string::npos) {
        const std::string more = receive();
        if (more.empty()) break;
        request += more;
      }
      return request;
    }

   private:
    int m_socket;
  };
  using Serve = std::function<void(Peer peer)>;

  explicit LoopbackServer(Serve serve, int port = 0) : m_serve(std::move(serve)) {
    m_socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    ::setsockopt(m_socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    place.sin_port = htons(static_cast<uint16_t>(port));
    socklen_t size = sizeof place;
    auto* address = reinterpret_cast<sockaddr*>(&place);
    if (::bind(m_socket, address, size) != 0 || ::listen(m_socket, 16) != 0)
      throw std::runtime_error("no port on the loopback");
    ::getsockname(m_socket, address, &size);
    // For port 0 the system picks a free one, which getsockname has just written into the address.
    m_port = ntohs(place.sin_port);
    m_acceptor = std::thread([this] { accept(); });
  }
  ~LoopbackServer() {
    ::shutdown(m_socket, SHUT_RDWR);
    // The shutdown makes the waiting accept fail and so ends the thread. After the join nobody
    // else touches the two lists, which have no lock.
    m_acceptor.join();
    // Wakes functions that still wait in recv or send; without it the joins could wait forever.
    for (const int peer : m_peers) ::shutdown(peer, SHUT_RDWR);
    for (std::thread& thread : m_threads) thread.join();
    // Closed only after the joins, so that no thread can use a number that the system has already
    // given to another file.
    for (const int peer : m_peers) ::close(peer);
    ::close(m_socket);
  }
  LoopbackServer(const LoopbackServer&) = delete;
  LoopbackServer& operator=(const LoopbackServer&) = delete;

  int port() const { return m_port; }
  std::string url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(m_port) + path;
  }

 private:
  void accept() {
    for (int peer; (peer = ::accept4(m_socket, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
      const int on = 1;
      ::setsockopt(peer, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
      m_peers.push_back(peer);
      // Several connections may run the function at once, so whatever it shares needs its own
      // protection.
      m_threads.emplace_back([this, peer] {
        m_serve(Peer(peer));
        ::shutdown(peer, SHUT_RDWR);
      });
    }
  }

  Serve m_serve;
  int m_socket, m_port = 0;
  std::thread m_acceptor;
  std::vector<int> m_peers;  // the acceptor's, until it has ended
  std::vector<std::thread> m_threads;
};

}  // namespace plorx
