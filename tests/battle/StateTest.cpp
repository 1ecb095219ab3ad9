/*
 * Checks how states begin, repeat, stack, shut one another out and are taken back, read from
 * attack, hp and skill times and, towards the end, from where the figure is drawn. A test writes
 * its rows with stateRow() or skillRow() first and calls field() after that. It then lays states
 * directly with lay() or through a taught skill, and moves time on with tick(), runUntil() or the
 * stage. Where chance plays a part, script() fixes the numbers drawn and drawsOf() counts them.
 * Cases in one table often share a fighter, so what one leaves behind can be the start of the
 * next.
 */
#include "battle/fighters/Sway.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/SkillStage.h"
#include "SkillFixture.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Tests with more cases than these names count on from one of them, so the ids after 777004 are
// taken too.
constexpr int A = 777001, B = 777002, C = 777003, D = 777004;

class States : public SkillFixture {
 protected:
  // emplace() leaves an effect type that the caller has already set.
  static Cells debuff(Cells cells) {
    cells.emplace(STATE_Effect_Type, 2);
    return cells;
  }
  // merge() brings over just the keys that are absent from more, so a caller's own value wins over
  // the two given here.
  static Cells kind(AbnormalKind abnormal, Cells more = {}) {
    more.merge(Cells{{STATE_AbnormalId, abnormalId(abnormal)}, {STATE_Use_TYEffect, 1}});
    return more;
  }
  static double attack() { return own().getObjectAttr(ENM_ATTR_PHY_ATK); }
};

TEST_F(States, TheyCastWhenTheirRowSays) {
  const struct {
    Cells cells;
    // The numbers fit ticks of 100. A time of 200 is over at the second tick and the cast is taken
    // back. An interval of 250 casts at the third tick and again at the sixth, not the fifth: the
    // count starts anew at 300 and keeps no remainder. The cast at the clock's end stays.
    std::vector<int> casts;  // so far: when it is laid, and after each tick
  } cases[] = {
      {{{STATE_TIME, 200}}, {1, 1, 0}},
      {{{STATE_Schedue_Delay, 250}}, {0, 0, 0, 0, 1}},
      {{{STATE_Parameter_Trigger_Type, kCastAtIntervals}, {STATE_NUM_INTERVAL, 250}},
       {0, 0, 0, 1, 1, 1, 2}},
      {{{STATE_Parameter_Trigger_Type, kCastAtIntervals},
        {STATE_NUM_INTERVAL, 200},
        {STATE_Update_Now, 1},
        {STATE_Superposition_Times_Limit, 2}},
       {1, 1, 2, 2, 2}},
      {{{STATE_Parameter_Trigger_Type, kCastAtClockEnd}, {STATE_TIME, 200}}, {0, 0, 1, 1}},
  };
  int id = A;
  for (const auto& one : cases) stateRow(id++, parameter(0, ENM_ATTR_PHY_ATK, 1, one.cells));
  field();
  id = A;
  for (const auto& one : cases) {
    // The states go first, because ending one can change the attack; set to 0 the other way round,
    // it might not start at 0.
    own().objectForceRemoveAllStatus();
    own().setObjectAttr(ENM_ATTR_PHY_ATK, 0);
    lay(own(), id++);
    std::vector<int> seen;
    for (; seen.size() < one.casts.size(); tick(own())) seen.push_back(static_cast<int>(attack()));
    EXPECT_EQ(seen, one.casts);
  }
}

