#pragma once

#include "player/HeroData.h"
#include "player/TeamSettings.h"

namespace plorx {

// A chosen team as the requests of both city defences carry it: without treasure or rune, their
// fields stay away.
template <class Message>
void writeTeam(Message& message, const TeamSetting& team) {
  for (const Ref<HeroData>& card : team.cards) message.add_card_list(card->getObjectId());
  if (team.trump > 0) message.set_trump_id(team.trump);
  if (team.rune > 0) message.set_charm_id(team.rune);
}

}  // namespace plorx
