/*
 * Strips a fighter of states, skills and attributes, then gives it the few values that tests count
 * on.
 */
#include "SkillFixture.h"

#include "battle/scene/GameLayer.h"

namespace plorx {

void SkillFixture::makePlain(FightHero& hero, float x) {
  hero.startDaiJi();
  hero.stopAllActions();
  hero.objectForceRemoveAllStatus();
  // Cleared before the skills go, so that it is not left pointing at one of them.
  hero.currentSkill = nullptr;
  hero.getSkillSystem().removeAllSkill();
  for (int attribute = 1; attribute <= ENM_ATTR_NOW_MAX; ++attribute) {
    hero.setObjectAttr(attribute, 0);
  }
  hero.setObjectAttr(ENM_ATTR_HP, kHp);
  hero.setObjectAttr(ENM_ATTR_HIT, 10000);
  hero.setAttrAttackRange(5000);
  hero.setHp(kHp);
  hero.getHeroData().wuXing = 1;
  hero.getHeroData().wuXingJianMian.fill(1);
  hero.setPosition(battle().gameLayer().getConvertToBgSpace({x, 260}));
}

}  // namespace plorx
