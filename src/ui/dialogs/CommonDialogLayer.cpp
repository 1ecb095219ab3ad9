#include "ui/dialogs/CommonDialogLayer.h"

#include "engine/controls/Text.h"
#include "runtime/Texts.h"
#include "ui/dialogs/DialogButton.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"

namespace plorx {

Ref<CommonDialogLayer> CommonDialogLayer::create(const std::string& text, Style style) {
  auto dialog = make<CommonDialogLayer>();
  dialog->fill(style);
  QKUI::need<Text>(*dialog, "Content_Txt").setText(text);
  return dialog;
}

Ref<CommonDialogLayer> CommonDialogLayer::create(const Ref<Node>& content, Style style) {
  auto dialog = create(std::string(), style);
  Text& place = QKUI::need<Text>(*dialog, "Content_Txt");
  content->setTag(0);
  place.addChild(content, 0);
  return dialog;
}

void CommonDialogLayer::fill(Style style) {
  addChild(QKUI::getUI("1commonresource/common_dialog"));
  const auto ok = [this] {
    if (m_onOk) m_onOk();
  };
  const auto cancel = [this] {
    if (m_onCancel) m_onCancel();
  };
  m_ok = &bindAnswer(*this, "confirm_btn", "通用对话框 确定", ok);
  Button& no = bindAnswer(*this, "cancel_btn", "通用对话框 取消", cancel);
  if (style == BIND_CALLBACK) {
    bindReturnKey(*this, [this, cancel] { answer(*this, cancel); });
  } else {
    no.setVisible(false);
    m_ok->setPosition((m_ok->position() + no.position()) * 0.5f);
    bindReturnKey(*this, [this, ok] { answer(*this, ok); });
  }
}

}  // namespace plorx
