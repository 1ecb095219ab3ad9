// Time that passes without the player, and a clock that has been wrong.
#include "devserver/families/Mail.h"
#include "msgactivity.pb.h"
#include "msgarena.pb.h"
#include "msgcard.pb.h"
#include "msgcastle.pb.h"
#include "msgequip.pb.h"
#include "msgfairyau.pb.h"
#include "msginfdefend.pb.h"
#include "msginstance.pb.h"
#include "msgknapsack.pb.h"
#include "msgmail.pb.h"
#include "msgreave.pb.h"
#include "msgrisk.pb.h"
#include "msgvip.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// Reads the stored box rather than an answer. No status is looked at, so a letter whose items were
// taken still counts while it is in the list.
std::vector<std::string> letters(Session& me) {
  std::vector<std::string> texts;
  me.with([&](Visit& visit) {
    for (const auto& mail : visit.state<MsgAnsMail>().system_list()) {
      texts.push_back(mail.mail_content());
    }
  });
  return texts;
}

// 0, or the code of a refusal.
int takeLetters(Session& me) {
  // One request names every letter that still holds something: those of status 2 and those without
  // items are passed over. Letters 7 and 9 give "opt: 4" followed by two mail_id_list entries,
  // with mail_id_2 7 and 9. If there are none, the bare "opt: 4" is sent.
  std::string request = "opt: 4";
  me.with([&](Visit& visit) {
    for (const auto& mail : visit.state<MsgAnsMail>().system_list()) {
      if (mail.mail_status() == 2 || mail.item_list().empty()) continue;
      request += fmt::format(" mail_id_list {{ mail_id_1: 1 mail_id_2: {} }}", mail.mail_id_2());
    }
  });
  return me.send(msgType_Mail, request);
}

// --- nobody is refused what he has not asked for ---

TEST(Absence, ASpoilThatHasNoRoomComesByLetterAndLocksNobodyOut) {
  Session me(kVeteransZone);
  int room = 0;
  me.with([&](Visit& visit) {
    // The bag is taken to hold 2000 pieces. With 40 in it, room is 1960 and the order below fills
    // it to the last place, so that one piece more is refused with 31.
    room = 2000 - visit.state<MsgAnsEquip>().equip_list().equip_info_size();
  });
  ASSERT_EQ(me.order(27, fmt::format("111101,{}", room)), 0);
  EXPECT_EQ(me.order(27, "111101,1"), 31) << "who asks is told";

  const auto stock = me.ask<MsgAnsAuction>(msgType_FairyauAuction, "opt: 1 chapter: 1").item_list();
  // The last item on offer. Its id is kept, because the rest of the test follows this one item
  // from the request to the bag.
  const int spoil = stock.rbegin()->item_id();
  ASSERT_EQ(me.send(msgType_FairyauAuction, fmt::format("opt: 4 chapter: 1 item_id: {}", spoil)),
            0);
  // A day later the spoil meets a full bag. The request that comes upon it must still return 0;
  // the spoil waits in a letter and is not yet counted among what he owns.
  me.now += kDay;
  EXPECT_EQ(me.send(msgType_Mail, "opt: 10"), 0);
  EXPECT_THAT(letters(me), Contains(HasSubstr("已满")));
  EXPECT_EQ(me.amount(spoil), 0);
  // A negative count takes pieces away. Ten free places are enough for the letter to be taken
  // after all.
  EXPECT_EQ(me.order(27, "111101,-10"), 0);
  EXPECT_EQ(takeLetters(me), 0);
  EXPECT_EQ(me.amount(spoil), 1);
}

// --- a fight belongs to the day on which it was allowed ---

TEST(Midnight, AFightThatItOvertakesIsPaidAndTakesNoTryOfTheNewDay) {
  Session me(kVeteransZone);
  // Ten seconds before the day ends, so the fights below begin on the old day and the one minute
  // added later is enough to reach the new one.
  me.now = midnightBefore(me.now) + kDay - 10;
  const auto endless = [&](const char* request) {
    return me.ask<MsgAnsInfDefend>(msgType_EndLessDefense, request);
  };
  const auto gate = [&](const char* request) {
    return me.ask<MsgAnsActivity>(msgType_EventDefense, request);
  };
  // Sends the request and reads from its answer how many tries stage 101 has left. The result of
  // findIn is used unchecked, so the request must be one whose answer holds 101 in its first
  // chapter.
  const auto attempts = [&](const char* request) {
    const auto chapter = me.ask<MsgAnsInstance>(msgType_Instance, request).chapter_info();
    return findIn(chapter.chapter_list(0).section_list(), &MsgSectionUnit::id, 101)->less_times();
  };
  endless("opt: 3 area_index: 1");
  endless("opt: 5");
  gate("opt: 1");
  // Opens the stage before midnight as well as reading the tries; the first kWin below ends this
  // fight.
  const int had = attempts("opt: 2 section_id: 101");

  me.now += kMinute;
  const int silver = me.amount(kSilver);
  const MsgAnsInfDefend won = endless("opt: 6 result { result: 1 }");
  EXPECT_EQ(won.get_list().item_info(0).item_id(), kSilver);
  EXPECT_EQ(me.amount(kSilver), silver + won.get_list().item_info(0).item_num());
  EXPECT_EQ(won.role_info().join_area(), 0) << "the new day's run has not begun";
  EXPECT_EQ(gate("opt: 5 num: 1 event_result { result: 1 }").challenge_num(), 2);
  const char* kWin = "opt: 3 section_id: 101 section_info { fight_result: 1 star_count: 3 }";
  // The first win belongs to yesterday's fight and leaves the new day's tries alone. The second
  // follows a fight opened today and takes one: if had is 10, the answers are 10 and then 9.
  EXPECT_EQ(attempts(kWin), had);
  attempts("opt: 2 section_id: 101");
  EXPECT_EQ(attempts(kWin), had - 1);
}

