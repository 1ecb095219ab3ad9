#pragma once

#include "devserver/Crowd.h"

namespace plorx::devserver {

class Visit;

// The player as the others see him, with his best team.
Person selfOf(Visit& visit);
// So many of the crowd who are about as strong as he, the strongest first.
std::vector<const Person*> peersOf(Visit& visit, int count);

// Who he is, in a line of a ranking or of a list of opponents.
template <class Unit>
Unit& introduce(Unit& unit, const Person& person) {
  unit.set_gid(person.gid);
  unit.set_nick_name(person.info.nick_name());
  unit.set_head(person.info.head());
  unit.set_level(person.info.team_level());
  unit.set_vip_level(person.info.vip_level());
  return unit;
}

// The heads that a tap on such a line shows.
template <class Unit>
void showHeads(Unit& unit, const MsgCommTeam& team) {
  for (const MsgCardUnit& card : team.card_list()) {
    auto& shown = *unit.add_history_team();
    shown.set_id(card.id());
    shown.set_stage(card.stage());
    shown.set_level(card.level());
  }
}

}  // namespace plorx::devserver
