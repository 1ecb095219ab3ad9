/*
 * Brings battles to a wanted end, starts random ones and checks a fighter's attribute.
 * fightItOut() and hastenBattle() run the living battle frame by frame; before a frame, Handicap
 * rewrites the attributes of both sides, and every 30 frames a tap clears a plot or guide page
 * that holds the battle up. The first insists on the wished result and throws otherwise, the
 * second gives up quietly. Both keep a Ref to the battle, since the game may let go of it in any
 * frame.
 */
#include "drive/Fights.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/driver/BattleFlow.h"
#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "bouts/MatchUps.h"
#include "drive/Driver.h"
#include "drive/Play.h"
#include "drive/Road.h"
#include "drive/Sight.h"
#include "features/fight/Fight.h"
#include "net/MsgType.h"
#include "tables/RoleState.h"

namespace plorx::drive {
namespace {

constexpr int kFastest = BattleSetup::kSpeeds - 1;
constexpr double kLongestLoading = 30, kLongestBattle = 600;  // seconds

// One side cannot win. It lands a light blow, and then falls to the next one.
class Handicap {
 public:
  explicit Handicap(Camp weak) : m_weak(weak) {}

  // Has to run before each frame of the fight: the sides are fetched anew, so a fighter who joins
  // later is weakened or armoured as well. In other states it changes nothing.
  void beforeFrame(FightLogicManager& battle) {
    if (battle.getGameState() != ZhanDouState) return;
    const Fighters weak = sideOf(battle, m_weak), strong = sideOf(battle, otherCamp(m_weak));
    // Once set it stays set. Either the weak side has done some damage, or 10 s of battle time
    // have passed without any.
    m_struck |= battle.flow().getGameTime() > kLongestWait ||
                std::ranges::any_of(weak, [](auto* one) { return one->combatShangHai > 0; });
    double blow = kArmour;
    for (FightHero* one : strong) {
      one->setObjectAttr(ENM_ATTR_IMMUNE_INJURY, kArmour);
      one->setObjectAttr(ENM_ATTR_EXTRA_INJURY, m_struck ? 0 : -kArmour);
      // The strong fighter with the least HP sets the measure, so that the light blow fells none
      // of them. With 5000 HP it is 100.
      blow = std::min(blow, one->getObjectAttr(ENM_ATTR_HP) * kBlow);
    }
    for (FightHero* one : weak) {
      one->setObjectAttr(ENM_ATTR_PHY_ATK, 0);
      one->setObjectAttr(ENM_ATTR_MAG_ATK, 0);
      // Until the blow has landed, this exceeds the strong side's immunity by just that blow:
      // 100,000,100 against 100,000,000 in the case of 5000 HP.
      one->setObjectAttr(ENM_ATTR_EXTRA_INJURY, m_struck ? 0 : kArmour + blow);
      // The minimum leaves a fallen fighter at 0 instead of raising it to 1.
      if (m_struck) one->setHp(std::min(one->getHp(), 1.0));
    }
  }

 private:
  static constexpr double kArmour = 1e8;          // what is left of a blow is the least one, 1
  static constexpr double kBlow = 0.02;           // of the frailest opponent's HP
  static constexpr double kLongestWait = 10'000;  // milliseconds, for a side that never strikes

  static Fighters sideOf(FightLogicManager& battle, Camp camp) {
    // A copy, so that the wall can be added without joining the real team.
    Fighters side = battle.getTeamManager().side(camp);
    if (battle.wall && battle.wall->getObjectCamp() == camp) side.push_back(battle.wall);
    return side;
  }

