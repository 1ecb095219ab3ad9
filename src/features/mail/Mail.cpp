/*
 * Connects the mailbox to the rest of the program: mail answers go into the one EmailData, two
 * module ids open the same EmailLayer popup, and a letter dialog opens with its receiver filled
 * in.
 */
#include "features/mail/Mail.h"

#include "features/mail/EmailData.h"
#include "features/mail/EmailLayer.h"
#include "features/mail/EmailWriteView.h"
#include "msgmail.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addMailRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsMail>(
      msgType_Mail, [](MsgAnsMail& answer) { EmailData::getInstance().setAnsMsg(answer); });
}

void addMail() {
  for (const int id : {MODULE_YX, MODULE_YX_LB})
    ModulesManager::getInstance().addPopup<EmailLayer>(id);
}

void openWriteMail(const std::string& name, int gid) { popup<EmailWriteView>(name, gid); }

}  // namespace plorx
