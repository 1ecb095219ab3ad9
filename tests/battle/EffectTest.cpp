/*
 * Checks what skills show and shoot: flight paths, effects built from table rows, bullets, runes
 * and combined skills. The fixture writes rows under the ids A to D, often one id in several
 * tables so that a skill, its bullet and its effect share a number. A test lays its rows first,
 * then in most cases starts a battle with field(), casts, steps the stage by frames, and reads
 * lost HP, nodes on the map, bullets in flight and the pools.
 */
#include "battle/effects/BulletBase.h"
#include "battle/effects/EffectRows.h"
#include "battle/effects/FlyBehavior.h"
#include "battle/effects/GroupSkill.h"
#include "battle/effects/Ofuda.h"
#include "battle/effects/SkillAnimHelper.h"
#include "battle/effects/SkillEffect.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/SkillStage.h"
#include "engine/draw/SoftRenderer.h"
#include "SkillFixture.h"
#include "tables/columns/Effects.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int A = 777001, B = 777002, C = 777003, D = 777004;

class Effects : public SkillFixture {
 protected:
  Effects() {
    // Of these, attack strikes by itself, at frame 4. The event in wait makes a figure hold until
    // another one signals, and signal carries the event that releases it. move has no events, so a
    // bullet can show it while it flies.
    files.instead["res/armature/test_tx_.json"] = R"({"like": "effect", "movements": [
      {"names": ["move"], "length": 10},
      {"names": ["attack"], "length": 10, "events": [[4, "attack_target"], [9, "attack_end"]]},
      {"names": ["wait"], "length": 10, "events": [[1, "wait_attack"]]},
      {"names": ["signal"], "length": 10,
       "events": [[1, "attack_target_next"], [9, "attack_end"]]}]})";
  }

  // Four frames on the target, and a list of the same id that holds it.
  void effectRow(int id, Cells cells = {}) {
    row("animeffect_main_conf", id, {{JNSJID_id1, id}});
    // The given cells win over the defaults below: figureRow relies on this to replace target,
    // kind and name.
    row("animeffect_shouji_effect_conf", id, std::move(cells),
        {{JNSJ_Effect_Target, kPlaceOnTarget},
         {JNSJ_Effect_parts, 1},
         {JNSJ_Effect_RESOURCTYPE, 1},
         {JNSJ_Effect_framesCount, 4},
         {JNSJ_Effect_name, "sf_"},
         {JNSJ_Effect_delay, 100},
         {JNSJ_Effect_CAN_REMOVE, 1},
         {JNSJ_Effect_anchorPoint_X, 50},
         {JNSJ_Effect_anchorPoint_Y, 50}});
  }
  void figureRow(int id, const char* movement) {
    effectRow(id, {{JNSJ_Effect_Target, kPlaceAtTarget},
                   {JNSJ_Effect_RESOURCTYPE, 2},
                   {JNSJ_Effect_name, "test_tx_"},
                   {JNSJ_Effect_ARMATUREANIMNAME, movement}});
  }
  // And a skill of the same id that shoots it.
  void bulletRow(int id, Cells cells = {}, Cells skill = {}) {
    row("animeffect_bullet_conf", id, std::move(cells),
        {{BULLET_RESOURCTYPE, 1},
         {BULLET_RESCOUNT, 4},
         {BULLET_RESNAME, "sf_"},
         {BULLET_DELAY, 80},
         {BULLET_ANCHORPOINT_X, 50},
         {BULLET_ANCHORPOINT_Y, 50},
         {BULLET_ORIGIN_X, 35},
         {BULLET_ORIGIN_Y, 35},
         {BULLET_SIZE_WIDTH, 30},
         {BULLET_SIZE_HEIGHT, 30},
         {BULLET_TOUCHTYPE, jiNengBulletInfo::kSingle},
         {BULLET_BALLISTICTYPE, jiNengBulletInfo::Fly_straightLineTrajectory},
         {BULLET_SPEED, 900}});
    // emplace leaves a bullet id in place that the caller has already given.
    skill.emplace(JNCSV_BULLET_ID, id);
    skillRow(id, std::move(skill));
  }

  // Shoots without the caster's own action. The targets are chosen before the launch, and the
  // starting point is a callback that reads the shooter's midpoint when it is called.
  static void shoot(FightHero& shooter, int skillId) {
    const Ref<Skill> skill = Skill::createSkill(skillId, 1);
    skill->xuanZeMuBiao(&shooter);
    skill->beginAttackTarget(&shooter, [&] { return shooter.getHeroMidPoint(); });
  }
  static const auto& flying() { return battle().skills().bullets.flying(); }
  // What each of a side has lost since the last look.
  static std::vector<double> losses(Camp camp) {
    std::vector<double> all;
    for (FightHero* hero : teams().side(camp)) {
      all.push_back(lost(*hero));
      // Refilled after reading, so that the next call counts from full HP and the cases of a loop
      // don't add up.
      hero->setHp(kHp);
    }
    return all;
  }
};

