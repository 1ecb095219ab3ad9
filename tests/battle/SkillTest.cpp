/*
 * Tests skills from their rows to the HP and states they leave behind: loading, cooling, the
 * choice of skill and target, the tests of a hit, children and triggers. Each test writes its
 * rows, calls field(), teaches the skills and then casts or hurts by hand, so that nothing happens
 * which it did not start. Most usual hits take 100 HP, and the totals tell how often and by which
 * skill a fighter was struck. Where chance matters the draws are scripted, and their number is
 * often tested along with the outcome.
 */
#include "SkillFixture.h"
#include "tables/SkillLook.h"
#include "tables/SkillSigns.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// One id can name a skill, a state and a description at once, as each has a sheet of its own.
constexpr int A = 777001, B = 777002, C = 777003, D = 777004;

class Skills : public SkillFixture {
 protected:
  static Cells cooling(int kind, int priority, int milliseconds, Cells more = {}) {
    more.merge(Cells{{JNCSV_ZhuBeiDongBiaoShi, kind},
                     {JNCSV_JiNengPriority, priority},
                     {JNCSV_LengQueShiJian, milliseconds}});
    return more;
  }
  static Cells child(int id, ChildTrigger trigger) {
    return {{JNCSV_ChildSkillId, id}, {JNCSV_ChildSkillTriggerType, trigger}};
  }
  // Places in the enemy's list.
  static std::vector<int> chosen(Skill& skill, FightObject* attacker) {
    // Keeps the order of the choice, which some strategies fix. A target that is not an enemy
    // would give the length of the enemy list.
    std::vector<int> places;
    const Fighters& enemies = teams().MyEnemyArray;
    for (FightObject* target : skill.xuanZeMuBiao(attacker)) {
      places.push_back(
          static_cast<int>(std::find(enemies.begin(), enemies.end(), target) - enemies.begin()));
    }
    return places;
  }
};

TEST_F(Skills, ADescriptionHasTheNumbersOfItsLevel) {
  row("jineng_desc_conf", A,
      {{JNMS_MiaoShu, "%s%% %s %s %d"},
       {JNMS_CanShu1, 1500},
       {JNMS_DiZeng1, 100},
       {JNMS_CanShu2, 200000},
       {JNMS_DiZeng2, 10000},
       {JNMS_CanShu3, 200000},
       {JNMS_DiZeng3, 10000},
       {JNMS_special3, 1},
       {JNMS_CanShu4, 20000},
       {JNMS_DiZeng4, 3000}});
  // At level 5 the first value is 1500 + 4 * 100 = 1900, shown in ten-thousandths as 0.19, the
  // second 240000 or 24, and the fourth 32000 or 3.2, which %d shows as 3. For these three, level
  // 0 gives the same as level 1 would, the bases alone.
  EXPECT_EQ(getJiNengMiaoShu(GameData::getInstance(), A, 5), "0.19% 24 26 3");
  EXPECT_EQ(getJiNengMiaoShu(GameData::getInstance(), A, 0), "0.15% 20 19 2");
  EXPECT_EQ(getJiNengMiaoShu(GameData::getInstance(), B, 1), "");
}

TEST_F(Skills, RowsThatLeadBackToThemselvesAreRefused) {
  skillRow(A, child(B, kChildAfterEachHit));
  skillRow(B, child(A, kChildAfterEachHit));
  // A state that is its own child is the shortest loop; the skills above need two rows for theirs.
  stateRow(C, {{STATE_Child_ID, C}});
  EXPECT_THROW(SkillData::create(A, 1), ScriptError);
  EXPECT_THROW(SkillData::create(C, 1), ScriptError);
  // An id without a row does not throw, but gives a skill that is not open.
  EXPECT_FALSE(SkillData::create(D, 1)->isOpen);
}

