#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "AllModules.h"

namespace plorx {
class Node;
}

namespace plorx::drive {

// What comes in between: steps before the first tap that it concerns, and those that take the place
// of each tap from there on. In them PLACE is what the road taps, and VARIANT one of the variants
// in turn; the seed says with which they begin.
struct Disturbance {
  // None: the road can be played on as if nothing had been. Values: it can, but may read otherwise.
  // Loss: what an answer has told that nobody has waited for, only a login tells again.
  enum Effect { None, Values, Any, Loss };
  // As a variant: the other controls within reach in turn.
  static constexpr const char* kOther = "other";
  std::string name, first, steps = "tap PLACE";
  std::vector<std::string> variants = {""};
  Effect effect = Any;
  bool onlyWherePaid = false;
  int refusal = 0;  // the code for what each tap asks first, or for all of it
  // In its place, what takes the same time. A road that ends then as well depends on its own pace.
  std::string idle = {};
};

// A road, first as it is, and then with something in between.
class Course {
 public:
  // `prepare` is called for each new client.
  explicit Course(std::deque<std::string> road, std::function<void()> prepare = [] {});

  size_t taps() const { return m_taps.size(); }
  const std::string& end() const { return m_end; }

  struct Outcome {
    std::string fault;  // empty when there is none
    std::string lastTap;
    size_t next;                    // the tap with which the next round begins
    bool roadEnds;                  // that is the fault
    std::optional<size_t> misread;  // the step at which it does, if it only reads something
  };
  // Disturbs each tap from that one on, until the road cannot be played any more or has a fault.
  Outcome disturb(const Disturbance& disturbance, size_t from, unsigned seed);

 private:
  class Walk;
  using Amounts = std::map<int, int>;
  struct Trade {
    Amounts paid;
    int64_t gained = 0;  // of all items together
  };
  // What is shown when it comes, and what it has cost when the player looks next. With a
  // disturbance it may be no more, and a message may take nothing away.
  struct Tap {
    std::string place;
    Looks looks;
    Trade trade;
  };

  Outcome attempt(const Disturbance& disturbance, size_t from, unsigned seed);
  bool hurry();
  bool countsEachPress(const std::string& place) const;
  Amounts highestPrice(const std::string& place) const;

  std::deque<std::string> m_road;
  std::function<void()> m_prepare;
  std::string m_end;
  std::vector<Tap> m_taps;
  std::vector<std::string> m_faults;
  std::set<size_t> m_hurried;        // the taps before which the road leaves no time to look
  size_t m_furthest = 0, m_row = 0;  // as far as it has led, and what has been tried there
  // What does not read so when nothing disturbs the player, by the number of steps that are left.
  std::set<size_t> m_unread;
};

// What findShown() needs for this very node; empty where it has no name.
std::string placeOf(const Director& director, const Node& node);

// Until nothing has been asked for a while and all is answered. A battle asks nothing, and may go
// on.
void settle(Play& play);

// What is shown no more, a line for each.
std::string lost(const Looks& before, const Looks& now);

}  // namespace plorx::drive