TEST(Flight, AStraightOneHomesAndACurveComesDownOnItsTarget) {
  EXPECT_EQ(straightStep({0, 0}, {30, 40}, 100), (Vec2{30, 40}));
  EXPECT_EQ(straightStep({0, 0}, {-30, 0}, 100), (Vec2{-100, 0}));
  // Clockwise is positive: -45 tilts a picture that faces right up towards its target, 45 does the
  // same for one that faces left.
  EXPECT_NEAR(straightRotation({0, 0}, {10, 10}), -45, 0.01);
  EXPECT_NEAR(straightRotation({0, 0}, {-10, 10}), 45, 0.01);

  const struct {
    Vec2 launch, target;
    // The highest point of the path. It is 512 unless an end lies higher, as the target at 600
    // does; a target straight above at 400 is reached without an arc.
    float top;
  } cases[] = {{{300, 200}, {800, 200}, 512},
               {{800, 200}, {300, 250}, 512},
               {{300, 200}, {300, 400}, 400},
               {{300, 512}, {800, 200}, 512},
               {{300, 200}, {800, 600}, 600}};
  for (const auto& one : cases) {
    FlightStep at{one.launch, curveRotation(one.launch, one.target)};
    float top = at.position.y;
    // Written as a negation so that a position that is not a number keeps the loop going until the
    // assertion stops it, instead of passing as an arrival.
    for (int steps = 0; !(at.position.distance(one.target) < 6); ++steps) {
      ASSERT_LT(steps, 1000) << "from " << one.launch.x << " to " << one.target.x;
      at = curveStep(at, one.launch, one.target, 5);
      top = std::max(top, at.position.y);
    }
    EXPECT_NEAR(top, one.top, 6);
  }
}

TEST_F(Effects, TheTracksOfASequenceRunSideBySideWithTheirPauses) {
  const auto step = [&](int id, int type, int begin, int duration, int value) {
    row("animeffect_action_desc_conf", id,
        {{JNAction_type, type},
         {JNAction_begin_time, begin},
         {JNAction_duration, duration},
         {JNAction_end_parameter, value}});
  };
  // Times are in milliseconds from the start of the whole sequence. A and B share the opacity
  // track: up to 255 by 800, a pause until 1900, then down to 0 by 2400. Beside it C scales from
  // 1600 to 2400, and D moves from 0 to 400.
  step(A, 2, 0, 800, 255);
  step(B, 2, 1900, 500, 0);
  step(C, 1, 1600, 800, 150);
  step(D, 3, 0, 400, 250);
  row("animeffect_res_action_conf", A,
      {{JNActionSeq_scale_X, 100},
       {JNActionSeq_scale_Y, 100},
       {JNActionSeq_id1, A},
       {JNActionSeq_id2, B},
       {JNActionSeq_id3, C},
       {JNActionSeq_id4, D}});
  const Ref<Node> node = make<Node>();
  stage.scene().addChild(node);
  // true mirrors the sequence, which is why the 250 of D becomes -250 below.
  node->runAction(SkillAnimActionProtocol(A).getSkillAnimAction(true));
  stage.seconds(1.55);
  EXPECT_EQ(node->opacity(), 255);
  // At 1.55 seconds C has not begun, so this is the starting scale: 100 in the table is 2 on the
  // node, and 150 becomes 3.
  EXPECT_NEAR(node->scaleX(), 2, 0.05);
  EXPECT_NEAR(node->position().x, -250, 0.01);
  stage.seconds(1);
  EXPECT_EQ(node->opacity(), 0);
  EXPECT_FLOAT_EQ(node->scaleX(), 3);
}

