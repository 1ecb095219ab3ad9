/*
 * Reads the standard library's clocks: the steady one with fractions of a second, the system's in
 * whole seconds.
 */
#include "platform/Clocks.h"

#include <chrono>

namespace plorx {

double Clocks::monotonic() const {
  const auto now = std::chrono::steady_clock::now().time_since_epoch();
  return std::chrono::duration<double>(now).count();
}

int64_t Clocks::wall() const {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::seconds>(now).count();
}

}  // namespace plorx
