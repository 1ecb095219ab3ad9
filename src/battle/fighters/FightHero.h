#pragma once

#include "battle/fighters/FightObject.h"
#include "battle/fighters/FrameEventSystem.h"
#include "battle/fighters/HealthSystem.h"
#include "battle/fighters/StateMachine.h"
#include "records/HeroData.h"

namespace plorx {

class FuJiaZhuangTai;
class Label;
class Shield;
class StateHaloEffectMgr;

// A card or a monster on the field. HeroFactory makes it, and chooses the class by its figure.
class FightHero : public FightObject {
 public:
  FightHero(Ref<HeroData> card, Camp camp);
  ~FightHero() override;

  HeroData& getHeroData() const { return *m_hero_data; }
  bool isSummonObject() const { return isZhaoHuan || isFenShen; }
  bool isBoss() const { return m_hero_data->boss_tag == kpBoss; }
  bool isPiXiu() const;

  // --- life on the field (FightHero.cpp) ---
  void fightObjectReadyForFight(bool isAddObserver = true) override;
  void update(double delta) override;  // the driver's tick, in battle time
  void addAllObserver();               // its trigger skills listen
  void removeListen();
  void objectGuoChangRemoveAllStatus() override;
  // The end of the walk between two waves: the dead leave for good, the living wait off the field.
  void EndGuoChangMidfieldBreak();
  // It stops fighting: no state, target or event is left to it.
  void listenerFightEnd();
  // It leaves the map, with its bar and its ring, which stand there beside it.
  void removeFromParent();
  // The same for one who may come back: he keeps his states, but hears no events meanwhile.
  void removeKaPai();
  // Both, for good.
  void removeAndCleanKaPai();
  void leaveGameLayer() override;

  // --- behaviour ---
  void changeState(KaPaiState state);
  StateMachine& stateMachine() { return m_stateMachine; }
  FrameEventSystem& eventSystem() { return m_eventSystem; }
  bool isKaPaiState(KaPaiState state) const { return m_stateMachine.current() == state; }
  void startDaiJi() { changeState(KaPaiDaiJiState); }
  void heroStartZhanDou() { changeState(KaPaiStartZhanDouState); }
  void kaPaiStartRuChang();
  void kaPaiStartGuoChang() { changeState(KaPaiGuoChangState); }
  void kaPaiStartShengLi() { changeState(KaPaiShengLiState); }
  void kaPaiStartStand() { changeState(kaPaiStandState); }
  void kaPaiStartPXRuChang() { changeState(kaPaiPXRuChangState); }
  void kaPaiStartPXTaoPao() { changeState(kaPaiPXTaoPaoState); }
  bool kaPaiStartPXShake();
  void kaPaiStartBXQianJin() { changeState(kaPaiBXQianJin); }
  // False when the movement, or a skill of that priority, is not allowed now.
  virtual bool setAnimation(std::string_view name, int skillPriority = 0);
  void playArmature(std::string_view name, int playIndex = 0);
  virtual void armaturePauseEvent(bool isWait) { heroArmaturePause(isWait); }
  void heroArmaturePause(bool isWait);
  virtual void afterDieAnim();
  // What only fighters of its class do at an event of a movement or of an effect of theirs.
  virtual void specialFrameEvent(std::string_view /*event*/, int /*frame*/) {}

  // --- being hit and healed (FightHeroIntake.cpp) ---
  HealthSystem& health() { return m_healthSystem; }
  double getHp() const { return m_healthSystem.getHp(); }
  void setHp(double hp) { m_healthSystem.setHp(hp); }
  double getHpPercentage() const { return m_healthSystem.getHpPercentage(); }
  double getInitATTRHP() const { return m_hero_data->getObjectAttr(ENM_ATTR_HP); }
  bool getWhetherHit(FightObject& attacker);
  bool getIsMianYi(int damageType, int priority);
  bool getCanBeiGongJi(int priority) const;
  void showMianYiPiaoZi(int damageType);
  void hurtSkills(Skill& skill, FightObject& attacker);
  // From a state or a partner: with a test of immunity of its own, and without flinching.
  void heroSpecialDamage(Hit hit, bool showImmune = true);
  void heroDamage(const Hit& hit) { m_healthSystem.heroDamage(hit); }
  // The hit, with the HP that it has really taken.
  virtual void finishHeroDamage(const Hit& hit);
  // For a skill with lifesteal: the attacker heals by his share of this damage.
  void attackerVampire(const Skill& skill, FightHero& attacker, double baseDamage);
  void treatmentSkills(Skill& skill, FightObject& healer);
  void heroHp(double value, bool isVampire = false) { m_healthSystem.heroHp(value, isVampire); }
  void heroHpRecover();
  void heroZhuDongJiLengQueRecover();
  void setBreakHurtanim();
  void addShield(FuJiaZhuangTai* state, double hp, int effectId);
  void removeShield();
  Shield* shield() const { return m_shield.get(); }
  double getHuDunHp() const;  // -1 without a shield
  double getWuXingJiaCheng() const;
  double getWuXingJianYi(int element) const;

