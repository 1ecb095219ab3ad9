/*
 * Keeps the fighters of both sides, a treasure for each and the nodes in the spotlight, and
 * answers questions about them. Placing a side sorts it, gives each fighter a point by row and
 * slot, and puts him on the map if he has no parent yet. Clearing states, auras and the end of the
 * fight are passed on to the same lists, mostly through copies, because a callback can change the
 * list being walked. The spotlight decides when the game layer stands still: its first entry stops
 * the layer, and the layer resumes once nobody is left in it.
 */
#include "battle/driver/TeamManager.h"

#include <algorithm>
#include <functional>

#include "battle/driver/FightLogicManager.h"
#include "battle/driver/QKMath.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/MagicKey.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/StateSystem.h"
#include "runtime/Bounded.h"

namespace plorx {
namespace {

constexpr int kRows = 3, kSlots = 5;
constexpr float kBeyondLastSlot = 60;  // for each fighter more than there are slots
constexpr size_t kVerifiedHits = 10;

// A player's side, from its front; the other player's is the mirror of it.
constexpr Vec2 cardPosition_1[kSlots] = {
    {-60, 0}, {-170, 50}, {-280, -50}, {-390, 30}, {-500, -30}};

// Monsters: by row, by how many stand in it, by place.
constexpr Vec2 cardPosition_3[kRows][kSlots][kSlots] = {
    {{{80, 0}},
     {{70, 30}, {90, -30}},
     {{70, 60}, {90, -60}, {180, 0}},
     {{70, 30}, {90, -90}, {160, 90}, {200, -30}},
     {{70, 60}, {90, -60}, {180, 0}, {160, 90}, {200, -90}}},
    {{{250, -25}},
     {{240, 50}, {260, -50}},
     {{240, 60}, {260, -60}, {300, 0}},
     {{240, 25}, {260, -80}, {290, 80}, {310, -25}},
     {{240, 40}, {260, -40}, {300, 0}, {280, 80}, {320, -80}}},
    {{{450, 25}},
     {{440, 30}, {460, -30}},
     {{440, 60}, {460, -60}, {420, 0}},
     {{440, 30}, {460, -90}, {410, 90}, {430, -30}},
     {{440, 60}, {460, -60}, {420, 0}, {400, 90}, {440, -90}}}};

// Of players' cards, indexed alike: so that they do not all stop on one line.
constexpr double cardAttrAttackRange[kRows][kSlots][kSlots] = {
    {{150}, {140, 160}, {130, 150, 170}, {120, 140, 160, 180}, {110, 130, 150, 170, 190}},
    {{320}, {310, 340}, {290, 320, 350}, {270, 300, 330, 360}, {240, 270, 300, 330, 360}},
    {{480}, {460, 490}, {440, 470, 500}, {420, 450, 480, 510}, {400, 430, 460, 490, 520}}};

// The slot's point; one that does not exist lies further out, in that direction.
Vec2 slotIn(const Vec2 (&slots)[kSlots], int slot, float outwards) {
  // Slot 6 with outwards -1 takes the last point of cardPosition_1, (-500, -30), and moves it by
  // two steps of 60 to (-620, -30).
  const int last = std::min(slot, kSlots - 1);
  return slots[last] + Vec2{outwards * kBeyondLastSlot * static_cast<float>(slot - last), 0};
}

// Of one who comes in the middle of a fight, until he moves.
int arrivalDepth(float footY) {
  // Feet at BASE_Y - 2 * OFFSET_Y give 100, at BASE_Y 50, and at BASE_Y + 2 * OFFSET_Y 0.
  return static_cast<int>(100 - 100 * (footY - BASE_Y + 2 * OFFSET_Y) / (4 * OFFSET_Y));
}

bool lives(const FightHero* fighter) { return !fighter->getTargetIsDie(); }

void addLargestHits(std::vector<TeamManager::VerifyHit>& hits, const FightObject& of) {
  // Sorts a copy, so the fighter's own record keeps its order.
  std::vector<double> dealt = of.m_hurtRecordToSeverTable;
  std::ranges::sort(dealt, std::greater());
  // The minimum matters: a plain resize to ten would pad a shorter list with hits of 0.
  dealt.resize(std::min(dealt.size(), kVerifiedHits));
  for (const double harm : dealt) {
    hits.push_back({of.getObjectId(), bounded(harm)});
  }
}

FightHero* withId(const Fighters& fighters, int cardId) {
  const auto found = std::ranges::find(fighters, cardId, &FightHero::getObjectId);
  return found == fighters.end() ? nullptr : *found;
}

}  // namespace

template <class Call>
void TeamManager::forTreasures(Call call) const {
  for (MagicKey* treasure : m_treasures) {
    // invoke takes a lambda as well as a pointer to a member of MagicKey; the callers pass both. A
    // side without a treasure is skipped.
    if (treasure) std::invoke(call, *treasure);
  }
}

Fighters TeamManager::everybody() const {
  Fighters all = readyForFightArray;
  all.insert(all.end(), MyEnemyArray.begin(), MyEnemyArray.end());
  return all;
}

// --- on and off the field ---

void TeamManager::loadInGameLayer(Camp camp) {
  place(camp);
  // A treasure that already has a parent is not readied again when its side is placed for a later
  // round.
  if (MagicKey* key = treasure(camp); key && !key->parent()) key->fightObjectReadyForFight();
}

void TeamManager::place(Camp camp) {
  // This reorders the side's own list, not just the placing. Fighters with the same
  // positionSequence keep their order, so placing a side again does not swap them.
  std::ranges::stable_sort(side(camp), {}, [](const FightHero* fighter) {
    return fighter->getHeroData().positionSequence;
  });
  // Copied after the sort, so that the loops below still hold if readying a fighter changes the
  // side.
  const Fighters fighters = side(camp);
  const bool own = camp == CAMP_FRIEND;
  const bool defends = own && m_battle.levelType == fight_type_huodong1;
  // Monsters take their points from cardPosition_3 and keep their own attack range; other enemies
  // stand as the mirror of the own side.
  const bool monsters =
      !own && !m_battle.isPVPFight() && m_battle.levelType != fight_type_guideStart;
  const auto rowOf = [&](const FightHero* fighter) {
    const HeroData& card = fighter->getHeroData();
    if (defends) return card.hd1_positon == 1 ? 2 : 1;
    // Priorities 1 to 3 become rows 0 to 2, and anything outside is pulled in: 0 gives row 0, 7
    // gives row 2. The row is an index into the tables, so it must stay in that range.
    return std::clamp(card.positionPriority, 1, kRows) - 1;
  };

  GameLayer& layer = m_battle.gameLayer();
  // Half a world width to the left or right of the background's middle. The offsets point further
  // outwards, so both sides start beyond that edge.
  const Vec2 base = Vec2{layer.getBackground().contentSize().width / 2, BASE_Y} +
                    (own ? Vec2{-kWorldSize.width / 2, 0} : Vec2{kWorldSize.width / 2, 10}) +
                    layer.getMapOffset();
  // Counts on through the rows, so that players' cards form one line from the front, while slot
  // starts anew in each row.
  int overall = 0;
  for (int row = 0; row < kRows; ++row) {
    // The dead count here too. Whoever reaches the body of the inner loop is in the row himself,
    // so inRow is 1 to 5 there and inRow - 1 is a valid index.
    const auto inRow = std::min<ptrdiff_t>(std::ranges::count(fighters, row, rowOf), kSlots);
    int slot = 0;
    for (FightHero* fighter : fighters) {
      if (rowOf(fighter) != row) continue;
      Vec2 offset = slotIn(cardPosition_1, overall, -1);
      if (monsters) {
        // Three monsters in row 0 stand at (70, 60), (90, -60) and (180, 0). A sixth in that row
        // goes 60 beyond the last point for five, to (260, -90).
        offset = slotIn(cardPosition_3[row][inRow - 1], slot, 1);
        offset.y += static_cast<float>(fighter->getHeroData().positionY_offset);
      } else if (!own) {
        offset.x = -offset.x;
      }
      fighter->setPosition(base + offset);
      // A dead fighter is moved but takes up no slot: neither counter advances, so the next one
      // gets the same place.
      if (fighter->isKaPaiState(KaPaiSiWangState)) continue;
      // Survivors of an earlier round are already on the map and are only moved; readying them
      // twice is avoided here.
      if (!fighter->parent()) {
        layer.addChildonBackground(fighter);
        fighter->fightObjectReadyForFight();
      }
      // Worked out from the foot point, so it has to follow setPosition.
      fighter->setLocalZ(depthOnMap(fighter->getFootPoint().y));
      if (!monsters) {
        // The second of three in row 1 gets 320. From the sixth on they share the range of the
        // fifth.
        fighter->setAttrAttackRange(
            cardAttrAttackRange[row][inRow - 1][std::min(slot, kSlots - 1)]);
      }
      fighter->isScheduleUpdate = true;
      ++slot;
      ++overall;
    }
  }
}

void TeamManager::addKaPaiInFight(Vec2 position, FightHero& fighter, Camp camp) {
  // He joins the list first, so that whatever readying sets off can already find him on his side.
  side(camp).push_back(&fighter);
  fighter.setPosition(position);
  m_battle.gameLayer().addChildonBackground(&fighter, arrivalDepth(fighter.getFootPoint().y));
  fighter.fightObjectReadyForFight();
  fighter.isScheduleUpdate = true;
}

void TeamManager::createMagicKeyInTeam(Ref<MagicKeyData> record, Camp camp) {
  // The old treasure goes even if no new one follows, so a null record or a battle without
  // config_fabao leaves the slot empty.
  releaseMagicKey(camp);
  if (!record || !m_battle.allows(config_fabao)) return;
  // The slot holds a plain pointer and does not keep the treasure alive.
  m_treasures[slot(camp)] = MagicKeyFactory::createMagicKey(std::move(record), camp).get();
}

void TeamManager::releaseMagicKey(Camp camp) {
  // The slot is emptied before the treasure hears of the end, so nothing called from there finds
  // it in the team any more.
  if (MagicKey* key = std::exchange(m_treasures[slot(camp)], nullptr)) {
    key->listenerFightEnd();
    key->removeFromParent();
  }
}

void TeamManager::dealWithDieAndStayKaPai() {
  for (const Camp camp : {CAMP_FRIEND, CAMP_ENEMY}) {
    // They only leave the list; their nodes are not touched here.
    std::erase_if(side(camp), [](const FightHero* fighter) { return fighter->dieAndStay; });
  }
}

void TeamManager::removeAllSummonKaPai() {
  for (const Camp camp : {CAMP_FRIEND, CAMP_ENEMY}) {
    const Fighters fighters = side(camp);
    // The latest arrivals go first. The walk is over a copy, and removing one can take others out
    // of the list, so only those that erase still finds are removed. Each has left the list before
    // its own removal runs.
    for (auto fighter = fighters.rbegin(); fighter != fighters.rend(); ++fighter) {
      if ((*fighter)->isSummonObject() && std::erase(side(camp), *fighter) > 0) {
        (*fighter)->removeSummonKaPai();
      }
    }
  }
}

void TeamManager::startCombat() {
  for (FightHero* fighter : everybody()) fighter->combatShangHai = 0;
  forTreasures([](MagicKey& key) { key.combatShangHai = 0; });
}

void TeamManager::updateMagicKeyTeam(double step) {
  forTreasures([&](MagicKey& key) { key.updateMagicKey(step); });
}

void TeamManager::magicKeyTeamstartAdmission() { forTreasures(&MagicKey::magicKeystartAdmission); }
void TeamManager::magicKeyTeamstartGuoChang() { forTreasures(&MagicKey::magicKeyStartGuoChang); }

void TeamManager::updateMagicKeySkill() {
  // Only one treasure is updated, the enemy's just when the own side has none.
  if (MagicKey* first = m_treasures[0] ? m_treasures[0] : m_treasures[1]) first->updateLengQue(0);
}

void TeamManager::removeAllKaPaiAllStatus() {
  for (FightHero* own : Fighters(readyForFightArray)) own->objectGuoChangRemoveAllStatus();
  for (FightHero* enemy : Fighters(MyEnemyArray)) enemy->objectForceRemoveAllStatus();
  // Both treasures are treated like the own side here, unlike in removeStatesOfWave, where the
  // enemy's loses everything.
  forTreasures(&MagicKey::objectGuoChangRemoveAllStatus);
}

void TeamManager::removeForceAllKaPaiAllStatus() {
  for (FightHero* fighter : everybody()) fighter->objectForceRemoveAllStatus();
  forTreasures(&MagicKey::objectForceRemoveAllStatus);
}

void TeamManager::removeStatesOfWave() {
  for (FightHero* own : Fighters(readyForFightArray)) {
    own->getStateSystem().removeAllEndingWithWave();
  }
  for (FightHero* enemy : Fighters(MyEnemyArray)) enemy->objectForceRemoveAllStatus();
  if (MagicKey* key = treasure(CAMP_FRIEND)) key->getStateSystem().removeAllEndingWithWave();
  if (MagicKey* key = treasure(CAMP_ENEMY)) key->objectForceRemoveAllStatus();
}

void TeamManager::renewAuras(FightObject& fighter) const {
  // Also those of the dead, which the others still have.
  for (const FightHero* other : everybody()) other->getSkillSystem().renewAuras(fighter);
  forTreasures([&](const MagicKey& key) { key.renewAuras(fighter); });
}

void TeamManager::startZhanDouWaitState() {
  forTreasures(&MagicKey::setFrameEventCallFuncNil);
  removeAllSummonKaPai();
}

void TeamManager::dispatchFightEnd() {
  // The states go before anybody hears of the end, so that the listeners find the fighters already
  // cleared.
  removeForceAllKaPaiAllStatus();
  for (const Camp camp : {CAMP_ENEMY, CAMP_FRIEND}) {
    for (FightHero* fighter : Fighters(side(camp))) fighter->listenerFightEnd();
  }
  forTreasures(&MagicKey::listenerFightEnd);
}

void TeamManager::releaseTeam() {
  // Only forgets: nobody is told, no node leaves its parent, and the game layer is not resumed.
  // What needs an orderly end must have had it through dispatchFightEnd or releaseMagicKey.
  readyForFightArray.clear();
  MyEnemyArray.clear();
  m_spotlight.clear();
  m_treasures = {};
}

// --- questions ---

const Fighters& TeamManager::getEnemyTeam(const FightObject& of) const {
  return side(of.getEnemyObjectCamp());
}

const Fighters& TeamManager::getFriendTeam(const FightObject& of) const {
  return side(of.getObjectCamp());
}

FightHero* TeamManager::getReadyCardById(int cardId) const {
  return withId(readyForFightArray, cardId);
}

FightHero* TeamManager::getHeroWithId(int cardId) const {
  // The own side is searched first, so an id that both sides have yields the own fighter.
  FightHero* own = getReadyCardById(cardId);
  return own ? own : withId(MyEnemyArray, cardId);
}

bool TeamManager::haveKaPaiInTeamArray(const FightHero& fighter) const {
  // Compares addresses, not ids: another fighter with the same card does not count.
  const auto in = [&](const Fighters& list) { return std::ranges::count(list, &fighter) > 0; };
  return in(readyForFightArray) || in(MyEnemyArray) || in(m_battle.enemyBoxArray);
}

int TeamManager::getAliveKaPaiNumWithCamp(Camp camp) const {
  return static_cast<int>(std::ranges::count_if(side(camp), lives));
}

int TeamManager::getSummonerNumWithIdAndCamp(int cardId, Camp camp) const {
  return static_cast<int>(std::ranges::count_if(side(camp), [&](const FightHero* fighter) {
    // An id of 0 or less matches nobody; without this test 0 would count every fighter whose
    // summoner_id is 0.
    return cardId > 0 && fighter->getHeroData().summoner_id == cardId;
  }));
}

int TeamManager::getFemaleHeroNum(const FightObject& of) const {
  return static_cast<int>(std::ranges::count_if(getFriendTeam(of), [](const FightHero* fighter) {
    return fighter->getHeroData().heroSexual == 0;
  }));
}

bool TeamManager::isHaveDengChanYu(const FightObject& of) const {
  // Goes by the armature's name, so any card with that figure counts, whatever its id.
  return std::ranges::count(getFriendTeam(of), "kp13_", &FightHero::getArmatureName) > 0;
}

FightHero* TeamManager::getEnemyTeamTopHero(Camp camp) const {
  FightHero* top = nullptr;
  float least = 0;
  for (FightHero* enemy : side(otherCamp(camp))) {
    if (!lives(enemy)) continue;
    // The sign makes the smaller value the foremost for either side, so one comparison serves
    // both.
    const float ahead = enemy->getHeroMidPoint().x * static_cast<float>(campSign(camp));
    // Of equals the first in the list stays, whereas getTargetArrMostFrontPoint takes the last.
    if (top && ahead >= least) continue;
    top = enemy;
    least = ahead;
  }
  return top;
}

Vec2 TeamManager::getMostFrontPosition(const FightObject& asker) const {
  // A copy, since the dead are struck out of it. If nobody lives, the answer is the start value of
  // getTargetArrMostFrontPoint: (10000, 0) when the enemy's side is asked about.
  Fighters living = getEnemyTeam(asker);
  std::erase_if(living, std::not_fn(lives));
  return getTargetArrMostFrontPoint(living, asker.getEnemyObjectCamp());
}

// Compares squared distances, which order the same way without a root. Of equals the first stays,
// and null means that nobody lives. A living fighter who is in the list himself would win with a
// distance of 0, so pass a list without him.
FightHero* TeamManager::getMinDistanceHero(const FightHero& fighter, const Fighters& among) {
  FightHero* nearest = nullptr;
  double least = 0;
  for (FightHero* other : among) {
    if (!lives(other)) continue;
    const double distance = fighter.footDistanceSquared(*other);
    if (nearest && distance >= least) continue;
    nearest = other;
    least = distance;
  }
  return nearest;
}

FightHero* TeamManager::getTargetCheckMove(const FightHero& fighter) const {
  const Fighters& enemies = getEnemyTeam(fighter);
  // The reach depends on the target as well, so somebody other than the nearest may be the one in
  // reach. Hence all are tested before the nearest is chosen.
  for (const FightHero* enemy : enemies) {
    if (checkTargetInAttackRange(fighter, enemy)) return nullptr;
  }
  return getMinDistanceHero(fighter, enemies);
}

bool TeamManager::checkTargetInAttackRange(const FightHero& fighter, const FightHero* target) {
  if (!target || !lives(target)) return false;
  const double reach = fighter.getSearchAttackRange(*target);
  // Both sides are squared, and the limit itself counts: with a reach of 150, a squared distance
  // of 22500 is still in range.
  return fighter.footDistanceSquared(*target) <= reach * reach;
}

TeamManager::VerifyData TeamManager::getVerifyData() const {
  VerifyData data;
  for (const FightHero* own : readyForFightArray) {
    // Hits of summoned fighters are left out and not credited to their summoner here.
    if (!own->isSummonObject()) addLargestHits(data.cards, *own);
  }
  if (const MagicKey* key = treasure(CAMP_FRIEND)) addLargestHits(data.treasure, *key);
  return data;
}

// --- the spotlight ---

void TeamManager::kaPaifreeZhuDongJiBegin(Node& node) {
  m_spotlight.emplace_back(&node);
  // Only the first one stops and darkens the layer; for later ones it is already so.
  if (m_spotlight.size() == 1) {
    m_battle.stopGameLayer();
    m_battle.gameLayer().darken(m_battle.gameLayer());
  }
  // Must follow stopping and darkening, which would otherwise catch this node with the rest.
  resumeNode(node);
  m_battle.gameLayer().lighten(node);
}

void TeamManager::ofudaFreeZhuDongJiBegin(Node* node) {
  if (node) m_spotlight.emplace_back(node);
  // A null node is not entered, so a combined skill that starts with nobody in the spotlight still
  // stops the layer here.
  if (m_spotlight.size() < 2) {
    m_battle.stopGameLayer();
  } else if (node) {
    resumeNode(*node);
    m_battle.gameLayer().lighten(*node);
  }
}

void TeamManager::kaPaifreeZhuDongJiEnd(Node* node) {
  // Erases one entry at most: a node that entered twice stays until its second end. For a null
  // node nothing is found, yet the layer still resumes below if the spotlight is empty.
  if (const auto own = std::ranges::find(m_spotlight, node, &Ref<Node>::get);
      own != m_spotlight.end()) {
    m_spotlight.erase(own);
  }
  if (m_spotlight.empty()) {
    m_battle.resumeGameLayer();
    m_battle.gameLayer().endDarkness();
  } else if (node) {
    // Others are still lit, so this node goes back to the dark and stands still like the rest.
    m_battle.gameLayer().darken(*node);
    stopNode(*node);
  }
}

void TeamManager::resumeFreeZhuDongJiArray() {
  for (const Ref<Node>& node : m_spotlight) resumeNode(*node);
}

void TeamManager::setHeroSkillFullWithId(int cardId) {
  FightHero* hero = getHeroWithId(cardId);
  if (!hero || !hero->getZhuDongJi()) return;
  // Filled first, so that the hero's update after it works with the full skill.
  hero->getZhuDongJi()->setSkillTimeFull();
  hero->zhuDongSkillUpdateNuQi();
}

}  // namespace plorx
