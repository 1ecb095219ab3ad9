#pragma once

namespace plorx::devserver {

class Visit;

// Whether that friend offers him this card for the campaign.
bool isLent(Visit& visit, int gid, int card);
// What his own lent cards have earned, and he has not taken yet.
int aidSilver(Visit& visit);

}  // namespace plorx::devserver
