#pragma once

#include <array>
#include <vector>

#include "devserver/Visit.h"
#include "msgcomm.pb.h"

// What the city defence and the endless one have in common.
namespace plorx::devserver {

// Five waves against the wall, each a little stronger than the one before.
struct Siege {
  // Two kinds of soldiers, and their leader.
  using Attackers = std::array<int, 3>;
  static constexpr int kWaves = 5;
  static constexpr int kAttackers = 18;  // in all waves together

  static Attackers attackersOf(Visit& visit, int gate);  // of the city defence, 1 to 3
  // `level` is that of the last wave. The wall grows with the player.
  Siege(Visit& visit, const Attackers& attackers, int level, const MsgCommTeam& defenders);

  std::vector<MsgCommTeam> waves;
  MsgCardUnit wall;
  MsgCommSummon summons;
};

// The team that is kept under this name; at first the player's best.
MsgCopyTeam savedDefenders(Visit& visit, const std::string& name);

// From the team record of either defence's request.
template <class Team>
MsgCopyTeam defendersOf(const Team& sent) {
  MsgCopyTeam team;
  *team.mutable_card_list() = sent.card_list();
  team.set_trump_id(sent.trump_id());
  team.set_charm_id(sent.charm_id());
  return team;
}

}  // namespace plorx::devserver
