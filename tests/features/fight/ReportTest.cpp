/*
 * Checks what a finished battle tells the server and which page the answer opens. A test builds a
 * setup, runs the battle until the fighting begins, forces a result and compares the request with
 * its expected text; where needed it then delivers an answer and looks at the page, the dialog or
 * the scene that follows. The result pages are replaced by a recorder. The battle manager is a
 * singleton that holds one battle at a time, so a test that starts several must read it afresh
 * after each start.
 */
#include <gmock/gmock.h>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"
#include "cardmaker/CardMaker.h"
#include "engine/art/Art.h"
#include "engine/controls/Button.h"
#include "features/arena/Arena.h"
#include "features/arena/FightRecordData.h"
#include "features/cave/Cave.h"
#include "features/defense/Defense.h"
#include "features/defense/EventDefenseData.h"
#include "features/explore/ExploreData.h"
#include "features/fairyau/Fairyau.h"
#include "features/fairyau/FairyauNetData.h"
#include "features/fight/Fight.h"
#include "features/fight/ReportingScreen.h"
#include "msgarena.pb.h"
#include "msgcastle.pb.h"
#include "msgcave.pb.h"
#include "msgtrump.pb.h"
#include "names/originalRes_background.h"
#include "net/MsgType.h"
#include "net/NetPopups.h"
#include "player/BattleTeam.h"
#include "player/LevelDataManager.h"
#include "player/TeamSettings.h"
#include "support/PlayerFixture.h"
#include "support/SourceFiles.h"
#include "tables/GameData.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/QKUI.h"

namespace plorx {
namespace {

constexpr int kMonster = 1100101;

// Stands in for the real result pages. The names are appended rather than assigned, so a page
// opened twice would show up as a doubled word.
struct Shown : ReportingScreen {
  void addVictoryLayer() override { opened += "victory"; }
  void addFailLayer() override { opened += "defeat"; }
  std::string opened;
};

// What must outlive the stage.
struct Behind {
  SourceFiles files;
  Shown screen;
};

class Report : public Behind, public PlayerTest {
 protected:
  Report() {
    Art::get().setFiles(&files);
    // Without these routes the answers delivered in the tests would find no handler of their mode.
    for (const auto add : {addArenaRoutes, addCaveRoutes, addDefenseRoutes, addFairyauRoutes}) {
      add(QKMessage::sharedMessage());
    }
  }

  // One card of 500 HP against waves of two monsters, which the server has left with 400 and 300.
  static BattleSetup setupOf(FightType type, size_t waves = 1) {
    const auto cards = [](std::initializer_list<int> units) {
      MsgCommTeam team = makeTeam(GameData::getInstance(), units, 1);
      for (MsgCardUnit& card : *team.mutable_card_list()) {
        MsgAttrUnit& hp = *card.mutable_attr_list()->add_key_value();
        hp.set_attr_key(ENM_ATTR_HP);
        hp.set_attr_value(500);
      }
      return team;
    };
    BattleSetup setup =
        BattleSetup::ofWaves(type, std::vector(waves, cards({kMonster, kMonster})), res::cj_001);
    setup.setTeam(cards({9001}));
    setup.level.chapterID = 1;
    setup.level.levelID = 102;
    // The HP with which places 4 and 5 of the first wave begin. Modes that report damage count it
    // from here and not from the 500 on the cards.
    setup.level.enemyStarts[0] = {{4, 400}, {5, 300}};
    setup.wall = HeroData::createWithCard(cards({10170}).card_list(0));
    setup.rune = {37001, 3};
    // The arena request must carry this number back as rand_seed.
    setup.seed = 77;
    return setup;
  }

  // Ends it as the fight begins: the card has hit for 9, the first enemy has 100 HP left, and a
  // rune has gone where one may.
  std::string end(const BattleSetup& setup, bool won) {
    // Clears the page recorded for the previous battle, as one screen serves all battles of a
    // test.
    screen = {};
    FightLogicManager& battle = startBattle(setup, &screen);
    // The limit on frames keeps a battle that never reaches the fighting from hanging the test.
    for (int i = 0; i < 3000 && battle.getGameState() != ZhanDouState; ++i) stage.frames();
    TeamManager& teams = battle.getTeamManager();
    // These values return in the requests: 9 as harm_hp in the verify data, 250 as the card's
    // angry, and 100 as the HP left to the first enemy.
    teams.readyForFightArray.at(0)->m_hurtRecordToSeverTable = {9};
    teams.readyForFightArray.at(0)->getZhuDongJi()->setSkillTime(250);
    teams.MyEnemyArray.at(0)->setHp(100);
    if (battle.levelType == fight_type_ldxm_wall) battle.wall->setHp(150);
    battle.shiFangFuLuDongHua();
    // Drops what was sent while the battle was starting, so that the request returned is the one
    // made by takeResult. The string is empty for a mode that reports nothing.
    socket().sent.clear();
    battle.takeResult(won);
    return newRequest();
  }

