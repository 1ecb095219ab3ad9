#pragma once

#include "battle/fighters/FightHero.h"

namespace plorx {

// A fighter that puts others on the field while one of its skills lasts.
class HeroHuaShen : public FightHero {
 public:
  using FightHero::FightHero;

  // Dismisses them, the newest first.
  void cleanSummonKaPai();
  int getAliveHuaShenHeroNum() const override;

 protected:
  // Puts one on the field and into the list.
  void enlist(FightHero& hero, Vec2 place);

  std::vector<FightHero*> m_huaShenHeroArr;  // the oldest first
};

// Three weaker copies of himself; a cloud whose lightning strikes whoever stands below.
class HeroLaoZi : public HeroHuaShen {
 public:
  using HeroHuaShen::HeroHuaShen;
  void EnterYiQiSanQing(double multiplier);
  void ExitYiQiSanQing();
  void specialFrameEvent(std::string_view event, int frame) override;
  void afterAttackTxArmature() { m_lightningTimes = 0; }
  void skillZiQiDongLai();

 private:
  Ref<HeroData> avatarCard() const;

  int m_lightningTimes = 0;
};

// A beast fights on in his place when he falls.
class HeroMoLiShou : public HeroHuaShen {
 public:
  using HeroHuaShen::HeroHuaShen;
  void specialFrameEvent(std::string_view event, int frame) override;
  void skillBuSiXiongMing();
  void EnterBuSiXiongMing(int summonId);
  void ExitBuSiXiongMing();
};

// Clay figures around the foremost enemy.
class HeroNvWa : public HeroHuaShen {
 public:
  using HeroHuaShen::HeroHuaShen;
  // Of the count, whole figures are made: at least one, at most five.
  void EnterXiTuHuaXing(double count, int summonId, Skill& skill);
  void ExitXiTuHuaXing() { cleanSummonKaPai(); }
};

// Hides behind three doubles of earth, and raids from below the ground.
class HeroTuXingSun : public HeroHuaShen {
 public:
  using HeroHuaShen::HeroHuaShen;
  void EnterHuaTuFenShen(int summonId);
  void ExitHuaTuFenShen();
  void skillTuDunQiXi();
  void skillSelfWeiYi_qian() override { stepOnTarget(); }
  void specialFrameEvent(std::string_view event, int frame) override;
  void skillSelfWeiYi_qian_tuxingsun();
  void skillSelfWeiYi_hou() override;
  void armaturePauseEvent(bool isWait) override;
  // He comes up again.
  void removeSkillAnimCallBack();

 private:
  bool stepOnTarget();
};

// Takes his target's shape; what that body suffers, he suffers.
class HeroYangJian : public HeroHuaShen {
 public:
  using HeroHuaShen::HeroHuaShen;
  void EnterBaJiuXuanGongSkill(std::string_view armatureName, int cardId);
  void ExitBaJiuXuanGongSkill();

 private:
  void updateHp();
};

}  // namespace plorx
