#pragma once

#include <vector>

namespace plorx {

// What most servers' answers say of a reward.
enum RewardStatus { REWARD_WAITING, REWARD_CLAIMABLE, REWARD_CLAIMED };

// The positions of rewards as a list shows them: what can be claimed comes first, then what is yet
// to be earned, then what is claimed; otherwise the order stays. `statusOf` tells a reward's
// RewardStatus; one with any other is not shown.
template <class Rewards, class StatusOf>
std::vector<int> claimOrder(const Rewards& rewards, StatusOf statusOf) {
  std::vector<int> order;
  for (const int status : {REWARD_CLAIMABLE, REWARD_WAITING, REWARD_CLAIMED}) {
    int position = 0;
    for (const auto& reward : rewards) {
      if (statusOf(reward) == status) order.push_back(position);
      ++position;
    }
  }
  return order;
}

}  // namespace plorx
