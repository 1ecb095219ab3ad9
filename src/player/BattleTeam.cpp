/*
 * Fills the next battle's team from marks that were set earlier. handOver passes each marked mode
 * to take, which copies the cards of the saved attack team and then calls the mode's provider, if
 * it has one.
 */
#include "player/BattleTeam.h"

#include <utility>

#include "player/TeamSettings.h"
#include "records/HeroData.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"

namespace plorx {

BattleTeam& BattleTeam::getInstance() { return ScriptMgr::current().get<BattleTeam>(); }

void BattleTeam::handOver() {
  carried.clear();
  for (int mode = 0; mode < kModes; ++mode) {
    // Reading a mark also clears it, so a team is not handed over again for the next battle.
    const auto kind = std::exchange(m_marks[static_cast<size_t>(mode)], std::nullopt);
    if (kind) take(static_cast<Mode>(mode), *kind);
  }
}

void BattleTeam::take(Mode mode, int kind) {
  const auto saved = [](int team) -> const TeamSetting& {
    return levelReadyDataManager::getInstance().at(team, FIGHT_ATTACK);
  };
  switch (mode) {
    case LevelDetailLayer:
    case FairyauCopyDetail:
    case FairyauTerritoryDetail: {
      const TeamSetting& team = saved(kind);
      cards = team.cards;
      // The other modes leave trump and rune untouched here.
      GameData::getInstance().curMagicKeyId = team.trump;
      GameData::getInstance().curRuneId = team.rune;
      break;
    }
    case AreaScene:
      cards = saved(LEVEL_ARENA).cards;
      break;
    case EventDefenseScene:
      cards = saved(LEVEL_DEFENSE).cards;
      break;
    case ExploreEventLayer:
      cards = saved(LEVEL_EXPLORE_PVE).cards;
      break;
    case Reave:
      cards = saved(LEVEL_REAVE).cards;
      break;
    case Cave:
      cards = saved(LEVEL_CAVE).cards;
      break;
    case Mountain:  // the server knows who still stands
    case kModes:
      break;
  }
  // Runs last, so that it can add to the saved cards or replace them.
  if (const auto& bring = m_bring.at(mode)) bring(*this);
}

}  // namespace plorx