TEST_F(States, AStackHasItsLimitAndUndoesItself) {
  stateRow(A, debuff(parameter(1, ENM_ATTR_PHY_ATK, 1800,
                               {{STATE_Parameter_1_Up_Incremental, 100},
                                {STATE_IS_CAN_SUPERPOSITION, 1},
                                {STATE_Superposition_Times_Limit, 2}})));
  stateRow(B, parameter(1, ENM_ATTR_PHY_ATK, 3300));
  stateRow(C, debuff(parameter(1, ENM_ATTR_PHY_ATK, 10000)));
  field();
  own().setObjectAttr(ENM_ATTR_PHY_ATK, 1000);
  // Level 3 adds the increment twice: 1800 + 2 * 100 = 2000, or 20 percent off. The limit lets two
  // of the three count, so 1000 * 0.8 * 0.8 = 640.
  const Ref<Skill> third = Skill::createSkill(A, 3);
  for (int i = 0; i < 3; ++i) own().addState(A, &enemy(), *third);
  EXPECT_DOUBLE_EQ(attack(), 640);
  // B lacks the mark for stacking, so laying it twice leaves one entry in the list.
  lay(own(), B);
  lay(own(), B);
  EXPECT_THAT(statesOf(own()), ElementsAre(A, A, B));
  tick(own(), 10);
  EXPECT_DOUBLE_EQ(attack(), 1000);

  // 10000 takes the whole attack. A factor of 0 cannot be undone by division, so the value has to
  // remain a plain 0.
  lay(own(), C);
  tick(own(), 10);
  EXPECT_EQ(attack(), 0) << "a number still";
}

TEST_F(States, AStunReplacesAStunAndImmunityDrawsOnlyWhenUnsure) {
  const int stun = abnormalId(State_YunXuan);
  stateRow(A, kind(State_YunXuan));
  stateRow(B, kind(State_YunXuan, {{STATE_Child_ID, C}}));
  stateRow(C, {{STATE_Immune_State_Id_2, stun}, {STATE_Immune_State_Probability_2, 3000}});
  stateRow(D, {{STATE_Immune_State_Id_1, stun}, {STATE_Immune_State_Probability_1, 10000}});
  field();
  EXPECT_EQ(drawsOf([] { lay(own(), A); }), 0);
  EXPECT_FALSE(own().puGong);

  // C wards off a stun with a chance of 0.3 and is laid along with B. The draw 0.29 is below that,
  // so B is refused and the old stun A stays. The draw 0.3 is not, so B lands and takes A's place.
  script({0.29, 0.3});
  lay(own(), B);
  EXPECT_THAT(statesOf(own()), ElementsAre(A, C)) << "the child stands without its parent";
  lay(own(), B);
  EXPECT_THAT(statesOf(own()), ElementsAre(C, B));

  // At 10000 the immunity is certain and needs no draw. It refuses new stuns but leaves the one
  // already there.
  lay(own(), D);
  EXPECT_EQ(drawsOf([] { lay(own(), A); }), 0);
  EXPECT_THAT(statesOf(own()), ElementsAre(C, B, D));
  tick(own(), 10);
  EXPECT_TRUE(own().puGong);
}

TEST_F(States, ASkillThatGoesOffUnderAStunPlaysOnce) {
  stateRow(A, kind(State_YunXuan, {{STATE_TIME, 60000}}));
  skillRow(B, {{JNCSV_JiNengDongZuoMing, "attack"}});
  field();
  lay(own(), A);
  ASSERT_TRUE(teach(own(), B).shiFangJiNeng(&own()));
  // The condition never holds, so this simply lets ten seconds pass, time enough for a second hit
  // to show if the skill were played again.
  runUntil([] { return false; }, 10);
  EXPECT_EQ(lost(enemy()), 100);
  EXPECT_TRUE(own().isKaPaiState(KaPaiImDongHua));
}

TEST_F(States, WhoVanishesIsSeenAgainHoweverSoonTheStateEnds) {
  field();
  for (const int state : {SK_QingJunRuWeng, SK_ShenChuGuiMo}) {
    Skill& skill = teach(enemy(), state);
    own().addState(state, &enemy(), skill);
    // Ends the state at the very moment it was laid. The two seconds that follow would bring out a
    // hiding or fading that outlived it.
    own().objectForceRemoveAllStatus();
    runUntil([] { return false; }, 2);
    EXPECT_TRUE(own().visible()) << state;
    EXPECT_EQ(own().armature->opacity(), 255) << state;
  }
}

