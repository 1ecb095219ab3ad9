#pragma once

#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class FightHero;
class FightObject;
class HpBar;
class Skill;

// One blow on its way to a fighter's HP.
struct Hit {
  double hurt = 0;
  FightObject* attacker = nullptr;
  Skill* skill = nullptr;
  bool playHurt = false;  // the target flinches
  float scale = 1;        // of the number
  bool showNumber = true;
};

// A fighter's HP, and all that shows them. Their limit is the fighter's attribute.
class HealthSystem {
 public:
  explicit HealthSystem(FightHero& owner);
  ~HealthSystem();

  double getHp() const { return m_hp; }
  // Quietly: the bars follow at the next change.
  void setHp(double hp) { m_hp = hp; }
  // It comes wounded. All others come with all their HP.
  void enterWith(double hp);
  // Gives it the HP that it comes with, by its limit as it is now.
  void enter();
  double getHpPercentageFloat() const;
  double getHpPercentage() const { return getHpPercentageFloat() * 100; }

  // The shield first; then a skill may ward off a fatal blow; the fighter is told of what is lost.
  void heroDamage(Hit hit);
  // The same, shared with the partner when there is one.
  void sharedLifeHurt(const Hit& hit);
  void heroHp(double value, bool isVampire = false);
  // Data type 0: by an amount. Else by ten-thousandths of the first limit of the attacker, a card.
  void increaseLifeLimit(int dataType, double parameter, FightObject* attacker);
  void reductionLifeLimit(int dataType, double parameter, FightObject* attacker);
  void setSharedLifeHero(FightHero* partner) { m_sharedLifeHero = partner; }
  void resetSharedLifeHero();

  // --- the bar over the fighter; each does nothing without one ---
  // The fighter enters with it.
  void addHPSprite();
  HpBar* bar() const { return m_bar.get(); }
  void update(double delta);
  void followHPSprite();
  void updateHpProgress();
  void setOutsideBattlefield(Vec2 place);
  void moveHPSpriteOutScreen() { setOutsideBattlefield({3000, 0}); }
  void setHPVisible(bool visible);
  void remove();

 private:
  double limit() const;
  // False for a fighter who is not on the field yet.
  bool showNumber(char sign, double amount, std::string_view font, float scale);
  void showLimitChange(char sign, int dataType, double parameter, std::string_view font);

  FightHero& m_owner;
  double m_hp;
  bool m_isWounded = false;  // it enters with the HP that it has
  Ref<HpBar> m_bar;
  FightHero* m_sharedLifeHero = nullptr;
  int m_piaoZiSeatType = 0;  // how far the next number starts above the last
  double m_followTime = 0;
};

}  // namespace plorx
