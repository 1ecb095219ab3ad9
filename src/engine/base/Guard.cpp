/*
 * Records the call stack when a ScriptError is made, and passes reported messages to the newest
 * ErrorTrap. Traps form a chain through s_current and m_outer, so they must end in the reverse
 * order of their making.
 */
#include "engine/base/Guard.h"

#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <memory>

namespace plorx {

ScriptError::ScriptError(const std::string& message) : std::runtime_error(message), m_calls(64) {
  m_calls.resize(static_cast<size_t>(backtrace(m_calls.data(), static_cast<int>(m_calls.size()))));
}

std::string ScriptError::trace() const {
  // The names come as one malloc'd block, freed as a whole; null leaves the trace empty.
  const std::unique_ptr<char*, decltype(&std::free)> names(
      backtrace_symbols(m_calls.data(), static_cast<int>(m_calls.size())), &std::free);
  std::string lines;
  for (size_t i = 0; names && i < m_calls.size(); ++i) lines += std::string(names.get()[i]) + "\n";
  return lines;
}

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
    // A sink that throws must not lose the message: it still goes to stderr below.
    std::fprintf(stderr, "error while reporting an error: %s\n", error.what());
  } catch (...) {
    std::fputs("error while reporting an error\n", stderr);
  }
  std::fprintf(stderr, "error: %s\n", message.c_str());
}

}  // namespace plorx
