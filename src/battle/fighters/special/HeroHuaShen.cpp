/*
 * Puts helpers on the field for five fighters and takes them off again when the skill ends. The
 * Enter methods dismiss whoever is left from the last time, make new fighters and add them to the
 * shared list m_huaShenHeroArr. The Exit methods empty it through cleanSummonKaPai, and those that
 * need a helper's position or figure use it before that. The list holds plain pointers in the
 * order of arrival, so its indexes have a meaning for some of the skills. Frame events of the
 * animations come in by name through specialFrameEvent and start the hits.
 */
#include "battle/fighters/special/HeroHuaShen.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/fighters/special/Burning.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/layout/Timeline.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"

namespace plorx {

namespace {

// A puff of smoke where somebody has stood.
void showVanishing(const FightHero& hero) {
  constexpr std::string_view kPuff = "1level/hero_un_embattle_effect";
  LayoutLoader& layouts = LayoutLoader::get();
  const Ref<Node> puff = layouts.build(kPuff);
  const Ref<Timeline> timeline = make<Timeline>(layouts.timeline(kPuff));
  puff->setPosition(hero.position());
  hero.parent()->addChild(puff, 100);
  puff->runAction(timeline);
  timeline->play(0, 8);
  // The first event of the timeline takes the puff off the map. The handler holds a plain pointer,
  // since the puff itself runs this timeline and a Ref would make the two keep each other alive.
  timeline->setEventHandler([node = puff.get()](auto&&...) { node->removeFromParent(); });
}

}  // namespace

void HeroHuaShen::enlist(FightHero& hero, Vec2 place) {
  battle().getTeamManager().addKaPaiInFight(place, hero, getObjectCamp());
  m_huaShenHeroArr.push_back(&hero);
}

void HeroHuaShen::cleanSummonKaPai() {
  while (!m_huaShenHeroArr.empty()) {
    FightHero& hero = *m_huaShenHeroArr.back();
    // Taken off the list before the event goes out, so that a listener that gets back here finds
    // the rest only and no fighter is dismissed twice.
    m_huaShenHeroArr.pop_back();
    // One that has already left the team is just forgotten, without an event.
    if (!battle().getTeamManager().haveKaPaiInTeamArray(hero)) continue;
    dispatchEvent(fighter_event::SUMMON_REMOVE, {.dieHero = &hero});
    hero.removeSummonKaPai();
  }
}

// Can be less than the size of the list, which keeps the fallen until cleanSummonKaPai runs.
int HeroHuaShen::getAliveHuaShenHeroNum() const {
  return static_cast<int>(std::ranges::count_if(m_huaShenHeroArr, [](const FightHero* hero) {
    return hero->parent() && !hero->getTargetIsDie();
  }));
}

// --- LaoZi ---

// The card of his avatars: grown as he is, with his normal attack alone.
Ref<HeroData> HeroLaoZi::avatarCard() const {
  HeroData& own = getHeroData();
  if (battle().levelType == fight_type_guideStart) return &own;
  const Ref<HeroData> card = HeroData::createForNotActive(getObjectId());
  // From his own card, not from the player's: he may be an enemy, or part of a recording.
  for (int id = 1; id <= ENM_ATTR_NOW_MAX; ++id) card->setObjectAttr(id, own.getObjectAttr(id));
  card->heroLevel = own.heroLevel;
  card->wuXingDengJi = own.wuXingDengJi;
  card->skills = onlyAttackSkill(own.skills);
  return card;
}

void HeroLaoZi::EnterYiQiSanQing(double multiplier) {
  cleanSummonKaPai();
  const Ref<HeroData> card = avatarCard();
  const auto ahead = static_cast<float>(100 * campSign(getObjectCamp()));
  // The order counts: index 1 is the one ahead of him, and ExitYiQiSanQing moves him to its place.
  for (const Vec2 offset : {Vec2{0, 100}, Vec2{ahead, 0}, Vec2{0, -100}}) {
    FightHero& avatar =
        *HeroFactory::createFightHeroWithHero(card, getObjectCamp(), Joins::AsAvatar);
    enlist(avatar, position() + offset);
    for (const int id :
         {ENM_ATTR_PHY_ATK, ENM_ATTR_MAG_ATK, ENM_ATTR_PHY_DEF, ENM_ATTR_MAG_DEF, ENM_ATTR_HP}) {
      avatar.setObjectAttr(id, avatar.getObjectAttr(id) * multiplier);
    }
    // The HP attribute is the maximum, so the current HP has to follow it. With a multiplier of
    // 0.5 and 1000 HP an avatar starts at 500 of 500.
    avatar.setHp(avatar.getObjectAttr(ENM_ATTR_HP));
  }
}

void HeroLaoZi::ExitYiQiSanQing() {
  // Must come before the cleaning below, which empties the list.
  if (m_huaShenHeroArr.size() >= 2) setPosition(m_huaShenHeroArr[1]->position());
  // Smoke is shown only if he and at least one avatar live. Then each avatar still on the map gets
  // a puff, a dying one too.
  if (getAliveHuaShenHeroNum() > 0 && !getTargetIsDie()) {
    for (auto avatar = m_huaShenHeroArr.rbegin(); avatar != m_huaShenHeroArr.rend(); ++avatar) {
      if ((*avatar)->parent()) showVanishing(**avatar);
    }
  }
  cleanSummonKaPai();
}

void HeroLaoZi::specialFrameEvent(std::string_view event, int) {
  if (event == "attack_tx_armature") afterAttackTxArmature();
  if (event == "attack_laozi_lightning_touch") skillZiQiDongLai();
}

void HeroLaoZi::skillZiQiDongLai() {
  constexpr int kFirstLightning = 9025317;
  // The effects take turns: 9025317, 9025318, 9025319 and the first again. The count goes up even
  // if nothing is hit below, and attack_tx_armature sets it back to 0.
  const SkillEffect* lightning =
      mapEffect(kFirstLightning + m_lightningTimes++ % 3, getObjectCamp());
  const Skill* child = childOf(*this, SK_ZiQiDongLai);
  // The cloud only has to be on the map. The area is that of the lightning, and the hit belongs to
  // the child of the child skill.
  if (!mapEffect(kCloudEffectId, getObjectCamp()) || !lightning || !child || !child->childSkill) {
    return;
  }
  strikeInside(*this, *child->childSkill, boxOnMap(*lightning));
}

// --- MoLiShou ---

void HeroMoLiShou::specialFrameEvent(std::string_view event, int) {
  if (event == "death_attack") skillBuSiXiongMing();
}

void HeroMoLiShou::skillBuSiXiongMing() {
  Skill* const skill = getSkillById(SK_BuSiXiongMing);
  if (!skill || !getTargetIsDie()) return;
  // He must be dying already, and his camp must still have somebody alive, or no beast is called.
  if (battle().getTeamManager().getAliveKaPaiNumWithCamp(getObjectCamp()) == 0) return;
  skill->shiFangJiNeng(this);
  // Only the beast's leaving lets him go on dying.
  if (!m_huaShenHeroArr.empty()) heroArmaturePause(false);
}

void HeroMoLiShou::EnterBuSiXiongMing(int summonId) {
  cleanSummonKaPai();
  armature->armatureFadeOut(0.5);
  const ActionRef hide =
      action::sequence({action::delay(0.5), action::call([this] { setVisible(false); })});
  // The tag lets ExitBuSiXiongMing stop this. If the beast left within the half second, he would
  // otherwise be hidden again just after he was shown.
  hide->setTag(SK_BuSiXiongMing);
  runAction(hide);
  // Without a beast the list stays empty, and ExitBuSiXiongMing then returns at once.
  if (FightHero* beast = summon(summonId, *this, getHeroShadowPositionToWorldSpace())) {
    m_huaShenHeroArr.push_back(beast);
    beast->armature->armatureFadeIn(0.5);
  }
}

void HeroMoLiShou::ExitBuSiXiongMing() {
  if (m_huaShenHeroArr.empty()) return;
  stopActionByTag(SK_BuSiXiongMing);
  armature->resumeAnimation();
  setVisible(true);
  armature->armatureFadeIn(0.5);
  // The beast stays in the list while it fades, and only the call at the end of the fade dismisses
  // it.
  m_huaShenHeroArr.front()->armature->runAction(
      action::sequence({action::fadeOut(0.5), action::call([this] { cleanSummonKaPai(); })}));
}

// --- NvWa ---

void HeroNvWa::EnterXiTuHuaXing(double count, int summonId, Skill& skill) {
  constexpr Vec2 kSlots[] = {{-100, 0}, {-87, -87}, {100, 0}, {50, -51}, {0, 100}};
  cleanSummonKaPai();
  const FightHero* foremost = battle().getTeamManager().getEnemyTeamTopHero(getObjectCamp());
  const MsgCardUnit* message = summonCard(summonId, *this);
  const Ref<HeroData> card = message ? HeroData::createWithCard(*message) : nullptr;
  // The earlier figures are gone by now, even when no new ones can be made.
  if (!foremost || !card) return;
  const Vec2 centre = foremost->getFootPoint();
  // The cast drops the fraction: 3.7 makes three figures, 0 makes one and 9 makes five. The upper
  // limit is the length of kSlots and has to change with it.
  for (int slot = 0; slot < static_cast<int>(std::clamp(count, 1.0, 5.0)); ++slot) {
    FightHero& figure =
        *HeroFactory::createFightHeroWithHero(card, getObjectCamp(), Joins::AsSummon);
    enlist(figure, centre + kSlots[slot]);
    skill.displaySummonKaPaiSkillsEffects(&figure);
    figure.kaPaiSummonAnim(0.5);
  }
}

// --- TuXingSun ---

void HeroTuXingSun::EnterHuaTuFenShen(int summonId) {
  cleanSummonKaPai();
  const MsgCardUnit* message = summonCard(summonId, *this);
  const Ref<HeroData> card = message ? HeroData::createWithCard(*message) : nullptr;
  // He is hidden only once there is a card for the doubles, otherwise he would vanish with nothing
  // in his place.
  if (!card) return;
  setThisVisible(false);
  for (const Vec2 offset : {Vec2{0, 57}, Vec2{100, -58}, Vec2{-100, -33}}) {
    enlist(*HeroFactory::createFightHeroWithHero(card, getObjectCamp(), Joins::AsAvatar),
           getFootPoint() + offset);
  }
}

void HeroTuXingSun::ExitHuaTuFenShen() {
  cleanSummonKaPai();
  // The doubles go at once, and he himself appears a tenth of a second later.
  scheduleOnce(
      [this] {
        setThisVisible(true);
        armature->setPosition({});
        // The end of that movement makes him idle, which would stop a walk between the waves.
        if (!getTargetIsDie() && battle().getGameState() == ZhanDouState) {
          playArmature("skill3", 23);
        }
        armature->resumeAnimation();
      },
      0.1);
}

void HeroTuXingSun::skillTuDunQiXi() { zhuBeiDongJiEffectById(SK_TuDunQiXi); }

// Moves only the drawn figure, while his position on the field stays. With his foot at (300, 150)
// and the target's at (500, 200) the figure is shifted by (200, 50). False when there is no living
// target.
bool HeroTuXingSun::stepOnTarget() {
  const FightHero* target = livingWeiYiTarget();
  if (target) armature->setPosition(target->getFootPoint() - getFootPoint());
  return target != nullptr;
}

void HeroTuXingSun::specialFrameEvent(std::string_view event, int) {
  if (event == "attack_weiyi_qian_tuxingsun") skillSelfWeiYi_qian_tuxingsun();
}

void HeroTuXingSun::skillSelfWeiYi_qian_tuxingsun() {
  if (!stepOnTarget()) return;
  armaturePauseEvent(false);
  runAction(action::call([this] {
    // The raid's effect brings him up when it ends. Without one he must come by himself.
    if (!currentSkill || !currentSkill->beginAttackTarget(this)) skillSelfWeiYi_hou();
  }));
}

// The figure and the HP bar are hidden whatever isWait says, since it is only handed on to
// heroArmaturePause. removeSkillAnimCallBack shows him again.
void HeroTuXingSun::armaturePauseEvent(bool isWait) {
  heroArmaturePause(isWait);
  armature->setVisible(false);
  health().setHPVisible(false);
}

void HeroTuXingSun::skillSelfWeiYi_hou() {
  FightHero::skillSelfWeiYi_hou();
  removeSkillAnimCallBack();
}

void HeroTuXingSun::removeSkillAnimCallBack() {
  if (!isKaPaiState(KaPaiImDongHua)) armature->resumeAnimation();
  setThisVisible(true);
}

// --- YangJian ---

void HeroYangJian::EnterBaJiuXuanGongSkill(std::string_view armatureName, int cardId) {
  // The name is only tested, and the body is made from the card id. If either is missing, a body
  // already on the field stays.
  if (armatureName.empty() || cardId == 0) return;
  cleanSummonKaPai();
  const Ref<FightHero> body = HeroFactory::createHero(cardId, getObjectCamp());
  if (!body) return;
  HeroData& card = body->getHeroData();
  card.boss_tag = kpPutong;
  // Not as far as the player has raised that card: he may be watching others fight.
  card.heroLevel = getHeroData().heroLevel;
  card.wuXingDengJi = getHeroData().wuXingDengJi;
  body->isZhaoHuan = true;

  Skill* const active = getZhuDongJi();
  const Row unit = GameData::getInstance().getKapaiJiChuCSVFile().getRowDataByKey(cardId);
  // The body keeps nothing but the normal attack of its card, at the level of his own active
  // skill, or at level 1 if he has none.
  body->getSkillSystem().removeAllSkill();
  if (const int attack = unit.whole(KPJC_PuGongID); attack > 0) {
    body->getSkillSystem().addSkill(attack, std::max(active ? active->row->JiNengDengJi : 1, 1));
  }
  for (int id = 1; id <= ENM_ATTR_NOW_MAX; ++id) body->setObjectAttr(id, getObjectAttr(id));
  // Both attacks get the higher of his two, so it does not matter which one the body strikes with:
  // 800 and 500 become 800 and 800.
  const double attack = std::max(getObjectAttr(ENM_ATTR_PHY_ATK), getObjectAttr(ENM_ATTR_MAG_ATK));
  body->setObjectAttr(ENM_ATTR_PHY_ATK, attack);
  body->setObjectAttr(ENM_ATTR_MAG_ATK, attack);
  // Starts at his current HP, not at the maximum. updateHp takes any difference between the two
  // for damage or healing, so they must begin equal.
  body->health().enterWith(getHp());

  enlist(*body, position());
  if (active) active->displaySummonKaPaiSkillsEffects(body.get());
  body->setScale(1.2f);
  schedule("updateHp", [this](double) { updateHp(); });
}

// Brings his HP into line with the body's. If he has 1000 and the body 700, he takes 300 as damage
// without a number shown. If the body has more, he is simply raised to it, up to his own maximum.
void HeroYangJian::updateHp() {
  if (m_huaShenHeroArr.empty() || getTargetIsDie()) return;
  const FightHero& body = *m_huaShenHeroArr.front();
  if (body.getHp() == getHp()) return;
  if (body.getHp() < getHp()) heroDamage({.hurt = getHp() - body.getHp(), .showNumber = false});
  // The damage may have ended the skill and dismissed the body, so the list is asked again before
  // the reference is read.
  if (m_huaShenHeroArr.empty()) return;
  setHp(std::min(body.getHp(), getObjectAttr(ENM_ATTR_HP)));
  health().updateHpProgress();
}

void HeroYangJian::ExitBaJiuXuanGongSkill() {
  unschedule("updateHp");
  // Only the list knows where the body stands, so his place is taken from it before it is emptied.
  if (!m_huaShenHeroArr.empty()) setPosition(m_huaShenHeroArr.front()->position());
  cleanSummonKaPai();
}

}  // namespace plorx
