#pragma once

namespace plorx::devserver {

class Visit;

// Whether that player offers him this card for the campaign.
bool isLent(Visit& visit, int gid, int card);

}  // namespace plorx::devserver
