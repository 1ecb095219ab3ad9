/*
 * Drives battles on the fixture's stage and checks what they leave behind: results, positions,
 * timing, plots and cards. A typical test fills a BattleSetup, hands it to start(), and moves time
 * on with runUntil(), stage.seconds() or fightToTheEnd() until the state in question is reached.
 * To keep the course of a fight in the test's hands, lasting() gives a team huge HP and fell()
 * strikes a fighter down at a chosen moment. Where the screen matters, Watcher takes its place and
 * records the calls it gets.
 */
#include "battle/driver/BattleFlow.h"
#include "battle/fighters/MagicKey.h"
#include "battle/scene/GameLayer.h"
#include "battle/scene/MyCamera.h"
#include "battle/skills/Skill.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "battle/states/StateSystem.h"
#include "msginstance.pb.h"
#include "support/BattleFixture.h"
#include "tables/ForceType.h"
#include "tables/RoleState.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kMonster = 1100101, kBeast = 10146, kChest = 10141, kWall = 10170;
constexpr int kRune = 37001;
// Just under 2,147,483,647, the limit of a 32-bit int: it must not be doubled, while half of it,
// 1,000,000,000, serves as a wounded fighter's HP.
constexpr int kEndless = 2'000'000'000;

// Remembers what it is told, and lets plots wait.
struct Watcher : BattleScreen {
  void setRound(int round, int) override { rounds.push_back(round); }
  void showEnemyWaveTip(int wave) override { waves.push_back(wave); }
  void closeUpBegan(FightHero& hero, const SkillData&) override {
    closeUps.push_back(hero.getObjectId());
  }
  void setFuLuState(FuLuState state, bool) override { rune = state; }
  void showTip(const std::string& text) override { tips.push_back(text); }
  void playPlot(int plot, const Done& done) override {
    plots.push_back(plot);
    // `told` runs before `done`, so a test sees the battle as it stands when the plot begins.
    if (told) told(plot);
    // With `holds` set, the battle stays in the plot until the test calls endPlot. The cast gives
    // both branches the type void, which the conditional operator needs.
    holds ? void(endPlot = done) : done();
  }
  void guideCombineSkill(const Row&, const Done& done) override {
    ++combined;
    done();
  }
  void battleOver() override { ++overs; }

  std::vector<int> rounds, waves, closeUps, plots;
  std::vector<std::string> tips;
  FuLuState rune{};
  bool holds = false;
  Done endPlot;
  std::function<void(int plot)> told;
  int overs = 0, combined = 0;
};

// Declared before the fixture, so that it outlives the battle.
struct Watched {
  Watcher seen;
};

class Driver : public Watched, public BattleTest {
 protected:
  static MsgCommTeam strong() { return team({9001, 9002, 9003}, 60); }
  static MsgCommTeam weak() { return team({kMonster, kMonster}, 1); }
  // Neither falls nor fells anybody.
  static MsgCommTeam lasting(const std::vector<int>& units) {
    return with(team(units, 1), ENM_ATTR_HP, kEndless);
  }
  // A fight that goes on until the test does something.
  static BattleSetup byHand(int rounds = 1) {
    // Each round gets one monster of its own, so byHand(3) makes three waves that the test can end
    // one at a time with fell(enemy()).
    BattleSetup setup = setupOf(fight_type_normal, lasting({9001, 9002}),
                                std::vector(static_cast<size_t>(rounds), lasting({kMonster})));
    setup.autoFight = false;
    return setup;
  }
  // The hurt of 1e12 is 500 times kEndless, so one blow is enough for a lasting() fighter too. The
  // attacker is own() even when he is the one who falls.
  static void fell(FightHero& fighter) { fighter.heroDamage({.hurt = 1e12, .attacker = &own()}); }
  void release(FightHero& hero) {
    hero.getZhuDongJi()->setSkillTimeFull();
    // The release may be refused at first although the skill is charged, so it is tried until it
    // succeeds. A failed ASSERT leaves this helper, not the test that called it.
    ASSERT_TRUE(runUntil([&] { return battle().releaseActiveSkill(hero.getObjectId()); }, 10));
  }
  // All that a fight has left behind.
  static std::vector<double> outcome() {
    std::vector<double> values{static_cast<double>(battle().result->won),
                               battle().flow().getGameTime()};
    for (const FightHero* fighter : teams().everybody()) values.push_back(fighter->getHp());
    // The next random number gives away a fight that has drawn more or fewer numbers, even where
    // the HP agree. Drawing moves the generator on, so take the outcome once per fight.
    values.push_back(BattleRandom::getInstance().draw());
    return values;
  }
};

TEST(Seed, IsTheTimesLastDigitsBackwards) {
  // The last six digits, 012345, are read backwards as 543210. In the second case 012340 gives
  // 043210, and as a number that loses its leading zero.
  EXPECT_EQ(BattleSetup::seedOfTime(1418012345), 543210);
  EXPECT_EQ(BattleSetup::seedOfTime(1418012340), 43210);
}

