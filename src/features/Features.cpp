#include "features/Features.h"

#include "features/city/City.h"
#include "features/login/Login.h"
#include "net/QKMessage.h"
#include "player/PlayerAnswers.h"
#include "player/RoleAnswers.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

void addRoutes() {
  QKMessage& connection = QKMessage::sharedMessage();
  addRoleRoutes(connection);
  addPlayerRoutes(connection);
}

}  // namespace

void addFeatures() {
  ScriptMgr::current().define(std::string(QKMessage::kRoutes), addRoutes);
  addLogin();
  addCity();
}

}  // namespace plorx
