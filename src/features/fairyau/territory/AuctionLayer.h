#pragma once

#include <vector>

#include "features/fairyau/territory/Castle.h"
#include "features/fairyau/territory/CastlePopup.h"

namespace plorx {

// The bidding for the right to attack a castle in the guild war. Funds and rights are the server's
// to judge.
class AuctionLayer : public CastlePopup {
 public:
  // `afterBid` runs at its closing, if a bid has been placed.
  explicit AuctionLayer(Callback<> afterBid);

 private:
  enum Status { OPEN, OWN_BID, BIDS_ELSEWHERE, OWN_CASTLE };
  struct Bid {
    Castle castle;
    std::string bidder;
    int price, status;
  };

  void askBids();
  void takeBids();
  void showBid(const View& row, const Bid& bid);
  void choose(const Bid* bid);
  void showChoice();
  const Bid* chosen() const;
  void bid();

  Callback<> m_afterBid;
  std::vector<Bid> m_bids;
  int m_castle = 0, m_offer = 0;  // the choice
};

}  // namespace plorx
