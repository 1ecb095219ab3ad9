/*
 * Puts one hero, treasure, wall or bomb at a time into a small battle and checks what its
 * particular skill leaves behind: summoned figures, recorded hits, map effects, hp and the state
 * of its armature. Most tests field the hero with bring(), set off the skill with cast(), then let
 * the battle run with runUntil() or wait() until the result can be read. Summoned figures are
 * looked up afresh in the team's ready list, while damage dealt is counted in the striker's own
 * hurt record. Tests that need a wall, a lone enemy or a treasure set up the battle themselves.
 */
#include "battle/effects/SkillEffect.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/fighters/HpBar.h"
#include "battle/fighters/MagicKey.h"
#include "battle/fighters/special/HeroHuaShen.h"
#include "battle/fighters/special/SkillHeroes.h"
#include "battle/fighters/special/StageHeroes.h"
#include "engine/controls/ProgressBar.h"
#include "engine/scene/Director.h"
#include "FighterFixture.h"

namespace plorx {
namespace {

class SpecialFighter : public FighterTest {
 protected:
  // He, with these skills alone, and a friend against two who never strike.
  FightHero& bring(int unit, const std::vector<int>& skills) {
    meet({card(unit, skills), card(kPlain)}, {card(kMonster), card(kMonster)});
    return hero(unit);
  }
  // From now on the skill does not come again.
  static void cast(FightHero& caster, int skillId) {
    // The hero must already have this skill, for the pointer is dereferenced at once.
    Skill& skill = *caster.getSkillById(skillId);
    caster.setFreeSkill(skill);
    // This comes after the skill is handed over, so that the one cast still goes off and what is
    // counted later stems from it.
    skill.lengQueShiJian = 1e9;
  }
  // Filters a copy, so the team's own array keeps its members and a caller may kill fighters while
  // walking through the result. The dead are left out even if they are still listed.
  static Fighters summons() {
    Fighters found = teams().readyForFightArray;
    std::erase_if(found, [](const FightHero* one) {
      return !one->isSummonObject() || one->getTargetIsDie();
    });
    return found;
  }
  // Waits for exactly this number, so 0 serves to await their departure. With nobody summoned yet,
  // 0 holds at once; assert the arrival first.
  bool summonsCome(size_t count, double seconds = 20) {
    return runUntil([=] { return summons().size() == count; }, seconds);
  }
  // Entries stand for hits, not for victims: the fires below bring the count to 3 against a single
  // enemy.
  static size_t hits(const FightObject& of) { return of.m_hurtRecordToSeverTable.size(); }