TEST_F(Driver, FightsAStageOfTheTableToItsEndAndLeavesNothing) {
  GameData& tables = GameData::getInstance();
  tables.readlevel();
  const Row row = *tables.getLevelConfigByID(102, plot_normal);
  MsgSectionUnit section;
  describeStage(tables, row, section);
  BattleSetup setup{LevelData(row)};
  setup.level.setSectionUnit(section);
  setup.setTeam(team({1, 9001}, 10));
  setup.autoFight = true;
  // Counted before the battle starts, so that the comparison at the end shows whether the battle
  // has removed the timers it added.
  const int timers = stage.director.scheduler().count();
  start(setup, &seen);
  EXPECT_TRUE(fightToTheEnd());
  EXPECT_EQ(battle().currentRound, 1);
  EXPECT_EQ(battle().result->combatStarNum, 3);
  EXPECT_EQ(stage.director.timeScale(), 1);
  // Time goes on after the end to show that battleOver() is not called a second time.
  stage.seconds(5);
  EXPECT_EQ(seen.overs, 1);

  const Weak<FightHero> hero = &own();
  // The battle goes with its scene. The frame after the change lets the old scene be released
  // before the weak pointer and the counts are looked at.
  stage.director.replaceScene(make<Scene>());
  stage.frames();
  EXPECT_EQ(FightLogicManager::living(), nullptr);
  EXPECT_FALSE(hero);
  EXPECT_EQ(stage.director.scheduler().count(), timers);
  EXPECT_EQ(stage.director.events().count(), 0);
}

TEST_F(Driver, RefusesWhatCannotBeFought) {
  // noMap is copied before totalRound becomes 0, so each of the two setups has exactly one thing
  // wrong with it.
  BattleSetup noRounds = setupOf(fight_type_normal, strong(), {weak()}), noMap = noRounds;
  noRounds.level.totalRound = 0;
  noMap.level.levelMap = "";
  // The first three cases are an empty second wave, no wave at all, and nobody on the player's
  // side. A refusal has to throw and must also leave no manager behind, or the next battle would
  // find it living.
  for (const BattleSetup& setup : {setupOf(fight_type_normal, strong(), {weak(), {}}),
                                   setupOf(fight_type_jingji, strong(), {}),
                                   setupOf(fight_type_normal, {}, {weak()}), noRounds, noMap}) {
    EXPECT_THROW(start(setup), ScriptError);
    EXPECT_EQ(FightLogicManager::living(), nullptr);
  }
}

TEST_F(Driver, ThoseWhoCannotWalkFightFromWhereTheyStand) {
  const auto rooted = [](const std::vector<int>& units) {
    // With a speed of 0 on both sides nobody can reach a place by walking, so the entry must end
    // without waiting for arrivals.
    return with(team(units, 1), ENM_ATTR_MOVE_SPEED, 0);
  };
  start(setupOf(fight_type_normal, rooted({9001}), {rooted({kMonster})}));
  EXPECT_TRUE(runUntil([] { return battle().getGameState() == ZhanDouState; }, 10));
}

TEST_F(Driver, PlacesByRowAndASixthFurtherOut) {
  BattleSetup setup =
      setupOf(fight_type_normal, team({9001, 9002, 9003}, 1), {team(std::vector(6, kMonster), 1)});
  for (size_t i = 0; i < 3; ++i) {
    // 9001 gets 2 and 3, the other two cards 1 and 1, so the first card of the team has to end up
    // last in the line.
    setup.cards[i]->positionSequence = i == 0 ? 2 : 1;
    setup.cards[i]->positionPriority = i == 0 ? 3 : 1;
  }
  start(setup);
  stage.frames(2);
  const GameLayer& layer = battle().gameLayer();
  std::vector<std::tuple<int, float, double>> placed;
  for (const FightHero* hero : teams().readyForFightArray) {
    placed.emplace_back(hero->getObjectId(), layer.toWindow(hero->position()).x,
                        hero->getAttrAttackRange());
  }
  // The places lie 110 apart and start 60 outside the window: -60, -170, -280. 9002 and 9003 share
  // their row values, and the one with the shorter range, 140 against 160, is expected in front.
  EXPECT_THAT(placed, ElementsAre(std::tuple(9002, -60, 140), std::tuple(9003, -170, 160),
                                  std::tuple(9001, -280, 480)));
  EXPECT_EQ(enemy(5).position(), (enemy(4).position() + Vec2{60, 0}));
}

