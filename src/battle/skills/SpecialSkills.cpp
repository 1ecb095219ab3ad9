/*
 * Gives skills and states, by their id, behaviour that goes beyond their data rows. specialSkill()
 * looks the id up in a table of hooks. Most hook functions are thin: they pass the work through
 * tell() to the class of one hero or treasure, or flip a flag on the skill, the fighter or the
 * fight. Many states pair an enter hook with an exit hook that undoes it, so a change to one needs
 * a look at the other. Some hooks also cast the skill again or close its trigger.
 */
#include "battle/skills/SpecialSkills.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/driver/TeamManager.h"
#include "battle/fighters/MagicKey.h"
#include "battle/fighters/special/HeroHuaShen.h"
#include "battle/fighters/special/SkillHeroes.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "battle/states/StateSystem.h"

namespace plorx {
namespace {

using State = FuJiaZhuangTai;

FightLogicManager& battle() { return FightLogicManager::getInstance(); }

int aliveOf(Camp camp) { return battle().getTeamManager().getAliveKaPaiNumWithCamp(camp); }

// Nothing happens when the object is not of the class that can do it.
template <class Class, class... Parameters, class... Arguments>
void tell(FightObject* object, void (Class::*operation)(Parameters...), Arguments&&... arguments) {
  // dynamic_cast gives null for a null object too, so a missing attacker or target also passes
  // quietly. Parameters and Arguments are deduced separately, which lets an argument convert to
  // the parameter's type.
  if (auto* able = dynamic_cast<Class*>(object)) {
    (able->*operation)(std::forward<Arguments>(arguments)...);
  }
}

// The method is a template argument, not a captured value, so each use is a plain function whose
// address fits a hook.
template <auto operation>
void tellBearer(State&, FightHero& bearer) {
  tell(&bearer, operation);
}

template <auto operation>
void tellCaster(State& state, FightHero&) {
  tell(state.getAttacker(), operation);
}

int summonOf(const State& state) { return state.getSkill().row->getFirstSummonKPId(); }

StateParameter firstParameter(const State& state) {
  // front() must not be called on an empty container, so a row without parameters yields a default
  // one.
  return state.row().m_parameter.empty() ? StateParameter() : state.row().m_parameter.front();
}

// --- casts ---

void revive(Skill&, FightObject*, FightObject* target, int) {
  tell(target, &FightHero::kaPaiFuHuoAnim, false);
}

void summonOneOfThree(Skill& skill, FightObject* attacker, FightObject*, int) {
  tell(attacker, &FightHero::skillZhaoYao, skill, skill.row->getSummonKPIdArr());
}

void raidFromBelow(Skill&, FightObject* attacker, FightObject*, int count) {
  // Other counts do nothing, so a cast that shows its effects several times starts one raid.
  if (count == 0) tell(attacker, &HeroTuXingSun::skillTuDunQiXi);
}

void cleanse(Skill&, FightObject*, FightObject* target, int) {
  if (target) target->getStateSystem().kaPaiRemoveAllNegativeState();
}

void summonFromPagoda(Skill& skill, FightObject* attacker, FightObject*, int) {
  if (skill.row->getFirstSummonKPId() <= 0) return;
  tell(attacker, &MagicKey::skillQiBaoLingLongTa, skill, skill.row->getFirstSummonKPId());
}

void summonFromBanner(Skill& skill, FightObject* attacker, FightObject*, int) {
  constexpr int kMost = 200;  // far beyond any level that a treasure reaches
  // A JiNengDengJi of 5 passes 6; from 199 on the number stays at 200.
  tell(attacker, &MagicKey::skillZhaoYaoFan, skill, std::min(1 + skill.row->JiNengDengJi, kMost),
       skill.row->getSummonKPIdArr());
}

void darken(Skill&, FightObject*, FightObject*, int) { battle().gameLayer().addBlackMaskLayer(); }

void takeShape(Skill&, FightObject* attacker, FightObject* target, int) {
  if (!target) return;
  tell(attacker, &HeroYangJian::EnterBaJiuXuanGongSkill, target->getArmatureName(),
       target->getObjectId());
}

Rect figureOnMap(const FightObject& object) {
  // The armature's box is in the object's own space; moved to the parent's, it can be compared
  // with that of another figure under the same parent.
  return object.toParent().apply(object.armature->getBoundingBox());
}

bool figuresTouch(const Skill&, FightObject& attacker, FightObject& target) {
  return attacker.armature && target.armature &&
         figureOnMap(attacker).intersectsRect(figureOnMap(target));
}

bool phantomTouches(const Skill& skill, FightObject&, FightObject& target) {
  const Node* phantom = skill.getTouchTarget();
  if (!phantom || !phantom->parent() || !target.armature) return false;
  const Rect figure = target.armature->getBoundingBox();
  // A narrow core of the figure has to be met, not its whole box. A box of 100 by 200 gives 20 by
  // 120; round a middle of (300, 150) that spans x 290 to 310 and y 90 to 210.
  const Size size{figure.width * 0.2f, figure.height * 0.6f};
  const Vec2 middle = target.getObjectPosition();
  return phantom->getBoundingBox().intersectsRect(
      {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height});
}

bool livesOn(Skill& skill, FightObject& owner) {
  // exchange() stands first, so asking uses the permission up even when the answer is no because
  // nobody of the camp is alive.
  return std::exchange(skill.canUseWanShouWuJiang, false) && aliveOf(owner.getObjectCamp()) > 0;
}

bool onceAWave(Skill& skill, FightObject&) {
  // Asking closes the limit: the first call gets true, later ones false until the flag is set
  // again.
  const bool open = skill.getCanUseLimitOnce();
  skill.setCanUseLimitOnce(false);
  return open;
}

bool markGrave(Skill& skill, FightObject& owner, FightHero& dead) {
  // With no enemy left the answer is false, and listenerHeroDie() does not cast. Otherwise the
  // answer is true, whether or not the grave is noted for castAgainForGraves().
  if (aliveOf(owner.getEnemyObjectCamp()) == 0) return false;
  if (skill.isReleaseSuccess() && skill.isCanSummonTarget(&owner)) {
    skill.qibaolinglongtaTargetPointArr.push_back(dead.getFootPoint());
  }
  return true;
}

void castAgainForGraves(Skill& skill, FightObject* attacker) {
  if (!skill.qibaolinglongtaTargetPointArr.empty()) skill.shiFangJiNeng(attacker);
}

double otherSexBonus(FightHero& healer, FightHero& target) {
  return healer.getHeroData().heroSexual != target.getHeroData().heroSexual ? 0.3 : 0;
}

// --- states ---

template <bool closesSkill>
void reviveBearer(State& state, FightHero& bearer) {
  // The tick may come many times; it waits until the bearer is dead, and does nothing once the
  // state has cast.
  if (!bearer.isKaPaiState(KaPaiSiWangState) || state.casts() > 0) return;
  // castOnceAWave() tests this flag, so that way of release stays shut until the flag is set
  // again.
  if (closesSkill) state.getSkill().setCanTriggerSkill(false);
  state.alterDateTimer();
  bearer.kaPaiFuHuoAnim(true);
  state.setStateOverdue();
}

void payAtTimeOut(State& state, FightHero&) {
  if (battle().getGameState() == ZhanDouChaoShiState) state.promotedProperties();
}

void shareLife(State& state, FightHero& bearer) {
  FightHero* partner = state.getAttackerCard();
  if (!partner) return;
  // The link has two halves, the bearer's health and a flag on the partner; endSharedLife() resets
  // the first and reads the second.
  bearer.health().setSharedLifeHero(partner);
  partner->haveSharedLifeToHero = true;
}

void endSharedLife(State& state, FightHero& bearer) {
  // The link is cut before the tests below. A new cast needs a partner who is dead and whose flag
  // is off, and more than one alive in the bearer's camp.
  bearer.health().resetSharedLifeHero();
  FightHero* partner = state.getAttackerCard();
  if (partner && !partner->haveSharedLifeToHero && partner->getTargetIsDie() &&
      aliveOf(bearer.getObjectCamp()) > 1) {
    state.getSkill().shiFangJiNeng(partner);
  }
}

template <int percent>
void growTo(State&, FightHero& bearer) {
  // percent is a whole number, and 100.f keeps the division from being cut to one: 120 gives 1.2.
  // growTo<100> goes back to a scale of 1.
  if (bearer.armature) bearer.armature->armatureScaleAction(0.3, percent / 100.f);
}

void vanish(State&, FightHero& bearer) {
  if (bearer.armature) bearer.armatureFadeOutAndNotVisible(0.3);
}

void reappear(State&, FightHero& bearer) {
  if (!bearer.armature) return;
  // Visibility comes first: a fade-in on a hidden object would show nothing.
  bearer.setThisVisible(true);
  bearer.armature->armatureFadeIn(0.9);
}

// The caster may be stopped before he has pulled his victim out.
void reappearIfForgotten(State& state, FightHero& bearer) {
  // One who is visible already is not faded in again, and one who cannot be attacked stays hidden.
  if (!bearer.visible() && bearer.getTargetIsCanAttack()) reappear(state, bearer);
}

void moveAgain(State&, FightHero& bearer) {
  if (bearer.armature) bearer.armature->resumeAnimation();
}

void makeAvatars(State& state, FightHero& bearer) {
  // The value counts in ten-thousandths: 3000 gives a share of 0.3. A first parameter of another
  // type gives 0.5.
  const StateParameter share = firstParameter(state);
  tell(&bearer, &HeroLaoZi::EnterYiQiSanQing,
       share.type == kAvatarShareParameter ? share.value / 10000 : 0.5);
}

void makeClayFigures(State& state, FightHero& bearer) {
  // Ten-thousandths again, but held between 1 and 5: 30000 gives 3, 80000 gives 5, and 0 gives 1.
  tell(&bearer, &HeroNvWa::EnterXiTuHuaXing,
       std::clamp(firstParameter(state).value / 10000, 1.0, 5.0), summonOf(state),
       state.getSkill());
}

void makeDoubles(State& state, FightHero& bearer) {
  tell(&bearer, &HeroTuXingSun::EnterHuaTuFenShen, summonOf(state));
}

void callBeast(State& state, FightHero&) {
  tell(state.getAttacker(), &HeroMoLiShou::EnterBuSiXiongMing, summonOf(state));
}

// A second swap undoes the first.
void swapFates(State& state, FightHero& bearer) {
  tell(state.getAttacker(), &HeroWuJi::EnterNiXiMingGe, bearer);
}

void becomeSolemn(State& state, FightHero& bearer) {
  bearer.isActiveSkilling = true;
  growTo<115>(state, bearer);
}

// Hooks left out of an entry stay null or false, so a pointer has to be tested before the call, as
// listenerHeroDie() does. Named initialisers must follow the order of the members in SpecialSkill.
struct Entry {
  int id;
  SpecialSkill hooks;
};

// An SK_* id that is missing here is looked for by its hero's class, or by a trigger.
constexpr Entry kSpecialSkills[] = {
    {SK_BaGuaLingShi, {.oneTargetEachHit = true}},
    {SK_BaJiuXuanGong,
     {.cast = takeShape,
      .exit = tellCaster<&HeroYangJian::ExitBaJiuXuanGongSkill>,
      .reachesTheDead = true}},
    {SK_BaiZhanBuDai, {.touches = phantomTouches}},
    {SK_BaoJi, {.bulletCrits = true}},
    {SK_BuSiXiongMing, {.enter = callBeast, .exit = tellCaster<&HeroMoLiShou::ExitBuSiXiongMing>}},
    {SK_ChongSheng,
     {.enter = [](State& state, FightHero&) { state.getSkill().canUseChongSheng = false; },
      .exit = [](State& state, FightHero&) { state.getSkill().canUseChongSheng = true; }}},
    {SK_CiHangPuDu, {.cast = revive}},
    {SK_FuDeZhenXian, {.enter = shareLife, .exit = endSharedLife}},
    {SK_GuShou, {.exit = moveAgain}},
    {SK_GuiSuo, {.exit = moveAgain}},
    {SK_HongLuanXingDong, {.healBonus = otherSexBonus}},
    {SK_HuaTuFenShen, {.enter = makeDoubles, .exit = tellBearer<&HeroTuXingSun::ExitHuaTuFenShen>}},
    {SK_JiuLongHuoHai, {.oneBulletEachHit = true}},
    {SK_LiDaiTaoJiang, {.tick = reviveBearer<true>}},
    {SK_LiHuoZhiJing,
     {.enter = tellCaster<&HeroLuYa::EnterLiHuoZhiJing>,
      .exit = tellCaster<&HeroLuYa::ExitLiHuoZhiJing>}},
    {SK_LianHuaHuaShen, {.exit = moveAgain}},
    {SK_LieHuoFenShen,
     {.enter = tellCaster<&HeroQingXu::EnterLieHuoFenShen>,
      .exit = tellCaster<&HeroQingXu::ExitLieHuoFenShen>}},
    {SK_NiXiMingGe, {.enter = swapFates, .exit = swapFates}},
    {SK_PiXiu, {.tick = payAtTimeOut}},
    {SK_QiBaoLingLongTa,
     {.cast = summonFromPagoda, .atEnemyDeath = markGrave, .ended = castAgainForGraves}},
    {SK_QiBaoLingLongTa2, {.cast = summonFromPagoda}},
    {SK_QingJunRuWeng, {.enter = vanish, .exit = reappear}},
    {SK_SanHeTu_FuHuo, {.cast = revive}},
    {SK_SanShengJue_FuHuo, {.tick = reviveBearer<false>}},
    {SK_ShenChuGuiMo, {.enter = vanish, .exit = reappearIfForgotten}},
    {SK_TianYuSanHua, {.randomElement = true}},
    {SK_TuDunQiXi, {.cast = raidFromBelow}},
    {SK_WanShouWuJiang,
     {.atHpZero = livesOn,
      .enter = tellBearer<&FightHero::EnterWanShouWuJiang>,
      .exit = tellBearer<&FightHero::ExitWanShouWuJiang>}},
    {SK_XiTuHuaXing, {.enter = makeClayFigures, .exit = tellBearer<&HeroNvWa::ExitXiTuHuaXing>}},
    {SK_XianShouWeiQiang, {.cast = darken}},
    {SK_XiaoHunJueMing, {.atHpZero = onceAWave}},
    {SK_XiaoTianQuan, {.bulletStays = true}},
    {SK_XuanFengZhan, {.touches = figuresTouch}},
    {SK_XuanYinXiChen, {.cast = cleanse}},
    {SK_XuanYuanDaJiang, {.enter = growTo<120>, .exit = growTo<100>}},
    {SK_YiQiSanQing, {.enter = makeAvatars, .exit = tellBearer<&HeroLaoZi::ExitYiQiSanQing>}},
    {SK_ZhaoYao, {.cast = summonOneOfThree}},
    {SK_ZhaoYaoFan, {.cast = summonFromBanner}},
    {SK_ZhiDiChengGang,
     {.enter = [](State&, FightHero&) { battle().isCanTuDun = false; },
      .exit = [](State&, FightHero&) { battle().isCanTuDun = true; }}},
    {SK_ZhuangYanBaoXiang,
     {.enter = becomeSolemn,
      .exit = [](State&, FightHero& bearer) { bearer.isActiveSkilling = false; }}},
    {STATE_BOX_TIMING,
     {.clockOver = [](State&, FightHero& chest) { chest.m_can_get_gold = false; }}},
};

}  // namespace

const SpecialSkill& specialSkill(int id) {
  // Static, like the table, so the reference returned stays valid and may be kept.
  static constexpr SpecialSkill kOrdinary;
  const auto* found = std::ranges::find(kSpecialSkills, id, &Entry::id);
  return found == std::end(kSpecialSkills) ? kOrdinary : found->hooks;
}

}  // namespace plorx
