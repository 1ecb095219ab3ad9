#include "ui/dialogs/BaseCommonDlg.h"

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "ui/QKUI.h"
#include "ui/WindowsManager.h"

namespace plorx {

void BaseCommonDlg::show(Kind kind, const std::string& text, std::function<void()> onOk,
                         std::function<void()> onCancel) {
  const auto dialog = make<BaseCommonDlg>();
  dialog->addChild(QKUI::getUI("1commonresource/common_dialog"));
  QKUI::need<Text>(*dialog, "Content_Txt").setText(text);
  const auto bind = [&](const char* name, const char* opname, Kind shownFor,
                        const std::function<void()>& callback) {
    Button& button = QKUI::need<Button>(*dialog, name);
    button.setVisible(kind == shownFor);
    QKUI::bindBTN(button, *dialog, opname).cb_click = [self = dialog.get(), callback](Button&) {
      self->removeFromParent();
      if (callback) callback();
    };
  };
  bind("cancel_btn", "cancle", kOkAndCancel, onCancel);
  bind("confirm_btn", "ok", kOkAndCancel, onOk);
  bind("confirm_btn_mid", "ok", kOk, onOk);
  WindowsManager::popup(dialog);
}

}  // namespace plorx
