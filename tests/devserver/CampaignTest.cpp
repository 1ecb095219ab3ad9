/*
 * Plays the stages by request and checks the code, the answer and what the player then owns.
 * send() names a way of playing (opt) and a stage, win() reports a won fight and returns the
 * answer, and load() asks for all chapters. Many tests first put the player where they need him
 * with me.order(): 27 adds to what he owns, 101 sets a stock to a number, 6 sets the level and 15
 * moves him on through the stages. Two short tests at the end look at the team and at the list of
 * runes.
 */
#include "devserver/families/Campaign.h"

#include "devserver/families/Teams.h"
#include "devserver/World.h"
#include "msgcard.pb.h"
#include "msgequip.pb.h"
#include "msginstance.pb.h"
#include "msgmatrix.pb.h"
#include "msgrank.pb.h"
#include "msgshop.pb.h"
#include "msgteamlevel.pb.h"
#include "Session.h"
#include "tables/columns/Stages.h"

namespace plorx::devserver {
namespace {

using testing::ElementsAre;
using testing::IsSupersetOf;

constexpr int kToken = 22010, kRune = 37001;

int send(Session& me, int opt, int stage, const std::string& rest = "") {
  return me.send(msgType_Instance, fmt::format("opt: {} section_id: {} {}", opt, stage, rest));
}
MsgAnsInstance answerOf(const Session& me) { return me.got<MsgAnsInstance>(msgType_Instance); }
MsgAnsInstance win(Session& me, int stage, int stars = 3, int opt = 3) {
  // Only expected, so a refused win does not stop the test; it goes on with the last stage answer
  // that the session holds.
  EXPECT_EQ(
      send(me, opt, stage, fmt::format("section_info {{ fight_result: 1 star_count: {} }}", stars)),
      0);
  return answerOf(me);
}
MsgAnsInstance load(Session& me) { return me.ask<MsgAnsInstance>(msgType_Instance, "opt: 1"); }

void expectEnemiesInOpenStages(const MsgChapterInfo& chapters) {
  for (const MsgChapterUnit& chapter : chapters.chapter_list()) {
    for (const MsgSectionUnit& stage : chapter.section_list()) {
      // Holds both ways: an open stage must tell its enemies, and a closed one must not.
      EXPECT_EQ(stage.monster_list().empty(), stage.status() == 0) << stage.id();
    }
  }
}

TEST(Campaign, AWinPaysWhatTheStageShowed) {
  Session me;
  // Read before the fight, since the stage may show other drops once it is won.
  const MsgSectionUnit shown = load(me).chapter_info().chapter_list(0).section_list(0);
  std::map<int, int> expected = {{kSilver, me.amount(kSilver) + shown.total_silver()}};
  for (const MsgItemUnit& drop : shown.item_list()) {
    // Low ids are left out, and silver is counted through total_silver() instead. A new player has
    // none of the other items, so their sums start at 0.
    if (drop.item_id() > 100) expected[drop.item_id()] += drop.item_num();
  }
  const MsgChapterUnit chapter = win(me, 101, 2).chapter_info().chapter_list(0);
  EXPECT_EQ(me.ids().front(), msgType_Instance);
  EXPECT_THAT(me.ids(), IsSupersetOf({msgType_TeamLevel, msgType_Card, msgType_Notify}));
  EXPECT_EQ(me.got<MsgAnsCard>(msgType_Card).card_list(0).exp(), 25);
  EXPECT_EQ(chapter.section_list(0).score(), 2);
  EXPECT_EQ(chapter.section_list(0).less_times(), 9);
  EXPECT_EQ(chapter.section_list(1).status(), 1);
  for (const auto& [item, count] : expected) EXPECT_EQ(me.amount(item), count) << item;
  // He starts with 120, the stage takes 6 and the win brings 20, which leaves 134.
  EXPECT_EQ(me.amount(kStamina), 120 - 6 + 20);
  // A worse result does not replace a better one: one star now, but the score stays at 2.
  EXPECT_EQ(win(me, 101, 1).chapter_info().chapter_list(0).section_list(0).score(), 2);
}

TEST(Campaign, TheRankingKnowsWhenHisStarsWereReached) {
  Session me(kVeteransZone);
  // Takes the time after the hour was added, which is the moment of the first win. The second win
  // an hour later must not move it.
  const int reached = me.now += kHour;
  win(me, 1603);
  me.now += kHour;
  win(me, 1603);  // brings no star any more
  const auto stars = me.ask<MsgAnsRank>(msgType_Rank, "opt: 2").star_rank();
  // my_order() counts from 1, the list from 0.
  EXPECT_EQ(stars.star_list(stars.my_order() - 1).update_time(), reached);
}

TEST(Campaign, TheFirstWinsBringWhatTheTutorialCountsOn) {
  Session me;
  int stage = 101;
  // The level after each of the wins from 101 to 106. The fifth brings no new level, so 5 stands
  // twice.
  for (const int level : {2, 3, 4, 5, 5, 6}) {
    win(me, stage++);
    EXPECT_EQ(me.got<MsgAnsTeamLevel>(msgType_TeamLevel).teamlevel_info().level(), level);
  }
  for (const int piece : {114111, 124101, 134101, 144101, 154111, 164101}) {
    EXPECT_GT(me.amount(piece), 0) << piece;
  }
}

TEST(Campaign, CardsThatFoughtRiseNoHigherThanTheMainCharacter) {
  Session me;
  for (const char* card : {"9001,1", "9002,1"}) me.order(27, card);
  me.order(6, "50");
  me.order(15, "1201");
  me.send(msgType_Matrix, "opt: 2 matrix_list { gid: $gid card_id: 9001 }");
  // The main character is not in the team and gains nothing, which holds 9001 at level 1. Its
  // experience fills the bar and stops there. 9002 is owned but did not fight, so the answer has
  // one card.
  win(me, 1201);
  auto cards = me.got<MsgAnsCard>(msgType_Card).card_list();
  ASSERT_EQ(cards.size(), 1);
  EXPECT_EQ(cards[0].level(), 1);
  EXPECT_EQ(cards[0].exp(), cards[0].level_exp());

  me.send(msgType_Matrix,
          "opt: 2 matrix_list { gid: $gid card_id: 9001 } matrix_list { gid: $gid card_id: 1 }");
  // With both in the team the main character rises, and the other card may follow up to the same
  // level.
  win(me, 1201);
  cards = me.got<MsgAnsCard>(msgType_Card).card_list();
  ASSERT_EQ(cards.size(), 2);
  EXPECT_GT(cards[0].level(), 1);
  EXPECT_EQ(cards[1].level(), cards[0].level());
}

TEST(Campaign, ADefeatCostsOnlyTheRunes) {
  Session me;
  const std::string lost =
      "section_info { fight_result: 0 charm_list { item_id: 37001 item_num: 2 } }";
  // He has no runes yet, though the report names two. It is accepted all the same, and no other
  // message comes with the answer.
  EXPECT_EQ(send(me, 3, 101, lost), 0);
  EXPECT_THAT(me.ids(), ElementsAre(msgType_Instance));
  EXPECT_EQ(answerOf(me).chapter_info().chapter_list(0).section_list(0).status(), 2);
  me.order(27, "37001,5");
  // Two of the five runes are gone, while the stamina is untouched.
  send(me, 3, 101, lost);
  EXPECT_EQ(me.amount(kRune), 3);
  EXPECT_EQ(me.amount(kStamina), 120);
}

TEST(Campaign, StagesOpenByTheOneBeforeAndByLevel) {
  Session me;
  EXPECT_EQ(send(me, 2, 102), 500);
  EXPECT_EQ(send(me, 6, 101), 500) << "elite";
  // With the stages up to 114 behind him he can win 115, the last of its chapter. The answer would
  // carry the next chapter too, if his level were high enough to open it.
  me.order(15, "114");
  EXPECT_EQ(win(me, 115).chapter_info().chapter_list_size(), 1) << "the next one takes level 4";
  me.order(6, "8");
  const MsgAnsInstance all = load(me);
  EXPECT_EQ(all.chapter_info().chapter_list(1).section_list(0).status(), 1);
  EXPECT_EQ(all.elite_info().chapter_list(0).section_list(0).status(), 1);
  EXPECT_EQ(all.elite_info().chapter_list(0).award_info(2).star_count(), 15);

  me.order(15, "214");
  // Here the next chapter does open, so it comes with the answer, and its first stage must have
  // its enemies with it.
  const MsgAnsInstance last = win(me, 215);
  ASSERT_EQ(last.chapter_info().chapter_list_size(), 2);
  EXPECT_EQ(last.chapter_info().chapter_list(1).section_list(0).status(), 1);
  expectEnemiesInOpenStages(last.chapter_info());
}

TEST(Campaign, AttemptsRunOutAreBoughtAndReturnWithTheDay) {
  Session me(kVeteransZone);
  // Three fights a day for this stage; after them even opening it is refused with 29.
  const auto useUp = [&] {
    for (int i = 0; i < 3; ++i) EXPECT_EQ(send(me, 9, 101), 0);
    EXPECT_EQ(send(me, 6, 101), 29);
  };
  useUp();
  const int gold = me.amount(kGold);
  for (int i = 0; i < 5; ++i) EXPECT_EQ(send(me, 8, 101), 0) << "five at VIP 6";
  expectEnemiesInOpenStages(answerOf(me).elite_info());
  EXPECT_EQ(send(me, 8, 101), 29);
  // The sixth purchase was refused and must cost nothing, so 250 is the price of the five.
  EXPECT_EQ(me.amount(kGold), gold - 250);
  EXPECT_EQ(me.send(msgType_Vip, "opt: 4 charge_id: 9"), 0);
  EXPECT_EQ(send(me, 8, 101), 0) << "one more at VIP 7";
  EXPECT_EQ(send(me, 8, 101), 29);
  // Six purchases do not add up to more tries: three fights are allowed again and then it is over.
  useUp();
  me.now += kDay;
  EXPECT_EQ(send(me, 6, 101), 0);
  EXPECT_EQ(send(me, 8, 101), 0);
  // Tries are left on the new day, so the refusal has a code of its own, 512: 11 of item 20 are
  // too few.
  me.order(101, "20,11");
  EXPECT_EQ(send(me, 6, 101), 512);
}

TEST(Campaign, ASweepTellsItsStageAloneAndTakesATokenOrGold) {
  Session me(kVeteransZone);
  EXPECT_EQ(send(me, 4, 1604), 502);
  // One token and one gold pay for just two sweeps. The first takes the token and leaves the gold,
  // the second takes the gold, and the third is refused with 306.
  me.order(101, "22010,1");
  me.order(101, "18,1");
  EXPECT_EQ(send(me, 4, 203), 0);
  const MsgChapterInfo chapters = answerOf(me).chapter_info();
  ASSERT_EQ(chapters.chapter_list(0).section_list_size(), 1);
  const MsgSectionUnit& swept = chapters.chapter_list(0).section_list(0);
  EXPECT_EQ(swept.id(), 203);
  // In a sweep this field carries the experience: 12, where a day without boosts gives 6.
  EXPECT_EQ(swept.story(), 12) << "his experience is doubled";
  EXPECT_FALSE(swept.item_list().empty());
  expectEnemiesInOpenStages(chapters);
  EXPECT_EQ(me.amount(kToken), 0);
  EXPECT_EQ(me.amount(kGold), 1);
  EXPECT_EQ(send(me, 4, 203), 0);
  EXPECT_EQ(send(me, 4, 203), 306);
  // Two sweeps at 6 each; the refused third took nothing.
  EXPECT_EQ(me.amount(kStamina), 120 - 12);
}

TEST(Campaign, TheBoostsRaiseWhatAStageBringsFromTheFourthDay) {
  // Gives four numbers for one day: the card's experience from a win, the drops the stage then
  // shows, and the experience and drops of a sweep. A new session stands on day 1, so day 4 is
  // three days on.
  const auto gainsOnDay = [](int day) {
    Session me;
    me.now += (day - 1) * kDay;
    win(me, 101);
    const int experience = me.got<MsgAnsCard>(msgType_Card).card_list(0).exp();
    const auto sum = [](const MsgSectionUnit& stage) {
      int sum = 0;
      for (const MsgItemUnit& item : stage.item_list()) {
        // Experience is listed among the items but is no drop, and it is compared apart.
        if (item.item_type() != ITEM_TYPE_EXP_VALUE) sum += item.item_num();
      }
      return sum;
    };
    const int drops = sum(load(me).chapter_info().chapter_list(0).section_list(0));
    send(me, 4, 101);
    const MsgSectionUnit swept = answerOf(me).chapter_info().chapter_list(0).section_list(0);
    return std::vector{experience, drops, swept.story(), sum(swept)};
  };
  const std::vector<int> plain = gainsOnDay(3);
  EXPECT_THAT(plain, ElementsAre(25, plain[1], 6, plain[1]));
  // Measured by the drops of the third day. If those were 100, the stage would now show 200 and
  // the sweep bring 300, while the experience doubles from 25 to 50 and from 6 to 12.
  EXPECT_THAT(gainsOnDay(4), ElementsAre(50, 2 * plain[1], 12, 3 * plain[1]));
}

// A full bag is no reward, and a prize stage takes half a minute of a player's time.
TEST(Campaign, GearIsAFindAndAPrizeStageWorthMoreThanAStage) {
  Session me(kVeteransZone);
  const auto pieces = [&] {
    int count = 0;
    me.with(
        [&](Visit& visit) { count = visit.state<MsgAnsEquip>().equip_list().equip_info_size(); });
    return count;
  };
  int silver = 0, runs = 0, finds = 0;
  for (int stage = 1501; stage <= 1515; ++stage) {
    for (int i = 0; i < 10; ++i, ++runs) {
      // Gives each sweep just what it uses up, or the 150 runs would end early for want of it.
      me.order(101, "20,6");
      const int before = pieces();
      ASSERT_EQ(send(me, 4, stage), 0);
      const MsgSectionUnit swept = answerOf(me).chapter_info().chapter_list(0).section_list(0);
      // Keeps the best single sweep, the yardstick for the prize stages below.
      silver = std::max(silver, swept.total_silver());
      int told = 0;
      for (const MsgItemUnit& item : swept.item_list()) {
        // Relies on the gear types standing up to ITEM_TYPE_NECKLACE in the enumeration; what
        // follows it is not counted as a piece.
        if (item.item_type() <= ITEM_TYPE_NECKLACE) told += item.item_num();
      }
      finds += told > 0;
      EXPECT_EQ(pieces() - before, told) << "what he reads is what he gets";
    }
  }
  // Of 150 sweeps about 45 should bring gear, and 30 to 60 are accepted, because the finds are
  // left to chance.
  EXPECT_NEAR(finds, 0.3 * runs, 0.1 * runs);

  const MsgSectionData offers = load(me).section_data();
  for (const MsgSectionUnit& prize : {offers.money_section(0), offers.box_section(0)}) {
    const int money = me.amount(kSilver);
    // A prize stage is opened before it is won. The silver is read before that, so the gain covers
    // both steps.
    EXPECT_EQ(send(me, 2, prize.id()), 0);
    win(me, prize.id());
    EXPECT_GT(me.amount(kSilver) - money, 2 * silver) << prize.id();
  }
}

TEST(Campaign, AStarBoxOpensOnce) {
  Session me(kVeteransZone);
  const int gold = me.amount(kGold);
  // Normal boxes go by opt 10, elite ones by opt 11, with the same codes: 504 for a box already
  // opened, 503 for one not yet earned, 28 for one that does not exist. Box 2 is the one he can
  // still open, and it turns to 504 at once.
  for (const auto& [opt, chapter] : {std::pair{10, 16}, {11, 17}}) {
    EXPECT_EQ(send(me, opt, chapter, "obj_index: 1"), 504);
    EXPECT_EQ(send(me, opt, chapter, "obj_index: 3"), 503);
    EXPECT_EQ(send(me, opt, chapter, "obj_index: 4"), 28);
    EXPECT_EQ(send(me, opt, chapter, "obj_index: 2"), 0);
    expectEnemiesInOpenStages(opt == 10 ? answerOf(me).chapter_info() : answerOf(me).elite_info());
    EXPECT_EQ(send(me, opt, chapter, "obj_index: 2"), 504);
  }
  EXPECT_EQ(me.amount(kGold), gold + 200);
}

TEST(Campaign, TheVeteranStandsWhereHisTeamIsJustStrongEnough) {
  // The session is a temporary, but it lives until with() has returned.
  Session(kVeteransZone).with([](Visit& visit) {
    const int power = powerOf(fullTeam(visit, campaignTeam(visit)));
    for (const auto& [kind, next] : {std::pair{plot_normal, 1701}, {plot_elite, 1801}}) {
      const Row stage = visit.world.stages().getLevelConfigByID(next, kind).value_or(Row());
      const int asked = stage.whole(CHAPTER_RecommondFightValue);
      // May be off by a quarter either way: if a stage asks for 1000, 750 to 1250 will do.
      EXPECT_NEAR(power, asked, asked / 4) << next;
    }
  });
}

TEST(Campaign, PrizeStagesAreFoundInTurnAndUsedUp) {
  Session me;
  EXPECT_EQ(send(me, 2, 9101), 500);
  me.order(6, "8");
  EXPECT_EQ(load(me).section_data().money_section(0).id(), 9101);
  std::map<int, int> found;  // by the win that has found them
  for (int wins = 1; wins <= 20; ++wins) {
    // A stage allows ten wins a day, so the second ten are fought on 102. An id of 0 means that
    // this win has found nothing.
    const int stage = win(me, wins <= 10 ? 101 : 102).section_info().id();
    if (stage != 0) found[wins] = stage;
  }
  EXPECT_THAT(found, ElementsAre(std::pair(10, 9101), std::pair(20, 9201)));

  EXPECT_EQ(send(me, 2, 9101), 0);
  EXPECT_EQ(answerOf(me).section_info().monster_list_size(), 3);
  // One win does not use up the money stage, which is still on offer. The box stage is gone after
  // a single win and cannot be opened again.
  EXPECT_EQ(win(me, 9101).section_data().money_section_size(), 1);
  EXPECT_THAT(me.ids(), IsSupersetOf({msgType_TeamLevel, msgType_Card}));
  const MsgSectionData offers = win(me, 9201).section_data();
  EXPECT_EQ(offers.had_data(), 1);
  EXPECT_EQ(offers.box_section_size(), 0);
  EXPECT_EQ(send(me, 2, 9201), 500);
}

TEST(Teams, HoldOnlyOwnOrLentCards) {
  Session me(kVeteransZone);
  // Copied into the test, so that lent below refers to something that stays.
  const auto aid = me.ask<MsgAnsCard>(msgType_Card, "opt: 14").aid_card_list();
  ASSERT_FALSE(aid.empty());
  const MsgCardUnit& lent = aid[0].card_list(0);
  const auto unit = [](int gid, int card) {
    return fmt::format("matrix_list {{ gid: {} card_id: {} }} ", gid, card);
  };
  std::string six;
  for (int card = 9001; card <= 9006; ++card) six += unit(me.gid, card);
  // The refused teams come first and the good one last, because the checks after the loop read the
  // team that was stored. 508 is an empty team, 28 one too large or with a card twice, 320 a card
  // neither owned nor lent, and 351 a trump he does not have. Card 1 of the lender is refused too:
  // only the card he lent may be used.
  const std::pair<std::string, int> cases[] = {
      {"", 508},
      {six, 28},
      {unit(me.gid, 9001) + unit(me.gid, 9001), 28},
      {unit(me.gid, 9046), 320},
      {unit(lent.role_gid(), 1), 320},
      {unit(me.gid, 9001) + "trump_id: 40037", 351},
      {unit(me.gid, 4) + unit(lent.role_gid(), lent.id()) + "trump_id: 40001", 0}};
  for (const auto& [team, code] : cases) {
    EXPECT_EQ(me.send(msgType_Matrix, "opt: 2 " + team), code) << team;
  }
  EXPECT_EQ(me.ask<MsgAnsMatrix>(msgType_Matrix, "opt: 1").matrix_info().matrix_list_size(), 2);
  // Two cards are stored, but only his own card 4 stands in this list; the lent one does not.
  EXPECT_THAT(me.ask<MsgAnsMatrix>(msgType_Matrix, "opt: 3").team_info().instance_attack(),
              ElementsAre(4));
  // Of all the teams sent, the accepted one alone counts as a use of a lent card.
  me.with([](Visit& visit) { EXPECT_EQ(visit.today(deed::aidCardUsed), 1); });
}

TEST(Runes, AreListedFromTheLowestGrade) {
  // The session is gone after this line, so the list is taken as a copy.
  const auto runes = Session().ask<MsgAnsShop>(msgType_Shop, "opt: 4").charm_info().charm_list();
  ASSERT_EQ(runes.size(), 15);
  EXPECT_EQ(runes[1].charm_item().item_id(), 37006);
}

}  // namespace
}  // namespace plorx::devserver
