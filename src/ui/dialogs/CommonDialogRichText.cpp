#include "ui/dialogs/CommonDialogRichText.h"

#include "engine/art/Art.h"
#include "engine/controls/Text.h"
#include "runtime/Texts.h"
#include "ui/dialogs/DialogButton.h"
#include "ui/QKUI.h"
#include "ui/WindowsManager.h"

namespace plorx {

void CommonDialogRichText::addCommonDialogRich(const Lines& lines, std::function<void()> onOk,
                                               std::function<void()> onCancel, bool okAlone) {
  WindowsManager::popup(create(lines, std::move(onOk), std::move(onCancel), okAlone));
}

Ref<CommonDialogRichText> CommonDialogRichText::create(const Lines& lines,
                                                       std::function<void()> onOk,
                                                       std::function<void()> onCancel,
                                                       bool okAlone) {
  auto dialog = make<CommonDialogRichText>();
  Art::get().layouts().buildInto(*dialog, "1mainScene/CommonDialogRichText");
  Text& first = QKUI::need<Text>(*dialog, "label_place_1");
  Text& second = QKUI::need<Text>(*dialog, "label_place_2");
  writeColourLine(first, lines.first);
  if (lines.second.empty()) {
    first.setPosition((first.position() + second.position()) * 0.5f);
  } else {
    writeColourLine(second, lines.second);
  }
  Button& sure = bindAnswer(*dialog, "button_sure", "确定", std::move(onOk));
  Button& close = bindAnswer(*dialog, "button_close", "确定", std::move(onCancel));
  if (okAlone) {
    close.setVisible(false);
    sure.setPosition(QKUI::need(*dialog, "node_middle_place").position().x, sure.position().y);
  }
  return dialog;
}

}  // namespace plorx
