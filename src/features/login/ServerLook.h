#pragma once

#include <string>

class MsgServerUnit;

namespace plorx {

class Text;
class Widget;

// How a game server is shown, on the login screen as in the list.
void showServerStatus(Text& label, const MsgServerUnit& server);
// The figure of the player's first role there; hidden when there is none.
void showRoleFigure(Widget& picture, const MsgServerUnit& server);
// The head picture of his first role there; "" for none.
std::string roleHeadFile(const MsgServerUnit& server);

}  // namespace plorx
