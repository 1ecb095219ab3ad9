// What a day brings, by where it comes from. `--gtest_filter=Income.*` prints the table.
#include <fmt/format.h>

#include <iostream>

#include "devserver/World.h"
#include "msgarena.pb.h"
#include "msgequip.pb.h"
#include "msginstance.pb.h"
#include "msgmail.pb.h"
#include "msgmountain.pb.h"
#include "Session.h"
#include "tables/columns/Items.h"

namespace plorx::devserver {
namespace {

// Of a player who has played as far as his level, and whose day has 240 stamina.
struct Stage {
  // Chapters become stage numbers by a factor of 100: story 8 has its last stage at 815, elite 5
  // begins at 501.
  int level, story, elite;  // the chapter that he sweeps
};

// Holds what a player has at one moment. What a deed brought is the difference of two of these,
// and is negative where it used something up.
struct Income {
  int jade = 0, silver = 0, spirit = 0, earth = 0, honour = 0, potions = 0, souls = 0, herbs = 0,
      pieces = 0;

  // Goes through the whole item table and asks for the amount of each, so new items of a known
  // type are counted without a change here.
  static Income of(Visit& visit) {
    Income now;
    for (const Row& item : rowsOf(visit.tables().getDaoJuCSVFile())) {
      const int id = item.whole(0), type = item.whole(DAOJU_LeiBie), count = visit.amount(id);
      if (type <= ITEM_TYPE_NECKLACE) now.pieces += count;
      if (type == ITEM_TYPE_YUANSHEN) now.souls += count;
      // Potions count by what they give: three worth 100 each add 300.
      if (type == ITEM_TYPE_EXP_SOLID) now.potions += count * item.whole(DAOJU_ShuXingZhuanHuaZhi);
      // Both ends are left out: 23101 to 23599.
      if (id > 23100 && id < 23600) now.herbs += count;
      // Antiques are there to be sold.
      if (id >= 22011 && id <= 22013) now.silver += count * item.whole(DAOJU_ChuShouJiaGe);
    }
    now.jade = visit.amount(kGold);
    // Added, not assigned, as the loop has already put the worth of the antiques here.
    now.silver += visit.amount(kSilver);
    now.spirit = visit.amount(kWakan);
    now.earth = visit.amount(kWorldEarth);
    now.honour = visit.amount(kHonor);
    return now;
  }
  friend Income operator-(const Income& a, const Income& b) {
    // The values go into the fields by position. They must stay in the order of the declaration,
    // and since all are int, the compiler would not notice two that changed places.
    return {a.jade - b.jade,   a.silver - b.silver, a.spirit - b.spirit,
            a.earth - b.earth, a.honour - b.honour, a.potions - b.potions,
            a.souls - b.souls, a.herbs - b.herbs,   a.pieces - b.pieces};
  }
};

class Day {
 public:
  // Brings a new role to its stage: level, progress in story and elite chapters, supplies and four
  // more heroes. The letters that this causes are taken here, or the first deed to be measured
  // would seem to bring them.
  explicit Day(const Stage& stage) : m_stage(stage) {
    me.order(6, std::to_string(stage.level));
    me.order(15, fmt::format("{}15", stage.story));
    me.order(15, fmt::format("{}05,2", stage.elite));
    me.order(101, "18,5000");
    for (const int hero : {9001, 9002, 9012, 9013}) me.order(27, fmt::format("{},1", hero));
    me.send(msgType_Mail, "opt: 10");
    takeLetters();
  }

  // Takes stock, runs the deed and takes stock again. The deed stands outside both visits because
  // it sends requests of its own. One line of the table is printed, and the difference is returned
  // for comparisons.
  Income gain(const char* name, const std::function<void()>& deed) {
    Income before, after;
    me.with([&](Visit& visit) { before = Income::of(visit); });
    deed();
    me.with([&](Visit& visit) { after = Income::of(visit); });
    const Income all = after - before;
    std::cout << fmt::format("{:4} {:24} {:6} {:8} {:8} {:6} {:6} {:8} {:5} {:5} {:6}\n",
                             m_stage.level, name, all.jade, all.silver, all.spirit, all.earth,
                             all.honour, all.potions, all.souls, all.herbs, all.pieces);
    return all;
  }

  void takeLetters() {
    std::string request = "opt: 4";
    me.with([&](Visit& visit) {
      for (const auto& mail : visit.state<MsgAnsMail>().system_list()) {
        // Letters with status 2 and those without items have nothing to take.
        if (mail.mail_status() == 2 || mail.item_list().empty()) continue;
        request += fmt::format(" mail_id_list {{ mail_id_1: 1 mail_id_2: {} }}", mail.mail_id_2());
      }
    });
    // If no letter qualifies, the request has an empty list and must succeed all the same.
    EXPECT_EQ(me.send(msgType_Mail, request), 0);
  }

