/*
 * Declares a Socket that keeps its connection and its worker behind two nested classes named here
 * and defined elsewhere, so whoever includes it needs neither definition.
 */
#pragma once

#include <memory>

#include "platform/Socket.h"

namespace plorx {

class FrameQueue;

class AsioSocket : public Socket {
 public:
  explicit AsioSocket(std::shared_ptr<FrameQueue> queue);
  // Has to be defined where Worker is complete, since the unique_ptr deletes it there.
  ~AsioSocket() override;

  void setIP(std::string_view address) override;
  void setPort(int port) override;
  int send(std::string head, std::string body) override;
  void close() override;
  void setReceiver(const Owner& owner, Receiver receiver) override;

 private:
  class Connection;
  class Worker;

  void open();
  void deliver(std::string_view head, std::string_view body);

  std::shared_ptr<FrameQueue> m_queue;
  std::unique_ptr<Worker> m_worker;
  std::shared_ptr<Connection> m_connection;
  std::shared_ptr<const void> m_session;  // ends with close(), and with it what is still on its way
  std::string m_host;
  int m_port = 0;
  int m_opened = 0;  // connections so far
  // Weak, so it does not keep the receiver's owner alive.
  std::weak_ptr<const void> m_receiverLife;
  Receiver m_receiver;
};

}  // namespace plorx
