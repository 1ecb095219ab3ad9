/*
 * Moves, hides, fades or marks a fighter when a state of certain abnormal kinds enters, and puts
 * him back when it leaves. One table pairs each kind with a step for the entry and one for the
 * exit, and a single runner finds the bearer and calls the matching step. Timed moves take their
 * length from what is left on the state's clock, so the clock must be set before the entry. The
 * signs over a sleeping or poisoned fighter keep themselves going: each asks the bearer's
 * StateSystem whether the kind is still there, so they need no exit step.
 */
#include "battle/states/AbnormalStateEffects.h"

#include <algorithm>

#include "battle/effects/EffectPictures.h"
#include "battle/effects/SkillAnimHelper.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/Sway.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "battle/states/StateSystem.h"
#include "tables/Random.h"
#include "tables/SkillIds.h"

namespace plorx {
namespace {

using State = const FuJiaZhuangTai;

constexpr int kLiftTag = State_JiFei;

// Milliseconds become seconds, so 1500 gives 1.5. A clock already below zero gives 0, as no action
// can have a negative length.
double secondsOf(State& state) { return std::max(0.0, state.getStatusTime() / 1000); }

// Away from the attacker, as far as the nearer edge of the window allows.
float wayBack(State& state, const FightHero& bearer, float most) {
  const float x = bearer.convertToWorldSpace(bearer.armature->position()).x;
  // With a window 1000 wide, x at 900 and an armature 120 wide, the room is 100 - 60 = 40, and a
  // push of at most 100 becomes 40.
  const float room = std::min(std::abs(kWorldSize.width - x), x) - bearer.m_armature_width * 0.5f;
  // Reads the attacker's card without a test, so callers must have made sure that there is one.
  const bool left = bearer.getFootPoint().x < state.getAttackerCard()->getFootPoint().x;
  return std::min(room, most) * (left ? -1.f : 1.f);
}

void knockBack(State& state, FightHero& bearer) {
  if (!state.getAttackerCard()) return;
  bearer.setBreakHurtanim();
  // The hurt animation is broken off even for a bearer who cannot be pushed; only the movement is
  // withheld.
  if (bearer.imRepel || bearer.isWall()) return;
  const ActionRef push = action::moveBy(secondsOf(state), {wayBack(state, bearer, 100), 0});
  push->setTag(REPELACTIONTAG);
  bearer.runAction(push);
}

void toss(State& state, FightHero& bearer) {
  if (!state.getAttackerCard()) return;
  const float way = wayBack(state, bearer, 120);
  const Vec2 top{way / 2, way / 2};
  bearer.runAction(action::bezierBy(secondsOf(state), top, top, {way, 0}));
}

// Serves both as the exit of State_JiFei and as the first step of knockUp, so that a second lift
// does not add to one still running.
void putDown(State&, FightHero& bearer) {
  // A state that ends early must not go on lifting.
  bearer.armature->stopActionByTag(kLiftTag);
  land(bearer);
  bearer.isUnwantedUpdateZorder = false;
}

// Raises the armature, not the bearer himself, by 8 jumps of 20, so 160 in all, within the first
// 80% of the state's time. A state of 2 seconds waits 2 * 0.8 / 8 = 0.2 seconds before each jump.
// After each one followLift is told the same height.
void knockUp(State& state, FightHero& bearer) {
  constexpr int kSteps = 8;
  constexpr float kStep = 20;
  bearer.setBreakHurtanim();
  putDown(state, bearer);
  // Must come after putDown, which clears this flag.
  bearer.isUnwantedUpdateZorder = true;
  const ActionRef lift =
      action::repeat(action::sequence({action::delay(secondsOf(state) * 0.8 / kSteps),
                                       action::moveBy(0, {0, kStep}),
                                       action::call([&bearer] { followLift(bearer, kStep); })}),
                     kSteps);
  lift->setTag(kLiftTag);
  bearer.armature->runAction(lift);
}

// Asked anew before each sign, because the sign's callback may run after the state or the armature
// has gone. The armature is tested first, as bubble goes on to read its z order.
bool suffers(const FightHero& bearer, AbnormalKind kind) {
  return bearer.armature && bearer.getStateSystem().getStateByAbnormalId(abnormalId(kind));
}

// Each sign calls up the next, for as long as he sleeps.
void snore(FightHero& bearer) {
  if (!suffers(bearer, State_HunShui)) return;
  const Ref<Sprite> sign = effectSprite("ty_hs.png");
  sign->setPosition(bearer.getArmatureOverHeadPosition());
  sign->setScale(0.5f);
  bearer.addChild(sign);
  const Vec2 drift{bearer.armatureIsFlip() ? 30.f : -30.f, 30};
  // The next sign starts after the first 0.5 seconds, while this one still needs 0.5 to fade, so
  // two overlap. Once the state has gone the next call returns at once and the chain ends.
  sign->runAction(action::sequence(
      {action::together({action::moveBy(0.5, drift), action::scaleTo(0.5, 2)}),
       action::call([&bearer] { snore(bearer); }), action::fadeOut(0.5), action::removeSelf()}));
}

// Likewise. Where a bubble rises is drawn from the battle's own numbers.
void bubble(FightHero& bearer) {
  if (!suffers(bearer, State_ZhongDu)) return;
  // Gives 1 to 35 to either side and never 0: a draw of 2 and then 10 makes -10. Each bubble takes
  // four numbers from the shared BattleRandom, so a change in their count shifts what later draws
  // get.
  const auto offset = [] {
    BattleRandom& random = BattleRandom::getInstance();
    const int sign = random.between(1, 2) == 1 ? 1 : -1;
    return static_cast<float>(sign * random.between(1, 35));
  };
  const Ref<Sprite> drop = effectSprite("ty_zhongdu.png");
  drop->setPosition(bearer.getArmatureAttackPosition() + Vec2{offset(), offset()});
  drop->setScale(0.1f);
  drop->setTag(State_ZhongDu);
  bearer.addChild(drop, bearer.armature->localZ());
  drop->runAction(
      action::sequence({action::together({action::scaleTo(0.5, 3), action::fadeOut(0.5)}),
                        action::call([&bearer] { bubble(bearer); }), action::removeSelf()}));
}

// Undoes the hiding done at the entry of State_FangZhu. The row's useTyEffect picks the manner: 1
// plays an effect and lands him first, 3 fades him in afterwards, and other values just show him.
void comeBack(State& state, FightHero& bearer) {
  enum { kWithEffect = 1, kFadingIn = 3 };
  if (state.row().useTyEffect == kWithEffect) {
    SkillAnimHelper::addSkillAnimInHeroWithEffectSeqId(EFFECT_ID_FANGZHU_AFTER, &bearer);
    land(bearer);
  }
  bearer.setThisVisible(true);
  if (state.row().useTyEffect == kFadingIn) {
    bearer.armature->armatureFadeIn(0.5);
    // His death ends the state, too, and must not be undone by it.
    if (bearer.getTargetIsCanAttack()) bearer.startDaiJi();
  }
}

// The opacity is a template argument so that each value yields a plain function for the table: 150
// at the entry, 255 at the exit.
template <int opacity>
void fade(State&, FightHero& bearer) {
  bearer.armature->runAction(action::fadeTo(0.5, opacity));
}

void lookNormal(State&, FightHero& bearer) { bearer.armature->setNormalState(); }

// Either step may be null, and run then skips it.
struct Effect {
  AbnormalKind kind;
  void (*enter)(State& state, FightHero& bearer);
  void (*exit)(State& state, FightHero& bearer) = nullptr;
};

// A kind without a row here changes nothing. The lambdas must stay free of captures, since only
// such ones convert to the function pointers that Effect holds.
constexpr Effect kEffects[] = {
    {State_JiTui, knockBack},
    {State_TiaoFei, toss},
    {State_JiFei, knockUp, putDown},
    {State_HunShui, [](State&, FightHero& bearer) { snore(bearer); }},
    {State_ZhongDu, [](State&, FightHero& bearer) { bubble(bearer); }},
    {State_FangZhu, [](State&, FightHero& bearer) { bearer.setThisVisible(false); }, comeBack},
    {State_Invisible, fade<150>, fade<255>},
    {State_ShiHua, [](State&, FightHero& bearer) { bearer.armature->setstoneState(); }, lookNormal},
    {State_YiDongJianSu, nullptr, lookNormal},
    {State_GongJiJianSu, nullptr, lookNormal},
};

// The pointer to member chooses between the enter and the exit column, which have the same type. A
// treasure is no hero and has nothing to move, so it returns early.
void run(State& state, decltype(Effect::enter) Effect::* step) {
  FightHero* bearer = state.getTarget().asHero();
  if (!bearer || !bearer->armature) return;
  for (const Effect& effect : kEffects) {
    if (abnormalId(effect.kind) == state.getAbnormalStateId() && effect.*step) {
      (effect.*step)(state, *bearer);
    }
  }
}

}  // namespace

void addAbnormalStateEffect(const FuJiaZhuangTai& state) { run(state, &Effect::enter); }

// FuJiaZhuangTai calls the entry only for a bearer who can be attacked, but the exit without that
// test. The exit steps must therefore bear an entry that did not run.
void delAbnormalStateEffect(const FuJiaZhuangTai& state) { run(state, &Effect::exit); }

}  // namespace plorx
