/*
 * Plays the explore requests against a Session, which takes a request as text and gives back its
 * code or the parsed answer. A test first arranges what comes next with `order`, or changes the
 * player's state in `with`, then moves with opt 3 or 4 and settles an event with opt 7. Amounts
 * are read before and after, so that costs and prizes show as differences. The last test leaves
 * the requests aside and builds an event directly with a fixed die.
 */
#include "devserver/CardValues.h"
#include "devserver/families/Cards.h"
#include "devserver/families/ExploreEvents.h"
#include "devserver/families/OtherInfo.h"
#include "msgexplore.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

TEST(ExploreRules, ABoardHasEveryEventAndOneJumpNearItsEnd) {
  Session me(kVeteransZone);
  const auto tiles = me.ask<MsgAnsExplore>(msgType_Explore, "opt: 2 id: 4").event_list();
  ASSERT_EQ(tiles.size(), 100);
  for (int type = 1; type <= 20; ++type) {
    // Type 10 may stand on the board at most once and the other nineteen must stand there at least
    // twice.
    EXPECT_EQ(std::ranges::count(tiles, type) > 1, type != 10) << type;
  }
  // Positions count from 1. Without a 10, `find` gives the end and jump becomes 101, which the
  // bound refuses; so there is exactly one, on a tile from 81 to 99.
  const auto jump = std::ranges::find(tiles, 10) - tiles.begin() + 1;
  EXPECT_TRUE(jump > 80 && jump < 100) << jump;
}

TEST(ExploreRules, Refusals) {
  const struct {
    const char* request;
    int code;
  } cases[] = {{"opt: 2 id: 4", 0},
               {"opt: 2 id: 5", 1300},
               {"opt: 2 id: 7", 1300},
               {"opt: 4 id: 4 true_step: 7", 28},
               {"opt: 5 change_id: 61008", 1303},
               {"opt: 7 id: 4 event_type: 5 event_result: 1", 28},
               {"opt: 8 id: 2", 1304},
               {"opt: 9 id: 2", 1304},
               {"opt: 10 event_result: 61001", 28}};
  Session me(kVeteransZone);
  for (const auto& c : cases) EXPECT_EQ(me.send(msgType_Explore, c.request), c.code) << c.request;
  // The move power goes after the table has run, so that none of the codes above can come from its
  // lack.
  me.with([](Visit& visit) { visit.take(kMovePower, visit.amount(kMovePower)); });
  EXPECT_EQ(me.send(msgType_Explore, "opt: 3 id: 4"), 1302);
}

TEST(ExploreRules, ARuyiMoveIsFreeThenTakesADieThenJade) {
  Session me(kVeteransZone);
  me.with([](Visit& visit) { visit.give(kMovePower, 100); });
  const auto had = me.ask<MsgAnsExplore>(msgType_Explore, "opt: 2 id: 4");
  // These moves cost no jade. With unpaid at 3, move 4 brings the total cost to 10 and move 5 to
  // 20.
  const int gold = me.amount(kGold), unpaid = had.less_free_luck() + had.luck_num();
  for (int move = 1; move <= unpaid + had.total_luck_num(); ++move) {
    me.order(msgType_Explore, "0,11");
    ASSERT_EQ(me.send(msgType_Explore, "opt: 4 id: 4 true_step: 1"), 0) << move;
    me.send(msgType_Explore, "opt: 7 id: 4 event_type: 11 event_result: 1");
    EXPECT_EQ(me.amount(kGold), gold - 10 * std::max(0, move - unpaid)) << move;
  }
  EXPECT_EQ(me.send(msgType_Explore, "opt: 4 id: 4 true_step: 1"), 1301);
}

TEST(ExploreRules, AFinishIsPaidOnceEvenIfOnlyTheResetAsksForIt) {
  constexpr int kGift = 80220, kSouls = 20000;
  // With 0 the reset has to pay the finish itself, with 2 it comes after two requests for it. The
  // gains below must be the same.
  for (const int finishes : {0, 2}) {
    Session me(kVeteransZone);
    const int gifts = me.amount(kGift), souls = me.amount(kSouls);
    me.order(msgType_Explore, "1,10");
    me.send(msgType_Explore, "opt: 3 id: 2");
    me.send(msgType_Explore, "opt: 7 id: 2 event_type: 10 event_result: 1");
    for (int i = 0; i < finishes; ++i) {
      EXPECT_EQ(me.ask<MsgAnsExplore>(msgType_Explore, "opt: 8 id: 2").item_list_size(), 3);
    }
    EXPECT_EQ(me.ask<MsgAnsExplore>(msgType_Explore, "opt: 9 id: 2").step(1), 0);
    EXPECT_EQ(me.amount(kGift), gifts + 1) << finishes;
    EXPECT_EQ(me.amount(kSouls), souls + 2) << finishes;
  }
}

TEST(ExploreRules, TheClayTrialBringsTheFiguresThatAreSummoned) {
  Session me(kVeteransZone);
  me.order(msgType_Explore, "1,19");
  const auto move = me.ask<MsgAnsExplore>(msgType_Explore, "opt: 3 id: 4");
  const auto& summons = move.event_unit().summon_card_info().enemy_card_list();
  EXPECT_EQ(std::ranges::count(summons, 10180, &MsgCardUnit::id), 1);
}

TEST(ExploreRules, MonstersDoNotGrowWithTheCareForHisCards) {
  Session me(kVeteransZone);
  me.with([](Visit& visit) {
    // Both ambushes are made with the same die, so a difference in health could come only from the
    // stronger card.
    const auto healthOfAmbush = [&] {
      const MsgEventUnit ambush = explore::makeEvent(visit, explore::kAmbush, 4, Dice({1}));
      return fullHealthOf(ambush.enemy_list().card_list(0));
    };
    const int before = healthOfAmbush(), power = selfOf(visit).power;
    mainCard(visit).set_stage(mainCard(visit).stage() + 1);
    remakeCard(visit, mainCard(visit));
    // Without this rise in power, equal health would prove nothing.
    ASSERT_GT(selfOf(visit).power, power);
    EXPECT_EQ(healthOfAmbush(), before);
  });
}

}  // namespace
}  // namespace plorx::devserver
