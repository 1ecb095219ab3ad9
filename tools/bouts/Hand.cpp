/*
 * Plays random inputs into a battle, at most one each frame. One roll of the dice picks the input,
 * so the thresholds set how often each comes, and a pause that it starts is counted down here too.
 */
#include "bouts/Hand.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/Box.h"
#include "battle/fighters/FightHero.h"
#include "battle/scene/GameLayer.h"
#include "tables/columns/Fights.h"

namespace plorx::bouts {
namespace {

void tapChest(FightLogicManager& battle) {
  for (const Ref<Node>& node : battle.gameLayer().getBackground().children()) {
    if (auto* chest = dynamic_cast<Box*>(node.get())) return battle.getBoxAnimatin(*chest);
  }
}

}  // namespace

Hand::Hand(int seed) { m_dice.seed(-int64_t{seed}); }

void Hand::beforeFrame(FightLogicManager& battle) {
  m_began = m_began || battle.getGameState() == ZhanDouState;
  if (!m_began || battle.result) return;
  if (m_pauseLeft > 0) {
    // Resuming takes up the whole frame; no other input follows.
    if (--m_pauseLeft == 0) battle.goOnFight();
    return;
  }
  const int roll = m_dice.between(0, 1999);
  const Fighters& own = battle.getTeamManager().readyForFightArray;
  // Of 2000 rolls 100 tap a head: a 7 among five fighters picks index 2. With no fighter left
  // these rolls fall through to the next branch.
  if (roll < 100 && !own.empty()) {
    battle.releaseActiveSkill(own[static_cast<size_t>(roll) % own.size()]->getObjectId());
  } else if (roll < 102) {
    battle.shiFangFuLuDongHua();
  } else if (roll < 115) {
    if (battle.timeFlag) tapChest(battle);
  } else if (roll < 118) {
    battle.setSpeed(roll % BattleSetup::kSpeeds);
  } else if (roll == 118 && !battle.allows(config_tips) && battle.allows(config_zidongbt)) {
    battle.setAutoFlag(!battle.autoFightFlag);
  } else if (roll >= 1997 && battle.allows(config_pauseMenu)) {
    battle.pause();
    m_pauseLeft = m_dice.between(1, 90);
  }
}

}  // namespace plorx::bouts
