#include "runtime/StartClient.h"

#include <cstdlib>

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/scene/Director.h"
#include "platform/Device.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "platform/Storage.h"
#include "runtime/AppConfig.h"
#include "runtime/AppReport.h"
#include "runtime/EventEmitter.h"
#include "runtime/Fill.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "runtime/update/HotKitMgr.h"

namespace plorx {

namespace {

void showTip(const std::string& text) {
  Platform::current().device->showMsgBox(txt("txt_sys_systips"), text);
}

// A guest is known by what lies there alone: he should hear of it before he begins anew.
void tellOfStorage() {
  Storage& storage = *Platform::current().storage;
  storage.whenFull = [] { showTip(txt("txt_storage_full")); };
  if (!storage.lostFile().empty()) showTip(fill(txt("txt_storage_lost"), storage.lostFile()));
}

Texts& installedTexts() {
  Texts& texts = ScriptMgr::current().keep<Texts>();
  texts.load({Platform::current().files->installed() + "res/text"});
  return texts;
}

// Without a display the window's library ends the process, and so does a signal under a message
// box. Neither is a crash of the update.
void endTrial() {
  const ScriptMgr* scripts = ScriptMgr::living();
  if (HotKitMgr* kits = scripts ? scripts->find<HotKitMgr>() : nullptr) kits->endTrial(false);
}

}  // namespace

void tellAlreadyRunning() {
  installedTexts();
  showTip(txt("txt_already_running"));
}

void startClient(const std::string& cfgserver) {
  ScriptMgr& scripts = ScriptMgr::current();
  scripts.keep<ErrorTrap>([](const std::string& message) {
    HotKitMgr* kits = ScriptMgr::current().find<HotKitMgr>();
    if (!kits || !kits->takesBlame(message)) AppReport::getInstance().traceback(message);
  });
  Texts& texts = installedTexts();  // for an error on the way
  tellOfStorage();

  AppConfig& config = scripts.keep<AppConfig>(cfgserver);
  if (!scripts.find<Log>()) scripts.keep<Log>(config.log_enable);

  HotKitMgr& kits = scripts.keep<HotKitMgr>();
  std::atexit(endTrial);
  std::at_quick_exit(endTrial);
  kits.init_search_path();
  kits.check_version_kit();
  texts.reload();
  if (Director::living()) {
    Art& art = Art::get();
    // A kit may hold another theme. With a damaged one the client starts all the same: only then
    // can the next kit mend it.
    const Files& files = *Platform::current().files;
    if (files.fullPath(Art::kThemeFile) != files.installed() + Art::kThemeFile) {
      guarded([&] { art.setFiles(art.files()); });
    }
    LayoutLoader::get().setTexts(findText);
  }

  config.init_data();
  config.read_version();
  config.send_install_info();

  // Not among the modules of a reset: the logos show once.
  scripts.qk_require("src.gamemgr.appstart");
  EventEmitter::getInstance().emit(ge_start_app);
}

}  // namespace plorx
