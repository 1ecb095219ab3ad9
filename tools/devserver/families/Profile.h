#pragma once

namespace plorx::devserver {

class Visit;

// For as long as the title table says, or for so many seconds.
void giveTitle(Visit& visit, int title, int seconds = 0);

}  // namespace plorx::devserver