TEST_F(Driver, TitlesComeBeforeBondsAndOnlyWhereTheyCount) {
  // Bond 1 raises 9001's HP by 3 % beside 9008; title 1 gives 11400.
  const auto hp = [](FightType type, const std::vector<int>& units) {
    const MsgCommTeam cards = with(team(units, 1), ENM_ATTR_HP, 1001);
    BattleSetup setup = setupOf(type, cards, {cards});
    setup.titles = {1};
    start(setup);
    // Two steps of no time let the battle set itself up without anyone moving or striking, so the
    // HP read below are the starting ones.
    Director::get().step(0);
    Director::get().step(0);
    const auto foe = std::ranges::find(teams().MyEnemyArray, 9001, &FightHero::getObjectId);
    return std::pair(teams().getReadyCardById(9001)->getHp(), (*foe)->getHp());
  };
  EXPECT_EQ(hp(fight_type_cave, {9001, 9002}), std::pair(1001., 1001.));
  EXPECT_EQ(hp(fight_type_cave, {9001, 9008}), std::pair(1032., 1032.));
  EXPECT_EQ(hp(fight_type_xianMengLingDi, {9001, 9008}), std::pair(1032., 1032.));
  // The order shows in the numbers: (1001 + 11400) * 1.03 is 12773.03, rounded up to 12774. With
  // the bond first it would be 1032 + 11400 = 12432. The enemy has the same cards but no title, so
  // he stays at 1032.
  EXPECT_EQ(hp(fight_type_fabao, {9001, 9008}), std::pair(12774., 1032.));
}

TEST_F(Driver, TheClockRunsOnlyInTheFightAndItsEndIsADefeat) {
  BattleSetup setup = byHand();
  setup.level.timeLimits = {10};
  setup.level.plots = {7};
  seen.holds = true;
  start(setup, &seen);
  ASSERT_TRUE(runUntil(JuQingState));
  const Vec2 stopped = own().position();
  // Longer than the limit of 10, so a clock that ran during the plot would have ended the fight
  // before it began.
  stage.seconds(15);
  EXPECT_EQ(own().position(), stopped);
  seen.endPlot();
  stage.seconds(4);
  battle().pause();
  const double before = battle().flow().getGameTime(), hp = enemy().getHp();
  stage.seconds(15);
  EXPECT_EQ(battle().flow().getGameTime(), before);
  EXPECT_EQ(enemy().getHp(), hp);
  battle().goOnFight();
  stage.seconds(5);
  // Only 4 + 5 = 9 of the 10 seconds have counted by now; neither the 15 in the plot nor the 15 in
  // the pause may be among them.
  EXPECT_EQ(battle().getGameState(), ZhanDouState);
  EXPECT_FALSE(fightToTheEnd());
  EXPECT_EQ(battle().getGameState(), ZhanDouChaoShiState);
}

TEST_F(Driver, BothSidesDownIsLostAndEachFallenCostsAStar) {
  for (const size_t fallen : {1u, 2u}) {
    start(byHand());
    ASSERT_TRUE(runUntil(ZhanDouState));
    stage.seconds(1);
    // The own cards and the enemy fall without a frame between them. With one of two cards down
    // the battle is won with 2 stars; with both down it is lost, though the enemy has fallen too,
    // and 1 star is left.
    for (size_t i = 0; i < fallen; ++i) fell(own(i));
    fell(enemy());
    EXPECT_EQ(fightToTheEnd(), fallen == 1);
    EXPECT_EQ(battle().result->combatStarNum, 3 - static_cast<int>(fallen));
  }
}

TEST_F(Driver, CloseUpsQueueInRealTimeAndWaitForThePauseMenu) {
  BattleSetup setup = byHand();
  setup.speed = 2;
  start(setup, &seen);
  ASSERT_TRUE(runUntil(ZhanDouState));
  stage.seconds(3);
  const Vec2 rest = battle().gameLayer().getBackground().position();
  release(own(0));
  release(own(1));
  // A close-up runs at normal time even though the setup asked for speed 2. Once both are over,
  // the scale has to be back at the 2.5 expected for that speed.
  EXPECT_EQ(stage.director.timeScale(), 1);
  EXPECT_FALSE(battle().timeFlag);
  battle().pause();
  stage.seconds(5);
  // The second release waits in the queue. Under the pause menu it may not begin, however long the
  // menu stays open.
  EXPECT_THAT(seen.closeUps, ElementsAre(own(0).getObjectId()));
  battle().goOnFight();
  EXPECT_FALSE(battle().timeFlag);
  stage.seconds(8);
  EXPECT_EQ(seen.closeUps.size(), 2u);
  EXPECT_TRUE(battle().timeFlag);
  EXPECT_EQ(stage.director.timeScale(), 2.5);
  EXPECT_LT(battle().gameLayer().getBackground().position().distance(rest), 0.01);

  // This close-up is cut off by the end of the fight, which must leave the scale at 1 and not
  // bring back the battle's 2.5.
  release(own(0));
  battle().endFight();
  stage.seconds(3);
  EXPECT_EQ(stage.director.timeScale(), 1);
}

