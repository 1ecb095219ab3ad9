/*
 * Checks that a fortune changes what a module gives by just the promised amount. For each module
 * the same steps are played in two fresh Sessions, one without the fortune and one with it, and
 * the two amounts are compared. Where chance plays a part, the rolls are fixed shortly before they
 * are needed, so that the fortune alone makes the difference. The helpers first bring a module to
 * the point where it pays.
 */
#include "devserver/families/ExploreEvents.h"
#include "msgactivity.pb.h"
#include "msgcave.pb.h"
#include "msgexplore.pb.h"
#include "msggoddess.pb.h"
#include "msgincome.pb.h"
#include "msglottery.pb.h"
#include "msgreave.pb.h"
#include "msgshop.pb.h"
#include "msgtask.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

constexpr int kGuidance = explore::kGuidance;  // as a number in a text

int soulsOfARun(Session& me) {
  me.send(msgType_EventRemains, "opt: 1");
  me.send(msgType_EventRemains, "opt: 3 type: 1 card_no: 1");
  me.send(msgType_EventRemains, "opt: 4 type: 1 atk_info { fight_result: 1 }");
  // Fixed only after the run was won, so that the earlier requests cannot use up these rolls.
  me.with([](Visit& visit) { visit.list("rolls.fixed") = {0, 0, 0}; });
  const auto answer = me.ask<MsgAnsGoddess>(msgType_EventRemains, "opt: 8 type: 1 soul_num: 1");
  return answer.goddess_info(0).award_list(0).item_num();
}

int findOfAMove(Session& me) {
  // The order brings about the event whose type is reported below, so the find does not depend on
  // which event the move would have met.
  me.order(msgType_Explore, fmt::format("1,{}", kGuidance));
  me.send(msgType_Explore, "opt: 3 id: 4");
  me.with([](Visit& visit) { visit.list("rolls.fixed") = {0}; });
  const auto answer = me.ask<MsgAnsExplore>(
      msgType_Explore, fmt::format("opt: 7 id: 4 event_type: {} event_result: 1", kGuidance));
  return answer.event_unit().item_list().item_info(0).item_num();
}

int scoreOfAWin(Session& me) {
  // The order is needed: the list first, then leave to fight row 2, then the result, which here is
  // a win.
  me.send(msgType_Reave, "opt: 1");
  me.send(msgType_Reave, "opt: 8 team_info { card_list: 9001 } obj_index: 2");
  return me.ask<MsgAnsReave>(msgType_Reave, "opt: 9 obj_index: 2 reave_result { fight_result: 1 }")
      .battle_score();
}

TEST(Divine, AFortuneGivesEachModuleWhatItPromises) {
  constexpr int kLastOfAll = 999;
  enum Effect { more, less, items };
  const auto income = [](Session& me) {
    return me.ask<MsgAnsIncome>(msgType_Income, "opt: 1").income_info();
  };
  const struct {
    Favour module;
    Effect effect;
    std::function<int(Session&)> amount;
  } cases[] = {
      {Favour::fishing, items,
       [](Session& me) {
         me.with([](Visit& visit) { visit.list("rolls.fixed") = {kLastOfAll, 0, 0}; });
         return me.ask<MsgAnsLottery>(msgType_Bonus, "opt: 2 area: 1").item_list(0).item_num();
       }},
      {Favour::meditation, more,
       [](Session& me) {
         // He has to have meditated for a while, or there would be nothing to collect.
         me.now += kHour;
         return me.ask<MsgAnsIncome>(msgType_Income, "opt: 8")
             .income_info()
             .wakan_extra()
             .get_wakan();
       }},
      {Favour::moneyTree, more,
       [&](Session& me) { return income(me).silver_info().silver_list(0).silver(); }},
      {Favour::cityDefence, items,
       [](Session& me) {
         me.with([](Visit& visit) { visit.list("rolls.fixed") = {0}; });
         me.send(msgType_EventDefense, "opt: 1");
         const auto told = me.got<MsgAnsActivity>(msgType_EventDefense).activity_info(0);
         const MsgItemUnit& drop = told.activity_unit().random_list(0);
         // Noted before the win, to see that the drop shown beforehand is also what he gets,
         // fortune included.
         const int had = me.amount(drop.item_id());
         me.send(msgType_EventDefense, "opt: 5 num: 1 event_result { result: 1 }");
         EXPECT_EQ(me.amount(drop.item_id()), had + drop.item_num());
         return drop.item_num();
       }},
      {Favour::caves, more,
       [](Session& me) {
         return me.ask<MsgAnsCave>(msgType_Cave, "opt: 14 cave_index: 2").item_list(0).item_num();
       }},
      {Favour::cauldron, more,
       [&](Session& me) { return income(me).wakan_info().wakan_list(0).wakan(); }},
      {Favour::remains, items, soulsOfARun},
      {Favour::exploration, items, findOfAMove},
      {Favour::dailyTasks, more,
       [](Session& me) {
         const auto tasks = me.ask<MsgAnsTask>(msgType_Task, "opt: 1").daily_task();
         return tasks.daily_list(0).item_list(0).item_num();
       }},
      {Favour::plunder, more, scoreOfAWin},
      {Favour::fairyShop, less,
       [](Session& me) {
         const auto shop = me.ask<MsgAnsShop>(msgType_Shop, "opt: 1").fairy_info();
         const MsgItemUnit& price = shop.fairy_list(0).consume_item();
         // The fortune ends between looking and buying. The time of the list goes back with the
         // purchase, so the price shown then must still hold.
         me.seekFortune(Favour::fairyShop, false);  // he pays what he has seen
         const int had = me.amount(price.item_id());
         me.send(msgType_Shop,
                 fmt::format("opt: 3 item_index: 1 get_list_time: {}", shop.get_list_time()));
         EXPECT_EQ(had - me.amount(price.item_id()), price.item_num());
         return price.item_num();
       }},
  };
  for (const auto& [module, effect, amount] : cases) {
    Session plain(kVeteransZone), lucky(kVeteransZone);
    // The fortune is turned off outright, so that the plain amount does not rest on what the
    // player would have by himself.
    plain.seekFortune(module, false);
    const int usual = amount(plain), bonus = lucky.seekFortune(module, true);
    // A bonus is a number of items or a share in thousandths. With a usual amount of 200 and a
    // bonus of 100, items gives 300, more gives 220 and less gives 180.
    const double expected = effect == items  ? usual + bonus
                            : effect == more ? usual * (1 + bonus / 1000.0)
                                             : usual * (1 - bonus / 1000.0);
    // With 0 as the usual amount, more and less would expect 0 too, and the test would pass
    // without any effect.
    EXPECT_GT(usual, 0);
    // Amounts are whole numbers, so a fraction may be rounded either way: for 27.5 both 27 and 28
    // pass, but a whole unit too many or too few does not.
    EXPECT_NEAR(amount(lucky), expected, 0.999) << static_cast<int>(module);
  }
}

}  // namespace
}  // namespace plorx::devserver
