#pragma once

#include <vector>

namespace plorx::devserver {

class Visit;
struct Person;

struct FriendMade {};

// In the order in which they became friends.
std::vector<const Person*> friendsOf(Visit& visit);

}  // namespace plorx::devserver
