/*
 * Checks single fighters by exact numbers: damage and healing formulas, the random draws of a hit,
 * shields, shared life, rage, the priority of skills, dying and reviving. Most tests begin with
 * standFour(), which puts four fighters with blank attributes on the field, then set just the
 * attributes they need and strike with blow(), a skill made in code instead of read from a table.
 * Where chance plays a part, scripted draws decide it. Attributes that are rates count in
 * ten-thousandths, so 5000 is a half.
 */
#include "battle/fighters/Box.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/fighters/MagicKey.h"
#include "battle/fighters/SettlementFormula.h"
#include "battle/scene/GameLayer.h"
#include "FighterFixture.h"

namespace plorx {
namespace {

using Attributes = std::vector<std::pair<int, double>>;
constexpr double kNever = 0.999, kAlways = 0;

class Fighter : public FighterTest {
 protected:
  // Two on each side, all attributes but their HP at 0, no element stronger than another.
  void standFour() {
    meet({card(kPlain), card(9002)}, {card(kMonster), card(kMonster)});
    for (FightHero* fighter : teams().everybody()) blank(*fighter);
  }
  // Relies on ENM_ATTR_HP coming before the attributes to be cleared. The reductions are factors,
  // so 1 is their neutral value, and with the same element on both sides no elemental bonus
  // applies.
  static void blank(FightHero& fighter) {
    for (int id = ENM_ATTR_HP + 1; id <= ENM_ATTR_NOW_MAX; ++id) fighter.setObjectAttr(id, 0);
    HeroData& card = fighter.getHeroData();
    card.wuXing = 1;
    card.wuXingJianMian.fill(1);
    card.xingBieJianMian.fill(1);
    card.zhanWeiJianMian.fill(1);
    fighter.m_wuxingSpecialRelationship = 0;
  }
  static void set(FightObject& object, const Attributes& values) {
    for (const auto& [id, value] : values) object.setObjectAttr(id, value);
  }
  // A physical normal attack that deals the attacker's attack and lays no state.
  static Ref<Skill> blow() {
    const Ref<SkillData> row = make<SkillData>();
    row->JiNengDengJi = 1;
    row->zhuBeiDongBiaoShi = kKindNormalAttack;
    row->jiNengPriority = kPriorityNormalAttack;
    row->jiNengDongZuoMing = "attack";
    // Certain to go off, and with a factor of 1 the damage equals the attack as long as the target
    // is blank.
    row->faDongJiLv = row->damage_coefficient = 1;
    row->shangHaiBiaoShi = kDamagePhysical;
    row->gongJiLeiXing = 1;
    row->muBiaoZhengYing = kSideEnemy;
    row->muBiaoCeLue = 4;  // all of them, however far
    row->changeHp = true;
    return make<Skill>(row);
  }
  static BattleRandom& random() { return BattleRandom::getInstance(); }
};

TEST_F(Fighter, ABossHasNoRingWhileHeIsUnseenOrDead) {
  // The ring is a node of its own on the map, tagged 1201411 × 50. It is faded and not removed
  // when the boss is hidden or dead, so looking it up works in every step.
  constexpr int kBoss = 1201411, kRing = kBoss * 50;
  meet({card(kPlain)}, {card(kBoss), card(kMonster)});
  FightHero& boss = hero(kBoss);
  const auto shown = [&] {
    // Gives the ring time to fade before its opacity is read.
    wait(0.5);
    return battle().gameLayer().getChildInBackgroundByTag(kRing)->opacity() > 0;
  };
  EXPECT_TRUE(shown());
  boss.setThisVisible(false);
  EXPECT_FALSE(shown());
  boss.setThisVisible(true);
  EXPECT_TRUE(shown());
  kill(boss);
  EXPECT_FALSE(shown());
}

TEST_F(Fighter, ACardsDamageFollowsItsFormula) {
  standFour();
  const struct {
    const char* what;
    Attributes attacker, target;
    // The plain case: defence 300 less 50 piercing is 250, and (1000 - 250) × 1.2 = 900. 10% more
    // and 5% less make 945. The flat part, 100 + 20 × 2 for level 3, brings it to 1085. A critical
    // hit takes 1.5 times that, cut to 1627.
    double critDraw, damage;
  } cases[] = {
      {"plain", {}, {}, kNever, 1085},
      {"critical", {{ENM_ATTR_DOUBLE, 5000}}, {}, kAlways, 1627},
      {"resisted crit", {{ENM_ATTR_DOUBLE, 5000}}, {{ENM_ATTR_ANTI_DOUBLE, 5000}}, kAlways, 1085},
      {"piercing adds nothing", {{ENM_ATTR_PHY_ARMOR_DEFEAT, 900}}, {}, kNever, 1400},
      {"defence leaves 1", {}, {{ENM_ATTR_PHY_DEF, 9000}}, kNever, 141},
      {"reduction leaves the flat part", {}, {{ENM_ATTR_PHY_HURT_SUB, 20000}}, kNever, 140},
      {"amounts", {{ENM_ATTR_EXTRA_INJURY, 30}}, {{ENM_ATTR_IMMUNE_INJURY, 100}}, kNever, 1015},
      {"never below 1", {}, {{ENM_ATTR_IMMUNE_INJURY, 5000}}, kNever, 1},
  };
  const Ref<Skill> skill = blow();
  rowOf(*skill).damage_coefficient = 1.2;
  rowOf(*skill).base_damage = 100;
  rowOf(*skill).damage_up_incremental = 20;
  rowOf(*skill).JiNengDengJi = 3;
  for (const auto& one : cases) {
    // Blank first, then the common values, then those of the case: whatever is set later wins, and
    // nothing is left over from the case before.
    blank(own());
    blank(enemy());
    set(own(), {{ENM_ATTR_PHY_ATK, 1000},
                {ENM_ATTR_PHY_ARMOR_DEFEAT, 50},
                {ENM_ATTR_PHY_HURT_ADD, 1000},
                {ENM_ATTR_DOUBLE_HURT_ADD, 15000}});
    set(enemy(), {{ENM_ATTR_PHY_DEF, 300}, {ENM_ATTR_PHY_HURT_SUB, 500}});
    set(own(), one.attacker);
    set(enemy(), one.target);
    random().script({one.critDraw});
    EXPECT_EQ(getDamageValue(enemy(), *skill, own()).hurt, one.damage) << one.what;
    // The damage is also written to the attacker's record, with the same value.
    EXPECT_EQ(own().m_hurtRecordToSeverTable.back(), one.damage);
  }
}

TEST_F(Fighter, ElementsCountOnlyBetweenThoseThatOvercomeOneAnother) {
  standFour();
  enum { Metal = 1, Wood, Water, Fire, Earth };
  const struct {
    int attacking, attacked;
    // Takes away the attacker's advantage, so Metal on Wood falls from 1110 to 1000, but not his
    // disadvantage: Wood on Metal stays at 910.
    bool targetIsSpared;
    double damage;
  } cases[] = {
      {Metal, Wood, false, 1110}, {Wood, Earth, false, 1110},  {Earth, Water, false, 1110},
      {Water, Fire, false, 1110}, {Fire, Metal, false, 1110},  {Wood, Metal, false, 910},
      {Fire, Water, false, 910},  {Metal, Water, false, 1000}, {Metal, 6, false, 1000},
      {Metal, Wood, true, 1000},  {Wood, Metal, true, 910},
  };
  const Ref<Skill> skill = blow();
  // The half keeps the products clear of whole numbers: 1110.555 and 910.455 are cut to the
  // expected values whatever the rounding of the factors.
  own().setObjectAttr(ENM_ATTR_PHY_ATK, 1000.5);
  // The expected values fit 0.2% for each level. With the advantage, 5% - 2% + 40 × 0.2% is 11%
  // more; without it, 5% - 2% - 60 × 0.2% is 9% less. The attacker's level counts in the first
  // case, the target's in the second.
  own().getHeroData().wuXingDengJi = 40;
  enemy().getHeroData().wuXingDengJi = 60;
  for (int element = 0; element < 5; ++element) {
    // Relies on the five elements' attributes following one another. All get the same value, and
    // between elements that don't overcome one another they have no effect: Metal on Water stays
    // at 1000.
    own().setObjectAttr(ENM_ATTR_METAL_HURT_ADD + element, 500);
    enemy().setObjectAttr(ENM_ATTR_METAL_HURT_SUB + element, 200);
  }
  for (const auto& one : cases) {
    own().getHeroData().wuXing = skill->skWuXing = one.attacking;
    enemy().getHeroData().wuXing = one.attacked;
    enemy().m_wuxingSpecialRelationship = one.targetIsSpared;
    EXPECT_EQ(getDamageValue(enemy(), *skill, own()).hurt, one.damage)
        << one.attacking << " on " << one.attacked;
  }
}

TEST_F(Fighter, TreasuresAndHealsFollowTheirFormulas) {
  standFour();
  const Ref<MagicKey> treasure = MagicKeyFactory::createMagicKey(
      make<MagicKeyData>(makeTreasure(GameData::getInstance(), 40001, 1, 0)));
  const Ref<Skill> skill = blow();
  rowOf(*skill).base_damage = 100;
  rowOf(*skill).damage_up_incremental = 20;
  rowOf(*skill).JiNengDengJi = 3;
  set(*treasure, {{ENM_ATTR_PHY_ATK, 800}, {ENM_ATTR_PHY_HURT_ADD, 1000}, {ENM_ATTR_DOUBLE, 5000}});
  set(enemy(), {{ENM_ATTR_PHY_DEF, 300}, {ENM_ATTR_PHY_HURT_SUB, 500}});
  // One draw for each of the two calls: the first is plain, the second critical at 1.5 times as
  // much.
  random().script({kNever, kAlways});
  EXPECT_EQ(getDamageValue(enemy(), *skill, *treasure).hurt, 638);
  EXPECT_EQ(getDamageValue(enemy(), *skill, *treasure).hurt, 957);

  rowOf(*skill).treatment_coefficient = 0.5;
  rowOf(*skill).base_treatment = 200;
  rowOf(*skill).treatment_up_incremental = 10;
  rowOf(*skill).JiNengDengJi = 2;
  set(own(), {{ENM_ATTR_MAG_ATK, 1000}, {ENM_ATTR_TREATMENT_ADD, 2000}, {ENM_ATTR_DOUBLE, 5000}});
  random().script({kNever, kAlways});
  // 1000 × 0.5 + 200 + 10 for the second level = 710, and 20% more is 852. A critical heal is 1.5
  // times that, although own() has no critical damage attribute set. A treasure does not heal at
  // all.
  EXPECT_DOUBLE_EQ(getTreatmentValue(own(1), *skill, own()), 852);
  EXPECT_DOUBLE_EQ(getTreatmentValue(own(1), *skill, own()), 1278);
  EXPECT_EQ(getTreatmentValue(own(1), *skill, *treasure), 0);
}

TEST_F(Fighter, AHitDrawsForDodgeImmunityAndCritInThatOrderUnlessTheyAreCertain) {
  standFour();
  const struct {
    double hit, immunity, crit;
    // Each step that stops the hit saves the draws behind it: 0.95 misses against 0.9, so nothing
    // else is drawn. A hit, immunity or crit that is certain takes no draw, but a crit chance of 0
    // does take one, and even 0.0 does not pass it.
    std::vector<double> draws;
    double damage;
  } cases[] = {
      {9000, 0.5, 5000, {0.95}, 0},
      {9000, 0.5, 5000, {0.1, 0.4}, 0},
      {9000, 0.5, 5000, {0.1, 0.6, 0.7}, 100},
      {9000, 0.5, 5000, {0.1, 0.6, 0.3}, 200},
      {10000, 1, 5000, {}, 0},
      {10000, 0, 10000, {}, 200},
      {10000, 0, 0, {0.0}, 100},
  };
  const Ref<Skill> skill = blow();
  for (const auto& one : cases) {
    set(own(), {{ENM_ATTR_PHY_ATK, 100},
                {ENM_ATTR_DOUBLE_HURT_ADD, 20000},
                {ENM_ATTR_HIT, one.hit},
                {ENM_ATTR_DOUBLE, one.crit}});
    enemy().setHp(kHp);
    enemy().wuLiMianYi = one.immunity > 0;
    enemy().wuLiMianYiProbability = one.immunity;
    // The counter runs on through the whole test, so each case is measured by the difference.
    const int64_t before = random().draws();
    random().script(one.draws);
    skill->hurtTarget(&own(), enemy(), true);
    EXPECT_EQ(lost(enemy()), one.damage) << &one - cases;
    EXPECT_EQ(random().draws() - before, std::ssize(one.draws)) << &one - cases;
  }
}

TEST_F(Fighter, AHitIsSeenOnWhoIsHitAndMovesNobody) {
  standFour();
  set(own(), {{ENM_ATTR_PHY_ATK, 100}, {ENM_ATTR_HIT, 10000}});
  const Vec2 place = enemy().position(), figure = enemy().armature->position();
  // The shake has to last as long on the screen when the battle runs faster.
  Director::get().setTimeScale(2.5);  // no reason to see less of it
  blow()->hurtTarget(&own(), enemy(), true);
  stage.frames(3);
  // Just the draw offset moves. Both positions stay, so nothing that reckons with places notices
  // the shake.
  EXPECT_GT(enemy().armature->drawOffset().x, 3) << "away from the attacker";
  EXPECT_EQ(enemy().position(), place);
  EXPECT_EQ(enemy().armature->position(), figure);
  stage.frames(12);
  EXPECT_EQ(enemy().armature->drawOffset(), Vec2());
}

TEST_F(Fighter, TheFieldGrowsDarkAroundTheSpotlight) {
  standFour();
  const auto redOf = [](const FightHero& fighter) { return int{fighter.armature->color().r}; };
  teams().kaPaifreeZhuDongJiBegin(own());
  // Two frames catch the field on its way from 0xFF down to 0x69; eight more and it has arrived.
  stage.frames(2);
  EXPECT_THAT(redOf(enemy()), testing::AllOf(testing::Gt(0x69), testing::Lt(0xFF)));
  stage.frames(8);
  EXPECT_EQ(redOf(enemy()), 0x69);
  EXPECT_EQ(redOf(own()), 0xFF);
  teams().kaPaifreeZhuDongJiEnd(&own());
  stage.frames(4);
  EXPECT_LT(redOf(enemy()), 0xFF) << "slowly";
  // The next one begins meanwhile.
  teams().kaPaifreeZhuDongJiBegin(own());
  // The brightening that was under way must not go on against the new darkening; a second is long
  // enough for it to show.
  stage.seconds(1);
  EXPECT_EQ(redOf(enemy()), 0x69);
  teams().kaPaifreeZhuDongJiEnd(&own());
  stage.seconds(1);
  EXPECT_EQ(redOf(enemy()), 0xFF);
}

TEST_F(Fighter, AShieldTakesWhatItCanAndTheHpTheRest) {
  standFour();
  enemy().addShield(nullptr, 300, 0);
  enemy().heroDamage({.hurt = 200, .attacker = &own()});
  EXPECT_EQ(lost(enemy()), 0);
  // 100 of the shield are left from the first hit, so 150 of these 250 reach the HP.
  enemy().heroDamage({.hurt = 250, .attacker = &own()});
  EXPECT_EQ(lost(enemy()), 150);
  EXPECT_EQ(enemy().getHuDunHp(), 0);
  // The attacker is credited with the lost HP alone, not with what the shield took.
  EXPECT_EQ(own().combatShangHai, 150);
}

TEST_F(Fighter, SharedLifeSplitsAHitAsFarAsBothCanBear) {
  standFour();
  const struct {
    // A hit is halved and cut to whole numbers, 301 to 150 each, but each half is at least 1.
    // Someone with 100 HP keeps 1 of them and his partner takes more than his half. A partner
    // whose 150 HP would be used up by his half is spared, and the whole 300 fall on the one who
    // was struck.
    double hp, partners, hit, left, partnersLeft;
  } cases[] = {
      {1000, 1000, 301, 850, 850}, {1000, 1000, 1, 999, 999}, {100, 1000, 300, 1, 798},
      {1000, 150, 300, 700, 150},  {150, 1000, 300, 0, 1000},
  };
  own().health().setSharedLifeHero(&own(1));
  for (const auto& one : cases) {
    own().setHp(one.hp);
    own(1).setHp(one.partners);
    own().health().sharedLifeHurt({.hurt = one.hit});
    EXPECT_EQ(own().getHp(), one.left) << &one - cases;
    EXPECT_EQ(own(1).getHp(), one.partnersLeft) << &one - cases;
  }
}

TEST_F(Fighter, ReflectAndReboundStrikeTheAttackerAndLifestealHealsHim) {
  standFour();
  const Ref<Skill> skill = blow();
  own().setObjectAttr(ENM_ATTR_PHY_ATK, 300);
  enemy().setObjectAttr(ENM_ATTR_HURT_BACK, 50);
  enemy().isReboundDamage = true;
  enemy().reboundDamagePercent = 20;
  enemy().hurtSkills(*skill, own());
  // 50 returned as a fixed amount and 20% of 300 as rebound, 60, while the one who rebounds loses
  // nothing.
  EXPECT_EQ(lost(own()), 110);
  EXPECT_EQ(lost(enemy()), 0);

  set(own(), {{ENM_ATTR_PHY_ATK, 1000}, {ENM_ATTR_BLOOD_SUCKING, 100}});
  own().setHp(1000);
  enemy(1).getHeroData().heroLevel = 50;
  rowOf(*skill).vampire = 1;
  rowOf(*skill).vampire_percentage = 500;
  // Struck is the other enemy, who neither reflects nor rebounds, so the lifesteal alone moves the
  // attacker's HP, by 450.
  enemy(1).hurtSkills(*skill, own());
  EXPECT_EQ(own().getHp(), 1450);
}

TEST_F(Fighter, ARaisedLimitBringsHpAndALoweredOneOnlyCutsThem) {
  standFour();
  HealthSystem& health = own().health();
  health.setHp(kHp / 2);
  health.increaseLifeLimit(1, 1500, &own(1));
  EXPECT_EQ(own().getObjectAttr(ENM_ATTR_HP), 115'000);
  // HP rise with the limit, by the same 15%: 50,000 becomes 57,500.
  EXPECT_EQ(own().getHp(), 57'500);
  // A cut by a percentage does nothing without a caster.
  health.reductionLifeLimit(1, 1500, nullptr);
  EXPECT_EQ(own().getObjectAttr(ENM_ATTR_HP), 115'000);
  health.reductionLifeLimit(1, 1500, &own(1));
  EXPECT_EQ(own().getHp(), 57'500);
  health.reductionLifeLimit(0, 60'000, nullptr);
  // The percentage cut took back 15,000, that is 15% of 100,000 and not of the raised 115,000.
  // This fixed cut needs no caster; it lowers the limit to 40,000, and the HP have to follow.
  EXPECT_EQ(own().getHp(), 40'000);
}

TEST_F(Fighter, RageComesFromStrikingOnceBeingStruckKillingAndTheWalkBetweenWaves) {
  const MsgCommTeam wave = side({card(9003, {90031}), card(kMonster)});
  // The same wave twice, because the walk at the end needs a next wave.
  BattleSetup setup = setupOf(fight_type_normal, side({card(kPlain, {90011})}), {wave, wave});
  setup.autoFight = false;
  meet(setup);
  FightHero &striker = own(), &struck = hero(9003), &other = hero(kMonster);
  const Ref<Skill> skill = blow();
  // Sets both active skills to empty, so that the percentages below count from 0.
  striker.getZhuDongJi()->setSkillTime(0);
  struck.getZhuDongJi()->setSkillTime(0);

  struck.hurtSkills(*skill, striker);
  struck.hurtSkills(*skill, striker);
  EXPECT_DOUBLE_EQ(striker.getActiveSkillProgressPercentage(), 8);
  EXPECT_DOUBLE_EQ(struck.getActiveSkillProgressPercentage(), 4);

  struck.heroDamage({.hurt = kHp, .attacker = &striker});
  kill(other);
  // 20 more for one kill. The other death names no attacker and brings him nothing.
  EXPECT_DOUBLE_EQ(striker.getActiveSkillProgressPercentage(), 28);

  striker.setHp(kHp / 2);
  ASSERT_TRUE(runUntil(GuoChangState));
  // The walk adds 20 to the rage and, below, 8 points to the HP he was left with.
  EXPECT_DOUBLE_EQ(striker.getActiveSkillProgressPercentage(), 48);
  EXPECT_DOUBLE_EQ(striker.getHpPercentage(), 58);
}

TEST_F(Fighter, AnAttackIsBrokenOffOnlyForAMoreUrgentOneAndARefusedSkillLosesItsCharge) {
  standFour();
  const auto offer = [](int priority, const char* movement) {
    const Ref<Skill> skill = blow();
    rowOf(*skill).jiNengPriority = priority;
    rowOf(*skill).jiNengDongZuoMing = movement;
    skill->setSkillTimeFull();
    // setFreeSkill works with the bare skill, which may be current long after the Ref in this
    // lambda is gone, so the battle keeps it.
    own().setFreeSkill(battle().keep(skill));
    // Holds for a refused skill as well as for an accepted one.
    EXPECT_EQ(skill->getSkillTime(), 0);
    return own().currentSkill == skill.get();
  };
  EXPECT_TRUE(offer(kPriorityNormalAttack, "attack"));
  // Equal priority is not enough to break off what is going on.
  EXPECT_FALSE(offer(kPriorityNormalAttack, "attack"));
  EXPECT_TRUE(offer(kPriorityCounter, "skill3"));
  EXPECT_FALSE(offer(kPriorityCounter, "skill3"));
  EXPECT_TRUE(offer(kPriorityPassive, "skill2"));
  EXPECT_FALSE(offer(kPriorityCounter, "skill3"));
  EXPECT_TRUE(offer(kPriorityActive, "skill1"));
  EXPECT_FALSE(offer(kPriorityPassive, "skill2"));
}

TEST_F(Fighter, ABodyThatIsAwayForASkillComesBackWhenTheSkillIsBrokenOff) {
  standFour();
  own().changeState(KaPaiPuTongGongJiState);
  own().weiYi_Target = &enemy();
  // Moves the armature alone over to weiYi_Target; the fighter's own position is not touched. Zero
  // is the armature's place at home.
  own().skillSelfWeiYi_qian();
  ASSERT_NE(own().armature->position(), Vec2{});
  own().setBreakHurtanim();
  EXPECT_EQ(own().armature->position(), Vec2{});
}

TEST_F(Fighter, WhoseRescueLaysNothingDies) {
  meet({card(9042, {SK_WanShouWuJiang}), card(kPlain)}, {card(kMonster)});
  FightHero& sage = hero(9042);
  // The rescue goes off but its state cannot take hold. He waits for it first and must still die
  // within the second, not stay in the waiting state.
  sage.getSkillById(SK_WanShouWuJiang)->stateProb = 0;
  kill(sage);
  EXPECT_TRUE(sage.isKaPaiState(KaPaiSpecialWaitState));
  EXPECT_TRUE(runUntil([&] { return sage.getTargetIsDie(); }, 1));
}

TEST_F(Fighter, TheDeadStayDead) {
  standFour();
  const struct {
    const char* when;
    // What is under way when he is killed, and what strikes him after he has died.
    std::function<void(FightHero&)> before, after;
  } cases[] = {
      {"killed while appearing", [](FightHero& hero) { hero.kaPaiSummonAnim(0.5); }, [](auto&) {}},
      {"killed while reviving", [](FightHero& hero) { hero.kaPaiFuHuoAnim(false); }, [](auto&) {}},
      {"struck by his own rebound", [](auto&) {},
       [](FightHero& hero) { hero.heroDamage({.hurt = 10, .playHurt = true}); }},
  };
  FightHero& victim = own();
  set(victim, {{ENM_ATTR_ATTACK_RANGE, 2000}, {ENM_ATTR_MOVE_SPEED, 200}});
  for (const auto& one : cases) {
    one.before(victim);
    kill(victim);
    one.after(victim);
    // Four seconds outlast the appearing and the reviving, whose ends must not bring him back.
    EXPECT_FALSE(runUntil([&] { return !victim.getTargetIsDie(); }, 4)) << one.when;
    ASSERT_TRUE(victim.isKaPaiState(KaPaiSiWangState)) << one.when;

    // The next round uses the same victim, so he is revived here. The short walk proves that
    // nothing of his death still holds him.
    victim.setHp(100);
    victim.kaPaiFuHuoAnim(false);
    ASSERT_TRUE(runUntil([&] { return idle(victim); }, 3));
    const Vec2 goal = victim.position() - Vec2{50, 0};
    victim.kaPaiStartMove(goal);
    EXPECT_TRUE(runUntil([&] { return victim.position().distance(goal) < 1; }, 1)) << "walks again";
  }
}

TEST_F(Fighter, ADroppedChestIsCollectedByATouchOnItAndByNoOther) {
  standFour();
  const Ref<Box> chest = make<Box>(0);
  chest->setPosition(screenPoint(0.5f, 100));
  battle().gameLayer().addChildonBackground(chest);
  const Node* map = chest->parent();
  // Taken once and used for three taps, which is good as long as the map stands still.
  const Vec2 middle = chest->convertToWorldSpace({0, 15});
  stage.tap(middle);
  EXPECT_EQ(chest->parent(), map) << "not shown yet";
  chest->addTexiao();
  // Lets the chest finish appearing; before that a touch has no effect.
  wait(1);
  stage.tap(middle + Vec2{200, 0});
  EXPECT_EQ(chest->parent(), map);
  stage.tap(middle);
  // Collecting moves the chest to another parent. The test's own Ref keeps it alive meanwhile.
  EXPECT_NE(chest->parent(), map);
}

TEST_F(Fighter, OnlyWhoseWoundsAreToldEntersWounded) {
  standFour();
  for (const bool told : {false, true}) {
    FightHero& late = *HeroFactory::createHeroWithCard(card(9002));
    // HP set directly are filled up again on entering the fight; those told through enterWith are
    // kept.
    told ? late.health().enterWith(7) : late.setHp(7);
    teams().addKaPaiInFight({300, 260}, late);
    EXPECT_EQ(late.getHp(), told ? 7 : kHp);
  }
}

}  // namespace
}  // namespace plorx
