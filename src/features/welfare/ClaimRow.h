#pragma once

#include <string>

#include "ui/View.h"
#include "widgets/Rewards.h"

namespace plorx {

// One reward of a list: its title, its items, and the button, the stamp or the word "waiting".
struct ClaimRow {
  std::string title;
  Awards items;
  int status;  // a RewardStatus
  View::Call claim;

  // Adds it to a page that includes the layout "1welfare/rewards".
  View addTo(const View& page) const;
};

}  // namespace plorx
