/*
 * Plays close-ups one after another from a queue. A request turns close-up time on and joins the
 * queue; when none is on show, the first is taken out, a timer is set for its end and the hero's
 * skill starts. The timer's callback takes the next or, once the queue is empty, turns close-up
 * time off.
 */
#include "battle/scene/GameActiveSkillEffectLayer.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"

namespace plorx {
namespace {

// Half a letter's share is cut from the end: with 4 letters, an eighth of the words' time. Without
// letters only the flash remains, and nothing is divided by zero.
double closeUpSeconds(size_t letters) {
  if (letters == 0) return BattleScreen::kCloseUpFlashSeconds;
  const double share = BattleScreen::kCloseUpWordsSeconds / static_cast<double>(letters);
  return BattleScreen::kCloseUpFlashSeconds + BattleScreen::kCloseUpWordsSeconds - share / 2;
}

}  // namespace

void GameActiveSkillEffectLayer::runActiveSkillAni(FightHero& hero, Skill& skill) {
  if (m_battle.result) return;
  m_battle.setCloseUpTime(true);
  m_waiting.push_back({&hero, &skill});
  if (!m_isPlayAni) shiFangActiveSkill();
  camera.UpdateCameraQueue(m_battle.gameLayer().m_mapPosX, hero.getHeroMidPoint());
}

void GameActiveSkillEffectLayer::shiFangActiveSkill() {
  const Release release = m_waiting.front();
  m_waiting.pop_front();
  m_isPlayAni = true;
  m_battle.front().scheduleOnce([this] { overCallback(); },
                                closeUpSeconds(release.skill->getSkillData().closeUpWords.size()));
  m_battle.screen().closeUpBegan(*release.hero, release.skill->getSkillData());
  // While it waited it may have fallen, or the round may have been decided.
  if (!release.hero->getTargetIsDie() && m_battle.getGameState() == ZhanDouState) {
    release.hero->skillShiFang(*release.skill);
  }
}

void GameActiveSkillEffectLayer::overCallback() {
  if (!std::exchange(m_isPlayAni, false)) return;
  m_battle.screen().closeUpEnded();
  if (m_waiting.empty()) return m_battle.setCloseUpTime(false);
  shiFangActiveSkill();
}

void GameActiveSkillEffectLayer::clear() {
  // Emptied first, or the callback would start the next close-up instead of turning close-up time
  // off.
  m_waiting.clear();
  overCallback();
}

}  // namespace plorx
