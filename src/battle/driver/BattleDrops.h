#pragma once

#include <span>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class Box;
class FightHero;
class FightLogicManager;
class LevelData;

// For each chest the enemy who drops it, by his place among all of the stage. Takes draws.
std::vector<int> planBoxes(const LevelData& level);

// What each enemy of a stage carries.
struct GoldPlan {
  int smallAverageGold = 0, bossAverageGold = 0, lastEnemyGoldAdd = 0;
  friend bool operator==(const GoldPlan&, const GoldPlan&) = default;
};
GoldPlan planGold(int total, int ordinary, int bosses);

// The gold and the chests that enemies leave. Only for show: the server settles what is won.
class BattleDrops {
 public:
  explicit BattleDrops(FightLogicManager& battle);
  ~BattleDrops();

  void zhanDouGuanQiaDuQu();
  // To the enemies of a new round.
  void goldDistribute(std::span<FightHero* const> enemies) const;
  void afterHeroDie(FightHero& fighter);
  void updateJinQian(double amount, const FightHero& from);
  // Lets a chest fly to the counter, or all of them; false when none lies on the map.
  void getBoxAnimatin(Box& box);
  bool startGetBox();
  void clear();

  int plannedBoxes() const { return m_planned; }
  double jinqian = 0;  // gold picked up
  int collectedBoxes = 0;
  int enemySummonedDieNum = 0;  // clay figures killed while exploring

 private:
  void dropBoxes(const FightHero& enemy);
  void finishGetBoxAnimation(Box& box);

  FightLogicManager& m_battle;
  std::vector<int> m_prizes;  // not dropped yet
  int m_planned = 0;
  std::vector<Ref<Box>> m_onTheMap;
};

}  // namespace plorx
