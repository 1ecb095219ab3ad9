#pragma once

#include <string>

class MsgCopyTeam;
class MsgFightRecordData;

namespace plorx::devserver {

class Visit;
struct Person;

// An arena fight of the player's team against that person's, as the client fights it: skills in
// the table's order, all his treasures with the fighting one first, and the summons of both. The
// answer to the challenge must carry this right team and these summons.
MsgFightRecordData recordingOf(Visit& visit, const MsgCopyTeam& team, const Person& opponent,
                               int seed, bool won);
// Gives the key under which message 1065 hands it out. The newest forty are kept.
std::string fileRecording(Visit& visit, const MsgFightRecordData& recording);

}  // namespace plorx::devserver