TEST_F(Skills, RagePassesItsEndOnceAndAttackSpeedWorksFromTheRow) {
  skillRow(A, cooling(kKindActive, kPriorityActive, 1000, {{JNCSV_RuChangLengQueReduced, 990}}));
  skillRow(B, cooling(kKindNormalAttack, kPriorityNormalAttack, 1200));
  field();
  const Skill &active = teach(own(), A), &attack = teach(own(), B);
  SkillSystem& skills = own().getSkillSystem();

  // The skill starts with 990 of its 1000. The first call adds 80 and makes it 1070, or 107
  // percent; the other three still answer 80 but add nothing to a full bar.
  for (int i = 0; i < 4; ++i) EXPECT_DOUBLE_EQ(skills.recoveryActiveSkillPercent(0.08), 80);
  EXPECT_DOUBLE_EQ(active.getSkillProgressPercentage(), 107);
  for (const double speed : {5000, 2000, 0}) skills.attackAddSppeed(speed);
  // 1000 is 1200 / 1.2, the row's time at a speed of 2000. Counted on from what 5000 had left, it
  // would be shorter, and the 0 at the end does not bring back 1200.
  EXPECT_DOUBLE_EQ(attack.getLengQueShiJian(), 1000);
  skills.resetAllSkillLengQueTime();
  // The reset leaves the attack one short of its 1000, and the active skill at nothing, without
  // the start it had from its row.
  EXPECT_DOUBLE_EQ(attack.getSkillTime(), 999);
  EXPECT_EQ(active.getSkillTime(), 0);
}

TEST_F(Skills, TheMostUrgentCooledSkillGoesAndAnOwnActiveOneWaitsForItsTap) {
  // The four amounts differ so that each total tells which skills went off.
  skillRow(A, cooling(kKindNormalAttack, kPriorityNormalAttack, 100, {{JNCSV_BaseDamage, 1}}));
  skillRow(B, cooling(kKindPassive, kPriorityPassive, 100, {{JNCSV_BaseDamage, 20}}));
  skillRow(C, cooling(kKindPassive, kPriorityPassive, 100, {{JNCSV_BaseDamage, 300}}));
  skillRow(D, cooling(kKindActive, kPriorityActive, 100, {{JNCSV_BaseDamage, 1000}}));
  field();
  battle().setAutoFlag(false);
  for (FightHero* hero : {&own(), &enemy()}) {
    for (const int id : {A, B, C, D}) teach(*hero, id).setSkillTimeFull();
  }

  // Of the two passive skills the one taught first goes first, for 20, then the other, for 320,
  // then the normal attack, for 321. The last round adds nothing: only the active skill is still
  // full, and with auto off it waits. The enemy has no such wait, so its active skill comes first
  // and takes 1000.
  for (const double total : {20, 320, 321, 321}) {
    own().updateFreeSkill();
    EXPECT_EQ(lost(enemy()), total);
  }
  enemy().updateFreeSkill();
  EXPECT_EQ(lost(own()), 1000);
}

TEST_F(Skills, AHitDrawsInItsOrderAndOnlyForTheTestsThatRun) {
  stateRow(B);
  stateRow(C, {{STATE_AbnormalId, kRandomAbnormalId}});
  // A draw passes when it is below the chance, so at one half 0.4 passes and 0.5 fails. The two
  // state weights share the range: below 0.3 the choice is B, from 0.3 on it is C.
  skillRow(A, {{JNCSV_FaDongJiLv, 50},
               {JNCSV_StateProb, 5000},
               {JNCSV_ZhuangTaiId_1, B},
               {JNCSV_Choose_State_1_Prob, 3000},
               {JNCSV_ZhuangTaiId_2, C},
               {JNCSV_Choose_State_2_Prob, 7000}});
  field();
  Skill& skill = teach(own(), A);
  own().setObjectAttr(ENM_ATTR_HIT, 5000);
  own().setObjectAttr(ENM_ATTR_DOUBLE, 5000);
  own().setObjectAttr(ENM_ATTR_DOUBLE_HURT_ADD, 15000);

  const struct {
    std::vector<double> draws;  // release, hit, crit, state chance, state choice, kind
    bool hurt, crit;
    std::vector<int> states;
  } cases[] = {
      {{0.5}, false, false, {}},
      {{0.4, 0.5}, false, false, {}},
      {{0.4, 0.4, 0.5, 0.5}, true, false, {}},
      {{0.4, 0.4, 0.4, 0.4, 0.29}, true, true, {B}},
      {{0.4, 0.4, 0.5, 0.4, 0.3, 0.3}, true, false, {C}},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.draws.size());
    enemy().objectForceRemoveAllStatus();
    enemy().setHp(kHp);
    script(one.draws);
    // The count matters as much as the outcome, because one draw too many or too few would shift
    // the meaning of all that follow. A failed release costs one draw; C costs one more than B,
    // for its random kind.
    EXPECT_EQ(drawsOf([&] { skill.shiFangJiNeng(&own()); }), std::ssize(one.draws));
    EXPECT_EQ(lost(enemy()) > 0, one.hurt);
    EXPECT_EQ(lost(enemy()) > 100, one.crit);
    EXPECT_EQ(statesOf(enemy()), one.states);
  }
  // Needs the last case to be the one that laid C, as each case clears the states before it.
  EXPECT_TRUE(enemy().getStateSystem().getStateByAbnormalId(abnormalId(State_ShiHua)));
}

