#include "drive/Outside.h"

#include <thread>

#include "engine/base/FrameQueue.h"
#include "platform/Platform.h"

namespace plorx::drive {

class Outside::WatchedSocket : public Socket {
 public:
  WatchedSocket(std::unique_ptr<Socket> socket, std::shared_ptr<int> waiting)
      : m_socket(std::move(socket)), m_waiting(std::move(waiting)) {}

  void setIP(std::string_view address) override { m_socket->setIP(address); }
  void setPort(int port) override { m_socket->setPort(port); }
  void send(std::string head, std::string body) override {
    ++*m_waiting;
    m_socket->send(std::move(head), std::move(body));
  }
  void close() override {
    *m_waiting = 0;
    m_socket->close();
  }
  void setReceiver(const Owner& owner, Receiver receiver) override {
    m_socket->setReceiver(owner, [waiting = m_waiting, receiver = std::move(receiver)](
                                     std::string_view head, std::string_view body) {
      if (*waiting > 0) --*waiting;
      receiver(head, body);
    });
  }

 private:
  std::unique_ptr<Socket> m_socket;
  std::shared_ptr<int> m_waiting;
};

class Outside::WatchedHttp : public Http {
 public:
  WatchedHttp(std::unique_ptr<Http> http, std::shared_ptr<int> token)
      : m_http(std::move(http)), m_token(std::move(token)) {}

  void get(const std::string& url, const Owner& owner, Done done) override {
    m_http->get(url, owner, watched(std::move(done)));
  }
  void post(const std::string& url, const std::string& text) override { m_http->post(url, text); }
  void download(const std::string& url, const std::string& path, const Owner& owner,
                Progress progress, Done done) override {
    m_http->download(url, path, owner, std::move(progress), watched(std::move(done)));
  }

 private:
  Done watched(Done done) const {
    return [token = m_token, done = std::move(done)](const HttpAnswer& answer) { done(answer); };
  }

  std::unique_ptr<Http> m_http;
  std::shared_ptr<int> m_token;
};

Outside::Outside(Platform& platform) : m_arrived(platform.finished) {
  platform.socket = std::make_unique<WatchedSocket>(std::move(platform.socket), m_packages);
  platform.http = std::make_unique<WatchedHttp>(std::move(platform.http), m_http);
}

void Outside::wait(std::chrono::milliseconds longest) {
  constexpr int kOwnHolders = 2;  // this object and the watched connections
  const auto end = std::chrono::steady_clock::now() + longest;
  while (m_arrived->empty() && (*m_packages > 0 || m_http.use_count() > kOwnHolders)) {
    if (std::chrono::steady_clock::now() > end) {
      *m_packages = 0;  // that answer is lost: the client's own clock has to find out
      return;
    }
    std::this_thread::sleep_for(std::chrono::microseconds(100));
  }
}

}  // namespace plorx::drive
