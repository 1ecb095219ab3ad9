#pragma once

#include "player/TeamSettings.h"

namespace plorx {

// A chosen team as the requests of both city defences carry it: without treasure or rune, their
// fields stay away.
template <class Message>
void writeTeam(Message& message, const TeamSetting& team) {
  team.writeCards(message);
  if (team.trump > 0) message.set_trump_id(team.trump);
  if (team.rune > 0) message.set_charm_id(team.rune);
}

}  // namespace plorx