  // Looks at the topmost child of the scene and gives null if that is something else. The scene
  // must have at least one child.
  CommonDialogLayer* dialog() const {
    return dynamic_cast<CommonDialogLayer*>(stage.scene().children().back().get());
  }
};

TEST_F(Report, EachModeTellsItsOwn) {
  const std::string verify =
      " verify_data { obj_id: 1 card_harm_list { card_id: 9001 harm_hp: 9 } }";
  const std::string rune = "{ item_id: 37001 item_type: 10 item_num: 1 }";
  const auto monster = [](int id, int hp, int index) {
    return fmt::format(" monster_team {{ id: {} hp: {} index: {} }}", id, hp, index);
  };
  // Damage dealt and not HP left: the enemy in place 4 went from 400 to 100, which makes 300, and
  // the one in place 5 kept its 300, which makes 0.
  const std::string losses = monster(kMonster, 300, 4) + monster(kMonster, 0, 5);
  // Changes one copy of the common setup, so that a case names just the field in which it differs.
  const auto as = [](FightType type, auto change, size_t waves = 1) {
    BattleSetup setup = setupOf(type, waves);
    change(setup.level);
    return setup;
  };
  // Comes back as num: 2 in the 1026 request.
  EventDefenseData::getInstance().DifficultLevel = 2;
  // Each request starts with the number of its message type. The wall also counts from the start
  // of place 4: 400 - 150 = 250. When a second wave is still to come, a single entry of zero
  // damage at index 0 is sent. An empty request marks a mode that reports nothing.
  const struct {
    BattleSetup setup;
    bool won;
    std::string request;
  } cases[] = {
      {setupOf(fight_type_normal), true,
       "1016 gid: 0 opt: 3 section_id: 102 section_info { fight_result: 1 charm_list " + rune +
           " star_count: 3 }" + verify},
      {setupOf(fight_type_elite), false,
       "1016 gid: 0 opt: 3 section_id: 102 section_info { fight_result: 0 charm_list " + rune +
           " }"},
      {setupOf(fight_type_huodong1), true,
       "1026 gid: 0 opt: 5 num: 2 event_result { result: 1 item_unit " + rune + " }" + verify},
      {as(fight_type_huodong1, [](LevelData& level) { level.endlessDefense = true; }), false,
       "1068 gid: 0 opt: 6 result { result: 0 item_unit " + rune + " kill_num: 0 }" + verify},
      {setupOf(fight_type_huodong2), false,
       "1033 gid: 0 opt: 4 type: 0 atk_info { fight_result: 0 }"},
      {setupOf(fight_type_huodong3), false,
       "1035 gid: 0 opt: 4 fight { result: 0 item_unit " + rune +
           " matrix_hp_list { id: 9001 hp: 500 afterhp: 500 angry: 250 }"
           " enemy_status_list { id: 1100101 afterhp: 100 angry: 0 }"
           " enemy_status_list { id: 1100101 afterhp: 300 angry: 0 } }"},
      {setupOf(fight_type_jingji), false,
       "1022 gid: 0 opt: 4 atk_info { gid: 0 result: 0 } rand_seed: 77"},
      {setupOf(fight_type_fabao), true,
       "1038 gid: 0 opt: 9 obj_index: 0 reave_result { fight_result: 1 charm_list " + rune + " }" +
           verify},
      {setupOf(fight_type_cave), false,
       "1037 gid: 0 opt: 9 obj_index: 0 battle_info { result: 0 charm_list " + rune + " }"},
      {setupOf(fight_type_xianMengFuBen), false,
       "1028 gid: 0 opt: 6 chapter: 1 part: 102" + monster(kMonster, 100, 4) +
           monster(kMonster, 300, 5) + verify},
      {setupOf(fight_type_xianMengLingDi), false,
       "1030 gid: 0 opt: 5" + losses + " fight_result { fight_result: 0 }" + verify},
      {as(fight_type_xianMengLingDi, [](LevelData& level) { level.enemyStarts = {}; }), true,
       "1030 gid: 0 opt: 5 fight_result { fight_result: 1 }" + verify},
      {setupOf(fight_type_ldxm_wall), false,
       "1030 gid: 0 opt: 16" + monster(10170, 250, 4) + " fight_result { fight_result: 0 }" +
           verify},
      {setupOf(fight_type_ldxm_shenshou, 2), false,
       "1030 gid: 0 opt: 16" + monster(kMonster, 0, 0) + " fight_result { fight_result: 0 }" +
           verify},
      {setupOf(fight_type_ldxm_shenshou), false,
       "1030 gid: 0 opt: 16" + losses + " fight_result { fight_result: 0 }" + verify},
      {setupOf(fight_type_jingji_huifang), true, ""},
      {setupOf(fight_type_tower), true, ""},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(end(c.setup, c.won), c.request);
    // A mode that reports must wait for the answer before it opens a page; one that does not
    // report opens the victory at once.
    EXPECT_EQ(screen.opened, c.request.empty() ? "victory" : "");
  }
  // The same fight type is reported with opt 7 instead of 3 once the chosen plot is the elite one.
  LevelDataManager::getInstance().setPlotType(plot_elite);
  EXPECT_THAT(end(setupOf(fight_type_normal), false), testing::HasSubstr("opt: 7"));
  EXPECT_THAT(stage.errors, testing::IsEmpty());
}

TEST_F(Report, TheClayTrialCountsItsFiguresAndIsNeverLost) {
  ExploreData& explore = ExploreData::getInstance();
  explore.eventId = ExploreData::NiRenShiLian;
  explore.prepareFight(1, ExploreData::NiRenShiLian, 3);
  FightLogicManager& battle = startBattle(setupOf(fight_type_tansuoPVE), &screen);
  // The count of fallen summoned enemies is what goes out as event_result.
  battle.drops().enemySummonedDieNum = 4;
  battle.endFight();
  EXPECT_THAT(lastRequest(), testing::HasSubstr("event_result: 4"));
  // The end of the explore message opens no page yet; the victory waits until the notification has
  // been dealt with as well.
  CMessageHandlerManager::getInstance().dealFinishMsg(msgType_Explore, 7);
  EXPECT_EQ(screen.opened, "");
  CMessageHandlerManager::getInstance().dealFinishMsg(msgType_Notify, 0);
  EXPECT_EQ(screen.opened, "victory");
}

TEST_F(Report, AVerdictShutsTheGate) {
  // Verdict 0 opens the victory and keeps the one item of the answer. The others show a dialog
  // instead, and the item list stays empty, although the answer names the same item each time.
  for (const int verdict : {0, 1, 2, 3}) {
    end(setupOf(fight_type_cave), true);
    answer<MsgAnsCave>(msgType_Cave,
                       fmt::format("opt: 9 battle_result: {} item_list {{ item_id: 5 }}", verdict));
    EXPECT_EQ(screen.opened, verdict == 0 ? "victory" : "");
    EXPECT_EQ(FightLogicManager::getInstance().currentLevel.item_list_.size(), verdict == 0);
    // An assertion that stops the test, since the dialog is dereferenced below.
    ASSERT_EQ(dialog() != nullptr, verdict != 0);
    // Only verdict 2 is followed to its end: its OK button ends the director.
    if (verdict != 2) continue;
    stage.seconds(1);
    stage.tap(dialog()->getOKBtn());
    stage.seconds(1);
    EXPECT_TRUE(stage.director.ended());
  }
}

TEST_F(Report, ALostGuildBattleEndsOnTheVictoryScreenWithItsDamage) {
  end(setupOf(fight_type_xianMengLingDi), false);
  answer<MsgAnsCastle>(msgType_FairyauCastle,
                       "opt: 5 harm_count: 300 reward_list { item_info { item_id: 5 } }");
  const FightLogicManager& battle = FightLogicManager::getInstance();
  // The battle was lost, yet the victory page opens: the answer's harm_count is stored in the
  // result, with xianmeng_chaoshi set for the page to tell the difference.
  EXPECT_EQ(screen.opened, "victory");
  EXPECT_TRUE(battle.result->xianmeng_chaoshi);
  EXPECT_EQ(battle.result->harm_count, 300);
  EXPECT_EQ(battle.currentLevel.item_list_.size(), 1u);

  // Auto-battle has to be on before the error is raised, so that the error meets it while it is
  // running.
  FairyauNetData::getInstance().setGuaJiState(true);
  FairyauNetData::getInstance().net_state_error();
  EXPECT_THAT(end(setupOf(fight_type_xianMengLingDi), false), testing::HasSubstr("opt: 5"))
      << "a result goes out although auto-battle has found the connection slow";
}

TEST_F(Report, ABattleTakesThePlayersTreasureAndAReplayOnlyTheRecordedOne) {
  GameData& tables = GameData::getInstance();
  const MsgTrumpUnit owned = makeTreasure(tables, 40002, 30, 50);
  answer<MsgAnsTrump>(msgType_Trump,
                      "opt: 1 trump_info { trump_list { " + owned.ShortDebugString() + " } }");
  TeamSetting& saved = levelReadyDataManager::getInstance().at(LEVEL_NORMAL, FIGHT_ATTACK);
  // The saved team differs from the setup on purpose: the setup brings card 9001, so finding 9005
  // in the battle proves that the saved team replaced it.
  saved.cards = {HeroData::create(9005)};
  saved.trump = 40002;
  BattleTeam::getInstance().mark(BattleTeam::LevelDetailLayer, LEVEL_NORMAL);
  enterBattle(setupOf(fight_type_normal));
  // Asks the manager at each call, because watching the recording starts another battle with
  // another setup.
  const auto setup = []() -> const BattleSetup& {
    return FightLogicManager::getInstance().setup();
  };
  EXPECT_EQ(setup().cards.at(0)->getObjectId(), 9005);
  EXPECT_EQ(setup().treasure->getObjectId(), 40002);
  EXPECT_FALSE(setup().attributeSkills.skills.empty());

  MsgFightRecordData recording;
  *recording.mutable_left_comm_team() = makeTeam(tables, std::array{9001}, 5);
  // Must arrive as wuXingDengJi, which shows that the card is built from the recording.
  recording.mutable_left_comm_team()->mutable_card_list(0)->set_element_level(9);
  *recording.mutable_right_comm_team() = makeTeam(tables, std::array{9002}, 5);
  recording.set_rand_seed(4711);
  FightRecordData::getInstance().setMsgAnsWithArena(recording, "k");
  QKMessage::sharedMessage().pheadRet = 306;  // of some other request
  watchRecording("k", *this);
  EXPECT_EQ(setup().seed, 4711);
  EXPECT_EQ(setup().cards.at(0)->wuXingDengJi, 9);
  // The recorded team has no treasure, so the battle must have neither one nor its attribute
  // skills, although the player still owns 40002.
  EXPECT_FALSE(setup().treasure);
  EXPECT_TRUE(setup().attributeSkills.skills.empty());
}

TEST_F(Report, ABattleThatCannotBeFoughtIsToldAndNotEntered) {
  // An empty team leaves nobody to fight, so no battle manager may come to life and the player
  // gets a dialog.
  enterBattle(BattleSetup::against(fight_type_cave, {}, res::cj_001));
  EXPECT_EQ(FightLogicManager::living(), nullptr);
  EXPECT_NE(dialog(), nullptr);
}

// Whether the connection shows the code or leaves it to the screens: he reads it once.
TEST_F(Report, ARetryIsReportedFirstAndARefusalLeadsBackInstead) {
  constexpr int kGranted = 0, kNoJade = 306, kNoGuild = 700;
  // Installs the real popups, so that a refusal passes through the connection's own dialogs as
  // well as through the screens.
  QKMessage::sharedMessage().setDialogs(std::make_unique<NetPopups>());
  std::string went;
  // The name is captured by value because the returned function outlives this call; went is
  // shared, to see which road was taken last.
  const auto road = [&](const char* name) {
    return [&, name](const LevelData& level) {
      went = name + std::to_string(level.levelID);
      stage.director.replaceScene(make<Scene>());
    };
  };
  FightRoads::getInstance().provide(fight_type_jingji, road("back "), road("retry "));
  for (const int code : {kGranted, kNoJade, kNoGuild}) {
    startBattle(setupOf(fight_type_jingji), &screen);
    screen.retry();
    // The retry first reports the running battle as lost, and the road is chosen once the answer
    // is in.
    EXPECT_THAT(newRequest(), testing::HasSubstr("result: 0"));
    if (code != kGranted) {
      PBMsgHead head;
      head.set_msgid(msgType_Arena);
      head.set_msgret(code);
      // Exactly one more child means one dialog: two would show that both the connection and the
      // screen had told the player.
      const size_t before = stage.scene().children().size();
      QKMessage::sharedMessage().decodeChar(head.SerializeAsString(), "");
      EXPECT_EQ(stage.scene().children().size(), before + 1);
      stage.seconds(1);
      stage.tap(QKUI::need<Button>(*stage.scene().children().back(), "btn_ok"));
    } else {
      answer<MsgAnsArena>(msgType_Arena, "opt: 4");
    }
    stage.seconds(1);
    // The number is the levelID of the setup, so the road receives the level that was fought. A
    // refusal leads back after the dialog is closed with its button.
    EXPECT_EQ(went, code == kGranted ? "retry 102" : "back 102");
    EXPECT_EQ(screen.opened, "");
    EXPECT_EQ(FightLogicManager::living(), nullptr);
  }
}

}  // namespace
}  // namespace plorx