TEST_F(Driver, AShakeUncoversNothingBesideTheMap) {
  start(byHand(), &seen);
  ASSERT_TRUE(runUntil(ZhanDouState));
  GameLayer& layer = battle().gameLayer();
  layer.setMapPositionX(0, 3);
  layer.runShakyGameLayer(250, QUAKE_ALL);
  // A box that holds two opposite corners of the window covers all of it. One child of the
  // background has to do so alone in each of the 15 frames, or the shake would show a gap.
  const auto fillsTheWindow = [](const Ref<Node>& node) {
    const Rect box = node->worldBox();
    return box.contains({0, 0}) && box.contains({kWorldSize.width, kWorldSize.height});
  };
  for (int i = 0; i < 15; ++i) {
    stage.frames(1);
    EXPECT_TRUE(std::ranges::any_of(layer.getBackground().children(), fillsTheWindow)) << i;
  }
}

TEST_F(Driver, AVictoryUnderThePauseMenuLetsTheChestsArrive) {
  start(byHand(), &seen);
  ASSERT_TRUE(runUntil(ZhanDouState));
  bool flown = false;
  battle().front().runAction(
      action::sequence({action::delay(1), action::call([&] { flown = true; })}));
  battle().pause();
  // goOnFight() is never called here: taking the result has to set the front layer's actions going
  // again by itself, or the flight that was paused would never finish.
  battle().takeResult(true);
  stage.seconds(2);
  EXPECT_TRUE(flown);
}

TEST_F(Driver, TheCameraKeepsTheCardInPlaceAndDropsARequestWhileItZoomsOut) {
  const Ref<Node> map = make<Layer>();
  map->setAnchor({0.5f, 0.5f});
  stage.scene().addChild(map);
  MyCamera camera(*map);
  const Vec2 first{100, 200}, second{900, 300};
  // Where both points are seen before the camera moves. A zoom has to keep its point at this place
  // in the window.
  const Vec2 firstSeen = map->convertToWorldSpace(first),
             secondSeen = map->convertToWorldSpace(second);
  camera.UpdateCameraQueue({}, first);
  stage.seconds(0.2);
  // Comes 0.2 seconds into the first zoom and has to wait: the map is still at 1.2 around the
  // first point, and by 1.5 seconds it holds the second in place.
  camera.UpdateCameraQueue({}, second);
  EXPECT_FLOAT_EQ(map->scaleX(), 1.2f);
  EXPECT_LT(map->convertToWorldSpace(first).distance(firstSeen), 0.01);
  stage.seconds(1.3);
  EXPECT_LT(map->convertToWorldSpace(second).distance(secondSeen), 0.01);
  stage.seconds(0.35);
  // At 1.85 seconds the map is on its way back. Were this request kept, a zoom would still be
  // running 0.3 seconds later, when the scale must be 1 with no action left.
  camera.UpdateCameraQueue({}, first);
  stage.seconds(0.3);
  EXPECT_EQ(map->scaleX(), 1);
  EXPECT_EQ(map->runningActions(), 0);
}

TEST_F(Driver, ARuneGoesOnceARoundWhileThereAreAny) {
  BattleSetup setup = byHand(3);
  setup.rune = {kRune, 2};
  start(setup, &seen);
  // Refused, because the fight has not begun yet.
  EXPECT_FALSE(battle().shiFangFuLuDongHua());
  // Three rounds with two runes: the first two rounds use one each, and the third finds none left.
  for (const bool left : {true, true, false}) {
    ASSERT_TRUE(runUntil(ZhanDouState));
    EXPECT_EQ(seen.rune, left ? FuLuYouXiao : FuLuWuXiao);
    EXPECT_EQ(battle().shiFangFuLuDongHua(), left);
    stage.seconds(4);
    EXPECT_EQ(seen.rune, FuLuWuXiao);
    if (!left) break;
    EXPECT_FALSE(battle().shiFangFuLuDongHua());
    fell(enemy());
    ASSERT_TRUE(runUntil(GuoChangState));
  }
  // Four calls are refused: one before the fight, a second try in each of the first two rounds,
  // and the one in the third. They use up no rune, and together they bring a single tip.
  EXPECT_EQ(battle().runesUsed(), 2);
  EXPECT_EQ(seen.tips.size(), 1u);
}

TEST_F(Driver, TheRuneOffersItselfWhileSomebodyIsInDanger) {
  BattleSetup setup = byHand();
  setup.rune = {kRune, 1};
  start(setup, &seen);
  ASSERT_TRUE(runUntil(ZhanDouState));
  // Down, up and down again, so the offer has to vanish as well as appear. It ends at 20 so that
  // the offer is on when the hero falls, and his fall has to take it back.
  for (const int percent : {100, 20, 90, 20}) {
    own().setHp(own().getObjectAttr(ENM_ATTR_HP) * percent / 100);
    stage.frames(3);
    EXPECT_EQ(seen.rune, percent < 30 ? FuLuShiYongTiShi : FuLuYouXiao);
  }
  fell(own());  // a rune does not raise him
  ASSERT_TRUE(runUntil([&] { return seen.rune == FuLuYouXiao; }, 10));
}

