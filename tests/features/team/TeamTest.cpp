/*
 * Checks the setup of a team, first as a bare TeamDraft and then on its screen. A draft starts
 * from the team saved for a mode and side, takes or refuses cards, and is written to a scratch
 * team when it is confirmed. Accepting then copies the scratch team to its mode. The fixture fills
 * the shared data directly with cards, a treasure and a rune, without going through the message
 * routes. Later calls of own replace the cards, while the saved teams stay.
 */
#include "features/team/Team.h"

#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "engine/controls/Button.h"
#include "features/cave/CaveData.h"
#include "features/shop/RuneData.h"
#include "features/team/TeamDraft.h"
#include "msgcard.pb.h"
#include "msgcave.pb.h"
#include "msgshop.pb.h"
#include "msgtrump.pb.h"
#include "net/QKMessage.h"
#include "player/AnsDataManager.h"
#include "player/CardData.h"
#include "player/GameRole.h"
#include "player/TreasureData.h"
#include "support/FakeSocket.h"
#include "support/ToolkitStage.h"
#include "tables/GameData.h"
#include "ui/View.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kMe = 1, kTreasure = 40001, kRune = 37001;

template <class Message>
Message read(const std::string& text) {
  // A text that does not parse fails the test but does not stop it, so the message may then be
  // incomplete.
  Message message;
  EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
  return message;
}

struct TeamTest : testing::Test, ToolkitStage {
  TeamTest() {
    client.platform.socket = std::make_unique<FakeSocket>();
    // High enough for both the treasure and the rune slot to be open. A test that needs them
    // closed lowers it.
    GameRole::getRole().teamLevel = 30;
    AnsDataManager::getInstance().guideTag = true;
    own({kMe, 9001, 9002, 9003, 9004, 9005});
    TreasureData::getInstance().setAnsMsg(read<MsgAnsTrump>(
        "opt: 1 trump_info { trump_list { id: 40001 is_active: 1 fighting: 7 } }"));
    RuneData::getInstance().setMsgAns(
        read<MsgAnsShop>("opt: 4 charm_info { charm_list { charm_item { item_id: 37001 } } }"));
  }
  // Runs after every test, so an error collected by the stage fails a test whose own checks all
  // passed.
  ~TeamTest() override { EXPECT_THAT(stage.errors, IsEmpty()); }

  // Each has a power of 100 and its id for its reach. 9006 is never activated.
  static void own(std::initializer_list<int> ids) {
    std::string text = "opt: 1 card_list { id: 9006 status: 3 }";
    for (const int id : ids) text += fill(" card_list { id: %d level: 1 fighting: 100 }", id);
    auto answer = read<MsgAnsCard>(text);
    CardData::getInstance().setAnsMsg(answer);
    // The cards must be built from the new answer before they can be looked up, and the reach is
    // set on those new objects.
    CardDataManager::sharedManager().resetMyTeamArray();
    for (const int id : ids) card(id)->setObjectAttr(ENM_ATTR_ATTACK_RANGE, id);
  }
  static Ref<HeroData> card(int id) {
    return Ref<HeroData>(CardDataManager::sharedManager().getKaPaiById(id));
  }
  static Ref<HeroData> lent(int id) {
    return HeroData::createFriendHeroData(read<MsgCardUnit>(fill("id: %d role_gid: 8", id)), "友");
  }
  static std::vector<int> ids(const TeamDraft& draft) {
    return TeamSetting{draft.cards()}.cardIds();
  }
  void save(int kind, std::vector<int32_t> cards, int side = FIGHT_ATTACK) {
    teams.setLevelTeamList(kind, side, cards);
  }
  // Moves the clocks on before the tap and gives the screen time afterwards to open or close what
  // the tap asked for.
  void press(const char* button) {
    clocks.advance(2);
    stage.tap(View(scene())[button].node());
    stage.seconds(0.6);
  }
  Scene& scene() { return stage.scene(); }
  // The confirm button stands for the whole setup screen: as long as it is found, the screen is
  // open.
  bool isOpen() { return static_cast<bool>(View(scene()).find("button_confirm")); }

  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
};

TEST_F(TeamTest, ADraftBeginsWithTheOwnActivatedCardsOfTodaysList) {
  TeamSetting& saved = teams.at(LEVEL_NORMAL, FIGHT_ATTACK);
  // Four of the six stay out or are sorted anew: the lent 9003 although an own 9003 exists, 9006
  // which is not activated, and 9005 which today's list lacks. The rest stand with the player
  // first and then by falling reach.
  saved.cards = {card(9001), lent(9003), card(9006), card(9005), card(9002), card(kMe)};
  own({kMe, 9001, 9002, 9003});
  const TeamDraft draft(LEVEL_NORMAL, FIGHT_ATTACK);
  EXPECT_THAT(ids(draft), ElementsAre(kMe, 9002, 9001));
  EXPECT_TRUE(draft.has(*card(9001)));
  // Three cards of 100 and the treasure's 7.
  EXPECT_EQ(draft.power(), 307);
}

