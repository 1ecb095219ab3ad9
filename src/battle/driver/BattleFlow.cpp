/*
 * Drives a battle as a state machine. A timer gathers frame time into ticks, and each tick moves
 * the fighters, then runs the handler of the current state, then advances the round's clock. A
 * round leads from the entry, perhaps through a plot, to the fight and to a wait until everybody
 * is at rest, and from there to a result, back to the fight or on to the next wave. Steps that
 * differ between fight types are called through m_mode. State, round number and teams belong to
 * the battle and its team manager, so other code can change them between ticks.
 */
#include "battle/driver/BattleFlow.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/GroupSkill.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/fighters/MagicKey.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/SkillStage.h"
#include "battle/skills/SkillSystem.h"
#include "msgcomm.pb.h"
#include "runtime/AppReport.h"
#include "runtime/Bounded.h"
#include "runtime/QKAudioManager.h"
#include "tables/columns/Cards.h"
#include "tables/ForceType.h"
#include "tables/GameData.h"
#include "tables/GuideTables.h"

namespace plorx {
namespace {

constexpr double kResultDelay = 2;
constexpr double kRuneTipAfter = 5000;  // milliseconds of fighting
constexpr double kInDanger = 30;        // percent of HP
constexpr int kLastFlight = 1;          // the last round from which an enemy flees

// Priority 1 or lower counts as the front row, 2 as the middle and anything higher as the back.
float byRow(const FightHero& fighter, float front, float middle, float back) {
  const int row = fighter.getHeroData().positionPriority;
  return row <= 1 ? front : row == 2 ? middle : back;
}

}  // namespace

// A bond works only if every card it names is among these fighters. Columns with 0 name nobody and
// are skipped; a missing card leaves a null that cancels the whole row.
void addJiBanAttr(std::span<FightHero* const> fighters) {
  const QKCSVFile& bonds = GameData::getInstance().getYokeCSVFile();
  for (int i = 0; i < bonds.getRows(); ++i) {
    const Row bond = *bonds.getRowData(i);
    Fighters members;
    for (int column = YC_CARD1; column <= YC_CARD4; ++column) {
      const int id = bond.whole(column);
      if (id == 0) continue;
      const auto found = std::ranges::find(fighters, id, &FightHero::getObjectId);
      members.push_back(found == fighters.end() ? nullptr : *found);
    }
    if (std::ranges::count(members, nullptr) > 0) continue;
    // The members share out the attribute pairs in order: the first takes the pair at YC_ATTR1,
    // the next the one two columns on. The second number is a percentage and the result is rounded
    // up, so 101 with 50 becomes 152.
    for (int pair = YC_ATTR1; FightHero * member : members) {
      const int attribute = bond.whole(pair);
      const double factor = 1 + bond.number(pair + 1, 0) / 100;
      member->setObjectAttr(attribute, std::ceil(member->getObjectAttr(attribute) * factor));
      pair += 2;
    }
  }
}

BattleFlow::BattleFlow(FightLogicManager& battle)
    : m_battle(battle),
      m_teams(battle.getTeamManager()),
      m_mode(modeOf(battle.levelType)),
      m_guideStep(battle.setup().guideStep) {}

BattleFlow::~BattleFlow() = default;

// --- small tools ---

void BattleFlow::setState(GameState state) { m_battle.myGameState = state; }
// Rounds count from 0: of three, round 2 is the last.
bool BattleFlow::isLastRound() const { return m_battle.currentRound + 1 >= m_battle.totalRound; }

// Null when the stage has more rounds than teams; that round then gets no new enemies.
const MsgCommTeam* BattleFlow::enemyTeam() const {
  const auto& teams = m_battle.currentLevel.monster_list_;
  const auto round = static_cast<size_t>(m_battle.currentRound);
  return round < teams.size() ? &teams[round] : nullptr;
}

// This goes by the state of death and alive() by getTargetIsDie(), so the two can differ for the
// same fighter. Both return copies, which lets a caller loop while the sides change.
Fighters BattleFlow::notDead(const Fighters& fighters) {
  Fighters left = fighters;
  std::erase_if(left, [](const FightHero* one) { return one->isKaPaiState(KaPaiSiWangState); });
  return left;
}

Fighters BattleFlow::alive(const Fighters& fighters) {
  Fighters left = fighters;
  std::erase_if(left, [](const FightHero* one) { return one->getTargetIsDie(); });
  return left;
}

// Negative while the fighter is still left of that point.
float BattleFlow::rightOf(float share, const FightHero& fighter) {
  const Vec2 foot = fighter.getFootPoint();
  return foot.x - screenPoint(share, foot.y).x;
}

float BattleFlow::fromMiddle(const FightHero& fighter) {
  const Vec2 foot = fighter.getFootPoint();
  return foot.distance(screenPoint(0.5f, foot.y));
}

float BattleFlow::entryDistance(const FightHero& fighter) {
  return byRow(fighter, RUCHANGJULI_Qian, RUCHANGJULI_Zhong, RUCHANGJULI_Hou);
}

// For calls that the screen or a scheduler keeps. They may come after the battle was stopped or
// this object is gone, and then do nothing.
std::function<void()> BattleFlow::unlessOver(std::function<void()> call) {
  return [flow = Weak<BattleFlow>(this), call = std::move(call)] {
    if (flow && !flow->m_stopped) call();
  };
}

// --- the loop ---

void BattleFlow::startFight() {
  addBonds(CAMP_FRIEND);
  if (!m_battle.music().empty()) QKAudioManager::sharedAudioManager().stopMusic();
  setRountTag();
  addWallForhuodong1();
  run(m_mode.takePlaces);
  // The clock is seen while the curtain opens.
  m_battle.screen().setTime(m_battle.currentLevel.getTimeLimit(m_battle.currentRound));
  run(m_mode.open);
}

// The aux cards must exist first, because the setup gives them places among the others.
void BattleFlow::startTeams() {
  createAuxCard();
  startRoundSetTeam();
}

void BattleFlow::playOpening() {
  // The scheduler runs on the engine's clock, so the real seconds are multiplied by its scale: at
  // a scale of 2, 1.2 become 2.4.
  const double seconds = BattleScreen::kOpeningSeconds * m_battle.getTimeScaleValue();
  m_battle.screen().startFightAnimation(seconds);
  m_battle.front().scheduleOnce(unlessOver([this] {
                                  startFightLogic();
                                  playMusic();
                                }),
                                seconds);
}

// Attributes are raised for the whole side before anyone's health enters, so that HP starts from
// the raised values.
void BattleFlow::addBonds(Camp camp) {
  addJiBanAttr(m_teams.side(camp));
  for (FightHero* fighter : m_teams.side(camp)) takeHp(*fighter);
}

void BattleFlow::takeHp(FightHero& fighter) {
  fighter.health().enter();
  // The server is told what he loses from here on.
  const auto start = m_battle.enemyStarts.find(&fighter);
  if (start != m_battle.enemyStarts.end()) start->second.hp = bounded(fighter.getHp());
}

void BattleFlow::playMusic() const {
  QKAudioManager::sharedAudioManager().playeMusic(m_battle.music());
}

void BattleFlow::startFightLogic() {
  m_battle.endOpening();
  run(m_mode.firstRound);
  // The heads are built from the own side, so this waits until the first round is set up.
  m_battle.screen().addHeroIcon();
  run(m_mode.meet);
  // The timer fires each frame, and the time gathered is passed on whole once a tick is full. A
  // long frame gives one large step, not several small ones.
  m_loop = Timer(0, [this](double delta) {
    lupdateTime += delta;
    if (lupdateTime >= 1.0 / MIAN_BATTLE_TICK) update(std::exchange(lupdateTime, 0));
  });
}

void BattleFlow::stop() {
  m_stopped = true;
  m_loop.stop();
  m_resultTimer.stop();
}

void BattleFlow::dropGroupSkills() { m_groupSkillMgr = nullptr; }

void BattleFlow::update(double delta) {
  // Time that passes while the flag is down is dropped, not made up for later.
  if (!m_battle.timeFlag) return;
  const double step = delta / INIT_TIMESACLE;
  updateForHero(step);
  // The script counts in whole milliseconds, and only in states in which the round's clock runs
  // too.
  if (m_script && gameStateData(m_battle.getGameState(), GJiShi)) {
    firstFightLogic(static_cast<int>(step * 1000));
  }
  updateState(step);
  // A handler may just have stopped the loop to end the battle; the clock must then stand still,
  // or it could still report a timeout.
  if (m_loop) YouXijiShi(step);
}

void BattleFlow::updateForHero(double step) {
  const bool entering = m_battle.isGameRuChangState();
  for (const Camp camp : {CAMP_FRIEND, CAMP_ENEMY}) {
    // A copy, so that fighters who join or leave during an update do not disturb the loop.
    m_ticked = m_teams.side(camp);
    for (FightHero* fighter : m_ticked) {
      if (!fighter->isScheduleUpdate || fighter->dieAndStay) continue;
      // During the entry fighters do not act; outside the arena they just follow their sprites.
      if (!entering) {
        fighter->update(step);
      } else if (!m_battle.isArena()) {
        fighter->followSprite();
      }
    }
  }
  m_teams.dealWithDieAndStayKaPai();
}

void BattleFlow::updateState(double step) {
  switch (m_battle.getGameState()) {
    case RuChangState:
      return updateForRuChang();
    case ZhanDouState:
      return updateForZhanDou(step);
    case ZhanDouWaitState:
      return updateForZhanDouWait();
    case HuiHeShengLiState:
      return updateForHuiHeShengLi();
    case GuoChangState:
      return updateForGuoChang();
    case ZhanDouShengLiState:
      return endInTwoSeconds(true);
    case ZhanDouShiBaiState:
      return endInTwoSeconds(false);
    case ZhanDouChaoShiState:
      return updateForZhanDouChaoShi();
    case PX_RuChangState:
      return updateForPXRuChang();
    case PX_TaoPaoState:
      return updateForPXTaoPao();
    case BX_RuChangState:
      return updateForBXRuChang();
    case BX_QianJinState:
      return updateForBXQianJin();
    case HD1_RuChang:
      return updateForHD1RuChang();
    default:  // the others wait for a call
      return;
  }
}

void BattleFlow::YouXijiShi(double step) {
  uitime += step;
  if (uitime < BATTLE_UI_INTERVAL) return;
  const double gathered = std::exchange(uitime, 0);
  // The gathered time has already been taken out above, so what passed in a state without a clock
  // is lost and does not count against the limit.
  if (!gameStateData(m_battle.getGameState(), GJiShi)) return;
  youXiShiJian += gathered * 1000;
  const double left = std::max(shiJianShangXian - youXiShiJian, 0.0) / 1000;
  m_battle.screen().setTime(left);
  // True for as long as more than 4 and at most 5 seconds are left, which can be several calls.
  if (m_mode.sameEnemy && m_battle.currentRound <= kLastFlight && std::ceil(left) == 5 &&
      !m_teams.MyEnemyArray.empty()) {
    m_teams.MyEnemyArray.front()->kaPaiStartPXShake();
  }
  // Just the state changes here; the next tick's handler deals with the timeout.
  if (youXiShiJian >= shiJianShangXian) setState(ZhanDouChaoShiState);
  if (m_guideStep == ForceType_fuluClick && youXiShiJian >= kRuneTipAfter) {
    m_guideStep = 0;
    m_battle.screen().startGuideFulu();
  }
}

// Stopping the loop keeps the final state's handler from running again and starting the delay
// anew.
void BattleFlow::endInTwoSeconds(bool won) {
  m_loop.stop();
  m_resultTimer = Timer(kResultDelay, [this, won](double) { m_battle.takeResult(won); });
}

// --- a round: setting up ---

void BattleFlow::setRountTag() {
  m_battle.screen().setRound(m_battle.currentRound + 1, m_battle.totalRound);
  // Modes that do not walk on stay at the map's first section in every round.
  m_battle.gameLayer().setMapPositionX(m_mode.walksOn ? m_battle.currentRound : 0,
                                       m_battle.totalRound);
}

void BattleFlow::startRoundInitFight(GameState state) {
  setState(state);
  setRountTag();
  const int seconds = m_battle.currentLevel.getTimeLimit(m_battle.currentRound);
  shiJianShangXian = seconds * 1000.0;
  m_battle.screen().setTime(seconds);
  youXiShiJian = 0;
  mscecond = 0;
  m_battle.isUseFuLu = false;
  m_teams.startCombat();
  // Comes last: until now update() may have been held back, and it must find the clock already
  // reset.
  m_battle.timeFlag = true;
}

void BattleFlow::startRound() {
  startRoundInitFight(InitState);
  // The first teams may have been set up before the curtain opened. The flag prevents a second
  // setup and is then cleared, so that the next round makes its own.
  if (!haveSetTeam) startRoundSetTeam();
  haveSetTeam = false;
  setState(RuChangState);
  startRuChangArray(CAMP_FRIEND);
  startRuChangArray(CAMP_ENEMY);
}

void BattleFlow::startRoundSetTeam() {
  haveSetTeam = true;
  // Aux cards are given a place among the others, and wait off the map until they are called.
  Fighters& own = m_teams.readyForFightArray;
  own.insert(own.end(), m_auxCardArray.begin(), m_auxCardArray.end());
  m_teams.loadInGameLayer(CAMP_FRIEND);
  for (FightHero* aux : m_auxCardArray) {
    std::erase(own, aux);
    aux->removeKaPai();
    aux->changeState(KaPaiGlobalState);
  }
  // The enemies come after the own side is on the map, since auras are cast on them by fighters
  // who have a parent.
  fieldEnemies();
}

Fighters BattleFlow::createEnemies(const MsgCommTeam& team) {
  const int round = m_battle.currentRound;
  Fighters enemies;
  for (int place = 0; place < team.card_list_size(); ++place) {
    // Counted before anyone is skipped, because chests are planned by this number. In a wave of
    // three whose second card has fallen, the third still gets the number it would have had.
    const int number = currentEnemyCount++;
    const auto start = m_battle.wall ? std::nullopt  // there it is the wall's
                                     : m_battle.currentLevel.getEnemyStart(round, place);
    // One who has fallen in an earlier battle could neither be hit nor die.
    if (start && start->hp <= 0) continue;
    const Ref<FightHero> enemy = HeroFactory::createHeroWithCard(team.card_list(place));
    if (!enemy) continue;
    enemy->setTag(number);
    if (start) m_battle.carryWounds(*enemy, *start);
    enemies.push_back(enemy.get());
  }
  if (!team.trump_list().empty() && team.trump_list(0).is_fight() > 0) {
    m_teams.createMagicKeyInTeam(make<MagicKeyData>(team.trump_list(0)), CAMP_ENEMY);
  }
  // Those skipped are no longer in the list, so a remainder goes to the last enemy who really
  // stands.
  m_battle.drops().goldDistribute(enemies);
  return enemies;
}

void BattleFlow::createEnemyCurrentRound() {
  if (!m_battle.allows(config_isCreateEnemy)) return;
  // The same enemies fight on with the HP they have left. Returning here also keeps their bonds
  // from being applied a second time.
  if (m_mode.sameEnemy && m_battle.currentRound > 0) {
    for (FightHero* beast : m_teams.MyEnemyArray) beast->health().enterWith(beast->getHp());
    return;
  }
  userop(fmt::format("enemy teams: {}, round: {}", m_battle.currentLevel.monster_list_.size(),
                     m_battle.currentRound));
  const MsgCommTeam* team = enemyTeam();
  m_teams.MyEnemyArray = team ? createEnemies(*team) : Fighters();
  // Every card of this wave was left out. An empty side does not count as beaten by itself, so
  // without this note the round would run until its time is up.
  m_waveHasFallen = team && team->card_list_size() > 0 && m_teams.MyEnemyArray.empty();
  addBonds(CAMP_ENEMY);
}

void BattleFlow::fieldEnemies() {
  createEnemyCurrentRound();
  m_teams.loadInGameLayer(CAMP_ENEMY);
  for (FightHero* own : alive(m_teams.readyForFightArray)) {
    if (own->parent()) own->getSkillSystem().castAurasOnEnemies();
  }
}

void BattleFlow::removeEnemies() {
  // Loops over a copy, whatever removeKaPai() does to the side.
  for (FightHero* enemy : Fighters(m_teams.MyEnemyArray)) enemy->removeKaPai();
}

// --- a round: entry and plot ---

void BattleFlow::startRuChangArray(Camp camp) {
  for (FightHero* fighter : alive(m_teams.side(camp))) fighter->kaPaiStartRuChang();
}

void BattleFlow::admitTreasuresWithin(float distance, float limit) {
  if (distance >= limit) return;
  // The first fighter near enough brings in the treasures of both sides. The flag stays set until
  // the next walk is prepared, so later calls see just to an enemy treasure that is not on the map
  // yet.
  if (!std::exchange(isMagicKeyAdmission, true)) return m_teams.magicKeyTeamstartAdmission();
  // Before a city's wall nobody leaves between two waves, but an enemy's may come with a later one.
  if (MagicKey* key = m_teams.treasure(CAMP_ENEMY); key && !key->parent()) {
    key->magicKeystartAdmission();
  }
}

void BattleFlow::updateForRuChang() {
  const Fighters fighters = notDead(m_teams.everybody());
  const auto walks = [](const FightHero* each) {
    return each->getObjectAttr(ENM_ATTR_MOVE_SPEED) > 0;
  };
  if (!m_script && std::ranges::none_of(fighters, walks)) {
    // A distance of 0 under a limit of 1 always passes, so the treasures enter even though nobody
    // walks.
    admitTreasuresWithin(0, 1);
    return startJuQing();  // nobody will come nearer
  }
  for (const FightHero* fighter : fighters) {
    const float distance = fromMiddle(*fighter);
    admitTreasuresWithin(distance, byRow(*fighter, MAGICKEY_RUCHANGJULI_Qian,
                                         MAGICKEY_RUCHANGJULI_Zhong, MAGICKEY_RUCHANGJULI_Hou));
    // In the scripted fight an approaching enemy can bring in the treasures but does not begin the
    // fight.
    if (m_script && !fighter->isMyFriendCamp()) continue;
    if (distance < entryDistance(*fighter)) return startJuQing();
  }
}

void BattleFlow::startJuQing() {
  const LevelData& level = m_battle.currentLevel;
  const bool tip = m_guideStep == ForceType_autoFight || m_guideStep == ForceType_fightSpeed;
  const int plot = level.getPlotID(m_battle.currentRound);
  // A guide's tip goes before any plot. A plot needs the setting, a stage with no score yet and a
  // number for this round; otherwise the fight begins at once.
  if (!tip && (!m_battle.allows(config_juqing) || level.score > 0 || plot <= 0)) {
    return startZhanDou();
  }
  // State and pauses must be in place before the screen is asked, because it may call `done`
  // immediately, and endJuQing() does nothing in any other state.
  setState(JuQingState);
  for (FightHero* fighter : notDead(m_teams.everybody())) {
    fighter->pauseActionsAndUpdate();
    if (fighter->armature) fighter->armature->pauseActionsAndUpdate();
  }
  const auto done = unlessOver([this] { endJuQing(); });
  // The step is cleared as it is handed over, so the tip does not return in the next round.
  if (tip) return m_battle.screen().guideAutoFight(std::exchange(m_guideStep, 0), done);
  m_battle.screen().playPlot(plot, done);
}

void BattleFlow::endJuQing() {
  if (m_battle.getGameState() != JuQingState) return;
  for (FightHero* fighter : notDead(m_teams.everybody())) {
    fighter->resumeActionsAndUpdate();
    if (fighter->armature) fighter->armature->resumeActionsAndUpdate();
  }
  startZhanDou();
}

// --- a round: the fight ---

void BattleFlow::startZhanDou() {
  // Also reached from the wait after a fight, when somebody has risen again, so the controls are
  // switched on anew each time.
  setState(ZhanDouState);
  m_battle.screen().setHeroIconState(true);
  m_battle.setFuluState(FuLuYouXiao);
  m_battle.screen().openFuLu();
  if (!m_script) addAuxCardEffect();
  for (FightHero* fighter : alive(m_teams.everybody())) {
    if (fighter->parent()) fighter->heroStartZhanDou();
  }
}

void BattleFlow::updateForZhanDou(double step) {
  joinBoxesInSight(100, false);
  // A fallen wall ends the fight even if defenders are still standing.
  if (ownWallFell()) return setZhanDouWaitState();
  // The script decides for itself when its rounds end, so empty or beaten sides are ignored there.
  if (!m_script && (isAllDieInArray(CAMP_FRIEND) || isAllDieInArray(CAMP_ENEMY))) {
    return setZhanDouWaitState();
  }
  const auto inDanger = [](const FightHero* own) {
    return !own->isKaPaiState(KaPaiSiWangState) && !own->isSummonObject() &&
           own->getHpPercentage() < kInDanger;
  };
  // While the rune cannot be used its state is left alone. Otherwise one own fighter below 30
  // percent, alive and not summoned, is enough for the hint.
  if (m_battle.canUseFulu()) {
    const bool helps = std::ranges::any_of(m_teams.readyForFightArray, inDanger);
    m_battle.setFuluState(helps ? FuLuShiYongTiShi : FuLuYouXiao);
  }
  m_teams.updateMagicKeyTeam(step);
}

// Summoned fighters do not keep a side going: if they alone are left, it is beaten. An empty own
// side is not a defeat here, and an empty enemy side counts just when its whole wave was left out.
bool BattleFlow::isAllDieInArray(Camp camp) {
  const Fighters& side = m_teams.side(camp);
  if (side.empty()) return camp == CAMP_ENEMY && m_waveHasFallen;
  return std::ranges::all_of(side, [](const FightHero* fighter) {
    return fighter->isSummonObject() || fighter->getTargetIsDieForJieSuan();
  });
}

void BattleFlow::restControls() {
  m_battle.screen().setHeroIconState(false);
  m_battle.setFuluState(FuLuWuXiao);
}

void BattleFlow::setZhanDouWaitState() {
  restControls();
  // Shots still in the air go before the wait begins, so they no longer land on anyone.
  m_battle.skills().bullets.removeAllBullet();
  setState(ZhanDouWaitState);
  removeStatesOfWave();
  m_teams.startZhanDouWaitState();
}

// Enemies waiting in enemyBoxArray always come next. Otherwise another wave follows unless this
// was the last round or the mode keeps the same enemy, where a victory ends everything.
bool BattleFlow::goesOnAfterVictory() const {
  return !m_battle.enemyBoxArray.empty() || !(m_mode.sameEnemy || isLastRound());
}

void BattleFlow::removeStatesOfWave() {
  goesOnAfterVictory() ? m_teams.removeStatesOfWave() : m_teams.removeForceAllKaPaiAllStatus();
}

// --- a round: its end ---

void BattleFlow::updateForZhanDouWait() {
  // Repeated on every tick of the wait, since the last moves may still put new states on somebody.
  removeStatesOfWave();
  // Both begin as true and a standing fighter disproves one: an own one the defeat, an enemy the
  // victory. If nobody stands both remain true, and the choice further down makes that a defeat.
  bool won = true, lost = true;
  for (const FightHero* fighter : m_teams.everybody()) {
    if (fighter->isZhaoHuan) continue;
    // One who will rise by himself does so before the next wave.
    if (fighter->isKaPaiState(KaPaiSiWangState) && fighter->getTargetIsDieForJieSuan()) {
      continue;
    }
    // Somebody is still busy, so nothing is decided in this tick.
    if (!fighter->isKaPaiState(KaPaiDaiJiState)) return;
    (fighter->isMyFriendCamp() ? lost : won) = false;
  }
  // With an own wall, the wall alone decides, and exactly one of the two is true afterwards.
  if (m_battle.wall && m_battle.wall->isMyFriendCamp()) {
    lost = ownWallFell();
    won = !lost;
  }
  if (m_guideStep == ForceType_startFight) return m_battle.takeResult(won);
  if (won && !lost && !m_battle.enemyBoxArray.empty()) return startBXQianJin();
  // Somebody has risen again on the side that was down.
  if (!won && !lost) return startZhanDou();
  setState(lost ? ZhanDouShiBaiState : HuiHeShengLiState);
  m_teams.removeAllKaPaiAllStatus();
}

void BattleFlow::updateForHuiHeShengLi() {
  if (m_battle.allows(config_fulu)) m_teams.updateMagicKeySkill();
  if (!goesOnAfterVictory()) {
    setState(ZhanDouShengLiState);
    for (FightHero* own : alive(m_teams.readyForFightArray)) own->kaPaiStartShengLi();
    // The answer is not needed here: the battle ends after its delay whether or not chests are
    // flying.
    m_battle.drops().startGetBox();
  } else {
    run(m_mode.afterWave);
  }
}

void BattleFlow::startDengDaiGuoChang() {
  setState(DengDaiGuoChangState);
  // Lets the treasures enter again in the coming round.
  isMagicKeyAdmission = false;
  m_battle.screen().closeFuLu();
  m_battle.setFuluState(FuLuWuXiao);
  // With chests in flight the walk is started by the first one to reach the counter; without any
  // it has to start here, or the state would last forever.
  if (!m_battle.drops().startGetBox()) startGuoChang();
}

void BattleFlow::startGuoChang() {
  setState(GuoChangState);
  m_teams.removeAllSummonKaPai();
  for (FightHero* own : alive(m_teams.readyForFightArray)) own->kaPaiStartGuoChang();
  m_teams.magicKeyTeamstartGuoChang();
}

void BattleFlow::updateForGuoChang() {
  const Fighters walkers = notDead(m_teams.readyForFightArray);
  const auto arrived = [](const FightHero* own) { return rightOf(0.5f, *own) >= GuoChangJuLi; };
  // One walker far enough right of the middle ends the walk for the whole side.
  if (std::ranges::any_of(walkers, arrived)) return endGuoChang();
  if (!walkers.empty()) return;
  // The last of them fell as the time ran out. The opening fight goes on with its next team.
  if (m_script) return endGuoChang();
  setState(ZhanDouShiBaiState);
}

void BattleFlow::endGuoChang() {
  for (FightHero* own : Fighters(m_teams.readyForFightArray)) own->EndGuoChangMidfieldBreak();
  // Parks the own treasure far off the map until it is admitted again.
  if (MagicKey* key = m_teams.treasure(CAMP_FRIEND)) key->setPosition(-1000, -1000);
  removeEnemies();
  // Where the same enemy returns, the list must survive, because the next round takes its fighters
  // from it.
  if (!m_mode.sameEnemy) {
    m_teams.MyEnemyArray.clear();
    m_teams.releaseMagicKey(CAMP_ENEMY);
  }
  // Raised before the next round is set up, since teams, time limit and plot are all looked up by
  // it.
  ++m_battle.currentRound;
  run(m_mode.nextRound);
}

void BattleFlow::updateForZhanDouChaoShi() {
  restControls();
  m_teams.removeAllSummonKaPai();
  m_teams.removeAllKaPaiAllStatus();
  // Fleeing is possible in the first two rounds, and not in the last, as another round must
  // follow.
  if (m_mode.flees && m_battle.currentRound <= kLastFlight && !isLastRound()) {
    return startPXTaoPao();
  }
  if (m_script) return m_battle.takeResult(false);
  endInTwoSeconds(false);
}

}  // namespace plorx
