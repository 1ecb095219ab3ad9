#pragma once

#include "engine/base/Ref.h"

namespace plorx {

// The last part of the way in: logs the role in at the game server, loads all its data and enters
// the main city. A refused step ends the way where the player stands, and he may start it again.
class LoginModel : public Owner {
 public:
  static LoginModel& getInstance();

  void start_login();

 private:
  void toLogin();
  void loginCallback();
  void loadUserDataDone();
};

}  // namespace plorx
