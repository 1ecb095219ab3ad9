/*
 * Declares the one shared holder of the gift's state, which screens read and through which they
 * ask or claim.
 */
#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsFirst;

namespace plorx {

// The gift for the first top-up.
class FirstChargeData : public Owner {
 public:
  enum Opt { GET_INFO = 1, GET_REWARD };
  // Compared as plain numbers with the status in the answer, so the order must stay: 0, 1, 2.
  enum Status { CAN_NOT_RECV, CAN_RECV, HAS_RECV };

  FirstChargeData();
  ~FirstChargeData() override;
  static FirstChargeData& getInstance();

  void msgReq(Opt opt, const Reply& reply = {});

  void setMsgAns(const MsgAnsFirst& answer);
  const MsgAnsFirst& getMsgAns() const { return *m_msg_ans; }
  bool isKnown() const;  // the server has told
  int getStatus() const;

 private:
  std::unique_ptr<MsgAnsFirst> m_msg_ans;
};

}  // namespace plorx
