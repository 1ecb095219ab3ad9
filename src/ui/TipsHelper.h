#pragma once

#include <string>

namespace plorx {

class TipsHelper {
 public:
  // One line over everything, fully visible for `seconds` and then fading. Those that still stand
  // there move up.
  static void createPopTipsView(const std::string& content, double seconds = 0.5);
};

}  // namespace plorx
