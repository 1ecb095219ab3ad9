/*
 * Fills one player's plate with avatar, name and outcome icon; an Open outcome hides both icons.
 */
#include "features/fight/VersusPlate.h"

#include "widgets/icons/RoleIcon.h"

namespace plorx {

void VersusPlate::show(const BattleSetup::Plate& player, Outcome outcome) const {
  head["head_pos"].put(RoleIcon::createRoleIcon(player.head));
  head["victory_icon"].setVisible(outcome == Won);
  head["fail_icon"].setVisible(outcome == Lost);
  name.setText(player.nick_name);
}

}  // namespace plorx
