/*
 * Picks one opening moment from the castles' list and works out from the time now which phase of
 * the war the button shows.
 */
#include "features/city/CastleState.h"

#include <map>

#include "msgcastle.pb.h"
#include "runtime/TimeTexts.h"

namespace plorx {

CastleState castleState(const MsgAnsCastle& info, int64_t now) {
  constexpr int64_t kInView = 3600, kServerDelay = 5, kSettling = 300;
  std::map<int64_t, int> kinds;  // by opening moment
  for (const MsgCastleUnit& castle : info.castle_list()) {
    // Castles that open at the same moment share one entry; the last of them sets the kind.
    kinds[castle.act_open_time()] = castle.act_open_type();
  }
  if (kinds.empty()) return {};
  const auto [opens, kind] =
      now < kinds.begin()->first + kInView ? *kinds.begin() : *kinds.rbegin();
  const int64_t start = opens + kServerDelay;
  if (now >= opens + kInView || getIntervalDay(start, now) != 0) return {};

  const MsgCastleTimeInfo& times = info.time_info();
  // Only the war's length comes from the time info. Opening at 1000 with a length of 1800, it
  // starts at 1005, ends at 2805 and settles until 3105.
  const int64_t end = start + (kind == 0 ? times.reave_end_time() - times.reave_begin_time()
                                         : times.fairyau_end_time() - times.fairyau_begin_time());
  if (now < start) return {true, CastleState::BEFORE};
  if (start < now && now < end) return {true, CastleState::RUNNING, end - now};
  return {true, end < now && now < end + kSettling ? CastleState::SETTLING : CastleState::OUTSIDE};
}

}  // namespace plorx
