#pragma once

#include <optional>

#include "battle/fighters/FightHero.h"

namespace plorx {

class SkillEffect;

// Two walls of fire that burn whoever stands in them; pulls a target out in front of himself.
class HeroLuYa : public FightHero {
 public:
  using FightHero::FightHero;
  void EnterLiHuoZhiJing();
  void ExitLiHuoZhiJing();
  void specialFrameEvent(std::string_view event, int frame) override;
  void grabTargetToFrontOfMe();
  void objectGuoChangRemoveAllStatus() override;

 private:
  void kindle();
  void burn();

  std::array<std::optional<Rect>, 2> m_fireWallSpriteRect;
};

// A ring of fire about him, and three fires on the field to which he flees from death.
class HeroQingXu : public FightHero {
 public:
  using FightHero::FightHero;
  void EnterLieHuoFenShen();
  void ExitLieHuoFenShen();
  void specialFrameEvent(std::string_view event, int frame) override;
  void setFireSourceSpriteHandle();
  void dealWithAttackMove();
  void beginDying() override;
  void objectGuoChangRemoveAllStatus() override;

 protected:
  bool checkTriggerHeroDieSkill() override;

 private:
  // Null once that fire is used up or has left the map.
  SkillEffect* fireSource(size_t slot) const;
  std::optional<size_t> firstFireSource() const;
  void putOut(size_t slot);
  bool fleeIntoFire();
  void burn();

  std::array<bool, 3> m_holdsFireSource{};
};

// Exchanges attacks and defences with his target, and back again.
class HeroWuJi : public FightHero {
 public:
  using FightHero::FightHero;
  void EnterNiXiMingGe(FightObject& target);
};

// Strikes the harder the less HP he has.
class HeroJuLiuSun : public FightHero {
 public:
  using FightHero::FightHero;
  double getAttrPhyAttack() const override { return grown(FightHero::getAttrPhyAttack()); }
  double getAttrMagAttack() const override { return grown(FightHero::getAttrMagAttack()); }

 private:
  double grown(double attack) const;
};

// Fights from afar or hand to hand, and dashes from the one to the other.
class HeroLongXuHu : public FightHero {
 public:
  using FightHero::FightHero;
  bool isFarMode() const { return m_far; }
  bool castsAlternatives() const override { return !m_far || FightHero::castsAlternatives(); }
  double getAttrAttackRange() const override;
  void specialFrameEvent(std::string_view event, int frame) override;
  void dealWithAttackMove();
  void dealWithMoveScreenEdgeEvent();
  void dealWithNearlyEvent() { takeStance(false); }
  void dealWithFarEvent() { takeStance(true); }
  void dealWithLoopStartEvent(int frame) { m_rotateStartIndex = frame; }
  void dealWithLoopEndEvent();
  void objectGuoChangRemoveAllStatus() override;

 private:
  void takeStance(bool far);

  bool m_far = true;
  int m_rotateStartIndex = 0;
};

}  // namespace plorx
