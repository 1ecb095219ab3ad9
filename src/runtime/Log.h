#pragma once

#include <fmt/format.h>

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

namespace plorx {

// The client's log. It is on or off for the whole process (the local setting log_enable) and writes
// lines to the standard output, or to the sink that a tool hands in.
class Log {
 public:
  using Sink = std::function<void(std::string_view line)>;

  explicit Log(bool enabled, Sink sink = {});

  // False as well while the process has no log yet.
  static bool enabled();
  static void write(std::initializer_list<std::string> parts);

 private:
  bool m_enabled;
  Sink m_sink;
};

// One line, its parts separated by tabs. Tokens, passwords and device codes never go in.
template <class... Parts>
void cclog(const Parts&... parts) {
  if (Log::enabled()) Log::write({fmt::to_string(parts)...});
}

// Adds a line to filelog.txt in the writable directory, while log_enable of the configuration is
// on: the main city has a hidden switch for it.
void logFile(std::string_view line);

}  // namespace plorx
