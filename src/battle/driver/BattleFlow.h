#pragma once

#include <functional>
#include <memory>
#include <span>

#include "battle/driver/FightConstData.h"
#include "battle/driver/TeamManager.h"

class MsgCardUnit;
class MsgCommTeam;

namespace plorx {

class GroupSkillManager;
class GuideTables;

// Leads a battle through its states and rounds, step by step, until it has an outcome.
class BattleFlow : public Owner {
 public:
  explicit BattleFlow(FightLogicManager& battle);
  ~BattleFlow() override;

  // The first round takes its places; then the opening plays, and the loop starts.
  void startFight();
  // No step and no delayed call follows.
  void stop();
  // The fight is over: combined skills that are left never go off.
  void dropGroupSkills();
  void startGuoChang();
  // Milliseconds of fighting in this round.
  double getGameTime() const { return youXiShiJian; }

 private:
  // What a fight type does otherwise. Their table is in BattleFlowModes.cpp.
  struct Mode {
    using Step = void (BattleFlow::*)();

    int type = 0;
    Step takePlaces = &BattleFlow::startTeams;  // before the opening plays
    Step open = &BattleFlow::playOpening;       // ends in startFightLogic()
    Step firstRound = &BattleFlow::startRound;
    Step meet = nullptr;  // after the first round's start, when the heads are on the screen
    Step afterWave = &BattleFlow::startDengDaiGuoChang;
    Step nextRound = &BattleFlow::startRound;
    bool walksOn = true;          // each round is fought further along the map
    bool sameEnemy = false;       // one beast for all rounds, and its fall is the victory
    bool flees = false;           // the enemy, when the time of an early round is up
    Camp besiegers = CAMP_ENEMY;  // who walks up to the wall, where there is one
  };
  static const Mode& modeOf(int type);
  void run(Mode::Step step) {
    if (step) (this->*step)();
  }

  // --- the loop (BattleFlow.cpp) ---
  void startTeams();
  void playOpening();
  void startFightLogic();
  void playMusic() const;
  void addBonds(Camp camp);
  void takeHp(FightHero& fighter);
  void update(double delta);
  void updateForHero(double step);
  void updateState(double step);
  void YouXijiShi(double step);
  void endInTwoSeconds(bool won);

  // --- a round ---
  void setRountTag();
  void startRoundInitFight(GameState state);
  void startRound();
  void startRoundSetTeam();
  void createEnemyCurrentRound();
  Fighters createEnemies(const MsgCommTeam& team);
  void startRuChangArray(Camp camp);
  void updateForRuChang();
  void admitTreasuresWithin(float distance, float limit);
  void startJuQing();
  void endJuQing();
  void startZhanDou();
  void updateForZhanDou(double step);
  bool isAllDieInArray(Camp camp);
  void restControls();  // heads and rune, until the next fighting
  void setZhanDouWaitState();
  bool goesOnAfterVictory() const;
  void removeStatesOfWave();
  void updateForZhanDouWait();
  void updateForHuiHeShengLi();
  void startDengDaiGuoChang();
  void updateForGuoChang();
  void endGuoChang();
  void updateForZhanDouChaoShi();
  void fieldEnemies();
  void removeEnemies();

  // --- the money beast, chests and walls (BattleFlowModes.cpp) ---
  void showBeast();
  void PXStartRound();
  void updateForPXRuChang();
  void startPXTaoPao();
  void updateForPXTaoPao();
  void BXStartRound();
  void updateForBXRuChang();
  bool joinBoxesInSight(float margin, bool onlyOne);
  void startBXQianJin();
  void updateForBXQianJin();
  void addWallForhuodong1();
  bool ownWallFell() const;
  void manTheWall(Camp camp);
  void startDefence();
  void besiege();
  void startMoveScreen();
  void announceWave();
  void updateForHD1RuChang();
  void StartHD1RuChang();

  // --- the opening fight and aux cards (BattleFlowGuide.cpp) ---
  void prepareGuideFight();
  void playGuideOpening();
  void startGuide_removeHero();
  void addAllCardEffect();
  void letArrive(FightHero& fighter, double delay, std::function<void()> arrived);
  void addGuideCard(FightHero& fighter);
  void firstFightLogic(int milliseconds);
  void updateNewCardAndEnemy();
  void createAuxCard();
  void addAuxCardEffect();
  void addAuxCardOnbackground();

  // --- small tools ---
  void setState(GameState state);
  bool isLastRound() const;
  const MsgCommTeam* enemyTeam() const;
  // Copies: those who are not in the dead state; those who are not even dying.
  static Fighters notDead(const Fighters& fighters);
  static Fighters alive(const Fighters& fighters);
  // How far right of that share of the window's width it stands, and how far from its middle.
  static float rightOf(float share, const FightHero& fighter);
  static float fromMiddle(const FightHero& fighter);
  static float entryDistance(const FightHero& fighter);
  // For the screen to call later; nothing when the battle is over by then.
  std::function<void()> unlessOver(std::function<void()> call);

  FightLogicManager& m_battle;
  TeamManager& m_teams;
  const Mode& m_mode;
  Timer m_loop, m_resultTimer;
  Fighters m_ticked;  // kept for its room
  double lupdateTime = 0, uitime = 0;
  double shiJianShangXian = 0, youXiShiJian = 0;  // milliseconds
  int currentEnemyCount = 0;                      // the next enemy's tag
  bool haveSetTeam = false, isMagicKeyAdmission = false;
  bool m_waveHasFallen = false;  // all of it, in earlier battles
  bool m_stopped = false;

  int m_guideStep;  // 0 once its tip has been shown
  Fighters m_auxCardArray;
  bool m_auxCalled = false;
  std::unique_ptr<GuideTables> m_script;
  std::unique_ptr<GroupSkillManager> m_groupSkillMgr;
  int mscecond = 0;  // the script's clock in this round
  int m_arrivedCards = 0;
};

// Raises the cards of every bond that is whole among these.
void addJiBanAttr(std::span<FightHero* const> fighters);

}  // namespace plorx