TEST_F(Skills, ChildrenGoOffByTheirTrigger) {
  const struct {
    ChildTrigger trigger;
    double each;
  } cases[] = {{kChildWithParent, 101},   {kChildAfterEachHit, 102}, {kChildAlternative, 100},
               {kChildAtFrameEvent, 100}, {kChildAtEffectHit, 100},  {kChildOnItsOwn, 100}};
  skillRow(A, {{JNCSV_BaseDamage, 1}});
  // The trigger is added to the id so that each parent has a row of its own; all share the child
  // A.
  for (const auto& one : cases) skillRow(B + one.trigger, child(A, one.trigger));
  field(1, 2);

  for (const auto& one : cases) {
    enemy(1).setHp(kHp);
    // The parent takes 100 and the child 1 from both enemies. Cast with its parent, the child adds
    // 1; cast after each hit, it goes off twice and adds 2. The remaining triggers do not answer
    // to the cast itself and leave 100.
    teach(own(), B + one.trigger).shiFangJiNeng(&own());
    EXPECT_EQ(lost(enemy(1)), one.each) << one.trigger;
  }
  // Six skills were taught but seven are held, as one child has joined the list as a skill of its
  // own.
  EXPECT_EQ(own().getSkillSystem().getSkillArray().size(), std::size(cases) + 1);
  EXPECT_FALSE(own().getSkillById(B + kChildAtFrameEvent)->childSkillShiFang(&own(), 2));
}

TEST_F(Skills, HurtAfterAStateWaitsForItsEndAndNeedsIt) {
  stateRow(A, {}, {{JNCSV_ChangeHp, 1}, {JNCSV_HURT_AFTER_STATE, 1}, {JNCSV_StateProb, 5000}});
  field(1, 2);
  // The release, then the state chance of each enemy: 0.4 is below one half and lays the state,
  // 0.6 does not. Hit and crit are certain here and draw nothing.
  script({0, 0.4, 0.6});
  teach(own(), A).shiFangJiNeng(&own());
  // One tick short of the state's second, so the hurt must still be waiting.
  tick(enemy(0), 9);
  EXPECT_EQ(lost(enemy(0)), 0);
  for (const size_t place : {0, 1}) tick(enemy(place), 10);
  EXPECT_EQ(lost(enemy(0)), 100);
  EXPECT_EQ(lost(enemy(1)), 0);
}

TEST_F(Skills, ASplitHitFollowsTheLastTestForAllItsTargets) {
  stateRow(A, {}, {{JNCSV_ChangeHp, 1}});
  field(1, 2);
  Skill& skill = teach(own(), A);
  skill.xuanZeMuBiao(&own());
  // No test has been made yet, so HP alone finds nobody to hurt.
  skill.beginAttackTarget(&own(), {}, true, kHitHp);
  EXPECT_EQ(lost(enemy(0)), 0);

  enemy(0).setObjectAttr(ENM_ATTR_DODGE, 10000);
  // This half makes the test. The first enemy dodges, the second does not, and its result, being
  // the last, is the one that stays.
  skill.beginAttackTarget(&own(), {}, true, kHitStates);
  EXPECT_THAT(statesOf(enemy(0)), IsEmpty());
  EXPECT_THAT(statesOf(enemy(1)), ElementsAre(A));
  EXPECT_EQ(lost(enemy(1)), 0);
  skill.beginAttackTarget(&own(), {}, true, kHitHp);
  // The half for HP makes no test of its own and goes by that last result, so even the enemy that
  // dodged loses 100.
  EXPECT_EQ(lost(enemy(0)), 100);
}

