#pragma once

namespace plorx {

class QKMessage;

// Brings mails to EmailData.
void addMailRoutes(QKMessage& connection);

}  // namespace plorx
