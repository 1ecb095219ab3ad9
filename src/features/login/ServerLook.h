#pragma once

#include <string>

class MsgServerUnit;
namespace google::protobuf {
template <class Element>
class RepeatedPtrField;
}

namespace plorx {

class View;

// The game servers as the account server has told them, and whether the player has a role on one.
const google::protobuf::RepeatedPtrField<MsgServerUnit>& knownServers();
bool isInhabited(const MsgServerUnit& server);
bool hasRole();

// A server's state and the figure of his first role there, on the login screen as in the list.
void showServer(const View& place, const MsgServerUnit& server);
// The head picture of that role; "" for none.
std::string roleHeadFile(const MsgServerUnit& server);

}  // namespace plorx
