#include "startup/Chain.h"

#include "engine/scene/Director.h"
#include "player/AnsDataManager.h"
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
#include "ui/ReturnKeys.h"

namespace plorx {
namespace {

// A screen of the chain: the one before it ends with its scene.
template <class Screen>
void begin() {
  ScriptMgr::current().release<Screen>();
  ScriptMgr::current().get<Screen>();
}

// Whoever has logged in may reach the city all the same.
void startAnewUnlessLetIn() {
  constexpr double kPatience = 10;
  const AnsDataManager* player = ScriptMgr::current().find<AnsDataManager>();
  if (!player || !player->isLogin) return startAnew();
  Director::get().scheduler().addOnce(nullptr, kPatience, [] {
    if (HotKitMgr::getInstance().isDamaged()) startAnew();
  });
}

void checkVersion() {
  AppConfig& config = AppConfig::getInstance();
  HotKitMgr& kits = HotKitMgr::getInstance();
  kits.startAnew = startAnewUnlessLetIn;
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

void loadCommonResources() { CommonResMgr::getInstance().start_load(); }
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
