#include "features/Features.h"

#include "features/city/City.h"
#include "features/fairyau/Fairyau.h"
#include "features/login/Login.h"
#include "net/QKMessage.h"
#include "player/PlayerAnswers.h"
#include "player/RoleAnswers.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

// Who keeps the servers' answers.
constexpr void (*kRoutes[])(QKMessage& connection) = {
    addRoleRoutes,
    addPlayerRoutes,
    addFairyauRoutes,
};

void addRoutes() {
  for (const auto add : kRoutes) add(QKMessage::sharedMessage());
}

}  // namespace

void addFeatures() {
  ScriptMgr::current().define(std::string(QKMessage::kRoutes), addRoutes);
  addLogin();
  addCity();
}

}  // namespace plorx