TEST_F(States, EachBearerOfARandomKindKeepsHisOwn) {
  stateRow(A, {{STATE_AbnormalId, kRandomAbnormalId}});
  field(1, 2);
  script({0, 0, 0.3, 0, 0.6});
  teach(own(), A).shiFangJiNeng(&own());
  // A further update must not change the kind that was drawn. The two bearers differ in puGong,
  // which shows that each kept his own.
  enemy(0).getStateSystem().updateCardState();
  EXPECT_TRUE(enemy(0).getStateSystem().getStateByAbnormalId(abnormalId(State_ShiHua)));
  EXPECT_FALSE(enemy(0).puGong);
  EXPECT_TRUE(enemy(1).getStateSystem().getStateByAbnormalId(abnormalId(State_DingShen)));
  EXPECT_TRUE(enemy(1).puGong);
}

TEST_F(States, EachRemovalTakesItsOwn) {
  stateRow(A, debuff(parameter(0, ENM_ATTR_PHY_ATK, 1,
                               {{STATE_Parameter_Trigger_Type, kCastAtClockEnd}})));
  // The value 1 marks the state that stays: after the removal at death B is the one left, and C
  // likewise after the removal for GuoChang.
  stateRow(B, {{STATE_DIE_DISAPPEAR, 1}});
  stateRow(C, {{STATE_GuoChang_DISAPPEAR, 1}});
  stateRow(D, debuff({{STATE_Schedue_Delay, 50}}));
  field();
  const struct {
    void (StateSystem::*remove)();
    std::vector<int> left;
    // A takes 1 from the attack at its clock's end, and the forced removal alone is expected to
    // bring that about. It stands last because the attack is not reset between the cases.
    double attack;  // an early end is no end of the clock
  } cases[] = {{&StateSystem::kaPaiDieRemoveAllStatus, {B}, 0},
               {&StateSystem::objectGuoChangRemoveAllStatus, {C}, 0},
               {&StateSystem::kaPaiRemoveAllNegativeState, {B, C, D}, 0},
               {&StateSystem::kaPaiForceRemoveAllStatus, {}, -1}};
  for (const auto& one : cases) {
    own().objectForceRemoveAllStatus();
    for (const int id : {A, B, C, D}) lay(own(), id);
    (own().getStateSystem().*one.remove)();
    tick(own(), 2);
    EXPECT_EQ(statesOf(own()), one.left);
    EXPECT_EQ(attack(), one.attack);
  }
}

