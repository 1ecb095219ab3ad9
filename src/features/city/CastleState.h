#pragma once

#include <cstdint>

class MsgAnsCastle;

namespace plorx {

// What the city's territory button says of the war for the castles.
struct CastleState {
  enum Phase { OUTSIDE, BEFORE, RUNNING, SETTLING };

  bool today = false;  // the button is shown
  Phase phase = OUTSIDE;
  int64_t secondsLeft = 0;  // while it runs
  friend bool operator==(const CastleState&, const CastleState&) = default;
};

CastleState castleState(const MsgAnsCastle& info, int64_t now);

}  // namespace plorx
