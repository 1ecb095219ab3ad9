#pragma once

#include "tables/Notices.h"

namespace plorx {

// Several families carry notices, each in a message of its own with the same fields.
template <class Message>
Notice readNotice(const Message& message) {
  Notice notice{message.id(), {}};
  for (const auto& argument : message.argu_list()) {
    notice.arguments.push_back({argument.type(), argument.int_id(), argument.str_list()});
  }
  return notice;
}

}  // namespace plorx