TEST_F(TeamTest, FivePlacesOneFriendAndNoUnitTwice) {
  // A lent card takes the place of the one lent before, so 9011 fits into a full team that holds
  // 9010, and the size stays 5. An own and a lent card of the same id exclude each other in both
  // directions.
  const struct {
    std::vector<int32_t> saved;
    CardList placedBefore;
    Ref<HeroData> card;
    std::string_view refusal;
    size_t size;
  } cases[] = {
      {{kMe, 9001, 9002, 9003, 9004}, {}, card(9005), "txt_team_full", 5},
      {{kMe, 9001, 9002, 9003, 9004}, {}, lent(9010), "txt_team_full", 5},
      {{kMe, 9001, 9002, 9003}, {lent(9010)}, lent(9011), "", 5},
      {{kMe}, {lent(9010)}, lent(9010), "", 2},
      {{kMe, 9001}, {}, lent(9001), "txt_team_same_card", 2},
      {{kMe}, {lent(9001)}, card(9001), "txt_team_same_card", 2},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    save(LEVEL_NORMAL, c.saved);
    TeamDraft draft(LEVEL_NORMAL, FIGHT_ATTACK);
    for (const auto& before : c.placedBefore) draft.place(before);
    EXPECT_EQ(draft.whyNotPlace(*c.card), c.refusal);
    // Placing a refused card must change nothing. In the last two cases has is false although the
    // same id is in the team, so it tells an own card from a lent one.
    draft.place(c.card);
    EXPECT_EQ(draft.has(*c.card), c.refusal.empty());
    EXPECT_EQ(draft.cards().size(), c.size);
  }
}

TEST_F(TeamTest, OnlyWhoCouldFillTheTeamIsAsked) {
  for (const int side : {FIGHT_ATTACK, FIGHT_DEFENSE})
    save(LEVEL_ARENA, {kMe, 9001, 9002, 9003}, side);
  // All four activated cards are in the team already. The inactive 9006 is listed too but could
  // not fill the fifth place, so it raises no question.
  own({kMe, 9001, 9002, 9003});
  EXPECT_EQ(TeamDraft(LEVEL_ARENA, FIGHT_ATTACK).questionToConfirm(), "");
  own({kMe, 9001, 9002, 9003, 9004});
  EXPECT_EQ(TeamDraft(LEVEL_ARENA, FIGHT_ATTACK).questionToConfirm(), "txt_chuzhan_buzu_tip");
  EXPECT_EQ(TeamDraft(LEVEL_ARENA, FIGHT_DEFENSE).questionToConfirm(), "txt_fangshou_buzu_tip");
}

TEST_F(TeamTest, TheFallenStayOutOfTheMountainAlone) {
  card(9001)->m_mountain_state = true;
  // Both modes save the same two cards, so the difference below comes from the mode alone.
  for (const int kind : {LEVEL_MOUNTAIN, LEVEL_REAVE}) save(kind, {kMe, 9001});
  const TeamDraft mountain(LEVEL_MOUNTAIN, FIGHT_ATTACK);
  EXPECT_THAT(ids(mountain), ElementsAre(kMe));
  EXPECT_EQ(mountain.whyNotPlace(*card(9001)), "txt_battle_desc_10");
  EXPECT_THAT(ids(TeamDraft(LEVEL_REAVE, FIGHT_ATTACK)), ElementsAre(kMe, 9001));
}

