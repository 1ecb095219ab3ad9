#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsShop;

namespace plorx {

// The fairy shop and the VIP shop: goods that the server draws for each player.
class ShopData : public Owner {
 public:
  enum Shop { FAIRY, VIP };
  // The operations that ask for their lists.
  static constexpr int kFairyList = 1, kVipList = 8;

  // When and for how much a shop's goods change.
  struct Refresh {
    int time = 0;              // the next one by itself, in seconds after midnight
    int cost = 0;              // premium currency for one by hand
    int count = 0, limit = 0;  // by hand, today
  };

  ShopData();
  ~ShopData() override;
  static ShopData& getInstance();

  void load(Shop shop, const Reply& reply = {});
  void refresh(Shop shop, const Reply& reply = {});
  // The good is counted from 1 in the list that is held.
  void buy(Shop shop, int good, const Reply& reply = {});

  void setAnsMsg(const MsgAnsShop& answer);
  const MsgAnsShop& getAnsMsg() const { return *m_ansmsg; }

  Refresh refreshOf(Shop shop) const;
  // Why not, as a text for the player; empty when the server may be asked.
  std::string whyNotRefresh(Shop shop) const;
  std::string whyNotBuy(Shop shop, int good) const;

 private:
  std::unique_ptr<MsgAnsShop> m_ansmsg;
};

}  // namespace plorx
