/*
 * Checks how the development server books what a player gains and loses, and which messages tell
 * him of it. A Session plays the client: a test changes the state by send(), by order() or
 * directly on a Visit within with(), then reads the outcome through amount(), got() and ids().
 * Order 27 carries the tests, as its text "item,count" gives a thing or, with a negative count,
 * takes it. Time is moved through me.now or order 5. Sessions that are handed a folder share what
 * it holds, so the first has to end before the second begins.
 */
#include "devserver/Crowd.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Duties.h"
#include "devserver/families/Mail.h"
#include "engine/base/Guard.h"
#include "msgcard.pb.h"
#include "msgequip.pb.h"
#include "msggm.pb.h"
#include "msgknapsack.pb.h"
#include "msgmail.pb.h"
#include "msgnotify.pb.h"
#include "msgteamlevel.pb.h"
#include "msgtrump.pb.h"
#include "Session.h"
#include "support/TempDir.h"
#include "tables/columns/ActivitiesTwo.h"
#include "tables/columns/Items.h"

namespace plorx::devserver {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;

// Runs through every pairing of five elements and two sexes. Cards 1 to 5 are male and 6 to 10
// female, with the elements counted anew in each half: card 7 gives (7 - 1) % 5 + 1 = 2 and
// is_male 0.
TEST(Ledger, EveryNewRoleOwnsHisMainCard) {
  for (int card = 1; card <= 10; ++card) {
    Session session(kNewZone, "",
                    fmt::format("element: {} is_male: {:d}", (card - 1) % 5 + 1, card <= 5));
    session.with([card](Visit& visit) { EXPECT_TRUE(ownedCard(visit, card)) << card; });
  }
}

// The last argument of send() tells a repeat from a new request, since the text is the same for
// both. Five pieces are given; each round sells one and then repeats that sale, so 4 and then 3
// have to be left.
TEST(Ledger, WhatIsAskedAgainIsPaidOnce) {
  const TempDir players;
  const std::string sale = "opt: 3 item_id: 22011 item_type: 21 item_num: 1";
  {
    Session me(kNewZone, players.path());
    me.order(27, "22011,5");
    for (int left = 4; left >= 3; --left) {
      EXPECT_EQ(me.send(msgType_Napsack, sale), 0);
      std::vector<int> told = me.ids();
      // A repeat brings the first answer's messages again and one more Notify behind them, because
      // the silver given in between would otherwise be hidden by the older sum in the repeated
      // ones.
      told.push_back(msgType_Notify);
      me.order(27, "17,100");
      const int64_t silver = me.got<MsgAnsNotify>(msgType_Notify).role_change().silver();
      me.now += 7;
      EXPECT_EQ(me.send(msgType_Napsack, sale, 1), 0);
      EXPECT_EQ(me.ids(), told);
      // Index 1 picks the second Notify, the one that was added behind the repeated answer.
      EXPECT_EQ(me.got<MsgAnsNotify>(msgType_Notify, 1).role_change().silver(), silver)
          << "what he has been given meanwhile is in none of the first answers";
      EXPECT_EQ(me.amount(22011), left) << "an equal sale is a new one, its repeat is none";
    }
  }
  // The block above has ended the first session, so this one knows of the last sale only from the
  // folder. A repeat still has to succeed and leave the 3 pieces alone.
  Session me(kNewZone, players.path());
  EXPECT_EQ(me.send(msgType_Napsack, sale, 2), 0);
  EXPECT_EQ(me.amount(22011), 3) << "the server has stopped before he heard";
}

// Gives one of each kind and takes it back, and both ways have to send the same messages in the
// same order. A new kind of item needs a row with the code for "too few" and the messages that
// tell of it.
TEST(Ledger, EachKindIsGivenTakenAndPushed) {
  struct Case {
    int item, lessCode;
    std::vector<int> pushes;
  };
  const Case cases[] = {
      {kGold, 306, {msgType_Notify}},
      {kSilver, 303, {msgType_Notify}},
      {kStamina, 307, {msgType_Notify}},
      {9, 307, {msgType_Notify}},  // stamina, too
      {kWorldEarth, 300, {msgType_Notify}},
      {kSkillPoints, 509, {msgType_Notify}},
      {kHonor, 305, {}},
      {kGuildFunds, 711, {}},
      {22011, 331, {msgType_Napsack}},  // of the funds' type, but a thing
      {111101, 340, {msgType_Equip}},
      {20002, 322, {msgType_Napsack, msgType_Card}},
      {30002, 352, {msgType_Napsack, msgType_Trump}},
      {40002, 351, {msgType_Trump, msgType_Notify}},
      {9003, 320, {msgType_Card, msgType_Notify}},
  };
  Session me;
  // Each case is copied, because the answer to the order itself is put in front of the expected
  // pushes.
  for (Case test : cases) {
    SCOPED_TRACE(test.item);
    test.pushes.insert(test.pushes.begin(), msgType_Gm);
    const int before = me.amount(test.item);
    for (const int change : {1, -1}) {
      EXPECT_EQ(me.order(27, fmt::format("{},{}", test.item, change)), 0);
      EXPECT_THAT(me.ids(), ElementsAreArray(test.pushes));
      EXPECT_EQ(me.amount(test.item), before + (change > 0));
    }
    // Asks for one more than he owns: with 100 gold the order takes 101, and the refusal has to
    // carry the code of that kind.
    EXPECT_EQ(me.order(27, fmt::format("{},{}", test.item, -before - 1)), test.lessCode);
  }
}

TEST(Ledger, ARefusalUndoesAll) {
  Session me;
  // Either payment of 60 could be met from 100 gold, but both together need 120. The gifts come
  // first, so there is something to undo when the taking fails.
  const auto greedy = [](Visit& visit) {
    visit.give({{22001, 1}, {9003, 1}, {kHonor, 5}});
    visit.take({{kGold, 60}, {kGold, 60}});
  };
  EXPECT_THROW(me.with(greedy), ScriptError);
  // The braces turn kHonor into an int, as a list in a range-for needs elements of one type.
  for (const int item : {22001, 9003, int{kHonor}}) EXPECT_EQ(me.amount(item), 0);
  EXPECT_EQ(me.amount(kGold), 100);
  // The tally of spent gold has to be rolled back as well as the purse, or tasks that count
  // spending would move on for nothing.
  me.with([](Visit& visit) { EXPECT_EQ(visit.total(deed::goldSpent), 0); });
  EXPECT_TRUE(me.ids().empty());
}

// Souls alone only change a card's status, from 3 with one soul to 2 with 501. When the card
// itself comes twice, it is owned with status 0, and the spare one raises the souls above those
// 501, which are not used up. A second trump likewise turns into 50 fragments.
TEST(Ledger, WhatIsOwnedAlreadyBecomesSoulsOrFragments) {
  Session me;
  me.order(27, "20003,1");
  EXPECT_EQ(me.got<MsgAnsCard>(msgType_Card).card_list(0).status(), 3);
  me.order(27, "20003,500");
  EXPECT_EQ(me.got<MsgAnsCard>(msgType_Card).card_list(0).status(), 2);
  me.order(27, "9003,2");
  const MsgCardUnit card = me.got<MsgAnsCard>(msgType_Card).card_list(0);
  EXPECT_EQ(card.status(), 0);
  EXPECT_GT(card.soul(), 501);
  EXPECT_EQ(card.soul(), me.amount(20003));

  me.order(27, "40002,2");
  EXPECT_EQ(me.got<MsgAnsTrump>(msgType_Trump).trump_info().trump_list(0).fragment(), 50);
}

// Only the presence of each essence is checked, not its number, so the amounts in the pack may be
// changed freely.
TEST(Bag, APackOfEssencesHoldsAllFiveElements) {
  Session me;
  me.order(27, "80214,1");
  ASSERT_EQ(me.send(msgType_Napsack, "opt: 5 item_id: 80214 item_num: 1"), 0);
  for (const int essence : {22101, 22201, 22301, 22401, 22501}) {
    EXPECT_GT(me.amount(essence), 0) << essence;
  }
}

// What a piece costs elsewhere, at its best price in jade.
double worthOf(Visit& visit, const MsgItemUnit& item) {
  // This kSilver is a price and hides the item id of the same name within the function, so silver
  // stands in the map as 17.
  constexpr double kSilver = 1.0 / 3000, kSoul = 15, kFragment = 40.0 / 3;
  const std::map<int, double> inShops{{22002, 3}, {22003, 6}, {30000, kFragment}, {17, kSilver}};
  if (const auto found = inShops.find(item.item_id()); found != inShops.end()) return found->second;
  if (item.item_type() == ITEM_TYPE_YUANSHEN) return kSoul;
  for (const Row& goods : rowsOf(visit.tables().getact_discoutshop_conf_CSVFile())) {
    // The first row of the sale that names the item decides; later rows for it are not looked at.
    if (goods.whole(DISCOUNT_SHOP_CONF_item_id) != item.item_id()) continue;
    // The factor 1.0 keeps the fraction: 5 jade for 10 pieces is 0.5 each, where whole numbers
    // would give 0.
    return 1.0 * goods.whole(DISCOUNT_SHOP_CONF_discount_item_num) /
           goods.whole(DISCOUNT_SHOP_CONF_item_num);
  }
  // The fairy shop asks ten times of what the bag pays.
  const Row row = visit.tables().getDaoJuCSVFile().getRowDataByKey(item.item_id());
  // A piece that the bag buys for 600 silver counts 10 * 600 / 3000 = 2 jade.
  return 10 * row.whole(DAOJU_ChuShouJiaGe) * kSilver;
}

TEST(Bag, EachPackOfTheSaleHoldsMoreThanItsPriceBuys) {
  Session me;
  me.with([&](Visit& visit) { visit.give(kGold, 50'000); });
  std::vector<std::array<int, 3>> packs;  // with their number and price
  me.with([&](Visit& visit) {
    for (const Row& goods : rowsOf(visit.tables().getact_discoutshop_conf_CSVFile())) {
      const int item = goods.whole(DISCOUNT_SHOP_CONF_item_id);
      // Loose goods are left out here; only packs have contents that can be weighed against their
      // price.
      if (visit.typeOf(item) != ITEM_TYPE_GIFT) continue;
      packs.push_back({item, goods.whole(DISCOUNT_SHOP_CONF_item_num),
                       goods.whole(DISCOUNT_SHOP_CONF_discount_item_num)});
    }
  });
  // Guards against a loop that passes because it found nothing. The number has to follow the table
  // when packs are added or removed.
  EXPECT_EQ(packs.size(), 29u);
  std::map<std::pair<int, int>, double> bestPrices;  // of a piece, by type and quality
  for (const auto& [pack, count, price] : packs) {
    me.order(27, fmt::format("{},{}", pack, count));
    // Opens as many packs as one purchase holds, so that the worth of the whole can be set against
    // the price of the whole.
    const auto opened = me.ask<MsgAnsKnapsack>(
        msgType_Napsack, fmt::format("opt: 5 item_id: {} item_num: {}", pack, count));
    double worth = 0;
    me.with([&](Visit& visit) {
      for (const auto& gain : opened.gift_item()) {
        worth += gain.item_info().item_num() * worthOf(visit, gain.item_info());
      }
    });
    EXPECT_GT(worth, price) << pack;
    // With several kinds inside, the price cannot be shared out to a single piece, so such packs
    // are left out of the comparison.
    if (opened.gift_item_size() != 1) continue;
    const MsgItemUnit& only = opened.gift_item(0).item_info();
    me.with([&](Visit& visit) {
      const Row row = visit.tables().getDaoJuCSVFile().getRowDataByKey(only.item_id());
      const double each = 1.0 * price / only.item_num();
      // try_emplace() keeps the first price for a type and quality, and later packs are measured
      // against that one. If the first asks 100 for 10 pieces, a later one of 20 may cost at most
      // 200. The order of the rows in the table therefore matters.
      const auto best =
          bestPrices.try_emplace({only.item_type(), row.whole(DAOJU_PinZhi)}, each).first;
      EXPECT_LE(each, best->second) << pack << ": a smaller one beside it is cheaper";
    });
  }
}

// Changes are gathered over the whole visit: two gifts of 22010 make one entry, and silver and
// gold share one Notify. A stack that is used up is still listed, with the number 0, as leaving it
// out would look like no change.
TEST(Pushes, TellOnlyWhatChangedAndOnlyOnce) {
  Session me(kVeteransZone);
  me.with([](Visit& visit) {
    visit.give({{22010, 1}, {22010, 1}, {kSilver, 5}, {kGold, 5}});
    visit.take(22009, visit.amount(22009));
  });
  EXPECT_THAT(me.ids(), ElementsAre(msgType_Napsack, msgType_Notify));
  const auto bag = me.got<MsgAnsKnapsack>(msgType_Napsack);
  ASSERT_EQ(bag.item_list_size(), 2);
  EXPECT_EQ(bag.item_list(0).item_info().item_type(), ITEM_TYPE_SWEEP);
  EXPECT_EQ(bag.item_list(0).update_time(), me.now);
  EXPECT_EQ(bag.item_list(1).item_info().item_id(), 22009);
  EXPECT_EQ(bag.item_list(1).item_info().item_num(), 0);

  // The order of the messages is not that of the calls. pushFirst() comes last here but leads,
  // equipment goes before the card message that also() added earlier, and Card appears once
  // although a gift comes before it.
  me.with([](Visit& visit) {
    visit.give(9046, 1);
    visit.also(msgType_Card, visit.state<MsgAnsCard>());
    visit.push(Push::equipment);
    visit.pushFirst(Push::role);
  });
  EXPECT_THAT(me.ids(), ElementsAre(msgType_Notify, msgType_Equip, msgType_Card));
}

TEST(Pushes, APieceThatIsGoneIsToldAsTakenApart) {
  Session me;
  me.order(27, "111101,1");
  // The key has to be read while the piece exists, as the later message is checked against it.
  const int key = me.got<MsgAnsEquip>(msgType_Equip).equip_list().equip_info(0).key_id();
  me.order(27, "111101,-1");
  const auto gone = me.got<MsgAnsEquip>(msgType_Equip);
  EXPECT_EQ(gone.opt(), 10);
  ASSERT_EQ(gone.equip_deal_result_size(), 1);
  EXPECT_EQ(gone.equip_deal_result(0).key_id(), key);
}

// One gift crosses several levels, so the message has to hold both ends of the leap: level 1 and
// 120 stamina before, level 5 and 200 after.
TEST(Role, LevelsFollowTheCurveAndGiveStamina) {
  Session me;
  me.order(27, "19,35");
  const auto level = me.got<MsgAnsTeamLevel>(msgType_TeamLevel).teamlevel_info();
  EXPECT_EQ(level.level(), 5);
  EXPECT_EQ(level.now_story(), 11);
  EXPECT_EQ(level.level_story(), 12);
  EXPECT_EQ(level.old_level(), 1);
  EXPECT_EQ(level.old_vitality(), 120);
  EXPECT_EQ(level.now_vitality(), 200);
}

// One point returns every 360 seconds, counted from the spending: 110 becomes 111 by second 719
// and 112 at 720. The first 1000 seconds are no multiple of 360, so a count from the start of the
// session would reach 112 too early. The long wait at the end shows the limit of 120.
TEST(Role, StaminaGrowsBackFromWhenItWasSpent) {
  Session me;
  me.now += 1000;
  me.order(7, "0,0,0,-10");
  me.now += 719;
  EXPECT_EQ(me.amount(kStamina), 111);
  me.now += 1;
  EXPECT_EQ(me.amount(kStamina), 112);
  me.now += kDay;
  EXPECT_EQ(me.amount(kStamina), 120);
}

// The clock goes to the last second of the day in which the gold was spent. One second later
// today's count is 0 and a second day is counted, while the total stays at 30.
TEST(Hooks, TheDayEndsAtTheServersMidnight) {
  Session me;
  me.order(7, "-30");
  const auto spent = [&](int today, int days) {
    me.with([&](Visit& visit) {
      EXPECT_EQ(visit.today(deed::goldSpent), today);
      EXPECT_EQ(visit.total(deed::goldSpent), 30);
      EXPECT_EQ(visit.total(deed::dayPlayed), days);
    });
  };
  EXPECT_EQ(me.order(5, "2027-01-15 23:59:59"), 0);
  spent(30, 1);
  me.now += 1;
  spent(0, 2);
}

TEST(Hooks, ACardHasOneDutyAndAMailWaits) {
  Session me(kVeteransZone);
  me.with([](Visit& visit) {
    // The second duty has to remove the card from the first list, not merely add it to the other.
    setDuty(visit, 9001, Duty::aid);
    setDuty(visit, 9001, Duty::guard);
    EXPECT_TRUE(dutiesOf(visit).aid_list().empty());
    EXPECT_THAT(dutiesOf(visit).cave_list(), testing::Contains(9001));
  });
  const int before = me.ask<MsgAnsMail>(msgType_Mail, "opt: 10").mail_info().uncollect_count();
  me.with([](Visit& visit) { sendMail(visit, "礼物", {{kGold, 5}}); });
  EXPECT_EQ(me.got<MsgAnsMail>(msgType_Mail).mail_info().uncollect_count(), before + 1);
}

// Every call starts a fresh session, so equal seeds give equal rolls. Fixed values are used up
// first: 7 stays, 5000 is cut to 999, the highest that roll(1000) gives, and the third roll equals
// the first free one, so fixed values take nothing from the seeded sequence.
TEST(Chance, IsSeededAndCanBeFixed) {
  const auto rolls = [](const char* fixed) {
    Session me;
    if (fixed) me.order(100, fixed);
    std::vector<int> rolls;
    for (int i = 0; i < 3; ++i) me.with([&](Visit& visit) { rolls.push_back(visit.roll(1000)); });
    return rolls;
  };
  const std::vector<int> free = rolls(nullptr);
  EXPECT_NE(free[0], free[1]);
  EXPECT_THAT(rolls("7,5000"), ElementsAre(7, 999, free[0]));
}

TEST(Orders, AreListedAndBadOnesRefused) {
  Session me;
  const std::string help = me.ask<MsgAnsGM>(msgType_Gm, "opt: 0").answer();
  // The line break pins a number to the start of its line, so that "\n7 " is not found in the line
  // of order 27.
  for (const char* order : {"5 ", "\n6 ", "\n7 ", "\n15 ", "\n27 ", "\n36 ", "\n38 "}) {
    EXPECT_THAT(help, testing::HasSubstr(order));
  }
  // Code 16 answers an unknown order and 17 a text that cannot be read, be it a missing part, a
  // level of 0, a number too large or a day the calendar lacks. The other codes come from the
  // booking itself.
  const std::tuple<int, const char*, int> bad[] = {
      {4711, "", 16},    {27, "22001", 17},         {27, "12345,1", 330},
      {6, "0", 17},      {7, "99999999999999", 17}, {5, "2027-02-30 0:0:0", 17},
      {27, "1,-1", 327}, {27, "111101,9999999", 31}};
  for (const auto& [opt, text, code] : bad) EXPECT_EQ(me.order(opt, text), code) << text;
}

TEST(Veteran, HasMuchAndKeepsItOverARestart) {
  const TempDir folder;
  std::string cards;
  {
    Session me(kVeteransZone, folder.path());
    me.with([](Visit& visit) {
      EXPECT_EQ(visit.role().team_level(), 60);
      EXPECT_GE(strongestCards(visit, 100).size(), 40u);
      // Line breaks and a line that resembles a heading have to come back unchanged, as a player
      // may write what he likes.
      visit.role().set_sign_name("一\n== role\n二");
      visit.list("a list") = {3, -4};
    });
    me.order(101, "16,777");
    // The full text of the answer is kept, so a difference in any printed field of a card shows up
    // after the restart.
    cards = me.ask<MsgAnsCard>(msgType_Card, "opt: 1").DebugString();
  }
  Session me(kVeteransZone, folder.path());
  EXPECT_EQ(me.amount(kHonor), 777);
  EXPECT_EQ(me.ask<MsgAnsCard>(msgType_Card, "opt: 1").DebugString(), cards);
  me.with([](Visit& visit) {
    EXPECT_EQ(visit.role().sign_name(), "一\n== role\n二");
    EXPECT_THAT(visit.list("a list"), ElementsAre(3, -4));
  });
}

TEST(Crowd, HasTwoHundredPeopleAroundTheVeteran) {
  Session(kVeteransZone).with([](Visit& visit) {
    std::set<std::string> names;
    for (const Person& person : visit.crowd().all()) {
      names.insert(person.info.nick_name());
      // Comparing addresses demands that find() returns the very entry of all() and that no two
      // people share a gid.
      EXPECT_EQ(visit.crowd().find(person.gid), &person);
      EXPECT_EQ(person.team.card_list_size(), 5);
    }
    EXPECT_EQ(names.size(), 200u);
    EXPECT_TRUE(names.contains("%s仙人"));
    EXPECT_EQ(visit.crowd().membersOf(Crowd::kVeteransGuild).size(), 23u);
    for (int guild = 2; guild <= 12; ++guild) EXPECT_FALSE(visit.crowd().membersOf(guild).empty());
    // Their cards have grown as a player's do: his equals are of about his level.
    int power = 0;
    // The strength of a player is the sum over his five best cards, as many as each person's team
    // has.
    for (const MsgCardUnit* card : strongestCards(visit, 5)) power += card->fighting();
    EXPECT_NEAR(visit.crowd().near(power, 1)[0]->info.team_level(), visit.role().team_level(), 5);
    // Asked for a strength of 0, near() has to reach the end of the list without running over it.
    EXPECT_EQ(visit.crowd().near(0, 5).back(), &visit.crowd().all().back());
  });
}

}  // namespace
}  // namespace plorx::devserver
