#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsAccount;
class MsgReqAccount;
class MsgServerUnit;

namespace plorx {

// What the account server has told: the game servers, the device code that it assigns, whether the
// device's account has a name. And the game server that the player has chosen.
class AccountData : public Owner {
 public:
  enum Opt { NONE, GET_INFO, GET_DEVICE_CODE, BIND_ACCOUNT, IS_BINDED };
  enum { UNBINDED, BINDED };

  AccountData();
  ~AccountData() override;
  static AccountData& getInstance();

  void accountMsgReq(const MsgReqAccount& message, const Reply& reply);
  // What the answer leaves out stays as it was; so does the list while no server has a port.
  void setMsgAns(const MsgAnsAccount& answer);
  const MsgAnsAccount& getMsgAns() const { return *m_msg_ans; }

  // A position in the server list, from 1; 0 is none.
  void setServerIndex(int index) { m_server_index = index; }
  int getServerIndex() const { return m_server_index; }
  // Null while none is chosen.
  const MsgServerUnit* chosenServer() const;
  // Its name, "" while none is chosen.
  std::string zoneName() const;

  // Which of the servers that hold a role the player has picked, from 1. One role brief uses it up.
  int qv_curSelectServer = 1;

  // The device code for the game servers: the account server's where the store logs the player in,
  // else this device's.
  std::string getCommonDeveiceCode() const;

 private:
  std::unique_ptr<MsgAnsAccount> m_msg_ans;
  int m_server_index = 0;
};

}  // namespace plorx