TEST_F(States, SpecialParametersAreCastAndTakenBack) {
  const auto skill = [] { return own().getSkillById(A); };
  const struct {
    Cells cells;
    std::function<double()> read;
    // Equal values mark an effect that is not taken back, and such effects add up over the table:
    // stateProb goes from 1.05 to 1.15, and a quarter off the 8000 hp left by the case before
    // gives 6000. A speed of 2500 divides the 1000 of skill A by 1.25, hence 800.
    double during, after;
  } cases[] = {
      {parameter(0, SXCT_StateProb, 500), [=] { return skill()->stateProb; }, 1.05, 1.05},
      {parameter(0, SXCT_StateSkillProb, 1000,
                 {{STATE_Parameter_Type_2, SXCT_SkillId}, {STATE_Parameter_2, A}}),
       [=] { return skill()->stateProb; }, 1.15, 1.15},
      {parameter(1, SXCT_StateTime, 5000),
       [=] { return skill()->stateTime(skill()->row->m_stateDataTable[0]); }, 1500, 1000},
      {parameter(1, ENM_ATTR_ATK_SPEED, 2500), [=] { return skill()->lengQueShiJian; }, 800, 800},
      {parameter(1, SXCT_ZhuDongJiLengQueSpeed, 2000),
       [] { return own().m_zhuDongLengQueJiaCheng; }, 1.2, 1},
      {parameter(1, SXCT_ZhuDongJiLengQueTime, 2000), [] { return own().getZhuDongJi()->time1; },
       400, 400},
      {parameter(0, SXCT_HuDun, 3000,
                 {{STATE_Parameter_Type_2, SXCT_HuDunEffectID},
                  {STATE_Parameter_Type_3, ENM_ATTR_PHY_ATK},
                  {STATE_Parameter_3, 7}}),
       [] { return own().getHuDunHp() + attack(); }, 3000, -1},
      {parameter(0, SXCT_ReboundDamage, 0, {{STATE_rebound_init, 200000}}),
       [] { return own().isReboundDamage * own().reboundDamagePercent; }, 20, 0},
      {parameter(0, SXCT_MostNeededAttributes, 50),
       [] { return own().getObjectAttr(ENM_ATTR_PHY_DEF); }, 50, 0},
      {parameter(0, ENM_ATTR_PHY_ATK, 500, {{STATE_Parameter_COEFFICIENT, 1}}), attack, 1000, 0},
      {parameter(0, ENM_ATTR_HP, 500), [] { return own().getHp(); }, kHp + 500, kHp},
      {debuff(parameter(0, SXCT_HpChange, 2000)), [] { return own().getHp(); }, 8000, 8000},
      {debuff(parameter(1, SXCT_HpChangeWithCurrHp, 2500)), [] { return own().getHp(); }, 6000,
       6000},
      {parameter(0, SXCT_trump_skill_lv, 1), [=] { return skill() != nullptr; }, 1, 1},
  };
  stateRow(A, {}, {{JNCSV_JiNengPriority, kPriorityNormalAttack}, {JNCSV_LengQueShiJian, 1000}});
  skillRow(B, {{JNCSV_ZhuBeiDongBiaoShi, kKindActive},
               {JNCSV_JiNengPriority, kPriorityActive},
               {JNCSV_LengQueShiJian, 2000}});
  int id = C;
  for (const auto& one : cases) stateRow(id++, one.cells);
  field(1, 3);
  teach(own(), A);
  teach(own(), B);
  // With this job_locate, SXCT_MostNeededAttributes is expected to put its 50 on ENM_ATTR_PHY_DEF.
  own().getHeroData().job_locate = 3;
  for (const size_t place : {0, 1, 2}) enemy(place).getHeroData().heroSexual = place == 1;

  id = C;
  for (const auto& one : cases) {
    SCOPED_TRACE(id - C);
    lay(own(), id++);
    EXPECT_NEAR(one.read(), one.during, 1e-9);
    tick(own(), 10);
    EXPECT_NEAR(one.read(), one.after, 1e-9);
  }
}

TEST_F(States, AShareOfHpIsTheCastersOrDampedForAGiant) {
  stateRow(A, debuff(parameter(1, SXCT_HpChange, 5000)));
  field();
  own().setObjectAttr(ENM_ATTR_HP, 300000);
  own().setHp(300000);
  lay(own(), A, nullptr);
  // Without a caster the half is taken from the bearer's own 300,000. Of these 150,000 the first
  // 100,000 count in full and the other 50,000 are divided by 11, which leaves about 195,455.
  EXPECT_NEAR(own().getHp(), 300000 - 100000 - 50000 / 11.0, 1e-6);
  const double before = own().getHp();
  lay(own(), A);
  // With a caster it is half of the caster's initial hp, and the size of the bearer no longer
  // matters.
  EXPECT_NEAR(before - own().getHp(), enemy().getInitATTRHP() / 2, 1e-6);
}