  // 30 runs of the story's last stages and 5 elite ones, with the prize stages that they find.
  void sweep() {
    for (int run = 0; run < 35; ++run) {
      me.order(101, "20,12");
      const bool elite = run >= 30;
      // For chapter 8, runs 0 to 9 sweep stage 815, the next ten 814 and the next ten 813. The
      // last five take elite stages 1 to 5, one run each.
      const int stage =
          elite ? 100 * m_stage.elite + 1 + run % 5 : 100 * m_stage.story + 15 - run / 10;
      EXPECT_EQ(
          me.send(msgType_Instance, fmt::format("opt: {} section_id: {}", elite ? 9 : 4, stage)), 0)
          << stage;
    }
  }
  void fightPrizes() {
    const auto offers = me.ask<MsgAnsInstance>(msgType_Instance, "opt: 1").section_data();
    // The offers were copied before the first fight, so winning one does not disturb the loop over
    // the rest.
    for (const auto& list : {offers.money_section(), offers.box_section()}) {
      for (const auto& prize : list) {
        me.send(msgType_Instance, fmt::format("opt: 2 section_id: {}", prize.id()));
        me.send(
            msgType_Instance,
            fmt::format("opt: 3 section_id: {} section_info {{ fight_result: 1 }}", prize.id()));
      }
    }
  }
  // As far as his strength may carry him.
  void fightInArena() {
    for (int fight = 0; fight < 3; ++fight) {
      me.order(101, "13,10");
      // Asks for rivals anew before each fight, as a victory may change who is offered.
      const int rival = me.ask<MsgAnsArena>(msgType_Arena, "opt: 1").target_list(0).gid();
      me.send(msgType_Arena, fmt::format("opt: 10 atk_info {{ gid: {} }}", rival));
      me.send(msgType_Arena, fmt::format("opt: 4 atk_info {{ gid: {} result: 1 }}", rival));
      me.now += kMinute;
    }
  }
  void defendCity() {
    // Level 30 defends gate 1, level 60 gate 2.
    const int gate = m_stage.level < 60 ? 1 : 2;
    for (int i = 0; i < 2; ++i) {
      me.send(msgType_EventDefense, fmt::format("opt: {}", gate));
      me.send(msgType_EventDefense,
              fmt::format("opt: 5 num: {} event_result {{ result: 1 }}", gate));
    }
  }
  void defendEndlessly() {
    me.send(msgType_EndLessDefense, "opt: 3 area_index: 1");
    // Three stages at level 30 and six at level 60.
    for (int stage = 0; stage < m_stage.level / 10; ++stage) {
      me.send(msgType_EndLessDefense, "opt: 5");
      me.send(msgType_EndLessDefense, "opt: 6 result { result: 1 }");
    }
  }
  void passRemains() {
    const auto send = [&](const std::string& request) {
      return me.send(msgType_EventRemains, "type: 1 " + request);
    };
    // Goes on until the next fight is refused, so the number of fights is left to the server.
    send("opt: 1");
    while (send("opt: 3 card_no: 1") == 0) send("opt: 4 atk_info { fight_result: 1 }");
    send("opt: 8 soul_num: 1");
    send("opt: 9");
  }
  void keepCave(int cave) {
    me.send(msgType_Cave, fmt::format("opt: 7 cave_index: 1 cave_id: {}", cave));
    // Three shifts of eight hours make one full day, and the yield is collected after each.
    for (int i = 0; i < 3; ++i) {
      me.now += 8 * kHour;
      me.send(msgType_Cave, "opt: 14 cave_index: 1");
    }
  }
  void meltGear() {
    std::string request = "opt: 9";
    me.with([&](Visit& visit) {
      for (const auto& piece : visit.state<MsgAnsEquip>().equip_list().equip_info()) {
        // What he wears is kept; the rest is melted in a single request.
        if (piece.is_puton()) continue;
        request += fmt::format(" equip_deal_list {{ key_id: {} number: 1 }}", piece.key_id());
      }
    });
    EXPECT_EQ(me.send(msgType_Equip, request), 0);
  }
  void claimTasks() { me.send(msgType_Task, "opt: 8"); }
  // The day has to pass first: opt 10 then brings the new letters in, and they can be taken.
  void sleep() {
    me.now += kDay;
    me.send(msgType_Mail, "opt: 10");
    takeLetters();
  }
  void meditate() { me.send(msgType_Income, "opt: 8"); }

  Session me;

 private:
  Stage m_stage;
};

TEST(Income, FollowsTheEffort) {
  std::cout << "level from                     jade   silver   spirit  earth honour  potions souls "
               "herbs pieces\n";
  // The deeds of one Day build on each other: melting needs the gear from the sweeps, the prize
  // stages are found by them, and the letters depend on the day's fights.
  for (const Stage& stage : {Stage{30, 8, 5}, {60, 16, 12}}) {
    Day day(stage);
    const Income sweeps = day.gain("35 sweeps", [&] { day.sweep(); });
    day.gain("their gear, melted", [&] { day.meltGear(); });
    day.gain("their prize stages", [&] { day.fightPrizes(); });
    day.gain("city defence", [&] { day.defendCity(); });
    day.gain("endless defence", [&] { day.defendEndlessly(); });
    day.gain("remains", [&] { day.passRemains(); });
    day.gain("arena, three victories", [&] { day.fightInArena(); });
    day.gain("tasks", [&] { day.claimTasks(); });
    const Income active = day.gain("the next day's letters", [&] { day.sleep(); });
    day.gain("meditation", [&] { day.meditate(); });
    const Income cave = day.gain("a cave of silver", [&] { day.keepCave(4); });
    // Effort must pay more than waiting. If the sweeps bring 90,000 silver, the cave has to stay
    // below 30,000 and the idle player's letters below 9,000.
    EXPECT_LT(3 * cave.silver, sweeps.silver);

    Day idle(stage);
    // Looks at the arena without fighting, so he differs from the active player by what he did
    // there and elsewhere.
    idle.me.send(msgType_Arena, "opt: 1");
    const Income letters = idle.gain("letters without a fight", [&] { idle.sleep(); });
    EXPECT_LT(2 * letters.jade, active.jade);
    EXPECT_LT(10 * letters.silver, sweeps.silver);
  }
}

}  // namespace
}  // namespace plorx::devserver
