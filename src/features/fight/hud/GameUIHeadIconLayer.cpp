/*
 * Keeps a row of heads for the player's own heroes, with bars for health and rage, and releases a
 * hero's skill when his head is tapped. addHeroIcon builds the row anew, and the later updates
 * look a head up by its hero and do nothing for a fighter without one. setLengQueShiJian decides
 * whether a head can be tapped. In the opening fight it also has the tutorial's finger point at a
 * ready head, which stops the battle until the tap.
 */
#include "features/fight/hud/GameUIHeadIconLayer.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "features/fight/hud/Flash.h"
#include "runtime/Find.h"
#include "runtime/Texts.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/Rows.h"
#include "tables/SkillLook.h"
#include "widgets/guide/CPlotLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/HeadIcon.h"

namespace plorx {
namespace {

constexpr float kSpacing = 15;
constexpr double kFull = 100;
constexpr double kSkillSeen = 2.6;  // seconds, with its close-up

}  // namespace

void GameUIHeadIconLayer::addHeroIcon() {
  ui->removeAllChildren();
  // Cleared together with the nodes, as the heads hold views of them.
  iconArray.clear();
  // Each round of the opening fight has heads of its own to point at.
  if (m_battle.setup().guideStep == ForceType_startFight) {
    GuideManager::getInstance().resetFirstTimeGuide();
  }
  // A placeholder without a hero, made first and so leftmost; addAuxIcon finds it by its null
  // hero.
  if (m_battle.setup().guideStep == ForceType_fightJiangZiYa) createSkillIcon(nullptr);
  const Fighters& own = m_battle.getTeamManager().readyForFightArray;
  // Walked backwards, so the last fighter of the array stands leftmost among the heroes.
  for (auto hero = own.rbegin(); hero != own.rend(); ++hero) {
    if (!(*hero)->isWall() && !(*hero)->isSummonObject()) createSkillIcon(*hero);
  }
  // Centres the row on the parent's origin: three heads get the places -1, 0 and 1, two get -0.5
  // and 0.5.
  float place = -static_cast<float>(std::ssize(iconArray) - 1) / 2;
  for (const Head& head : iconArray) {
    head.root->setPosition(place++ * (head.root->contentSize().width + kSpacing), 0);
  }
}

void GameUIHeadIconLayer::createSkillIcon(FightHero* hero) {
  const View root = ui.addLayout("1gamelayer/xuetiaonuqi");
  Head& head = iconArray.emplace_back(Head{.root = root,
                                           .button = root["skill_head"],
                                           .hp = root["LoadingBar_xuetiao1"],
                                           .rage = root["LoadingBar_nuqi"],
                                           .glow = root["NuqiGaoLiang"],
                                           .full = root["nuqitexiao"]});
  head.glow.addLayout("1gamelayer/zhuDonJiTeXiao_2").play("loop", true);
  showCard(head, hero);
}

void GameUIHeadIconLayer::showCard(Head& head, FightHero* hero) {
  head.hero = hero;
  head.icon = &head.root["head_place"].put(hero ? HeadIcon::createCardWithHero(&hero->getHeroData())
                                                : HeadIcon::createCardWithId(HeadIcon::UnKnow));
  // Starting from the hero's real progress keeps the flash of filling up from playing for one who
  // enters with full rage.
  head.percent = hero ? hero->getActiveSkillProgressPercentage() : 0;
  head.hp.setProgress(hero ? hero->getHpPercentage() : 0);
  head.rage.setProgress(head.percent);
  const int id = hero ? hero->getObjectId() : HeadIcon::UnKnow;
  head.button->setTag(id);
  head.button.bindTouch("释放技能", [this, id, button = head.button] { setFreeSkill(button, id); });
  // Locked until an update of the rage or setHeroIconState allows the tap.
  head.button.setTouchable(false);
}

GameUIHeadIconLayer::Head* GameUIHeadIconLayer::headOf(const FightHero* hero) {
  return findIn(iconArray, &Head::hero, hero);
}

void GameUIHeadIconLayer::addAuxIcon(FightHero& hero) {
  // Once the placeholder has its hero no null one is left, and a further call changes nothing.
  if (Head* kept = headOf(nullptr)) showCard(*kept, &hero);
}

void GameUIHeadIconLayer::setHeroIconState(bool enabled) {
  for (const Head& head : iconArray) {
    head.button.setTouchable(enabled);
    // Enabling does not light the glow again; that waits for the next update of the rage.
    if (!enabled) head.glow.setVisible(false);
  }
}

void GameUIHeadIconLayer::setHeroHp(FightHero& hero) {
  if (const Head* head = headOf(&hero)) head->hp.setProgress(hero.getHpPercentage());
}

void GameUIHeadIconLayer::setLengQueShiJian(FightHero& hero, double percent, bool allowRelease) {
  Head* head = headOf(&hero);
  if (!head) return;
  const bool full = percent >= kFull;
  // Only the step to full flashes: 80 to 100 does, 100 to 100 does not.
  if (full && head->percent < kFull) playOnce(head->button, "1gamelayer/zhuDonJiTeXiao_1");
  head->full.setVisible(full);
  // Undoes the grey of a fallen hero once his rage rises from 0 again. It must stand before the
  // next line, which overwrites the old percent.
  if (percent > 0 && head->percent == 0 && !hero.getTargetIsDie()) head->icon->setNormal();
  // A negative percent leaves both the bar and the remembered value as they are.
  if (percent >= 0) head->rage.setProgress(head->percent = percent);

  // Full rage is not enough: the caller must allow the release and the battle must be in its
  // fighting state.
  const bool ready = full && allowRelease && m_battle.getGameState() == ZhanDouState;
  head->button.setTouchable(ready);
  head->glow.setVisible(ready);
  if (ready && m_battle.setup().guideStep == ForceType_startFight) pointAtOnce(*head);
}

void GameUIHeadIconLayer::setHeroDieIcon(FightHero& hero) {
  // Rage goes to 0 first, so that a later rise can bring the colours back; the grey is then set
  // last.
  setLengQueShiJian(hero, 0, false);
  if (const Head* head = headOf(&hero)) head->icon->setGray();
}

void GameUIHeadIconLayer::setFreeSkill(const View& button, int cardId) {
  // The flash plays only when the battle has accepted the release.
  if (m_battle.releaseActiveSkill(cardId)) playOnce(button, "1gamelayer/zhuDonJiTeXiao_3");
}

// A head that is ready while something else holds the battle, or while the skill of the last one is
// still to be seen, is asked again at its next update.
void GameUIHeadIconLayer::pointAtOnce(const Head& head) {
  GuideManager& guides = GuideManager::getInstance();
  // Worked out from the address, so head must be an element of iconArray and not a copy; the first
  // head is place 1.
  const int place = static_cast<int>(&head - iconArray.data()) + 1;
  if (guides.getFirstTimeTag(place) != 0 || !m_battle.timeFlag) return;
  if (GuideTip::live() || CPlotLayer::isPlaying() || m_isSkillSeen) return;
  // Marks the head as shown, so the finger does not return to it until the marks are reset.
  guides.setFirstTimeTag(1, place);
  m_battle.stopGameLayer();
  // Button and id are copied, since head refers into an array that addHeroIcon may rebuild before
  // the tap. The battle goes on before the skill is released, so the release does not meet a
  // stopped one.
  const auto tapped = [this, button = head.button, id = head.hero->getObjectId()] {
    m_battle.goOnFight();
    setFreeSkill(button, id);
    m_isSkillSeen = true;
    ui.after("seen", kSkillSeen, [this] { m_isSkillSeen = false; });
  };
  GuideTip& finger = pointAt(head.button, {&head.button.node(), tapped});
  finger.showMengban(true);
  const Skill* skill = head.hero->getSkillSystem().getZhuDongJi();
  finger.say(fill(txt("txt_guide_ultimate"),
                  readSkillLook(GameData::getInstance(), skill ? skill->jiNengId : 0).name),
             unitRow(head.hero->getObjectId()).text(KPJC_TouXiang));
}

}  // namespace plorx
