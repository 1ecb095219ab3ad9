#pragma once

namespace plorx {

class QKMessage;

// Brings what the servers say of the account and of the role into AccountData and GameRole.
void addRoleRoutes(QKMessage& connection);

}  // namespace plorx
