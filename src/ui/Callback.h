#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <utility>

#include "engine/base/Ref.h"

namespace plorx {

// What a dialog or popup calls later, with the one to whom it belongs: {this, [this] { buy(); }}.
// It is dropped once he is gone. Only what captures nothing comes without an owner.
template <class... Args>
class Callback {
 public:
  using Call = std::function<void(Args...)>;

  Callback() = default;
  // A null owner is none: for a call that captures only values.
  Callback(const Owner* owner, Call call) : m_call(std::move(call)), m_owned(owner != nullptr) {
    if (owner) m_life = owner->life();
  }
  template <std::convertible_to<void (*)(Args...)> Plain>
  Callback(Plain call) : m_call(static_cast<void (*)(Args...)>(call)) {}

  explicit operator bool() const { return m_call && !lapsed(); }
  // Its owner is gone.
  bool lapsed() const { return m_owned && m_life.expired(); }
  // A copy runs, for the call may end whoever keeps this.
  void operator()(Args... args) const {
    if (*this) Call{m_call}(std::forward<Args>(args)...);
  }

 private:
  Call m_call;
  std::weak_ptr<const void> m_life;
  bool m_owned = false;
};

}  // namespace plorx
