#pragma once

#include <vector>

namespace plorx::devserver {

class Visit;
struct Person;

struct FriendMade {};

// In the order in which they became friends.
std::vector<const Person*> friendsOf(Visit& visit);
// Whether he has put them on his black list: he reads nothing more of theirs in the chat.
bool isBlocked(Visit& visit, int gid);

}  // namespace plorx::devserver
