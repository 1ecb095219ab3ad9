#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsLottery;
class MsgLotteryUnit;

namespace plorx {

// The lottery: what its three areas offer, and what the last draw gave.
class BonusData : public Owner {
 public:
  enum Opt { GET_INFO = 1, SINGLE_BONUS, MULTI_BONUS };
  enum Area { JIU_WAN_HE_PAN = 1, WEI_SHUI_DIAO_TAI, WU_LIAN_CHI_BIAN };

  // What one or ten draws would take now, and what stands in the way.
  struct Offer {
    enum Payment { Free, Tickets, Coins, Gold };
    Payment payment;
    int price;
    bool closed;   // the area is unknown, or for a higher VIP level
    bool usedUp;   // not so many draws are left today
    int shortage;  // the error code of a purse that is too light, or 0
    bool allowed() const { return !closed && !usedUp && shortage == 0; }
  };

  BonusData();
  ~BonusData() override;
  static BonusData& getInstance();

  void load(const Reply& reply);
  // Asks for nothing when the offer does not allow it. The tutorial's draws wait for its own
  // answer, too.
  Offer draw(int area, int count, const Reply& reply, std::vector<Condition> alsoWaitFor = {});

  void setMsgAns(const MsgAnsLottery& answer);
  const MsgAnsLottery& getMsgAns() const { return *m_msg; }
  // Empty while the server has not told the area.
  const MsgLotteryUnit& getArea(int area) const;
  // The last area is for players of some VIP level.
  bool isOpen(int area) const;
  int tickets(int area) const;
  Offer getOffer(int area, int count) const;
  // Whether the city shows a mark at the lottery.
  bool hasFreeDraw() const;

 private:
  std::unique_ptr<MsgAnsLottery> m_msg;
};

}  // namespace plorx
