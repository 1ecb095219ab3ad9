#pragma once

#include "devserver/Crowd.h"

namespace plorx::devserver {

class Visit;

// The player as the others see him, with his best team.
Person selfOf(Visit& visit);
// So many of the crowd at about his level, the strongest first.
std::vector<const Person*> peersOf(Visit& visit, int count);

}  // namespace plorx::devserver
