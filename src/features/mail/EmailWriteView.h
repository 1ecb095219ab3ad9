#pragma once

#include <string>

#include "widgets/Screen.h"

namespace plorx {

// A letter to one player. A friend can be chosen in his place.
class EmailWriteView : public Screen {
 public:
  EmailWriteView(const std::string& name, int gid);

 private:
  void listFriends();
  void nameCallBack(const std::string& name, int gid);
  void sendMailBack();

  int friend_gid = 0;
};

}  // namespace plorx
