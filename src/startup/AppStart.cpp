/*
 * Plays the logos and the notice on a fixed timetable while a timer reads ahead, then fetches the
 * net configuration and hands over to the next screen. The constructor sets up the whole
 * timetable; after connect() events drive the rest. ge_getnetcfg_ok leads through initSdk() and
 * finishSdk() or straight to init_sdk_ok(), which emits the event for the version check or for
 * preloading.
 */
#include "startup/AppStart.h"

#include "engine/controls/Text.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "player/SdkManager.h"
#include "runtime/AppConfig.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Texts.h"
#include "ui/QKUI.h"
#include "ui/Waiting.h"

namespace plorx {

AppStart::AppStart() : m_scene(make<Scene>()) {
  Director::get().replaceScene(m_scene);
  if (Director::get().easel()) m_ahead.addRest();  // only who draws has frames to keep short
  EventEmitter::getInstance().on<&AppStart::get_net_cfg_ok>(ge_getnetcfg_ok, *this);
  EventEmitter::getInstance().on<&AppStart::initSdk>(ge_init_sdk, *this);
  EventEmitter::getInstance().on<&AppStart::init_sdk_ok>(ge_init_sdk_finish, *this);
  showLogo("gamelogo.png");
  // With 1.5 s for a logo and 1 s for the notice, the second logo comes at 1.5 s, the notice at 3
  // s and the connection at 4 s.
  delay_call(*this, [this] { showLogo("gamelogo_qk.png"); }, kLogoSeconds);
  delay_call(*this, [this] { showLogoFinish(); }, 2 * kLogoSeconds);
  delay_call(*this, [this] { connect(); }, kFixedSeconds);
}

void AppStart::showLogo(const char* picture) {
  if (m_logo) m_logo->removeFromParent();
  m_logo = Sprite::create(picture);
  // Without a picture the stage stays empty and the timetable runs on.
  if (!m_logo) return;
  m_logo->setPosition(kWorldSize.width / 2, kWorldSize.height / 2);
  m_scene->addChild(m_logo);
}

void AppStart::showLogoFinish() {
  if (m_logo) m_logo->removeFromParent();
  m_logo = nullptr;
  const Ref<Node> notice = QKUI::getUI("announcement");
  QKUI::need<Text>(QKUI::need(*notice, "Panel_1"), "m_txt").setText(txt("txt_jkts_txt"));
  for (const char* licence : {"txt_1", "txt_2"}) {
    QKUI::need(*notice, licence).setVisible(AppConfig::getInstance().show_banhao);
  }
  m_scene->addChild(notice);
}

void AppStart::connect() {
  const Ref<Text> label = make<Text>();
  label->setFontSize(20);
  label->setAnchor({0, 0});
  label->setPosition(480, 30);
  m_scene->addChild(label);
  showDots(*label, "connectting to server");
  Director::get().hurry();
  nexttick(*this, [] { AppConfig::getInstance().getnetcfg(); });
}

void AppStart::get_net_cfg_ok() {
  if (AppConfig::getInstance().g_isSdkHas("cinit")) {
    EventEmitter::getInstance().emit(ge_init_sdk);
  } else {
    init_sdk_ok();
  }
}

void AppStart::initSdk() {
  if (SdkManager::getInstance().isInited()) return finishSdk();
  SdkManager::getInstance().initSdk([this](const SdkManager::Values& values) {
    // Only a second value of "0" is success; any other answer, also one with fewer than two
    // values, leads to another try in the next tick.
    if (values.size() > 1 && values[1] == "0") {
      SdkManager::getInstance().setInited();
      finishSdk();
    } else {
      nexttick(*this, [this] { initSdk(); });
    }
  });
}

// The event goes out a tick later, not from inside the SDK's callback.
void AppStart::finishSdk() {
  nexttick(*this, [] { EventEmitter::getInstance().emit(ge_init_sdk_finish); });
}

void AppStart::init_sdk_ok() {
  // Let go before the event, so that this object does not keep the scene alive once the next
  // screen has replaced it.
  m_scene = nullptr;
  SdkManager::getInstance().setInited();
  EventEmitter::getInstance().emit(AppConfig::getInstance().m_open_checkversion ? ge_check_version
                                                                                : ge_preloading);
}

}  // namespace plorx