TEST_F(Effects, TheyStandWhereTheirRowSaysAndComeBackFromThePool) {
  effectRow(A);
  effectRow(B, {{JNSJ_Effect_Target, kPlaceAtTarget}, {JNSJ_Effect_position_X, 100}});
  field();
  // The second round leaves no second effect behind: the pools hold just one of each id in the
  // end.
  for (const int count : {0, 1}) {
    for (const int id : {A, B}) {
      SkillAnimHelper::addSkillAnimWithEffectId(id, nullptr, &enemy(), &own(), count);
    }
  }
  ASSERT_TRUE(effectOn(own(), A));
  EXPECT_FALSE(mapEffect(B, CAMP_FRIEND));
  ASSERT_TRUE(mapEffect(B, CAMP_ENEMY));
  Node& onMap = mapEffect(B, CAMP_ENEMY)->node();
  // An effect on the map is filed under the caster's camp. Its offset of 100 is mirrored for an
  // enemy caster, so it lies to the left here and to the right further down.
  EXPECT_NEAR(onMap.position().x, own().getHeroMidPoint().x - 100, 1);

  // Four frames of 100 ms take 24 frames of the stage, so both have run out by now.
  stage.frames(30);
  EXPECT_FALSE(effectOn(own(), A));
  for (const int id : {A, B}) EXPECT_EQ(battle().skills().frameEffects.idle(id), 1);

  SkillAnimHelper::addSkillAnimWithEffectSeqId(B, nullptr, nullptr, &own());
  // The same node has come back from the pool. The reference stays good in between because the
  // pool keeps the node alive.
  EXPECT_EQ(onMap.tag(), B);
  EXPECT_NEAR(boxOnMap(*mapEffect(B, CAMP_FRIEND)).center().x, own().getHeroMidPoint().x + 100, 1);
  SkillAnimHelper::delShouJiEffectBySeqId(B, nullptr, &own());
  EXPECT_FALSE(onMap.parent());
}

TEST_F(Effects, ACountdownShowsItsStateAndEndsWithIt) {
  effectRow(A, {{JNSJ_Effect_RESOURCTYPE, 4}});
  stateRow(A, {{STATE_TIME, 9700}, {STATE_ENTER_Effect_ID, A}});
  field();
  lay(own(), A);
  stage.frames(20);
  // 20 frames are a third of a second, so about 9.37 of the 9.7 seconds remain, and the number is
  // not rounded up to 10.
  EXPECT_EQ(effectOn(own(), A)->node().children().at(0)->shownText(), "9");
  own().objectForceRemoveAllStatus();
  EXPECT_FALSE(effectOn(own(), A));
}

TEST_F(Effects, AFigureHitsAtItsEventAndMayWaitForAnother) {
  figureRow(A, "attack");
  figureRow(B, "wait");
  figureRow(C, "signal");
  for (const int id : {A, B, C}) {
    skillRow(id, {{JNCSV_AttackEffectID, id}, {JNCSV_IsOnlyShowAttackEffect, 1}});
  }
  field();
  const auto cast = [&](int id, int frames) {
    teach(own(), id).shiFangJiNeng(&own());
    stage.frames(frames);
    return losses(CAMP_ENEMY).at(0);
  };
  // Two frames are too few to reach the event at frame 4; the next 30 are enough.
  EXPECT_EQ(cast(A, 2), 0);
  stage.frames(30);
  EXPECT_THAT(losses(CAMP_ENEMY), ElementsAre(100));
  // Without a signal the waiting figure gives up: it leaves the map within 140 frames and has hurt
  // nobody.
  EXPECT_EQ(cast(B, 140), 0);
  EXPECT_FALSE(mapEffect(B, CAMP_FRIEND)) << "no signal came";
  EXPECT_EQ(cast(B, 30), 0);
  EXPECT_EQ(mapEffect(B, CAMP_FRIEND)->node().opacity(), 255);
  // The 100 are one hit for two figures: the signal of C releases the B that was still waiting
  // from the cast before.
  EXPECT_EQ(cast(C, 40), 100);
  for (const int id : {A, B, C}) EXPECT_EQ(battle().skills().armatureEffects.idle(id), 1);
}

