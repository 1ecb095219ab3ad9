/*
 * Checks the treasure house and the caves through a Session: what is refused, what is paid and
 * which cards may serve where. The cave tests mostly send a request, compare its code and then
 * read the caves afresh through cavesOf, so they judge the state the server keeps and not just the
 * reply. Two tests reach into the Visit, one to make a raid possible again and one to change the
 * main character's element. The last test follows a card between the cave and the risk messages.
 */
#include <gmock/gmock.h>

#include "devserver/families/Cards.h"
#include "msgcave.pb.h"
#include "msgrisk.pb.h"
#include "msgtrump.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

using testing::IsEmpty;

// Uses EXPECT because googletest's fatal assertions need a function that returns void. After a
// refusal it therefore goes on and returns whatever got yields.
MsgAnsCave cavesOf(Session& me) {
  EXPECT_EQ(me.send(msgType_Cave, "opt: 1"), 0);
  return me.got<MsgAnsCave>(msgType_Cave);
}

TEST(TreasureHouse, RefusesWhatTheRulesDoNotAllow) {
  Session me(kVeteransZone);
  // The order matters. The request for 40002 is first refused with 359 and succeeds as the last
  // case; between the two, only opt 7 for 40017 goes through.
  const std::pair<const char*, int> cases[] = {
      {"opt: 3 trump_id: 1", 350},     {"opt: 4 trump_id: 40010", 351},
      {"opt: 3 trump_id: 40010", 352}, {"opt: 5 trump_id: 40016", 354},
      {"opt: 6 trump_id: 40016", 355}, {"opt: 3 trump_id: 40001", 357},
      {"opt: 3 trump_id: 40002", 359}, {"opt: 5 trump_id: 40005", 300},
      {"opt: 7 trump_id: 40004", 28},  {"opt: 7 trump_id: 40017", 0},
      {"opt: 3 trump_id: 40002", 0},
  };
  for (const auto& [request, code] : cases)
    EXPECT_EQ(me.send(msgType_Trump, request), code) << request;
  const int universal = me.amount(30000);
  ASSERT_EQ(me.send(msgType_Trump, "opt: 5 trump_id: 40002"), 0);
  EXPECT_EQ(me.amount(30000), universal - 5) << "a combination pays with universal fragments";
}

TEST(Cave, PaysWhatRobbersHaveLeftAndStartsAgain) {
  Session me(kVeteransZone);
  me.seekFortune(Favour::caves, false);
  const int silver = me.amount(17);
  ASSERT_EQ(me.send(msgType_Cave, "opt: 14 cave_index: 2"), 0);
  // 24 units of 220 make 5280, and less the 1800 taken by robbers that leaves 3480.
  EXPECT_EQ(me.amount(17) - silver, 24 * 220 - 1800);
  EXPECT_EQ(me.send(msgType_Cave, "opt: 14 cave_index: 2"), 1455);
  for (const int minutes : {15, 5}) {  // nothing is lost by collecting often
    me.now += minutes * kMinute;
    EXPECT_EQ(me.send(msgType_Cave, "opt: 14 cave_index: 2"), 0) << minutes;
  }
  // The twenty minutes add 2 * 220 = 440, which is 220 for ten minutes. The 15 minutes of the
  // first step are one and a half of these, so the odd 5 must count towards the next collection.
  // The 1800 is taken off once and not again.
  EXPECT_EQ(me.amount(17) - silver, 26 * 220 - 1800);
  EXPECT_EQ(me.send(msgType_Cave, "opt: 7 cave_index: 2 cave_id: 1"), 1450);
  EXPECT_EQ(me.send(msgType_Cave, "opt: 7 cave_index: 6 cave_id: 1"), 28) << "not open yet";
  EXPECT_EQ(cavesOf(me).cave_list(1).status(), 1);
  me.now += 8 * kHour;
  EXPECT_EQ(cavesOf(me).cave_list(1).status(), 2);
}

