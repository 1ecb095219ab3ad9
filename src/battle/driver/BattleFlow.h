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
  // --- the loop (BattleFlow.cpp) ---
  void startFightLogic();
  void playMusic() const;
  void addBonds(Camp camp);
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
  void manTheWall(Camp camp);
  void startMoveScreen();
  void announceWave();
  void updateForHD1RuChang();
  void StartHD1RuChang();

  // --- the opening fight and aux cards (BattleFlowGuide.cpp) ---
  void prepareGuideFight();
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
  bool is(FightType type) const;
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
