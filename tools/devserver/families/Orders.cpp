// The GM screen's orders. Those that concern one family stand in its file.
#include "devserver/families/Orders.h"

#include <fmt/format.h>

#include <charconv>
#include <chrono>

#include "devserver/Family.h"
#include "devserver/World.h"
#include "msggm.pb.h"

namespace plorx::devserver {
namespace {

// A dash right behind a digit parts the numbers of a date; any other is a minus.
std::vector<int> numbersIn(const std::string& text) {
  // After a number, `at` stands on the character behind it and the loop's ++at skips that one. So
  // "2024-5-6" gives 2024, 5, 6, while "5,-3" gives 5 and -3: the comma is skipped, not the dash.
  std::vector<int> numbers;
  const char* end = text.data() + text.size();
  for (const char* at = text.data(); at < end; ++at) {
    int number = 0;
    const auto [behind, error] = std::from_chars(at, end, number);
    // Without this, the loop would move on one digit and read the tail of a huge number as a
    // smaller one.
    need(error != std::errc::result_out_of_range, errorcodes::RET_SYS_GM_PAPA);
    if (error != std::errc()) continue;
    numbers.push_back(number);
    // At the end there is no character to skip, and ++at would step beyond it.
    if (behind == end) break;
    at = behind;
  }
  return numbers;
}

void moveClock(Visit& visit, int64_t time) {
  // Takes 64 bits so that a sum too large for an int is refused here, before the casts. A year of
  // room stays below the limit.
  need(time > 0 && time < INT32_MAX - 365 * kDay, errorcodes::RET_SYS_GM_PAPA);
  // "clock" gathers the shifts, so this needs the old visit.now and must come before the next
  // line.
  visit.number("clock") += static_cast<int>(time) - visit.now;
  visit.now = static_cast<int>(time);
  visit.push(Push::role);  // its head tells the client the time
}

void orderClock(Visit& visit, Rules::Arguments at) {
  const auto date = std::chrono::year(at[0]) / at[1] / at[2];
  // Refuses days such as 30 February. Hours, minutes and seconds simply carry over: 25 hours is
  // one o'clock on the next day.
  need(date.ok(), errorcodes::RET_SYS_GM_PAPA);
  const int64_t days = std::chrono::sys_days(date).time_since_epoch().count();
  moveClock(visit, ((days * 24 + at[3]) * 60 + at[4]) * 60 + at[5] - kTimeZone);
}

void giveOrTake(Visit& visit, int item, int count) {
  constexpr int kNoSuchItem = 330;
  // Skill points and move power are let through even if typeOf gives 0 for them.
  need(visit.typeOf(item) != 0 || item == kSkillPoints || item == kMovePower, kNoSuchItem);
  // The smallest int has no positive counterpart, so -count would overflow.
  need(count != INT32_MIN, errorcodes::RET_SYS_GM_PAPA);
  count < 0 ? visit.take(item, -count) : visit.give(item, count);
}

void orderCurrencies(Visit& visit, Rules::Arguments counts) {
  constexpr int kItems[] = {kGold, kSilver, kWakan, kStamina};
  // Missing counts leave their currencies alone, and those past the fourth are ignored.
  for (size_t i = 0; i < std::min(counts.size(), std::size(kItems)); ++i) {
    giveOrTake(visit, kItems[i], counts[i]);
  }
}

void answerOrder(Visit& visit, const MsgReqGM& request, MsgAnsGM& answer) {
  if (request.opt() != 0) return carryOutOrder(visit, request.opt(), request.request());
  for (const auto& [opt, order] : visit.world.rules().orders()) {
    *answer.mutable_answer() += fmt::format("{} {}\n", opt, order.help);
  }
}

}  // namespace

void carryOutOrder(Visit& visit, int opt, const std::string& text) {
  const auto& orders = visit.world.rules().orders();
  const auto order = orders.find(opt);
  need(order != orders.end(), errorcodes::RET_SYS_UNKNOWN_CMD);
  const std::vector<int> arguments = numbersIn(text);
  // Handlers index their arguments unchecked and rely on this: orderClock may read at[5] because
  // it is registered with 6.
  need(arguments.size() >= order->second.least, errorcodes::RET_SYS_GM_PAPA);
  order->second.carryOut(visit, arguments);
}

void addOrders(Rules& rules) {
  using Arguments = Rules::Arguments;
  rules.answer(msgType_Gm, answerOrder);
  rules.order(5, {"年-月-日 时:分:秒    把服务器的时间调到这一刻", 6, orderClock});
  rules.order(7, {"仙玉,金钱,灵力,体力    增加货币，负数为扣除", 1, orderCurrencies});
  rules.order(27, {"物品,数量    增加物品或卡牌，负数为扣除", 2,
                   [](Visit& visit, Arguments item) { giveOrTake(visit, item[0], item[1]); }});
  rules.order(kFixRollsOrder,
              {"点数,点数…    指定接下来的随机数", 1, [](Visit& visit, Arguments rolls) {
                 std::vector<int>& fixed = visit.list("rolls.fixed");
                 // Appended, so rolls from several orders queue up in the order given.
                 fixed.insert(fixed.end(), rolls.begin(), rolls.end());
               }});
  rules.order(101, {"物品,数量    把物品的数量设为此值", 2, [](Visit& visit, Arguments item) {
                      need(item[1] >= 0, errorcodes::RET_SYS_GM_PAPA);
                      // Only the difference is moved: for a target of 10, 4 held means giving 6
                      // and 15 held means taking 5.
                      giveOrTake(visit, item[0], item[1] - visit.amount(item[0]));
                    }});
  rules.order(102, {"秒数    让时间快进", 1, [](Visit& visit, Arguments seconds) {
                      moveClock(visit, int64_t{visit.now} + seconds[0]);
                    }});
}

}  // namespace plorx::devserver
