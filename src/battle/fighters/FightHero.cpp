/*
 * Carries a fighter from his making to his leaving the map. The constructor copies the card's
 * attributes and skills, fightObjectReadyForFight puts the figure and what hangs on it together,
 * and update then feeds two gathering clocks, one for the state machine and one for skills and
 * states. What he may do is held in permission flags, which resetCurrentData narrows by the game's
 * state and his own, and which setAnimation asks. The ways out differ in how much they end.
 */
#include "battle/fighters/FightHero.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/ElbowRoom.h"
#include "battle/fighters/Shield.h"
#include "battle/fighters/Sway.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/StateHaloEffectMgr.h"
#include "battle/states/StateSystem.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Director.h"
#include "tables/AnimPositions.h"
#include "tables/SkillIds.h"

namespace plorx {

FightHero::FightHero(Ref<HeroData> card, Camp camp)
    : FightObject(OBJECT_HERO, card->getObjectId(), camp, card->m_armatureName),
      m_hero_data(std::move(card)),
      m_stateHaloEffectMgr(std::make_unique<StateHaloEffectMgr>(*this)) {
  // Ids run from 1 up to and including ENM_ATTR_NOW_MAX. The card is still asked for its own value
  // by getInitATTRHP.
  for (int id = 1; id <= ENM_ATTR_NOW_MAX; ++id) setObjectAttr(id, m_hero_data->getObjectAttr(id));
  getSkillSystem().addSkillWithDataSystem(m_hero_data->skills);
  puGongGongJiSuDu();
  zhuDongJiLengQue = false;
}

FightHero::~FightHero() = default;

bool FightHero::isPiXiu() const {
  return battle().levelType == fight_type_piXiu && !isMyFriendCamp();
}

// --- life on the field ---

void FightHero::fightObjectReadyForFight(bool isAddObserver) {
  FightObject::fightObjectReadyForFight(isAddObserver);
  initArmature();
  constexpr int kSummonOpacity = 185;
  setOpacity(isSummonObject() ? kSummonOpacity : 255);
  m_armature_width = armature->getBoundingBox().width;
  // A width once found is kept by later readyings. A shadow 100 wide under a figure of 140 gives
  // 120; without a shadow bone it is the figure's 140.
  if (m_haloWidth == 0) {
    const std::optional<Size> shadow = armature->boneSize(armature->bones().yinying);
    m_haloWidth = shadow ? (shadow->width + m_armature_width) / 2 : m_armature_width;
  }
  addHPSprite();
  addStateLabel();
  addMianYiSprite();
  addBossTagSp();
  // The new figure plays nothing yet, also when the fighter was idle before.
  if (isKaPaiState(KaPaiDaiJiState)) m_stateMachine.SetCurrentState(KaPaiGlobalState);
  startDaiJi();
  if (isAddObserver) addAllObserver();
  triggerSkill4();
}

void FightHero::update(double delta) {
  if (!battle().timeFlag) return;
  m_fsmTime += delta;
  // At most one step of the state machine a frame, and the rest is kept: after 2.5 intervals it
  // steps once, and 1.5 wait for the next frames.
  if (m_fsmTime >= FSM_TICK_INTERVAL) {
    m_stateMachine.update();
    m_fsmTime -= FSM_TICK_INTERVAL;
  }
  m_skillCoolDown += delta;
  if (m_skillCoolDown >= SKILL_COOLDOWN_INTERVAL) {
    // The clocks get all that has gathered, though only one interval is taken off. That is the pace
    // of every recorded fight.
    getSkillSystem().skillLengQue(m_skillCoolDown);
    if (stateLengQue) getStateSystem().stateTimeCountdown(m_skillCoolDown);
    updateZorder();
    followSprite();
    zhuDongSkillUpdateNuQi();
    m_skillCoolDown -= SKILL_COOLDOWN_INTERVAL;
  }
  takeElbowRoom(*this);
  swayFigure(*this, delta);
  m_healthSystem.update(delta);
  // Rings decide nothing, so for the eye they may keep up in every frame.
  if (Director::get().renderer()) placeRings();
}

void FightHero::addAllObserver() { getSkillSystem().allSkillInitTriggerSkillSystem(); }

void FightHero::removeListen() { getSkillSystem().allSkillRemoveTriggerSkillSystem(); }

void FightHero::objectGuoChangRemoveAllStatus() {
  isUnwantedUpdateZorder = false;
  FightObject::objectGuoChangRemoveAllStatus();
  getCurrentData();
}

void FightHero::EndGuoChangMidfieldBreak() {
  if (getTargetIsDie()) {
    m_isDieInPreRound = true;
    listenerFightEnd();
    return removeFromParent();
  }
  const Vec2 outside{-1000, -1000};
  setPosition(outside);
  m_healthSystem.setOutsideBattlefield(outside);
}

void FightHero::listenerFightEnd() {
  objectForceRemoveAllStatus();
  m_healthSystem.remove();
  currentSkill = nullptr;
  removeSkillTargetCache();
  getStateSystem().removeAllStateArray();
  removeListen();
  heroExitFight();
}

void FightHero::heroExitFight() {
  removeHuodong1DunPai();
  stopActionByTag(WALKACTIONTAG);
  // The handler that playArmature sets holds this fighter. An empty one keeps a movement that
  // still plays from calling him.
  if (armature) armature->setFrameEvent({});
}

void FightHero::removeKaPai() {
  if (!parent()) return;
  removeListen();
  removeFromParent();
}

void FightHero::removeFromParent() {
  // The ring is found through parent(), so it has to go before the fighter leaves that parent.
  if (Node* ring = bossRing()) ring->removeFromParent();
  m_healthSystem.remove();
  Node::removeFromParent();
}

void FightHero::removeAndCleanKaPai() {
  // Set first, so that getTargetIsDie is true through the steps below, whatever state he is in.
  dieAndStay = true;
  listenerFightEnd();
  finishDying();
  removeFromParent();
}

void FightHero::leaveGameLayer() {
  removeListen();
  FightObject::leaveGameLayer();
  removeFromParent();
}

// --- behaviour ---

void FightHero::changeState(KaPaiState state) {
  if (m_stateMachine.changeState(state) && m_stateLabel) {
    m_stateLabel->setText(std::string(m_stateMachine.label()));
  }
}

void FightHero::kaPaiStartRuChang() {
  if (battle().levelType == fight_type_huodong1 && isMyFriendCamp()) return;
  changeState(KaPaiRuChangState);
}

bool FightHero::kaPaiStartPXShake() {
  if (getTargetIsDie()) return false;
  setAnimation("taopao");
  return true;
}

// The flags start from initCurrentData, and the tables can only take away: one that stays true
// needs the leave of the game's state and of the fighter's own. With puGong allowed by the game
// and denied by his state, it ends false. In KaPaiGlobalState no table is asked.
void FightHero::resetCurrentData() {
  initCurrentData();
  if (isKaPaiState(KaPaiGlobalState)) return;
  const GameState game = battle().getGameState();
  const PermissionRow own = KaPaiStateData(m_stateMachine.current());
  const auto both = [&](GamePermission ofGame, KaPaiPermission ofFighter) {
    return gameStateData(game, ofGame) && own[ofFighter];
  };
  xingZou &= both(GXingZou, KaPaiXingZou);
  zhuDongJi &= both(GZhuDongJiNeng, KaPaiZhuDongJiNeng);
  beiDongJi &= both(GBeiDongJiNeng, KaPaiBeiDongJiNeng);
  puGong &= both(GPuGong, KaPaiPuGong);
  zhuDongJiLengQue &= both(GZhuDongJiLengQue, KaPaiZhuDongJiLengQue);
  beiDongJiLengQue &= both(GBeiDongJiNengLengQue, KaPaiBeiDongJiNengLengQue);
  puGongLengQue &= both(GPuGongLengQue, KaPaiPuGongLengQue);
  beiZhuDongJi &= both(GBeiZhuDongJi, KaPaiBeiZhuDongJi);
  beiBeiDongJi &= both(GBeiBeiDongJi, KaPaiBeiBeiDongJi);
  beiPuGong &= both(GBeiPuGong, KaPaiBeiPuGong);
  fanji &= own[KaPaiFanJi];
  searchaTarget &= both(GSearchTarget, KaPaiSearchTarget);
  stateLengQue &= both(GStateLengQue, KaPaiStateLengQue);
}

void FightHero::afterUpdateCurrentState(const Permissions& before) {
  // Only the moment of loss counts, so a flag that was false before sets nothing off again. Losing
  // dongHua changes the state and skips the steps below.
  if (before.dongHua && !dongHua) return changeState(KaPaiImDongHua);
  if (before.xingZou && !xingZou) {
    stopActionByTag(WALKACTIONTAG);
    // The walk was cut off before its closing call of startDaiJi, so a searching fighter is sent
    // to idle here.
    if (isKaPaiState(KaPaiSeacherTargetState)) startDaiJi();
  }
  if (!before.imRepel && imRepel) {
    stopActionByTag(REPELACTIONTAG);
    stopActionByTag(SKILLMOVEACTIONTAG);
  }
}

bool FightHero::setAnimation(std::string_view name, int skillPriority) {
  const auto allowed = [&] {
    // At priority 0 the name decides: "wait", "move" and "hurt" have a flag each, and other names
    // pass. With a skill's priority the name does not matter, so "hurt" at kPriorityActive asks
    // zhuDongJi.
    switch (skillPriority) {
      case 0:
        return name == "wait" ? wait_anim : name == "move" ? xingZou : name != "hurt" || hurt_anim;
      case kPriorityActive:
        return zhuDongJi;
      case kPriorityPassive:
        return beiDongJi;
      case kPriorityCounter:
        return fanji;
      case kPriorityNormalAttack:
        return puGong;
      default:
        return true;
    }
  };
  if (name.empty() || !armature || !allowed()) return false;
  // The same movement goes on from where it is, so repeated calls do not throw it back to its
  // start.
  if (armature->currentMovement() == name) {
    armature->resumeAnimation();
  } else {
    playArmature(name);
  }
  return true;
}

void FightHero::playArmature(std::string_view name, int playIndex) {
  if (!armature) return;
  armature->playArmature(name, playIndex,
                         [this](const std::string& bone, const std::string& event, int, int frame) {
                           m_eventSystem.onFrameEventCallback(bone, event, frame);
                         });
}

void FightHero::heroArmaturePause(bool isWait) {
  if (!armature) return;
  // Played directly, since setAnimation could refuse it by wait_anim.
  if (isWait && !isWall()) playArmature("wait", 1);
  armature->pause();
}

void FightHero::afterDieAnim() { armature->stop(); }

}  // namespace plorx
