#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "battle/BattleScreen.h"
#include "battle/BattleSetup.h"
#include "battle/driver/BattleDrops.h"
#include "battle/driver/HeroResourceManager.h"
#include "battle/driver/TeamManager.h"
#include "battle/fighters/HeroPool.h"

namespace plorx {

class BattleFlow;
class GameLayer;
class Ofuda;
class Scene;
class Skill;
class SkillStage;

// One battle, from its set-up until it is left; there is one at a time. It holds all that the
// battle makes, runs its clock and takes its result. BattleFlow leads it through its rounds.
class FightLogicManager : public Counted {
 public:
  struct Result {
    struct Before {
      int level, experience;
      double expRate;  // percent of what the next level needs
    };
    bool won = false;
    int combatStarNum = 0;
    int oldTeamLevel = 0;
    std::map<const FightHero*, Before> before;  // the own cards, before the battle's experience
    // A guild's battle was lost, and ends on the victory screen all the same.
    bool xianmeng_chaoshi = false;
    // What the report adds: a guild battle's damage; the exploration's event.
    int harm_count = 0, currentEventId = 0;
  };

  // Ends the battle that runs and sets this one up. Data that cannot be fought throws ScriptError.
  static FightLogicManager& prepare(const BattleSetup& setup);
  // Throws between battles, when living() is null.
  static FightLogicManager& getInstance() { return s_current ? *s_current : none(); }
  static FightLogicManager* living() { return s_current; }
  // Everybody leaves the map, and the engine's clock is as before. Leaving the scene does it, too.
  static void releaseFightLogicManager();

  explicit FightLogicManager(const BattleSetup& setup);
  ~FightLogicManager() override;

  // --- before the fight ---
  // The cards whose figures and effects are worth loading, one a frame.
  std::vector<int> cardsToLoad() const;
  void loadCard(int cardId);
  // "" for a battle without a piece of its own: what is heard before it goes on.
  std::string music() const;
  // The scene with the map (z 1) and the front (z 20); the caller adds what shows the battle. Once
  // the scene runs, the battle starts by itself. The screen must live as long as the scene.
  Ref<Scene> buildScene(BattleScreen* screen = nullptr);

  // --- its parts ---
  const BattleSetup& setup() const { return m_setup; }
  TeamManager& getTeamManager() { return m_teamManage; }
  GameLayer& gameLayer() const { return *m_gameLayer; }
  BattleScreen& screen() const { return *m_screen; }
  // Covers the window, above the HUD. Only the pause menu stops what runs here, no spotlight.
  Node& front() const { return *m_front; }
  SkillStage& skills() const { return *m_skills; }
  BattleDrops& drops() { return m_drops; }
  HeroResourceManager& resources() { return m_resources; }
  BattleFlow& flow() const { return *m_flow; }
  // Holds it until the battle is left: plain pointers to it stay good.
  template <class T>
  T& keep(Ref<T> object) {
    m_kept.emplace_back(object);
    return *object;
  }

  // --- what fighters and skills ask ---
  GameState getGameState() const { return myGameState; }
  bool isGameRuChangState() const;
  bool isPVPFight() const;
  bool isArena() const {
    return levelType == fight_type_jingji || levelType == fight_type_jingji_huifang;
  }
  bool allows(int config) const { return m_switches >> config & 1; }
  AttributeSkills attributeSkills(Camp camp) const;
  void afterHeroDie(FightHero& fighter) { m_drops.afterHeroDie(fighter); }
  void updateJinQian(double amount, const FightHero& from) { m_drops.updateJinQian(amount, from); }
  void getBoxAnimatin(Box& box) { m_drops.getBoxAnimatin(box); }
  // Where an effect plays, by the flag of its row; (0, 0) without what the flag needs.
  Vec2 getSkillAnimTargetPosition(int targetFlag, int parts, const FightObject* target,
                                  const FightObject* attacker, const Skill* skill) const;

  // --- the player's hand ---
  // A tap on a card's head: true when its active skill goes.
  bool releaseActiveSkill(int cardId);
  bool shiFangFuLuDongHua();
  void setAutoFlag(bool on) { autoFightFlag = on; }
  void setSpeed(int index);
  void pause();
  void goOnFight();
  // Giving up, and skipping a defence that he has won before. In the opening fight both end it.
  void endFight() { takeResult(false); }
  void eventDefenseSkipFight();

  // --- clock and freeze ---
  int speed() const { return m_speed; }
  double getTimeScaleValue() const;
  // Close-ups play in real time.
  void setCloseUpTime(bool on);
  void stopGameLayer();
  void resumeGameLayer();

  // --- runes ---
  bool runesCount() const { return allows(config_fulu) && m_setup.runesOpen; }
  bool canUseFulu() const;
  void setFuluState(FuLuState state);
  int runesLeft() const { return m_setup.rune ? m_setup.rune->count - m_runesUsed : 0; }
  int runesUsed() const { return m_runesUsed; }

  // --- the end ---
  // Stops the battle, rates it and tells the screen; only the first call counts.
  void takeResult(bool won);
  std::optional<Result> result;
  // Ends a battle that cannot go on; there is nothing to report.
  void fail(const std::string& why);
  std::string failure;
  // For the victory screen. Cards that the server has paid already get nothing more.
  void giveExperience();
  // Before a result screen or another scene: no state and no listener of the fight is left.
  void fightEnd();

 private:
  BattleSetup m_setup;

 public:
  LevelData& currentLevel = m_setup.level;
  const int levelType;
  const int m_randomseed;
  int currentRound, totalRound;
  GameState myGameState = InitState;
  bool timeFlag = true;  // off: neither the driver nor a fighter moves on
  bool autoFightFlag;
  bool isUseFuLu = false;  // in this round
  bool isCanTuDun = true;  // skills may go through the earth
  HeroPool heroPool;
  FightHero* wall = nullptr;
  std::map<const FightHero*, LevelData::EnemyStart> enemyStarts;  // of those who came wounded
  Fighters enemyBoxArray;  // the chests of a chest stage that are still out of sight

 private:
  friend class BattleFlow;
  friend class GameLayer;

  [[noreturn]] static FightLogicManager& none();
  void readsData();
  void checkEnemy() const;
  void makeOwnSide();
  void addTitles();
  // The enemy starts as the server has left him.
  void carryWounds(FightHero& enemy, const LevelData::EnemyStart& start);
  void onStage();
  void endOpening();
  bool takesInput() const;
  void updateTimeScale();
  void resetGameTimeScale();
  void leaveGameLayer();

  static FightLogicManager* s_current;

  unsigned m_switches = 0;
  std::vector<Ref<Counted>> m_kept;
  TeamManager m_teamManage{*this};
  BattleDrops m_drops{*this};
  HeroResourceManager m_resources;
  std::unique_ptr<SkillStage> m_skills;
  std::unique_ptr<BattleFlow> m_flow;
  Ref<GameLayer> m_gameLayer;
  Ref<Node> m_front;
  BattleScreen m_noScreen;
  BattleScreen* m_screen = &m_noScreen;
  Ref<Ofuda> m_rune;
  int m_runesUsed = 0;
  int m_speed;
  bool m_opening = true, m_closeUp = false, m_paused = false, m_holdsClock = false;
  bool m_ended = false, m_leaving = false;
};

// Starts a battle that nobody shows, in place of the running scene.
FightLogicManager& startBattle(const BattleSetup& setup, BattleScreen* screen = nullptr);

}  // namespace plorx
