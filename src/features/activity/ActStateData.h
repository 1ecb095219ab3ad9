#pragma once

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsAct;

namespace plorx {

// Which of the timed modes are open, asked for at login.
class ActStateData : public Owner {
 public:
  enum Opt { GET_STATE = 1 };
  enum Mode { ACT_REAVE };
  enum Status { CLOSE, OPEN };

  static ActStateData& getInstance();

  void actMsgReq(Opt opt = GET_STATE, const Reply& reply = {});
  const MsgAnsAct& getMsgAns() const;
  bool isOpen(int mode) const;
};

}  // namespace plorx
