/*
 * Keeps a fighter's current HP within a limit that is read from the owner's attributes, and shows
 * changes as rising numbers and on a bar. A blow passes the shield, then the skills that can stop
 * a fatal one, and only then lowers HP, after which bar, number and owner follow in that order.
 * Damage and healing share one seat offset, so that successive numbers start at different heights.
 * Setting HP directly skips the clamping done elsewhere; entering the field brings it back under
 * the limit.
 */
#include "battle/fighters/HealthSystem.h"

#include <fmt/format.h>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/HpBar.h"
#include "battle/fighters/Shield.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/SkillSystem.h"
#include "engine/scene/Director.h"
#include "runtime/Bounded.h"
#include "tables/Random.h"

namespace plorx {

namespace {

constexpr Vec2 kRise{0, 100};

// By how much a state moves the limit; nothing for a share without a card to take it of.
std::optional<double> limitChange(int dataType, double parameter, const FightObject* attacker) {
  // An attacker is needed only for a share: parameter 500 of a caster whose first limit is 20000
  // gives 1000. Without an attacker, or with one that is no hero, the callers then change nothing.
  if (dataType == 0) return parameter;
  const FightHero* caster = attacker ? attacker->asHero() : nullptr;
  if (!caster) return std::nullopt;
  return caster->getInitATTRHP() * parameter / 10000;
}

}  // namespace

HealthSystem::HealthSystem(FightHero& owner) : m_owner(owner), m_hp(owner.getInitATTRHP()) {}

// Defined here, where HpBar is a complete type; the header only declares it.
HealthSystem::~HealthSystem() = default;

double HealthSystem::limit() const { return m_owner.getObjectAttr(ENM_ATTR_HP); }

// A limit of 0 yields 0 instead of a division by zero.
double HealthSystem::getHpPercentageFloat() const { return limit() > 0 ? m_hp / limit() : 0; }

void HealthSystem::enterWith(double hp) {
  m_hp = hp;
  m_isWounded = true;
}

// A wounded fighter with 500 HP under a limit of 400 enters with 400.
void HealthSystem::enter() { m_hp = m_isWounded ? std::min(m_hp, limit()) : limit(); }

// --- changes ---

void HealthSystem::heroDamage(Hit hit) {
  hit.hurt = std::max(0.0, hit.hurt);
  if (Shield* shield = m_owner.shield()) hit.hurt -= shield->shieldHurt(hit.hurt);
  if (hit.hurt <= 0) return;
  // The skill is asked only when the blow would take all remaining HP from a fighter not yet dead.
  // If it steps in, HP stays as it is, though the shield has already taken its part.
  if (hit.hurt >= m_hp && !m_owner.getTargetIsDie() &&
      m_owner.getSkillSystem().checkTriggerFatalInJurySkill()) {
    return;
  }
  // Number and owner get what is really lost: a blow of 450 against 300 HP counts as 300.
  hit.hurt = std::min(hit.hurt, m_hp);
  m_hp -= hit.hurt;
  updateHpProgress();
  if (hit.showNumber &&
      showNumber('-', hit.hurt, m_owner.isMyFriendCamp() ? "fen" : "hong", hit.scale)) {
    m_piaoZiSeatType = m_piaoZiSeatType == 0 ? 15 : 0;
  }
  m_owner.finishHeroDamage(hit);
}

void HealthSystem::sharedLifeHurt(const Hit& hit) {
  // A dead partner is let go first, so the whole blow falls on this fighter.
  if (m_sharedLifeHero && m_sharedLifeHero->getTargetIsDie()) resetSharedLifeHero();
  FightHero* const partner = m_sharedLifeHero;
  if (!partner) return heroDamage(hit);

  // The local partner pointer stays valid for the second share even if the first one ends the
  // link.
  const auto split = [&](double own, double partners) {
    Hit share = hit;
    share.hurt = own;
    heroDamage(share);
    share.hurt = partners;
    partner->heroSpecialDamage(share);
  };
  const double half = std::max(1.0, std::floor(hit.hurt / 2));
  // When half would kill this fighter, it keeps 1 HP and the partner takes the rest: 100 against
  // 30 HP becomes 29 here and 72 there.
  const double beyondMe = hit.hurt - m_hp + 2;
  if (m_hp > half && partner->getHp() > half) {
    split(half, half);
  } else if (m_hp < half && partner->getHp() > beyondMe) {
    split(m_hp - 1, beyondMe);
  } else {
    heroDamage(hit);
  }
}

void HealthSystem::resetSharedLifeHero() {
  if (FightHero* partner = std::exchange(m_sharedLifeHero, nullptr)) {
    partner->haveSharedLifeToHero = false;
  }
}

void HealthSystem::heroHp(double value, bool isVampire) {
  const double before = m_hp;
  m_hp = std::max(0.0, std::min(m_hp + value, limit()));
  // Counted after the cap: 200 healed at 950 of 1000 shows as 50.
  const double added = std::max(m_hp - before, 0.0);
  updateHpProgress();
  // Returning here also skips the random draw below, so this condition affects the battle's random
  // sequence.
  if ((isVampire && added == 0) || !showNumber('+', added, "lv", 1)) return;
  // A draw of the battle's own numbers, though only the place of the next text depends on it.
  m_piaoZiSeatType = m_piaoZiSeatType == 0 ? 5 + BattleRandom::getInstance().between(1, 15) : 0;
}

void HealthSystem::increaseLifeLimit(int dataType, double parameter, FightObject* attacker) {
  const std::optional<double> change = limitChange(dataType, parameter, attacker);
  if (!change) return;
  const double before = limit();
  m_owner.setObjectAttr(ENM_ATTR_HP, before + *change);
  // An amount is added to HP as well: 600 of 1000 raised by 200 becomes 800 of 1200. A share keeps
  // the percentage: raised by 500, it becomes 900 of 1500.
  if (dataType == 0) {
    m_hp += *change;
  } else if (before > 0) {
    m_hp = m_hp * limit() / before;
  }
  m_hp = std::max(0.0, std::min(m_hp, limit()));
  showLimitChange('+', dataType, parameter, "lv");
}

void HealthSystem::reductionLifeLimit(int dataType, double parameter, FightObject* attacker) {
  const std::optional<double> change = limitChange(dataType, parameter, attacker);
  if (!change) return;
  m_owner.setObjectAttr(ENM_ATTR_HP, limit() - *change);
  // HP is only capped here, not scaled: with the limit cut from 1000 to 700, 600 stays 600 and 900
  // becomes 700.
  m_hp = std::max(0.0, std::min(m_hp, limit()));
  showLimitChange('-', dataType, parameter, "hong");
  updateHpProgress();
}

// --- numbers ---

bool HealthSystem::showNumber(char sign, double amount, std::string_view font, float scale) {
  if (!m_owner.armature) return false;
  const Vec2 start = m_owner.getPiaoZiPosition() + Vec2{0, static_cast<float>(m_piaoZiSeatType)};
  FightLogicManager::getInstance().screen().piaoZi(
      m_owner, fmt::format("{}{}", sign, bounded(amount)), font, start, start + kRise, scale);
  return true;
}

void HealthSystem::showLimitChange(char sign, int dataType, double parameter,
                                   std::string_view font) {
  if (!m_owner.armature) return;
  const Vec2 start = m_owner.getPiaoZiPosition();
  // Ten-thousandths become whole percent, rounded down: 1250 shows as 12%.
  const int shown = bounded(std::floor(dataType == 0 ? parameter : parameter / 100));
  FightLogicManager::getInstance().screen().lifeLimitPiaoZi(
      m_owner, fmt::format("HP{}{}{}", sign, shown, dataType == 0 ? "" : "%"), font, start,
      start + kRise);
}

// --- bars ---

void HealthSystem::addHPSprite() {
  if (m_bar) return;
  // Must come before the bar is made, which takes its first percentage from the HP set here.
  enter();
  m_bar = make<HpBar>(m_owner.isMyFriendCamp(), static_cast<float>(getHpPercentage()));
  followHPSprite();
  FightLogicManager::getInstance().gameLayer().addChildonBackground(m_bar);
}

void HealthSystem::update(double delta) {
  m_followTime += delta;
  if (m_followTime >= FSM_TICK_INTERVAL) {
    m_followTime = 0;
    followHPSprite();
  }
  // It follows in steps, and is drawn where it belongs in between.
  if (m_bar && Director::get().renderer()) {
    // The offset is the fighter's drawn place less the bar's last position: at 112 with the bar
    // left at 100, it is drawn 12 further on.
    const float lift = m_owner.armature ? m_owner.armature->drawOffset().y : 0;
    m_bar->setDrawOffset(m_owner.getPiaoZiPosition() + m_owner.drawOffset() + Vec2{0, lift} -
                         m_bar->position());
  }
}

void HealthSystem::followHPSprite() {
  if (!m_bar) return;
  m_bar->setPosition(m_owner.getPiaoZiPosition());
  m_bar->setDrawOffset(m_owner.drawOffset());
  m_bar->setLocalZ(m_owner.localZ());
}

void HealthSystem::updateHpProgress() {
  if (m_bar) m_bar->show(static_cast<float>(getHpPercentage()));
  if (m_owner.isMyFriendCamp() && !m_owner.isSummonObject()) {
    FightLogicManager::getInstance().screen().setHeroHp(m_owner);
  }
}

void HealthSystem::setOutsideBattlefield(Vec2 place) {
  // This place lasts only until followHPSprite next runs, which update does at every step.
  if (!m_bar) return;
  m_bar->setPosition(place);
  m_bar->setDrawOffset({});
}

void HealthSystem::setHPVisible(bool visible) {
  if (m_bar) m_bar->setVisible(visible);
}

void HealthSystem::remove() {
  // The member is cleared before the removal, so later calls find no bar, while the local
  // reference keeps it alive until done.
  if (const Ref<HpBar> bar = std::exchange(m_bar, nullptr)) bar->removeFromParent();
}

}  // namespace plorx