// --- a clock that was ahead and is set back ---

TEST(Clock, AMonthsCardOfADayAheadBeginsToday) {
  Session me;
  const auto days = [&](const char* request) {
    return me.ask<MsgAnsVip>(msgType_Vip, request).vip_info().month_card_day();
  };
  me.now += 300 * kDay;
  EXPECT_EQ(days("opt: 4 charge_id: 1"), 30);
  // The card was bought 300 days ahead. Counted from that day it would still have 330 days to run;
  // it must show 30, and 20 after ten real days.
  me.now -= 300 * kDay;
  EXPECT_EQ(days("opt: 1"), 30);
  me.now += 10 * kDay;
  EXPECT_EQ(days("opt: 1"), 20);
}

// Acts while the clock is 300 days ahead, sets it back and acts again. A time stored in the future
// must not be read as a wait that lasts until then.
TEST(Clock, WhatWasDoneAheadOfTimeKeepsNobodyWaiting) {
  Session me(kVeteransZone);
  const auto fight = [&] {
    const auto target = me.ask<MsgAnsArena>(msgType_Arena, "opt: 1").target_list(0);
    // The fight is reported only if it was allowed. What fight() returns is the code of the
    // permission, not of the report.
    const int code =
        me.send(msgType_Arena, fmt::format("opt: 10 atk_info {{ gid: {} }}", target.gid()));
    if (code == 0) {
      me.send(msgType_Arena, fmt::format("opt: 4 atk_info {{ gid: {} result: 1 }}", target.gid()));
    }
    return code;
  };
  const auto doAll = [&] {
    // A braced list is evaluated from left to right, so the arena's code comes first and the
    // chat's second.
    return std::vector{fight(), me.send(msgType_Chat, "opt: 2 content: '道友好'")};
  };
  me.send(msgType_FairyauCastle, "opt: 1");
  me.now += 300 * kDay;
  EXPECT_THAT(doAll(), ElementsAre(0, 0));
  me.now -= 300 * kDay;
  // The codes of this round are not looked at. What counts is that a minute later both are
  // accepted.
  doAll();
  me.now += kMinute;
  EXPECT_THAT(doAll(), ElementsAre(0, 0));

  const auto wars = me.ask<MsgAnsCastle>(msgType_FairyauCastle, "opt: 1").castle_list();
  for (const MsgCastleUnit& castle : wars) {
    // A contest planned while the clock was ahead would open some 300 days from now; six hours is
    // the most that is allowed.
    EXPECT_LE(castle.act_open_time() - me.now, 6 * kHour) << castle.castle_id();
  }
  EXPECT_EQ(takeLetters(me), 0);
  // Counted after the letters were taken, so the day that follows has to add to the box by itself.
  const size_t had = letters(me).size();
  me.now += kDay;
  me.send(msgType_Mail, "opt: 10");
  EXPECT_GT(letters(me).size(), had) << "the arena pays each evening";
}

// Puts the clock close to zero, logs in, and returns to today. To the server this looks like an
// absence of decades, which must neither refuse the login nor be paid in full.
TEST(Clock, ASessionIn1970CostsNoWaitAndPaysAYearAtMost) {
  Session me(kVeteransZone);
  me.send(msgType_FairyauCastle, "opt: 1");
  me.send(msgType_Arena, "opt: 1");
  // exchange sets the clock to one hour after its zero and keeps the true time for the way back.
  const int today = std::exchange(me.now, kHour);
  EXPECT_EQ(me.send(msgType_Login, fmt::format("device_code: '1' gid: {}", me.gid)), 0);
  me.send(msgType_Arena, "opt: 1");
  const int had = me.amount(kSilver);
  me.now = today;
  EXPECT_EQ(me.send(msgType_Login, fmt::format("device_code: '1' gid: {}", me.gid)), 0);
  me.with([](Visit& visit) {
    // One contest in four hours makes six a day, and one more may fall on the edge. If the longest
    // absence were 365 days, the bound would be 365 * 6 + 1 = 2191.
    EXPECT_LE(visit.number("castle.contests"), kLongestAbsence * 6 + 1) << "one in four hours";
  });
  EXPECT_EQ(takeLetters(me), 0);
  EXPECT_LT(me.amount(kSilver) - had, 10'000'000);
}

