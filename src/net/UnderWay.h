#pragma once

#include <memory>

namespace plorx {

// Whether somebody still waits for an answer. He holds the ticket in his reply, so a lost answer
// ends the wait, too.
class UnderWay {
 public:
  explicit operator bool() const { return !m_ticket.expired(); }
  std::shared_ptr<const void> begin() {
    const auto ticket = std::make_shared<int>();
    m_ticket = ticket;
    return ticket;
  }

 private:
  std::weak_ptr<const void> m_ticket;
};

}  // namespace plorx