TEST_F(Driver, TheRuneRestsBetweenTheWavesOfADefenceAndWhenTheTimeIsUp) {
  BattleSetup setup =
      setupOf(fight_type_huodong1, lasting({9001}), std::vector(2, lasting({kMonster})));
  setup.wall = HeroData::createWithCard(lasting({kWall}).card_list(0));
  setup.rune = {kRune, 1};
  // The first wave is felled long before its 60 seconds are over; the second is left alone until
  // its 5 run out. Both ways of ending must put the rune to rest.
  setup.level.timeLimits = {60, 5};
  start(setup, &seen);
  for (const bool won : {true, false}) {
    ASSERT_TRUE(runUntil(ZhanDouState));
    own().setHp(1);
    stage.frames(3);
    EXPECT_EQ(seen.rune, FuLuShiYongTiShi);
    if (won) fell(enemy());
    while (battle().getGameState() == ZhanDouState) stage.frames();
    // One more frame gives the battle time to tell the screen about the change of state.
    stage.frames();
    EXPECT_EQ(seen.rune, FuLuWuXiao);
  }
}

TEST_F(Driver, TheBeastFleesTwiceWithItsWounds) {
  BattleSetup setup = setupOf(fight_type_piXiu, lasting({9001}), std::vector(3, lasting({kBeast})));
  setup.level.timeLimits = {8, 8, 8};
  start(setup);
  ASSERT_TRUE(runUntil(PX_TaoPaoState));
  FightHero& beast = enemy();
  beast.setHp(kEndless / 2);
  ASSERT_TRUE(runUntil(ZhanDouState));
  // The same object must come back, not a new beast of the same kind; only so do its wounds, and
  // the reference taken above, carry over to the next round.
  EXPECT_EQ(&enemy(), &beast);
  EXPECT_LE(beast.getHp(), kEndless / 2);
  EXPECT_FALSE(fightToTheEnd());
  // Rounds count from 0, so 2 is the third and last one. There the beast no longer gets a further
  // round, and the time running out is a defeat.
  EXPECT_EQ(battle().currentRound, 2);
}

TEST_F(Driver, WalksToTheLastChestAtEverySpeed) {
  for (const int speed : {0, 2}) {
    BattleSetup setup =
        setupOf(fight_type_box, strong(), {with(team(std::vector(10, kChest), 1), ENM_ATTR_HP, 5)});
    setup.speed = speed;
    start(setup);
    ASSERT_TRUE(runUntil(ZhanDouState));
    EXPECT_THAT(battle().enemyBoxArray, testing::Not(IsEmpty()));
    EXPECT_TRUE(fightToTheEnd());
    // Opened chests stay in the array, so all ten are still counted after the victory.
    EXPECT_EQ(teams().MyEnemyArray.size(), 10u);
  }
}

TEST_F(Driver, TheWallAloneDecidesADefence) {
  for (const bool holds : {true, false}) {
    // `seen` outlives both passes, so the waves of the first would otherwise be counted in the
    // second.
    seen.waves.clear();
    BattleSetup setup = setupOf(fight_type_huodong1, strong(), std::vector(3, weak()));
    setup.wall = HeroData::createWithCard(lasting({kWall}).card_list(0));
    start(setup, &seen);
    ASSERT_TRUE(runUntil(HD1_YiDongPingMu));
    EXPECT_EQ(teams().MyEnemyArray.size(), 8u);
    ASSERT_TRUE(runUntil(ZhanDouState));
    if (!holds) fell(*battle().wall);
    EXPECT_EQ(fightToTheEnd(), holds);
    // If the wall falls in the first wave, no other may be announced, although the three heroes
    // still stand.
    EXPECT_EQ(seen.waves.size(), holds ? 3u : 1u);
    EXPECT_EQ(teams().readyForFightArray.size(), 3u);
  }
}

TEST_F(Driver, WhoFallsBeforeTheWallLosesTheShieldHeHasWaitedBehind) {
  BattleSetup setup =
      setupOf(fight_type_huodong1, lasting({9013}), std::vector(2, lasting({kMonster})));
  setup.wall = HeroData::createWithCard(lasting({kWall}).card_list(0));
  start(setup);
  ASSERT_TRUE(runUntil(ZhanDouState));
  FightHero& hero = own();
  fell(enemy());  // he waits for the next wave
  ASSERT_TRUE(runUntil([&] { return hero.getChildByTag(EFFECT_ID_DUNPAI) != nullptr; }, 30));
  fell(hero);
  // The fall may take some frames to count, so the shield is looked for only once the hero is
  // marked as dead.
  ASSERT_TRUE(runUntil([&] { return hero.getTargetIsDie(); }, 5));
  EXPECT_EQ(hero.getChildByTag(EFFECT_ID_DUNPAI), nullptr);
}

