/*
 * Turns the named events in a fighter's animation into actions of the fight. onFrameEventCallback
 * wraps each one in a short-lived Event and looks its name up in two tables. The first, mostly for
 * the ends of movements, works at any time; the second needs a playing skill and a round that is
 * not waiting. Most skill events strike through hero.currentSkill, so the actions that clear or
 * replace it decide what later events of the same movement do. m_rotateStartIndex carries a spin
 * from one event to the next.
 */
#include "battle/fighters/FrameEventSystem.h"

#include <map>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "engine/nodes/FrameSeries.h"
#include "engine/nodes/Sprite.h"

namespace plorx {

namespace {

constexpr float XuanFengZhanSpeed = 600;
constexpr float kAfterimageSpacing = 100;

GameLayer& layer() { return FightLogicManager::getInstance().gameLayer(); }

// How far the fighter can go ahead until that share of its width is left to the window's edge.
float roomAhead(const FightHero& hero, float share) {
  // The player's side goes right and the enemy left, each measured to the edge ahead. In a window
  // 1000 wide, a friend at 700 with a figure 200 wide and a share of 0.5 has 300 - 100 = 200 left.
  // Close to the edge or beyond it the result is negative.
  const float x = layer().toWindow(hero.position()).x;
  return (hero.isMyFriendCamp() ? kWorldSize.width - x : x) -
         share * hero.armature->contentSize().width;
}

Vec2 ahead(const FightHero& hero, float distance) {
  return {static_cast<float>(campSign(hero.getObjectCamp())) * distance, 0};
}

// A phantom on the way of a dash, which hits whom it touches.
void addAfterimage(FightHero& hero, int number) {
  const Ref<FrameSeries> frames = AnimationHelper::animationWithFrame("kp28_skill2_hy_", 3, 0.09);
  const Ref<Sprite> phantom = make<Sprite>();
  if (!frames->frames.empty()) phantom->setFrame(frames->frames.front());
  // Stands in the middle of its stretch of 100: number 2 is 250 ahead. The hero's own position is
  // still the start of the dash, since dash moves only the figure.
  phantom->setPosition(hero.position() +
                       ahead(hero, kAfterimageSpacing * (static_cast<float>(number) + 0.5f)));
  phantom->setAnchor({0.5f, 0.27f});
  phantom->setRotation(0, hero.isMyFriendCamp() ? 0 : 180);
  phantom->setScale(2);
  layer().addChildonBackground(phantom, 100);
  phantom->runAction(action::sequence({action::animate(*frames), action::removeSelf()}));
  // Read when the phantom appears, which is later than the dash event. If the skill has ended by
  // then, the phantom is only a picture. The touch target has to be set before the hit that uses
  // it.
  if (Skill* skill = hero.currentSkill) {
    skill->setTouchTarget(phantom.get());
    skill->beginAttackTarget(&hero, {}, true, kHitHurt);
  }
}

}  // namespace

// One event that has come, and all that it can do.
struct FrameEventSystem::Event {
  // These refer to the callback's arguments, so an Event must not be kept beyond that call.
  FrameEventSystem& system;
  FightHero& hero;
  const std::string &bone, &name;
  int frame;

  // Needs a playing skill. onFrameEventCallback makes sure of that for kOfSkills; actions in
  // kAlways have to check for themselves, as explode does.
  Skill& skill() const { return *hero.currentSkill; }
  bool hit(int step = kHitFull, bool canAddStatus = true) const {
    return skill().beginAttackTarget(&hero, hero.bonePoint(bone), canAddStatus, step);
  }
  // What only fighters of one class do.
  static void special(const Event& e) { e.hero.specialFrameEvent(e.name, e.frame); }

