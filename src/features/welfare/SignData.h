#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsSign;

namespace plorx {

// The daily sign-in.
class SignData : public Owner {
 public:
  enum Opt { GET_INFO = 1, SIGN };

  SignData();
  ~SignData() override;
  static SignData& getInstance();

  void msgReq(Opt opt, const Reply& reply = {});

  void setMsgAns(const MsgAnsSign& answer);
  const MsgAnsSign& getMsgAns() const { return *m_msg; }

  bool isSignedToday() const;
  bool getSignTips() const;  // today's sign-in is still open: a red point

 private:
  std::unique_ptr<MsgAnsSign> m_msg;
};

}  // namespace plorx
