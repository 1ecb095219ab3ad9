/*
 * Works out on which days an activity runs for a player and keeps a journal of what he has topped
 * up or spent. Days are counted from firstDay, periodOf turns an activity into a range of them,
 * and runs and Journal::during build on that range. All state lies in the visit's named numbers
 * and lists.
 */
#include "devserver/ActivityDays.h"

#include <utility>

#include "devserver/Calendar.h"
#include "tables/GameTables.h"

namespace plorx::devserver {
namespace {

constexpr int kRoundDays = 8, kForever = 100 * 365;

}  // namespace

int& firstDay(Visit& visit) {
  int& day = visit.number("activity.firstDay");
  // Also starts anew when the stored day lies in the future, as after a clock was set back, so
  // that today is not negative.
  if (day == 0 || day > dayOf(visit.now)) day = dayOf(visit.now);
  return day;
}

int today(Visit& visit) { return dayOf(visit.now) - firstDay(visit); }
int beginningOf(Visit& visit, int day) { return (firstDay(visit) + day) * kDay - kTimeZone; }

Period periodOf(Visit& visit, Activity type) {
  const bool once =
      type == carnival || type == firstTopUps || type == levelRush || type == powerRank;
  // Whole division finds the beginning of the round: on day 19 it is 19 / 8 * 8 = 16.
  const int first = once ? 0 : today(visit) / kRoundDays * kRoundDays;
  const auto ranking = [&](int constant) {
    const auto days = visit.tables().getActivityRankAwardDay(constant).value_or(0);
    // In a round from day 16 with 5 award days, amounts count on days 16 to 18 and claims are open
    // to day 23.
    return Period{first, first + kRankedDays, first + kRankedDays + static_cast<int>(days)};
  };
  if (type == topUpRank) return ranking(113);
  if (type == spendingRank) return ranking(114);
  if (type == powerRank) return ranking(115);
  if (type == fund || type == welfare || type == share) return {0, kForever, kForever};
  // A beginner has some days without them: they make the campaign much easier.
  if (type == doubleDrop || type == doubleExp || type == sweepDrop) {
    return {first + 3, first + 7, first + 7};
  }
  const int end = first + (type == topUpDays || type == spendingDays ? 5 : 7);
  return {first, end, end};
}

bool runs(Visit& visit, Activity type) {
  const Period period = periodOf(visit, type);
  // Goes by `closed`, so the days that are left for claiming still count as running.
  return today(visit) >= period.first && today(visit) < period.closed;
}

// The list is flat, day and amount by turns, so entries leave in twos. Only the front is looked
// at, which needs the days to be noted in ascending order.
void Journal::note(Visit& visit, int day, int gold) const {
  std::vector<int>& list = visit.list(name);
  // No event looks further back than to the beginning of its round.
  while (!list.empty() && list[0] < day - 2 * kRoundDays)
    list.erase(list.begin(), list.begin() + 2);
  list.insert(list.end(), {day, gold});
}

std::vector<int> Journal::amounts(Visit& visit, int first, int end) const {
  const std::vector<int>& list = visit.list(name);
  std::vector<int> found;
  for (size_t i = 0; i + 1 < list.size(); i += 2) {
    if (list[i] >= first && list[i] < end) found.push_back(list[i + 1]);
  }
  return found;
}

int Journal::sum(Visit& visit, int first, int end) const {
  // Added up in 64 bits and capped, so that the result fits an int.
  int64_t total = 0;
  for (const int gold : amounts(visit, first, end)) total += gold;
  return static_cast<int>(std::min<int64_t>(total, 2'000'000'000));
}

int Journal::during(Visit& visit, Activity type) const {
  const Period period = periodOf(visit, type);
  return sum(visit, period.first, period.end);
}

std::vector<int>& listSince(Visit& visit, const std::string& name, int day) {
  // Stores the new day and compares the old one in a single step, so the list is cleared only on a
  // change of day.
  if (std::exchange(visit.number(name + ".since"), day) != day) visit.list(name).clear();
  return visit.list(name);
}

}  // namespace plorx::devserver
