/*
 * Turns the server's answer to an attack team into a battle and enters it. castleFightOf starts
 * from a contest or a siege, which settle the type and the number of rounds, and then adds what
 * both share: monsters, time limits, wounds and drops. startCastleFight builds the setup before it
 * clears the enemy info, because both concern the same stored answer.
 */
#include "features/fairyau/territory/CastleFight.h"

#include <algorithm>

#include "features/fairyau/FairyauScene.h"
#include "features/fairyau/territory/Castle.h"
#include "features/fight/Fight.h"
#include "features/team/Team.h"
#include "msgcastle.pb.h"
#include "player/BattleTeam.h"
#include "tables/columns/Fairyau.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

constexpr int kBeastHead = 146;

BattleSetup contestOf(const MsgAnsCastle& answer, int castle) {
  BattleSetup setup(stageOfCastle(castle));
  setup.level.levelType = fight_type_xianMengLingDi;
  setup.level.totalRound = 1;
  setup.level.battle_type = answer.battle_type();
  const MsgOtherRoleInfo& player = answer.target_info();
  // A battle_type above 0 means a player as the opponent, shown by name and head; otherwise the
  // plate is the beast's.
  setup.opponent = answer.battle_type() > 0 ? BattleSetup::Plate{player.nick_name(), player.head()}
                                            : BattleSetup::Plate{txt("txt_pixiu"), kBeastHead};
  return setup;
}

BattleSetup siegeOf(const MsgAnsCastle& answer) {
  BattleSetup setup;
  setup.level.levelMap = LevelData::mapPath("swxq_beijing.png");
  setup.level.levelType = fight_type_ldxm_shenshou;
  setup.level.totalRound = answer.monster_team_size();
  if (answer.battle_wall_info().id() > 0) {
    setup.level.levelType = fight_type_ldxm_wall;
    // A wall is a round of its own even without monsters: no team still gives 1 round, three teams
    // give 3. Without a wall the count stays as it is, even at 0.
    setup.level.totalRound = std::max(answer.monster_team_size(), 1);
    setup.wall = HeroData::createWithCard(answer.battle_wall_info());
  }
  return setup;
}

}  // namespace

LevelData stageOfCastle(int castle) {
  const Row row = Castle::rowOf(castle);
  LevelData::Castle unit{castle,
                         row.text(FCASTLE_CASTLE_NAME),
                         row.whole(FACSTLE_TIME_LIMIT),
                         row.text(FCASTLE_CASTLE_FIGHT_IMG),
                         row.whole(FACSTLE_MON_ID_1),
                         {}};
  // Counts through the column ids, so the ten item columns must stay consecutive.
  for (int column = FACSTLE_ITEM_ID_1; column <= FACSTLE_ITEM_ID_10; ++column) {
    unit.item_ids.push_back(row.whole(column));
  }
  return LevelData(unit);
}

BattleSetup castleFightOf(const MsgAnsCastle& answer, int war, int castle) {
  BattleSetup setup =
      war == FairyauCastleData::CONTEST ? contestOf(answer, castle) : siegeOf(answer);
  LevelData& level = setup.level;
  level.monster_list_.assign(answer.monster_team().begin(), answer.monster_team().end());
  // Needs the final totalRound: three rounds get three equal limits.
  level.timeLimits.assign(static_cast<size_t>(level.totalRound), BattleSetup::kWaveSeconds);
  level.setSummonInfo(answer.summon_card_info());
  // A castle keeps the wounds of its wall, or else of its last wave; a player's team has none.
  const size_t wounded = setup.wall ? 0 : static_cast<size_t>(level.totalRound - 1);
  // Of three waves without a wall, index 2 takes the wounds. With no round at all, totalRound - 1
  // becomes a huge index as size_t, and the bound rejects it.
  if (level.battle_type == 0 && wounded < level.enemyStarts.size()) {
    for (const MsgMonsterUnit& enemy : answer.after_team()) {
      level.enemyStarts[wounded].push_back({enemy.index(), enemy.hp()});
    }
  }
  const auto& drops = answer.reward_list().item_info();
  level.item_list_.assign(drops.begin(), drops.end());
  return setup;
}

void startCastleFight(int war, int castle) {
  FairyauCastleData& castles = FairyauCastleData::getInstance();
  acceptTeam(LEVLE_FAIRYAU_CASTLE);
  const BattleSetup setup = castleFightOf(castles.getMsgCastleAns(), war, castle);
  castles.clearCastleEnemyInfo();
  BattleTeam::getInstance().mark(BattleTeam::FairyauTerritoryDetail, LEVLE_FAIRYAU_CASTLE);
  if (war == FairyauCastleData::CONTEST) GameData::getInstance().curlevelId = castle;
  enterBattle(setup);
}

void provideCastleRoads() {
  // The types that contestOf and siegeOf set; a new one there needs its road here too.
  for (const FightType type :
       {fight_type_xianMengLingDi, fight_type_ldxm_wall, fight_type_ldxm_shenshou}) {
    FightRoads::getInstance().provide(type, [](const LevelData&) {
      openModule(MODULE_XM, {.varg1 = int{FairyauScene::ENTER_TERRITORY}});
    });
  }
}

bool mayAutoBattle(const MsgCastleProgress& progress) {
  // Outside the contest it holds at any state; within it, just at state 0, the beast.
  return progress.battle_type() != FairyauCastleData::CONTEST || progress.state_id() == 0;
}

}  // namespace plorx