TEST_F(States, EventsEndThem) {
  stateRow(A, {{STATE_END_TRIGGER_TYPE, ONLY_ME_LIVE}});
  stateRow(B, parameter(0, SXCT_NECESSARILY_MIANYI, 1,
                        {{STATE_END_TRIGGER_TYPE, NECESSARILY_MIANYI_ATTACK}}));
  skillRow(C);
  field(3, 1);
  lay(own(), A);
  lay(own(), B);
  own(2).heroDamage({.hurt = kHp});
  // The blow uses up B, which is why nothing is lost and B is gone. A stays, since own(1) is still
  // alive beside the bearer.
  teach(enemy(), C).shiFangJiNeng(&enemy());
  tick(own());
  EXPECT_EQ(lost(own()), 0);
  EXPECT_THAT(statesOf(own()), ElementsAre(A));
  own(1).heroDamage({.hurt = kHp});
  tick(own());
  EXPECT_THAT(statesOf(own()), IsEmpty());
}

TEST_F(States, ARevivalStateRaisesItsBearerOnce) {
  // STATE_DIE_DISAPPEAR set to 1 carries the state over its bearer's death, and the cast at
  // intervals can then give him 4000 hp. The state must be gone afterwards, or it would raise him
  // again.
  stateRow(SK_LiDaiTaoJiang,
           parameter(0, SXCT_HpChange, 4000,
                     {{STATE_Parameter_Trigger_Type, kCastAtIntervals},
                      {STATE_TIME, 100000},
                      {STATE_DIE_DISAPPEAR, 1}}),
           {{JNCSV_ZhuBeiDongBiaoShi, kKindAura},
            {JNCSV_MuBiaoCeLue, kTargetSelf},
            {JNCSV_GongJiLeiXing, 2}});
  field();
  teach(own(), SK_LiDaiTaoJiang);
  own().triggerSkill4();
  own().heroDamage({.hurt = kHp});
  ASSERT_TRUE(runUntil([] { return own().isKaPaiState(KaPaiDaiJiState); }, 10));
  EXPECT_EQ(own().getHp(), 4000);
  EXPECT_THAT(statesOf(own()), IsEmpty());
  EXPECT_FALSE(battle().result);
}

TEST_F(States, LongLifeHoldsDeathOffWhileAFriendLives) {
  stateRow(SK_WanShouWuJiang, {},
           {{JNCSV_TRIGGERTYPE_1, JNTT_SELFHPZERO},
            {JNCSV_MuBiaoCeLue, kTargetSelf},
            {JNCSV_GongJiLeiXing, 2}});
  skillRow(A);
  field(2, 1);
  teach(own(), SK_WanShouWuJiang);
  own().heroDamage({.hurt = kHp});
  // The killing blow leaves 1 hp for as long as the state lasts. Meanwhile an enemy choosing a
  // target passes him over and takes the friend.
  EXPECT_EQ(own().getHp(), 1);
  EXPECT_THAT(teach(enemy(), A).xuanZeMuBiao(&enemy()), ElementsAre(&own(1)));
  tick(own(), 10);
  EXPECT_TRUE(own().getTargetIsDie());
}

TEST_F(States, ARevivalSkillReachesTheDead) {
  stateRow(A, parameter(0, SXCT_HpChange, 3000),
           {{JNCSV_COMM_ID, SK_CiHangPuDu},
            {JNCSV_JiNengMuBiao, kSideOwn},
            {JNCSV_MuBiaoCeLue, kTargetDead},
            {JNCSV_GongJiLeiXing, 2}});
  field(2, 1);
  Skill& revival = teach(own(), A);
  own(1).heroDamage({.hurt = kHp});
  // A fighter counts as dead for kTargetDead once he has reached KaPaiSiWangState; until then the
  // skill finds nobody and reports false.
  EXPECT_FALSE(revival.shiFangJiNeng(&own())) << "he is still falling";
  ASSERT_TRUE(runUntil([] { return own(1).isKaPaiState(KaPaiSiWangState); }, 10));
  EXPECT_TRUE(revival.shiFangJiNeng(&own()));
  ASSERT_TRUE(runUntil([] { return own(1).isKaPaiState(KaPaiDaiJiState); }, 10));
  EXPECT_EQ(own(1).getHp(), 3000);
}

