#pragma once

#include "devserver/Visit.h"

class MsgCommTeam;
class MsgCopyTeam;

namespace plorx::devserver {

// Refuses a team without a card (508), with more than five or one twice (28), and with a card (320)
// or a treasure (351) that is not his.
void checkTeam(Visit& visit, const MsgCopyTeam& team);
// The cards and the treasure as they are now, without those that he has lost since.
MsgCommTeam fullTeam(Visit& visit, const MsgCopyTeam& team);
// The main character, the four strongest beside him, and the strongest treasure.
MsgCopyTeam bestTeam(Visit& visit);
// His own cards and the treasure of the campaign's team.
MsgCopyTeam campaignTeam(Visit& visit);

}  // namespace plorx::devserver
