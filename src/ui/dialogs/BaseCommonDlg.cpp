/*
 * Shows a short message with one or two buttons, each of which closes the window before its
 * callback runs. The layout has a separate middle button for OK alone, so the kind only decides
 * which buttons are visible.
 */
#include "ui/dialogs/BaseCommonDlg.h"

#include "ui/WindowsManager.h"

namespace plorx {

void BaseCommonDlg::show(Kind kind, const std::string& text, Callback<> onOk, Callback<> onCancel) {
  WindowsManager::popup(make<BaseCommonDlg>(kind, text, std::move(onOk), std::move(onCancel)));
}

BaseCommonDlg::BaseCommonDlg(Kind kind, const std::string& text, Callback<> onOk,
                             Callback<> onCancel)
    : Window("1commonresource/common_dialog") {
  const auto answer = [this](const Callback<>& callback) {
    return [this, callback] {
      close();
      callback();
    };
  };
  ui["Content_Txt"].setText(text);
  ui["cancel_btn"].setVisible(kind == kOkAndCancel).bindBTN("cancle", answer(onCancel));
  ui["confirm_btn"].setVisible(kind == kOkAndCancel).bindBTN("ok", answer(onOk));
  ui["confirm_btn_mid"].setVisible(kind == kOk).bindBTN("ok", answer(onOk));
  // The back key means OK when that is the sole answer, and cancel otherwise.
  bindBack(answer(kind == kOk ? onOk : onCancel));
}

}  // namespace plorx
