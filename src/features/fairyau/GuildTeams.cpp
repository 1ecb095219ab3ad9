/*
 * Carries teams between the saved settings and the messages of the guild's fights. teamOf() builds
 * a message from a setting, equipAttackTeam() adds a rune to such a message where it has none, and
 * keepTeam() writes a message back into the settings.
 */
#include "features/fairyau/GuildTeams.h"

#include "msgcomm.pb.h"
#include "player/Modules.h"
#include "player/TeamSettings.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"

namespace plorx {

MsgCopyTeam teamOf(int kind, int side) {
  const TeamSetting& setting = levelReadyDataManager::getInstance().at(kind, side);
  MsgCopyTeam team;
  setting.writeCards(team);
  team.set_trump_id(setting.trump);
  team.set_charm_id(setting.rune);
  return team;
}

MsgCopyTeam equipAttackTeam() {
  MsgCopyTeam team = teamOf(LEVEL_TEMP, FIGHT_ATTACK);
  // A rune that is already set stays, and before the module opens the team goes without one.
  if (team.charm_id() != 0 || !isModuleOpen(MODULE_ZD_FLCL)) return team;
  GameData& game = GameData::getInstance();
  const Ref<Rune> first = game.getOfudaById(-1);
  if (!first) return team;
  // One assignment sets both the game's current rune and the one in the request, so the two cannot
  // differ.
  team.set_charm_id(game.curRuneId = first->o_id);
  // This is a reference into the saved settings, so the assignment below changes the campaign's
  // team itself.
  int& campaigns = levelReadyDataManager::getInstance().at(LEVEL_NORMAL, FIGHT_ATTACK).rune;
  if (campaigns == 0) campaigns = first->o_id;
  return team;
}

void keepTeam(int kind, int side, const MsgCopyTeam& team) {
  const std::vector<int32_t> cards(team.card_list().begin(), team.card_list().end());
  levelReadyDataManager::getInstance().setLevelTeamList(kind, side, cards, team.trump_id(),
                                                        team.charm_id());
}

}  // namespace plorx
