/*
 * Drives a fighter through a table with one row for each state: its permissions and up to three
 * functions, for entry, tick and exit. A change stops the old state's steps, runs its exit, has
 * the fighter work out its permissions and then runs the new entry. The functions act on the
 * fighter directly and may change its state in turn: from idle it seeks a target, walks until that
 * is in reach and idles again, where the tick lets it strike.
 */
#include "battle/fighters/StateMachine.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/Sway.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/StateSystem.h"
#include "runtime/QKAudioManager.h"

namespace plorx {

namespace {

FightLogicManager& battle() { return FightLogicManager::getInstance(); }

void stopWalk(FightHero& hero) { hero.stopActionByTag(WALKACTIONTAG); }

// The point of the map at that x of the window, as high as the fighter stands.
Vec2 level(const FightHero& hero, float windowX) {
  return battle().gameLayer().getConvertToBgSpace({windowX, hero.position().y});
}

// Steps of the figure that end with the state that starts them.
void runWhileInState(FightHero& hero, std::vector<ActionRef> steps) {
  const ActionRef all = action::sequence(std::move(steps));
  // By this tag changeState finds the steps and stops them, so a delayed call cannot act on a
  // later state.
  all->setTag(BEHAVIOURACTIONTAG);
  hero.armature->runAction(all);
}

ActionRef thenIdle(FightHero& hero) {
  return action::call([&hero] { hero.startDaiJi(); });
}

// --- walks ---

void enterField(FightHero& hero) {
  // The state is entered all the same, but starts no walk.
  if (battle().levelType == fight_type_huodong1 && hero.isMyFriendCamp()) return;
  const auto sign = static_cast<float>(campSign(hero.getObjectCamp()));
  hero.kaPaiStartMove(level(hero, sign * (kWorldSize.width + 100)), 1.4);
}

void walkToNextWave(FightHero& hero) {
  hero.heroHpRecover();
  hero.heroZhuDongJiLengQueRecover();
  hero.kaPaiStartMove(level(hero, kWorldSize.width + 400), 1.6);
  hero.removeSkillTargetCache();
}

void runIn(FightHero& hero) {
  hero.setPosition(level(hero, kWorldSize.width * 0.5f - 600));
  hero.kaPaiStartMove(level(hero, kWorldSize.width + 140));
}

void flee(FightHero& hero) { hero.kaPaiStartMove(level(hero, kWorldSize.width + 500)); }

void fled(FightHero& hero, KaPaiState) { hero.health().moveHPSpriteOutScreen(); }

void walkToNextChest(FightHero& hero) {
  // With no chest left the fighter stays where it is.
  if (const FightHero* chest = TeamManager::getMinDistanceHero(hero, battle().enemyBoxArray)) {
    hero.kaPaiStartMove(chest->getFootPoint());
  }
}

// --- waiting and seeking ---

void idle(FightHero& hero) {
  hero.move_target = nullptr;
  stopWalk(hero);
  // This may send the fighter on to another state, hence the check before the waiting movement,
  // which would otherwise replace that state's own.
  if (hero.getHp() <= 0) hero.hpBelowZero();
  if (hero.isKaPaiState(KaPaiDaiJiState)) hero.setAnimation("wait");
}

void seekOrStrike(FightHero& hero) {
  if (hero.getHp() <= 0) {  // a last skill has gone off without a movement, and saved nothing
    hero.hpBelowZero();
  } else if (hero.checkShouldSearchaTarget()) {
    hero.changeState(KaPaiSeacherTargetState);
  } else {
    hero.updateFreeSkill();
  }
}

void seekOrIdle(FightHero& hero) {
  // Leaves the opening state on its first tick, whichever way the search goes.
  hero.changeState(hero.checkShouldSearchaTarget() ? KaPaiSeacherTargetState : KaPaiDaiJiState);
}

void seek(FightHero& hero) {
  // Back to idle, whose tick will look for a target again.
  if (!hero.move_target) return hero.startDaiJi();
  const double range = hero.getSearchAttackRange(*hero.move_target);
  // Kept squared because the tick compares squared distances: a range of 300 is held as 90000.
  hero.stateMachine().searchRangeSquared = range * range;
  hero.kaPaiStartMove(hero.move_target->getFootPoint(), 1,
                      std::min(200.f, static_cast<float>(range)));
}

void stopWhenInReach(FightHero& hero) {
  // Relies on seek, which leaves this state at once when there is no target.
  const FightHero& target = *hero.move_target;
  if (target.getTargetIsDie() ||
      hero.footDistanceSquared(target) < hero.stateMachine().searchRangeSquared) {
    // Idling stops the walk and forgets the target; whether to strike or seek again is for its
    // tick to decide.
    hero.startDaiJi();
  }
}

void startFight(FightHero& hero) {
  stopWalk(hero);
  hero.getSkillSystem().releaseAdmissionEventToAllSkill();
}

void stand(FightHero& hero) {
  stopWalk(hero);
  hero.setAnimation("wait");
  hero.canFreeSkillHuodong1Check(nullptr);
}

void cheer(FightHero& hero) {
  hero.removeHuodong1DunPai();
  stopWalk(hero);
  hero.setAnimation("victory");
}

void crumble(FightHero& hero) { hero.setAnimation("change"); }

// --- attacks and hits ---

void castPassive(FightHero& hero) {
  stopWalk(hero);
  hero.zhuBeiDongJiEffectById(EFFECT_ID_BEIDONGJI);
}

void castActive(FightHero& hero) {
  stopWalk(hero);
  hero.beginActiveSkillsPrelude();
}

// The common exit of the normal, passive, active and counter attacks, run also when a hit or death
// breaks them off.
void endAttack(FightHero& hero, KaPaiState next) {
  hero.endActiveSkillsPrelude();
  hero.getSkillSystem().setCardStateData(0);
  // A movement that is broken off never reaches the frame that brings the body back. A child skill
  // goes on from where its parent has taken it.
  if (next == KaPaiBeiDongJiNengGongJi) return;
  // Stopped before the position is looked at, as a running trip would go on moving the body after
  // it was brought back.
  hero.armature->stopMoveAction();
  hero.eventSystem().forgetSpin();
  if (hero.armature->position() != Vec2{}) hero.skillSelfWeiYi_hou();
}

void flinch(FightHero& hero) {
  stopWalk(hero);
  hero.setAnimation("hurt");
}

void freeze(FightHero& hero) {
  stopWalk(hero);
  hero.heroArmaturePause(true);
}

void thawWhenAllowed(FightHero& hero) {
  // Asked on each tick, so the fighter stays frozen until the flag allows movement again.
  if (hero.dongHua) hero.startDaiJi();
}

// As an exit this runs however the freeze ends, so a fighter who dies frozen can still play its
// death.
void thaw(FightHero& hero, KaPaiState) { hero.armature->resumeAnimation(); }

// --- death and what comes after ---

void awaitRescue(FightHero& hero) {
  stopWalk(hero);
  hero.heroArmaturePause(false);
}

void checkRescue(FightHero& hero) {
  // Nothing is decided while the fighter has actions running or states pending, since either may
  // still bring HP back.
  if (hero.runningActions() > 0 || !hero.getStateSystem().pendingStates().empty()) return;
  if (hero.getHp() > 0) {
    hero.startDaiJi();
  } else {
    // Only now, with nothing left to wait for, does the death begin.
    hero.beginDying();
  }
}

void die(FightHero& hero) {
  hero.setHp(0);
  hero.removeListen();
  hero.removeSkillTargetCache();
  hero.removeHuodong1DunPai();
  hero.stopAllActions();
  // Down to 80% of full opacity. It carries no behaviour tag, so the change to the next state does
  // not stop it.
  hero.armature->runAction(action::fadeTo(0.5, 204));
  land(hero);
  hero.getSkillSystem().initAllSkillLengQueTime();
  // Its head's button stays shut from now on: the tick finds no rage and no permission.
  if (hero.isMyFriendCamp() && !hero.isSummonObject()) battle().screen().setHeroDieIcon(hero);
  hero.setAnimation("death");
  QKAudioManager::sharedAudioManager().playeEffect(hero.getHeroData().m_deathVoice);
  // Told last, when HP, listeners and cooldowns are already settled.
  battle().afterHeroDie(hero);
}

void lieDead(FightHero& hero) {
  // A revival gives the depth by map position back in rise.
  hero.setLocalZ(3);
  if (hero.getHeroData().death_hide && !hero.isWall()) {  // its ruin stays
    hero.listenerFightEnd();
    // A revival within these 1.5 seconds stops the steps by their tag, and with them the removal.
    // A summon is cleaned up as well as removed.
    runWhileInState(hero, {action::fadeOut(1.5), action::call([&hero] {
                             if (hero.isSummonObject()) return hero.removeAndCleanKaPai();
                             hero.removeKaPai();
                           })});
  }
  hero.afterDieAnim();
}

// Runs in the middle of the revival, while the body is faded out, so the change of movement is not
// seen.
void rise(FightHero& hero) {
  hero.addAllObserver();
  hero.getSkillSystem().resetAllSkillLengQueTime();
  hero.triggerSkill4();
  // This may change the state, so what follows is only for a fighter that is still reviving.
  battle().getTeamManager().renewAuras(hero);
  if (!hero.isKaPaiState(KaPaiFuHuoZhongState)) return;  // an aura has a movement of its own
  hero.setAnimation("wait");
  hero.setLocalZ(depthOnMap(hero.getHeroShadowPositionToWorldSpace().y));
}

void revive(FightHero& hero) {
  // The skill becomes usable again with each revival.
  if (Skill* longLife = hero.getSkillById(SK_WanShouWuJiang)) longLife->canUseWanShouWuJiang = true;
  hero.stopAllActions();
  // The body is a node of its own, and the fade begun at death may still be running on it.
  hero.armature->stopAllActions();
  hero.setThisVisible(true);
  // Out in 1 second, unseen for 0.1 while it rises, in over 0.4 and a pause of 0.6: idle after 2.1
  // seconds in all.
  runWhileInState(hero,
                  {action::fadeOut(1), action::delay(0.1), action::call([&hero] { rise(hero); }),
                   action::fadeIn(0.4), action::delay(0.6), thenIdle(hero)});
}

// Also when it is cut short.
void revived(FightHero& hero, KaPaiState) {
  // Cut short in its first 1.1 seconds, the revival has not reached rise, so the listening is
  // restored here. After a full one this is the second call.
  hero.addAllObserver();
  hero.armature->setOpacity(255);
  hero.health().updateHpProgress();
}

// --- summons ---

void appear(FightHero& hero) {
  // Whoever starts this state must set the time beforehand; it is 0 by default.
  const double seconds = hero.stateMachine().summonSeconds;
  hero.armature->setScale(0.1f);
  hero.armature->setOpacity(0);
  runWhileInState(hero, {action::together({action::fadeIn(seconds), action::scaleTo(seconds, 1)}),
                         thenIdle(hero)});
}

// Also when a hit cuts it short.
void appeared(FightHero& hero, KaPaiState) {
  hero.armature->setScale(1);
  hero.armature->setOpacity(255);
}

void disappear(FightHero& hero) {
  stopWalk(hero);
  if (hero.getArmatureName() == "kp153_") {  // the clay figures crumble
    hero.setAnimation("disappear");
    return;
  }
  hero.zhuBeiDongJiEffectById(EFFECT_ID_REMOVE_SUMMON);
  // Apart from death, no state can follow this one, so nothing else cuts the fade and the removal
  // short.
  runWhileInState(hero,
                  {action::fadeOut(0.5), action::call([&hero] { hero.removeAndCleanKaPai(); })});
}

// A function left null means that the state does nothing at that point. The exit learns the state
// to come, because an attack that leads into a child skill must not bring the body back.
struct Behaviour {
  std::string_view label;
  PermissionRow permissions;
  void (*enter)(FightHero&) = nullptr;
  void (*tick)(FightHero&) = nullptr;
  void (*exit)(FightHero&, KaPaiState next) = nullptr;
};

// Walk; release (active, passive, normal); their clocks; be hit by them; counter, search, states.
constexpr PermissionRow kFree{"1 111 111 111 111"};
// Busy fighters can be hit and their clocks run, but they neither walk nor search for a target.
constexpr PermissionRow kBusy{"0 111 111 111 101"};
// On the way only the clock of the active skill runs, and nobody can be hit.
constexpr PermissionRow kWalking{"1 000 100 000 001"};
// Can be hit but releases nothing, and the clock of the active skill stands still.
constexpr PermissionRow kChanging{"0 000 011 111 001"};
constexpr PermissionRow kOut{"0 000 000 000 001"};  // the states that revive tick on the dead

// By KaPaiState.
constexpr Behaviour kBehaviours[KaPaiStateCount] = {
    {"", kFree},
    {"卡牌入场", kFree, enterField},
    {"待机", kFree, idle, seekOrStrike},
    {"移动", kFree, seek, stopWhenInReach},
    {"受攻击", kBusy, flinch},
    {"普攻", kBusy, stopWalk, nullptr, endAttack},
    {"被动技", kBusy, castPassive, nullptr, endAttack},
    // A tap cannot waste a bar that has filled again.
    {"主动技", {"0 011 111 111 001"}, castActive, nullptr, endAttack},
    {"将死", kOut, die},
    {"死亡", kOut, lieDead},
    {"胜利", kOut, cheer},
    {"过场", kWalking, walkToNextWave},
    {"皮修逃跑", kWalking, flee, nullptr, fled},
    {"卡牌站定状态", kOut, stand},
    {"皮修入场", kWalking, runIn},
    {"PX卡牌入场", kOut},
    {"宝箱前进", kWalking, walkToNextChest},
    {"活动一入场", kWalking},
    {"复活无敌", kOut},
    {"反击技能攻击", {"0 111 111 111 001"}, nullptr, nullptr, endAttack},
    {"复活中", {"0 000 011 000 001"}, revive, nullptr, revived},
    {"禁锢", kBusy, freeze, thawWhenAllowed, thaw},
    {"开始战斗_入场完", kFree, startFight, seekOrIdle},
    {"城墙切换状态", kChanging, crumble},
    // The rescue must be able to play its movement.
    {"特殊待机", {"0 111 000 000 101"}, awaitRescue, checkRescue},
    {"召唤卡牌出现中", kChanging, appear, nullptr, appeared},
    {"召唤卡牌消失中", kOut, disappear},
};

}  // namespace

// The state is the index, so the rows must keep the order of the enum, and a new state needs its
// row at the same place.
PermissionRow KaPaiStateData(KaPaiState state) { return kBehaviours[state].permissions; }

bool StateMachine::mayEnter(KaPaiState state) const {
  // The exits and entries use the body without asking whether it is there.
  if (!m_owner.armature) return false;
  // Asked before the other rules, so death reaches even a fighter who is leaving or marked to
  // stay.
  if (state == KaPaiSiWangState) return true;
  // The mark to stay also bars revival, which the next rule would allow.
  if (m_owner.dieAndStay || m_current == KaPaiSummonDisAppear) return false;
  return !m_owner.getTargetIsDie() || state == KaPaiFuHuoZhongState ||
         state == KaPaiSummonDisAppear;
}

bool StateMachine::changeState(KaPaiState state) {
  // A state is not entered anew: a second hit does not restart the flinch.
  if (state == m_current || !mayEnter(state)) return false;
  // Before the exit, so that no step of the old state runs on over what the exit puts right.
  m_owner.armature->stopActionByTag(BEHAVIOURACTIONTAG);
  if (const auto exit = kBehaviours[m_current].exit) exit(m_owner, state);
  m_current = state;
  // It comes after m_current is set, since the new state's row decides. If it changes the state,
  // that inner call has already run its own entry.
  m_owner.getCurrentData();
  // The new permissions may have sent it on already.
  if (m_current == state && kBehaviours[state].enter) kBehaviours[state].enter(m_owner);
  // True even when the fighter has meanwhile gone on to another state; current() tells where it
  // is.
  return true;
}

void StateMachine::update() {
  // A state without a tick ends through its own steps or a change from outside.
  if (const auto tick = kBehaviours[m_current].tick) tick(m_owner);
}

std::string_view StateMachine::label() const { return kBehaviours[m_current].label; }

}  // namespace plorx
