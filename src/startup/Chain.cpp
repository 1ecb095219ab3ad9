#include "startup/Chain.h"

#include "engine/draw/Easel.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "player/SdkManager.h"
#include "runtime/AppConfig.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "runtime/update/HotKitMgr.h"
#include "startup/AppStart.h"
#include "startup/CheckVersionScreen.h"
#include "startup/CommonResMgr.h"
#include "startup/Logout.h"
#include "startup/PreLoading.h"
#include "tables/ModuleId.h"
#include "ui/LoadingBaseScene.h"
#include "ui/ReturnKeys.h"

namespace plorx {
namespace {

// A screen of the chain: the one before it ends with its scene.
template <class Screen>
void begin() {
  ScriptMgr::current().release<Screen>();
  ScriptMgr::current().get<Screen>();
}

void checkVersion() {
  AppConfig& config = AppConfig::getInstance();
  HotKitMgr& kits = HotKitMgr::getInstance();
  kits.startAnew = startAnew;
  if (kits.dropDamaged()) {
    config.read_version();
    ScriptMgr::current().kept<Texts>().reload();
    useNewFiles();
  }
  if (config.m_open_checkversion) {
    begin<CheckVersionScreen>();
  } else {
    EventEmitter::getInstance().emit(ge_preloading);
  }
}

void preload() {
  ReturnKeys::getInstance().isContinueDealEvent = [] {
    return SdkManager::getInstance().keybackCallback();
  };
  begin<PreLoading>();
}

// Waits for the first scene behind the login. What only loads it is none: the update may break it.
struct KitTrial {
  Timer watch{0, [this](double) {
                if (!isInGame()) return;
                HotKitMgr::getInstance().endTrial(true);
                watch.stop();
              }};

  static bool isInGame() {
    const Scene* scene = Director::get().runningScene();
    const Easel* easel = Director::get().easel();
    const bool seen = scene && !scene->children().empty() && !(easel && easel->isUnseen());
    return seen && scene->tag() != MODULE_LOGIN && !dynamic_cast<const LoadingBaseScene*>(scene);
  }
};

// The player leaves the login.
void loadCommonResources() {
  begin<KitTrial>();
  CommonResMgr::getInstance().start_load();
}
void releaseCommonResources() { ScriptMgr::current().release<CommonResMgr>(); }

template <auto Function>
void on(std::string_view event) {
  EventEmitter::getInstance().on(event, keyOf<Function>(), [](const std::any&) { Function(); });
}

void listen() {
  on<&begin<AppStart>>(ge_start_app);
  on<&checkVersion>(ge_check_version);
  on<&preload>(ge_preloading);
  on<&loadCommonResources>(ge_start_load_comm_res);
  on<&releaseCommonResources>(ge_release_comm_res);
  SdkManager::getInstance().logoutLogic = logoutLogic;
}

}  // namespace

void defineStartModules(ScriptMgr& scripts) {
  scripts.define("src.gamemgr.appstart", listen);
  scripts.define("src.gamemgr.eventemitter", listen);
  // After a logout the store's SDK counts as ready; only a new process initialises it.
  scripts.define("src.SdkManager", [] { SdkManager::getInstance().setInited(); });
}

}  // namespace plorx