  MagicKey& bringTreasure(int id, int growth, const std::vector<MsgCardUnit>& enemies) {
    MsgCommTeam mine = side({card(kPlain)});
    (*mine.add_trump_list() = makeTreasure(GameData::getInstance(), id, 1, growth)).set_is_fight(1);
    meet(setupWithSummons(mine, side(enemies)));
    return *teams().treasure(CAMP_FRIEND);
  }
  // Goes by the common id in the row, not by the skill's own id, and writes 0 for the other
  // skills, so that a summons seen afterwards can be put down to the one that is kept.
  static void keepOnly(MagicKey& treasure, int commonId) {
    for (const Ref<Skill>& skill : treasure.getSkillSystem().getSkillArray()) {
      rowOf(*skill).faDongJiLv = skill->row->m_commSkillId == commonId ? 1 : 0;
    }
  }
};

TEST_F(SpecialFighter, LaoZisThreeAvatarsHaveAShareOfHisOwnStrengthAndLeaveWithTheirTime) {
  FightHero& laoZi = bring(9025, {SK_YiQiSanQing});
  cast(laoZi, SK_YiQiSanQing);
  ASSERT_TRUE(summonsCome(3));
  for (const FightHero* avatar : summons()) {
    EXPECT_DOUBLE_EQ(avatar->getHp(), 0.4 * kHp);
    EXPECT_DOUBLE_EQ(avatar->getAttrMagAttack(), 0.4 * laoZi.getAttrMagAttack());
  }
  // Nobody has killed them, so the count falls to 0 through the end of their own time.
  EXPECT_TRUE(summonsCome(0));
}

TEST_F(SpecialFighter, LaoZisLightningStrikesWhoStandsBelowTheCloud) {
  FightHero& laoZi = bring(9025, {SK_ZiQiDongLai});
  cast(laoZi, SK_ZiQiDongLai);
  // A fixed wait instead of runUntil(), because the count has to be final: stopping at the second
  // hit would miss a third.
  wait(8);
  EXPECT_EQ(hits(laoZi), 2u) << "both stand under the middle one of three bolts";
  EXPECT_EQ(lost(hero(kPlain)), 0);
  EXPECT_EQ(mapEffect(kCloudEffectId, CAMP_FRIEND), nullptr);
}

TEST_F(SpecialFighter, MoLiShousBeastFightsOnUntilItFallsAndOnlyThenIsHeDead) {
  FightHero& master = bring(9038, {SK_BuSiXiongMing});
  kill(master);
  ASSERT_TRUE(summonsCome(1, 3));
  wait(3);
  // His hp are gone, yet three seconds later he is still on the way to death and hidden. The
  // beast's fall is what lets him go on to the final state.
  EXPECT_TRUE(master.isKaPaiState(KaPaiJiJiangSiWangState));
  EXPECT_FALSE(master.visible());
  kill(*summons().at(0));
  EXPECT_TRUE(runUntil([&] { return master.isKaPaiState(KaPaiSiWangState); }, 3));
  EXPECT_TRUE(master.visible());
}

TEST_F(SpecialFighter, NvWasClayFiguresRiseAroundTheForemostEnemy) {
  FightHero& nvWa = bring(9009, {SK_XiTuHuaXing});
  cast(nvWa, SK_XiTuHuaXing);
  ASSERT_TRUE(summonsCome(3));
  EXPECT_EQ(summons()[0]->position() + Vec2(100, 0),
            teams().getEnemyTeamTopHero(CAMP_FRIEND)->getFootPoint());
  // Keeps the pointers, since summons() no longer returns the figures once they are gone, and
  // their hurt records are read after that.
  const Fighters figures = summons();
  EXPECT_TRUE(runUntil([&] { return !figures[0]->parent() && !figures[2]->parent(); }, 20));
  EXPECT_GT(hits(*figures[0]), 0u);
}

TEST_F(SpecialFighter, TuXingSunHidesBehindThreeDoublesUntilTheyFall) {
  FightHero& digger = bring(9023, {SK_HuaTuFenShen});
  cast(digger, SK_HuaTuFenShen);
  ASSERT_TRUE(summonsCome(3));
  wait(1.5);
  EXPECT_FALSE(digger.visible());
  for (FightHero* earth : summons()) kill(*earth);
  EXPECT_TRUE(runUntil([&] { return digger.visible(); }, 1));
  EXPECT_TRUE(runUntil([&] { return digger.armature->currentMovement() == "wait"; }, 3));
}

TEST_F(SpecialFighter, TuXingSunComesUpAgainWhetherHisRaidStrikesOrIsBarred) {
  FightHero& digger = bring(9023, {SK_TuDunQiXi});
  for (const bool open : {true, false}) {
    battle().isCanTuDun = open;
    // The record carries over from the first pass, so each pass compares with its own start: more
    // hits when the raid is open, the same number when it is barred.
    const size_t before = hits(digger);
    cast(digger, SK_TuDunQiXi);
    // Waiting for him to vanish comes first; he may still be idle just after the cast, and the
    // next wait would then end before the raid began.
    ASSERT_TRUE(runUntil([&] { return !digger.armature->visible(); }, 3));
    EXPECT_TRUE(runUntil([&] { return idle(digger); }, 5));
    EXPECT_EQ(hits(digger) > before, open);
    EXPECT_TRUE(digger.armature->visible());
    EXPECT_EQ(digger.armature->position(), Vec2{});
  }
}

TEST_F(SpecialFighter, YangJianSuffersWhatHisBorrowedBodySuffers) {
  FightHero& yangJian = bring(9003, {SK_BaJiuXuanGong});
  cast(yangJian, SK_BaJiuXuanGong);
  ASSERT_TRUE(summonsCome(1));
  FightHero& body = *summons()[0];
  EXPECT_EQ(body.getObjectId(), kMonster);
  // A loss of 50,000 and a gain of 20,000 on the borrowed body make 30,000 lost for him, which the
  // bar shows as 70 percent of 100,000.
  body.heroDamage({.hurt = 50'000});
  wait(0.1);
  body.heroHp(20'000);
  wait(1);
  EXPECT_EQ(lost(yangJian), 30'000);
  const Ref<Node>& bar = yangJian.health().bar()->children().at(1);
  EXPECT_EQ(dynamic_cast<ProgressBar&>(*bar).percent(), 70);
  EXPECT_TRUE(summonsCome(0));
  EXPECT_GT(hits(body), 0u);
  // Checked again after the body has left, so that the loss is not charged a second time on his
  // return.
  EXPECT_EQ(lost(yangJian), 30'000);
  EXPECT_TRUE(yangJian.visible());
}

TEST_F(SpecialFighter, FiresBurnOnceASecondButNotWhileTheBattleStandsStill) {
  for (const auto& [unit, skill] : {std::pair{9026, SK_LiHuoZhiJing}, {9029, SK_LieHuoFenShen}}) {
    meet({card(unit, {skill})}, {card(kMonster)});
    FightHero& caster = own();
    cast(caster, skill);
    ASSERT_TRUE(runUntil([&] { return hits(caster) == 1; }, 5)) << unit;
    // Three seconds would bring about three more burns if the fire's clock ran on while the layer
    // is stopped.
    battle().stopGameLayer();
    wait(3);
    EXPECT_EQ(hits(caster), 1u) << unit;
    battle().resumeGameLayer();
    // The division turns two seconds of battle time into the time wait() takes: one burn before
    // the stop and two after it make 3.
    wait(2 / INIT_TIMESACLE);
    EXPECT_EQ(hits(caster), 3u) << unit;
    wait(6);
    const size_t all = hits(caster);
    wait(2);
    EXPECT_EQ(hits(caster), all) << unit;
  }
}

TEST_F(SpecialFighter, LuYaPullsHisTargetOutInFrontOfHim) {
  meet({card(9026, {SK_ShenChuGuiMo})}, {card(9009)});  // of the back row
  FightHero &luYa = own(), &target = enemy();
  cast(luYa, SK_ShenChuGuiMo);
  // He has to vanish before he can reappear; a wait for visible alone would hold before the pull
  // had started.
  ASSERT_TRUE(runUntil([&] { return !target.visible(); }, 3));
  ASSERT_TRUE(runUntil([&] { return target.visible(); }, 3));
  EXPECT_EQ(target.position().y, luYa.position().y);
  EXPECT_NEAR(target.position().x - luYa.position().x, 75, 50);
}

TEST_F(SpecialFighter, FromBehindHisWallLuYaPullsNobodyOntoIt) {
  constexpr int kWall = 10171;
  BattleSetup setup = setupWithSummons(side({card(9012)}), side({card(9026, {SK_ShenChuGuiMo})}),
                                       fight_type_ldxm_wall);
  setup.wall = HeroData::createWithCard(card(kWall));
  start(setup);
  ASSERT_TRUE(runUntil(ZhanDouState));
  cast(enemy(), SK_ShenChuGuiMo);
  ASSERT_TRUE(runUntil([] { return !own().visible(); }, 3));
  // Taken while he is hidden, hence before he is set down again. The new place must lie nearer to
  // the wall, but short of its foot point.
  const Vec2 before = own().position();
  ASSERT_TRUE(runUntil([] { return own().visible(); }, 3));
  EXPECT_GT(own().position().x, before.x);
  EXPECT_LT(own().position().x, battle().wall->getFootPoint().x);
}

TEST_F(SpecialFighter, QingXuFleesIntoEachOfHisThreeFiresThenBurstsAndDies) {
  FightHero& qingXu = bring(9029, {SK_TianHuoDun, SK_YuShiJuFen});
  // The fires carry the ids 902934 to 902936 and are used up in this order, one for each killing
  // blow. The fourth blow finds none left, so he bursts and dies. The 2 hits at the end are one
  // for each enemy, and none came from the flights.
  for (int fire = 0; fire < 3; ++fire) {
    ASSERT_NE(mapEffect(902934 + fire, CAMP_FRIEND), nullptr) << fire;
    kill(qingXu);
    ASSERT_TRUE(runUntil([&] { return idle(qingXu); }, 5)) << fire;
    EXPECT_GT(qingXu.getHp(), 0);
    EXPECT_EQ(mapEffect(902934 + fire, CAMP_FRIEND), nullptr);
  }
  kill(qingXu);
  EXPECT_TRUE(runUntil([&] { return qingXu.getTargetIsDie(); }, 5));
  EXPECT_EQ(hits(qingXu), 2u);
}

TEST_F(SpecialFighter, QingXuIsSavedWhenTheRoundIsDecidedInTheMiddleOfHisFlight) {
  FightHero& qingXu = bring(9029, {SK_TianHuoDun});
  kill(qingXu);
  // Walks through a copy, as in summons(). No time passes between his killing blow and theirs, so
  // the round is decided while he is still in flight.
  for (FightHero* foe : Fighters(teams().MyEnemyArray)) kill(*foe);
  EXPECT_TRUE(runUntil([] { return battle().result.has_value(); }, 15));
  EXPECT_GT(qingXu.getHp(), 0);
}

TEST_F(SpecialFighter, QingXuDiesWhenTheWallFallsInTheMiddleOfHisBurst) {
  constexpr int kWall = 10170;
  BattleSetup setup = setupWithSummons(side({card(kPlain)}), side({card(9029, {SK_YuShiJuFen})}),
                                       fight_type_huodong1);
  setup.wall = HeroData::createWithCard(card(kWall));
  start(setup);
  ASSERT_TRUE(runUntil(ZhanDouState));
  own().setPosition(battle().wall->getFootPoint() + Vec2{200, 0});
  FightHero& qingXu = enemy();
  kill(qingXu);
  // The blow must not finish him at once; otherwise the wall would fall after his death and not
  // during the burst.
  ASSERT_FALSE(qingXu.getTargetIsDie());
  kill(*battle().wall);
  EXPECT_TRUE(runUntil([] { return battle().result.has_value(); }, 15));
}

TEST_F(SpecialFighter, WuJiHasHisTargetsAttackForAsLongAsTheirFatesAreSwapped) {
  meet({card(9043, {SK_NiXiMingGe})}, {card(kMonster)});
  own().setObjectAttr(ENM_ATTR_PHY_ATK, 500);
  enemy().setObjectAttr(ENM_ATTR_PHY_ATK, 300);
  cast(own(), SK_NiXiMingGe);
  ASSERT_TRUE(runUntil([] { return own().getAttrPhyAttack() == 300; }, 5));
  EXPECT_EQ(enemy().getAttrPhyAttack(), 500);
  ASSERT_TRUE(runUntil([] { return own().getAttrPhyAttack() == 500; }, 12));
  EXPECT_EQ(enemy().getAttrPhyAttack(), 300);
}

TEST_F(SpecialFighter, JuLiuSunStrikesHarderAsHisHpFall) {
  FightHero& hermit = bring(9032, {SK_YiHuaJieMu});
  rowOf(*hermit.getSkillById(SK_YiHuaJieMu)).JiNengDengJi = 10;
  hermit.setObjectAttr(ENM_ATTR_MAG_ATK, 1000);
  EXPECT_DOUBLE_EQ(hermit.getAttrMagAttack(), 1000);
  // No battle time passes before the next read, so the bonus has to follow the hp directly. With
  // 40 percent left at JiNengDengJi 10, a base of 1000 gives 78 more.
  hermit.setHp(0.4 * kHp);
  EXPECT_DOUBLE_EQ(hermit.getAttrMagAttack(), 1078);
}

TEST_F(SpecialFighter, LongXuHuDashesInToFightHandToHandAndBackOutAgain) {
  constexpr int kIn = 90311, kOut = 90312;
  auto& tiger = dynamic_cast<HeroLongXuHu&>(bring(9031, {kIn, kOut}));
  // Keeps him from going back out by himself while the fight at close range is checked. The later
  // cast() still sets this skill off.
  tiger.getSkillById(kOut)->lengQueShiJian = 1e9;
  const float start = tiger.position().x;
  cast(tiger, kIn);
  ASSERT_TRUE(runUntil([&] { return !tiger.isFarMode() && idle(tiger); }, 5));
  EXPECT_EQ(tiger.getAttrAttackRange(), 120);
  EXPECT_GT(tiger.position().x, start);
  EXPECT_GT(hits(tiger), 0u);

  cast(tiger, kOut);
  ASSERT_TRUE(runUntil([&] { return tiger.isFarMode(); }, 5));
  EXPECT_LT(tiger.position().x, start);
  EXPECT_FALSE(tiger.isIgnoreHarmfulSkillChoose);
}

TEST_F(SpecialFighter, ASpinAndADashHitEachEnemyOnTheirWayOnce) {
  for (const auto& [unit, skill] : {std::pair{9019, SK_XuanFengZhan}, {9028, SK_BaiZhanBuDai}}) {
    FightHero& runner = bring(unit, {skill});
    cast(runner, skill);
    ASSERT_TRUE(runUntil([&] { return runner.armature->position().x > 100; }, 3)) << unit;
    ASSERT_TRUE(runUntil([&] { return idle(runner); }, 8)) << unit;
    // Two enemies, one hit for each; a second hit on either of them during the run would make 3.
    EXPECT_EQ(hits(runner), 2u) << unit;
    EXPECT_EQ(runner.armature->position(), Vec2{});
  }
}

TEST_F(SpecialFighter, TheWallCrumblesOneStepAHitAndFlinchesAtEveryThirdPercent) {
  meet({card(kPlain)}, {card(kMonster)});
  auto& wall = dynamic_cast<HeroWall&>(*HeroFactory::createHeroWithCard(card(10170)));
  teams().addKaPaiInFight({1000, 260}, wall);
  // The expected flinches fit steps of three percent lost. At 98 two percent are gone and the wall
  // stands still, at 96 the third has been passed. At 43 the loss reaches 57, which is 19 times 3,
  // and at 42 no further step is reached.
  const struct {
    int downTo, form;
    const char* movement;
  } steps[] = {{98, 1, "wait1"}, {96, 1, "hurt1"},   {45, 2, "change"}, {43, 2, "hurt2"},
               {42, 2, "wait2"}, {15, 3, "change2"}, {10, 3, "hurt3"},  {0, 3, "death"}};
  for (const auto& step : steps) {
    wall.setObjectAttr(ENM_ATTR_ATTACK_RANGE, 2000);
    ASSERT_TRUE(runUntil([&] { return idle(wall); }, 3)) << step.downTo;
    // Worked out from the hp of the moment, so the additional blow during a change does not shift
    // the next target.
    wall.heroDamage({.hurt = wall.getHp() - step.downTo * kHp / 100});
    EXPECT_EQ(wall.wallState(), step.form) << step.downTo;
    EXPECT_EQ(wall.armature->currentMovement(), step.movement) << step.downTo;
    if (!wall.isKaPaiState(WallChangeState)) continue;
    stage.seconds(0.4);
    wall.heroDamage({.hurt = 0.01 * kHp});
    EXPECT_EQ(wall.armature->currentMovement(), step.movement) << "cut off";
  }
  // A fallen wall stays as a ruin: two seconds after its last movement it is neither faded out nor
  // taken from the scene.
  EXPECT_TRUE(runUntil([&] { return wall.armature->currentMovement() == "wait4"; }, 3));
  stage.seconds(2);
  EXPECT_GT(wall.armature->opacity(), 0);
  EXPECT_NE(wall.parent(), nullptr);
}

TEST_F(SpecialFighter, WhatBlowsUpHurtsThoseWhoStandNear) {
  const struct {
    int unit, skill;
    bool hurts;
  } cases[] = {{10139, BOX_POISON, true}, {10142, BOX_TIMING, false}, {10182, SK_ZiBao, true}};
  for (const auto& one : cases) {
    meet({card(kPlain)}, {card(kMonster)});
    FightHero& bomb = *HeroFactory::createHeroWithCard(card(one.unit, {one.skill}));
    teams().addKaPaiInFight(own().position() + Vec2{60, 0}, bomb);
    kill(bomb);
    ASSERT_TRUE(runUntil([&] { return bomb.isKaPaiState(KaPaiSiWangState); }, 3));
    EXPECT_EQ(hits(bomb), one.hurts ? 1u : 0u) << one.skill;
  }
}

TEST_F(SpecialFighter, TheTutorialsGiantNeverFlinches) {
  meet({card(kPlain)}, {card(10061)});
  enemy().heroDamage({.hurt = 10, .playHurt = true});
  // The same blow on a plain fighter is the counter-check that it does make others flinch.
  own().heroDamage({.hurt = 10, .playHurt = true});
  EXPECT_TRUE(idle(enemy()));
  EXPECT_TRUE(own().isKaPaiState(KaPaiShouGongJiState));
}

TEST_F(SpecialFighter, ThePagodaRaisesASoldierWhereAnEnemyHasFallen) {
  MagicKey& pagoda = bringTreasure(40015, 30, {card(kMonster), card(kMonster), card(kMonster)});
  keepOnly(pagoda, SK_QiBaoLingLongTa);
  // Must be read before the kill, while enemy() still stands for the one about to fall.
  const Vec2 grave = enemy().position();
  kill(enemy());
  ASSERT_TRUE(summonsCome(1, 5));
  EXPECT_EQ(summons()[0]->position(), grave);
}

TEST_F(SpecialFighter, TheBannerCallsOneMoreThanItsSkillsLevel) {
  MagicKey& banner = bringTreasure(40032, 0, {card(kMonster)});
  keepOnly(banner, SK_ZhaoYaoFan);
  const auto called =
      static_cast<size_t>(banner.getSkillById(SK_ZhaoYaoFan)->row->JiNengDengJi + 1);
  ASSERT_TRUE(summonsCome(called));
  // The product is negative only if the two stand on opposite sides of the line y = 275: 300 and
  // 250 would give 25 times -25.
  EXPECT_LT((summons()[0]->position().y - 275) * (summons()[1]->position().y - 275), 0);
}

TEST_F(SpecialFighter, ATreasureGivesItsAttributeSkillsOnceInABattle) {
  const Owner listener;
  std::vector<TrumpAttrSkill> heard;
  Director::get().events().listen(TRUMP_ATTR_SKILL, listener, [&](const std::any& data) {
    heard.push_back(std::any_cast<TrumpAttrSkill>(data));
  });
  MsgCommTeam mine = team({kPlain}, 60);
  (*mine.add_trump_list() = makeTreasure(GameData::getInstance(), 40001, 10, 20)).set_is_fight(1);
  // Two enemy teams make two rounds, so a treasure that gave its skills anew in each would be
  // heard twice. The listener is in place before the start, lest an early event be missed.
  start(setupOf(fight_type_normal, mine, {team({kMonster}, 20), team({kMonster}, 20)}));
  EXPECT_TRUE(fightToTheEnd());
  ASSERT_EQ(heard.size(), 1u);
  EXPECT_EQ(heard[0].camp, CAMP_FRIEND);
  EXPECT_FALSE(heard[0].iconStr.empty());
}

}  // namespace
}  // namespace plorx
