#include "startup/Client.h"

#include "engine/art/Art.h"
#include "platform/Files.h"
#include "player/GameRole.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/StartClient.h"
#include "startup/Chain.h"
#include "tables/PictureNames.h"
#include "tables/TableCache.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

// Looking for a role must not make one.
AnalyticsRole::Facts analyticsRole() {
  const GameRole* role = ScriptMgr::current().find<GameRole>();
  if (!role) return {};
  return {.gid = role->gid, .sex = role->roleSex, .team_level = role->teamLevel};
}

}  // namespace

Client::Client(const Platform::Setup& device) : platform(device, director.finishedWork()) {
  Art::get().setFiles(platform.files.get());
  captionStandIns();
  scripts.keep<ModulesManager>();
  scripts.keep<TableCache>();  // who logs in again need not wait for the tables
  scripts.keep<AnalyticsRole>(AnalyticsRole{analyticsRole});
  defineStartModules(scripts);
}

// Screens may ask any manager while they leave.
Client::~Client() { director.clearStage(); }

void Client::start(const std::string& cfgserver) { startClient(cfgserver); }

}  // namespace plorx