TEST(Cave, ARaidCostsTokensThatGrowBackAndPaysOnce) {
  Session me(kVeteransZone);
  // The limit is read from the answer and not written down as a number, since it can differ: the
  // castle tests see it rise from 30 to 35.
  const int limit = cavesOf(me).cave_info().token_limit();
  const std::string won = "opt: 9 obj_index: 1 battle_info { result: 1 }";
  EXPECT_EQ(me.send(msgType_Cave, won), 28) << "it has not begun";
  ASSERT_EQ(me.send(msgType_Cave, "opt: 8 obj_index: 1"), 0);
  ASSERT_EQ(me.send(msgType_Cave, won), 0);
  EXPECT_EQ(me.send(msgType_Cave, won), 28);
  EXPECT_EQ(me.send(msgType_Cave, "opt: 8 obj_index: 1"), 1452);
  // One raid is already paid, and each costs 5. With a limit of 30 the loop starts at 25 and
  // begins five more raids, which leaves 0 tokens. These raids are charged although no result is
  // ever reported for them.
  for (int left = limit - 5; left >= 5; left -= 5) {
    ASSERT_EQ(me.send(msgType_Cave, "opt: 8 obj_index: 2"), 0);
  }
  EXPECT_EQ(me.send(msgType_Cave, "opt: 8 obj_index: 2"), 1454);
  me.now += kHour;
  // What the raids could not use, limit % 5, is still there, and the hour has added 2.
  EXPECT_EQ(cavesOf(me).cave_info().token_num(), limit % 5 + 2);
}

TEST(Cave, EachDayBringsOthersToRaidButMidnightTakesNoneThatHeHasPaidFor) {
  Session me;
  const auto first = [&] { return cavesOf(me).raven_list(0).gid(); };
  const int today = first();
  // Looking twice on the same day must not draw new ones.
  EXPECT_EQ(first(), today);
  me.now += kDay;
  EXPECT_NE(first(), today);

  // The paid draw is made one minute before midnight and looked at one minute after it. The change
  // of day alone, which brought others above, has to leave this draw in place.
  me.now = midnightBefore(me.now) + kDay - kMinute;
  ASSERT_EQ(me.send(msgType_Cave, "opt: 5"), 0);
  const int paid = me.got<MsgAnsCave>(msgType_Cave).raven_list(0).gid();
  me.now += 2 * kMinute;
  EXPECT_EQ(first(), paid);
}

TEST(Cave, TheStrongestStandReadyForAFirstRaid) {
  Session me;
  me.order(6, "30");
  const auto raiders = [&] { return std::ssize(cavesOf(me).attack_team().card_list()); };
  me.order(27, "9012,1");
  EXPECT_EQ(raiders(), 2);
  const std::string own = std::to_string(cavesOf(me).attack_team().card_list(0));
  ASSERT_EQ(me.send(msgType_Cave, "opt: 12 cave_team { card_list: " + own + " }"), 0);
  // Left to itself the server would fill two places, as seen above, so a count of 1 shows that it
  // does not add to a team the player has set.
  EXPECT_EQ(raiders(), 1) << "his own choice stays";
}

TEST(Cave, ARaidIsDoubleIfItsBeginningWas) {
  Session me(kVeteransZone);
  const int midnight = midnightBefore(me.now);
  std::vector<int> loot;
  // Both raids begin just before a full hour and end just after it. The one begun before noon pays
  // the plain amount although its result comes after noon; the one begun before 14:00 pays double
  // although its result comes later.
  for (const int start : {12 * kHour - 1, 14 * kHour - 1}) {
    cavesOf(me);
    me.now = midnight + start;
    ASSERT_EQ(me.send(msgType_Cave, "opt: 8 obj_index: 1"), 0);
    me.now += kMinute;
    ASSERT_EQ(me.send(msgType_Cave, "opt: 9 obj_index: 1 battle_info { result: 1 }"), 0);
    loot.push_back(me.got<MsgAnsCave>(msgType_Cave).item_list(0).item_num());
    // A raven that has been raided refuses a second raid, so its status is cleared. Both amounts
    // then come from the same raven and can be compared.
    me.with([](Visit& visit) { visit.state<MsgAnsCave>().mutable_raven_list(0)->set_status(0); });
  }
  EXPECT_EQ(loot[1], 2 * loot[0]);
}

