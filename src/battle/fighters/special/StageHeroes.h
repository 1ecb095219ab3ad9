#pragma once

#include "battle/fighters/FightHero.h"

namespace plorx {

// A city's wall. It has no bar: it crumbles in two steps, at half and at a fifth of its HP.
class HeroWall : public FightHero {
 public:
  using FightHero::FightHero;

  int wallState() const { return m_wallState; }
  bool isWall() const override { return true; }
  bool isWithinTheWalls() const override { return false; }
  bool setAnimation(std::string_view name, int skillPriority = 0) override;
  void finishHeroDamage(const Hit& hit) override;
  void afterDieAnim() override { setAnimation("wait4"); }
  bool canFreeSkillHuodong1Check(Skill* /*skill*/) override { return false; }
  void updateZorder() override { setLocalZ(2); }
  Vec2 getFootPoint() const override { return getHeroMidPoint(); }
  Vec2 getPiaoZiPosition() const override { return getHeroMidPoint() + Vec2{30, 50}; }

 protected:
  void addHPSprite() override;
  void heroExitFight() override;
  void onExit() override { stopCrumbling(); }

 private:
  void crumble();
  void checkHurt(double hurt);
  void stopCrumbling();

  int m_wallState = 1;
  int m_soundId = 0;
};

// Blows up in the movement of its death.
class ExplodingHero : public FightHero {
 public:
  using FightHero::FightHero;
  void specialFrameEvent(std::string_view event, int frame) override;
  virtual void skillDeathBlew() = 0;

 protected:
  // Shows the skill's effects; a later frame of the movement deals its damage.
  void blowUpWith(int skillId);
};

enum BoxType { BOX_TREASURE = 0, BOX_INIT = 1010, BOX_TIMING, BOX_ICE, BOX_POISON, BOX_FIRE };

// A chest that is fought in the chest stages. It stands still.
class HeroBox : public ExplodingHero {
 public:
  using ExplodingHero::ExplodingHero;
  int getBoxType() const { return getHeroData().m_boxType; }
  void fightObjectReadyForFight(bool isAddObserver = true) override;
  void skillDeathBlew() override;

 protected:
  void initCurrentData() override;

 private:
  bool hasBackGroundAnim() const { return getBoxType() >= BOX_TIMING && getBoxType() <= BOX_FIRE; }
};

class HeroCaiYunSummon : public ExplodingHero {
 public:
  using ExplodingHero::ExplodingHero;
  void skillDeathBlew() override;
};

// The giant of the tutorial's first battle. He never flinches.
class HeroGuideXingTian : public FightHero {
 public:
  using FightHero::FightHero;
  void fightObjectReadyForFight(bool isAddObserver = true) override;

 protected:
  void initCurrentData() override;
};

}  // namespace plorx