TEST_F(Effects, EachKindOfBulletHitsItsOwnFromEitherSide) {
  using enum jiNengBulletInfo::Touch;
  constexpr int kImpact = 777100, kNearest = 6;
  const struct {
    Cells cells;
    int strategy;
    std::vector<double> losses;
    // Bullets still in flight after 150 frames. One that has no speed, for instance, neither
    // arrives nor goes away.
    size_t left = 0;
  } cases[] = {
      {{}, kNearest, {100, 0, 0}},
      {{{BULLET_BALLISTICTYPE, jiNengBulletInfo::Fly_curveTrajectories}}, kNearest, {100, 0, 0}},
      {{{BULLET_TOUCHTYPE, kFrames}}, 4, {100, 100, 100}},
      {{{BULLET_TOUCHTYPE, kSplash}, {BULLET_ATTACK_EFFECT_ID, kImpact}}, kNearest, {200, 100, 0}},
      {{{BULLET_TOUCHTYPE, kPierce}}, 4, {100, 100, 100}},
      {{{BULLET_TOUCHTYPE, kPierceAndReturn}}, 4, {100, 100, 100}},
      {{{BULLET_TOUCHTYPE, kPierceWithEffect}}, kNearest, {100, 0, 0}, 1},
      {{{BULLET_RESOURCTYPE, 2},
        {BULLET_TARGET, kPlaceAtTarget},
        {BULLET_RESNAME, "test_tx_"},
        {BULLET_ARMATURE_MOVE_ANIMNAME, "move"},
        {BULLET_ARMATURE_ATTACK_ANIMNAME, "attack"}},
       kNearest,
       {100, 0, 0}},
      {{{BULLET_SPEED, 0}}, kNearest, {0, 0, 0}, 1},
  };
  // The nine cases take the ids from 777001 to 777009, well short of kImpact. With a splash,
  // whoever is aimed at loses 100 to the bullet and 100 to this effect, his neighbour 100, and the
  // third is out of its reach.
  effectRow(kImpact, {{JNSJ_Effect_Target, kPlaceAtTarget}});
  int id = A;
  for (const auto& one : cases) bulletRow(id++, one.cells, {{JNCSV_MuBiaoCeLue, one.strategy}});
  field(3, 3);
  for (FightHero* hero : teams().readyForFightArray)
    hero->setPosition(hero->position() + Vec2{136, 0});

  // Counts through the same ids again, so that each case fires the skill whose row was laid for
  // it.
  id = A;
  for (const auto& one : cases) {
    for (FightHero* shooter : {&own(), &enemy()}) {
      SCOPED_TRACE(fmt::format("case {}, camp {}", id - A, int{shooter->getObjectCamp()}));
      shoot(*shooter, id);
      stage.frames(150);
      EXPECT_EQ(losses(shooter->getEnemyObjectCamp()), one.losses);
      EXPECT_EQ(flying().size(), one.left);
      // Takes away what one shooter has left in the air; otherwise it would be counted, and might
      // hit, in the next round.
      battle().skills().bullets.removeAllBullet();
    }
    ++id;
  }
}

TEST_F(Effects, TheHoundBitesOnForItsChildSkill) {
  const Cells hound{{BULLET_RESOURCTYPE, 2},
                    {BULLET_TARGET, kPlaceAtTarget},
                    {BULLET_RESNAME, "test_tx_"},
                    {BULLET_REPEAT, 1},
                    {BULLET_ARMATURE_MOVE_ANIMNAME, "move"},
                    {BULLET_ARMATURE_ATTACK_ANIMNAME, "attack"}};
  bulletRow(A, hound,
            {{JNCSV_COMM_ID, SK_XiaoTianQuan},
             {JNCSV_ChildSkillId, B},
             {JNCSV_ChildSkillTriggerType, kChildAtBulletArrival}});
  skillRow(B, {{JNCSV_BaseDamage, 7},
               {JNCSV_JiNengMuBiao, kSideOfParent},
               {JNCSV_JiNengDongZuoMing, "wait"}});
  field();
  shoot(own(), A);
  stage.frames(150);
  // 100 from the bullet itself and 7 from the child skill that its arrival sets off.
  EXPECT_EQ(lost(enemy()), 107);
  EXPECT_THAT(flying(), IsEmpty());
}