TEST_F(Skills, EachStrategyChoosesItsOwn) {
  skillRow(A);
  field(1, 5);
  const struct {
    double hp;
    int row, element, sex;
    bool monster;
  } enemies[] = {{90, 1, 3, 1, false},
                 {25, 1, 4, 0, false},
                 {10, 2, 3, 1, true},
                 {25, 3, 1, 0, false},
                 {100, 3, 1, 1, false}};
  for (size_t i = 0; i < std::size(enemies); ++i) {
    HeroData& card = enemy(i).getHeroData();
    enemy(i).setHp(enemies[i].hp * 100);
    card.positionPriority = enemies[i].row;
    card.wuXing = enemies[i].element;
    card.heroSexual = enemies[i].sex;
    card.death_hide = enemies[i].monster;
  }
  own().getHeroData().heroSexual = 1;
  // The enemies stand 400, 500, 600 and more away, so only the first two are within 550.
  own().setAttrAttackRange(550);
  Skill& skill = teach(own(), A);

  const struct {
    int strategy;
    // Strategies with an empty list must choose without chance. Two draws pick from what is left:
    // with 7, 0.5 of five gives place 2, and 0.6 of the remaining four gives the third of 0, 1, 3
    // and 4, which is place 3.
    std::vector<double> draws;
    std::vector<int> places;
  } cases[] = {
      {1, {0.5}, {2}},
      {2, {}, {2}},
      {3, {}, {0, 1}},
      {4, {}, {0, 1, 2, 3, 4}},
      {6, {}, {0}},
      {7, {0.5, 0.6}, {2, 3}},
      {7, {0.9, 0.3}, {4, 1}},
      {8, {}, {}},
      {9, {}, {0, 2}},
      {10, {0.6}, {4}},
      {12, {0.1}, {0}},
      {13, {0.6}, {3}},
      {14, {}, {4}},
      {15, {}, {0}},
      {16, {}, {0, 1}},
      {17, {}, {}},
      {18, {0.5}, {3}},
      {19, {}, {2}},
      {20, {}, {2}},
      {21, {}, {3, 4}},
      {22, {}, {1}},
      {23, {}, {}},
      {24, {}, {1, 2, 3}},
      {25, {}, {2, 1, 3}},
      {26, {0.3}, {1}},
      {27, {0.9}, {2}},
      {28, {}, {1}},
      {99, {}, {}},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.strategy);
    // The strategy is changed in the skill's own row, so one skill serves all cases.
    rowOf(skill).muBiaoCeLue = one.strategy;
    script(one.draws);
    EXPECT_EQ(drawsOf([&] { EXPECT_EQ(chosen(skill, &own()), one.places); }),
              std::ssize(one.draws));
    // Whatever gives more than one target here must also be known to choosesSeveral().
    EXPECT_TRUE(one.places.size() <= 1 || choosesSeveral(one.strategy));
  }

  rowOf(skill).muBiaoCeLue = 2;
  rowOf(skill).fanWeiLeiXing = 4;
  rowOf(skill).fanWeiCanShu = 150;
  // The weakest is chosen first, and the area of 150 then adds its neighbours at 100 on either
  // side, but not those at 200.
  EXPECT_THAT(chosen(skill, &own()), ElementsAre(2, 1, 3));

  // One on the attacker's own line is taken for as long as he is not much further away.
  rowOf(skill).muBiaoCeLue = 6;
  rowOf(skill).fanWeiLeiXing = 0;
  enemy(0).setPosition(enemy(0).position() + Vec2{0, 20});
  // The first enemy now stands 20 off the line and the second on it. At 44 further the one on the
  // line is still taken, at 47 no longer, so the limit lies between.
  for (const auto& [further, place] : {std::pair(44.f, 1), std::pair(47.f, 0)}) {
    enemy(1).setPosition(enemy(0).position() + Vec2{further, -20});
    EXPECT_THAT(chosen(skill, &own()), ElementsAre(place));
  }
}