TEST(Cave, TheMainCharacterKeepsHisPlacesWithAnotherElement) {
  Session me(kVeteransZone);
  const int before = cavesOf(me).attack_team().card_list(0);
  const std::string team = "cave_team { card_list: " + std::to_string(before) + " }";
  ASSERT_EQ(me.send(msgType_Cave, "opt: 10 cave_index: 2 " + team), 0);
  int after = 0;
  me.with([&](Visit& visit) {
    // The remainder plus one always gives a different element between 1 and 5: 3 becomes 4, and 5
    // becomes 1. The element has to change before replaceMainCard runs, which is told the old
    // card's id.
    visit.role().set_element(visit.role().element() % 5 + 1);
    replaceMainCard(visit, before);
    after = mainCard(visit).id();
  });
  ASSERT_NE(after, before);
  const MsgAnsCave caves = cavesOf(me);
  EXPECT_EQ(caves.attack_team().card_list(0), after);
  EXPECT_THAT(caves.cave_list(1).defend_team().card_list(), testing::ElementsAre(after));
  EXPECT_THAT(caves.mutex_card_info().cave_list(), testing::Contains(after));
  EXPECT_THAT(caves.mutex_card_info().cave_list(), testing::Not(testing::Contains(before)));
}

TEST(Cave, ACardHasOneDutyAtATime) {
  Session me(kVeteransZone);
  const int card = cavesOf(me).cave_list(0).defend_team().card_list(0);
  // The card already guards the first cave. Giving it to cave 2 together with trump 40001 must
  // take both away from the first.
  const std::string team = "cave_team { card_list: " + std::to_string(card) + " trump_id: 40001 }";
  ASSERT_EQ(me.send(msgType_Cave, "opt: 10 cave_index: 2 " + team), 0);
  const MsgCaveTeam first = cavesOf(me).cave_list(0).defend_team();
  EXPECT_THAT(first.card_list(), testing::Not(testing::Contains(card)));
  EXPECT_EQ(first.trump_id(), 0);

  ASSERT_EQ(me.send(msgType_Risk, "opt: 2 obj_id: " + std::to_string(card)), 0);
  EXPECT_THAT(cavesOf(me).cave_list(1).defend_team().card_list(), IsEmpty());

  me.now += 2 * kHour;
  ASSERT_EQ(me.send(msgType_Cave, "opt: 10 cave_index: 2 " + team), 0);
  // Calling the card back to a cave ends its risk, and the player is told so by a risk message
  // that he did not ask for.
  EXPECT_THAT(me.ids(), testing::Contains(msgType_Risk));
  const MsgAnsRisk back = me.got<MsgAnsRisk>(msgType_Risk);
  // A field sent as 0 is not the same as a field left out, so its presence is checked along with
  // its value.
  EXPECT_TRUE(back.has_card() && back.card() == 0);
  EXPECT_THAT(back.mutex_card_info().risk_list(), IsEmpty());
  EXPECT_EQ(back.risk_list_size(), 12);

  // What it has found is still to be had.
  const MsgItemUnit& find = back.will_item_list(0);
  // The find refers into back, which is a copy, so it stays valid while later answers arrive.
  const int before = me.amount(find.item_id());
  ASSERT_EQ(me.send(msgType_Risk, "opt: 3"), 0);
  EXPECT_EQ(me.amount(find.item_id()), before + find.item_num());
  EXPECT_THAT(me.got<MsgAnsRisk>(msgType_Risk).will_item_list(), IsEmpty());
}

}  // namespace
}  // namespace plorx::devserver