TEST_F(Driver, TheEnemysWallMustFallTooAndKeepsItsWounds) {
  BattleSetup setup = setupOf(fight_type_ldxm_wall, strong(), {weak()});
  setup.wall = HeroData::createWithCard(lasting({kWall}).card_list(0));
  setup.level.enemyStarts[0] = {{0, kEndless / 2}};
  start(setup);
  // One left on the enemy's side means that the monsters are gone and the wall stands alone. The
  // battle must then go on instead of being won.
  ASSERT_TRUE(runUntil([] { return teams().getAliveKaPaiNumWithCamp(CAMP_ENEMY) == 1; }));
  stage.seconds(10);
  EXPECT_EQ(battle().getGameState(), ZhanDouState);
  // Below 1,000,000,000 and not merely below 2,000,000,000: the wall has entered with its old
  // wounds and has taken new ones since.
  EXPECT_LT(battle().wall->getHp(), kEndless / 2);
  fell(*battle().wall);
  EXPECT_TRUE(fightToTheEnd());
}

TEST_F(Driver, InTheMountainBothSidesBringTheirWounds) {
  BattleSetup setup = setupOf(fight_type_huodong3, lasting({9001}), {lasting({9002})});
  // The player's wounds are found by card id, as HP and skill time; the enemy's by his place in
  // the wave. They are checked as soon as the fight begins, before a blow can change them.
  setup.carried[9001] = {123, 400};
  setup.level.enemyStarts[0] = {{0, 456}};
  start(setup);
  ASSERT_TRUE(runUntil(ZhanDouState));
  EXPECT_EQ(own().getHp(), 123);
  EXPECT_EQ(own().getZhuDongJi()->getSkillTime(), 400);
  EXPECT_EQ(enemy().getHp(), 456);
}

TEST_F(Driver, NobodyEntersWithMoreThanHisLimit) {
  BattleSetup setup = setupOf(fight_type_xianMengFuBen, strong(), {team({kMonster}, 1)});
  setup.level.enemyStarts[0] = {{0, kEndless}};
  start(setup);
  ASSERT_TRUE(runUntil(RuChangState));
  EXPECT_EQ(enemy().getHp(), enemy().getObjectAttr(ENM_ATTR_HP));
  // The remembered start has to be cut down along with the HP. Otherwise it would keep
  // 2,000,000,000 for an enemy who never had that much.
  EXPECT_EQ(battle().enemyStarts.at(&enemy()).hp, enemy().getHp());

  setup = setupOf(fight_type_ldxm_wall, strong(), {weak()});
  setup.wall = HeroData::createWithCard(team({kWall}, 1).card_list(0));
  setup.level.enemyStarts[0] = {{0, kEndless}};
  start(setup);
  ASSERT_TRUE(runUntil(HD1_RuChang));
  FightHero& wall = *battle().wall;
  EXPECT_EQ(wall.getHp(), wall.getObjectAttr(ENM_ATTR_HP));
  EXPECT_EQ(battle().enemyStarts.at(&wall).hp, wall.getHp());
}

TEST_F(Driver, InBattleMeansInEveryWave) {
  // Each lays one aura: on his own side, on the enemy.
  constexpr int kGeneral = 9006, kSage = 9024, kDefence = 90064, kWeakness = 90244;
  BattleSetup setup =
      setupOf(fight_type_normal, lasting({kGeneral, kSage}), std::vector(2, lasting({kMonster})));
  setup.autoFight = false;
  start(setup);
  for (int wave = 0; wave < 2; ++wave) {
    ASSERT_TRUE(runUntil(ZhanDouState));
    for (const FightHero* hero : teams().readyForFightArray) {
      EXPECT_TRUE(hero->getStateSystem().getStateByStateId(kDefence)) << wave;
    }
    // The second wave brings a new monster, so the aura has to be laid on it again; one laid at
    // the start of the battle alone would miss it.
    EXPECT_TRUE(enemy().getStateSystem().getStateByStateId(kWeakness)) << wave;
    fell(enemy());
    ASSERT_TRUE(runUntil(wave == 0 ? GuoChangState : ZhanDouShengLiState));
  }
  fightToTheEnd();
  EXPECT_THAT(own().getStateSystem().getObjectStateArray(), IsEmpty());
}