TEST_F(States, WhoRisesHasTheAurasOfHisSideAgain) {
  const Cells forAll{{JNCSV_ZhuBeiDongBiaoShi, kKindAura},
                     {JNCSV_MuBiaoCeLue, kTargetAll},
                     {JNCSV_JiNengMuBiao, kSideOwn},
                     {JNCSV_GongJiLeiXing, 2}};
  // The time is long enough that A cannot run out during the test, so its return on the risen
  // fighter is a new laying. The caster must not get a second one by it.
  stateRow(A, parameter(0, ENM_ATTR_PHY_DEF, 50, {{STATE_TIME, 600000}}), forAll);
  stateRow(B, parameter(0, SXCT_HpChange, 3000),
           {{JNCSV_COMM_ID, SK_CiHangPuDu},
            {JNCSV_JiNengMuBiao, kSideOwn},
            {JNCSV_MuBiaoCeLue, kTargetDead},
            {JNCSV_GongJiLeiXing, 2}});
  field(2, 1);
  teach(own(), A);
  Skill& revival = teach(own(), B);
  own().triggerSkill4();
  ASSERT_THAT(statesOf(own(1)), ElementsAre(A));
  own(1).heroDamage({.hurt = kHp});
  ASSERT_TRUE(runUntil([] { return own(1).isKaPaiState(KaPaiSiWangState); }, 10));
  ASSERT_TRUE(revival.shiFangJiNeng(&own()));
  ASSERT_TRUE(runUntil([] { return own(1).isKaPaiState(KaPaiDaiJiState); }, 10));
  EXPECT_THAT(statesOf(own(1)), ElementsAre(A));
  EXPECT_THAT(statesOf(own()), ElementsAre(A)) << "once";
}

TEST_F(States, RebirthRestsWhileItsStateLasts) {
  stateRow(SK_ChongSheng, parameter(0, SXCT_HpChange, 100),
           {{JNCSV_TRIGGERTYPE_1, JNTT_CHONGSHENG},
            {JNCSV_MuBiaoCeLue, kTargetSelf},
            {JNCSV_GongJiLeiXing, 2}});
  field();
  teach(own(), SK_ChongSheng);
  // After 6499 he has 3501 and nothing happens. One more point makes 3500, which sets off the
  // rebirth and its 100. The next 600 leave 3000, well below, but the state still lasts. Once it
  // is over, 2999 becomes 3099.
  for (const auto& [hurt, hp] : {std::pair(6499., 3501), {1, 3600}, {600, 3000}}) {
    own().heroDamage({.hurt = hurt});
    EXPECT_EQ(own().getHp(), hp);
  }
  tick(own(), 10);
  own().heroDamage({.hurt = 1});
  EXPECT_EQ(own().getHp(), 3099);
}

TEST_F(States, PoisonBubblesDrawFromTheBattle) {
  stateRow(A, kind(State_ZhongDu));
  field();
  // A second of the battle is one and a half of the engine's.
  EXPECT_THAT(drawsOf([&] {
                // Both counts are multiples of four draws, three or four lots of them within these
                // 200 frames.
                lay(own(), A);
                stage.frames(200);
              }),
              testing::AnyOf(3 * 4, 4 * 4));
}

TEST_F(States, AFighterIsPushedAsFarAsTheWindowAllows) {
  stateRow(A, kind(State_JiTui, {{STATE_TIME, 300}}));
  stateRow(B, kind(State_TiaoFei, {{STATE_TIME, 300}}));
  stateRow(C, kind(State_JiFei));
  field();
  // The furthest x at which the figure, half its width included, is still inside the window. With
  // 20 of room, a push of 100 ends after 20.
  const float edge = screenPoint(1, 0).x - enemy().m_armature_width / 2;
  const struct {
    int state;
    float room, way;
  } cases[] = {{A, 300, 100}, {A, 20, 20}, {B, 300, 120}};
  for (const auto& one : cases) {
    enemy().setPosition(edge - one.room, 260);
    lay(enemy(), one.state, &own());
    stage.frames(60);
    EXPECT_NEAR(enemy().position().x, edge - one.room + one.way, 0.1);
  }

  lay(enemy(), C, &own());
  stage.frames(10);
  EXPECT_EQ(enemy().armature->position().y, 40);
  // Ends the state on the way up, at a height of 40; no lift still under way may go on without it.
  enemy().objectForceRemoveAllStatus();
  stage.frames(60);
  EXPECT_EQ(enemy().armature->position().y, 0) << "ended early, it lifts no more";
}

