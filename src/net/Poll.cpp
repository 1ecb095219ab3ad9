#include "net/Poll.h"

#include "net/QKMessage.h"

namespace plorx {

std::function<void()> polling(std::function<void()> ask) {
  return [ask = std::move(ask)] { QKMessage::sharedMessage().poll(ask); };
}

}  // namespace plorx
