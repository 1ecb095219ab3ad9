#pragma once

// The small sums of a battle's screens.

#include <span>
#include <string>
#include <string_view>
#include <vector>

class MsgItemUnit;

namespace plorx {

// Minutes and seconds, rounded up: "01:30".
std::string clockText(double secondsLeft);

// What a press on the speed button leads to. Speeds count from 0.
struct SpeedChoice {
  int speed;
  std::string_view refusal;  // the name of a text, when the next one is not allowed
  friend bool operator==(const SpeedChoice&, const SpeedChoice&) = default;
};
SpeedChoice nextSpeed(int speed, int teamLevel, int vip);

struct ShownReward {
  int id, count, equipKey;
  friend bool operator==(const ShownReward&, const ShownReward&) = default;
};
// From the last to the first. Equal items become one; pieces of equipment stay apart.
std::vector<ShownReward> mergeRewards(std::span<const MsgItemUnit> items);

struct CardExperience {
  int level;
  double rate;  // percent of what the next level needs
  friend bool operator==(const CardExperience&, const CardExperience&) = default;
};
// Where an experience bar stands that many seconds later. It fills once a second, begins anew for
// each level and stops exactly on its target.
CardExperience advanceExperience(CardExperience now, CardExperience target, double seconds);

}  // namespace plorx
