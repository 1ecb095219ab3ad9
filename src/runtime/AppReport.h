#pragma once

#include <deque>
#include <string>
#include <string_view>

namespace plorx {

// What the player and the client did last, and the report of the first error. Both begin anew after
// a logout.
class AppReport {
 public:
  static AppReport& getInstance();

  void userop(std::string_view title);

  // Takes an error that nothing handled: names it on the terminal, writes it to the log, sends a
  // report from phones and tells the player. Later errors go to the terminal alone, since they
  // mostly follow from the first.
  void traceback(const std::string& message);

 private:
  std::string playerOp() const;
  std::string report(const std::string& message, const std::string& trace) const;

  std::deque<std::string> m_logarr;
  std::string m_lastError;
  bool m_haveSend = false;
};

// Adds one entry to the operation log, which goes out with an error report. Never a token, a
// password or a device code.
void userop(std::string_view title);

}  // namespace plorx
