/*
 * Shows the update check on a waiting scene: CheckVersion does the work and reports back through
 * its Screen interface, while a click on the button goes the other way.
 */
#include "startup/CheckVersionScreen.h"

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "tables/TableCache.h"
#include "ui/QKUI.h"
#include "ui/Waiting.h"

namespace plorx {

void useNewFiles() {
  Director::get().replaceScene(make<Scene>());
  Art& art = Art::get();
  guarded([&] { art.setFiles(art.files()); });  // a damaged theme leaves the old one
  // The names on stand-ins for missing pictures have already asked for tables.
  GameData::releaseGameData();
  ScriptMgr::current().get<TableCache>().reset();
}

CheckVersionScreen::CheckVersionScreen() : m_scene(showWaitingScene(txt("txt_cv_zzjz"))) {
  QKUI::need<Text>(*m_scene.ok, "label_btn_ok").setText(txt("txt_cv_btn_txt_qd"));
  QKUI::bindBTN(*m_scene.ok, *m_scene.ok, "版本检查确定").cb_click =
      [check = Weak<CheckVersion>(&m_check)](Button&) {
        if (check) check->click_ok();
      };
  // Comes last, because the check reports to m_scene, whose button must be labelled and bound by
  // then.
  m_check.start();
}

void CheckVersionScreen::showHint(const std::string& text) {
  // Dots that still run would write over the hint.
  stopDots(*m_scene.hint);
  m_scene.hint->setText(text);
}

void CheckVersionScreen::showWaiting(const std::string& text,
                                     const std::vector<std::string>& endings) {
  showDots(*m_scene.hint, text, endings);
}

void CheckVersionScreen::showOk(bool visible) { m_scene.ok->setVisible(visible); }
void CheckVersionScreen::endGame() { Director::get().end(); }

void CheckVersionScreen::filesChanged() {
  // Empties hint and ok as well, so the check must show nothing more on this screen afterwards.
  m_scene = {};
  useNewFiles();
}

}  // namespace plorx
