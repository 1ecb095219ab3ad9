// The tutorial's opening fight, which follows a script, and the aux cards that a stage lends.

#include <algorithm>
#include <cmath>

#include "battle/driver/BattleFlow.h"
#include "battle/driver/FightLogicManager.h"
#include "battle/effects/GroupSkill.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/scene/GameLayer.h"
#include "engine/scene/Director.h"
#include "msgcomm.pb.h"
#include "tables/columns/System.h"
#include "tables/GameData.h"
#include "tables/GuideTables.h"
#include "tables/Random.h"

namespace plorx {
namespace {

// The script counts on the same random draws each time, so the seed is fixed and is set again for
// each later round.
constexpr int64_t kGuideSeed = 123456;
constexpr double kBetweenArrivals = 0.5;
constexpr int kCardsToStart = 5;  // the next one brings the aux cards

// kMark has no case of its own in firstFightLogic(), so it passes without effect, like any unknown
// type.
enum EventType { kDialogue = 1, kOwnSkill, kEnemySkill, kCombinedSkill, kMark, kEffect };

FightHero* makeOwn(const MsgCardUnit& card) {
  return HeroFactory::createFightHeroWithHero(HeroData::createWithCard(card)).get();
}

}  // namespace

// The script has to be loaded before startTeams(), because later steps, createAuxCard() among
// them, test m_script to tell this fight from others.
void BattleFlow::prepareGuideFight() {
  BattleRandom::getInstance().seed(kGuideSeed);
  m_script = std::make_unique<GuideTables>(GameData::getInstance());
  std::vector<int>& limits = m_battle.currentLevel.timeLimits;
  limits.clear();
  std::vector<int> combined;
  for (const auto& [round, events] : m_script->getAllGuideEvent()) {
    // A round's time limit is read from its first event alone, so each round in the script needs
    // at least one event.
    limits.push_back(events.front().whole(GuideEvent_TimeLimit));
    for (const Row& event : events) {
      if (event.whole(GuideEvent_EventType) != kCombinedSkill) continue;
      combined.push_back(event.whole(GuideEvent_SkillId));
    }
  }
  m_groupSkillMgr = std::make_unique<GroupSkillManager>(combined);
  startTeams();
}

void BattleFlow::playGuideOpening() {
  playMusic();
  m_battle.screen().playGuideOpening(unlessOver([this] { startFightLogic(); }));
}

// Everybody is moved by one common distance, the shortest walk any of them has left, so the
// formation keeps its shape. With walks of 500, 420 and 610 all move by 420. Then they are taken
// off the scene again, to arrive one by one.
void BattleFlow::startGuide_removeHero() {
  setState(InitState);
  // All stand where they would have stopped had they walked in.
  float walk = 10000;
  for (FightHero* fighter : m_teams.everybody()) {
    fighter->startDaiJi();
    walk = std::min(walk, std::abs(fromMiddle(*fighter) - entryDistance(*fighter)));
  }
  for (FightHero* fighter : m_teams.everybody()) {
    const auto sign = static_cast<float>(campSign(fighter->getObjectCamp()));
    fighter->setPosition(fighter->position() + Vec2{walk * sign, 0});
    fighter->removeKaPai();
    fighter->changeState(KaPaiGlobalState);
  }
  for (FightHero* aux : m_auxCardArray) aux->setPosition(aux->position() + Vec2{walk + 200, 0});
  addAllCardEffect();
}

// Enemies come first, half a second apart, with another half second between the camps. Three
// enemies arrive after 0, 0.5 and 1 second, and the first friend after 2.
void BattleFlow::addAllCardEffect() {
  double delay = 0;
  for (const Camp camp : {CAMP_ENEMY, CAMP_FRIEND}) {
    for (FightHero* fighter : m_teams.side(camp)) {
      letArrive(*fighter, delay, [this, fighter] { addGuideCard(*fighter); });
      delay += kBetweenArrivals;
    }
    delay += kBetweenArrivals;
  }
}

// The foot point is read when the delay has passed, not now, and the fighter is held by reference,
// so it must outlive the delay.
void BattleFlow::letArrive(FightHero& fighter, double delay, std::function<void()> arrived) {
  const auto show = [this, &fighter] {
    m_battle.screen().showCardArrival(fighter.getFootPoint(), fighter.localZ());
  };
  m_battle.front().runAction(action::sequence({action::delay(delay), action::call(unlessOver(show)),
                                               action::delay(BattleScreen::kArrivalSeconds),
                                               action::call(unlessOver(std::move(arrived)))}));
}

void BattleFlow::addGuideCard(FightHero& fighter) {
  if (!fighter.parent()) {
    m_battle.gameLayer().addChildonBackground(&fighter);
    fighter.fightObjectReadyForFight();
  }
  // The thresholds shrink with a small cast. With eight fighters the fifth arrival starts the
  // fight and the sixth brings the aux cards; with three, both happen on the third. The fight is
  // started first, so the aux cards then join it at once.
  const int all = static_cast<int>(m_teams.everybody().size());
  ++m_arrivedCards;
  if (m_arrivedCards == std::min(kCardsToStart, all)) {
    startZhanDou();
    m_battle.front().scheduleOnce(unlessOver([this] { startJuQing(); }), 1.5);
  }
  if (m_arrivedCards == std::min(kCardsToStart + 1, all)) {
    addAuxCardOnbackground();
    m_battle.screen().setGuideStartFight();
  }
}

void BattleFlow::firstFightLogic(int milliseconds) {
  const Row event =
      m_script->getCurrentGuideEvent(m_battle.currentRound + 1, mscecond, mscecond + milliseconds);
  // The clock moves on before the event is handled, so the same stretch of time is not asked for
  // again, even when the event stops the battle.
  mscecond += milliseconds;
  switch (event.whole(GuideEvent_EventType)) {
    case kDialogue:
      if (event.whole(GuideEvent_DialogId) <= 0) return;
      m_battle.stopGameLayer();
      return m_battle.screen().playPlot(event.whole(GuideEvent_DialogId),
                                        unlessOver([this] { m_battle.goOnFight(); }));
    case kOwnSkill:
    case kEnemySkill:
      return m_teams.setHeroSkillFullWithId(event.whole(GuideEvent_CardId));
    case kCombinedSkill:
      m_battle.stopGameLayer();
      return m_battle.screen().guideCombineSkill(
          event, unlessOver([this, skill = event.whole(GuideEvent_SkillId)] {
            m_battle.goOnFight();
            Director::get().events().dispatch("GROUP_" + std::to_string(skill));
          }));
    case kEffect:
      return m_battle.screen().effectEvent();
    default:
      return;
  }
}

// From the second round on, the script swaps the whole own team for the cards set for that round,
// then lets the enemies enter as the money beast does.
void BattleFlow::updateNewCardAndEnemy() {
  Fighters& own = m_teams.readyForFightArray;
  // The loop runs over a copy, so it holds even if a removal changes the array.
  for (FightHero* fighter : Fighters(own)) fighter->removeKaPai();
  m_teams.removeForceAllKaPaiAllStatus();
  own.clear();
  const auto round = static_cast<size_t>(m_battle.currentRound);
  for (const MsgCardUnit& card : m_battle.setup().guideTeams.at(round).card_list()) {
    if (FightHero* fighter = makeOwn(card)) own.push_back(fighter);
  }
  m_battle.screen().addHeroIcon();
  BattleRandom::getInstance().seed(kGuideSeed);
  PXStartRound();
}

// --- aux cards ---

void BattleFlow::createAuxCard() {
  if (!m_battle.setup().inForcedGuides && !m_script) return;
  for (const MsgCardUnit& card : m_battle.currentLevel.aux_card_list) {
    FightHero* aux = makeOwn(card);
    if (!aux) continue;
    aux->getHeroData().gid = 0;
    m_auxCardArray.push_back(aux);
  }
}

void BattleFlow::addAuxCardEffect() {
  // The flag is tested last, so it is only set once there are cards and the last round has come.
  // An earlier call doesn't use up the one chance.
  if (m_auxCardArray.empty() || !isLastRound() || std::exchange(m_auxCalled, true)) return;
  float front = -10000;
  for (const FightHero* own : m_teams.readyForFightArray)
    front = std::max(front, own->position().x);
  for (FightHero* aux : m_auxCardArray) {
    aux->setPosition(front - 200, aux->position().y);
    // Each arrival calls for all aux cards. The first call brings them in together, and the others
    // find the array empty.
    letArrive(*aux, 0, [this] { addAuxCardOnbackground(); });
  }
}

void BattleFlow::addAuxCardOnbackground() {
  // The array is emptied before the loop, which makes a second call harmless.
  for (FightHero* aux : std::exchange(m_auxCardArray, {})) {
    m_teams.addKaPaiInFight(aux->position(), *aux, CAMP_FRIEND);
    m_battle.screen().addAuxIcon(*aux);
    if (m_battle.getGameState() == ZhanDouState) {
      aux->heroStartZhanDou();
    } else {
      aux->startDaiJi();
    }
  }
}

}  // namespace plorx
