#include "engine/base/Guard.h"

#include <cstdio>

namespace plorx {

ErrorTrap* ErrorTrap::s_current = nullptr;

ErrorTrap::ErrorTrap(Sink sink)
    : m_sink(std::move(sink)), m_outer(std::exchange(s_current, this)) {}

ErrorTrap::~ErrorTrap() { s_current = m_outer; }

void ErrorTrap::report(const std::string& message) noexcept {
  try {
    if (s_current) {
      s_current->m_sink(message);
      return;
    }
  } catch (const std::exception& error) {
    std::fprintf(stderr, "error while reporting an error: %s\n", error.what());
  } catch (...) {
    std::fputs("error while reporting an error\n", stderr);
  }
  std::fprintf(stderr, "error: %s\n", message.c_str());
}

}  // namespace plorx
