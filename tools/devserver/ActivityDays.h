#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "devserver/Visit.h"

namespace plorx::devserver {

// clang-format off
enum Activity {
  spending = 1, fund, welfare, topUps, dailyTopUp, monthCard, allTopUps, gifts, carnival, bowl,
  share, topUpRank, spendingRank, doubleDrop, doubleExp, sweepDrop, firstTopUps, levelRush, sets,
  sale, powerRank, topUpDays, spendingDays, kLastType = spendingDays
};
// clang-format on

enum ActivityOpt { kQuery = 1, kClaim, kThird };
inline constexpr int kNoSuchGoods = 400, kBoughtAlready = 402, kClaimedAlready = 603,
                     kNotEarned = 607, kOver = 608;

// --- the calendar: days count from 0, the day on which the role was made ---

inline constexpr int kRankedDays = 3;

int& firstDay(Visit& visit);
int today(Visit& visit);
int beginningOf(Visit& visit, int day);

// An event counts from its first day to before `end`, and can be claimed to before `closed`.
struct Period {
  int first, end, closed;
};

// In percent: what the boosts make of a stage's drops and experience, and of a sweep's drops.
inline constexpr int kBoosted = 200, kBoostedSweep = 150;

Period periodOf(Visit& visit, Activity type);
bool runs(Visit& visit, Activity type);

// All times are 0 once it is over.
template <class Answer>
void tellTimes(Visit& visit, Activity type, Answer& answer) {
  const Period period = periodOf(visit, type);
  const auto time = [&](int day, int less) {
    return runs(visit, type) ? beginningOf(visit, day) - less : 0;
  };
  if constexpr (requires { answer.beg_time(); }) {
    answer.set_beg_time(time(period.first, 0));
    answer.set_end_time(time(period.end, 1));
  } else if constexpr (requires { answer.start_second(); }) {
    answer.set_start_second(time(period.first, 0));
    answer.set_end_second(time(period.end, 1));
  }
  if constexpr (requires { answer.remain_second(); }) {
    answer.set_remain_second(std::max(0, time(period.end, 0) - visit.now));
  }
  if constexpr (requires { answer.award_second(); })
    answer.set_award_second(time(period.closed, 1));
  if constexpr (requires { answer.award_end_time(); }) {
    answer.set_award_beg_time(time(period.end, 0));
    answer.set_award_end_time(time(period.closed, 1));
  }
  if constexpr (requires { answer.day(); }) answer.set_day(today(visit) - period.first + 1);
}

// --- what the player has done ---

// A list of days, each followed by an amount of premium currency.
struct Journal {
  const char* name;

  void note(Visit& visit, int day, int gold) const;
  std::vector<int> amounts(Visit& visit, int first, int end) const;
  int sum(Visit& visit, int first, int end) const;
  int during(Visit& visit, Activity type) const;
  int on(Visit& visit, int day) const { return sum(visit, day, day + 1); }
};
inline constexpr Journal kToppedUp{"activity.toppedUp"}, kSpent{"activity.spent"};

// A list that is empty again when another day is named.
std::vector<int>& listSince(Visit& visit, const std::string& name, int day);

}  // namespace plorx::devserver
