/*
 * Runs one battle from set-up to teardown. prepare() makes it current and reads its data,
 * buildScene() puts it into a scene, and onStage() takes over the engine's clock and lets the flow
 * start. Meanwhile fighters, skills and the player's taps ask here what the battle's type and
 * state allow. takeResult() fixes the outcome once, and releaseFightLogicManager() empties the
 * battle and gives up its reference. The pause flag, the result and the hold on the clock decide
 * which of these calls still have an effect.
 */
#include "battle/driver/FightLogicManager.h"

#include <algorithm>
#include <tuple>

#include "battle/driver/BattleFlow.h"
#include "battle/driver/QKMath.h"
#include "battle/effects/EffectRows.h"
#include "battle/effects/Ofuda.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/fighters/MagicKey.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillStage.h"
#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "msgcomm.pb.h"
#include "runtime/QKAudioManager.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/Random.h"
#include "tables/RoleState.h"
#include "tables/SkillIds.h"
#include "tables/SkillLook.h"

namespace plorx {
namespace {

// Indexed by m_speed. The assertion below keeps this table as long as the range that the
// constructor and setSpeed() clamp to.
constexpr double kTimeScales[] = {INIT_TIMESACLE, 2.0, 2.5};
static_assert(std::size(kTimeScales) == BattleSetup::kSpeeds);
constexpr int kTitlePairs = 5;

// A logout ends the battle, too.
struct EndsWithThePlayer {
  // Harmless when the battle was left before: the release returns at once without a current one.
  ~EndsWithThePlayer() { FightLogicManager::releaseFightLogicManager(); }
};

}  // namespace

// A plain pointer; the reference behind it is the one that prepare() retains.
FightLogicManager* FightLogicManager::s_current = nullptr;

FightLogicManager& FightLogicManager::none() { throw ScriptError("no battle is running"); }

// --- setting up ---

FightLogicManager& FightLogicManager::prepare(const BattleSetup& setup) {
  // Must come first: overwriting s_current would lose the old battle's reference, and its teardown
  // would later reset a clock the new one uses.
  releaseFightLogicManager();
  ScriptMgr::current().get<EndsWithThePlayer>();
  const Ref<FightLogicManager> battle = make<FightLogicManager>(setup);
  s_current = battle.get();
  // The local Ref ends with this function, so this count keeps the returned reference good until
  // releaseFightLogicManager() gives it back.
  battle->retain();
  try {
    // s_current is set by now, so whatever is made in here can already reach the battle through
    // getInstance().
    battle->readsData();
  } catch (...) {
    // A half-made battle goes the normal way out, which is why leaveGameLayer() has to cope
    // without a map.
    releaseFightLogicManager();
    throw;
  }
  return *battle;
}

// Initialisation follows the order of declaration: levelType must stay declared before totalRound
// and autoFightFlag, which read it, the latter through isArena(). The speed is clamped, so 7
// becomes the last index, 2.
FightLogicManager::FightLogicManager(const BattleSetup& setup)
    : m_setup(setup),
      levelType(setup.level.levelType),
      m_randomseed(setup.seed.value_or(0)),
      currentRound(setup.level.initRound),
      totalRound(levelType == fight_type_guideStart ? static_cast<int>(setup.guideTeams.size())
                                                    : setup.level.totalRound),
      autoFightFlag(isArena() || setup.autoFight),
      m_skills(std::make_unique<SkillStage>()),
      m_flow(std::make_unique<BattleFlow>(*this)),
      m_front(make<Layer>()),
      m_speed(std::clamp(setup.speed, 0, BattleSetup::kSpeeds - 1)) {
  // Each config that is on for this type of level becomes the bit of its own number, so config 3
  // sets the value 8; allows() reads it back.
  for (int config = config_pauseMenu; config <= config_skip_fight; ++config) {
    if (FIGHT_CONF(levelType, config) > 0) m_switches |= 1u << config;
  }
}

// Defined here because the header only declares SkillStage and BattleFlow, and unique_ptr needs
// the full types to delete them.
FightLogicManager::~FightLogicManager() = default;

void FightLogicManager::readsData() {
  // Before the map and the fighters are made, so that whatever they draw already follows from the
  // seed. A set-up without one counts as 0.
  BattleRandom::getInstance().seed(int64_t{m_randomseed});
  checkEnemy();
  m_gameLayer = make<GameLayer>(*this, currentLevel.levelMap);
  if (!isPVPFight() && !isOneOf(levelType, {fight_type_tansuoPVE, fight_type_guideStart})) {
    m_drops.zhanDouGuanQiaDuQu();
  }
  makeOwnSide();
  // After makeOwnSide(), since titles are added to the fighters in readyForFightArray.
  if (isArena() || levelType == fight_type_fabao) addTitles();
  if (m_setup.wall && isOneOf(levelType, {fight_type_huodong1, fight_type_ldxm_wall})) {
    // The wall stands on the player's side in fight_type_huodong1 and on the enemy's in
    // fight_type_ldxm_wall; in other types it stays null.
    const Camp camp = levelType == fight_type_huodong1 ? CAMP_FRIEND : CAMP_ENEMY;
    wall = HeroFactory::createFightHeroWithHero(m_setup.wall, camp).get();
  }
  if (m_setup.rune) m_rune = make<Ofuda>(m_setup.rune->id);
}

// One empty team is enough to refuse the level: teams of 5, 0 and 4 cards throw. Levels without
// the switch may come with no enemies at all.
void FightLogicManager::checkEnemy() const {
  const auto& teams = currentLevel.monster_list_;
  const auto isEmpty = [](const MsgCommTeam& team) { return team.card_list().empty(); };
  if (allows(config_checkEnemyCard) && (teams.empty() || std::ranges::any_of(teams, isEmpty))) {
    throw ScriptError("敌方卡牌数据错误");
  }
}

// The guided opening swaps the chosen cards for its first team, and an empty list falls back to
// the protagonist. Null cards are skipped only afterwards, so a list of nothing but nulls gets no
// protagonist and ends in the ScriptError below.
void FightLogicManager::makeOwnSide() {
  std::vector<Ref<HeroData>> cards = m_setup.cards;
  if (levelType == fight_type_guideStart && !m_setup.guideTeams.empty()) {
    cards.clear();
    for (const MsgCardUnit& card : m_setup.guideTeams.front().card_list()) {
      cards.push_back(HeroData::createWithCard(card));
    }
  }
  if (cards.empty()) cards = {HeroData::protagonist()};
  for (const Ref<HeroData>& card : cards) {
    const Ref<FightHero> fighter = card ? HeroFactory::createFightHeroWithHero(card) : nullptr;
    if (!fighter) continue;
    m_teamManage.readyForFightArray.push_back(fighter.get());
    // Health and skill charge from an earlier fight, found by the card's id; a fighter without an
    // entry keeps his fresh values.
    const auto carried = m_setup.carried.find(fighter->getObjectId());
    if (carried == m_setup.carried.end()) continue;
    fighter->health().enterWith(carried->second.health);
    if (Skill* active = fighter->getZhuDongJi()) active->setSkillTime(carried->second.charge);
  }
  if (m_teamManage.readyForFightArray.empty()) throw ScriptError("a battle needs a team");
}

void FightLogicManager::addTitles() {
  const QKCSVFile& titles = GameData::getInstance().getTitleconfCSVFile();
  for (const int id : m_setup.titles) {
    const Row title = titles.getRowDataByKey(id);
    for (int pair = 0; pair < kTitlePairs; ++pair) {
      // Keys and values alternate in the row, so the step is two columns: pair 2 reads
      // Title_attr_key1 + 4 and Title_attr_value1 + 4. An empty slot is skipped, and later ones
      // still count.
      const int attribute = title.whole(Title_attr_key1 + 2 * pair);
      if (attribute <= 0) continue;
      const double amount = title.number(Title_attr_value1 + 2 * pair, 0);
      for (FightHero* own : m_teamManage.readyForFightArray) {
        // Titles add up: 50 from one and 30 from another raise the same attribute by 80 for each
        // own fighter.
        own->setObjectAttr(attribute, own->getObjectAttr(attribute) + amount);
      }
    }
  }
}

void FightLogicManager::carryWounds(FightHero& enemy, const LevelData::EnemyStart& start) {
  enemyStarts[&enemy] = start;
  enemy.health().enterWith(start.hp);
}

// Keeps the first place of each id and drops repeats: enemies 11, 12, 11 and own cards 12, 20 give
// 11, 12, 20.
std::vector<int> FightLogicManager::cardsToLoad() const {
  std::vector<int> ids;
  const auto add = [&](int id) {
    if (std::ranges::count(ids, id) == 0) ids.push_back(id);
  };
  // currentLevel is a reference and stays mutable in a const method; as_const gives both pointers
  // the same type, which the braced list needs.
  for (const auto* teams : {&std::as_const(currentLevel).monster_list_, &m_setup.guideTeams}) {
    for (const MsgCommTeam& team : *teams) {
      for (const MsgCardUnit& card : team.card_list()) add(card.id());
    }
  }
  for (const MsgCardUnit& card : currentLevel.aux_card_list) add(card.id());
  for (const FightHero* own : m_teamManage.readyForFightArray) add(own->getObjectId());
  return ids;
}

void FightLogicManager::loadCard(int cardId) {
  m_resources.LoadHeroArmatureAndEffectWithId(cardId);
  const Row unit = GameData::getInstance().getKapaiJiChuCSVFile().getRowDataByKey(cardId);
  QKAudioManager& audio = QKAudioManager::sharedAudioManager();
  audio.loadEffect("audio/effect/" + unit.text(KPJC_DeathMusic));
  for (int i = 0; i < HeroData::kSkills; ++i) {
    // The skill ids stand in neighbouring columns; 0 or less is an empty slot.
    const int skill = unit.whole(KPJC_JNId1 + i);
    if (skill <= 0) continue;
    m_skills->initPoolForSkill(skill);
    const SkillLook look = readSkillLook(GameData::getInstance(), skill);
    for (const std::string& sound : {look.castSound, look.hitSound}) audio.loadEffect(sound);
  }
}

std::string FightLogicManager::music() const {
  const bool ofStage =
      isOneOf(levelType, {fight_type_normal, fight_type_elite, fight_type_piXiu, fight_type_box});
  return ofStage ? currentLevel.levelMusic
                 : QKAudioManager::sharedAudioManager().musicFile(levelType);
}

Ref<Scene> FightLogicManager::buildScene(BattleScreen* screen) {
  // Without a screen m_noScreen stays in place, so calls through m_screen need no null check.
  if (screen) m_screen = screen;
  // The pool takes the cards of all rounds, not just those of the first.
  for (const MsgCommTeam& team : currentLevel.monster_list_) {
    for (const MsgCardUnit& card : team.card_list()) heroPool.insertHero(card);
  }
  m_teamManage.createMagicKeyInTeam(m_setup.treasure, CAMP_FRIEND);
  m_skills->initHaloPool();
  m_gameLayer->setMapPositionX(levelType == fight_type_huodong1 ? 0 : currentRound, totalRound);

  const Ref<Scene> scene = make<Scene>(MODULE_ZHANYI);
  scene->addChild(m_gameLayer, 1);
  scene->addChild(m_front, 20);
  return scene;
}

void FightLogicManager::onStage() {
  // From here on, since fighters move during the opening.
  Director& director = Director::get();
  director.setFixedStep(Director::kFrameInterval);
  // A recording is the same fight at every speed: a faster one takes more steps, not longer ones.
  director.setWholeSteps(isArena() ? Director::kFrameInterval * INIT_TIMESACLE : 0);
  // Has to be set before updateTimeScale(), which leaves the engine alone while the battle does
  // not hold the clock.
  m_holdsClock = true;
  updateTimeScale();
  // Put off to the front's next update, and run there because stopGameLayer() does not stop the
  // front. A start that throws becomes a lost battle with a failure text instead of an exception
  // in the scheduler.
  m_front->scheduleOnce(
      [this] {
        if (!guarded([&] { m_flow->startFight(); })) fail("the battle could not start");
      },
      0);
}

// Bad data throws before the scene is replaced, so the old scene stays up, though its battle has
// already been released.
FightLogicManager& startBattle(const BattleSetup& setup, BattleScreen* screen) {
  FightLogicManager& battle = FightLogicManager::prepare(setup);
  Director::get().replaceScene(battle.buildScene(screen));
  return battle;
}

// --- what fighters and skills ask ---

bool FightLogicManager::isGameRuChangState() const {
  return myGameState == RuChangState || myGameState == PX_RuChangState ||
         myGameState == PX_RuChangKapaiState || myGameState == BX_RuChangState ||
         myGameState == HD1_RuChang;
}

bool FightLogicManager::isPVPFight() const {
  return isArena() || isOneOf(levelType, {fight_type_fabao, fight_type_huodong3, fight_type_cave});
}

AttributeSkills FightLogicManager::attributeSkills(Camp camp) const {
  const auto& teams = currentLevel.monster_list_;
  AttributeSkills all;
  if (camp == CAMP_FRIEND) {
    // Rounds count from 0 here: with three teams, rounds 0 to 2 find theirs, and a later one gets
    // an empty set.
    all = m_setup.attributeSkills;
  } else if ((isPVPFight() || levelType == fight_type_xianMengLingDi) &&
             currentRound < std::ssize(teams)) {
    all = AttributeSkills::of(teams[static_cast<size_t>(currentRound)]);
  }
  // A recording lists the treasures in another order than the bag.
  if (isArena()) {
    // By id, then by level: (7,2), (3,1), (7,1) become (3,1), (7,1), (7,2).
    std::ranges::sort(all.skills, {}, [](const auto& one) { return std::pair(one.id, one.level); });
  }
  return all;
}

// Mind the spaces: kPlaceOnTarget returns a point in the target's own space, while onMap() carries
// such a point through the world into the map's background.
Vec2 FightLogicManager::getSkillAnimTargetPosition(int targetFlag, int parts,
                                                   const FightObject* target,
                                                   const FightObject* attacker,
                                                   const Skill* skill) const {
  const auto onMap = [&](const FightObject& object) {
    return m_gameLayer->getConvertToBgSpace(
        object.convertToWorldSpace(object.getShouJiEffectPosition(parts)));
  };
  // Dereferences skill, so each case must test it before calling this.
  const auto centre = [&] { return getTargetArrCenterPoint(skill->getSkillTargetArray()); };
  switch (targetFlag) {
    case kPlaceOnTarget:
      return target ? target->getShouJiEffectPosition(parts) : Vec2{};
    case kPlaceAmidTargets:
      return skill ? centre() : Vec2{};
    case kPlaceAtTarget:
    case kPlaceAtEachTarget:
      return target ? onMap(*target) : Vec2{};
    case kPlaceAtAttacker:
      return attacker ? onMap(*attacker) : Vec2{};
    case kPlaceAboveTargets:
      return skill ? Vec2{centre().x, kWorldSize.height} : Vec2{};
    case kPlaceAtEnemyFront:
      return attacker ? Vec2{m_teamManage.getMostFrontPosition(*attacker).x, 320} : Vec2{};
    case kPlaceAtCloud: {
      if (!attacker) return {};
      // The sign in the tag tells the clouds of the two camps apart.
      const Node* cloud = m_gameLayer->getChildInBackgroundByTag(
          kCloudEffectId * campSign(attacker->getObjectCamp()));
      return cloud ? cloud->position() : Vec2{};
    }
    case kPlaceAboveAttacker:
      return attacker ? Vec2{onMap(*attacker).x, 0.85f * kWorldSize.height} : Vec2{};
    default:
      return {};
  }
}

// --- the player's hand ---

bool FightLogicManager::takesInput() const {
  return myGameState == ZhanDouState && !m_paused && !result;
}

bool FightLogicManager::releaseActiveSkill(int cardId) {
  FightHero* hero = m_teamManage.getReadyCardById(cardId);
  // The skill itself is asked last, so a refused tap does not touch it.
  return hero && allows(config_skillicon) && takesInput() && hero->shiFangZhuDongJi();
}

bool FightLogicManager::shiFangFuLuDongHua() {
  if (!takesInput() || !runesCount() || isUseFuLu || !m_rune) return false;
  if (runesLeft() <= 0) {
    m_screen->showTip(txt("txt_battle_desc_23"));
    return false;
  }
  ++m_runesUsed;
  // Set before setFuluState(), which then reports the rune as used in this round, whatever state
  // it is given.
  isUseFuLu = true;
  m_rune->shiFangJiNengAnim();
  m_screen->setFuLuCount(runesLeft());
  setFuluState(FuLuWuXiao);
  return true;
}

bool FightLogicManager::canUseFulu() const {
  return allows(config_fulu) && runesLeft() > 0 && !isUseFuLu;
}

void FightLogicManager::setFuluState(FuLuState state) {
  if (!runesCount()) return;
  if (isUseFuLu) return m_screen->setFuLuState(FuLuWuXiao, true);
  if (m_rune) m_screen->setFuLuState(runesLeft() > 0 ? state : FuLuWuXiao, false);
}

void FightLogicManager::pause() {
  if (result) return;
  m_paused = true;
  stopGameLayer();
  stopNode(*m_front);
  QKAudioManager::sharedAudioManager().pauseLoops();
}

void FightLogicManager::goOnFight() {
  if (result) return;
  // Cleared first, because resumeGameLayer() refuses to work while the battle is paused.
  m_paused = false;
  // With free active skills still waiting, the team manager takes over from here and the map is
  // not resumed directly.
  if (m_teamManage.getFreeZhuDongJiArrayCount() > 0) {
    m_teamManage.resumeFreeZhuDongJiArray();
  } else {
    resumeGameLayer();
  }
  resumeNode(*m_front);
  QKAudioManager::sharedAudioManager().resumeLoops();
}

void FightLogicManager::eventDefenseSkipFight() {
  m_gameLayer->stopMoveBackground();
  takeResult(true);
}

// --- clock and freeze ---

double FightLogicManager::getTimeScaleValue() const {
  // An arena's opening runs at one fixed speed; the player's choice is kept and applies from
  // endOpening() on.
  return m_opening && isArena() ? INIT_TIMESACLE : kTimeScales[m_speed];
}

void FightLogicManager::setSpeed(int index) {
  m_speed = std::clamp(index, 0, BattleSetup::kSpeeds - 1);
  updateTimeScale();
}

void FightLogicManager::setCloseUpTime(bool on) {
  m_closeUp = on;
  updateTimeScale();
}

void FightLogicManager::endOpening() {
  m_opening = false;
  updateTimeScale();
}

void FightLogicManager::updateTimeScale() {
  // A close-up outranks the chosen speed: index 2 runs at 2.5, drops to 1, and returns to 2.5
  // afterwards.
  if (m_holdsClock) Director::get().setTimeScale(m_closeUp ? 1 : getTimeScaleValue());
}

void FightLogicManager::resetGameTimeScale() {
  Director* director = Director::living();
  // The exchange gives the clock back just once. takeResult() and leaveGameLayer() both come here,
  // and the second call must not undo settings made in between.
  if (!std::exchange(m_holdsClock, false) || !director) return;
  director->setTimeScale(1);
  director->setFixedStep(0);
  director->setWholeSteps(0);
}

void FightLogicManager::stopGameLayer() {
  timeFlag = false;
  stopNode(*m_gameLayer);
}

void FightLogicManager::resumeGameLayer() {
  // A freeze that ends under the pause menu must not set the map going; goOnFight() does that
  // later.
  if (m_paused) return;
  timeFlag = true;
  resumeNode(*m_gameLayer);
}

// --- the end ---

void FightLogicManager::takeResult(bool won) {
  if (result) return;
  // A victory's delay runs on under the pause menu, and its last chests are still to arrive.
  if (won && m_paused) resumeNode(*m_front);
  // Filled before anything is stopped, so a call that comes back from below finds the battle
  // decided and returns.
  Result& taken = result.emplace(Result());
  taken.won = won;
  m_flow->stop();
  QKAudioManager::sharedAudioManager().stopLoops();
  m_gameLayer->endCloseUps();
  m_teamManage.removeForceAllKaPaiAllStatus();
  resetGameTimeScale();

  // The wall is no card: it must neither get an entry in the report nor count as fallen.
  std::erase(m_teamManage.readyForFightArray, wall);
  taken.oldTeamLevel = RoleState::getInstance().teamLevel;
  int fallen = 0;
  for (const FightHero* own : m_teamManage.readyForFightArray) {
    const HeroData& card = own->getHeroData();
    // 30 points of 120 needed give 25; a card that needs none shows 0 instead of dividing by zero.
    const double rate = card.JingYanShenJi > 0 ? card.JingYan * 100.0 / card.JingYanShenJi : 0;
    taken.before[own] = {card.heroLevel, card.JingYan, rate};
    if (own->isKaPaiState(KaPaiSiWangState) && !own->isSummonObject()) ++fallen;
  }
  // No card lost gives 3 stars, one gives 2, two or more give 1. Summoned fighters do not count,
  // and a defeat is rated the same way.
  taken.combatStarNum = std::max(1, 3 - fallen);
  taken.xianmeng_chaoshi =
      !won && (levelType == fight_type_xianMengFuBen || isTerritoryFight(levelType));
  // Last, so that the screen finds a complete result.
  m_screen->battleOver();
}

void FightLogicManager::fail(const std::string& why) {
  if (result) return;
  // Written before takeResult(), which tells the screen while it runs.
  failure = why;
  takeResult(false);
}

void FightLogicManager::giveExperience() {
  currentLevel.takeExpItem();
  if (!result || levelType == fight_type_jingji_huifang) return;
  for (const FightHero* own : m_teamManage.readyForFightArray) {
    HeroData& card = own->getHeroData();
    const auto before = result->before.find(own);
    if (own->isSummonObject() || before == result->before.end()) continue;
    // Compares with the values from takeResult(): a card still at level 12 with 340 points is paid
    // here, one that has moved on to 400 is not.
    if (card.heroLevel == before->second.level && card.JingYan == before->second.experience) {
      card.zengJiaJingYan(currentLevel.experience);
    }
  }
}

void FightLogicManager::fightEnd() {
  // Later calls do nothing, so the listeners hear of the end once.
  if (std::exchange(m_ended, true)) return;
  m_flow->stop();
  m_flow->dropGroupSkills();
  m_teamManage.dispatchFightEnd();
}

void FightLogicManager::releaseFightLogicManager() {
  FightLogicManager* battle = s_current;
  // Teardown may lead back here; m_leaving stops the second pass. s_current stays set until
  // everybody has left, and guarded() makes sure the reference is given up even if leaving throws.
  if (!battle || std::exchange(battle->m_leaving, true)) return;
  guarded([&] { battle->leaveGameLayer(); });
  s_current = nullptr;
  battle->release();
}

void FightLogicManager::leaveGameLayer() {
  // First of all, so that nothing below reaches a screen that the caller may be about to destroy.
  m_screen = &m_noScreen;
  m_flow->stop();
  m_flow->dropGroupSkills();
  resetGameTimeScale();
  m_skills->purge();
  // Walks a copy, since keep() called by a leaving object would invalidate iterators of m_kept.
  for (const Ref<Counted>& kept : std::vector(m_kept)) {
    auto* object = dynamic_cast<FightObject*>(kept.get());
    if (!object) continue;
    object->leaveGameLayer();
    object->stopAllActions();
    object->unscheduleAll();
  }
  m_teamManage.releaseTeam();
  m_drops.clear();
  // The scene may stand a little longer: nothing in it may call the battle any more.
  if (m_gameLayer) {
    for (Node* node : {&m_gameLayer->getBackground(), &m_gameLayer->fuLuSp(), m_front.get()}) {
      node->stopAllActions();
      node->removeAllChildren();
    }
  }
  // Purging goes to the engine's art store, so it is left out once the engine is gone.
  if (Director::living()) m_resources.purge();
}

}  // namespace plorx
