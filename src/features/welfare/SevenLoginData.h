#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsSeven;

namespace plorx {

// A reward for each of the first seven days.
class SevenLoginData : public Owner {
 public:
  enum Opt { GET_INFO = 1, CLAIM };
  enum Stage { CLAIMABLE, CLAIMED, WAITING };  // not the order of other rewards

  SevenLoginData();
  ~SevenLoginData() override;
  static SevenLoginData& getInstance();

  // `day` is the claimed one, from 1.
  void sendReq(Opt opt, int day = 0, const Reply& reply = {});

  void setAnsMsg(const MsgAnsSeven& answer);
  const MsgAnsSeven& getAnsMsg() const { return *m_msg; }

  std::vector<int> dayOrder() const;  // positions in the held list, in the order of display
  int statusOf(int position) const;   // as a RewardStatus
  bool getSevenTips() const;          // a day can be claimed: a red point

  bool clickedWelfareButton = false;  // since login

 private:
  std::unique_ptr<MsgAnsSeven> m_msg;
};

}  // namespace plorx
