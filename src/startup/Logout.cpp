#include "startup/Logout.h"

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "net/QKMessage.h"
#include "player/UserDevice.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Profiler.h"
#include "runtime/ScriptMgr.h"
#include "startup/CommonResMgr.h"

namespace plorx {
namespace {

// Kept, so that the reset does not forget that it runs.
struct LogoutMark {
  bool running = false;
};

void leave(bool forgetDevice) {
  ScriptMgr& scripts = ScriptMgr::current();
  scripts.keep<LogoutMark>().running = true;
  // What the screens send or store as they leave is still the former player's.
  Director::get().replaceScene(make<Scene>());
  if (forgetDevice) UserDevice::getInstance().releaseUserDevice();
  QKMessage::sharedMessage().logout();
  if (scripts.find<CommonResMgr>()) EventEmitter::getInstance().emit(ge_release_comm_res);
  // From outside of all that the reset ends.
  Director::get().scheduler().addOnce(nullptr, 0, [] {
    Profiler::getInstance().script_profiler_logfile();
    ScriptMgr::current().resetscript();
    EventEmitter::getInstance().emit(ge_check_version);
  });
}

}  // namespace

void logoutLogic() {
  const LogoutMark* mark = ScriptMgr::current().find<LogoutMark>();
  if (!mark || !mark->running) leave(true);
}

void startAnew() { leave(false); }

void logoutDone() { ScriptMgr::current().keep<LogoutMark>(); }

}  // namespace plorx
