#pragma once

#include <chrono>
#include <memory>

#include "platform/Http.h"
#include "platform/Socket.h"

namespace plorx {
class FrameQueue;
struct Platform;
}  // namespace plorx

namespace plorx::drive {

// Watches what a client has asked of servers. Its frames pass faster than a server works, so the
// next one waits until an answer has come.
class Outside {
 public:
  // Puts itself between the client and the device's connections.
  explicit Outside(Platform& platform);

  // Returns when something has arrived, when nothing is asked for, or after so long.
  void wait(std::chrono::milliseconds longest);

 private:
  class WatchedSocket;
  class WatchedHttp;

  std::shared_ptr<FrameQueue> m_arrived;
  // One more holder for each request that goes on.
  std::shared_ptr<int> m_http = std::make_shared<int>();
  std::shared_ptr<int> m_packages = std::make_shared<int>();  // sent without an answer
};

}  // namespace plorx::drive