  // --- death, revival, summons ---
  bool getTargetIsDie() const;
  bool getTargetIsCanAttack() const override { return getHp() > 0 && !getTargetIsDie(); }
  // Dead, and no state of its own will raise it.
  bool getTargetIsDieForJieSuan() const;
  bool canRaisedWhenDies() const;
  void hpBelowZero();
  virtual void beginDying() { changeState(KaPaiJiJiangSiWangState); }
  void finishDying() { changeState(KaPaiSiWangState); }
  void kaPaiFuHuoAnim(bool showEffect);
  void EnterWanShouWuJiang();
  void ExitWanShouWuJiang();
  void kaPaiSummonAnim(double seconds);
  void removeSummonKaPai() { changeState(KaPaiSummonDisAppear); }

  // --- its own skills (FightHeroSkills.cpp) ---
  void setFreeSkill(Skill& skill) override;
  void skillShiFang(Skill& skill);
  // A tap on its head: true when the bar was full and the skill allowed.
  bool shiFangZhuDongJi();
  bool releaseSkillAnimation(Skill& skill) override;
  bool allowReleaseZhuDongJi(Skill& skill) override;
  void zhuDongSkillUpdateNuQi() override;
  // Data type 1: by a share of the bar. Else by seconds.
  void zhuDongSkillLengQue(double parameter, int dataType);
  double getActiveSkillProgressPercentage() const;
  void beginActiveSkillsPrelude();
  void endActiveSkillsPrelude();
  void zhuBeiDongJiEffectById(int effectSeqId);
  bool canFreeSkillHuodong1Check(Skill* skill) override;
  void removeHuodong1DunPai();
  void skillSelfWeiYi_qian() override;
  void skillSelfWeiYi_hou() override;
  void skillZhaoYao(Skill& skill, const std::array<int, 3>& summonIds);
  void tuDunFailCallback();

  // --- where it is and what is seen of it, in the map's space (FightHeroPlace.cpp) ---
  void kaPaiStartMove(Vec2 to, double speed = 1, float straightUpTo = 200);
  bool checkShouldSearchaTarget();
  double getSearchAttackRange(const FightHero& target) const;
  double footDistanceSquared(const FightHero& other) const;
  virtual bool isWithinTheWalls() const;
  virtual Vec2 getFootPoint() const { return position(); }
  Vec2 getHeroShadowPositionToWorldSpace() const;
  Vec2 getObjectFootPosition() const override { return getHeroShadowPositionToWorldSpace(); }
  Vec2 getHeroMidPoint() const;
  Vec2 getObjectPosition() const override { return getHeroMidPoint(); }
  virtual Vec2 getPiaoZiPosition() const;
  Rect getCollisionRegion() const;
  Rect bodyBox(float share) const;  // that share of its figure's box, about its middle
  StateHaloEffectMgr& halos() const { return *m_stateHaloEffectMgr; }
  virtual void updateZorder();
  void followSprite();
  void setThisVisible(bool visible);
  void armatureFadeOutAndNotVisible(double seconds);
  void addStateName(std::string_view name);

  bool isScheduleUpdate = false;               // the driver ticks it
  bool isZhaoHuan = false, isFenShen = false;  // summoned; an avatar
  bool dieAndStay = false;                     // removed for good
  bool m_isDieInPreRound = false;
  bool isBeSelectedTarget = false, is_trigger_parallel_skills_once = false;
  bool isUnwantedUpdateZorder = false, haveSharedLifeToHero = false;
  bool isNextNecessarilyMianYi = false, isReboundDamage = false;
  double reboundDamagePercent = 0;
  double m_zhuDongLengQueJiaCheng = 1;  // multiplies its gains of rage
  int m_wuxingSpecialRelationship = 0;  // 1: no element is stronger than its own
  int gold = 0;                         // what its death pays
  bool m_can_get_gold = true;
  FightHero* move_target = nullptr;
  float m_armature_width = 0;  // as it was readied

 protected:
  virtual void addHPSprite() { m_healthSystem.addHPSprite(); }
  // At 0 HP: true when a skill takes over and it does not die yet.
  virtual bool checkTriggerHeroDieSkill();
  virtual void heroExitFight();
  // Whom its body is to go to. When either of the two is dead: null, and it goes idle.
  FightHero* livingWeiYiTarget();
  void resetCurrentData() override;
  void afterUpdateCurrentState(const Permissions& before) override;

 private:
  void gainRage(double share, bool showNumber);
  void dropCOINSAnim();
  bool hasSelfRevival() const;
  void showCaption(std::string_view caption);
  void addMianYiSprite();
  void addBossTagSp();
  Node* bossRing() const;
  void placeRings();  // the boss's, and those of its states
  void addStateLabel();

  Ref<HeroData> m_hero_data;
  StateMachine m_stateMachine{*this};
  HealthSystem m_healthSystem{*this};
  FrameEventSystem m_eventSystem{*this};
  std::unique_ptr<StateHaloEffectMgr> m_stateHaloEffectMgr;
  Ref<Shield> m_shield;
  Ref<Label> m_stateLabel;  // in the test mode
  float m_haloWidth = 0;
  double m_fsmTime = 0, m_skillCoolDown = 0;
  bool m_isActiveSkillsRelease = false;  // in the spotlight
};

}  // namespace plorx
