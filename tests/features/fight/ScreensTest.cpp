/*
 * Runs whole battles on a test stage and checks what the player sees and hears: the controls of
 * each fight type, clock, pause, close-ups, music, heads, chests, floating numbers and result
 * pages. Most tests prepare a setup, go through the loading scene until the fighting begins, then
 * force damage, a full skill or a result and read nodes by their layout names. Others build a
 * single layer straight from a prepared battle. The manager, the player's role and Art are shared,
 * so the fixture sets them up before each test and releases the battle before the stage is
 * cleared.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/MagicKey.h"
#include "battle/scene/GameLayer.h"
#include "cardmaker/CardMaker.h"
#include "engine/art/Art.h"
#include "engine/controls/ProgressBar.h"
#include "engine/layout/LayoutLoader.h"
#include "features/arena/Arena.h"
#include "features/arena/FightRecordData.h"
#include "features/fight/FightScene.h"
#include "features/fight/hud/GameUILayer.h"
#include "features/fight/result/ArenaVictoryLayer.h"
#include "features/fight/result/DataStatistics.h"
#include "features/fight/result/VictoryLayer.h"
#include "msgcomm.pb.h"
#include "msgfightrecord.pb.h"
#include "names/audio_sys.h"
#include "names/originalRes_background.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Texts.h"
#include "support/PlayerFixture.h"
#include "support/RecordingSound.h"
#include "support/SourceFiles.h"
#include "tables/columns/States.h"
#include "tables/ForceType.h"
#include "tables/GameData.h"
#include "tables/PictureNames.h"
#include "ui/ReturnKeys.h"
#include "widgets/icons/HeadIcon.h"

namespace plorx {
namespace {

constexpr int kMonster = 1100101, kWall = 10170, kProtagonist = 1, kGid = 7;

// A separate base listed first, so that the files Art points to are there before the stage and
// remain until it is gone.
struct Files {
  SourceFiles files;
};

class FightScreens : public Files, public PlayerTest {
 protected:
  FightScreens() {
    Art::get().setFiles(&files);
    LayoutLoader::get().setTexts(findText);
    GameRole::getRole().teamLevel = 60;
    // The same gid is written on the cards below, which makes them the player's own; the victory
    // page leaves out cards with another.
    GameRole::getRole().gid = kGid;
  }
  ~FightScreens() override {
    // The battle goes first and a frame is run without it, before the screens are taken away.
    FightLogicManager::releaseFightLogicManager();
    stage.frames();
    stage.director.clearStage();  // screens may ask any manager while they leave
    EXPECT_THAT(stage.errors, testing::IsEmpty());
  }

  // Nobody falls in these battles unless the test sees to it.
  static BattleSetup setupOf(int type, const std::vector<int>& own = {9001, 9002}) {
    const auto cards = [](const std::vector<int>& units) {
      MsgCommTeam team = makeTeam(GameData::getInstance(), units, 10);
      for (MsgCardUnit& card : *team.mutable_card_list()) {
        card.set_role_gid(kGid);
        MsgAttrUnit& hp = *card.mutable_attr_list()->add_key_value();
        hp.set_attr_key(ENM_ATTR_HP);
        // A million HP outlasts any ordinary blow, so tests that want a death deal 2,000,000.
        hp.set_attr_value(1'000'000);
      }
      return team;
    };
    BattleSetup setup =
        BattleSetup::against(static_cast<FightType>(type), cards({kMonster}), res::cj_001);
    setup.setTeam(cards(own));
    setup.wall = HeroData::createWithCard(cards({kWall}).card_list(0));
    // A fixed seed, so that chance plays out alike in each run.
    setup.seed = 1;
    return setup;
  }

  // Through the loading scene, until the fighting begins.
  FightLogicManager& enter(const BattleSetup& setup) {
    // The battle has to be prepared first, since the loading scene is given no setup of its own.
    FightLogicManager& battle = FightLogicManager::prepare(setup);
    loadFightScene();
    for (int i = 0; i < 3000 && battle.getGameState() != ZhanDouState; ++i) stage.frames();
    // Tells a battle that got stuck within the 3000 frames from one that has begun.
    EXPECT_EQ(battle.getGameState(), ZhanDouState);
    return battle;
  }

  View scene() { return View(*stage.director.runningScene()); }
  // Valid for the current battle only; entering another replaces the fighters. A place that does
  // not exist throws.
  static FightHero& own(size_t place) {
    return *FightLogicManager::getInstance().getTeamManager().readyForFightArray.at(place);
  }
};

TEST_F(FightScreens, EachFightTypeShowsItsOwnControls) {
  // Pairs a layout name with a short word. The words are joined in this order, so the expected
  // strings below must keep to it.
  const std::pair<const char*, const char*> kControls[] = {
      {"Button_3", "pause"},   {"Text_1_0", "round"},       {"Image_146", "box"},
      {"Image_35", "gold"},    {"btn_auto", "auto"},        {"suotou_img", "locked"},
      {"Button_2", "speed"},   {"Panel_fulu", "rune"},      {"player_info", "plates"},
      {"btn_tiaoguo", "skip"}, {"BtnCombinedSkill", "both"}};
  const auto controlsOf = [&](const BattleSetup& setup) {
    const Ref<GameUILayer> hud = make<GameUILayer>(FightLogicManager::prepare(setup));
    std::string shown;
    for (const auto& [node, word] : kControls) {
      // A control that the layout lacks counts the same as a hidden one.
      if (const View control = hud->ui.find(node); control && control->shown()) {
        shown += (shown.empty() ? "" : " ") + std::string(word);
      }
    }
    return shown;
  };
  const std::pair<std::vector<int>, const char*> cases[] = {
      {{1, 2, 4, 5, 9, 18}, "pause round box gold auto speed rune"},
      {{3}, "round box gold auto speed"},
      {{6}, "auto locked speed plates"},
      {{7}, "auto locked speed plates skip"},
      {{8}, "pause round box auto speed rune skip"},
      {{10}, "auto speed plates"},
      {{11, 19}, "round auto speed rune"},
      {{12, 13, 15}, "auto speed rune plates"},
      {{14}, "round rune skip"},
      {{16, 17}, "round auto speed"},
  };
  for (const auto& [types, controls] : cases) {
    for (const int type : types) EXPECT_EQ(controlsOf(setupOf(type)), controls) << "type " << type;
  }
  // Flags of the setup can override the fight type: an endless defence shows no gold, and the
  // guided step with closed runes shows neither the pause nor the rune.
  BattleSetup endless = setupOf(fight_type_huodong1), guided = setupOf(fight_type_huodong2);
  endless.level.endlessDefense = true;
  EXPECT_EQ(controlsOf(endless), "pause round box auto speed rune");
  guided.guideStep = ForceType_nvwa;
  guided.runesOpen = false;
  EXPECT_EQ(controlsOf(guided), "round box gold auto speed");
}

TEST_F(FightScreens, TheClockShowsTheFirstWavesLimitWhileTheCurtainOpens) {
  BattleSetup setup = setupOf(fight_type_normal);
  // The limits differ so that the wrong wave would be noticed: 65 seconds read 01:05, while the
  // second wave would read 00:30.
  setup.level.timeLimits = {65, 30};
  FightLogicManager& battle = FightLogicManager::prepare(setup);
  loadFightScene();
  // Collects every text that the clock had on the way, so even a single frame with another value
  // fails the test.
  std::set<std::string> shown;
  for (int i = 0; i < 3000 && battle.getGameState() != RuChangState; ++i) {
    if (const View hud = scene().find("GameUILayer")) shown.insert(hud["Text_1"].text());
    stage.frames();
  }
  EXPECT_EQ(battle.getGameState(), RuChangState);
  shown.erase("");  // the frame that builds the scene
  EXPECT_THAT(shown, testing::ElementsAre("01:05"));
}

TEST_F(FightScreens, APauseHoldsACloseUpAndAllElse) {
  FightLogicManager& battle = enter(setupOf(fight_type_normal));
  stage.seconds(4);
  battle.getTeamManager().setHeroSkillFullWithId(9001);
  // A skill may be refused at first, so it is tried again on each frame until it is accepted.
  // Three more frames then put the pause in the middle of the close-up.
  for (int i = 0; i < 600 && !battle.releaseActiveSkill(9001); ++i) stage.frames();
  stage.frames(3);
  ReturnKeys::getInstance().excuteReturn();
  // Clock, HP on both sides and the banner's place together: if any of them went on during the
  // pause, the tuples would differ.
  const auto state = [&] {
    return std::tuple(scene()["GameUILayer"]["Text_1"].text(), own(0).getHp(), own(1).getHp(),
                      battle.getTeamManager().MyEnemyArray.at(0)->getHp(),
                      scene()["banner"]->position().x);
  };
  const auto paused = state();
  stage.seconds(5);
  EXPECT_EQ(state(), paused);

  // The same return key ends the pause. The banner must then finish and leave, and the time scale
  // must be back at its initial value.
  ReturnKeys::getInstance().excuteReturn();
  stage.seconds(5);
  EXPECT_FALSE(scene().find("banner"));
  EXPECT_NE(scene()["GameUILayer"]["Text_1"].text(), std::get<0>(paused));
  EXPECT_EQ(stage.director.timeScale(), INIT_TIMESACLE);
}

TEST_F(FightScreens, AVictoryDuringACloseUpRunsInRealTimeAndKeepsTheVolume) {
  QKAudioManager::sharedAudioManager().btSetMusicValue(0.7);
  BattleSetup setup = setupOf(fight_type_tower);  // it reports nothing
  // Double speed together with a close-up gives two reasons for a changed time scale; the result
  // has to undo both and return to 1.
  setup.speed = 2;
  FightLogicManager& battle = enter(setup);
  stage.seconds(3);
  battle.getTeamManager().setHeroSkillFullWithId(9001);
  for (int i = 0; i < 600 && !battle.releaseActiveSkill(9001); ++i) stage.frames();
  stage.frames(3);
  ASSERT_TRUE(scene().find("banner"));
  // Forces the result while the banner is still up, which the assertion above makes sure of.
  battle.takeResult(true);
  stage.seconds(3);
  EXPECT_TRUE(scene().find("VictoryLayer"));
  EXPECT_FALSE(scene().find("banner"));
  EXPECT_EQ(stage.director.timeScale(), 1);
  EXPECT_NEAR(QKAudioManager().getMusicValue(), 0.7, 0.001);  // as the next start reads it
}

TEST_F(FightScreens, ABattleBringsItsMusicOrKeepsWhatIsHeard) {
  auto& sound = FreshClient::use<RecordingSound>(client.platform.sound);
  const std::string folder = "audio/background/", calm = folder + "music001.mp3";
  struct Case {
    FightType type;
    std::string own;
  };
  // An empty name means that the type brings no music. Each setup names music006 as its level
  // music, but only the normal fight plays it; the cave has its own track.
  for (const Case& each :
       {Case{fight_type_normal, "music006.mp3"}, Case{fight_type_cave, "music003.mp3"},
        Case{fight_type_huodong2, ""}, Case{fight_type_ldxm_wall, ""}}) {
    SCOPED_TRACE(each.type);
    BattleSetup setup = setupOf(each.type);
    setup.level.levelMusic = "music006.mp3";
    for (const bool fromCity : {true, false}) {  // else from a result, after which nothing plays
      sound.music = fromCity ? calm : "";
      sound.tracks.clear();
      enter(setup);
      EXPECT_EQ(sound.music, each.own.empty() ? calm : folder + each.own);
      // Nothing is started if the calm track already plays and the battle has none of its own.
      // After silence the calm track is started once, and a battle's own music is started once in
      // either case.
      EXPECT_EQ(sound.tracks.size(), each.own.empty() && fromCity ? 0u : 1u);
    }
  }
}

TEST_F(FightScreens, TheWallsRumblingRestsInAPauseAndEndsWithTheBattle) {
  auto& sound = FreshClient::use<RecordingSound>(client.platform.sound);
  FightLogicManager& battle = enter(setupOf(fight_type_huodong1));
  // Takes 60 percent of the wall's HP in one blow, which is enough to start the rumbling.
  battle.wall->heroDamage({.hurt = 0.6 * battle.wall->getObjectAttr(ENM_ATTR_HP)});
  const auto rumbles = [&] {
    return std::ranges::any_of(sound.playing, [](const auto& playing) {
      return playing.second == "audio/effect/chengqiang1.mp3";
    });
  };
  EXPECT_TRUE(rumbles());
  // The first return pauses and the second resumes, so the sound has to stop and then start again
  // by itself.
  ReturnKeys::getInstance().excuteReturn();
  EXPECT_FALSE(rumbles());
  ReturnKeys::getInstance().excuteReturn();
  EXPECT_TRUE(rumbles());
  battle.takeResult(true);
  EXPECT_FALSE(rumbles());
}

TEST_F(FightScreens, AResultsFanfareEndsWithItsPage) {
  auto& sound = FreshClient::use<RecordingSound>(client.platform.sound);
  enter(setupOf(fight_type_tower)).takeResult(true);
  stage.frames(3);
  const auto plays = [&](std::string_view file) {
    return std::ranges::any_of(sound.playing, [&](const auto& one) { return one.second == file; });
  };
  EXPECT_TRUE(plays(res::win_mp3));
  // Replacing the scene removes the result page, and its sound must not play on over the next one.
  stage.director.replaceScene(make<Scene>());
  stage.frames(2);
  EXPECT_FALSE(plays(res::win_mp3));
}

TEST_F(FightScreens, HeadsFollowTheirCardsFromTheRight) {
  enter(setupOf(fight_type_normal));
  // The last child of the row is the head on the right, and it belongs to the first card.
  const View row = scene()["skill_icon_pos"], right(*row->children().back());
  ASSERT_EQ(row->children().size(), 2u);
  EXPECT_EQ(right["skill_head"]->tag(), own(0).getObjectId());
  EXPECT_EQ(right->position().x, 52.5f);
  // Twice the HP of the card, so it dies: its bar goes to 0 and its head turns grey while the
  // other head keeps its colour.
  own(0).health().heroDamage({.hurt = 2'000'000});
  stage.seconds(1);
  EXPECT_EQ(right["LoadingBar_xuetiao1"].as<ProgressBar>().percent(), 0);
  EXPECT_TRUE(right["Image_9"]->grey());
  EXPECT_FALSE(View(*row->children().front())["Image_9"]->grey());
}

TEST_F(FightScreens, HeadsGlowInEachRoundWhileTheyCanBeTapped) {
  constexpr int kHelper = 9007;  // his skill wants no enemy
  BattleSetup setup = setupOf(fight_type_normal, {kHelper});
  setup.level.monster_list_.push_back(setup.level.monster_list_.front());
  setup.level.totalRound = 2;
  // The second wave has just 5 seconds. The first round ends by a blow and the second by the
  // clock, so both ways of ending are covered.
  setup.level.timeLimits = {60, 5};
  FightLogicManager& battle = enter(setup);
  const View glow = scene()["NuqiGaoLiang"];
  for (const bool lastBlow : {true, false}) {
    SCOPED_TRACE(lastBlow);
    for (int i = 0; i < 3000 && battle.getGameState() != ZhanDouState; ++i) stage.frames();
    battle.getTeamManager().setHeroSkillFullWithId(kHelper);
    // Waits for a moment when the card stands idle and its head glows, for at most 240 frames; if
    // none comes, the check after the loop fails.
    const auto rests = [&] { return own(0).isKaPaiState(KaPaiDaiJiState) && glow->visible(); };
    for (int i = 0; i < 240 && !rests(); ++i) stage.frames();
    EXPECT_TRUE(glow->visible());
    if (lastBlow) battle.getTeamManager().MyEnemyArray.at(0)->heroDamage({.hurt = 2'000'000});
    while (battle.getGameState() == ZhanDouState) stage.frames();
    stage.frames();
    // A whole second's worth of frames is checked one by one, since a glow that came back for a
    // single frame would be missed by one look at the end.
    for (int i = 0; i < 60; ++i, stage.frames()) EXPECT_FALSE(glow->visible()) << i;
  }
}

TEST_F(FightScreens, AChestIsTappedThroughTheHudAndCounted) {
  BattleSetup setup = setupOf(fight_type_normal);
  MsgItemUnit& drop = setup.level.item_list_.emplace_back();
  drop.set_item_id(22002);
  drop.set_item_num(1);
  FightLogicManager& battle = enter(setup);
  // The only enemy falls, and the item added to the level is what its chest holds.
  battle.getTeamManager().MyEnemyArray.at(0)->health().heroDamage({.hurt = 2'000'000});
  for (int i = 0; i < 600 && !scene().find("drop_box"); ++i) stage.frames();
  const View chest = scene()["drop_box"];
  // The tap is aimed at the chest's place on the screen, so it has to get past the controls lying
  // above the battle.
  stage.tap(chest->convertToWorldSpace({}));
  stage.frames();
  // A tapped chest moves to the front layer at once; the counter follows later, when the three
  // seconds are over.
  EXPECT_EQ(chest->parent(), &battle.front());
  stage.seconds(3);
  EXPECT_EQ(scene()["Text_1_0_0_0"].text(), "1");
}

TEST_F(FightScreens, OnlyTheOwnWallInDangerRaisesTheAlarmAndItStays) {
  for (const FightType type : {fight_type_huodong1, fight_type_ldxm_wall}) {
    FightHero& wall = *enter(setupOf(type)).wall;
    // Sets the HP directly and allows two frames for the display to follow. The answer is whether
    // anything hangs on the danger node.
    const auto alarmAt = [&](double percent) {
      wall.setHp(wall.getObjectAttr(ENM_ATTR_HP) * percent / 100);
      stage.frames(2);
      return !scene()["danger"]->children().empty();
    };
    EXPECT_FALSE(alarmAt(21));
    // The alarm starts somewhere between 21 and 19 percent, for the player's own wall alone. At 80
    // percent it is still there, although the bar has followed the wall up again.
    EXPECT_EQ(alarmAt(19), type == fight_type_huodong1);
    EXPECT_EQ(alarmAt(80), type == fight_type_huodong1);
    EXPECT_NEAR(scene()["LoadingBar_chengqiang"].as<ProgressBar>().percent(), 80, 1);
  }
}

TEST_F(FightScreens, NumbersOfOneMomentAndPlaceStandApart) {
  FightLogicManager& battle = enter(setupOf(fight_type_normal));
  const auto say = [&](const FightHero& over, const std::string& number) {
    battle.screen().piaoZi(over, number, "hong", {300, 300}, {300, 400}, 1);
  };
  for (const FightHero* fighter : battle.getTeamManager().everybody()) {
    // Both numbers get the same start, end and moment for each fighter, so without spreading they
    // would cover each other.
    for (const char* number : {"-771", "-772"}) say(*fighter, number);
  }
  std::set<std::pair<float, float>> places;
  for (const Ref<Node>& node : battle.gameLayer().getBackground().children()) {
    if (node->shownText().starts_with("-77")) {
      places.emplace(node->position().x, node->position().y);
    }
  }
  // The set keeps equal places once, so any two numbers on one spot would make it smaller than two
  // for each fighter.
  EXPECT_EQ(places.size(), 2 * battle.getTeamManager().everybody().size());
}

// Blows of one skill count together, and so do those that come while there is no room.
TEST_F(FightScreens, TwoWordsStandOverAFighterAndTheOthersFollowAsOne) {
  FightLogicManager& battle = enter(setupOf(fight_type_normal));
  const FightHero& fighter = *battle.getTeamManager().readyForFightArray[0];
  const auto shown = [&] {
    std::vector<std::string> numbers;
    for (const Ref<Node>& node : battle.gameLayer().getBackground().children()) {
      if (node->shownText().starts_with("+9")) numbers.push_back(node->shownText());
    }
    return numbers;
  };
  // The first word stands alone. The two blows of 45001 add up to 90002 in the second, and with no
  // room left the last three wait and come as 30001 + 30002 + 30003 = 90006. The sums all begin
  // with +9, which is what the filter looks for.
  for (const char* number : {"+90001", "+45001", "+45001", "+30001", "+30002", "+30003"}) {
    battle.screen().piaoZi(fighter, number, "huang", {300, 300}, {300, 400}, 1);
  }
  EXPECT_THAT(shown(), testing::ElementsAre("+90001", "+90002"));
  // By now the first two words have gone, and the one that waited has taken their place.
  stage.seconds(1.2);
  EXPECT_THAT(shown(), testing::ElementsAre("+90006"));
  stage.seconds(1.2);
  EXPECT_THAT(shown(), testing::IsEmpty());
}

TEST_F(FightScreens, ACureThatCuresNothingIsNotShown) {
  FightLogicManager& battle = enter(setupOf(fight_type_normal));
  const FightHero& fighter = *battle.getTeamManager().readyForFightArray[0];
  const auto& onMap = battle.gameLayer().getBackground().children();
  for (const char* number : {"+0", "+10"}) {
    battle.screen().piaoZi(fighter, number, "lv", {300, 300}, {300, 400}, 1);
    // The comparison yields 0 or 1, which is the count wanted: no node for +0 and one for +10. The
    // std::string makes it compare the text and not the pointers.
    EXPECT_EQ(std::ranges::count(onMap, number, &Node::shownText), number == std::string("+10"));
  }
}

TEST_F(FightScreens, ANumberKeepsItsColourThroughASpotlight) {
  FightLogicManager& battle = enter(setupOf(fight_type_normal));
  battle.screen().piaoZi(*battle.getTeamManager().readyForFightArray[0], "+77", "lv", {}, {}, 1);
  const auto& onMap = battle.gameLayer().getBackground().children();
  const Ref<Node> number = *std::ranges::find(onMap, "+77", &Node::shownText);
  // Copied before the layer is darkened, because the node's own colour is what might change.
  const Color green = number->color();
  battle.gameLayer().darken(battle.gameLayer());
  stage.seconds(0.2);
  EXPECT_EQ(number->color(), green);
}

TEST_F(FightScreens, ATreasureThatOutdidEveryCardShowsByHowMuch) {
  BattleSetup setup = setupOf(fight_type_normal);
  setup.treasure = make<MagicKeyData>(makeTreasure(GameData::getInstance(), 40001, 10, 20));
  const TeamManager& teams = enter(setup).getTeamManager();
  own(0).combatShangHai = 1000;
  own(1).combatShangHai = 800;
  teams.treasure(CAMP_FRIEND)->combatShangHai = 1500;
  const Ref<DataStatistics> statistics = make<DataStatistics>(teams);
  // The best card sets the scale: 800 of 1000 is 80 percent. The treasure's 1500 fills its bar to
  // 100, and the 500 beyond the best card show as a surplus of 50.
  const std::pair<float, float> expected[] = {{100, 0}, {80, 0}, {100, 50}};
  for (int row = 1; const auto& [bar, surplus] : expected) {
    const View shown = statistics->ui.at("FileNode_", row++);
    EXPECT_EQ(shown["LoadingBar_1"].as<ProgressBar>().percent(), bar) << row;
    EXPECT_EQ(shown["surplus"].as<ProgressBar>().percent(), surplus) << row;
    EXPECT_EQ(shown["surplus"]->visible(), surplus > 0) << row;
  }
}

TEST_F(FightScreens, TheVictoryListsOwnCardsProtagonistFirstAndClosesUpItsBonuses) {
  BattleSetup setup = setupOf(fight_type_normal, {9001, 9002, kProtagonist, 9003});
  GameRole::getRole().zhujue = setup.cards[2];
  // A card with another gid is a borrowed one here: it fights but must be missing from the list,
  // so 9002 does not appear among the heads.
  setup.cards[1]->gid = kGid + 1;
  setup.level.attrGold = 25;
  setup.level.trumpExp = 10;
  FightLogicManager& battle = FightLogicManager::prepare(setup);
  battle.takeResult(true);
  const Ref<VictoryLayer> victory = make<VictoryLayer>(battle);
  const View ui = victory->ui;

  // Hidden rows are skipped, since the layout has more rows than there are cards to show.
  std::vector<int> heads;
  for (const View& row : ui.all("HeadNode_")) {
    if (!row->visible()) continue;
    heads.push_back(View(*row["touxiangweizhi"]->children().at(0)).as<HeadIcon>().getHeadID());
  }
  EXPECT_THAT(heads, testing::ElementsAre(kProtagonist, 9001, 9003));

  // Only gold and trumpExp are set, so the second and fifth bonuses remain. They move up into the
  // free places: the second to that of the first, the fifth to the left of the third. A trumpExp
  // of 10 is shown as 1%.
  EXPECT_FALSE(ui["Image_right_add1"]->visible());
  EXPECT_EQ(ui["Image_right_add2"]->position(), ui["Image_right_add1"]->position());
  EXPECT_LT(ui["Image_right_add5"]->position().x, ui["Image_right_add3"]->position().x);
  EXPECT_EQ(ui["Panel_tanchuang_2"]["Text_1_0_0"].text(), "+25");
  EXPECT_EQ(ui["Panel_tanchuang_5"]["Text_1_0_0"].text(), "1%");
}

TEST_F(FightScreens, AVictoryCountsOnlyWhatItHasBrought) {
  // Gold is left unset in both rounds and stays hidden, while the experience nodes must follow the
  // amount: hidden at 0 and visible at 12.
  for (const int gained : {0, 12}) {
    BattleSetup setup = setupOf(fight_type_normal);
    setup.level.experience = setup.level.power = gained;
    FightLogicManager& battle = FightLogicManager::prepare(setup);
    battle.takeResult(true);
    const Ref<VictoryLayer> victory = make<VictoryLayer>(battle);
    const View ui = victory->ui;
    EXPECT_FALSE(ui["Text_gold"]->visible());
    for (const View& shown : {ui["Text_exp"], ui["exp_icon"], ui.at("HeadNode_", 1)["Panel_Exp"]}) {
      EXPECT_EQ(shown->visible(), gained > 0);
    }
  }
}

TEST_F(FightScreens, AnArenaResultFetchesTheRecordingThatItLacks) {
  addArenaRoutes(QKMessage::sharedMessage());
  FightLogicManager& battle = FightLogicManager::prepare(setupOf(fight_type_jingji));
  battle.takeResult(true);
  // Leaves the page with a key but without the recording itself, so the replay button has to ask
  // for it.
  FightRecordData::getInstance().isHaveVideo("abc");
  const Ref<ArenaVictoryLayer> victory = make<ArenaVictoryLayer>(battle);
  stage.scene().addChild(victory);
  stage.seconds(2);
  // Takes away anything sent earlier, so that the request checked below comes from the tap.
  newRequest();
  stage.tap(victory->ui["Btn_replayvedio"].node());
  stage.seconds(0.5);
  EXPECT_THAT(newRequest(), testing::HasSubstr("record_key: \"abc\""));
  // Kept for comparison only and never dereferenced, as this scene may be gone once the replay has
  // started.
  const Scene* result = stage.director.runningScene();
  answer<MsgAnsFightRecord>(msgType_FightRecord, "opt: 1 record_data { rand_seed: 2 }");
  stage.frames(3);
  EXPECT_NE(stage.director.runningScene(), result);
}

TEST_F(FightScreens, EveryCaptionOfAStateHasWords) {
  GameData& tables = GameData::getInstance();
  const QKCSVFile& states = tables.getStatusCSVFile();
  for (int row = 0; row < states.getRows(); ++row) {
    const std::string name = states.getRowData(row)->text(STATE_PiaoZi_1);
    // These names stand for no worded picture: empty, 0, 99, or a file name that is already
    // complete. Each remaining name must have words in both colours, looked up as qxzl_ + name +
    // lan.png and qxzl_ + name + hong.png.
    if (name.empty() || name == "0" || name == "99" || name.ends_with(".png")) continue;
    for (const char* side : {"lan.png", "hong.png"}) {
      EXPECT_NE(nameOfPicture(tables, "qxzl_" + name + side), "") << name;
    }
  }
}

}  // namespace
}  // namespace plorx
