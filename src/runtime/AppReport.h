#pragma once

#include <deque>
#include <string>
#include <string_view>

namespace plorx {

// What the player and the client did last, for crash reports.
class AppReport {
 public:
  static AppReport& getInstance();

  void userop(std::string_view title);
  // The whole operation log as one text, oldest first, each entry after "->".
  std::string playerOp() const;

 private:
  std::deque<std::string> m_logarr;
};

// Adds one entry to the operation log. Never a token, password or device code.
void userop(std::string_view title);

}  // namespace plorx
