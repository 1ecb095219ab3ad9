#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Ref.h"

namespace plorx {

// The one connection to a game or account server. It opens by itself when something is to be sent.
// Nobody is told when it breaks: what was on its way is lost, and the next send opens a new one.
class Socket {
 public:
  using Receiver = std::function<void(std::string_view head, std::string_view body)>;

  virtual ~Socket() = default;

  // For the next connection; the one that is open stays. An address, or "ym=" and a host name.
  virtual void setIP(std::string_view address) = 0;
  virtual void setPort(int port) = 0;
  // Returns the number of the connection that it goes over. After a break that is a new one, and
  // nothing comes any more for what went over the old.
  virtual int send(std::string head, std::string body) = 0;
  // Nothing that came over the old connection is handed over any more.
  virtual void close() = 0;
  // Gets whole packages, in order, at the start of a frame. Replaces the receiver before.
  virtual void setReceiver(const Owner& owner, Receiver receiver) = 0;
};

}  // namespace plorx