  Camp m_weak;
  bool m_struck = false;
};

void awaitBattle(Driver& driver) {
  driver.insist(kLongestLoading, [] {
    // A battle that already has its result does not count, even if it is still living; the wait
    // then goes on for the next one.
    const FightLogicManager* battle = FightLogicManager::living();
    return battle && !battle->result && battle->getGameState() != InitState ? "" : "no battle runs";
  });
}

void tapWhatHoldsIt(Driver& driver) {
  std::vector<Sighting> page = findShown(driver.director(), "CPlotLayer/Panel_1");
  if (page.empty()) page = findShown(driver.director(), "GuideTip/Image_1");
  if (page.empty()) return;
  // Goes straight to the spot, without the pace and the checks of tap(), which could wait or throw
  // while the battle runs on. The tap itself takes two frames.
  driver.holdAt(page.front().inSight.center());
  driver.release();
}

// 0: the type reports nothing.
int reportOf(int type) {
  switch (type) {
    case fight_type_normal:
    case fight_type_elite:
    case fight_type_piXiu:
    case fight_type_box:
      return msgType_Instance;
    case fight_type_xianMengFuBen:
      return msgType_FairyauCopy;
    case fight_type_jingji:
      return msgType_Arena;
    case fight_type_huodong1:
      return msgType_EventDefense;
    case fight_type_huodong2:
      return msgType_EventRemains;
    case fight_type_tansuoPVE:
      return msgType_Explore;
    case fight_type_fabao:
      return msgType_Reave;
    case fight_type_huodong3:
      return msgType_Mountain;
    case fight_type_guideStart:
      return msgType_Guide;
    case fight_type_cave:
      return msgType_Cave;
    default:
      return isTerritoryFight(type) ? msgType_FairyauCastle : 0;
  }
}

}  // namespace

void fightItOut(Play& play, Words& words) {
  const std::string wish = words.word();
  if (wish != "win" && wish != "lose" && wish != "fair") throw ScriptError("win, lose or fair?");
  Driver& driver = play.driver();
  awaitBattle(driver);

  // Held, since a battle that has nothing to report may be left in the frame of its result.
  const Ref<FightLogicManager> battle(FightLogicManager::living());
  // The opening battle of the guide is left as it is, and its result is then not compared with the
  // wish either.
  const bool weakened = wish != "fair" && battle->levelType != fight_type_guideStart;
  Handicap handicap(wish == "win" ? CAMP_ENEMY : CAMP_FRIEND);
  battle->setSpeed(kFastest);
  int frames = 0;
  driver.insist(kLongestBattle, [&]() -> std::string {
    // The result is looked at first: a battle that was left in the same frame as it ended is still
    // a success.
    if (battle->result) return "";
    if (battle.get() != FightLogicManager::living()) throw ScriptError("the battle was left");
    if (weakened) handicap.beforeFrame(*battle);
    if (++frames % 30 == 0) tapWhatHoldsIt(driver);
    // Not empty, so insist() goes on; it is seen only if the time runs out. Rounds count from 0,
    // hence the 1.
    return fmt::format("the battle stays in state {} of round {}", int{battle->getGameState()},
                       battle->currentRound + 1);
  });
  if (weakened && battle->result->won != (wish == "win")) {
    throw ScriptError("this battle cannot end so");
  }
  // One frame takes up the result, then calm() waits until the answer to a report is in.
  driver.acted();
  driver.calm();
}

// A battle must be living at the call. There are two limits: 6000 rounds of the loop in all, and
// 300 in a row in which the battle's clock does not move.
void hastenBattle(Driver& driver, bool win) {
  constexpr int kLongestStandstill = 300, kMostFrames = 6000;
  const Ref<FightLogicManager> battle(FightLogicManager::living());
  Handicap handicap(win ? CAMP_ENEMY : CAMP_FRIEND);
  for (int frames = 0, still = 0; frames < kMostFrames && still < kLongestStandstill; ++frames) {
    if (battle.get() != FightLogicManager::living() || battle->result) return;
    if (battle->levelType != fight_type_guideStart) handicap.beforeFrame(*battle);
    if (frames % 30 == 0) tapWhatHoldsIt(driver);
    const auto before = battle->flow().getGameTime();
    driver.frame();
    if (battle.get() != FightLogicManager::living()) return;
    // One frame in which the battle's time moves on starts the count of the standstill again.
    still = battle->flow().getGameTime() == before ? still + 1 : 0;
  }
}

void checkFighter(Play& play, Words& words) {
  const int card = words.number(), attribute = words.number(), wanted = words.number();
  awaitBattle(play.driver());
  const Fighters& side = FightLogicManager::living()->getTeamManager().side(CAMP_FRIEND);
  const auto fighter = std::ranges::find(side, card, &FightHero::getObjectId);
  if (fighter == side.end()) throw ScriptError("that card does not fight");
  const double value = (*fighter)->getObjectAttr(attribute);
  // The comparison is exact: a value of 100.5 does not pass for 100.
  if (value != wanted) throw ScriptError(fmt::format("it has {}", value));
}

void enterRandomBattle(Play& play, Words& words) {
  const int type = words.number(), seed = words.number();
  if (type < 1 || type > bouts::kFightTypes) throw ScriptError("no such fight type");
  // The server is told before the battle begins, so it is ready whenever the report comes. A type
  // without a report skips this.
  if (const int report = reportOf(type)) {
    play.tellServer([report](devserver::DevServer& server) { server.accept(report); });
  }
  const BattleSetup setup = bouts::randomBattle(static_cast<FightType>(type), seed);
  // The victory screen lists only the player's own.
  for (const Ref<HeroData>& card : setup.cards) card->gid = RoleState::getInstance().gid;
  enterBattle(setup);
  play.driver().acted();
}

}  // namespace plorx::drive