TEST_F(TeamTest, ACavesGuardIsAskedAboutHisOtherDuty) {
  // 9001 and 9004 guard caves, 9002 and 9003 have other duties, and 9005 is free.
  GameRole::getRole().setMutexCardInfo(
      read<MsgMutexCardInfo>("cave_list: [9001, 9004] aid_list: 9002 risk_list: 9003"));
  card(9001)->m_caveIndex = 1;
  card(9004)->m_caveIndex = 2;
  const auto questions = [] {
    // A new draft for each round of questions, so that it sees the cave selected at that moment.
    const TeamDraft draft(LEVEL_CAVE, FIGHT_DEFENSE);
    std::vector<std::string_view> all;
    for (int id = 9001; id <= 9005; ++id) all.push_back(draft.questionToPlace(*card(id)));
    return all;
  };
  EXPECT_THAT(questions(), testing::Each(""));
  // With cave 2 selected its own guard 9004 needs no question, while 9001 would have to leave cave
  // 1.
  teams.caveToGuard = 2;
  EXPECT_THAT(questions(), ElementsAre("txt_change_card_trump", "txt_friend_to_cave",
                                       "txt_risk_to_cave", "", ""));
  TeamDraft draft(LEVEL_CAVE, FIGHT_DEFENSE);
  draft.place(card(9001));
  // Placing writes to the card itself and not to a copy in the draft. Removing sets the index to 0
  // and does not bring back the earlier cave 1.
  EXPECT_EQ(card(9001)->m_caveIndex, 2);
  draft.remove(*card(9001));
  EXPECT_EQ(card(9001)->m_caveIndex, 0);

  // A draft that begins with guards from elsewhere asks when it is confirmed.
  const auto asksFor = [&](int guard) {
    save(LEVEL_CAVE, {guard}, FIGHT_DEFENSE);
    return TeamDraft(LEVEL_CAVE, FIGHT_DEFENSE).questionToConfirm() == "txt_guards_from_elsewhere";
  };
  // The removal above left 0 here, which would make 9001 look free.
  card(9001)->m_caveIndex = 1;
  EXPECT_TRUE(asksFor(9001));
  EXPECT_TRUE(asksFor(9003));
  EXPECT_FALSE(asksFor(9004));
}

TEST_F(TeamTest, AnotherCavesTreasureIsOnlyTakenAfterItsQuestion) {
  CaveData& caves = CaveData::getInstance();
  // The treasure lies in cave 1 while cave 2 is to be guarded, which is what brings up the
  // question.
  caves.setMsgAns(read<MsgAnsCave>("cave_list { cave_index: 1 defend_team { trump_id: 40001 } }"));
  caves.markGuards();
  teams.caveToGuard = 2;
  // Returns 0 unless the picker reports a treasure. The callback writes to a local variable, so
  // the picker has to be finished by the presses made within this call.
  const auto picked = [&](std::initializer_list<const char*> buttons) {
    int id = 0;
    openTreasurePicker(0, {nullptr, [&](int treasure) { id = treasure; }});
    stage.seconds(0.6);
    for (const char* button : buttons) press(button);
    return id;
  };
  EXPECT_EQ(picked({"button_ok"}), 0);
  EXPECT_EQ(picked({"slot", "cancel_btn", "button_ok"}), 0);
  EXPECT_EQ(picked({"slot", "confirm_btn", "button_ok"}), kTreasure);
}

TEST_F(TeamTest, EveryModeGetsItsSlotsAndItsScratchTeam) {
  // A value that is neither the treasure nor the rune nor 0. Where it is still there after
  // confirming, the mode did not write that slot. The defence of a cave shows the difference: its
  // treasure is set to 0, its rune is left alone.
  constexpr int kLeftAlone = 5;
  const struct {
    int kind, side, treasure, rune;
  } cases[] = {
      {LEVEL_NORMAL, FIGHT_ATTACK, kTreasure, kRune},
      {LEVEL_ARENA, FIGHT_ATTACK, kTreasure, kLeftAlone},
      {LEVEL_ARENA, FIGHT_DEFENSE, kTreasure, kLeftAlone},
      {LEVEL_DEFENSE, FIGHT_ATTACK, kTreasure, kRune},
      {LEVEL_DEFENSE_EXT, FIGHT_ATTACK, kTreasure, kRune},
      {LEVEL_REAVE, FIGHT_ATTACK, kTreasure, kRune},
      {LEVEL_EXPLORE_PVE, FIGHT_ATTACK, kTreasure, kRune},
      {LEVEL_MOUNTAIN, FIGHT_ATTACK, kTreasure, kRune},
      {LEVEL_CAVE, FIGHT_ATTACK, kTreasure, kRune},
      {LEVEL_CAVE, FIGHT_DEFENSE, 0, kLeftAlone},
      {LEVLE_FAIRYAU_COPY, FIGHT_ATTACK, kTreasure, kLeftAlone},
      {LEVLE_FAIRYAU_CASTLE, FIGHT_ATTACK, kTreasure, kLeftAlone},
      {LEVLE_FAIRYAU_CASTLE, FIGHT_DEFENSE, kTreasure, kLeftAlone},
  };
  for (const auto& [kind, side, treasure, rune] : cases) {
    SCOPED_TRACE(fill("kind %d, side %d", kind, side));
    // Five cards make a full team, so no question about empty places comes between the press and
    // the result.
    save(kind, {kMe, 9001, 9002, 9003, 9004}, side);
    // The reference is to the stored scratch team, so it shows what the screen writes later.
    TeamSetting& scratch = teams.at(LEVEL_TEMP, side) = {{}, kLeftAlone, kLeftAlone};
    int confirmed = 0;
    openTeamSetup({.kind = kind,
                   .side = side,
                   .save = [](const Reply& reply) { reply.callback(); },
                   .onOk = {nullptr, [&] { ++confirmed; }}});
    const View ui(scene());
    EXPECT_EQ(ui["rune"]->visible(), rune == kRune);
    EXPECT_EQ(ui["tab_5"]->visible(), kind == LEVEL_NORMAL);
    ui["button_confirm"]->attached<BoundButton>()->cb_click(ui["button_confirm"].as<Button>());
    stage.seconds(0.6);
    EXPECT_EQ(confirmed, 1);
    EXPECT_THAT(scratch.cardIds(), ElementsAre(kMe, 9004, 9003, 9002, 9001));
    EXPECT_EQ(std::pair(scratch.trump, scratch.rune), std::pair(treasure, rune));
    // An attack leaves the screen open after onOk, and a defence closes it.
    EXPECT_EQ(isOpen(), side == FIGHT_ATTACK);
    // Clears the screen that an attack leaves behind, or the next case would find its buttons.
    scene().removeAllChildren();
  }
}