TEST_F(States, WhoIsKnockedUpInStepsIsDrawnRisingEvenlyAndFalling) {
  stateRow(A, kind(State_JiFei));
  field();
  lay(enemy(), A, &own());
  float last = 0, top = 0, longestRise = 0, longestFall = 0;
  for (int frame = 0; frame < 150; ++frame) {
    stage.frames();
    // The figure appears at the sum of the two, so evenness is judged by that and not by the
    // armature's position, which may move in steps. In a fall the rise is negative and max()
    // passes over it, and the other way round.
    const float height = enemy().armature->position().y + enemy().armature->drawOffset().y;
    longestRise = std::max(longestRise, height - last);
    longestFall = std::max(longestFall, last - height);
    top = std::max(top, height);
    last = height;
  }
  EXPECT_GT(top, 150);
  EXPECT_LT(longestRise, 8);
  EXPECT_LT(longestFall, 30);
  EXPECT_EQ(last, 0);
}

// However his flight ends: his figure comes down to its shadow, and both stand where he does.
TEST_F(States, WhoWasInTheAirLeavesNoShadowBehind) {
  stateRow(A, kind(State_JiFei));
  const struct {
    const char* what;
    std::function<void(FightHero&)> end;
  } cases[] = {
      {"in time", [](FightHero&) {}},
      {"by death", [](FightHero& hero) { hero.health().sharedLifeHurt({.hurt = 2 * kHp}); }},
      {"by a movement that is over", [](FightHero& hero) { hero.skillSelfWeiYi_hou(); }},
      {"by the next blow", [](FightHero& hero) { lay(hero, A, &own()); }},
  };
  for (const auto& [what, end] : cases) {
    // A new battle for each case, because the one that ends in death would leave no fighter for
    // the next.
    field();
    lay(enemy(), A, &own());
    stage.seconds(0.5);
    // Makes sure he really is in the air, so that the ending under test interrupts a flight.
    EXPECT_GT(heightInTheAir(enemy()), 50) << what;
    end(enemy());
    stage.seconds(2);
    EXPECT_EQ(heightInTheAir(enemy()), 0) << what;
    EXPECT_NEAR(enemy().armature->drawOffset().y, 0, 0.1) << what;
  }
}

TEST_F(States, AHaloComesFromThePoolAndGoesBack) {
  stateRow(A, {{STATE_HALO_TYPE, 2}});
  stateRow(B, {{STATE_HALO_TYPE, 2}}, {{JNCSV_ZhuBeiDongBiaoShi, kKindAura}});
  field();
  const int idle = battle().skills().halos.idle(2);
  lay(own(), A);
  lay(own(), B);
  // Both states ask for a halo of type 2, but one ring leaves the pool and not two.
  EXPECT_EQ(battle().skills().halos.idle(2), idle - 1);
  stage.frames(10);
  // The ring hangs in the background and not on the fighter, so it has to be kept at his feet;
  // hence the check of the distance.
  const Node* ring = battle().gameLayer().getBackground().getChildByName("buff_blue_");
  ASSERT_TRUE(ring);
  EXPECT_LT(ring->position().distance(own().getObjectFootPosition()), 5);
  tick(own(), 10);
  EXPECT_EQ(battle().skills().halos.idle(2), idle);
}

}  // namespace
}  // namespace plorx
