/*
 * Stores what the client sends and passes the test's bytes to the receiver, as long as its owner
 * lives. Each record copies the current address and port, so later changes leave it alone.
 */
#pragma once

#include <string>
#include <vector>

#include "platform/Socket.h"

namespace plorx {

// A connection whose other end is the test.
class FakeSocket : public Socket {
 public:
  struct Sent {
    std::string head, body, ip;
    int port;
  };
  std::vector<Sent> sent;
  std::string ip;
  int port = 0;
  int closed = 0;

  void setIP(std::string_view address) override { ip = address; }
  void setPort(int number) override { port = number; }
  int send(std::string head, std::string body) override {
    sent.push_back({std::move(head), std::move(body), ip, port});
    // 0 until the first close, then one more for each.
    return closed;
  }
  void close() override { ++closed; }
  void setReceiver(const Owner& owner, Receiver receiver) override {
    m_life = owner.life();
    m_receiver = std::move(receiver);
  }

  void receive(std::string_view head, std::string_view body) const {
    // A copy is called, so the receiver may replace itself while it runs.
    const Receiver receiver = m_receiver;
    if (receiver && !m_life.expired()) receiver(head, body);
  }

 private:
  std::weak_ptr<const void> m_life;
  Receiver m_receiver;
};

}  // namespace plorx