TEST_F(Driver, WhoRisesByHimselfIsThereInTheNextWave) {
  constexpr int kFox = 9010;
  BattleSetup setup = byHand(2);
  setup.setTeam(lasting({9001, kFox}));
  start(setup);
  ASSERT_TRUE(runUntil(ZhanDouState));
  FightHero& fox = *teams().getReadyCardById(kFox);
  fell(fox);
  fell(enemy());
  // The wait for GuoChangState comes first because the battle is still in ZhanDouState here, and
  // the second wait would be over at once.
  ASSERT_TRUE(runUntil(GuoChangState) && runUntil(ZhanDouState));
  EXPECT_FALSE(fox.getTargetIsDie());

  // Once a battle.
  for (FightHero* hero : Fighters(teams().readyForFightArray)) fell(*hero);
  EXPECT_TRUE(runUntil([] { return battle().result.has_value(); }, 10));
}

TEST_F(Driver, TreasuresFightOnThroughADefenceAndJoinInLaterWaves) {
  GameData& tables = GameData::getInstance();
  // Three equal waves, of which the middle one alone gets a treasure. The player's own treasure
  // has to strike in each of them.
  std::vector<MsgCommTeam> waves(3, lasting({kMonster}));
  (*waves[1].add_trump_list() = makeTreasure(tables, 40001, 10, 20)).set_is_fight(1);
  BattleSetup setup = setupOf(fight_type_huodong1, lasting({9001}), waves);
  setup.wall = HeroData::createWithCard(lasting({kWall}).card_list(0));
  setup.treasure = make<MagicKeyData>(makeTreasure(tables, 40001, 10, 20));
  start(setup);
  const auto strikes = [](Camp camp) {
    const MagicKey* key = teams().treasure(camp);
    // A side without a treasure has a null key, as the enemy does in the first and last wave.
    return key && key->currentSkill;
  };
  for (int wave = 0; wave < 3; ++wave) {
    ASSERT_TRUE(runUntil(ZhanDouState));
    if (wave == 1) EXPECT_TRUE(runUntil([&] { return strikes(CAMP_ENEMY); }, 30));
    // The wave falls in the middle of its swing.
    ASSERT_TRUE(runUntil([&] { return strikes(CAMP_FRIEND); }, 30)) << wave;
    fell(enemy());
  }
}

TEST_F(Driver, WalksThroughAWaveThatHasFallenInEarlierBattles) {
  const MsgCommTeam wave = team({kMonster}, 1);
  BattleSetup setup = setupOf(fight_type_xianMengFuBen, lasting({9001}), {wave, wave});
  // An HP of 0 marks the first wave as fallen already, and the second has 1 HP left. The battle
  // must pass through the empty round and end in round 1, counted from 0.
  setup.level.enemyStarts[0] = {{0, 0}};
  setup.level.enemyStarts[1] = {{0, 1}};
  start(setup);
  EXPECT_TRUE(fightToTheEnd());
  EXPECT_EQ(battle().currentRound, 1);
}

TEST_F(Driver, AuxCardsJoinInTheLastRoundOfANewPlayer) {
  for (const bool isNew : {true, false}) {
    BattleSetup setup = byHand(2);
    const MsgCommTeam helpers = team({9003, 9004}, 5);
    setup.level.aux_card_list.assign(helpers.card_list().begin(), helpers.card_list().end());
    setup.inForcedGuides = isNew;
    start(setup);
    ASSERT_TRUE(runUntil(ZhanDouState));
    // Time enough for the helpers to turn up too early: in the first round there must still be two
    // cards, whether the player is new or not.
    stage.seconds(2);
    EXPECT_EQ(teams().readyForFightArray.size(), 2u);
    fell(enemy());
    ASSERT_TRUE(runUntil(GuoChangState) && runUntil(ZhanDouState));
    stage.seconds(10);
    ASSERT_EQ(teams().readyForFightArray.size(), isNew ? 4u : 2u);
    EXPECT_GT(teams().readyForFightArray.back()->combatShangHai, 0);
  }
}

TEST_F(Driver, TheOpeningFightPlaysItsWholeScript) {
  GameData& tables = GameData::getInstance();
  BattleSetup setup = setupOf(fight_type_guideStart, {}, openingEnemies(tables));
  for (int round = 0; round < kOpeningRounds; ++round) {
    setup.guideTeams.push_back(openingHeroes(tables, round));
  }
  setup.guideStep = ForceType_startFight;
  start(setup, &seen);
  fightToTheEnd();
  // The match is exact, so a plot that is left out, repeated or out of turn fails the test.
  // Watcher ends each plot at once, as `holds` is not set.
  EXPECT_THAT(seen.plots, ElementsAre(101, 102, 103, 104, 105, 106, 107, 108, 109, 110, 111));
  EXPECT_EQ(seen.combined, 4);
}

