#pragma once

namespace plorx::devserver {

class Visit;

// Tells which timed activities have something to claim.
void pushActivityRed(Visit& visit);

}  // namespace plorx::devserver