  void endSkill() const {
    system.forgetSpin();
    // Some skills go off under a stun. Idle, he could not stop their movement, which would hit on.
    hero.changeState(hero.dongHua ? KaPaiDaiJiState : KaPaiImDongHua);
  }
  void endHurt() const {
    // Cleared before going idle, so that a late skill event of the broken movement finds nothing
    // to strike with.
    hero.currentSkill = nullptr;
    hero.startDaiJi();
  }
  void attack() const {
    const Ref<Skill> playing = &skill();  // whoever hears of it may start another
    // The listeners have all run before the blow below, so what they change already counts for it.
    FightObject::dispatchEvent(fighter_event::BEGINPUGONG, {.attacker = &hero});
    playing->beginAttackTarget(&hero, hero.bonePoint(bone));
  }
  void explode() const {
    // Reached through kAlways, so there may be no skill. It is cleared after the hit, and a
    // repeated event does not explode twice.
    if (!hero.currentSkill) return;
    skill().beginAttackTarget(&hero, {}, true, kHitHurt);
    hero.currentSkill = nullptr;
  }
  void becomeChild() const {
    Skill& parent = skill();
    parent.childSkillShiFang(&hero);
    // From here on the events of the same movement act for the child. The other child events leave
    // the parent as the current skill.
    hero.currentSkill = parent.childSkill.get();
  }
  void startSpin() const {
    // Zero means that no spin is under way, so only the first start event sets the figure moving.
    // A distance of 300 at a speed of 600 takes 0.5 seconds; abs keeps the time positive when the
    // figure has to come back from beyond the edge.
    if (system.m_rotateStartIndex == 0) {
      const float distance = roomAhead(hero, 0.4f);
      hero.armature->armatureMoveAction(std::abs(distance) / XuanFengZhanSpeed,
                                        ahead(hero, distance));
    }
    // At least 1, because a start at frame 0 would look like no spin at all.
    system.m_rotateStartIndex = std::max(frame, 1);
  }
  // It hits once in every turn for as long as it is under way.
  void endSpin() const {
    if (!hero.armature->isUnderWay()) return;
    const Skill* spinning = &skill();
    hit();
    // The hit may end the skill or put another in its place. Only if the same one is still playing
    // does the movement jump back to the start frame for another turn.
    if (hero.currentSkill == spinning && system.m_rotateStartIndex > 0) {
      hero.playArmature(spinning->row->jiNengDongZuoMing, system.m_rotateStartIndex);
    }
  }
  void dash() const {
    const float distance = roomAhead(hero, 1);
    // The figure jumps ahead at once, and the phantoms then fill the way over about a second.
    hero.armature->setPosition(ahead(hero, distance));
    skill().displaySkillsEffects(&hero, nullptr);
    // A distance of 350 gives 3.5: the loop makes three phantoms, one every 1 / 3.5, about 0.29
    // seconds. Below 100 there is still one, after a full second.
    const double phantoms = std::max(distance / kAfterimageSpacing, 1.f);
    std::vector<ActionRef> steps;
    for (int number = 0; number < static_cast<int>(phantoms); ++number) {
      steps.push_back(action::delay(1 / phantoms));
      // The capture refers to the hero itself and not to this Event, which is gone when the
      // delayed steps run. The steps run on that same hero.
      steps.push_back(action::call([&dasher = hero, number] { addAfterimage(dasher, number); }));
    }
    hero.runAction(action::sequence(std::move(steps)));
  }
  void toScreenEdge() const {
    // Unlike a dash, this moves the hero itself, to 70 percent of its figure's width from the edge
    // behind it.
    const float margin = 0.7f * hero.armature->contentSize().width;
    hero.setPosition(layer().getConvertToBgSpace(
        {hero.isMyFriendCamp() ? margin : kWorldSize.width - margin, hero.position().y}));
  }
  void toRear() const {
    hero.setPosition(screenPoint(hero.isMyFriendCamp() ? 0.25f : 0.75f, kWorldSize.height * 0.4f));
  }

