#pragma once

#include <vector>

#include "net/UnderWay.h"
#include "ui/Callback.h"
#include "widgets/Rewards.h"

namespace plorx {

// Claims the award of a tip. What nobody has taken of earlier tips comes along, one after another,
// and one popup shows it all.
class TipAwardClaims : public Owner {
 public:
  // `closed` runs when the player closes the popup.
  explicit TipAwardClaims(Callback<> closed) : m_closed(std::move(closed)) {}

  // Unless it is under way already.
  void claim(int tip);
  bool isUnderWay() const { return bool{m_underWay}; }
  // The tip whose award should have been taken by now; 0 for none.
  int overdueTip() const;

 private:
  void claimNext(int tip);
  void show();

  const Callback<> m_closed;
  UnderWay m_underWay;
  int m_lastTip = 0;
  std::vector<int> m_tips;  // whose awards the popup will show
  Awards m_awards;
};

}  // namespace plorx
