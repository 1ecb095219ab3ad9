#pragma once

#include "engine/base/Ref.h"

namespace plorx {

class Node;

// The last part of the way in: logs the role in at the game server, loads all its data and enters
// the main city. A refused step ends the way where the player stands, and he may start it again.
class LoginModel : public Owner {
 public:
  static LoginModel& getInstance();

  // With the first thing that a game server is asked. One that stays silent is asked once more;
  // after that the player need not go on with it.
  void watchServer();
  void start_login();

 private:
  void serverSilent();
  void serverAnswered();
  void leaveServer();
  void toLogin();
  void loginCallback();
  void loadUserDataDone();

  bool m_silent = false;  // the server, and the player has been offered to try again
  Weak<Node> m_told;      // that it stays so
};

}  // namespace plorx
