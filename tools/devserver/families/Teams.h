#pragma once

#include "devserver/families/Profile.h"
#include "devserver/Visit.h"
#include "msgcomm.pb.h"

namespace plorx::devserver {

// Refuses a team without a card (508), with more than five or one twice (28), and with a card (320)
// or a treasure (351) that is not his.
void checkTeam(Visit& visit, const MsgCopyTeam& team);
// The cards and the treasure as they are now, without those that he has lost since.
MsgCommTeam fullTeam(Visit& visit, const MsgCopyTeam& team);
// Of its cards and treasures together.
int powerOf(const MsgCommTeam& team);
// Fills a mode's own record of a stored team as it is now, with the titles that strengthen it.
template <class Record>
void tellTeam(Visit& visit, const MsgCopyTeam& stored, Record& record) {
  const MsgCommTeam team = fullTeam(visit, stored);
  for (const MsgCardUnit& card : team.card_list()) record.add_card_list(card.id());
  for (const int title : ownedTitles(visit)) record.add_title_list(title);
  record.set_trump_id(team.trump_list().empty() ? 0 : stored.trump_id());
  record.set_charm_id(stored.charm_id());
  record.set_fighting(powerOf(team));
}
// The main character, the four strongest beside him, and the strongest treasure.
MsgCopyTeam bestTeam(Visit& visit);
// The level of enemies who grow with him: his own, but at most a little above his best team's
// cards, and at least the one at which the mode opens. Tasks bring him levels faster than the
// campaign brings his cards potions, and no level may be a step back.
int fairLevel(Visit& visit, int opening);
// Until he has chosen a team for a mode himself, his strongest stand ready there.
MsgCopyTeam chosenOrBest(Visit& visit, const MsgCopyTeam& chosen);
// His own cards and the treasure of the campaign's team.
MsgCopyTeam campaignTeam(Visit& visit);

}  // namespace plorx::devserver
