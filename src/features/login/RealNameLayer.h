#pragma once

#include "widgets/Screen.h"

namespace plorx {

// Asks for the player's name and identity number, once on a device. Both are checked here and go
// nowhere.
class RealNameLayer : public Screen {
 public:
  // The device's mark that this has been done.
  static constexpr const char* kDone = "realnName";

  RealNameLayer();

  // The name of the text that says what is wrong; "" when nothing is.
  static std::string_view faultOf(std::string_view name, std::string_view number);

 private:
  void okCallback();
};

}  // namespace plorx
