/*
 * Gives out what a player gets for coming back: the month's sign-in calendar, seven days of login,
 * rewards for time online, two meals a day and gift codes. Apart from the calendar, which counts
 * days, and the codes, claimed rewards are bits of one number; statusOf reads them and claim sets
 * them. Awards are written down here by position, and the same function serves showing and giving.
 * Time online is pieced together from sessions, so beginSession and the moment of the last request
 * have to be kept up with each visit.
 */
#include <chrono>

#include "devserver/Family.h"
#include "msgexchange.pb.h"
#include "msgonline.pb.h"
#include "msgseven.pb.h"
#include "msgsign.pb.h"
#include "player/RewardOrder.h"

namespace plorx::devserver {
namespace {

constexpr int kSignedAlready = 600, kTooEarly = 602, kClaimedAlready = 603, kEventOver = 608;
constexpr int kNoSuchCode = 604, kCodeUsed = 605, kCodeExpired = 606;
constexpr int kPotion = 22001, kGoodPotion = 22002, kBestPotion = 22003, kSweep = 22010,
              kTicket = 22014, kRune = 37002;

// Claimed rewards are the bits of a number.
int statusOf(int claimed, int position, bool due) {
  // The shift comes before the mask: with claimed at 5, positions 0 and 2 are claimed and position
  // 1 is not. Claimed goes before due, so a reward stays claimed after its time has passed.
  return claimed >> position & 1 ? REWARD_CLAIMED : due ? REWARD_CLAIMABLE : REWARD_WAITING;
}

// The status has to be worked out from the same number and position before the call. Nothing is
// marked unless it is claimable, and the caller gives the award afterwards.
void claim(int& claimed, int position, int status) {
  need(status != REWARD_CLAIMED, kClaimedAlready);
  need(status == REWARD_CLAIMABLE, kTooEarly);
  claimed |= 1 << position;
}

// --- sign-in: each one takes the next day of the month's calendar ---

struct SignDay {
  ItemCount item;
  int doubledFrom;  // a VIP level; 0 for never
};

// The position counts from 0, and amounts grow with each week. Position 8 is the second day of the
// second week: 40 gold, doubled from VIP level 3. The last days of a long month fall into a fifth
// week, where position 28 gives 25,000 silver.
SignDay signDay(int position) {
  constexpr int kSouls = 20002;
  const int week = position / 7;
  const SignDay days[] = {{{kSilver, 5000 * (week + 1)}, 0},
                          {{kGold, 30 + 10 * week}, 1 + 2 * week},
                          {{kGoodPotion, 3 + week}, 0},
                          {{kWakan, 1000 * (week + 1)}, 0},
                          {{kSouls, 3 + week}, 2 + 2 * week},
                          {{kSweep, 10}, 0},
                          {{kTicket, 1}, 0}};
  return days[position % 7];
}

// Keeps the year too, so that the same month a year later counts as another one.
std::chrono::year_month monthOf(int time) {
  const std::chrono::year_month_day date{std::chrono::sys_days{std::chrono::days{dayOf(time)}}};
  return date.year() / date.month();
}

int daysOfMonth(int time) {
  return static_cast<int>(unsigned{(monthOf(time) / std::chrono::last).day()});
}

// Even a look stores the time of this visit, and the first one in a new month sets the count back
// to 0. The result refers to the kept number, so callers can change it directly.
int& daysSigned(Visit& visit) {
  if (monthOf(std::exchange(visit.number("sign.seen"), visit.now)) != monthOf(visit.now)) {
    visit.number("sign.days") = 0;
  }
  return visit.number("sign.days");
}

bool signedToday(Visit& visit) {
  // A full calendar counts as signed, which keeps the count from running past the month's last
  // day.
  return visit.today(deed::signedIn) > 0 || daysSigned(visit) >= daysOfMonth(visit.now);
}

void tellCalendar(Visit& visit, const MsgReqSign&, MsgAnsSign& answer) {
  MsgSignInfo& info = *answer.mutable_sign_info();
  // After today's sign-in the last one done is today's; before it, the next one is. With five
  // done, that is position 4 or position 5.
  const int done = daysSigned(visit), today = signedToday(visit) ? done - 1 : done;
  info.set_cumulate(done);
  info.set_day_sign_flag(signedToday(visit));
  for (int position = 0; position < daysOfMonth(visit.now); ++position) {
    MsgSignUnit& day = *info.add_sign_list();
    ItemUnits award;
    visit.show({signDay(position).item}, &award);
    *day.mutable_award() = award[0];
    day.set_status(position < done);
    day.set_vip_level(signDay(position).doubledFrom);
    day.set_today_flag(position == today);
  }
}

void sign(Visit& visit, const MsgReqSign& request, MsgAnsSign& answer) {
  need(!signedToday(visit), kSignedAlready);
  // Takes the day by the old count, which is the position of the next one, and then raises the
  // count.
  const SignDay day = signDay(daysSigned(visit)++);
  const auto [item, count] = day.item;
  const bool doubled = day.doubledFrom > 0 && visit.role().vip_level() >= day.doubledFrom;
  visit.award({{item, doubled ? 2 * count : count}},
              answer.mutable_sign_info()->mutable_item_list());
  // Must come before tellCalendar, which asks signedToday for the flag and for the day to mark.
  visit.did(deed::signedIn);
  tellCalendar(visit, request, answer);
}

// --- seven days of login, within a role's first thirty ---

constexpr int kLoginDays = 7, kEventLasts = 30 * kDay;

Items loginAward(int position) {
  const Items days[kLoginDays] = {{{kGold, 100}, {kSilver, 10'000}, {kPotion, 5}},
                                  {{20004, 20}, {kSilver, 20'000}, {kWakan, 2000}},
                                  {{kGold, 150}, {kTicket, 1}, {kRune, 5}},
                                  {{20004, 30}, {kGoodPotion, 10}, {kSweep, 20}},
                                  {{kGold, 200}, {22008, 2}, {kWakan, 5000}},
                                  {{kTicket, 3}, {kSilver, 50'000}, {kBestPotion, 5}},
                                  {{9003, 1}, {kGold, 300}, {kSilver, 100'000}, {22009, 1}}};
  return days[position];
}

// The first call fixes the start at that day's midnight, and later ones only read it. A new role
// makes this call at once, so the thirty days count from its creation.
int eventStart(Visit& visit) {
  int& start = visit.moment("seven.start");
  if (start == 0) start = midnightBefore(visit.now);
  return start;
}

bool eventRuns(Visit& visit) { return visit.now < eventStart(visit) + kEventLasts; }

int loginStatus(Visit& visit, int position) {
  // The first day is due even if no played day has been counted yet. With three counted, positions
  // 0 to 2 are due. Once the event is over, nothing unclaimed is due any more.
  const bool due = position < std::max(1, visit.total(deed::dayPlayed)) && eventRuns(visit);
  return statusOf(visit.number("seven.claimed"), position, due);
}

void tellDays(Visit& visit, const MsgReqSeven&, MsgAnsSeven& answer) {
  // The client numbers the stages differently, so this has to follow the order of RewardStatus.
  constexpr int kStages[] = {2, 0, 1};  // by RewardStatus
  answer.set_time(eventStart(visit));
  // The last second that still belongs to the event, as eventRuns is false from the next one on.
  answer.set_close_time(eventStart(visit) + kEventLasts - 1);
  answer.set_day(dayOf(visit.now) - dayOf(eventStart(visit)) + 1);
  for (int position = 0; position < kLoginDays; ++position) {
    MsgSevenInfo& day = *answer.add_seven_info();
    day.set_stage(kStages[loginStatus(visit, position)]);
    visit.show(loginAward(position), day.mutable_item_list()->mutable_item_info());
  }
}

void claimDay(Visit& visit, const MsgReqSeven& request, MsgAnsSeven& answer) {
  // Tested on its own, because loginStatus would only say that the day is waiting, which claim
  // refuses as too early.
  need(eventRuns(visit), kEventOver);
  need(request.obj_no() >= 1 && request.obj_no() <= kLoginDays, kTooEarly);
  const int position = request.obj_no() - 1;
  claim(visit.number("seven.claimed"), position, loginStatus(visit, position));
  visit.give(loginAward(position));
  tellDays(visit, request, answer);
}

// --- time online, and the meals ---

enum OnlineOpt { kOnlineInfo = 1, kClaimOnline, kMealInfo, kClaimMeal };
constexpr int kOnlineMinutes[] = {5, 15, 30, 60};
constexpr int kMealHours[] = {12, 18}, kMealLasts = 2 * kHour, kMealStamina = 60;

Items onlineAward(int position) {
  const Items awards[] = {{{kSilver, 3000}, {kPotion, 2}},
                          {{kWakan, 1000}, {kSweep, 5}},
                          {{kGold, 20}, {kSilver, 8000}, {22007, 2}},
                          {{kGold, 50}, {kGoodPotion, 3}, {kRune, 2}}};
  return awards[position];
}

// What the session of the last login has spent of today, up to a moment.
int sessionUntil(Visit& visit, int time) {
  // Counts from the login or from midnight, whichever is later. Someone who logged in at 23:30 has
  // 20 minutes of today at 00:20. A moment before that start gives 0.
  return std::max(0, time - std::max(visit.moment("online.login"), midnightBefore(visit.now)));
}

int& lastSeen(Visit& visit) {
  int& older = visit.moment("online.seen");  // its name in files of earlier servers
  int& time = visit.moment(Kept::kSeen + std::string("online"));
  // Takes the later of both moments and empties the old entry, which from then on has no effect.
  return time = std::max(time, std::exchange(older, 0));
}

// The last session has lasted until its last request.
void beginSession(Visit& visit) {
  // The old session is added up before its login is overwritten. With a login at 10:00, a last
  // request at 10:25 and a return at 12:00, this adds 25 minutes. If the last request was before
  // today's midnight, it adds nothing.
  visit.today("online.earlier") += sessionUntil(visit, lastSeen(visit));
  visit.number("online.login") = lastSeen(visit) = visit.now;
}

int onlineTime(Visit& visit) {
  return visit.today("online.earlier") + sessionUntil(visit, visit.now);
}

int onlineStatus(Visit& visit, int position) {
  return statusOf(visit.today("online.claimed"), position,
                  onlineTime(visit) >= kOnlineMinutes[position] * kMinute);
}

bool isServed(Visit& visit, int meal) {
  // The start belongs to the meal and the end does not: the first one runs from 12:00:00 to
  // 13:59:59.
  const int since = secondOfDay(visit.now) - kMealHours[meal] * kHour;
  return since >= 0 && since < kMealLasts;
}

int mealStatus(Visit& visit, int meal) {
  return statusOf(visit.today("online.meals"), meal, isServed(visit, meal));
}

void answerOnline(Visit& visit, const MsgReqOnline& request, MsgAnsOnline& answer) {
  if (request.opt() == kClaimOnline) {
    // The index counts from 1 and is tested before it reaches the arrays. The claim comes before
    // the list below, which so shows the reward as claimed.
    need(request.award_index() >= 1 && request.award_index() <= std::ssize(kOnlineMinutes),
         kTooEarly);
    const int position = request.award_index() - 1;
    claim(visit.today("online.claimed"), position, onlineStatus(visit, position));
    visit.give(onlineAward(position));
  }
  answer.set_login_time(visit.number("online.login"));
  answer.set_online_time(onlineTime(visit));
  for (int position = 0; position < std::ssize(kOnlineMinutes); ++position) {
    MsgOnlineUnit& reward = *answer.add_online_list();
    reward.set_status(onlineStatus(visit, position));
    reward.set_online(kOnlineMinutes[position] * kMinute);
    visit.show(onlineAward(position), reward.mutable_award());
  }
}

void answerMeals(Visit& visit, const MsgReqOnline& request, MsgAnsOnline& answer) {
  if (request.opt() == kClaimMeal) {
    // Outside both times this picks the second meal, and the next line then refuses it.
    const int meal = isServed(visit, 0) ? 0 : 1;
    need(isServed(visit, meal), kTooEarly);
    claim(visit.today("online.meals"), meal, mealStatus(visit, meal));
    visit.give(kStamina, kMealStamina);
  }
  answer.set_online_time(onlineTime(visit));
  for (int meal = 0; meal < std::ssize(kMealHours); ++meal) {
    MsgPeachUnit& unit = *answer.add_peach_list();
    unit.set_status(mealStatus(visit, meal));
    unit.set_start_time(midnightBefore(visit.now) + kMealHours[meal] * kHour);
    unit.set_stop_time(unit.start_time() + kMealLasts);
  }
}

// --- gift codes ---

void redeem(Visit& visit, const MsgReqExchange& request, MsgAnsExchange& answer) {
  // An expired code gets its own answer and so has to be tested before the unknown ones.
  need(request.exchange_code() != "SPRING2020", kCodeExpired);
  need(request.exchange_code() == "PLORX888", kNoSuchCode);
  // One counter serves for the role: only the first use finds it at 0.
  need(visit.number("exchange.used")++ == 0, kCodeUsed);
  visit.award({{kGold, 188}, {kSilver, 8888}, {kTicket, 1}}, answer.mutable_award());
}

}  // namespace

void addWelfare(Rules& rules) {
  rules.answer(msgType_Sign, {1}, tellCalendar);
  rules.answer(msgType_Sign, {2}, sign);
  rules.answer(msgType_Seven, {1}, tellDays);
  rules.answer(msgType_Seven, {2}, claimDay);
  rules.answer(msgType_Online, {kOnlineInfo, kClaimOnline}, answerOnline);
  rules.answer(msgType_Online, {kMealInfo, kClaimMeal}, answerMeals);
  rules.answer(msgType_Exchange, {1}, redeem);
  rules.on<NewRole>(eventStart);
  rules.on<NewRole>(beginSession);
  rules.on<Returned>(beginSession);
  rules.on<LoggedIn>(beginSession);
  // Whoever only looks at the list of servers is not there yet.
  rules.on<Settling>([](Visit& visit) {
    // lastSeen ends the old session in beginSession, so a visit without a login would make that
    // session longer than it was.
    if (visit.login != 0) lastSeen(visit) = visit.now;
  });
  // daysSigned also stores this month as seen, so the 15 days are not cleared at the next look.
  rules.on<VeteranPlayed>([](Visit& visit) { daysSigned(visit) = 15; });
}

}  // namespace plorx::devserver