  using Action = void (*)(const Event&);
  using Table = std::map<std::string_view, Action>;
  // The handlers capture nothing, so they fit plain function pointers, and the keys view string
  // literals, which last as long as the program.
  static const Table kAlways, kOfSkills;
};

// Ends of movements, and what the dying do.
const FrameEventSystem::Event::Table FrameEventSystem::Event::kAlways = {
    {"wait_end", [](const Event& e) { e.hero.currentSkill = nullptr; }},
    {"victory_end", [](const Event& e) { e.hero.currentSkill = nullptr; }},
    {"attack_end", [](const Event& e) { e.endSkill(); }},
    {"skill1_end", [](const Event& e) { e.endSkill(); }},
    {"skill2_end", [](const Event& e) { e.endSkill(); }},
    {"skill3_end", [](const Event& e) { e.endSkill(); }},
    {"skill4_end", [](const Event& e) { e.endSkill(); }},
    {"skill5_end", [](const Event& e) { e.endSkill(); }},
    {"hurt_end", [](const Event& e) { e.endHurt(); }},
    {"hurt1_end", [](const Event& e) { e.endHurt(); }},
    {"hurt2_end", [](const Event& e) { e.endHurt(); }},
    {"taopao_end", [](const Event& e) { e.endHurt(); }},
    {"change_end", [](const Event& e) { e.endHurt(); }},
    {"death_end",
     [](const Event& e) {
       // The movement goes on for a while under one who is being revived.
       if (e.hero.isKaPaiState(KaPaiJiJiangSiWangState)) e.hero.finishDying();
     }},
    {"disappear_end", [](const Event& e) { e.hero.removeAndCleanKaPai(); }},
    {"death_attack", special},
    {"death_attack_sa", special},
    {"death_attack_ad", [](const Event& e) { e.explode(); }},
    {"attack_weiyi_hou", [](const Event& e) { e.hero.skillSelfWeiYi_hou(); }},
};

// These need a skill that is playing, and a round that is not decided.
const FrameEventSystem::Event::Table FrameEventSystem::Event::kOfSkills = {
    {"attack_target", [](const Event& e) { e.hit(); }},
    {"attack_target_lj", [](const Event& e) { e.hit(kHitFull, false); }},
    {"attack_target_pg", [](const Event& e) { e.attack(); }},
    {"attack_target_sa", [](const Event& e) { e.hit(kHitEffects); }},
    {"attack_target_ad", [](const Event& e) { e.hit(kHitHurt); }},
    {"attack_target_oas", [](const Event& e) { e.hit(kHitStates); }},
    {"attack_target_oah", [](const Event& e) { e.hit(kHitHp); }},
    {"attack_tx_armature",
     [](const Event& e) {
       // The skill's effects are shown first, then the fighter's own class adds its part.
       e.hit(kHitEffects);
       special(e);
     }},
    {"attack_target_fire",
     [](const Event& e) {
       e.skill().beginAttackTarget(&e.hero);
       special(e);
     }},
    {"attack_target_packup", [](const Event& e) { e.skill().beginAttackTarget(&e.hero); }},
    {"attack_pause",
     [](const Event& e) {
       // The hit comes first and may cost the attacker its life; a dead one is not paused, so that
       // its dying can play on.
       if (e.hit() && !e.hero.getTargetIsDie()) e.hero.heroArmaturePause(false);
     }},

    {"attack_weiyi_qian",
     [](const Event& e) {
       // The target has to be chosen first: skillSelfWeiYi_qian goes to weiYi_Target and falls
       // back to idle without a living one.
       e.skill().setWeiYiTarget(&e.hero);
       e.hero.skillSelfWeiYi_qian();
     }},
    {"attack_weiyi_qian_tuxingsun",
     [](const Event& e) {
       // The target is chosen in the same way, but the movement is left to the fighter's class.
       e.skill().setWeiYiTarget(&e.hero);
       special(e);
     }},
    {"attack_rotation_start", [](const Event& e) { e.startSpin(); }},
    {"attack_rotation_end", [](const Event& e) { e.endSpin(); }},
    {"attack_weiyi_position", [](const Event& e) { e.dash(); }},
    {"attack_position_screen_edge", [](const Event& e) { e.toScreenEdge(); }},
    {"attack_position_rear_centre", [](const Event& e) { e.toRear(); }},

    {"attack_target_child_sk", [](const Event& e) { e.becomeChild(); }},
    {"attack_target_child_sk1", [](const Event& e) { e.skill().childSkillShiFang(&e.hero); }},
    {"attack_target_child_sk2", [](const Event& e) { e.skill().childSkillShiFang(&e.hero, 2); }},
    {"attack_target_trigger_parallel_skills",
     [](const Event& e) { e.hero.is_trigger_parallel_skills_once = true; }},

    {"attack_move", special},
    {"attack_move_screen_edge", special},
    {"attack_target_nearly", special},
    {"attack_target_far", special},
    {"attack_loop_start", special},
    {"attack_loop_end", special},
    {"attack_target_release", special},
};

void FrameEventSystem::onFrameEventCallback(const std::string& bone, const std::string& name,
                                            int currentFrame) {
  const Event event{*this, m_owner, bone, name, currentFrame};
  // Looked up first and without any condition, so that movements can end and the dying finish even
  // when no skill is playing or the round waits.
  if (const auto always = Event::kAlways.find(name); always != Event::kAlways.end()) {
    return always->second(event);
  }
  const auto ofSkill = Event::kOfSkills.find(name);
  // Names in neither table are ignored, as are skill events that come after the skill was cleared.
  if (ofSkill == Event::kOfSkills.end() || !m_owner.currentSkill ||
      FightLogicManager::getInstance().getGameState() == ZhanDouWaitState) {
    return;
  }
  // The first such event of an active skill closes its prelude; later calls do nothing. It has to
  // come before the action, which may clear or replace currentSkill.
  if (m_owner.currentSkill->row->isActiveSkills()) m_owner.endActiveSkillsPrelude();
  ofSkill->second(event);
}

}  // namespace plorx
