/*
 * Binds dialog buttons so that a click runs the callback and then removes the dialog.
 */
#include "ui/dialogs/DialogButton.h"

#include "engine/base/Guard.h"
#include "ui/QKUI.h"

namespace plorx {

void answer(Node& dialog, const std::function<void()>& callback) {
  const Ref<Node> kept(&dialog);
  // The button's handler owns the original, and the callback may cause that handler to be
  // destroyed, so a copy is called.
  const auto call = callback;
  if (call) guarded(call);
  dialog.removeFromParent();
}

Button& bindAnswer(Node& dialog, std::string_view name, std::string opname,
                   std::function<void()> callback) {
  Button& button = QKUI::need<Button>(dialog, name);
  QKUI::bindBTN(button, dialog, std::move(opname)).cb_click =
      [&dialog, callback = std::move(callback)](Button&) { answer(dialog, callback); };
  return button;
}

}  // namespace plorx
