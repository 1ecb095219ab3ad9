/*
 * Stands a hero's animated figure on a panel and lets it act out his skills with sound.
 * showWaiting() rebuilds the armature and the list of skills, and show() adds a first performance
 * to that. perform() starts an action, whose frame events come back through frameEvent() to sound
 * the hit or to return the figure to waiting.
 */
#include "widgets/icons/SkillFigure.h"

#include <algorithm>

#include "engine/controls/Widget.h"
#include "engine/nodes/Armature.h"
#include "engine/scene/Action.h"
#include "records/HeroData.h"
#include "runtime/QKAudioManager.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

constexpr const char* HERO_ACTION_WAIT = "wait";
// The normal attack, then the first three skills.
constexpr size_t kTurns[] = {4, 0, 1, 2};

}  // namespace

Ref<SkillFigure> SkillFigure::standOn(Widget& panel) {
  const Ref<SkillFigure> figure = make<SkillFigure>();
  figure->setPosition(panel.contentSize().width / 2, 0);
  panel.addChild(figure);
  panel.setTouches(Widget::Touches::On);
  // The handler's reference keeps the figure alive for as long as the panel keeps the handler.
  panel.setClickHandler([figure] { figure->playNext(); });
  return figure;
}

void SkillFigure::show(const HeroData& hero) {
  showWaiting(hero);
  const auto active = std::ranges::find_if(m_skills, &SkillLook::active);
  // Without an active skill he just stands there.
  if (active == m_skills.end()) return;
  // Once he is in sight: the frame that builds his page has no time left for a sound, either.
  runAction(action::sequence(
      {action::delay(0.1), action::call([this, skill = *active] { perform(skill); })}));
}

void SkillFigure::showWaiting(const HeroData& hero) {
  // Cancels a performance that show() has scheduled but not begun; it would play the former hero's
  // skill on the new armature.
  stopAllActions();
  m_skills.clear();
  for (const HeroData::Skill& skill : hero.skills) {
    m_skills.push_back(readSkillLook(GameData::getInstance(), skill.id));
  }
  m_turn = 0;
  if (m_armature) m_armature->removeFromParent();
  m_armature = Armature::create(hero.m_armatureName);
  m_armature->setRotation(0, 180);
  m_armature->setScale(1.3f);
  m_armature->setFrameEvent(
      [this](const std::string&, const std::string& event, int, int) { frameEvent(event); });
  addChild(m_armature);
  m_armature->play(HERO_ACTION_WAIT, Armature::Loop::Forever);
}

// Taps go through skills 4, 0, 1, 2 and round again. The turn advances even where the skill is
// lacking: with three skills the first tap does nothing and the second performs skill 0.
void SkillFigure::playNext() {
  const size_t next = kTurns[m_turn];
  m_turn = (m_turn + 1) % std::size(kTurns);
  if (next < m_skills.size()) perform(m_skills[next]);
}

void SkillFigure::perform(const SkillLook& skill) {
  // Kept for the frame events of the action, which arrive after this method has returned.
  m_hitSound = skill.hitSound;
  QKAudioManager::sharedAudioManager().playeEffect(skill.castSound);
  // Loops until an end event in frameEvent() brings back the waiting pose.
  if (!skill.action.empty()) m_armature->play(skill.action, Armature::Loop::Forever);
}

void SkillFigure::frameEvent(const std::string& event) {
  if (event == "attack_end" || event == "skill1_end" || event == "skill2_end" ||
      event == "skill3_end") {
    m_armature->play(HERO_ACTION_WAIT, Armature::Loop::Forever);
  } else if (event.find("attack_target") != std::string::npos) {
    QKAudioManager::sharedAudioManager().playeEffect(m_hitSound);
  }
}

}  // namespace plorx
