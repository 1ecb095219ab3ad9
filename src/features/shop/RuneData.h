#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsShop;
class MsgCharmShopInfo;

namespace plorx {

// The runes that the player can take into a fight.
class RuneData : public Owner {
 public:
  enum Opt { GET_INFO = 4, BUY_RUNE };

  RuneData();
  ~RuneData() override;
  static RuneData& getInstance();

  void setMsgAns(const MsgAnsShop& answer);
  const MsgCharmShopInfo& charm_info() const { return *m_runes; }
  // The one that a team starts with; 0 when there is none.
  int getDefaultRune() const;

 private:
  std::unique_ptr<MsgCharmShopInfo> m_runes;
};

}  // namespace plorx
