#pragma once

#include <string>

namespace plorx {

class QKMessage;

// Brings mails to EmailData.
void addMailRoutes(QKMessage& connection);
void addMail();

// The dialog for a letter to that player, over everything.
void openWriteMail(const std::string& name, int gid);

}  // namespace plorx
