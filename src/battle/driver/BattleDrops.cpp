/*
 * Settles before the fight which enemies leave chests, works out their gold as each wave is made,
 * and pays both out when they fall. The link between plan and fighter is a number that runs
 * through the waves card by card: the plan stores it and a fallen enemy's tag is compared with it,
 * so both must be counted alike. A chest passes from the unpaid prizes to the map and then, after
 * its flight, to the counter. The end of such a flight can also set off the walk to the next
 * round.
 */
#include "battle/driver/BattleDrops.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "battle/driver/BattleFlow.h"
#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/Box.h"
#include "battle/fighters/FightHero.h"
#include "battle/scene/GameLayer.h"
#include "engine/base/Guard.h"
#include "msgcomm.pb.h"
#include "runtime/Bounded.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/Random.h"

namespace plorx {
namespace {

constexpr int kWholeInOneBox = 45;  // an item that fills one chest, however many there are
constexpr double kItemsInABox = 3;
constexpr int kMostBoxes = 1000;  // however much a server promises
constexpr double kFlightSpeed = 800;
constexpr std::string_view kClayFigure = "kp153_";

struct Enemy {
  bool boss;
  int weight;
};

// The index in this list is the number that planBoxes hands out, so the order of waves and cards
// must stay as it is in the level.
std::vector<Enemy> enemiesOf(const LevelData& level) {
  const QKCSVFile& units = GameData::getInstance().getKapaiJiChuCSVFile();
  std::span<const MsgCommTeam> waves = level.monster_list_;
  // The money beast of the first wave comes back in the others.
  if (level.levelType == fight_type_piXiu) waves = waves.first(std::min<size_t>(1, waves.size()));
  std::vector<Enemy> enemies;
  for (const MsgCommTeam& team : waves) {
    for (int i = 0; i < team.card_list_size(); ++i) {
      const bool boss = units.getRowDataByKey(team.card_list(i).id()).whole(KPJC_BossTag) == kpBoss;
      // A rate list may be shorter than the card list; the cards beyond its end get the default
      // weight.
      enemies.push_back({boss, i < team.rate_list_size() ? team.rate_list(i) : DEFAULTRATE});
    }
  }
  return enemies;
}

// Seven pieces of an item need ceil(7 / 3) = 3 chests, and a negative number counts as none. The
// item that fills one chest adds exactly 1, whatever its number says.
int getBoxCount(const LevelData& level) {
  int count = 0;
  for (const MsgItemUnit& item : level.item_list_) {
    const double needed = std::ceil(std::max(0, item.item_num()) / kItemsInABox);
    count = boundedSum(count, item.item_id() == kWholeInOneBox ? 1 : needed);
  }
  return std::min(count, kMostBoxes);
}

// One draw for each enemy who is tried; -1 when none has a weight.
int drawEnemy(const std::vector<Enemy>& enemies) {
  // Each chance is taken from the weight still left, which makes the overall chances proportional
  // to the weights. With 1, 2, 1 the first is hit with 1/4, the second with 2/3 of the remaining
  // 3/4, which is 1/2, and the third with the last 1/4.
  double left = 0;
  for (const Enemy& enemy : enemies) left += enemy.weight;
  for (size_t i = 0; i < enemies.size() && left > 0; ++i) {
    if (probility(enemies[i].weight / left)) return static_cast<int>(i);
    left -= enemies[i].weight;
  }
  return -1;
}

}  // namespace

std::vector<int> planBoxes(const LevelData& level) {
  const std::vector<Enemy> enemies = enemiesOf(level);
  std::vector<int> plan;
  // In this type the first enemies get one chest each, one for every entry of the item list,
  // without a draw. Entries beyond the number of enemies get no chest.
  if (level.levelType == fight_type_xianMengFuBen) {
    for (size_t i = 0; i < std::min(enemies.size(), level.item_list_.size()); ++i) {
      plan.push_back(static_cast<int>(i));
    }
    return plan;
  }
  int boxes = getBoxCount(level);
  std::vector<int> bosses;
  for (size_t i = 0; i < enemies.size(); ++i) {
    if (enemies[i].boss) bosses.push_back(static_cast<int>(i));
  }
  // One boss, drawn evenly, is sure of the first chest. The others go by weight among all enemies,
  // so he may get more.
  if (boxes > 0 && !bosses.empty()) {
    const int drawn = BattleRandom::getInstance().between(1, static_cast<int>(bosses.size()));
    plan.push_back(bosses[static_cast<size_t>(drawn - 1)]);
    --boxes;
  }
  for (; boxes > 0; --boxes) {
    // When no enemy has a weight the chest is left out, so the plan can be shorter than the box
    // count.
    if (const int enemy = drawEnemy(enemies); enemy >= 0) plan.push_back(enemy);
  }
  return plan;
}

// With bosses, the ordinary enemies share 70 percent. For planGold(100, 3, 2) that is 70 / 3, cut
// to 23 each; 31 remain, 15 for each boss and 1 for the last enemy, and 69 + 30 + 1 is 100 again.
// Without ordinary enemies the bosses divide everything.
GoldPlan planGold(int total, int ordinary, int bosses) {
  GoldPlan plan;
  if (total <= 0) return plan;
  const double ordinaryShare = bosses > 0 ? total * 0.70 : total;
  if (ordinary > 0) plan.smallAverageGold = static_cast<int>(ordinaryShare / ordinary);
  const int rest = total - plan.smallAverageGold * ordinary;
  if (bosses > 0) plan.bossAverageGold = rest / bosses;
  plan.lastEnemyGoldAdd = rest - plan.bossAverageGold * bosses;
  return plan;
}

BattleDrops::BattleDrops(FightLogicManager& battle) : m_battle(battle) {}
BattleDrops::~BattleDrops() = default;

void BattleDrops::zhanDouGuanQiaDuQu() {
  LevelData& level = m_battle.currentLevel;
  if (level.totalRound <= 0) throw ScriptError(fmt::format("stage {} has no round", level.levelID));
  // This comes before the plan, which counts the item list as this call leaves it.
  if (level.levelType != fight_type_xianMengFuBen) level.takeExpItem();
  m_prizes = planBoxes(level);
  // Kept apart because m_prizes shrinks with every chest that falls.
  m_planned = static_cast<int>(m_prizes.size());
}

// The averages are worked out over the whole stage, not over the wave passed in, so they come out
// the same in each round. What the divisions leave over goes to the last enemy of the last round,
// or at once in the type whose later waves are not counted.
void BattleDrops::goldDistribute(std::span<FightHero* const> enemies) const {
  if (enemies.empty()) return;
  const std::vector<Enemy> all = enemiesOf(m_battle.currentLevel);
  const auto bosses = static_cast<int>(std::ranges::count_if(all, &Enemy::boss));
  const GoldPlan plan =
      planGold(m_battle.currentLevel.goldItemCount, static_cast<int>(all.size()) - bosses, bosses);
  for (FightHero* enemy : enemies) {
    enemy->gold = enemy->isBoss() ? plan.bossAverageGold : plan.smallAverageGold;
  }
  if (m_battle.currentRound == m_battle.totalRound - 1 || m_battle.levelType == fight_type_piXiu) {
    enemies.back()->gold += plan.lastEnemyGoldAdd;
  }
}

void BattleDrops::afterHeroDie(FightHero& fighter) {
  if (fighter.isMyFriendCamp()) return;
  if (m_battle.levelType == fight_type_tansuoPVE && fighter.getArmatureName() == kClayFigure) {
    ++enemySummonedDieNum;
  }
  // This holds back the chests as well as the gold.
  if (!fighter.m_can_get_gold) return;
  // Once: he may be revived and fall again.
  updateJinQian(std::exchange(fighter.gold, 0), fighter);
  dropBoxes(fighter);
}

void BattleDrops::updateJinQian(double amount, const FightHero& from) {
  if (amount <= 0) return;
  jinqian += amount;
  // The sum is kept as a double and brought into range just for the display.
  m_battle.screen().setGoldCount(bounded(jinqian));
  const Vec2 at = from.getHeroMidPoint();
  m_battle.screen().piaoZi(from, fmt::format("+{}", static_cast<int>(amount)), "huang",
                           at + Vec2{0, 50}, at + Vec2{0, 100}, 1);
}

void BattleDrops::dropBoxes(const FightHero& enemy) {
  constexpr float kSpacing = 40;
  // The matching prizes are taken out as they are counted, so an enemy who rises and falls again
  // drops no second set.
  const auto count = static_cast<int>(std::erase(m_prizes, enemy.tag()));
  const Vec2 foot = enemy.getFootPoint();
  const float span = static_cast<float>(count - 1) * kSpacing;
  float x = foot.x + span / 2 - 80;
  // A row that would pass the right edge is moved left until its last chest lands 10 points before
  // it.
  if (x + span > kWorldSize.width) x = kWorldSize.width - 10 - span;
  for (int i = 0; i < count; ++i, x += kSpacing) {
    const Ref<Box> box = make<Box>(enemy.tag());
    m_onTheMap.push_back(box);
    m_battle.gameLayer().addChildonBackground(box, 1);
    box->addTexiao();
    box->setPosition(foot);
    // The jump takes an offset, hence the foot is subtracted from the landing point.
    box->runAction(action::jumpBy(0.5, Vec2{x, BASE_Y} - foot, 0, 1));
  }
}

void BattleDrops::getBoxAnimatin(Box& box) {
  if (!box.parent()) return;
  // Keeps the chest alive between leaving one parent and joining the next.
  const Ref<Box> held(&box);
  // Read while the chest still has its parent, whose space the position belongs to. The flight
  // then runs in the window's space, at 800 points a second: 400 points take half a second.
  const Vec2 from = box.parent()->convertToWorldSpace(box.position());
  const bool defence = m_battle.levelType == fight_type_huodong1;
  const Vec2 to =
      (defence ? BattleScreen::kBoxCounterOfDefence : BattleScreen::kBoxCounter) + Vec2{25, 0};
  box.removeFromParent();
  // It may have been picked up in a spotlight.
  m_battle.gameLayer().lighten(box);
  box.setPosition(from);
  m_battle.front().addChild(held);
  resumeNode(box);
  box.runAction(action::sequence({action::moveTo(from.distance(to) / kFlightSpeed, to),
                                  action::call([this, &box] { finishGetBoxAnimation(box); })}));
}

bool BattleDrops::startGetBox() {
  // The list does not change here, since a chest leaves it when its flight ends. The answer is
  // therefore also true for chests that are already on their way.
  for (const Ref<Box>& box : m_onTheMap) getBoxAnimatin(*box);
  return !m_onTheMap.empty();
}

void BattleDrops::finishGetBoxAnimation(Box& box) {
  box.removeFromParent();
  // The list may hold the last reference, so the chest must not be touched after this.
  std::erase(m_onTheMap, &box);
  m_battle.screen().setBoxCount(++collectedBoxes);
  // The first chest to arrive starts the walk. That changes the state, so those arriving later
  // just count.
  if (m_battle.getGameState() == DengDaiGuoChangState && !m_battle.result) {
    m_battle.flow().startGuoChang();
  }
}

void BattleDrops::clear() { m_onTheMap.clear(); }

}  // namespace plorx