// Also the next one that comes from the pool.
TEST_F(Effects, AMissileIsDrawnGrowingUntilItFlies) {
  struct : SoftRenderer {
    float height = 0;
    void drawQuads(const DeviceTexture*, std::span<const Vertex> vertices,
                   const std::optional<Rect>&, Blend) override {
      // Keeps the height of the last quad drawn, which is the missile's only because the test
      // hides everything else.
      height = vertices[2].position.y - vertices[0].position.y;
    }
  } renderer;
  bulletRow(A);
  field();
  stage.director.setRenderer(&renderer);
  for (int shot = 0; shot < 2; ++shot) {
    shoot(own(), A);
    const Node& missile = *flying().front();
    for (const Node* shown = &missile; shown->parent(); shown = shown->parent()) {
      // From the missile up to the root, hides the siblings on every level. The second shot needs
      // this again, since its missile is put on the map anew.
      for (const auto& node : shown->parent()->children()) node->setVisible(node.get() == shown);
    }
    const Vec2 hand = missile.position();
    std::vector<float> heights;
    // The missile stays at the hand while it grows, so the first change of its position ends the
    // measuring. Drawing comes before the step, so that the first height is the one at launch, 0.
    for (; missile.position() == hand; stage.frames()) {
      stage.director.draw();
      heights.push_back(renderer.height);
    }
    EXPECT_GT(heights.size(), 3U);
    EXPECT_TRUE(std::ranges::is_sorted(heights));
    EXPECT_EQ(heights.front(), 0);
    EXPECT_GT(heights.back(), missile.getBoundingBox().height * 0.7f);
    // Sends the missile back, which is how the second shot gets a used one.
    battle().skills().bullets.removeAllBullet();
  }
  // The renderer lives on this test's stack and must not stay with the director after it.
  stage.director.setRenderer(nullptr);
}

TEST_F(Effects, ABulletEndsWithItsShooter) {
  bulletRow(A);
  // Two on the own side, so that the shooter's death does not leave it empty.
  field(2, 1);
  shoot(own(), A);
  own().heroDamage({.hurt = kHp});
  stage.frames(100);
  EXPECT_THAT(flying(), IsEmpty());
  EXPECT_EQ(lost(enemy()), 0);
}

TEST_F(Effects, ClearingBulletsAlsoEndsThoseThatItLaunches) {
  // Without an action a child of the arrival cannot shoot, but its alternative is made to.
  bulletRow(A, {}, {{JNCSV_ChildSkillId, B}, {JNCSV_ChildSkillTriggerType, kChildAtBulletArrival}});
  skillRow(B, {{JNCSV_ChildSkillId, C}, {JNCSV_ChildSkillTriggerType, kChildAlternative}});
  bulletRow(C);
  field();
  const Ref<Skill> skill = Skill::createSkill(A, 1);
  rowOf(*skill->childSkill->childSkill).isChildSkill = false;
  own().isActiveSkilling = true;
  BulletManager& bullets = battle().skills().bullets;

  skill->shiFangJiNeng(&own());
  // Clearing lets the bullet of A set off its child B. B cannot shoot, so its alternative C goes
  // off and launches a bullet in the middle of the clearing, and that one must be gone too.
  EXPECT_EQ(drawsOf([&] { bullets.removeAllBullet(); }), 2) << "both children went off";
  stage.frames(100);
  EXPECT_EQ(lost(enemy()), 0);
  skill->shiFangJiNeng(&own());
  // purge, unlike removeAllBullet, drops bullets without setting off their children.
  EXPECT_EQ(drawsOf([&] { bullets.purge(); }), 0);
}

