#pragma once

class MsgCopyTeam;

namespace plorx::devserver {

class Visit;

// The one that he has stored for his next challenge.
const MsgCopyTeam& arenaAttackTeam(Visit& visit);

}  // namespace plorx::devserver
