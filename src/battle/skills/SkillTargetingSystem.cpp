/*
 * Picks the targets of one skill and keeps them in m_targets. Fixed targets such as the caster, a
 * treasure or the wall are settled first, then taunt or chaos may decide, and otherwise the wanted
 * side is filtered and passed to the strategy whose number the skill carries. An area skill then
 * adds the neighbours of a single chosen fighter. The helpers work on copied lists, so the teams'
 * own lists stay as they are. Sacrifice marks sit on the fighters, where other skills see them.
 */
#include "battle/skills/SkillTargetingSystem.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/driver/TeamManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/MagicKey.h"
#include "battle/skills/SkillData.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "battle/states/StateSystem.h"
#include "tables/Random.h"

namespace plorx {
namespace {

constexpr int kScopeAround = 4;
constexpr double kWeakPercentage = 30;
enum { kFrontRow = 1, kMiddleRow, kBackRow };
enum { kWater = 3, kFire };

TeamManager& teams() { return FightLogicManager::getInstance().getTeamManager(); }

const Fighters& side(Camp camp) { return teams().side(camp); }

template <class Test>
Fighters those(Fighters fighters, Test test) {
  // erase_if keeps the order of the rest, on which the tie rule of least() depends.
  std::erase_if(fighters, [&](FightHero* fighter) { return !test(*fighter); });
  return fighters;
}

// The first of those with the least value.
template <class Value>
Fighters least(const Fighters& fighters, Value value) {
  FightHero* best = nullptr;
  double bestValue = 0;
  for (FightHero* fighter : fighters) {
    const double own = value(*fighter);
    // The first fighter is taken whatever its value, so the starting 0 does not count. After that
    // a tie keeps the earlier one: of 5, 3, 3 the second wins.
    if (best && own >= bestValue) continue;
    best = fighter;
    bestValue = own;
  }
  return best ? Fighters{best} : Fighters{};
}

// Turns a draw that starts at 1 into an index that starts at 0. count must be at least 1, so
// callers deal with an empty list first.
size_t drawPlace(size_t count) {
  return static_cast<size_t>(BattleRandom::getInstance().between(1, static_cast<int>(count)) - 1);
}

Fighters oneOf(const Fighters& fighters) {
  return fighters.empty() ? fighters : Fighters{fighters[drawPlace(fighters.size())]};
}

double squared(Vec2 way) { return double{way.x} * way.x + double{way.y} * way.y; }

Fighters nearest(const Fighters& fighters, Vec2 feet) {
  return least(fighters,
               [&](FightHero& one) { return squared(one.getObjectFootPosition() - feet); });
}

Fighters weakest(const Fighters& fighters) {
  return least(fighters, [](FightHero& one) { return one.getHpPercentage(); });
}

bool isCard(const FightHero& fighter) { return !fighter.getHeroData().death_hide; }
bool isWeak(const FightHero& fighter) { return fighter.getHpPercentage() < kWeakPercentage; }

Fighters inRow(const Fighters& fighters, int row) {
  return those(fighters, [&](FightHero& one) { return one.getHeroData().positionPriority == row; });
}

Fighters ofElement(const Fighters& fighters, int element) {
  return those(fighters, [&](FightHero& one) { return one.getHeroData().wuXing == element; });
}

// What a strategy chooses from.
struct Choice {
  FightObject* attacker;  // null for a rune
  FightHero* hero;        // the same, but null for a treasure, too
  Fighters alive;
};

// The one on the attacker's own line, unless another is clearly nearer.
Fighters opposite(Choice& choice) {
  constexpr float kSameDistance = 45;
  if (!choice.attacker) return {};
  if (choice.alive.size() == 1) return choice.alive;
  const Vec2 feet = choice.attacker->getObjectFootPosition();
  const Fighters level = least(choice.alive, [&](FightHero& one) {
    return std::abs(one.getObjectFootPosition().y - feet.y);
  });
  const Fighters near = nearest(choice.alive, feet);
  // Both lists have a first element, as xuanZeMuBiaoCeLue() calls no strategy with an empty alive.
  // The gap is measured along x alone: level at 300 and near at 270 are 30 apart, so level wins;
  // with near at 200 the gap is 100 and near wins.
  const float apart = level[0]->getObjectFootPosition().x - near[0]->getObjectFootPosition().x;
  return std::abs(apart) <= kSameDistance ? level : near;
}

Fighters twoAtRandom(Choice& choice) {
  const Fighters& alive = choice.alive;
  if (alive.size() <= 2) return alive;
  const size_t first = drawPlace(alive.size());
  const size_t second = drawPlace(alive.size() - 1);
  return {alive[first], alive[second == first ? second + 1 : second]};
}

Fighters anotherAtRandom(Choice& choice) {
  // hero is null for a rune or a treasure; then nothing is removed and anyone may be drawn. A
  // caster who is alone gets no target.
  std::erase(choice.alive, choice.hero);
  return oneOf(choice.alive);
}

Fighters ofOtherSex(Choice& choice) {
  if (!choice.hero) return {};
  return oneOf(those(choice.alive, [&](FightHero& one) {
    return one.getHeroData().heroSexual != choice.hero->getHeroData().heroSexual;
  }));
}

Fighters hindmost(Choice& choice) {
  // Negating turns the farthest forward into the least value: with a sign of 1, fighters at x 200
  // and 500 give -200 and -500, so the one at 500 is chosen; with -1 it is the one at 200.
  const auto forward = static_cast<float>(campSign(campOf(choice.attacker)));
  return least(those(choice.alive, [](FightHero& one) { return one.parent() != nullptr; }),
               [&](FightHero& one) { return -forward * one.getHeroMidPoint().x; });
}

Fighters inRange(Choice& choice) {
  if (!choice.hero) return {};
  const Vec2 feet = choice.hero->getObjectFootPosition();
  const double range = choice.hero->getAttrAttackRange();
  return those(choice.alive, [&](FightHero& one) {
    return squared(one.getObjectFootPosition() - feet) <= range * range;
  });
}

Fighters nearestInRange(Choice& choice) {
  // The hero is tested here as well as in inRange(), because its feet are read for nearest().
  return choice.hero ? nearest(inRange(choice), choice.hero->getObjectFootPosition()) : Fighters{};
}

Fighters bossFirst(Choice& choice) {
  Fighters best = those(choice.alive, [](FightHero& one) { return one.isBoss(); });
  // Bosses go first, then those isCard() accepts, then anyone alive; the draw stays within the
  // first group that has somebody.
  if (best.empty()) best = those(choice.alive, isCard);
  return oneOf(best.empty() ? choice.alive : best);
}

Fighters weakerThanMe(Choice& choice) {
  if (!choice.hero) return {};
  const double own = choice.hero->getHpPercentage();
  return weakest(those(choice.alive, [&](FightHero& one) { return one.getHpPercentage() < own; }));
}

Fighters sacrifices(Choice& choice) {
  // One already marked by another skill's choice is passed over. The mark itself is set by
  // xuanZeMuBiaoCeLue(), not here.
  Fighters weak = those(choice.alive, [](FightHero& one) {
    return isWeak(one) && !one.isBeSelectedTarget && !one.getStateSystem().hasTaken(SK_XianJi) &&
           one.getHeroData().summoner_id <= 0;
  });
  // Weakest first; stable, so equals stay in team order. The whole list is returned, not one
  // fighter.
  std::ranges::stable_sort(weak, {}, &FightHero::getHpPercentage);
  return weak;
}

struct Strategy {
  int number;
  Fighters (*choose)(Choice& choice);
};

// Looked up by muBiaoCeLue, so the numbers are bound to the skill data. Fixed targets and
// kTargetDead are handled before the lookup; a number without a row gives no target.
constexpr Strategy kStrategies[] = {
    {1, [](Choice& choice) { return oneOf(choice.alive); }},
    {2, [](Choice& choice) { return weakest(choice.alive); }},
    {3, [](Choice& choice) { return inRow(choice.alive, kFrontRow); }},
    {4, [](Choice& choice) { return choice.alive; }},
    {6, opposite},
    {7, twoAtRandom},
    {9, [](Choice& choice) { return ofElement(choice.alive, kWater); }},
    {10, [](Choice& choice) { return oneOf(inRow(choice.alive, kBackRow)); }},
    {12, anotherAtRandom},
    {13, ofOtherSex},
    {14, hindmost},
    {15, nearestInRange},
    {16, inRange},
    {18, bossFirst},
    {19, weakerThanMe},
    {20, [](Choice& choice) { return inRow(choice.alive, kMiddleRow); }},
    {21, [](Choice& choice) { return inRow(choice.alive, kBackRow); }},
    {22, [](Choice& choice) { return ofElement(choice.alive, kFire); }},
    {24, [](Choice& choice) { return those(choice.alive, isWeak); }},
    {kTargetSacrifice, sacrifices},
    {26, [](Choice& choice) { return choice.alive.size() > 1 ? oneOf(choice.alive) : Fighters{}; }},
    {27, [](Choice& choice) { return oneOf(inRow(choice.alive, kMiddleRow)); }},
    {28, [](Choice& choice) { return weakest(those(choice.alive, isCard)); }},
};

Fighters candidates(int targetSide, FightObject* attacker, bool charmed) {
  const Camp camp = campOf(attacker);
  switch (targetSide) {
    case kSideOwn:
      // charmed is set for a hero attacker alone, so the pointer is not null here. Under charm a
      // skill for his own side reaches just himself, and one for the enemy falls on his comrades.
      if (charmed) return {attacker->asHero()};
      return those(side(camp),
                   [](FightHero& one) { return !one.getStateSystem().hasDaoGeStatus(); });
    case kSideEnemy:
      if (charmed) return those(side(camp), [&](FightHero& one) { return &one != attacker; });
      return side(otherCamp(camp));
    case kSideBoth:
      return teams().everybody();
    default:
      return {};
  }
}

}  // namespace

const Targets& SkillTargetingSystem::xuanZeMuBiao(FightObject* attacker) {
  if (!specialMuBiaoCeLueDL(attacker)) xuanZeMuBiaoZhenYingDL(attacker);
  return m_targets;
}

// What neither a taunt nor charm nor chaos can turn aside.
bool SkillTargetingSystem::specialMuBiaoCeLueDL(FightObject* attacker) {
  // This return comes before the list is emptied, so targets set beforehand, for instance by
  // setTargetKaPai(), are kept.
  if (m_skill.muBiaoCeLue == kTargetGiven || m_skill.muBiaoZhengYing == kSideOfParent) return true;
  cleanSkillTargetArray();
  switch (m_skill.muBiaoCeLue) {
    case kTargetSelf:
      insertTarget(attacker);
      return true;
    case kTargetTreasure: {
      // muBiaoZhengYing is seen from the attacker, while treasure() wants a fixed camp. For an
      // attacker of CAMP_ENEMY players is kSideEnemy, so his skill against the enemy side gets the
      // treasure of CAMP_FRIEND.
      const int players = campOf(attacker) == CAMP_FRIEND ? kSideOwn : kSideEnemy;
      insertTarget(teams().treasure(m_skill.muBiaoZhengYing == players ? CAMP_FRIEND : CAMP_ENEMY));
      return true;
    }
    case kTargetWall: {
      FightHero* wall = FightLogicManager::getInstance().wall;
      if (wall && !wall->getTargetIsDie()) insertTarget(wall);
      return true;
    }
    default:
      return false;
  }
}

void SkillTargetingSystem::xuanZeMuBiaoZhenYingDL(FightObject* attacker) {
  bool charmed = false;
  if (attacker && attacker->isHeroObject()) {
    const StateSystem& states = attacker->getStateSystem();
    if (const FuJiaZhuangTai* taunt = states.hasChaoFengStatus()) {
      // A taunted hero's harmless skill gets no target at all; a harmful one goes to the taunter
      // without passing admits().
      if (m_skill.isHarmful()) insertTarget(taunt->getAttacker());
      return;
    }
    charmed = states.hasMeiHuoStatus();
    // Charm outranks chaos, and taunt outranks both. In chaos the skill's side and strategy are
    // ignored: it goes to the nearest attackable fighter of either camp.
    if (!charmed && states.hasHunLuanStatus()) {
      const Fighters others = those(teams().everybody(), [&](FightHero& one) {
        return &one != attacker && one.getTargetIsCanAttack();
      });
      for (FightHero* one : nearest(others, attacker->getObjectFootPosition())) insertTarget(one);
      return;
    }
  }
  xuanZeMuBiaoCeLue(attacker, candidates(m_skill.muBiaoZhengYing, attacker, charmed));
}

void SkillTargetingSystem::xuanZeMuBiaoCeLue(FightObject* attacker, Fighters candidates) {
  // Has to come before admits(), which turns the dead away.
  if (m_skill.muBiaoCeLue == kTargetDead) {
    const Fighters dead = those(std::move(candidates), [](FightHero& one) {
      return one.isKaPaiState(KaPaiSiWangState) && one.canRaisedWhenDies();
    });
    for (FightHero* one : oneOf(dead)) insertTarget(one);
    return;
  }

  Choice choice{
      attacker, attacker ? attacker->asHero() : nullptr,
      those(std::move(candidates), [&](FightHero& one) { return admits(attacker, one); })};
  const auto* strategy = std::ranges::find(kStrategies, m_skill.muBiaoCeLue, &Strategy::number);
  if (choice.alive.empty() || strategy == std::end(kStrategies)) return;
  const Fighters chosen = strategy->choose(choice);
  m_targets.assign(chosen.begin(), chosen.end());
  if (m_skill.muBiaoCeLue == kTargetSacrifice) {
    // Kept apart from m_targets, so that the marks can be taken off even from somebody
    // removeSkillTarget() has dropped from the list.
    m_marked = chosen;
    for (FightHero* one : chosen) one->isBeSelectedTarget = true;
  }

  if (m_skill.fanWeiLeiXing != kScopeAround || chosen.size() != 1) return;
  const Vec2 middle = chosen[0]->getHeroMidPoint();
  // choice.alive is what the strategy left: anotherAtRandom() has removed the caster from it, so
  // the area spares him too. The distance runs between middle points, and one exactly at the limit
  // is still hit.
  for (FightHero* one : choice.alive) {
    if (one != chosen[0] && one->getHeroMidPoint().distance(middle) <= m_skill.fanWeiCanShu) {
      insertTarget(one);
    }
  }
}

bool SkillTargetingSystem::admits(const FightObject* attacker, FightHero& fighter) const {
  if (fighter.getTargetIsDie() || fighter.isIgnoreHelpfulSkillChoose) return false;
  if (FightLogicManager::getInstance().levelType == fight_type_huodong1) {
    // In this mode fighters within the walls are admitted for auras alone, and the wall itself is
    // refused to attackers of CAMP_FRIEND.
    if (m_skill.zhuBeiDongBiaoShi != kKindAura && fighter.isWithinTheWalls()) return false;
    if (fighter.isWall() && campOf(attacker) == CAMP_FRIEND) return false;
  }
  if (m_skill.isHarmful() && !fighter.getCanBeiGongJi(m_skill.jiNengPriority)) return false;
  // Filter 0 admits anyone left, 1 anyone but a wall, and any other value nobody.
  return m_skill.m_targetFilter == 0 || (m_skill.m_targetFilter == 1 && !fighter.isWall());
}

void SkillTargetingSystem::setTargetKaPai(FightObject* target) {
  cleanSkillTargetArray();
  insertTarget(target);
}

// Null is ignored, so callers need not test for it. Duplicates are not looked for, and
// removeSkillTarget() takes out just the first match.
void SkillTargetingSystem::insertTarget(FightObject* target) {
  if (target) m_targets.push_back(target);
}

void SkillTargetingSystem::cleanSkillTargetArray() {
  m_targets.clear();
  releaseSacrifices();
}

void SkillTargetingSystem::removeSkillTarget(const FightObject* target) {
  const auto found = std::ranges::find(m_targets, target);
  if (found != m_targets.end()) m_targets.erase(found);
}

void SkillTargetingSystem::releaseSacrifices() {
  // m_marked is emptied before the loop, so a second call finds nothing to do. The pointers are
  // used here, so marked fighters must live until the release.
  for (FightHero* one : std::exchange(m_marked, {})) one->isBeSelectedTarget = false;
}

float SkillTargetingSystem::getTargetArrCenterX() const {
  float sum = 0, count = 0;
  for (const FightObject* target : m_targets) {
    if (target->isMagicKeyObject()) return -1;
    if (!target->getTargetIsCanAttack()) continue;
    sum += target->getObjectPosition().x;
    ++count;
  }
  // Fighters at x 100 and 300 give 200; the test keeps 0 from being divided by 0.
  return count > 0 ? sum / count : -1;
}

}  // namespace plorx
