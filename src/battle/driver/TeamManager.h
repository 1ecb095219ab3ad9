#pragma once

#include <array>
#include <span>
#include <vector>

#include "battle/fighters/FighterConst.h"
#include "engine/scene/Node.h"

namespace plorx {

class FightLogicManager;
class MagicKey;
class MagicKeyData;

// The driver holds every fighter until the battle is left, so lists need not. Walk a copy of a list
// that a callback can change.
using Fighters = std::vector<FightHero*>;

// The two sides of a battle with their treasures, and the spotlight.
class TeamManager {
 public:
  struct VerifyHit {
    int id, harm;
    friend bool operator==(const VerifyHit&, const VerifyHit&) = default;
  };
  struct VerifyData {
    std::vector<VerifyHit> cards, treasure;
  };

  explicit TeamManager(FightLogicManager& battle) : m_battle(battle) {}

  Fighters readyForFightArray, MyEnemyArray;
  Fighters& side(Camp camp) { return camp == CAMP_FRIEND ? readyForFightArray : MyEnemyArray; }
  const Fighters& side(Camp camp) const {
    return camp == CAMP_FRIEND ? readyForFightArray : MyEnemyArray;
  }
  // The own side, then the enemy's.
  Fighters everybody() const;
  // Null without one.
  MagicKey* treasure(Camp camp) const { return m_treasures[slot(camp)]; }

  // --- on and off the field ---
  // Places and readies a side and its treasure for a round.
  void loadInGameLayer(Camp camp);
  // One who comes in the middle of the fight.
  void addKaPaiInFight(Vec2 position, FightHero& fighter, Camp camp = CAMP_ENEMY);
  void createMagicKeyInTeam(Ref<MagicKeyData> record, Camp camp);
  void releaseMagicKey(Camp camp);
  void dealWithDieAndStayKaPai();
  void removeAllSummonKaPai();

  // New totals for the statistics.
  void startCombat();
  void updateMagicKeyTeam(double step);
  void magicKeyTeamstartAdmission();
  void magicKeyTeamstartGuoChang();
  void updateMagicKeySkill();

  // The enemy loses all states, the own side those that end with a round.
  void removeAllKaPaiAllStatus();
  void removeForceAllKaPaiAllStatus();
  // The own side keeps the buffs that outlast a wave.
  void removeStatesOfWave();
  // One who has joined late, or has lost his states, takes the auras of both sides that are for
  // all.
  void renewAuras(FightObject& fighter) const;
  void startZhanDouWaitState();
  void dispatchFightEnd();
  void releaseTeam();

  // --- questions ---
  const Fighters& getEnemyTeam(const FightObject& of) const;
  const Fighters& getFriendTeam(const FightObject& of) const;
  FightHero* getReadyCardById(int cardId) const;
  FightHero* getHeroWithId(int cardId) const;
  bool haveKaPaiInTeamArray(const FightHero& fighter) const;
  int getAliveKaPaiNumWithCamp(Camp camp) const;
  // These three count the dead, too.
  int getSummonerNumWithIdAndCamp(int cardId, Camp camp) const;
  int getFemaleHeroNum(const FightObject& of) const;
  bool isHaveDengChanYu(const FightObject& of) const;
  // The foremost of those who live and face that side.
  FightHero* getEnemyTeamTopHero(Camp camp) const;
  Vec2 getMostFrontPosition(const FightObject& asker) const;
  static FightHero* getMinDistanceHero(const FightHero& fighter, const Fighters& among);
  // To whom it must walk; null when somebody is in reach, or nobody lives.
  FightHero* getTargetCheckMove(const FightHero& fighter) const;
  static bool checkTargetInAttackRange(const FightHero& fighter, const FightHero* target);
  // The ten largest hits of each own card and of the own treasure.
  VerifyData getVerifyData() const;

  // --- the spotlight: all stands still but those who are in it ---
  void kaPaifreeZhuDongJiBegin(Node& node);
  // Greys nothing. A combined skill has no node.
  void ofudaFreeZhuDongJiBegin(Node* node);
  void kaPaifreeZhuDongJiEnd(Node* node);
  int getFreeZhuDongJiArrayCount() const { return static_cast<int>(m_spotlight.size()); }
  void resumeFreeZhuDongJiArray();

  void setHeroSkillFullWithId(int cardId);

 private:
  static size_t slot(Camp camp) { return camp == CAMP_FRIEND ? 0 : 1; }
  template <class Call>
  void forTreasures(Call call) const;
  void place(Camp camp);

  FightLogicManager& m_battle;
  std::array<MagicKey*, 2> m_treasures{};
  std::vector<Ref<Node>> m_spotlight;
};

}  // namespace plorx
