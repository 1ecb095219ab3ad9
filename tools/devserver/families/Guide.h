#pragma once

namespace plorx::devserver {

class Visit;

// The first forced guide that the player has not finished, once his level allows it; else 0.
int currentGuide(Visit& visit);
// For a guide that the server ends itself: the guide answer follows the rule's own.
void finishGuide(Visit& visit, int guide);
// That answer alone, for a client that waits for it although nothing has changed.
void tellGuides(Visit& visit);

}  // namespace plorx::devserver
