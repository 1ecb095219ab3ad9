#pragma once

#include <string>

namespace plorx {

class TipsHelper {
 public:
  // One line over everything, fully visible for `seconds` and then fading. Tips know nothing of
  // each other.
  static void createPopTipsView(const std::string& content, double seconds = 0.5);
};

}  // namespace plorx