TEST_F(TeamTest, ARefusedDefenceCanBeSavedAgainAsItStands) {
  save(LEVEL_ARENA, {kMe, 9001, 9002, 9003, 9004}, FIGHT_DEFENSE);
  // The return codes for two saves in turn, first a refusal and then success. A third save would
  // find the list empty.
  std::vector<int> codes{9, 0};
  int saved = 0;
  openTeamSetup({.kind = LEVEL_ARENA,
                 .side = FIGHT_DEFENSE,
                 .save =
                     [&](const Reply& reply) {
                       // The code must be set before the callback runs, since that is where the
                       // screen learns whether the save was accepted.
                       QKMessage::sharedMessage().pheadRet = codes.front();
                       codes.erase(codes.begin());
                       reply.callback();
                     },
                 .onOk = {nullptr, [&] { ++saved; }}});
  press("button_confirm");
  EXPECT_EQ(std::pair(saved, isOpen()), std::pair(0, true));
  press("button_confirm");
  EXPECT_EQ(std::pair(saved, isOpen()), std::pair(1, false));
}

TEST_F(TeamTest, ClosedSlotsHoldNothing) {
  teams.at(LEVEL_REAVE, FIGHT_ATTACK) = {{card(kMe)}, kTreasure, kRune};
  // A rune left in the scratch team from an earlier setup must not slip through either, so
  // writeScratch has to overwrite it.
  teams.at(LEVEL_TEMP, FIGHT_ATTACK).rune = kRune;
  GameRole::getRole().teamLevel = 3;
  TeamDraft(LEVEL_REAVE, FIGHT_ATTACK).writeScratch();
  // Copies the scratch team to the mode, which is how the two zeros reach the saved team that held
  // a treasure and a rune.
  acceptTeam(LEVEL_REAVE);
  const TeamSetting& team = teams.at(LEVEL_REAVE, FIGHT_ATTACK);
  EXPECT_EQ(std::pair(team.trump, team.rune), std::pair(0, 0));
}

TEST_F(TeamTest, ThePressThatIsHandedOutCountsOnceAndEndsWithTheScreen) {
  save(LEVLE_FAIRYAU_CASTLE, {kMe, 9001, 9002, 9003, 9004});
  std::function<void()> handed;
  int confirmed = 0, cancelled = 0;
  openTeamSetup({.kind = LEVLE_FAIRYAU_CASTLE,
                 .onOk = {nullptr, [&] { ++confirmed; }},
                 .onCancel = {nullptr, [&] { ++cancelled; }},
                 .onShown = {nullptr, [&](std::function<void()> call) { handed = call; }}});
  // The function is handed out once the screen is shown, so it exists only after this wait.
  stage.seconds(0.6);
  ASSERT_TRUE(handed);
  handed();
  stage.seconds(0.3);
  // The second call comes 0.3 seconds after the first and must not confirm again.
  handed();
  stage.seconds(0.2);
  EXPECT_EQ(confirmed, 1);
  press("button_close");
  // The test still holds the function after the screen is gone. Calling it then must do nothing,
  // neither confirm nor cancel a second time.
  handed();
  stage.seconds(1);
  EXPECT_EQ(std::pair(confirmed, cancelled), std::pair(1, 1));
  EXPECT_FALSE(isOpen());
}

}  // namespace
}  // namespace plorx
