#pragma once

#include <set>
#include <string>
#include <string_view>

namespace plorx {

// Tells the terminal which server cannot be reached: once, until it has been reached again.
class Unreached {
 public:
  void tell(const std::string& server, std::string_view why);
  void forget(const std::string& server) { m_told.erase(server); }

 private:
  std::set<std::string> m_told;
};

}  // namespace plorx
