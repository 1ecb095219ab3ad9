/*
 * Builds the common question box, either with OK and cancel or with OK alone. The handlers are
 * bound in the constructor but read the callbacks from the members on a click, so the setters may
 * be called after create(), as ask() does.
 */
#include "ui/dialogs/CommonDialogLayer.h"

#include "engine/controls/Button.h"
#include "ui/WindowsManager.h"

namespace plorx {

void CommonDialogLayer::ask(const std::string& text, Callback<> onOk, Callback<> onCancel) {
  const auto dialog = create(text);
  dialog->setOKBtnClickFunction(std::move(onOk));
  dialog->setCancelBtnClickFunction(std::move(onCancel));
  WindowsManager::popup(dialog);
}

Ref<CommonDialogLayer> CommonDialogLayer::create(const std::string& text, Style style) {
  return make<CommonDialogLayer>(text, style);
}

Ref<CommonDialogLayer> CommonDialogLayer::create(const Ref<Node>& content, Style style) {
  // The text stays empty, and its node serves as the parent of the caller's content.
  auto dialog = create(std::string(), style);
  content->setTag(0);
  dialog->ui["Content_Txt"]->addChild(content, 0);
  return dialog;
}

CommonDialogLayer::CommonDialogLayer(const std::string& text, Style style)
    : Dialog("1commonresource/common_dialog") {
  ui["Content_Txt"].setText(text);
  // Only a question with two answers goes through agree(), which tells the player when the asker
  // is gone.
  const View::Call ok = [this, style] { style == BIND_CALLBACK ? agree(m_onOk) : m_onOk(); };
  const View::Call cancel = [this] { m_onCancel(); };
  bindAnswer("confirm_btn", "通用对话框 确定", ok);
  bindAnswer("cancel_btn", "通用对话框 取消", cancel);
  // With OK alone, the back key counts as OK.
  bindBackAnswer(style == BIND_CALLBACK ? cancel : ok);
  if (style == BIND_CALLBACK) return;
  const View no = ui["cancel_btn"].setVisible(false);
  // OK moves midway between the two buttons: from x 200, with cancel at 400, it goes to 300.
  getOKBtn().setPosition((getOKBtn().position() + no->position()) * 0.5f);
}

Button& CommonDialogLayer::getOKBtn() const { return ui["confirm_btn"].as<Button>(); }

}  // namespace plorx
