/*
 * Runs auto-battle by means of an overlay window and a delayed step. The on/off switch is kept in
 * FairyauNetData, while this class holds just a weak reference to the overlay. The switch must be
 * on before addGuajiView(), and the overlay must be there before start(), or those calls do
 * nothing.
 */
#include "features/fairyau/territory/GuajiMgr.h"

#include "engine/scene/Director.h"
#include "features/fairyau/FairyauNetData.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "ui/dialogs/BaseCommonDlg.h"
#include "ui/Window.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

constexpr int kOverlayZ = 99999999, kOverlayTag = 11223344;

class GuajiView : public Window {
 public:
  GuajiView() : Window("1fairyauTerritory/guaji") {
    setName("GuajiView");
    setTag(kOverlayTag);
    bindBack("Button_1", "取消挂机", [] { GuajiMgr::getInstance().stop(); });
    ui.play("breathe", true);
  }
};

}  // namespace

GuajiMgr& GuajiMgr::getInstance() { return ScriptMgr::current().get<GuajiMgr>(); }

void GuajiMgr::setGuaJiState(bool on) { FairyauNetData::getInstance().setGuaJiState(on); }

bool GuajiMgr::isGuaJiState() const { return FairyauNetData::getInstance().isGuaJiState(); }

Window* GuajiMgr::overlay() const {
  // A window that has been closed but still exists counts as none, so no step is hung on it.
  Window* shown = m_overlay.get();
  return shown && !shown->closed() ? shown : nullptr;
}

void GuajiMgr::addGuajiView(Node* parent) {
  if (!isGuaJiState()) return;
  if (Window* earlier = overlay()) earlier->close();
  const Ref<GuajiView> view = make<GuajiView>();
  (parent ? parent : Director::get().runningScene())->addChild(view, kOverlayZ);
  m_overlay = view.get();
}

void GuajiMgr::start(Callback<> step) {
  Window* shown = overlay();
  if (!isGuaJiState() || !shown) return;
  WindowsManager::moveToFront(*shown);
  // The timer belongs to the overlay and has a fixed name, which ties the step to the window and
  // lets a new step replace a waiting one.
  shown->ui.after("step", kStepSeconds, [step = std::move(step)] {
    // Asked again after the delay, because setGuaJiState(false) leaves the overlay and its timer
    // standing.
    if (getInstance().isGuaJiState()) step();
  });
}

void GuajiMgr::stop(const char* reason) {
  if (Window* shown = overlay()) shown->close();
  setGuaJiState(false);
  if (reason) BaseCommonDlg::show(BaseCommonDlg::kOk, txt(reason));
}

bool GuajiMgr::isEnd() {
  const bool stuck = FairyauNetData::getInstance().isStuck();
  if (stuck) stop("txt_guaji_network");
  return stuck;
}

}  // namespace plorx
