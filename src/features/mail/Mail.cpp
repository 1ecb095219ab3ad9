#include "features/mail/Mail.h"

#include "features/mail/EmailData.h"
#include "msgmail.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addMailRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsMail>(
      msgType_Mail, [](MsgAnsMail& answer) { EmailData::getInstance().setAnsMsg(answer); });
}

}  // namespace plorx
