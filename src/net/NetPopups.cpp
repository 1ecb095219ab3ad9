/*
 * Builds the dialogs, the waiting cover and the touch marks from UI layouts. The error dialogs all
 * go through openDialog, which ties the button and the back key to one action; openError adds the
 * texts of a refusal. The waiting cover is made once for each layer and afterwards only shown,
 * hidden or stripped of its parts. showErrorCode remembers its last dialog, so that equal refusals
 * share one.
 */
#include "net/NetPopups.h"

#include <string_view>
#include <utility>

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "engine/scene/Touch.h"
#include "runtime/Texts.h"
#include "ui/News.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/TipsHelper.h"
#include "ui/Waiting.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

constexpr std::string_view kWaiting = "waitingnet";

// Closes itself on "btn_ok", or the back key, and then calls.
Ref<Node> openDialog(std::string_view layout, std::string operation, std::function<void()> ok) {
  const Ref<Node> dialog = QKUI::getUI(layout);
  dialog->setTag(kNewsTag);
  // Once, also when a tap and the key come together.
  const auto press = [dialog = dialog.get(), ok = std::move(ok)] {
    // A closed dialog has no parent, so the second of two presses ends here. The dialog is held by
    // plain pointer because its own button keeps this function: a Ref would keep the dialog alive
    // for good.
    if (!dialog->parent()) return;
    dialog->removeFromParent();
    if (ok) ok();
  };
  QKUI::bindBTN(QKUI::need<Button>(*dialog, "btn_ok"), *dialog, std::move(operation)).cb_click =
      [press](Button&) { press(); };
  bindReturnKey(*dialog, press);
  WindowsManager::popup(dialog);
  return dialog;
}

void setText(const Node& dialog, std::string_view name, const std::string& text) {
  QKUI::need<Text>(dialog, name).setText(text);
}

Ref<Node> openError(const std::string& text, std::string operation,
                    std::function<void()> confirmed) {
  const Ref<Node> dialog = openDialog("errorcode", std::move(operation), std::move(confirmed));
  setText(*dialog, "Text_1_1", txt("txt_confirm"));
  setText(*dialog, "errorcode", text);
  return dialog;
}

}  // namespace

void NetPopups::addTouchEff(Node& layer) {
  const Ref<TouchListener> listener = make<TouchListener>();
  listener->swallow = false;
  listener->onBegan = [&layer](Touch& touch) {
    const auto place = make<Node>();
    place->setPosition(layer.convertToNodeSpace(touch.at()));
    // The mark removes itself when the animation reports its end; without this each touch would
    // leave a node on the layer.
    place->addChild(QKUI::createEffectPathWithEvent(
        "touchani", {0, 8}, false,
        {{"end", [place = place.get()](int) { place->removeFromParent(); }}}));
    layer.addChild(place);
    return false;
  };
  layer.addTouchListener(listener);
}

void NetPopups::showWaiting(Node& layer, bool parts) {
  Node* waiting = layer.getChildByName(kWaiting);
  // Also over the popup that has asked: its buttons must not ask twice.
  if (!waiting || !waiting->visible()) WindowsManager::moveToFront(layer);
  if (!waiting) {
    const Ref<Node> made = QKUI::getUI(kWaiting);
    made->setName(kWaiting);
    spin(QKUI::need(QKUI::need(*made, "juhua"), "juhua"));
    layer.addChild(made);
    Text& hint = QKUI::need<Text>(*made, "hint_txt");
    hint.setText(txt("txt_net_zztxz"));
    showDots(hint, hint.text(), {".", "..", "..."}, 1);
    waiting = made.get();
  }
  waiting->setVisible(true);
  // Set on every call, so the same cover can start bare and gain its parts later. Without them the
  // root node is still visible.
  for (const char* part : {"dlgbg", "hint_txt", "juhua"}) {
    QKUI::need(*waiting, part).setVisible(parts);
  }
}

void NetPopups::hideWaiting(Node& layer) {
  if (Node* waiting = layer.getChildByName(kWaiting)) waiting->setVisible(false);
}

Ref<Node> NetPopups::showNetworkError(std::function<void()> retry) {
  const Ref<Node> dialog = openDialog("neterror", "网络错误重试", std::move(retry));
  setText(*dialog, "m_txt_net_btn_ok", txt("txt_net_btn_ok"));
  setText(*dialog, "m_txt_net_wlbgl", txt("txt_net_wlbgl"));
  return dialog;
}

void NetPopups::showErrorCode(const std::string& text, std::function<void()> confirmed) {
  // A busy server refuses all that a scene asks for as it opens. He reads that once.
  const bool open = m_refusal && m_refusal->onStage() &&
                    QKUI::need<Text>(*m_refusal.get(), "errorcode").text() == text;
  if (!open) {
    // Each new dialog gets its own list, shared with its button and read only on the press. Two
    // refusals with the same text and the calls A and B thus give one dialog, which runs A and
    // then B. The dialog leaves the stage before that, so a call that reports the same text again
    // opens a new one.
    m_confirmed = std::make_shared<Calls>();
    m_refusal = openError(text, "错误码确定", [calls = m_confirmed] {
                  for (const auto& call : *calls) call();
                }).get();
  }
  if (confirmed) m_confirmed->push_back(std::move(confirmed));
}

Ref<Node> NetPopups::showError(const std::string& text, std::string operation,
                               std::function<void()> confirmed) {
  return openError(text, std::move(operation), std::move(confirmed));
}

void NetPopups::showTip(const std::string& text) { TipsHelper::createPopTipsView(text); }

}  // namespace plorx