TEST_F(Effects, ARuneStopsTheBattleAndGoesOffInItsShow) {
  const struct {
    const char* prefix;
    // From the cast to the hit, and from the cast until the battle's clock runs again. With the
    // third rune the battle stands still for another 0.9 seconds after the hit.
    double release, resume;  // seconds of the engine
  } cases[] = {{"ofuda_cs_", 0.72, 0.72}, {"ofuda_dh_", 1.77, 1.77}, {"ofuda_tw_", 1.1, 2.01}};
  stateRow(A, parameter(0, SXCT_HpChange, 500, {{STATE_Effect_Type, 2}}));
  int id = A;
  for (const auto& one : cases) {
    row("jineng_ofuda_conf", id++,
        {{OFUDA_SkillId, A}, {OFUDA_Lv, 1}, {OFUDA_Resources, one.prefix}});
  }
  field();
  id = A;
  for (const auto& one : cases) {
    SCOPED_TRACE(one.prefix);
    const double began = stage.director.time();
    make<Ofuda>(id++)->shiFangJiNengAnim();
    EXPECT_FALSE(battle().timeFlag);
    ASSERT_TRUE(runUntil([] { return lost(enemy()) == 500; }, 5));
    EXPECT_NEAR(stage.director.time() - began, one.release, 0.06);
    ASSERT_TRUE(runUntil([] { return battle().timeFlag; }, 5));
    EXPECT_NEAR(stage.director.time() - began, one.resume, 0.06);
    stage.frames(150);
    EXPECT_THAT(battle().gameLayer().fuLuSp().children(), IsEmpty());
    EXPECT_FALSE(battle().gameLayer().getChildInBackgroundByTag(XINGKONGBEIJINGTAG));
    // Without this the next round would find the 500 lost already and measure a release at once.
    enemy().setHp(kHp);
  }
}

// A close-up that began before it takes the map back meanwhile.
TEST_F(Effects, ARunesNightFillsTheWindowWhileTheMapMoves) {
  stateRow(A, parameter(0, SXCT_HpChange, 500, {{STATE_Effect_Type, 2}}));
  row("jineng_ofuda_conf", A, {{OFUDA_SkillId, A}, {OFUDA_Lv, 1}, {OFUDA_Resources, "ofuda_tw_"}});
  field();
  GameLayer& layer = battle().gameLayer();
  make<Ofuda>(A)->shiFangJiNengAnim();
  const Node& night = *layer.getChildInBackgroundByTag(XINGKONGBEIJINGTAG);
  const Vec2 before = night.position();
  layer.setMapPositionIncrease(-200);
  stage.frames(1);
  // The night hangs on the map, so its place there has to change with every move of the map for it
  // to stay in the middle of the window.
  EXPECT_NE(night.position().x, before.x);
  EXPECT_NEAR(layer.toWindow(night.position()).x, kWorldSize.width / 2, 0.5);
}

TEST_F(Effects, ACombinedSkillGoesOffOnceAfterItsPrelude) {
  stateRow(30002, parameter(0, SXCT_HpChange, 500, {{STATE_Effect_Type, 2}}));
  field();
  battle().setSpeed(2);
  // Nothing here calls the manager: it reacts to the event of its group, and so has to exist while
  // the events are dispatched.
  const GroupSkillManager skills({30002});
  // The second dispatch must do nothing at all: no loss, and no stop of the battle either.
  for (const double loss : {500, 0}) {
    stage.director.events().dispatch("GROUP_30002");
    // Two frames short of the prelude's end, counted in real time although the battle runs at
    // double speed. The five frames after it step over the end.
    stage.frames(static_cast<int>(GroupSkillConstData::kPreludeSeconds * 60) - 2);
    EXPECT_EQ(lost(enemy()), 0);
    EXPECT_EQ(battle().timeFlag, loss == 0);
    stage.frames(5);
    EXPECT_TRUE(battle().timeFlag);
    EXPECT_THAT(losses(CAMP_ENEMY), ElementsAre(loss));
  }
}

}  // namespace
}  // namespace plorx
