#pragma once

#include <string>

#include "widgets/Screen.h"

class MsgCtTextUnit;

namespace plorx {

// The author of a chat line: befriend him, write to him, or put him on the black list.
class ChatPeopleLayer : public Screen {
 public:
  explicit ChatPeopleLayer(const MsgCtTextUnit& line);

 private:
  // On the player's own line the button only shows the tip.
  void bindAction(const char* button, std::string opname, const char* ownTip, View::Call action);
  void blacklist();

  const int m_gid;
};

}  // namespace plorx