// --- a bag without room ---

TEST(Letters, GiveWhatFitsAndKeepTheRest) {
  Session me(kVeteransZone);
  // Takes what already waits, so that the amounts below change only by the letters that this test
  // sends.
  takeLetters(me);
  // Leaves exactly so many free places: with room for 500 and left at 2, it orders 498. The room
  // is asked for anew, so it does not matter what the bag holds.
  const auto fillUp = [&](int left) {
    int room = 0;
    me.with([&](Visit& visit) { room = visit.roomFor(111101); });
    EXPECT_EQ(me.order(27, fmt::format("111101,{}", room - left)), 0);
  };
  fillUp(2);
  const int jade = me.amount(kGold), swords = me.amount(161305);
  // Five swords meet two free places, while the jade needs none. He gets all 70 jade and two
  // swords, and three swords stay in the letter.
  me.with([](Visit& visit) { sendMail(visit, "一", {{161305, 5}, {kGold, 70}}); });
  EXPECT_EQ(takeLetters(me), 0);
  // The list in the answer names the letters that were emptied. This one still holds three swords,
  // so it is not among them.
  EXPECT_EQ(me.got<MsgAnsMail>(msgType_Mail).mail_id_list_size(), 0) << "it is not empty yet";
  EXPECT_EQ(me.amount(kGold), jade + 70);
  EXPECT_EQ(me.amount(161305), swords + 2);
  EXPECT_EQ(takeLetters(me), 31) << "nothing fits any more";

  // All that follows finds one letter, however much it is.
  const size_t had = letters(me).size();
  for (int i = 0; i < 20; ++i) {
    // Inside unasked() a gift that finds no room goes to the letters instead of being refused.
    // Twenty such gifts share one letter.
    me.with([](Visit& visit) { visit.unasked([&] { visit.give(161305, 1); }); });
  }
  EXPECT_EQ(letters(me).size(), had + 1);
  // Now there is room for all. Two letters are emptied, the one with the 3 swords left over and
  // the one with the 20, which makes 2 + 3 + 20 = 25 since the start.
  me.order(27, "111101,-300");
  EXPECT_EQ(takeLetters(me), 0);
  EXPECT_EQ(me.got<MsgAnsMail>(msgType_Mail).mail_id_list_size(), 2);
  EXPECT_EQ(me.amount(161305), swords + 5 + 20);
}

TEST(Letters, OfAFullBoxDoNotMixWhatAlwaysFitsWithPieces) {
  Session me(kVeteransZone);
  takeLetters(me);
  for (int i = 0; i < 150; ++i) {
    me.with([i](Visit& visit) {
      // Odd numbers bring a sword, even ones a jade, so 75 of each. The box has to join letters to
      // stay within its size, and it may join only like with like: jade in one letter with swords
      // would depend on the room in the bag.
      sendMail(visit, "一", {i % 2 ? ItemCount{161305, 1} : ItemCount{kGold, 1}});
    });
  }
  me.with([](Visit& visit) {
    for (const auto& mail : visit.state<MsgAnsMail>().system_list()) {
      EXPECT_LE(mail.item_list_size(), 1);
    }
  });
  const int jade = me.amount(kGold), swords = me.amount(161305);
  EXPECT_EQ(takeLetters(me), 0);
  EXPECT_EQ(me.amount(kGold), jade + 75);
  EXPECT_EQ(me.amount(161305), swords + 75);
}

TEST(Letters, HaveAnEndAndLoseNothing) {
  Session me;
  EXPECT_EQ(takeLetters(me), 0);
  const int had = me.amount(22010);
  for (int i = 0; i < 250; ++i) {
    me.with([](Visit& visit) { sendMail(visit, "扫荡令", {{22010, 1}}); });
  }
  // 250 letters go into a box of at most 100, so they must have been joined. The sum taken
  // afterwards shows that no token was dropped on the way.
  EXPECT_LE(letters(me).size(), 100u);
  EXPECT_EQ(takeLetters(me), 0);
  EXPECT_EQ(me.amount(22010), had + 250);
}

// --- ninety days, lived in two ways ---

// PLORX_LONG=1 asks for all of them.
const int kDays = std::getenv("PLORX_LONG") ? 90 : 12, kPlaysEach = kDays / 3;