TEST_F(Skills, TauntCharmAndChaosTurnASkillAside) {
  constexpr int kHelp = 777005;
  skillRow(A);
  skillRow(kHelp, {{JNCSV_GongJiLeiXing, 2}, {JNCSV_JiNengMuBiao, kSideOwn}});
  stateRow(B, {{STATE_AbnormalId, abnormalId(State_HunLuan)}});
  stateRow(C, {{STATE_AbnormalId, abnormalId(State_MeiHuo)}});
  stateRow(
      D, {{STATE_AbnormalId, abnormalId(State_ChaoFeng)}, {STATE_END_TRIGGER_TYPE, ATTACKER_DIE}});
  field(3, 2);
  Skill& skill = teach(own(), A);
  Skill& help = teach(own(1), kHelp);

  // The states are laid one upon another, and each later one overrules those before: chaos turns
  // the blow on a friend, charm on all friends but not the caster, and taunt on the enemy that
  // laid it. Help turns away as well, and under taunt finds nobody.
  lay(own(), B);
  EXPECT_THAT(skill.xuanZeMuBiao(&own()), ElementsAre(&own(1)));
  EXPECT_THAT(help.xuanZeMuBiao(&own(1)), ElementsAre(&own(1), &own(2)));
  lay(own(), C);
  EXPECT_THAT(skill.xuanZeMuBiao(&own()), ElementsAre(&own(1), &own(2)));
  EXPECT_THAT(help.xuanZeMuBiao(&own()), ElementsAre(&own()));
  lay(own(), D, &enemy(1));
  EXPECT_THAT(skill.xuanZeMuBiao(&own()), ElementsAre(&enemy(1)));
  EXPECT_THAT(help.xuanZeMuBiao(&own()), IsEmpty());

  enemy(1).heroDamage({.hurt = kHp});
  // One tick is far from the second that the states last, so the taunt ends by the death of its
  // giver alone, and the other two stay.
  tick(own());
  EXPECT_THAT(statesOf(own()), ElementsAre(B, C));
}

TEST_F(Skills, OnlyASacrificeThatGotItsStateStaysMarked) {
  stateRow(SK_XianJi, {}, {{JNCSV_MuBiaoCeLue, kTargetSacrifice}, {JNCSV_StateProb, 5000}});
  field(1, 2);
  enemy(0).setHp(1000);
  enemy(1).setHp(2000);
  Skill& skill = teach(own(), SK_XianJi);

  ASSERT_TRUE(skill.isHaveAttackTarget(&own()));
  // The release passes, then 0.4 is below the state chance of one half and 0.6 above it. One enemy
  // gets the state and stays marked; the other can be chosen again.
  script({0, 0.4, 0.6});
  ASSERT_TRUE(skill.shiFangJiNeng(&own()));
  EXPECT_THAT(chosen(teach(own(), SK_XianJi), &own()), ElementsAre(1));
  tick(enemy(0), 10);
  // The mark is on the enemy itself and must go with the state, or nobody could choose this enemy
  // again.
  EXPECT_FALSE(enemy(0).isBeSelectedTarget);
}

TEST_F(Skills, OneTargetForEachHit) {
  // The behaviour hangs on the common id, so the skill can keep an id of its own.
  skillRow(A, {{JNCSV_COMM_ID, SK_BaGuaLingShi}});
  field(1, 2);
  Skill& skill = teach(own(), A);
  skill.shiFangJiNeng(&own());
  EXPECT_EQ(lost(enemy(1)), 0);
  // The cast has struck the first enemy, this call strikes the second, and the next finds nobody
  // left and says so. Nobody is struck twice.
  EXPECT_TRUE(skill.beginAttackTarget(&own()));
  EXPECT_FALSE(skill.beginAttackTarget(&own()));
  EXPECT_EQ(lost(enemy(0)), 100);
  EXPECT_EQ(lost(enemy(1)), 100);
}

TEST_F(Skills, AWhirlHitsOnceWhomItsFigureTouches) {
  skillRow(A, {{JNCSV_COMM_ID, SK_XuanFengZhan}});
  field(1, 2);
  // Only this enemy comes near enough to touch the caster; the other stays 400 away.
  enemy(1).setPosition(own().position() + Vec2{20, 0});
  Skill& skill = teach(own(), A);
  skill.shiFangJiNeng(&own());
  // A second hit of the same cast leaves out whoever was struck already, so the loss stays at 100.
  EXPECT_FALSE(skill.beginAttackTarget(&own()));
  EXPECT_EQ(lost(enemy(0)), 0);
  EXPECT_EQ(lost(enemy(1)), 100);
}

