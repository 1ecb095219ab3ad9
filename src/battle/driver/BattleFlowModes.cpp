// The rounds of the modes that have their own: the money beast, the chests, and the two walls.

#include <algorithm>
#include <cmath>

#include "battle/driver/BattleFlow.h"
#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/scene/GameLayer.h"
#include "engine/scene/Director.h"
#include "msgcomm.pb.h"

namespace plorx {
namespace {

constexpr Vec2 kBoxPlaces[] = {{800, 320},  {850, 200},  {1100, 320}, {1150, 260}, {1200, 200},
                               {1000, 260}, {1300, 320}, {1350, 200}, {1500, 260}, {1600, 260}};
constexpr Vec2 kPreviewPlaces[] = {{1274, 323}, {1487, 325}, {1150, 268}, {1323, 213},
                                   {1418, 230}, {1596, 235}, {1208, 164}, {1404, 141}};
// In front of the wall, then at it.
constexpr Vec2 hd1_positon[2][5] = {{{615, 272}, {585, 183}, {645, 362}, {478, 219}, {521, 323}},
                                    {{235, 330}, {275, 400}, {200, 235}, {150, 350}, {100, 250}}};
constexpr Vec2 xmz_wall_positon[2][5] = {
    {{850, 315}, {950, 255}, {950, 370}, {825, 200}, {875, 430}},
    {{1200, 255}, {1200, 370}, {1325, 315}, {1300, 430}, {1350, 200}}};

// When the places are used up they are taken again, a little lower.
Vec2 placeIn(std::span<const Vec2> places, size_t number) {
  // With ten places, number 12 wraps round to index 2 and stands 20 lower: {1100, 320} becomes
  // {1100, 300}.
  return places[number % places.size()] -
         Vec2{0, 20.f * static_cast<float>(number / places.size())};
}

}  // namespace

// The table is static, so the reference kept in m_mode stays valid. A type that isn't listed gets
// the ordinary steps. A null step is skipped by run(): chests and defence have no takePlaces, as
// their first round loads the own team itself.
const BattleFlow::Mode& BattleFlow::modeOf(int type) {
  using Flow = BattleFlow;
  static constexpr Mode kOrdinary;
  static constexpr Mode kModes[] = {
      {.type = fight_type_piXiu,
       .meet = &Flow::showBeast,
       .nextRound = &Flow::PXStartRound,
       .sameEnemy = true,
       .flees = true},
      {.type = fight_type_box, .takePlaces = nullptr, .firstRound = &Flow::BXStartRound},
      {.type = fight_type_huodong1,
       .takePlaces = nullptr,
       .firstRound = &Flow::startDefence,
       .meet = &Flow::startMoveScreen,
       .afterWave = &Flow::StartHD1RuChang,
       .walksOn = false},
      {.type = fight_type_ldxm_wall, .meet = &Flow::besiege, .besiegers = CAMP_FRIEND},
      {.type = fight_type_guideStart,
       .takePlaces = &Flow::prepareGuideFight,
       .open = &Flow::playGuideOpening,
       .meet = &Flow::startGuide_removeHero,
       .nextRound = &Flow::updateNewCardAndEnemy,
       .flees = true},
  };
  const Mode* found = std::ranges::find(kModes, type, &Mode::type);
  return found == std::end(kModes) ? kOrdinary : *found;
}

// --- the money beast; the opening fight's enemies come and go as it does ---

void BattleFlow::showBeast() {
  if (m_teams.MyEnemyArray.empty()) return;
  m_battle.screen().addPXxueLiang(*m_teams.MyEnemyArray.front());
}

// Only the enemies come in here. The own side is loaded by updateForPXRuChang(), once they have
// reached their mark.
void BattleFlow::PXStartRound() {
  startRoundInitFight(PX_RuChangState);
  fieldEnemies();
  if (m_teams.MyEnemyArray.empty()) return m_battle.fail("px is nil");
  m_teams.MyEnemyArray.front()->kaPaiStartPXRuChang();
}

void BattleFlow::updateForPXRuChang() {
  // The enemies stop 220 right of the middle, or 420 in the scripted fight. One who is not dead
  // and still short of the mark holds up the rest.
  const float mark = PXRuChangJuLi + (m_script ? 200.f : 0.f);
  for (const FightHero* enemy : notDead(m_teams.MyEnemyArray)) {
    if (rightOf(0.5f, *enemy) < mark) return;
  }
  for (FightHero* enemy : Fighters(m_teams.MyEnemyArray)) {
    enemy->kaPaiStartStand();
    enemy->armatureSetFlip(0);
  }
  // From here the round goes on as an ordinary entry, but with the own side alone walking.
  setState(RuChangState);
  m_teams.loadInGameLayer(CAMP_FRIEND);
  startRuChangArray(CAMP_FRIEND);
}

void BattleFlow::startPXTaoPao() {
  setState(PX_TaoPaoState);
  for (FightHero* enemy : alive(m_teams.MyEnemyArray)) enemy->kaPaiStartPXTaoPao();
  for (FightHero* own : alive(m_teams.readyForFightArray)) own->kaPaiStartStand();
}

void BattleFlow::updateForPXTaoPao() {
  // A dying enemy still counts as fleeing until it is in the dead state. In the scripted fight
  // sameEnemy is off, so an empty list falls through to the removal and the wait for the next
  // round.
  const Fighters fleeing = notDead(m_teams.MyEnemyArray);
  // A blow that was on its way has felled the beast after all.
  if (fleeing.empty() && m_mode.sameEnemy) return setState(HuiHeShengLiState);
  for (const FightHero* enemy : fleeing) {
    if (rightOf(1, *enemy) < TaoPaoJuLi) return;
  }
  removeEnemies();
  startDengDaiGuoChang();
}

// --- chests ---

void BattleFlow::BXStartRound() {
  startRoundInitFight(BX_RuChangState);
  m_teams.loadInGameLayer(CAMP_FRIEND);
  if (const MsgCommTeam* team = enemyTeam()) m_battle.enemyBoxArray = createEnemies(*team);
  for (size_t place = 0; FightHero * chest : m_battle.enemyBoxArray) {
    chest->setPosition(placeIn(kBoxPlaces, place++));
    m_battle.gameLayer().addChildonBackground(chest);
    chest->isScheduleUpdate = true;
    chest->fightObjectReadyForFight();
    chest->updateZorder();
  }
  m_teams.loadInGameLayer(CAMP_ENEMY);  // nobody yet, but its treasure
  joinBoxesInSight(100, false);
  startRuChangArray(CAMP_FRIEND);
}

void BattleFlow::updateForBXRuChang() {
  for (const FightHero* own : m_teams.readyForFightArray) {
    // This is how far left of the middle the fighter stands; it is negative once past it.
    // Treasures come in at 300, and the first living fighter at 120 or less ends the entry for
    // all.
    const float distance = -rightOf(0.5f, *own);
    admitTreasuresWithin(distance, MAGICKEY_BXRuChangJuLi);
    if (!own->isKaPaiState(KaPaiSiWangState) && distance <= BXRuChangJuLi) return startJuQing();
  }
}

// A chest joins once it is more than the margin inside the right edge. With a margin of 100, one
// that is 120 inside joins and one 80 inside waits. With onlyOne the first match in list order is
// taken, not the nearest.
bool BattleFlow::joinBoxesInSight(float margin, bool onlyOne) {
  bool joined = false;
  // The copy is needed because the loop erases from the array it walks through.
  for (FightHero* chest : Fighters(m_battle.enemyBoxArray)) {
    if (m_battle.gameLayer().toWindow(chest->getFootPoint()).x + margin >= kWorldSize.width)
      continue;
    std::erase(m_battle.enemyBoxArray, chest);
    m_teams.MyEnemyArray.push_back(chest);
    // What it may suffer was worked out in another state of the battle.
    chest->getCurrentData();
    joined = true;
    if (onlyOne) break;
  }
  return joined;
}

void BattleFlow::startBXQianJin() {
  setState(BX_QianJinState);
  m_teams.removeAllSummonKaPai();
  for (FightHero* own : alive(m_teams.readyForFightArray)) own->kaPaiStartBXQianJin();
}

void BattleFlow::updateForBXQianJin() {
  // A chest in sight starts the fight before the walkers are counted. Only one joins here, so
  // back() is that chest.
  if (joinBoxesInSight(50, true)) {
    m_teams.renewAuras(*m_teams.MyEnemyArray.back());
    return startZhanDou();
  }
  const Fighters walkers = notDead(m_teams.readyForFightArray);
  if (walkers.empty()) return setState(ZhanDouShiBaiState);
  // The map follows the hindmost walker, so nobody drops out of view.
  const FightHero* last = std::ranges::min(
      walkers, {}, [](const FightHero* fighter) { return fighter->getFootPoint().x; });
  GameLayer& layer = m_battle.gameLayer();
  // The scroll keeps pace with the time scale, rounded up: 1.5 gives two steps of 4. The place is
  // tested anew before each step, so the map stops close to the mark.
  for (double steps = Director::get().timeScale(); steps > 0; --steps) {
    if (layer.toWindow(last->getFootPoint()).x > kWorldSize.width / 2 - 50) {
      layer.setMapPositionIncrease(-4);
    }
  }
}

// --- walls ---

void BattleFlow::addWallForhuodong1() {
  FightHero* wall = m_battle.wall;
  if (!wall) return;
  // The own wall stands near the left edge, the enemy's 100 beyond the right edge of the first
  // screen.
  wall->setPosition(wall->isMyFriendCamp() ? Vec2{186.2f, 0} : Vec2{kWorldSize.width + 100, -10});
  m_battle.gameLayer().addChildonBackground(wall, 0);
  const auto start = m_battle.currentLevel.getEnemyStart(m_battle.currentRound, 0);
  if (start) m_battle.carryWounds(*wall, *start);
  takeHp(*wall);
  wall->fightObjectReadyForFight(false);
  wall->isScheduleUpdate = true;
}

bool BattleFlow::ownWallFell() const {
  const FightHero* wall = m_battle.wall;
  return wall && wall->isMyFriendCamp() && wall->getTargetIsDie();
}

// Fighters with a short range take the first places of their group, and the stable sort keeps the
// order of equals. The groups count separately: the third friend of group 1 stands at {200, 235},
// and a sixth would take the first place again, 20 lower.
void BattleFlow::manTheWall(Camp camp) {
  Fighters& side = m_teams.side(camp);
  std::ranges::stable_sort(side, {}, &FightHero::getAttrAttackRange);
  const auto& places = camp == CAMP_FRIEND ? hd1_positon : xmz_wall_positon;
  size_t taken[2] = {};
  for (FightHero* fighter : side) {
    const int group = fighter->getHeroData().hd1_positon == 1 ? 1 : 0;
    fighter->setPosition(placeIn(places[group], taken[group]++));
    fighter->updateZorder();
    fighter->followSprite();
  }
  if (!m_battle.wall) return;
  // The wall joins its side only after the places are dealt out, so it is neither sorted nor
  // moved.
  side.push_back(m_battle.wall);
  m_battle.screen().addWallxueLiang(*m_battle.wall);
}

// Here the enemy holds the wall and the own side walks, which matches besiegers in this mode's
// table entry; updateForHD1RuChang() watches that side.
void BattleFlow::besiege() {
  manTheWall(CAMP_ENEMY);
  setState(HD1_RuChang);
  for (FightHero* enemy : Fighters(m_teams.MyEnemyArray)) enemy->kaPaiStartStand();
  startRuChangArray(CAMP_FRIEND);
}

// The enemy's side stays empty here; announceWave() fields it after the look at the camp.
void BattleFlow::startDefence() {
  startRoundInitFight(InitState);
  m_teams.loadInGameLayer(CAMP_FRIEND);
}

void BattleFlow::startMoveScreen() {
  manTheWall(CAMP_FRIEND);
  setState(HD1_YiDongPingMu);
  std::vector<const MsgCardUnit*> kinds;
  for (const MsgCommTeam& team : m_battle.currentLevel.monster_list_) {
    for (const MsgCardUnit& card : team.card_list()) {
      // The pointers lead into the level's own list, which must not change while they are in use.
      if (std::ranges::count(kinds, card.id(), &MsgCardUnit::id) == 0) kinds.push_back(&card);
    }
  }
  for (size_t i = 0; i < std::size(kPreviewPlaces) && !kinds.empty(); ++i) {
    // One card of each kind is shown, repeated until the eight places are full. Three kinds appear
    // as 0, 1, 2, 0, 1, 2, 0, 1.
    const Ref<FightHero> shown = HeroFactory::createHeroWithCard(*kinds[i % kinds.size()]);
    if (!shown) continue;
    // These are for show and stand in the enemy's array only until announceWave() clears it.
    m_teams.MyEnemyArray.push_back(shown.get());
    shown->setPosition(kPreviewPlaces[i]);
    m_battle.gameLayer().addChildonBackground(shown, 99);
    shown->fightObjectReadyForFight(false);
  }
  m_battle.gameLayer().moveBackground(unlessOver([this] { announceWave(); }));
}

void BattleFlow::announceWave() {
  removeEnemies();
  m_teams.MyEnemyArray.clear();
  m_battle.screen().showEnemyWaveTip(m_battle.currentRound + 1);
  // The entry state is set together with the enemies, after the tip. updateForHD1RuChang() takes
  // an empty side for a beaten wave, so setting it earlier could win the round before anyone came.
  m_battle.front().scheduleOnce(unlessOver([this] {
                                  setState(HD1_RuChang);
                                  fieldEnemies();
                                  startRuChangArray(CAMP_ENEMY);
                                }),
                                BattleScreen::kWaveTipSeconds);
}

void BattleFlow::updateForHD1RuChang() {
  const Fighters& entering = m_teams.side(m_mode.besiegers);
  // A wave of nobody is beaten.
  if (entering.empty()) return setState(HuiHeShengLiState);
  for (const FightHero* fighter : entering) {
    const float distance = fromMiddle(*fighter);
    admitTreasuresWithin(distance, MAGICKEY_BXRuChangJuLi);
    // The dead still bring the treasures in, but cannot start the fight. The first living one
    // nearer than 120 does, and everybody alive is made to stand before that.
    if (fighter->isKaPaiState(KaPaiSiWangState) || distance >= HD1RuChangJuLi) continue;
    for (FightHero* anybody : alive(m_teams.everybody())) anybody->startDaiJi();
    return startZhanDou();
  }
}

void BattleFlow::StartHD1RuChang() {
  m_battle.drops().startGetBox();
  // The round is counted up before anything reads it. After the second wave it goes from 1 to 2,
  // and the tip shows 3.
  ++m_battle.currentRound;
  startRoundInitFight(HD1_YiDongPingMu);
  for (FightHero* own : Fighters(m_teams.readyForFightArray)) own->kaPaiStartStand();
  announceWave();
}

}  // namespace plorx