// What a player does on a day on which he plays.
void play(Session& me) {
  // Sends the requests in the order written, which matters: a fight is begun before its result is
  // told. The request is printed on failure, as the line is the same for all.
  const auto all = [&](std::initializer_list<std::pair<int, std::string>> requests) {
    for (const auto& [id, request] : requests) EXPECT_EQ(me.send(id, request), 0) << request;
  };
  const int rival = me.ask<MsgAnsArena>(msgType_Arena, "opt: 1").target_list(0).gid();
  all({{msgType_Arena, fmt::format("opt: 10 atk_info {{ gid: {} }}", rival)},
       {msgType_Arena, fmt::format("opt: 4 atk_info {{ gid: {} result: 1 }}", rival)},
       {msgType_Reave, "opt: 1"},
       {msgType_Reave, "opt: 8 team_info { card_list: 9001 } obj_index: 1"},
       {msgType_Reave, "opt: 9 reave_result { fight_result: 1 }"},
       {msgType_EndLessDefense, "opt: 3 area_index: 1"},
       {msgType_EndLessDefense, "opt: 7"},
       {msgType_Vip, "opt: 4 charge_id: 1"},  // a month's card
       {msgType_Vip, "opt: 4 charge_id: 6"},
       {msgType_Card, "opt: 12 card_id: 9003 position: 1"},
       {msgType_Risk, "opt: 2 obj_id: 9004"},
       {msgType_Cave, "opt: 1"}});
  // Asked for apart from the list above, since the id of the first spoil has to be known before it
  // can be named.
  const auto spoils = me.ask<MsgAnsAuction>(msgType_FairyauAuction, "opt: 1 chapter: 1");
  all({{msgType_FairyauAuction,
        fmt::format("opt: 4 chapter: 1 item_id: {}", spoils.item_list(0).item_id())}});
}

// Used on days that follow one another, so each of these must be accepted even if nothing new was
// begun since the last time.
void takeAll(Session& me) {
  EXPECT_EQ(takeLetters(me), 0);
  EXPECT_EQ(me.send(msgType_Card, "opt: 13"), 0);
  EXPECT_EQ(me.send(msgType_Risk, "opt: 3"), 0);
}

// He takes what has come for him.
void lookIn(Session& me) {
  for (const auto& [id, request] : std::initializer_list<std::pair<int, const char*>>{
           {msgType_RoleBrief, "device_code: '1'"},
           {msgType_Login, "device_code: '1' gid: $gid"},
           {msgType_Mail, "opt: 1 mail_page: 1"},
           {msgType_Arena, "opt: 1"},
           {msgType_Reave, "opt: 1"},
           {msgType_EndLessDefense, "opt: 1"},
           {msgType_Card, "opt: 11"},
           {msgType_Risk, "opt: 1"},
           {msgType_ActRed, "opt: 1"}}) {
    EXPECT_EQ(me.send(id, request), 0) << request;
  }
  takeAll(me);
}

// Everything that he owns once he has taken what waits for him.
std::map<int, int> fortuneAfter(bool looksInDaily) {
  // Both kinds of player play on the same days and differ only in lookIn() on the days between.
  // Whatever differs in the end is therefore owed to the visits.
  Session me(kVeteransZone);
  // The clock moves on after the last day too. With 12 days he plays on days 0, 4 and 8, and the
  // final taking falls on day 12, four days after the last play.
  for (int day = 0; day < kDays; ++day, me.now += kDay) {
    if (day % kPlaysEach == 0) {
      play(me);
    } else if (looksInDaily) {
      lookIn(me);
    }
  }
  takeAll(me);
  EXPECT_EQ(me.send(msgType_Income, "opt: 8"), 0);
  std::map<int, int> fortune;
  me.with([&](Visit& visit) {
    for (const Row& item : rowsOf(visit.tables().getDaoJuCSVFile())) {
      // Items of which he has none are left out, so the two maps may have different keys.
      if (const int count = visit.amount(item.whole(0)); count != 0) fortune[item.whole(0)] = count;
    }
  });
  return fortune;
}

// Strikes each item of the daily visitor from the other's map while comparing it. If seldom holds
// A: 5 and B: 2 and the daily one only A: 5, A is set to 0 and the last loop reports B with 2. An
// item that only the daily visitor has is compared with 0.
TEST(Absence, WhoComesSeldomHasInTheEndWhatADailyVisitorHas) {
  std::map<int, int> seldom = fortuneAfter(false);
  for (const auto& [item, count] : fortuneAfter(true)) {
    EXPECT_EQ(std::exchange(seldom[item], 0), count) << "item " << item;
  }
  for (const auto& [item, more] : seldom) EXPECT_EQ(more, 0) << "item " << item;
}

}  // namespace
}  // namespace plorx::devserver
