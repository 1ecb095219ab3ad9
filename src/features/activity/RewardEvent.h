#pragma once

#include <cstdint>
#include <vector>

#include "features/activity/ActivityData.h"
#include "player/RewardOrder.h"
#include "tables/Row.h"

namespace plorx {

// One reward of an activity, as its table and the last answer tell it.
struct RewardTier {
  int id = 0;  // as a claim names it
  int status = REWARD_WAITING;
  int need = 0;      // what is to be reached: an amount, a level, a number of days, a place
  int needFrom = 0;  // of a range of places the first
  // Progress of a carnival task, top-ups that count for a gift, rewards that are left of a level.
  int count = 0;
  std::vector<ItemCount> rewards = {};
  Row row = {};  // of its table, for what only one kind of activity shows
};

// An activity with rewards, in one shape for all of them.
struct RewardEvent {
  int64_t start = 0, end = 0;  // server time; rewards can be claimed until the end
  bool isOpen = false;         // never for the activities without times
  int day = 0;                 // the event's current one, from 1
  int reached = 0;  // by the player or, in the server-wide ones, by all; else the days in which
                    // the daily goal was reached
  std::vector<RewardTier> tiers;
  std::vector<RewardTier> sums;  // for a number of days
};

// Read from what is held now. An activity without reward tiers is an error.
RewardEvent rewardEvent(int activityType);

// Asks for the state of the same activities, or claims: an operation of ActivityData.
void askRewardEvent(int activityType, int opt, ActivityData::Tier tier = {},
                    const Reply& reply = {});

// Of the power ranking: a reward for places, not for a power that is reached.
bool isForPlaces(const RewardTier& tier);

// Claimable ones first. For the lists that are sorted so.
void sortForClaim(std::vector<RewardTier>& tiers);

}  // namespace plorx
