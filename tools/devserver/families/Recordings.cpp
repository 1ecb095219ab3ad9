/*
 * Builds recordings of arena fights, files them per player and hands them out by key. A running
 * number, kept with the player, yields both the key and one of forty reused slots. Filing raises
 * the number and overwrites the oldest slot; fetching searches back from the newest number. An
 * order can also file a fight against a chosen member of the crowd, through the same two functions
 * that the header offers to other families.
 */
#include "devserver/families/Recordings.h"

#include <fmt/format.h>

#include "cardmaker/CardMaker.h"
#include "devserver/Crowd.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "msgfightrecord.pb.h"
#include "msgtrump.pb.h"

namespace plorx::devserver {
namespace {

constexpr int kKept = 40, kUnknownKey = 30;

std::string keyOf(Visit& visit, int number) { return fmt::format("{}-{}", visit.gid(), number); }

MsgFightRecordData& placeOf(Visit& visit, int number) {
  // Number 41 lands in slot 1 and replaces recording 1.
  return visit.kept<MsgFightRecordData>(fmt::format("recordings.{}", number % kKept));
}

void fetch(Visit& visit, const MsgReqFightRecord& request, MsgAnsFightRecord& answer) {
  const int filed = visit.number("recordings.filed");
  // With 45 filed this tries 45 down to 6, just the numbers whose slots are not yet overwritten.
  for (int number = filed; number > std::max(0, filed - kKept); --number) {
    if (request.record_key() != keyOf(visit, number)) continue;
    *answer.mutable_record_data() = placeOf(visit, number);
    return;
  }
  refuse(kUnknownKey);
}

void orderRecording(Visit& visit, Rules::Arguments given) {
  const int rank = given[0], seed = given[1];
  need(rank >= 1 && rank <= Crowd::kSize, kUnknownKey);
  MsgCopyTeam team = bestTeam(visit);
  team.set_trump_id(given[2]);
  // Must follow the change of treasure, so that the team is checked as it will fight.
  checkTeam(visit, team);
  fileRecording(visit, recordingOf(visit, team, visit.crowd().all()[rank - 1], seed, true));
}

}  // namespace

MsgFightRecordData recordingOf(Visit& visit, const MsgCopyTeam& team, const Person& opponent,
                               int seed, bool won) {
  MsgFightRecordData recording;
  MsgCommTeam& left = *recording.mutable_left_comm_team() = fullTeam(visit, team);
  *recording.mutable_summon_card_info() = summonsOf(visit.tables(), left, opponent.team);
  // The others' attribute skills reach the team only through one that fights.
  for (const MsgTrumpUnit& treasure : visit.state<MsgAnsTrump>().trump_info().trump_list()) {
    // With no fighting treasure in the team, nothing is added at all.
    if (left.trump_list().empty() || !treasure.is_active()) continue;
    // The fighting one is already in the team and would otherwise appear twice.
    if (treasure.id() != team.trump_id()) (*left.add_trump_list() = treasure).set_is_fight(0);
  }
  recording.mutable_left_role_info()->set_nick_name(visit.role().nick_name());
  recording.mutable_left_role_info()->set_head(visit.role().head());
  recording.mutable_left_role_info()->set_team_level(visit.role().team_level());
  *recording.mutable_right_role_info() = opponent.info;
  *recording.mutable_right_comm_team() = holdingGround(opponent.team);
  recording.set_rand_seed(seed);
  recording.set_left_win(won);
  return recording;
}

std::string fileRecording(Visit& visit, const MsgFightRecordData& recording) {
  // Raised before use, so the first recording is number 1, where the search in fetch ends.
  const int number = ++visit.number("recordings.filed");
  placeOf(visit, number) = recording;
  return keyOf(visit, number);
}

void addRecordings(Rules& rules) {
  rules.answer(msgType_FightRecord, {1}, fetch);
  rules.order(msgType_FightRecord,
              {"对手名次,种子,法宝    存一场擂鼓山录像，编号为 gid-序号", 3, orderRecording});
}

}  // namespace plorx::devserver
