#include "features/mail/Mail.h"

#include "features/mail/EmailData.h"
#include "features/mail/EmailWriteView.h"
#include "msgmail.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void addMailRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsMail>(
      msgType_Mail, [](MsgAnsMail& answer) { EmailData::getInstance().setAnsMsg(answer); });
}

void openWriteMail(const std::string& name, int gid) { popup<EmailWriteView>(name, gid); }

}  // namespace plorx
