#pragma once

#include "player/GameRole.h"

namespace plorx {

// Nearly every request begins with the role and its operation.
template <class Message>
Message roleRequest(int opt) {
  Message message;
  message.set_gid(static_cast<int32_t>(GameRole::getRole().gid));
  message.set_opt(opt);
  return message;
}

}  // namespace plorx