TEST_F(Skills, ALowHpTriggerFiresOnceThoughItsCastCostsHp) {
  skillRow(A, {{JNCSV_TRIGGERTYPE_1, JNTT_SELFHPBELOW30PARTS}, {JNCSV_FaDongJiLv, 50}});
  field();
  teach(own(), A);
  enemy().setObjectAttr(ENM_ATTR_HURT_BACK, 50);

  // The first draw is for the release after the blow of 7000: 0.9 fails against one half, and the
  // trigger must stay open for the next loss.
  script({0.9, 0, 0, 0, 0});
  own().heroDamage({.hurt = 7000});
  EXPECT_EQ(lost(enemy()), 0) << "it did not go off, and stays open";
  own().heroDamage({.hurt = 1});
  own().heroDamage({.hurt = 1});
  EXPECT_EQ(lost(enemy()), 100);
  // 7000 + 1 + 1 from the blows and 50 that the enemy's hurt back costs the caster. That loss
  // falls within the cast, again below the limit, and must not set it off once more.
  EXPECT_EQ(lost(own()), 7052);
}

TEST_F(Skills, LostHpIsCaughtUpOneStepAtATime) {
  skillRow(A, {{JNCSV_TRIGGERTYPE_1, JNTT_HPEACHDECREASE15PART}});
  field();
  teach(own(), A);
  // A step is 1500 of the 10000 HP. The 5000 pass three steps, but each hurt releases only one
  // cast, so the two small ones after it catch up the rest. The fourth finds no step open.
  for (const auto& [hurt, casts] : {std::pair(5000., 1), {100, 2}, {1, 3}, {1, 3}}) {
    own().heroDamage({.hurt = hurt});
    EXPECT_EQ(lost(enemy()), casts * 100);
  }
}

TEST_F(Skills, AFriendsDeathTriggersOnlyForTheSmallerSide) {
  skillRow(A, {{JNCSV_TRIGGERTYPE_1, JNTT_FRIENDDIE}});
  field(3, 2);
  teach(own(), A);
  // Three against two becomes two against two, which is not yet the smaller side; the next death
  // makes it one against two.
  own(2).heroDamage({.hurt = kHp});
  EXPECT_EQ(lost(enemy()), 0);
  own(1).heroDamage({.hurt = kHp});
  EXPECT_EQ(lost(enemy()), 100);
}

TEST_F(Skills, CountersAndDodgesDoNotAnswerThemselvesForEver) {
  stateRow(SK_FuChou);
  skillRow(A);
  skillRow(B, {{JNCSV_TRIGGERTYPE_1, JNTT_FANJI}, {JNCSV_MuBiaoCeLue, kTargetGiven}});
  skillRow(C, {{JNCSV_TRIGGERTYPE_1, JNTT_DODGED}});
  field();
  teach(enemy(), B);
  lay(own(), SK_FuChou);
  lay(enemy(), SK_FuChou);
  Skill& blow = teach(own(), A);
  blow.shiFangJiNeng(&own());
  // The enemy loses the blow and 100 more, the own fighter 100, and there the exchange stops,
  // though both bear the state.
  EXPECT_EQ(lost(own()), 100);
  EXPECT_EQ(lost(enemy()), 200);

  teach(own(), C);
  own().setObjectAttr(ENM_ATTR_HIT, 0);
  // With no chance to hit, the blow draws for release and hit and misses. The miss sets off C,
  // which draws the same two and misses too, but does not set itself off again: four draws in all.
  EXPECT_EQ(drawsOf([&] { blow.shiFangJiNeng(&own()); }), 4);
}

TEST_F(Skills, AFatalHitIsWardedOffOnceAWave) {
  skillRow(A, {{JNCSV_TRIGGERTYPE_1, JNTT_SELFFATALINJURY}});
  field(2, 1);
  teach(own(), A);
  for (int wave = 0; wave < 2; ++wave) {
    // Entering a wave opens the ward again, so it works in both rounds. The blow after the loop
    // has no new wave before it and kills.
    own().getSkillSystem().releaseAdmissionEventToAllSkill();
    own().heroDamage({.hurt = kHp});
    EXPECT_EQ(lost(own()), 0);
  }
  own().heroDamage({.hurt = kHp});
  EXPECT_TRUE(own().getTargetIsDie());
}

}  // namespace
}  // namespace plorx