TEST_F(Driver, TheBarsOfTheOpeningFightFollowItsWords) {
  GameData& tables = GameData::getInstance();
  const std::vector<MsgCommTeam> enemies = openingEnemies(tables);
  BattleSetup setup = setupOf(fight_type_guideStart, {}, enemies);
  for (int round = 0; round < kOpeningRounds; ++round) {
    setup.guideTeams.push_back(openingHeroes(tables, round));
  }
  setup.level.setSummonInfo(summonsOf(tables, setup.guideTeams, enemies));
  setup.guideStep = ForceType_startFight;

  // In percent: the giant, and the heroes on average; nobody falls.
  std::map<int, std::pair<double, double>> health;
  seen.told = [&](int plot) {
    double sum = 0, count = 0;
    for (const FightHero* hero : teams().readyForFightArray) {
      // Summoned fighters would distort the heroes' average, and they are free to fall.
      if (hero->isSummonObject()) continue;
      EXPECT_GT(hero->getHp(), 0) << hero->getObjectId() << " at plot " << plot;
      const float place = hero->getFootPoint().x - screenPoint(0, 0).x;
      EXPECT_TRUE(place > 100 && place < kWorldSize.width - 100) << place << " at plot " << plot;
      sum += hero->getHpPercentage();
      ++count;
    }
    health[plot] = {enemy().getHpPercentage(), sum / count};
  };
  start(setup, &seen);
  fightToTheEnd();
  EXPECT_LT(health[103].first, 60);   // he is caught
  EXPECT_GT(health[104].first, 90);   // his wounds have closed
  EXPECT_LT(health[105].second, 60);  // the heroes fall back
  EXPECT_GT(health[107].first, 50);   // no blade can hurt him
  EXPECT_LT(health[111].first, 30);   // he will not go alone
  // With the line before, this leaves a window from 5 to 30: the giant is nearly beaten but still
  // standing when the last plot begins.
  EXPECT_GT(health[111].first, 5);
}

TEST_F(Driver, AnArenaFightIsTheSameAtEverySpeedAndAsItsRecording) {
  MsgFightRecordData recording;
  *recording.mutable_left_comm_team() = team({9001, 9004, 9009, 9023, 9025}, 40);
  *recording.mutable_right_comm_team() = team({9002, 9012, 9026, 9029, 9031}, 40);
  GameData& tables = GameData::getInstance();
  *recording.mutable_left_comm_team()->add_trump_list() = makeTreasure(tables, 40001, 10, 20);
  *recording.mutable_summon_card_info() =
      summonsOf(tables, recording.left_comm_team(), recording.right_comm_team());
  // The fixed seed makes the fights comparable: first the fight itself, then two replays of the
  // same recording.
  recording.set_rand_seed(543210);
  BattleSetup fight = BattleSetup::ofRecording(recording);
  fight.level.levelType = fight_type_jingji;
  start(fight);
  fightToTheEnd();
  const std::vector<double> fought = outcome();

  for (const int speed : {1, 2}) {
    BattleSetup replay = BattleSetup::ofRecording(recording);
    replay.speed = speed;
    FightLogicManager& loading = FightLogicManager::prepare(replay);
    for (const int card : loading.cardsToLoad()) loading.loadCard(card);
    stage.director.replaceScene(loading.buildScene());
    stage.seconds(4.1);
    // Changes the speed in mid-fight, from 1 to 2 in one pass and from 2 to 1 in the other, so the
    // switch must not alter the course either.
    battle().setSpeed(3 - speed);
    fightToTheEnd();
    // The doubles are compared exactly. A fight whose steps depended on the speed would already
    // differ in the last digits of HP or time.
    EXPECT_EQ(outcome(), fought) << speed;
  }
}

TEST_F(Driver, VerifiesTheTenLargestHitsOfCardsButNotOfSummons) {
  start(byHand());
  own(0).m_hurtRecordToSeverTable = {5, 12, 1, 9, 3, 11, 7, 2, 10, 4, 8, 6};
  own(1).m_hurtRecordToSeverTable = {99};
  own(1).isZhaoHuan = true;
  std::vector<int> hits;
  for (const auto& hit : teams().getVerifyData().cards) hits.push_back(hit.harm);
  // Of the twelve hits of the first card the ten largest remain, in falling order, and 2 and 1
  // drop out. The 99 would lead the list if the summoned fighter counted.
  EXPECT_THAT(hits, ElementsAre(12, 11, 10, 9, 8, 7, 6, 5, 4, 3));
}

TEST_F(Driver, CardsThatTheServerHasPaidGetNoExperienceAgain) {
  BattleSetup setup = byHand();
  setup.level.experience = 5;
  for (const Ref<HeroData>& card : setup.cards) card->JingYanShenJi = 100;
  start(setup).takeResult(true);
  // Written between the result and the payment, as an answer from the server would be.
  // giveExperience() has to leave this 7 alone, while the untouched card ends with the level's 5.
  setup.cards[1]->JingYan = 7;
  battle().giveExperience();
  EXPECT_EQ(setup.cards[0]->JingYan, 5);
  EXPECT_EQ(setup.cards[1]->JingYan, 7);
}

}  // namespace
}  // namespace plorx
